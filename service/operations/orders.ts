import { exact } from '@/service/ledger'
import { byId, contains, creatorOf, mayUseWarehouse, picturesOf, treeNode } from '@/service/lookups'
import { compare, insist, ok, page } from '@/service/reply'
import { sees, sight } from '@/service/sight'
import type { Order, User, World } from '@/service/world'
import { defineOperations, type Handler } from './define'

export const orderOperations = defineOperations({
  purchase({ query, user, world }) {
    const status = query.text('apporderstatus')
    const found = world.orders
      .filter((order) => order.dirc === query.number('dirc') && isSeen(user, order)
        && (!query.has('usercreateorder') || order.lrrid === user.id)
        && contains(query.text('complexfiled'), order.orderindex, order.dwName))
      .toSorted((one, other) => compare(other.sqdt, one.sqdt) || other.id - one.id)
    const rows = found.filter((order) => !status || order.status === Number(status))
    return page(rows.map((order) => orderRow(world, order)), query, {
      noPassTotal: found.filter((order) => order.status === 1).length, cancelTotal: found.filter(({ isclose }) => isclose).length,
    })
  },

  stoporder: setClosed(true),
  startorder: setClosed(false),
})

function isSeen(user: User, { dirc, ckid, lrrid }: Order): boolean {
  return mayUseWarehouse(user, ckid) && sees(user, sight.orders[dirc], lrrid)
}

function setClosed(isclose: boolean): Handler {
  return ({ body, user, world }) => {
    for (const id of [body].flat()) {
      const order = byId(world.orders, Number(id))
      insist(order && isSeen(user, order), '订单不存在')
      order.isclose = isclose
    }
    return ok(null, { msg: isclose ? '关闭成功' : '开启成功' })
  }
}

function orderRow(world: World, order: Order) {
  const { id, orderindex, dirc, status, isclose, sqdt, reqdate, yfje, dwName, lxr, tel, isreturn, lrsj, shyj, shr, shsj } = order
  const creater = creatorOf(world, order)
  return {
    id, mvdh: orderindex, dirc, status, isclose, sqdt, reqdate, yfje, lxr, tel, isreturn, dwname: dwName,
    zje: exact(order.lines.reduce((sum, { zj }) => sum + zj, 0)), itemcount: order.lines.length,
    ckname: byId(world.warehouses, order.ckid)?.ckName ?? '', depname: treeNode(world, 'dep', order.depid)?.name ?? '',
    sqr: creater, creater, createtime: lrsj, imageurls: picturesOf(world, [4, 5, 6][dirc] as 4 | 5 | 6, id).map(({ path }) => path),
    checkman: shr, checkmsg: shyj, checktime: shsj,
  }
}
