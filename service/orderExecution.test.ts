// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { byId } from './lookups'
import type { OperationKey } from './operations/define'
import { createService, type Service } from './server'
import type { Goods, Order, World } from './world'
import { assetsOf } from './writeOffs'

let service: Service
let world: World
let goods: Goods

beforeEach(() => {
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
  const ckid = world.warehouses[0]!.id
  // The item needs serial numbers and has at least some 5 pieces in the first warehouse, enough
  // for the orders below. Its limits are cleared so that no question about them mixes with the
  // results.
  goods = world.goods.find(({ id, isNeedSerialNo }) => isNeedSerialNo && world.ledger.stockOf({ hpid: id, ckid }) > 4)!
  Object.assign(goods, { hpsx: null, cklimitmsl: null })
})

const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, world, operation, body, user)

/** An approved order with several lines of one item. */
function order(dirc: Order['dirc'], quantities: number[]): Order {
  // Both confirmations are sent along because a question would leave the order unsaved, and the
  // lookup by id would find nothing.
  const { resData: id } = call('orderadd', {
    dirc, sqdt: '2024-03-05', ckid: world.warehouses[0]!.id, isconfirm: true, isLimitDocComfirm: true,
    orderdetails: quantities.map((msl) => ({ hpid: goods.id, msl })),
  })
  const found = world.orders.find((entry) => entry.id === id)!
  // Sets the approved state directly instead of going through the audit; 2 is what progress gives
  // while nothing has been moved.
  found.status = 2
  return found
}

function execute(operation: 'addrk' | 'addck', { id, orderindex }: Order, quantities: number[], rest: object = {}, user?: string) {
  const isreturn = operation === 'addrk'
  // The rows are fetched as the default user even when the document is sent as another one.
  // Quantities are matched to them by position, and a 0 leaves its row out.
  const { moveds } = call('orderexcutebind', { orderid: id, isreturn }).resData as { moveds: { orderdetailid: number }[] }
  return call(operation, {
    orderindex, ckid: world.warehouses[0]!.id, acttype: operation === 'addrk' ? '其他入库' : '其他出库',
    crklist: quantities.map((msl, place) => ({ ...moveds[place], msl })).filter(({ msl }) => msl > 0), ...rest,
  }, user)
}

/**
 * Gives the status, then carried out and given back for each line: [6, '2-0', '1-1'] means that
 * only the second line has come back.
 */
const account = ({ status, lines }: Order) => [status, ...lines.map(({ zxsl, returnnum }) => `${zxsl}-${returnnum}`)]

test('two lines of one item are carried out, given back and revoked each for itself', () => {
  const drawn = order(2, [2, 1])
  // Draws from the second line alone. Were the line matched by goods, the first one would be
  // credited, as orderLineOf does when no orderdetailid is given.
  expect(execute('addck', drawn, [0, 1]).status).toBe(true)
  expect(account(drawn)).toEqual([3, '0-0', '1-0'])
  const { resData: mid } = execute('addck', drawn, [2])
  expect(account(drawn)).toEqual([5, '2-0', '1-0'])
  const { mvdh } = world.stockDocuments.find(({ id }) => id === mid)!
  const { movem, moveds } = call('rkckbind', { mvdh }).resData
  // Saves the document again with another quantity. Lowering it from 2 to 1 has to correct the
  // count to 1, not add to it, and takes the order from 5 back to 3.
  const change = (msl: number) => call('ckedit', { ...movem, mvdt: '', acttype: movem.actType, crklist: [{ ...moveds[0], msl, dj: 0, zj: 0, taxzj: 0 }] })
  expect([change(1).status, ...account(drawn)]).toEqual([true, 3, '1-0', '1-0'])
  change(2)
  expect(call('orderexcutebind', { orderid: drawn.id, isreturn: true }).resData.moveds.map(({ msl }: { msl: number }) => msl)).toEqual([2, 1])

  // The first line still has 2 pieces out, so the status is 6; it becomes 7 once each line has
  // returned all it took.
  execute('addrk', drawn, [0, 1])
  expect(account(drawn)).toEqual([6, '2-0', '1-1'])
  expect(execute('addrk', drawn, [0, 1]).errorCode).toBe('-2')
  const { resData: back } = execute('addrk', drawn, [2])
  expect(account(drawn)).toEqual([7, '2-2', '1-1'])

  // The return goes first. While it stands, taking away the 2 handed out would leave 0 carried out
  // against 2 given back, which insistOnUnreturned refuses. Afterwards the first line is untouched
  // again, so the order is at 3.
  call('revokerkck', { mids: [back], rkcktype: 1 })
  call('revokerkck', { mids: [mid], rkcktype: 2 })
  expect(account(drawn)).toEqual([3, '0-0', '1-1'])
})

test('serial numbers of a spread line leave the locations where they lie', () => {
  const [first, second] = world.locations.filter(({ ckid }) => ckid === world.warehouses[0]!.id)
  const place = { hpid: goods.id, ckid: world.warehouses[0]!.id }
  // Books straight into the ledger, without a stock document, so that the test decides which
  // serial number lies at which location.
  const come = (kwid: number, serialNos: string[]) => world.ledger.book({
    ...place, kwid, serialNos, msl: serialNos.length, date: '2024-03-05 08:00:00', kind: 'rk',
  })
  come(first!.id, ['A1', 'A2'])
  come(second!.id, ['B1'])
  const sold = order(1, [3])
  // Both rows get the same full list, in an order that mixes the locations. Each must pick those
  // that lie at its own: B1 for the second, and A2, A1 for the first in the order entered.
  const serialNos = ['B1', 'A2', 'A1']
  const [row] = call('orderexcutebind', { orderid: sold.id }).resData.moveds
  const { resData: id } = execute('addck', sold, [], {
    crklist: [{ ...row, msl: 1, kws: second!.name, serialNos }, { ...row, msl: 2, kws: first!.name, serialNos }],
  })
  expect(world.stockDocuments.find((document) => document.id === id)!.lines.map((line) => line.serialNos)).toEqual([['B1'], ['A2', 'A1']])
  expect(account(sold)).toEqual([5, '3-0'])
})

test('orders are carried out by whoever may, in their own direction, once they are approved', () => {
  const bought = order(0, [2])
  // A purchase has dirc 0 and so needs direction 1, which is incoming; addck moves goods the other
  // way.
  expect(execute('addck', bought, [2]).errorMsg).toContain('不能由此类单据执行')
  expect(call('orderexcutebind', { orderid: bought.id }, 'viewer').status).toBe(false)
  bought.status = 0
  expect(execute('addrk', bought, [2]).errorMsg).toContain('不是待执行状态')
  bought.status = 2
  const exceeding = world.settings.find(({ gid, itemID }) => gid === '采购订单设置' && itemID === '超额执行')!
  exceeding.itemV = '0'
  // When the company forbids excess, isorderadd does not help: the answer is '-1' without a
  // question. Once it is allowed, the same excess asks '-2', and isorderadd settles it.
  expect(execute('addrk', bought, [3], { isorderadd: true })).toMatchObject({ errorCode: '-1', errorMsg: '执行数量超出订单数量' })
  exceeding.itemV = '1'
  expect(execute('addrk', bought, [3]).errorCode).toBe('-2')
  expect(execute('addrk', bought, [3], { isorderadd: true }).status).toBe(true)
  // With 3 of 2 moved progress gives 7; a requisition would get 9.
  expect(account(bought)).toEqual([7, '3-0'])
})

test.each([
  // Amounts have no places. What the first delivery of 2 at 3 costs, and then what is told for the second one.
  [{ dj: 3, zj: 3 }, 3], [{ dj: 6, zj: 6 }, 3], [{ dj: 3, zj: 6 }, false], [{ dj: 3, zj: 0 }, false],
])('a delivery of half an order, costing %j, leaves %s for the other half', (first, left) => {
  for (const itemID of ['小数位数', '单价小数位数']) world.settings.find((setting) => setting.itemID === itemID)!.itemV = '0'
  const bought = order(0, [2])
  // The order is 2 pieces at 3, in total 6. A first half at the agreed price leaves 6 - 3 = 3. One
  // at 6 has another price, so the other half costs its share, 6 × 1/2 = 3. Amounts of 6 or 0 do
  // not fit 1 × 3 and are refused.
  Object.assign(bought.lines[0]!, { dj: 3, zj: 6, taxdj: 3, taxzj: 6 })
  const openLine = () => call('orderexcutebind', { orderid: bought.id }).resData.moveds[0]
  const part = { ...openLine(), msl: 1, ...first, taxdj: first.dj, taxzj: first.zj }
  const { status } = execute('addrk', bought, [], { crklist: [part] })
  // A refused delivery yields false here, which is what the table expects for it.
  expect(status && openLine().zj).toBe(left)
})

test('a part of an order costs its share of a total that was rounded itself', () => {
  world.settings.find(({ itemID }) => itemID === '小数位数')!.itemV = '0'
  const bought = order(0, [5])
  // The total 6 is 5 × 1.1 = 5.5 rounded up. Three pieces then cost 6 × 3/5 = 3.6, rounded to 4,
  // though 3 × 1.1 would round to 3. The other two get the rest, 6 - 4 = 2.
  Object.assign(bought.lines[0]!, { dj: 1.1, zj: 6, taxdj: 1.1, taxzj: 6 })
  const [line] = call('orderexcutebind', { orderid: bought.id }).resData.moveds
  expect(execute('addrk', bought, [], { crklist: [{ ...line, msl: 3, zj: 4, taxzj: 4 }] })).toMatchObject({ status: true })
  expect(call('orderexcutebind', { orderid: bought.id }).resData.moveds[0].zj).toBe(2)
})

test('what was sold and leaves in parts costs together what was agreed, also where forms name no amounts', () => {
  world.settings.find(({ itemID }) => itemID === '成本价出库')!.itemV = '1'
  const sold = order(1, [3])
  Object.assign(sold.lines[0]!, { dj: 3.33, zj: 10, taxdj: 3.77, taxzj: 11.3 })
  // The rows name no price or amount, so the service has to work them out from the order line.
  for (const msl of [1, 1, 1]) execute('addck', sold, [], { crklist: [{ hpid: goods.id, msl, orderdetailid: sold.lines[0]!.id }] })
  const parts = world.stockDocuments.slice(-3).map(({ lines: [line] }) => [line!.zj, line!.taxzj])
  // Each part is a share of what is still open, so rounding does not add up. After 3.33, 6.67 is
  // left for two pieces: half is 3.335, rounded to 3.34, and the last takes 3.33. With tax, 7.53
  // is left after 3.77, giving 3.77 and 3.76.
  expect(parts).toEqual([[3.33, 3.77], [3.34, 3.77], [3.33, 3.76]])
})

test('ordered goods without a price cost what the company expects, and a piece that comes free with paid ones nothing', () => {
  goods.rkckj = 5
  // Neither order names prices at first. The second then gets one on its first line only, which
  // makes its other line a free piece rather than one whose price is unknown.
  const [unpriced, generous] = [order(0, [2]), order(0, [10, 1])]
  Object.assign(generous.lines[0]!, { dj: 4, zj: 40, taxdj: 4, taxzj: 40 })
  // From the second order only the free piece arrives, and it must stay at 0 although its paid
  // companions are not in the document.
  for (const [bought, quantities] of [[unpriced, [2]], [generous, [0, 1]]] as const) execute('addrk', bought, [...quantities])
  expect(world.stockDocuments.slice(-2).map(({ lines: [line] }) => [line!.msl, line!.dj, line!.zj])).toEqual([[2, 5, 10], [1, 0, 0]])
})

test('what waits for its audit is neither carried out a second time nor raised above its order unasked', () => {
  // With this setting a saved document waits for its audit, and the order's counters stay at 0
  // until then.
  world.settings.find(({ itemID }) => itemID === '入库单据审核')!.itemV = '1'
  const bought = order(0, [2, 1])
  const { resData: mid } = execute('addrk', bought, [1])
  const change = (msl: number, rest: object = {}) => {
    const { movem, moveds } = call('rkckbind', { mvdh: byId(world.stockDocuments, mid)!.mvdh }).resData
    return call('rkedit', { ...movem, mid, acttype: movem.actType, crklist: [{ ...moveds[0], msl, zj: 0, taxzj: 0, dj: 0, taxdj: 0 }], ...rest })
  }
  // Raising the waiting document from 1 to 3 exceeds the 2 ordered. A change asks with code '4'
  // and is answered by isLimitDocComfirm, where a new document uses '-2' and isorderadd.
  expect(change(3).errorCode).toBe('4')
  expect(change(3, { isLimitDocComfirm: true }).status).toBe(true)
  // Nobody is asked again what he has agreed to.
  expect([change(3).status, change(2).status]).toEqual([true, true])
  expect(account(bought)).toEqual([2, '0-0', '0-0'])
  // Nothing is counted on the order yet, but the waiting document holds 2 of this line, and 2 + 2
  // exceeds 2. The second line has nothing waiting, so its piece passes.
  expect(execute('addrk', bought, [2])).toMatchObject({ errorCode: '-2', errorMsg: expect.stringContaining('连同未完成的单据') })
  expect(execute('addrk', bought, [0, 1]).status).toBe(true)
})

test('who applied for goods holds them until he gives them back, and they keep their value though the keeper sees no price', () => {
  const averageCost = () => world.ledger.averageCost(goods.id, world.warehouses[0]!.id)
  const cost = averageCost()
  const drawn = order(2, [3])
  drawn.sqr = '领用员'
  // Looks up the asset afresh on each call through the first document of the order, which is the
  // one that handed the goods out; the return is saved later.
  const held = () => {
    const [handedOut] = world.stockDocuments.find(({ orderid }) => orderid === drawn.id)!.lines
    return assetsOf(world).find(({ movedId }) => movedId === handedOut!.id)
  }
  // The price of 0 stands for a form whose user sees none. If the return were booked at 0, the
  // average cost checked below would fall.
  const line = { hpid: goods.id, dj: 0, orderdetailid: drawn.lines[0]!.id }
  execute('addck', drawn, [], { acttype: '资产领用', crklist: [{ ...line, msl: 3 }] }, 'keeper')
  // The holder is the applicant from the order, not the keeper who booked the document.
  expect(held()).toMatchObject({ lyMan: '领用员', lymsl: 3 })
  // No more of it is taken in, but what is out comes back.
  goods.stopped = true
  execute('addrk', drawn, [], { crklist: [{ ...line, msl: 1 }] }, 'keeper')
  expect(held()).toMatchObject({ lyMan: '领用员', lymsl: 2 })
  expect(averageCost()).toBeCloseTo(cost)

  // Reports 1 of the 2 pieces still held as lost; it counts once verifyloss has approved it.
  const { resData: mid } = call('addorupdatelossapp', {
    lossAddOrUpdateMain: { mvdt: '2024-03-05', orgin: 1, lyMan: '领用员' }, lossAddOrUpdateDetailList: [{ ...held(), msl: 1 }], remainimgids: [],
  })
  call('verifyloss', { mid, ischeck: true })
  // Of 3 handed out, 1 came back and 1 is lost, so 3 - 1 - 1 = 1 can still be returned, and
  // returning 2 asks '-2'.
  expect(call('orderexcutebind', { orderid: drawn.id, isreturn: true }).resData.moveds).toMatchObject([{ msl: 1 }])
  expect(execute('addrk', drawn, [], { crklist: [{ ...line, msl: 2 }] }).errorCode).toBe('-2')
})

test('a piece that has been sold since cannot be taken out of the document with which it came', () => {
  // The row names no order line, so both documents find theirs by the goods.
  const row = { hpid: goods.id, msl: 1, serialNos: ['S-1'] }
  const { resData: come } = execute('addrk', order(0, [1]), [], { crklist: [row] })
  const { resData: sold } = execute('addck', order(1, [1]), [], { crklist: [row] })
  // The piece has left with the sale, so its arrival cannot be deleted. Deleting the sale first
  // brings S-1 back into stock, and then the same call succeeds.
  expect(call('deleteCKRK', { mids: [come], rkcktype: 1 }).errorMsg).toContain('S-1已出库')
  expect(call('deleteCKRK', { mids: [sold], rkcktype: 2 }).status).toBe(true)
  expect(call('deleteCKRK', { mids: [come], rkcktype: 1 }).status).toBe(true)
})
