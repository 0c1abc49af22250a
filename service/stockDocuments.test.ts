// @vitest-environment node
import { beforeEach, describe, expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService, type Service } from './server'
import type { Goods, World } from './world'
import { assetsOf } from './writeOffs'

let service: Service
let world: World
let goods: Goods

beforeEach(() => {
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  open(0)
})

/**
 * Picks goods that raise no question by themselves: no serial numbers, not stopped, no limit for
 * stock-outs, and the upper limit removed. Tests that want a limit set it afterwards. The helpers
 * below read `world` and `goods` when called, so they follow a later `open`.
 */
function open(company: number): void {
  world = service.cloud.worlds[company]!
  goods = world.goods.find((item) => !item.isNeedSerialNo && !item.stopped && item.cklimitmsl === null)!
  goods.hpsx = null
}

const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, world, operation, body, user)

const stock = () => world.ledger.stockOf({ hpid: goods.id, ckid: world.warehouses[0]!.id })

/**
 * `rest` can replace the head fields before it, such as the day or the warehouse, but not
 * `crklist`, which comes last. A line may bring its own `hpid`.
 */
function body(acttype: string, lines: object[], rest: object = {}) {
  return {
    mvdt: '2024-03-05', mvdh: '', ckid: world.warehouses[0]!.id, acttype, ...rest,
    crklist: lines.map((line) => ({ hpid: goods.id, ...line })),
  }
}

describe('a stock-in document', () => {
  it('numbers itself by its type and moves the stock', () => {
    const before = stock()
    // 10 × 3.33 is 33.30, yet the 33.33 that was sent is kept: a price rounded to cents may miss
    // the amount by this much.
    const { resData: id } = call('addrk', body('采购入库', [{ msl: 10, dj: 3.33, zj: 33.33 }]))
    expect(world.stockDocuments.find((document) => document.id === id)).toMatchObject({
      mvdh: expect.stringMatching(/^RK-20240305\d{3}$/), status: 4, lines: [{ zj: 33.33 }],
    })
    expect(stock()).toBe(before + 10)
  })

  it('takes the copy of a last delivery, whose amount bears the rounding of those before it', () => {
    // 1.2 × 95.11 is 114.13 when rounded, 0.02 less than what is sent.
    expect(call('addrk', body('采购入库', [{ msl: 1.2, dj: 95.11, zj: 114.15 }])).status).toBe(true)
  })

  // The table is built before `beforeEach` has chosen the goods. That is why reasons with their
  // name are functions, and why `hpid` is 0 here and filled in by the test.
  it.each([
    ['no warehouse', { ckid: '' }, '请选择仓库'],
    ['a type of the other direction', { acttype: '销售出库' }, '入库类型不存在'],
    ['a day to come', { mvdt: '2024-3-6' }, '单据日期不能晚于今天'],
    ['the amount of another quantity', { crklist: [{ hpid: 0, msl: 7, dj: 2.5, zj: 2.5 }] }, () => `${goods.hpmc}：金额与数量、单价不符`],
    ['no amount at a price', { crklist: [{ hpid: 0, msl: 7, dj: 2.5 }] }, () => `${goods.hpmc}：金额与数量、单价不符`],
    ['an unknown location', { crklist: [{ hpid: 0, msl: 1, kws: 'Z-99' }] }, '库位Z-99不存在'],
  ])('is refused with %s', (_, wrong, reason) => {
    const sent = { ...body('采购入库', [{ msl: 1 }]), ...wrong }
    sent.crklist = sent.crklist.map((line) => ({ ...line, hpid: goods.id }))
    expect(call('addrk', sent)).toMatchObject({ status: false, errorMsg: typeof reason === 'string' ? reason : reason() })
  })

  it('shares the amount of a line among its storage locations, and takes none from those who see no prices', () => {
    // Each part carries the amount of the whole line. 4 for 500 pieces is 0.008 each, or 0.01 in
    // cents, which does not fit the price 0; for all 1500 it is 0.0027, which does. The shares add
    // up to 4 again, as the middle one takes the odd cent.
    const parts = world.locations.slice(0, 3).map(({ name }) => ({ kws: name, msl: 500, dj: 0, zj: 4 }))
    call('addrk', body('采购入库', parts))
    expect(world.stockDocuments.at(-1)!.lines.map(({ zj }) => zj)).toEqual([1.33, 1.34, 1.33])
    expect(world.ledger.movements({ hpid: goods.id }).slice(-3).map(({ zj }) => zj)).toEqual([1.33, 1.34, 1.33])
    // The price of 900 sent by the keeper is ignored in favour of the one of the goods: 1000 ×
    // 0.004 = 4, and with 13 % tax 4.52. The unit price keeps more than two decimals, or it would
    // become 0.
    goods.rkckj = 0.004
    call('addrk', body('采购入库', [{ msl: 1000, dj: 900, zj: 900000, taxrate: 13 }]), 'keeper')
    expect(world.stockDocuments.at(-1)!.lines[0]).toMatchObject({ dj: 0.004, zj: 4, taxdj: 0.00452, taxzj: 4.52 })
  })

  it('keeps two lines apart that cost the same', () => {
    // Unlike the 500 pieces above, 1000 for 4 cost 0.004 each, which is 0 in cents. The amount
    // fits each line alone, so nothing is shared.
    call('addrk', body('采购入库', world.locations.slice(0, 2).map(({ name }) => ({ kws: name, msl: 1000, dj: 0, zj: 4 }))))
    expect(world.stockDocuments.at(-1)!.lines.map(({ zj }) => zj)).toEqual([4, 4])
  })

  it('asks before it breaks the upper limit', () => {
    goods.hpsx = 1
    const sent = body('采购入库', [{ msl: 10 }])
    // The answer with code '2' is a question, and sending the same document again with the flag
    // set answers it.
    expect(call('addrk', sent)).toMatchObject({ status: false, errorCode: '2' })
    expect(call('addrk', { ...sent, isinsertdoccomfirm: true }).status).toBe(true)
  })
})

describe('a stock-out document', () => {
  it('asks one question after the other, and takes each location what it gives', () => {
    goods.cklimitmsl = 0
    const [first, second] = world.locations.filter(({ ckid }) => ckid === world.warehouses[0]!.id)
    const before = stock()
    // Both lines carry the total for `before` + 7 pieces, 7 more than there are. Code '0' asks
    // about the shortage and '4' about the limit of 0 set above; the second comes only when the
    // first is answered. The total is then split by quantity, 70 falling to the 7 pieces.
    const sent = body('销售出库', [
      { msl: before, dj: 10, zj: 10 * (before + 7), kws: first!.name }, { msl: 7, dj: 10, zj: 10 * (before + 7), kws: second!.name },
    ])
    expect(call('addck', sent).errorCode).toBe('0')
    expect(call('addck', { ...sent, isconfirm: true }).errorCode).toBe('4')
    const { resData: id } = call('addck', { ...sent, isconfirm: true, isLimitDocComfirm: true })
    expect(stock()).toBe(-7)
    const { lines } = world.stockDocuments.find((document) => document.id === id)!
    expect(lines.map(({ zj }) => zj)).toEqual([before * 10, 70])
  })

  it('can be changed to what its own goods allow; a refused change leaves it as it was', () => {
    const before = stock()
    const { resData: mid } = call('addck', body('销售出库', [{ msl: before }]))
    // The document has taken everything, so its own goods count as available again for the change:
    // `before` would do, one more is a shortage. Changing to 1 gives back the old quantity first,
    // which leaves `before` - 1.
    expect(call('ckedit', body('销售出库', [{ msl: before + 1 }], { mid })).errorCode).toBe('0')
    expect(stock()).toBe(0)
    expect(call('ckedit', body('销售出库', [{ msl: 1 }], { mid })).status).toBe(true)
    expect(stock()).toBe(before - 1)
  })

  it('of goods that somebody keeps says who it is', () => {
    const sent = body('资产领用', [{ msl: 1 }])
    expect(call('addck', sent).errorMsg).toContain('请填写收货人')
    expect(call('addck', { ...sent, jhr: '张工' }).status).toBe(true)
    expect(assetsOf(world).filter(({ lyMan }) => lyMan === '张工')).toMatchObject([{ hpid: goods.id, lymsl: 1 }])
  })
})

it('moves stock of an audited company only when the document is audited and confirmed', () => {
  // This company audits its documents, so entering one leaves it at status 0 without moving stock,
  // and its day may stay empty.
  open(2)
  const before = stock()
  const { resData: id } = call('addrk', body('采购入库', [{ msl: 5 }], { mvdt: '' }))
  const document = world.stockDocuments.find((entry) => entry.id === id)!
  expect(document).toMatchObject({ status: 0, mvdt: '' })
  // The audit expects the negated id of the document and refuses the plain one. It leads to status
  // 3; only the confirmation, which goes by document number, books the stock and fills in today.
  expect(call('rkverify', { mids: [id], checkstatus: true }).status).toBe(false)
  call('rkverify', { mids: [-(id as number)], checkstatus: true, checkmsg: '', checktime: '' })
  expect([document.status, stock()]).toEqual([3, before])
  call('rkckcomfirm', { mvdhs: [document.mvdh], dirction: 1, isconfirm: true })
  expect([document.status, document.mvdt, stock()]).toEqual([4, '2024-03-05', before + 5])
})

it('counts a stock-out of last night that gets its day from its audit among those of today', () => {
  open(2)
  const now = '2024-03-05 12:00:00'
  const { resData: id } = call('addck', body('销售出库', [{ msl: 1, dj: 5, zj: 5 }], { mvdt: '', isconfirm: true }))
  const document = world.stockDocuments.find((entry) => entry.id === id)!
  // Entered at 18:30 the evening before, audited for today. If the movement joined the new day
  // with the old time, it would lie at 18:30 today, later than the noon of `now`, and drop out of
  // the range.
  document.lrsj = '2024-03-04 18:30:00'
  call('ckverify', { mids: [-(id as number)], checkstatus: true, checktime: '2024-3-5', isconfirm: true })
  call('rkckcomfirm', { mvdhs: [document.mvdh], isconfirm: true })
  expect(world.ledger.movements({ kind: 'ck', from: '2024-03-05', to: now }).map(({ mvdh }) => mvdh)).toContain(document.mvdh)
})

it.each([
  ['采购入库', '', 'admin', '', 5], ['采购入库', '', 'admin', 0, 5], ['采购入库', '', 'keeper', 8, 5],
  ['销售出库', '0', 'admin', '', 0], ['销售出库', '0', 'keeper', 8, 4], ['销售出库', '1', 'admin', '', 4], ['销售出库', '1', 'admin', 8, 4],
  ['销售出库', '0', 'admin', 0, 0], ['销售出库', '2', 'admin', '', 4], ['销售出库', '2', 'admin', 0, 4],
  ['销售出库', '3', 'admin', '', 7], ['销售出库', '3', 'admin', 0, 7], ['销售出库', '3', 'keeper', 8, 7],
] as const)('%s, prices of stock-outs "%s": %s sends the price "%s", and it is %d', (acttype, itemV, user, dj, price) => {
  // Three different prices show where the result comes from: 5 is the goods' stock-in price, 7
  // their stock-out price and 4 the average cost. With setting '0' the admin's own price stands,
  // even if it is 0, while the keeper's 8 gives way to the average cost.
  Object.assign(goods, { rkckj: 5, ckckj: 7 })
  world.settings.find(({ itemID }) => itemID === '成本价出库')!.itemV = itemV
  world.ledger.averageCost = () => 4
  const sent = body(acttype, [{ msl: 2, dj, zj: Number(dj) * 2 }], { isconfirm: true })
  expect(call(acttype === '采购入库' ? 'addrk' : 'addck', sent, user)).toMatchObject({ status: true })
  expect(world.stockDocuments.at(-1)!.lines).toMatchObject([{ dj: price, zj: price * 2 }])
})

it('costs the same with tax as without where the company has none, also for whoever copies it once there is one', () => {
  const tax = world.settings.find(({ itemID }) => itemID === '税率')!
  tax.itemV = '0'
  const enter = (line: object) => {
    expect(call('addrk', body('采购入库', [line]))).toMatchObject({ status: true })
    return world.stockDocuments.at(-1)!
  }
  const figures = { dj: 3.33333333, zj: 10, taxrate: 0, taxdj: 3.33333333, taxzj: 10 }
  // The tax figures are sent as 0 and stored equal to those without tax. The copy is then entered
  // with tax switched on and must pass with the same figures.
  const { mvdh, lines } = enter({ ...figures, msl: 3, taxdj: 0, taxzj: 0 })
  expect(lines).toMatchObject([figures])
  tax.itemV = '1'
  expect(enter(call('rkckbind', { mvdh }).resData.moveds[0]).lines).toMatchObject([figures])
})

it('gives a document back to the form as it was entered', () => {
  // `Res1` belongs to the line and `res1` to the head; both must come back in their own place.
  const sent = body('采购入库', [{ msl: 2, dj: 5, zj: 10, Res1: '托盘', bz: '轻放' }], { jhr: '李四', res1: '快递' })
  const { resData: id } = call('addrk', sent)
  const { mvdh } = world.stockDocuments.find((document) => document.id === id)!
  expect(call('rkckbind', { mvdh }).resData).toMatchObject({
    movem: { mid: id, actType: '采购入库', jhr: '李四', res1: '快递' },
    moveds: [{ hpid: goods.id, HPMC: goods.hpmc, msl: 2, zj: 10, Res1: '托盘', bz: '轻放' }],
  })
  expect(call('addrk', sent, 'viewer')).toMatchObject({ errorMsg: '当前账号无此权限' })
})
