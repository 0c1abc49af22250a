/*
 * Changes an existing order in two steps: `changeableOrder` finds it and refuses what may not be
 * changed, then `changeOrder` reads the new content, checks it and writes it over the old.
 */
import { byId } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { insist, ok } from '@/service/reply'
import type { Order, OrderLine, User, World } from '@/service/world'
import { defineOperations } from './define'
import { insistOnLimits, readOrder } from './orderEntry'
import { isSeen, record } from './orders'

export const orderChangeOperations = defineOperations({
  orderedit({ query, user, world }) {
    const order = changeableOrder(world, user, query.number('id'))
    changeOrder(world, user, order, query)
    return ok(order.id, { msg: '修改成功' })
  },
})

export function changeableOrder(world: World, user: User, id: number): Order {
  const order = byId(world.orders, id)
  insist(order && isSeen(world, user, order), '订单不存在')
  insist(order.status <= 1 && !order.isclose, `${order.orderindex}已审核或已关闭，不能修改`)
  return order
}

export function changeOrder(world: World, user: User, order: Order, query: Parameters): void {
  const entry = readOrder(world, user, order.dirc, query, order)
  insistOnExecuted(world, order, entry.lines)
  insistOnLimits(world, user, entry, query)
  // Reached only after all checks, so a refused change leaves the order as it was. Status 0 sends
  // the order back to be audited, even if it had been rejected before.
  Object.assign(order, entry, { status: 0 })
  record(world, user, order, '修改')
}

/** What has come or gone for an order was ordered, too. */
function insistOnExecuted(world: World, { lines }: Order, changed: OrderLine[]): void {
  for (const { id, hpid, sl, zxsl } of lines.filter(({ zxsl }) => zxsl > 0)) {
    const line = byId(changed, id)
    const executed = `${byId(world.goods, hpid)?.hpmc}已执行${zxsl}`
    insist(line?.hpid === hpid, `${executed}，不能删除`)
    // With 10 ordered and 4 carried out, at least 4 must remain. With 10 ordered and 12 carried
    // out, 10 is enough, so an order that was exceeded can still be saved unchanged.
    insist(line.sl >= Math.min(sl, zxsl), `${executed}，数量不能更少`)
  }
}
