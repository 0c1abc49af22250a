// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService, type Service } from './server'
import type { Goods, Transfer, World } from './world'

let service: Service
let world: World
let goods: Goods

// Every test gets a service of its own. `Date` counts months from 0, so its clock stands at noon
// on 5 March 2024, the time that the audit below leaves in `shsj`.
beforeEach(() => {
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
})

/**
 * Has to run first in a test, since the helpers below read `world` and `goods`. Rules go by
 * `itemID` alone; a setting that is not named keeps its value. More than 5 in the first warehouse
 * means that a transfer of 5 leaves a remainder.
 */
function open(company: number, rules: Record<string, string> = {}): void {
  world = service.cloud.worlds[company]!
  for (const setting of world.settings) setting.itemV = rules[setting.itemID] ?? setting.itemV
  goods = world.goods.find((item) => item.cklimitmsl === null && world.ledger.stockOf({ hpid: item.id, ckid: ckid(0) }) > 5)!
}

const ckid = (place: number) => world.warehouses[place]!.id
const stocks = () => [0, 1].map((place) => world.ledger.stockOf({ hpid: goods.id, ckid: ckid(place) }))

const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, world, operation, body, user)

const form = (msl: number, rest: object = {}) =>
  ({ mvdt: '2024-3-5', outckid: ckid(0), inckid: ckid(1), transdetail: [{ hpid: goods.id, msl, movedRes1: '托盘' }], ...rest })

/**
 * Hands out the record in `world.transfers` itself, so that `actStatus` can be read again after
 * each later step.
 */
function add(msl: number): Transfer {
  const { resData } = call('addTransm', form(msl))
  return world.transfers.find(({ id }) => id === resData.mid)!
}

function linesOf({ id }: Transfer): Record<string, unknown>[] {
  return call('updateinitTransm', { mid: id }).resData.data.transdetail
}

// `actStatus` runs 0, 3, 4, 1 and back to 0. Entry and audit leave the stock alone; the source
// loses 5 at stock-out and the target gains 5 only at stock-in, so in between neither has them.
it('moves the goods step by step, each to the locations that were chosen, and takes all of it back', () => {
  open(2)
  const [out, target] = stocks() as [number, number]
  const transfer = add(5)
  expect([transfer.actStatus, stocks()]).toEqual([0, [out, target]])
  call('verifyTransm', { mid: transfer.id, ischeck: true, checktime: '2024-3-5', checkmsg: '' })
  expect([transfer.actStatus, transfer.shsj, stocks()]).toEqual([3, '2024-03-05 12:00:00', [out, target]])

  const [line] = linesOf(transfer)
  const kws = (place: number, index: number) => world.locations.filter((location) => location.ckid === ckid(place))[index]!.name
  expect(call('transmckconfrim', { transmid: transfer.id, transmdetails: [{ ...line, transmdetailid: line!.did, msl: 4 }] }).errorMsg)
    .toContain('不等于调拨数量')
  call('transmckconfrim', { transmid: transfer.id, transmdetails: [line], isconfirm: true })
  expect([transfer.actStatus, stocks()]).toEqual([4, [out - 5, target]])

  const parts = [{ msl: 2, kws: kws(1, 0) }, { msl: 3, kws: kws(1, 1) }]
  call('transmrkconfrim', { transmid: transfer.id, transmdetails: parts.map((part) => ({ transmdetailid: line!.did, ...part })) })
  expect([transfer.actStatus, stocks()]).toEqual([1, [out - 5, target + 5]])
  expect(linesOf(transfer)).toMatchObject([{ inkws: `${kws(1, 0)}等2个库位`, res1: '托盘' }])

  call('apprevoke', { mids: [transfer.id] })
  expect([transfer.actStatus, stocks()]).toEqual([0, [out, target]])
})

// The whole stock would cover 30, but each place is looked at by itself: 78 lie on the shelf and 0
// on no location. An empty `kws` is checked against the latter and refused, the shelf's name goes
// through.
it('asks before it takes goods off a place where there are none', () => {
  open(0)
  const shelf = world.locations.find((location) => location.ckid === ckid(0))!
  // Has to replace the goods before `add` puts them into the form: `open` looks only at the total
  // of the warehouse, and this case needs exactly 0 at location 0.
  goods = world.goods.find(({ id, cklimitmsl }) => cklimitmsl === null && !world.ledger.stockOf({ hpid: id, ckid: ckid(0), kwid: 0 }))!
  world.ledger.book({ hpid: goods.id, ckid: ckid(0), kwid: shelf.id, msl: 78, date: '2024-03-01', kind: 'rk' })
  const transfer = add(30)
  const confirm = (kws: string) => call('transmckconfrim', { transmid: transfer.id, transmdetails: [{ ...linesOf(transfer)[0], kws }] })
  expect(confirm('').errorMsg).toContain('在未上架库存不足')
  expect(confirm(shelf.name)).toMatchObject({ status: true })
})

// The source holds 90 with a project and 10 without, at 10 each, worth 1000; the target holds 1
// without a project at 100. Once all 100 have moved, the target has 90 and 1 + 10 = 11, worth 1000
// + 100 = 1100.
it('takes goods along with their project, and what they have cost', () => {
  open(0)
  goods = { ...goods, id: world.nextId(), isNeedSerialNo: false, isStartBatch: false, hpsx: null }
  world.goods.push(goods)
  const [projectid] = world.projects.map(({ id }) => id)
  const common = { hpid: goods.id, date: '2024-03-01', kind: 'rk' } as const
  world.ledger.book(
    { ...common, ckid: ckid(0), msl: 90, dj: 10, projectid }, { ...common, ckid: ckid(0), msl: 10, dj: 10 },
    { ...common, ckid: ckid(1), msl: 1, dj: 100 },
  )
  const transfer = add(100)
  call('transmckconfrim', { transmid: transfer.id, transmdetails: linesOf(transfer) })
  const kws = [0, 1].map((place) => world.locations.filter((location) => location.ckid === ckid(1))[place]!.name)
  const did = linesOf(transfer)[0]!.did
  // The split by location, 30 and 70, does not match the split by project, 90 and 10, which must
  // survive it all the same.
  call('transmrkconfrim', { transmid: transfer.id, transmdetails: kws.map((name, place) => ({ did, kws: name, msl: place ? 70 : 30 })) })
  expect(world.ledger.stockBy('projectid', { hpid: goods.id, ckid: ckid(0) })).toEqual(new Map([[projectid, 0], [0, 0]]))
  expect(world.ledger.stockBy('projectid', { hpid: goods.id, ckid: ckid(1) })).toEqual(new Map([[0, 11], [projectid, 90]]))
  expect([0, 1].map((place) => world.ledger.stockValue(goods.id, ckid(place)))).toEqual([0, 1100])
})

it('moves both sides at once where nobody confirms them, from wherever the goods lie', () => {
  open(0, { 调拨单直接出入库: '1' })
  const [out, target] = stocks() as [number, number]
  const transfer = add(out)
  expect([transfer.actStatus, stocks()]).toEqual([1, [0, target + out]])
  // A total of 0 could hide a surplus on one location and a shortage on another, so each one is
  // checked.
  expect([...world.ledger.stockBy('kwid', { hpid: goods.id, ckid: ckid(0) }).values()].every((msl) => msl === 0)).toBe(true)
  call('appdelTransm', { mids: [transfer.id] })
  expect(stocks()).toEqual([out, target])
})

// Code 0 is the question about stock, 4 the one about the budget, which is 0 here. `isconfirm`
// gets past the first only; `isLimitDocComfirm` passes both without the earlier answer being sent
// again.
it('asks about stock and budget one after the other, and hears only the latest answer', () => {
  open(0)
  goods.cklimitmsl = 0
  expect(call('addTransm', form(99999)).errorCode).toBe('0')
  expect(call('addTransm', form(99999, { isconfirm: true })).errorCode).toBe('4')
  expect(call('addTransm', form(99999, { isLimitDocComfirm: true })).status).toBe(true)
})

it('counts the history as its filters narrow it, and lets a keeper confirm only in his own warehouse', () => {
  open(0)
  const mine = add(1)
  // `status: 4` in the query finds a transfer whose `actStatus` is 3: the two are numbered
  // differently.
  const { total, rows, waitcktotal } = call('apptransmhistoryquery', { status: 4, mvdh: mine.mvdh }, 'keeper').resData
  expect([total, waitcktotal]).toEqual([1, 1])
  expect(rows).toMatchObject([{ isckcomfirm: true, isrkcomfirm: false, sckid: ckid(0), actStatus: 3 }])
  call('transmckconfrim', { transmid: mine.id, transmdetails: linesOf(mine) }, 'keeper')
  expect(call('transmrkconfrim', { transmid: mine.id, transmdetails: linesOf(mine) }, 'keeper').errorMsg).toBe('当前账号无此权限')
})
