/*
 * Prepares the form with which an order is carried out or, for lent goods, given back. It fetches
 * the order, checks that the user may see and execute it, and proposes for each line the quantity
 * and amounts that are still open. Nothing is stored here.
 */
import { byId, departmentName, goodsInLine, goodsRows, insistOnRight, stockFor } from '@/service/lookups'
import { orderKinds } from '@/service/orderKinds'
import { openAmounts, openQuantity } from '@/service/orderProgress'
import { insist, ok } from '@/service/reply'
import { defineOperations } from './define'
import { isSeen } from './orders'

export const orderExecutionOperations = defineOperations({
  /** What of an order is still to come or to go, or for a return: what was drawn and not yet given back. */
  orderexcutebind({ query, user, world }) {
    const order = byId(world.orders, query.number('orderid'))
    insist(order && isSeen(world, user, order), '订单不存在')
    insistOnRight(user, orderKinds[order.dirc].rights.execute)
    const isReturn = query.flag('isreturn')
    // A warehouse named in the request goes before that of the order, and the stock shown for each
    // line follows it.
    const ckid = query.number('ckid') || order.ckid
    const goods = order.lines.map(({ hpid }) => byId(world.goods, hpid)!)
    // Purchases come in, and so does what is given back, so both use direction 1; everything else
    // goes out with 2.
    const rows = goodsRows(world, user, goods, { ckid, direc: order.dirc === 0 || isReturn ? 1 : 2 })
    const { orderindex, depid, dwid, dwName, tel, bz, projectid, custom } = order
    return ok({
      movem: {
        orderindex, depid, depname: departmentName(world, depid), dwid, dwname: dwName, tel, bz, ...custom,
        projectid: projectid || '', projectname: byId(world.projects, projectid)?.name ?? '',
      },
      moveds: order.lines.map((line, place) => {
        // These fields are taken out of `item` because they are sent under other spellings below;
        // the rest passes through unchanged.
        const { HPMC, HPBM, GGXH, JLDW, JLDW2, BigNum, LBS, ImageURL, ...item } = goodsInLine(rows[place]!)
        const msl = openQuantity(world, line, isReturn)
        const { dj, zj, taxrate, taxdj, taxzj } = openAmounts(world, order, line, msl)
        // A requisition line without an amount leaves its prices out altogether instead of sending
        // zeros.
        const prices = order.dirc === 2 && !line.zj ? {} : { dj, zj, taxrate, taxdj, taxzj }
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
