// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { type Demand, demands, statusOf } from './demands'
import { createService, type Service } from './server'
import type { World } from './world'

let service: Service
let world: World
let demand: Demand

// Each test gets a new service, because the tests change orders, transfers and demands in place.
beforeEach(() => {
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
  // Picks an audited demand of which nothing has been converted; among the seeded ones its two
  // lines ask for 12 and 13 pieces.
  demand = demands(world).find((other) => statusOf(world, other) === 2)!
})

const call = (...[operation, query]: [Parameters<typeof callOperation>[2], object]) => callOperation(service, world, operation, query)

/**
 * Builds the request for one line of the demand at a price of 2 per piece. `fields` is spread
 * last, so a test can replace any value, such as the goods or the line id.
 */
function part(place: number, msl: number, fields: object = {}) {
  const { id, hpid } = demand.lines[place]!
  return { requiredetailId: id, hpid, msl, dj: 2, zj: 2 * msl, taxrate: 0, taxdj: 0, taxzj: 0, bz: '', ...fields }
}

/**
 * `header` can override the defaults before it, but not the parts, which are set after it.
 */
function order(parts: object[], header: object = {}) {
  return call('requiredirectepur', { docType: 1, mvdt: '2024-03-05', ckid: demand.ckid, ...header, requireOrderChangeComfirmDetailRequests: parts })
}

/**
 * Gives pairs of line id and open quantity. A line with nothing left does not appear at all.
 */
const openLines = () => call('requireorderchangelyinit', { requireIds: [demand.id], isApp: true }).resData.orderdetails
  .map(({ requiredetailid, remainmsl }: Record<string, number>) => [requiredetailid, remainmsl])

// Of 12 and 13 pieces, 1 and 13 are ordered, which leaves 11 of the first line. Transferring those
// 11 closes the demand (5), and a further order is refused. Deleting both documents opens both
// lines again and brings the status back to 2, without a change to the demand itself.
test('what is ordered and transferred is no longer open, until its document is deleted', () => {
  const [first, second] = demand.lines as [Demand['lines'][0], Demand['lines'][0]]
  const { id } = order([part(0, 1), part(1, second.msl)]).resData
  expect(openLines()).toEqual([[first.id, first.msl - 1]])
  const transfer = { outckid: world.warehouses[1]!.id, inckid: demand.ckid, mvdt: '2024-3-5', isLimitDocComfirm: true }
  const { mid } = call('requiredirecttransm', { ...transfer, requireOrderChangeComfirmDetailRequests: [part(0, first.msl - 1)] }).resData
  expect([openLines(), statusOf(world, demand)]).toEqual([[], 5])
  expect(order([part(0, 1)]).errorMsg).toContain('不是待转单状态')
  call('appdelTransm', { mids: [mid] })
  call('orderdel1', { orderids: [id] })
  expect([openLines().length, statusOf(world, demand)]).toEqual([2, 2])
})

// The parts are wrapped in functions because this table is built before `beforeEach` has set
// `demand`, which `part` reads.
test.each([
  ['without goods', () => [part(0, 1, { hpid: '' })], '货品不存在'],
  ['twice from one line', () => [part(0, 1), part(0, 1)], '重复'],
  ['from no demand', () => [part(0, 1, { requiredetailId: 0 })], '采购需求不存在'],
])('an order %s is refused and leaves nothing behind', (_, parts, message) => {
  const before = world.orders.length
  expect(order(parts()).errorMsg).toContain(message)
  // Both sides are checked, since a refusal halfway could leave an order without a conversion or
  // the reverse.
  expect([world.orders.length, demand.conversions]).toEqual([before, []])
})

test('an order is changed by what was wanted, and keeps what has come for it', () => {
  const other = world.goods.find(({ id }) => !demand.lines.some(({ hpid }) => hpid === id))!
  const { id } = order([part(0, 2, { hpid: other.id, docppratetype: 2 }), part(1, 3)], { reqdate: '2024-04-01' }).resData
  const { data } = call('purrequireordereditinit', { orderid: id }).resData
  // A replaced line comes back as two rows: the wanted goods with the demand line's id, then the
  // substitute with 0 there and that id in `relatedetailid`.
  expect(data.orderDetails.map(({ requireDetailid, relatedetailid, hpid, isReplace }: Record<string, unknown>) =>
    [requireDetailid, relatedetailid, hpid, isReplace])).toEqual([
    [demand.lines[0]!.id, undefined, demand.lines[0]!.hpid, undefined], [0, demand.lines[0]!.id, other.id, true],
    [demand.lines[1]!.id, undefined, demand.lines[1]!.hpid, undefined],
  ])
  const stored = world.orders.find((entry) => entry.id === id)!
  const ids = stored.lines.map((line) => line.id)
  const change = (parts: object[]) => call('requireorderpuredit', {
    id, sqdt: '2024-03-05', ckid: demand.ckid, reqdate: '', requireOrderChangeComfirmDetailRequests: parts,
  })
  // Marks one piece of the second line as already received, so leaving that line out must be
  // refused.
  stored.lines[1]!.zxsl = 1
  expect(change([part(0, 2)]).errorMsg).toContain('不能删除')
  expect(change([part(1, 4), part(0, 1)]).status).toBe(true)
  // Lines are matched by demand line and not by position: the swapped order keeps both ids and the
  // received piece. The empty `reqdate` leaves the earlier date, and the first line returns to the
  // wanted goods.
  expect(stored).toMatchObject({ reqdate: '2024-04-01', lines: [{ id: ids[1], sl: 4, zxsl: 1 }, { id: ids[0], sl: 1, hpid: demand.lines[0]!.hpid }] })
  expect(demand.conversions).toMatchObject([{ doclineid: ids[1], msl: 4 }, { doclineid: ids[0], msl: 1 }])
  expect(demand.conversions.every(({ substitute }) => !substitute)).toBe(true)
})

// After 11 of 12 are ordered, 1 is open, so asking for 12 returns code 4 until `isLimitDocComfirm`
// is set. What is open then reads 0, not a negative number. The transfer sends `iscomfirm`
// instead, which does not count as that consent. The second line stays open throughout, so the
// demand is not yet closed as a whole.
test('more than is still open is ordered only by those who know what that is', () => {
  const [line] = demand.lines as [Demand['lines'][0]]
  order([part(0, line.msl - 1)])
  const again = [part(0, line.msl)]
  expect(order(again)).toMatchObject({ errorCode: '4', errorMsg: expect.stringContaining('剩余需求量为1，') })
  expect(order(again, { isLimitDocComfirm: true }).status).toBe(true)
  const transfer = { outckid: world.warehouses[1]!.id, inckid: demand.ckid, mvdt: '2024-3-5', iscomfirm: true }
  const reply = call('requiredirecttransm', { ...transfer, requireOrderChangeComfirmDetailRequests: [part(0, 1)] })
  expect(reply).toMatchObject({ errorCode: '4', errorMsg: expect.stringContaining('剩余需求量为0，') })
})
