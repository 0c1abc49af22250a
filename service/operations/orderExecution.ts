import { partOfAmount } from '@/service/documentEntry'
import { exact, piecesOf } from '@/service/ledger'
import { byId, departmentName, goodsInLine, goodsRows, insistOnRight, stockFor } from '@/service/lookups'
import { orderKinds } from '@/service/orderKinds'
import { openQuantity, orderLineOf } from '@/service/orderProgress'
import { insist, ok } from '@/service/reply'
import type { Order, OrderLine, World } from '@/service/world'
import { defineOperations } from './define'
import { isSeen } from './orders'

export const orderExecutionOperations = defineOperations({
  /** What of an order is still to come or to go, or for a return: what was drawn and not yet given back. */
  orderexcutebind({ query, user, world }) {
    const order = byId(world.orders, query.number('orderid'))
    insist(order && isSeen(world, user, order), '订单不存在')
    insistOnRight(user, orderKinds[order.dirc].rights.execute)
    const isReturn = query.flag('isreturn')
    const ckid = query.number('ckid') || order.ckid
    const goods = order.lines.map(({ hpid }) => byId(world.goods, hpid)!)
    const rows = goodsRows(world, user, goods, { ckid, direc: order.dirc === 0 || isReturn ? 1 : 2 })
    const { orderindex, depid, dwid, dwName, tel, bz, projectid, custom } = order
    return ok({
      movem: {
        orderindex, depid, depname: departmentName(world, depid), dwid, dwname: dwName, tel, bz, ...custom,
        projectid: projectid || '', projectname: byId(world.projects, projectid)?.name ?? '',
      },
      moveds: order.lines.map((line, place) => {
        const { HPMC, HPBM, GGXH, JLDW, JLDW2, BigNum, LBS, ImageURL, ...item } = goodsInLine(rows[place]!)
        const msl = openQuantity(world, line, isReturn)
        const { dj, zj, taxrate, taxdj } = line
        const open = (total: 'zj' | 'taxzj') => openAmount(world, order, line, total, msl)
        const prices = order.dirc === 2 && !zj ? {} : { dj, zj: open('zj'), taxrate, taxdj, taxzj: open('taxzj') }
        return {
          ...item,
          id: line.id, orderdetailid: line.id, hpid: line.hpid,
          hpmc: HPMC, hpbm: HPBM, ggxh: GGXH, jldw: JLDW, jldw2: JLDW2, bigNum: BigNum, hplbName: LBS, imageURL: ImageURL,
          rkckj: rows[place]!.RKCKJ, ckckj: rows[place]!.CKCKJ, isNeedSerialNo: rows[place]!.isNeedSerialNo,
          bckkc: stockFor(world, user, line.hpid, ckid),
          msl, ...prices,
          projectid: line.projectid || '', projectname: byId(world.projects, line.projectid)?.name ?? '', bz: line.bz, ...line.custom,
        }
      }),
    })
  },
})

/** What is open of a line costs what is left of its amount, or its share where other prices were agreed for what has come. */
function openAmount(world: World, order: Order, line: OrderLine, total: 'zj' | 'taxzj', open: number): number {
  const moved = world.stockDocuments.filter(({ orderid, status }) => orderid === order.id && status === 4)
    .flatMap(({ lines }) => lines).filter((other) => orderLineOf(order, other) === line)
  const isRest = exact(piecesOf(moved) + open) === line.sl && moved.every(({ dj, taxdj }) => dj === line.dj && taxdj === line.taxdj)
  return isRest ? exact(moved.reduce((sum, part) => sum - part[total], line[total])) : partOfAmount(world, line[total], open, line.sl)
}
