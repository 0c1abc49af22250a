// @vitest-environment node
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { api, type UrlKey } from '@/kw/api/urls'
import { bookStockDocument } from './booking'
import { Ledger } from './ledger'
import { operationSets, publicOperationSets } from './operations'
import { createService, type Service } from './server'
import { sharedLink } from './sharedLink'
import { type WriteOff, writeOffs } from './writeOffs'

/**
 * One service serves all tests here, and what a test changes in its data stays for the next. A
 * test has to undo its changes or add only what later ones do not count.
 */
let service: Service
let server: Server
let origin: string
let token: string

beforeAll(async () => {
  service = createService({ settings })
  server = createServer((req, res) => service.handle(req, res))
  // After an idle while, a busy machine would close the connection just as the next request comes along it.
  server.keepAliveTimeout = 0
  // Port 0 lets the system pick a free one, which is known only once the server listens. The
  // sign-in below needs `origin`, so it comes last.
  await new Promise<void>((resolve) => server.listen(0, resolve))
  origin = `http://localhost:${(server.address() as AddressInfo).port}`
  token = (await signIn('admin')).resData.token
})

afterAll(() => server.close())

/**
 * Status 200 is expected even of a refusal, which is an ordinary reply with `status: false`. The
 * default `bearer` is read at each call, after `beforeAll` has set the token.
 */
async function call(operation: UrlKey, body?: unknown, bearer = token) {
  const answer = await fetch(origin + api[operation], {
    method: 'POST', body: JSON.stringify(body ?? {}), headers: { Authorization: `Bearer ${bearer}` },
  })
  expect(answer.status).toBe(200)
  return answer.json()
}

/**
 * The password travels as its digest, but an empty one stays empty: then only the session behind
 * `bearer` can speak for the person.
 */
const signIn = (userName: string, password = 'quillstock', companyName = '示例仓储', bearer = '') =>
  call('gettoken_3_0', { companyName, userName, password: password && service.cloud.digest(password) }, bearer)

describe('sign-in', () => {
  it('opens a session for the right password only', async () => {
    expect((await signIn('admin')).resData).toMatchObject({
      access: expect.any(String), WebUrl: `${origin}/`, profile: { userid: 'admin', companyName: '示例仓储' },
    })
    // Wrong password, unknown user and no password get the same message, so the answer does not
    // tell which of them it was.
    for (const refused of [await signIn('admin', 'wrong'), await signIn('nobody'), await signIn('admin', '')]) {
      expect(refused).toMatchObject({ status: false, resData: { errorMsg: '公司名称、用户名或密码错误' } })
      expect(refused.resData.access).toBeUndefined()
    }
  })

  it('lets a signed-in person over to his other account set, and nobody else', async () => {
    expect((await signIn('admin', '', '示例贸易', token)).resData.profile.companyName).toBe('示例贸易')
    const keeper = (await signIn('keeper')).resData.token
    // The keeper is signed in, but asks for the account of somebody else.
    expect((await signIn('admin', '', '示例贸易', keeper)).status).toBe(false)
  })

  it('holds over a restart with the same key, and with no other', () => {
    // Each call builds a new service that has never seen this token, so only the key can make it
    // valid there.
    const restarted = (sessionKey: string) => createService({ settings, sessionKey }).cloud.session(token)
    expect(restarted(service.cloud.sessionKey)?.user.userid).toBe('admin')
    expect(restarted('another')).toBeUndefined()
  })
})

it('reads a shared document and what it was made from with its link, and does nothing else', async () => {
  const { world } = service
  // It must be a stock-in that came from an order, or there would be no order for the link to
  // open.
  const document = world.stockDocuments.findLast(({ direction, orderid }) => direction === 1 && orderid)!
  const { orderindex } = world.orders.find(({ id }) => id === document.orderid)!
  const link = new URL(sharedLink(service, document, origin))
  // The parameters stand behind the `#`, where `searchParams` of the link would not find them.
  const reader = new URLSearchParams(link.hash.split('?')[1]).get('token')!
  const { mvdh } = document
  const [{ orderIndex }] = writeOffs(world) as [WriteOff]
  // Lends the document a write-off as its source, so that `getscrapmain` is covered by the link.
  // Once this is taken back, the same call must be refused below.
  document.sourceMvdh = orderIndex
  for (const [operation, body] of [
    ['rkckmainquery', { mvdh }], ['rkckbind', { mvdh }], ['apporderdocinfoquery', { orderindex }], ['getscrapmain', { orderIndex }],
  ] as const) {
    expect(await call(operation, body, reader), operation).not.toMatchObject({ status: false })
  }
  delete document.sourceMvdh
  const other = world.stockDocuments.find((candidate) => candidate !== document)!
  for (const [operation, body] of [
    ['rkckmainquery', { mvdh: other.mvdh }], ['rkckmainquery', { id: other.id }], ['HpSelectItem', {}], ['add_receipt', { shipmentId: 1 }],
    ['getscrapmain', { orderIndex }],
  ] as const) {
    expect(await call(operation, body, reader), operation).toMatchObject({ status: false, errorMsg: '该链接只能查看分享的单据' })
  }
  // The link was made for `viewer`, yet it does not sign in as `viewer`: `ownSession` hides shared
  // sessions from the public operations.
  expect((await signIn('viewer', '', '示例仓储', reader)).status).toBe(false)
})

describe('requests that cannot be answered', () => {
  // The slashes of the third path are encoded because `fetch` would resolve plain `../` itself and
  // never send it. The fourth ends in the middle of an escape, which `decodeURIComponent` rejects.
  it.each([
    ['an unknown path', '/api/Nowhere/nothing', { method: 'POST', body: '{}' }, 404],
    ['malformed JSON', api.HpSelectItem, { method: 'POST', body: '{"page":' }, 400],
    ['a file outside the folder', '/..%2f..%2fpackage.json', {}, 404],
    ['a malformed address', '/%E0%A4%A', {}, 400],
  ])('%s', async (_, path, request, status) => {
    const answer = await fetch(origin + path, request)
    expect(answer.status).toBe(status)
    expect(answer.headers.get('content-type')).toMatch('text/plain')
  })

  it('an unknown token', async () => {
    const answer = await fetch(origin + api.queryglobal, { headers: { Authorization: 'Bearer stranger' } })
    expect(answer.status).toBe(401)
    expect(await answer.json()).toEqual({ msg: '登录信息已失效，请重新登录' })
  })
})

it('answers the statistics alike for every front end', async () => {
  const answers = await Promise.all(['Statistics/', '', 'App/'].map(async (group) => {
    const answer = await fetch(`${origin}/api/${group}appckinfoanalyse?ckid=`, { headers: { Authorization: `Bearer ${token}` } })
    return await answer.json() as { resData: { hpmsl: number } }
  }))
  // Makes sure that the comparisons below are not between empty answers.
  expect(answers[0]!.resData.hpmsl).toBeGreaterThan(0)
  expect(answers[1]).toEqual(answers[0])
  expect(answers[2]).toEqual(answers[0])
})

describe('the goods query', () => {
  it('pages through every item once', async () => {
    const first = await call('HpSelectItem', { page: 1, pagesize: 30 })
    const second = await call('HpSelectItem', { page: 2, pagesize: 30 })
    const ids = [...first.resData.rows, ...second.resData.rows].map(({ id }) => id)
    // As many different ids as the total means no item came twice; the next check means none is
    // missing. Two pages of 30 are enough for up to 60 items.
    expect(new Set(ids).size).toBe(first.resData.total)
    expect(ids).toHaveLength(service.world.goods.filter(({ stopped }) => !stopped).length)
  })

  it('filters by text, type, stock and limits, and sorts by code', async () => {
    const found = async (body: object) => (await call('HpSelectItem', body)).resData.rows
    expect((await found({ hpcompplex: 'a&b' })).map(({ HPMC }: { HPMC: string }) => HPMC)).toEqual(['A&B 螺丝 100%'])
    const type = service.world.trees.hplx.find(({ name }) => name === '食品饮料')!
    expect(await found({ lbIndex: type.index })).toHaveLength(9)
    for (const { kcsl, HPXX } of await found({ hpselecttype: 2 })) expect(kcsl).toBeLessThan(HPXX)
    const codes = (await found({ orderfiled: 1, dirction: 2 })).map(({ HPBM }: { HPBM: string }) => HPBM)
    // Sorts a copy, since `sort` works in place and would otherwise change the very list it is
    // compared with.
    expect(codes).toEqual([...codes].sort().reverse())
  })

  it('finds what a label says: the barcode, or the code of goods without one', async () => {
    // The first item has a barcode and the code `ANCHOR-0`, the second only the code `ANCHOR-1`. A
    // code counts as a label only where the barcode is empty, so `ANCHOR-0` finds nothing.
    const goods = ['条码-1', ''].map((hptm, place) => (
      { ...service.world.goods[0]!, id: service.world.nextId(), hpmc: '地锚', hpbm: `ANCHOR-${place}`, hptm }
    ))
    service.world.goods.push(...goods)
    for (const [hptm, place] of [['条码-1', 0], ['ANCHOR-1', 1]] as const) {
      expect((await call('HpSelectItem', { hptm })).resData.rows).toMatchObject([{ id: goods[place]!.id }])
    }
    expect((await call('HpSelectItem', { hptm: 'ANCHOR-0' })).resData.rows).toEqual([])
  })

  it('shows a user the stock of his own warehouses and no prices without the right', async () => {
    const keeper = (await signIn('keeper')).resData.token
    const [row] = (await call('HpSelectItem', { pagesize: 1 }, keeper)).resData.rows
    const ckid = service.world.warehouses[0]!.id
    expect(row).toMatchObject({ kcsl: service.world.ledger.stockOf({ hpid: row.id, ckid }), RKCKJ: null })
  })
})

describe('pictures', () => {
  it('stores an upload once, in the order that the form gives, and serves it', async () => {
    const { id } = service.world.stockDocuments[0]!
    // Each of the two requests brings one file but names both in `ords`, with `b.png` first
    // although it arrives last. The upload gives the id as a negative number, the query below as a
    // positive one.
    const order = encodeURIComponent(JSON.stringify({ hpid: -id, type: 1, ords: ['b.png', 'a.png'], delids: [] }))
    for (const name of ['a.png', 'b.png']) {
      const form = new FormData()
      // The content ends like the start of a form boundary, so a parser that cuts too early would
      // lose these characters.
      form.append('file', new Blob([`picture ${name}\r\n--`], { type: 'image/png' }), name)
      // No content type is set here: `fetch` writes it itself, together with the boundary.
      const answer = await fetch(`${origin}${api.edithpimg_2_0}?jsondata=${order}`, {
        method: 'POST', body: form, headers: { Authorization: `Bearer ${token}` },
      })
      expect((await answer.json()).status).toBe(1)
    }
    const { rows } = (await call('gethpimg', { hpid: id, type: 1 })).resData
    expect(rows.map(({ fileName }: { fileName: string }) => fileName)).toEqual(['b.png', 'a.png'])
    const picture = await fetch(origin + settings.imageUrl + rows[0].imageURL)
    expect(picture.headers.get('content-type')).toBe('image/png')
    expect(await picture.text()).toBe('picture b.png\r\n--')
  })
})

describe('the ledger', () => {
  const place = { hpid: 1, ckid: 1, date: '2024-03-05 10:00:00' }

  it('sums by place, without the errors of binary fractions', () => {
    const ledger = new Ledger()
    ledger.book(
      { ...place, msl: 0.1, kwid: 5, dj: 2, kind: 'rk', serialNos: ['S1', 'S2'] },
      { ...place, msl: 0.2, kwid: 6, dj: 5, kind: 'rk', batchcode: 'B' },
      { ...place, msl: -0.1, kwid: 5, kind: 'ck', mid: 9, serialNos: ['S1'], date: '2024-03-06 08:00:00' },
    )
    // Plain addition gives 0.1 + 0.2 - 0.1 = 0.20000000000000004, and `toBe` would fail on that.
    expect(ledger.stockOf({ hpid: 1 })).toBe(0.2)
    expect(ledger.stockBy('kwid', { ckid: 1 })).toEqual(new Map([[5, 0], [6, 0.2]]))
    // Weighted by quantity: (0.1 × 2 + 0.2 × 5) / 0.3 = 4. The stock-out has no price and leaves
    // the average alone.
    expect(ledger.averageCost(1)).toBe(4)
    expect(ledger.serialNos({ hpid: 1 })).toEqual(['S2'])
    // A day as limit includes its hours: both entries of 10:00 count, the one of the next day does
    // not.
    expect(ledger.movements({ to: '2024-03-05' })).toHaveLength(2)
    // Kind and document number together name what is taken back. Without the 0.1 that went out,
    // 0.3 remains.
    ledger.unbook('ck', 9)
    expect(ledger.stockOf({ hpid: 1 })).toBe(0.3)
  })

  it('agrees with the documents of the company, and never falls below zero', () => {
    const { ledger, stockDocuments, transfers } = service.world
    expect(ledger.balances().filter(({ msl }) => msl < 0)).toEqual([])
    expect(transfers.some(({ actStatus }) => actStatus === 4)).toBe(true)
    const document = stockDocuments.find(({ direction, status }) => direction === 1 && status === 4)!
    const [line] = document.lines
    const before = ledger.stockOf({ hpid: line!.hpid })
    ledger.unbook('rk', document.id)
    // Holds as long as the item stands on one line of the document, because `unbook` takes back
    // all lines at once.
    expect(ledger.stockOf({ hpid: line!.hpid })).toBe(before - line!.msl)
    bookStockDocument(service.world, document)
    expect(ledger.stockOf({ hpid: line!.hpid })).toBe(before)
  })
})

it('answers each operation in one place', () => {
  const keys = [...operationSets, ...publicOperationSets].flatMap((set) => Object.keys(set))
  expect(keys.filter((key, index) => keys.indexOf(key) !== index)).toEqual([])
  // Two keys with the same path would leave only the later one in the server's `operationOf`.
  expect(new Set(Object.values(api)).size).toBe(Object.keys(api).length)
})
