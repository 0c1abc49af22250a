// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { createService, type Service } from './server'
import type { Order, OrderLine, World } from './world'

let service: Service
let world: World
let order: Order

/** A purchase of the same goods on two lines, of which 4 of 10 and nothing have come. */
beforeEach(() => {
  // Months count from 0, so the clock stands at noon on 5 March 2024.
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
  order = world.orders.find(({ dirc, isclose }) => dirc === 0 && !isclose)!
  const [line] = order.lines
  const figures = { dj: 2, taxdj: 2, taxrate: 0, zj: 20, taxzj: 20, returnnum: 0 }
  order.status = 0
  // Both lines share their goods, so only the ids tell them apart. A change that matched lines by
  // hpid could give the 4 pieces to the wrong one.
  order.lines = [
    { ...line!, ...figures, id: 901, sl: 10, zxsl: 4, custom: { res1: '托盘', res7: '甲' } },
    { ...line!, ...figures, id: 902, sl: 10, zxsl: 0, custom: {} },
  ]
})

/**
 * Sends res1 but not res7, so a test can see that a custom field the form leaves out survives.
 */
const row = ({ id, hpid }: OrderLine, msl: number) => ({ id, hpid, msl, dj: 2, zj: 2 * msl, taxdj: 2, taxzj: 2 * msl, res1: '纸箱' })

function change(rows: object[], rest: object = {}) {
  const { id, orderindex, sqdt, ckid } = order
  return callOperation(service, world, 'orderedit', { id, orderIndex: orderindex, sqdt, ckid, orderdetails: rows, ...rest })
}

test('a changed order keeps what has come for each of its lines', () => {
  const [first, second] = order.lines as [OrderLine, OrderLine]
  expect(change([row({ ...second, id: 0 }, 7), row(first, 12)], { bz: '加急' }).status).toBe(true)
  expect(order).toMatchObject({ status: 0, bz: '加急', lines: [
    { sl: 7, zxsl: 0, custom: { res1: '纸箱' } }, { id: 901, sl: 12, zxsl: 4, zj: 24, custom: { res1: '纸箱', res7: '甲' } },
  ] })
  expect(order.lines[0]!.id).toBeGreaterThan(902)
  expect(order.log.at(-1)!.name).toBe('修改')

  // Approval does not put the order back to 2: with 4 of 12 and 0 of 7 moved, progress gives 3.
  callOperation(service, world, 'orderverify', { orderid: order.id, verfystatus: true, verifymsg: '' })
  expect(order.status).toBe(3)
})

// The rows are functions because the table is built before beforeEach has set the order.
test.each<[string, () => object[], object, string]>([
  ['less than has come', () => [row(order.lines[0]!, 3), row(order.lines[1]!, 10)], {}, '已执行4，数量不能更少'],
  ['a line missing of which some has come', () => [row(order.lines[1]!, 20)], {}, '已执行4，不能删除'],
  ['one line sent twice', () => [...order.lines, order.lines[0]!].map((line) => row(line, 10)), {}, '订单明细重复'],
  ['the number of another order', () => order.lines.map((line) => row(line, 10)), { orderIndex: 'CG-1' }, '订单号CG-1已存在'],
])('a change with %s is refused, and nothing of it stays', (_, rows, rest, message) => {
  world.orders.find((other) => other !== order)!.orderindex = 'CG-1'
  // A deep copy is needed: a mere reference would change along with the order, and the comparison
  // below would pass whatever happened.
  const before = structuredClone(order)
  expect(change(rows(), rest).errorMsg).toContain(message)
  expect(order).toEqual(before)
})

test('an audited order has to be revoked before it is changed', () => {
  order.status = 2
  expect(change(order.lines.map((line) => row(line, 10))).errorMsg).toContain('不能修改')
})
