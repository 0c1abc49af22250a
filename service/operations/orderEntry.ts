/*
 * Turns what a form sends into an order and stores it, and hands a stored order back in the shape
 * of the form. `readOrder` validates the head and calls `readLines` for the goods;
 * `insistOnLimits` then compares the result with stock, room and budget, and only after that does
 * `storeOrder` give it an id and append it. Reading is separate from storing because a change of
 * an order uses the same reading and the same limits but writes into the existing object. State,
 * creator, log and lending are not part of what is read, so a change cannot overwrite them.
 */
import { documentNumber } from '@/service/booking'
import { amountOf, customFields, insistOnBudget, insistOnRoom, readDay, totalsByGoods } from '@/service/documentEntry'
import { exact } from '@/service/ledger'
import {
  byId, departmentName, goodsInLine, goodsRows, insistOnRight, mayUseWarehouse, picturesOf, projectName, reservedStock, setting, stockFor,
  timestamp, today, treeNode, warehouseName,
} from '@/service/lookups'
import { orderKinds } from '@/service/orderKinds'
import { openQuantity } from '@/service/orderProgress'
import type { Fields, Parameters } from '@/service/parameters'
import { insist, ok } from '@/service/reply'
import type { Order, OrderLine, User, World } from '@/service/world'
import { defineOperations } from './define'
import { isSeen } from './orders'
import { pictureRow } from './pictures'

const LINE_FIELDS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8', 'resf1', 'resf2']
const HEADER_FIELDS = [...LINE_FIELDS, 'resd1', 'resd2']

export const orderEntryOperations = defineOperations({
  orderadd({ query, user, world }) {
    const dirc = query.number('dirc') as Order['dirc']
    // The cast above proves nothing at run time. This check has to come before `orderKinds[dirc]`
    // is used for the rights.
    insist(dirc in orderKinds, '订单类型有误')
    insistOnRight(user, orderKinds[dirc].rights.add)
    const entry = readOrder(world, user, dirc, query)
    insistOnLimits(world, user, entry, query)

    return ok(storeOrder(world, user, entry, readReturn(query)).id, { msg: '保存成功' })
  },

  /** A whole order, for the forms that copy or change it. */
  orderinit({ query, user, world }) {
    const order = byId(world.orders, query.number('orderid'))
    insist(order && isSeen(world, user, order), '订单不存在')
    const { dirc, ckid, id } = order
    // The rows come from the goods in the order of the lines, and are matched to them below by
    // position. Filtering the goods here would attach them to the wrong lines.
    const goods = goodsRows(world, user, order.lines.map(({ hpid }) => byId(world.goods, hpid)!), {
      ckid, direc: orderKinds[dirc].goodsCode,
    })
    const pics = picturesOf(world, orderKinds[dirc].pictureOwner, id).map(pictureRow)
    return ok({
      rows: {
        ...storedHeader(world, order), orderdetails: order.lines.map((line, place) => storedLine(world, line, goods[place]!)),
      },
      pics: { rows: pics, total: pics.length },
    })
  },
})

/** What a form says about an order. The rest of it (state, who entered it, what has come of it) is the server's. */
type OrderEntry = Omit<
  Order, 'id' | 'status' | 'isclose' | 'lrrid' | 'lrsj' | 'shyj' | 'shr' | 'shsj' | 'log' | keyof Lending
>

/** What a requisition alone says, once and for all. */
type Lending = Pick<Order, 'isreturn' | 'returntime' | 'expirewarntime'>

const notLent: Lending = { isreturn: false, returntime: '', expirewarntime: '' }

/** Reads the body of an order, or refuses it. `stored` is the order that it changes. */
export function readOrder(
  world: World, user: User, dirc: Order['dirc'], query: Parameters, stored?: Order,
): OrderEntry {
  const sqdt = readDay(query.text('sqdt'))
  // Days compare as text. A missing day is refused, and so is one later than today.
  insist(sqdt && sqdt <= today(world), '单据日期有误')
  const ckid = query.number('ckid')
  const warehouse = byId(world.warehouses, ckid)
  // Warehouse 0 means that none is chosen, which is allowed. Any other must exist, be in use and
  // be open to this user.
  insist(!ckid || (warehouse && !warehouse.stopped && mayUseWarehouse(user, ckid)), '仓库不存在或已停用')
  // A number left blank or made of spaces is replaced by a generated one that depends on the kind
  // of order and its day.
  const orderindex = query.text('orderindex').trim() || documentNumber(world, orderKinds[dirc].prefix, sqdt)
  // When an order is changed, the order itself is left out, so that it can keep its number.
  insist(!world.orders.some((order) => order !== stored && order.orderindex === orderindex), `订单号${orderindex}已存在`)
  // A department or partner that is not found becomes 0 instead of a refusal. The partner's name
  // is kept as it was typed, so an order can name a partner who is not on file.
  return {
    dirc, orderindex, sqdt, reqdate: readDay(query.text('reqdate')), ckid,
    depid: treeNode(world, 'dep', query.number('depid'))?.id ?? 0,
    dwid: byId(world.partners, query.number('dwid'))?.id ?? 0, dwName: query.text('dwname'),
    lxr: query.text('lxr'), sqr: query.text('sqr'), tel: query.text('tel'), bz: query.text('bz'),
    projectid: query.number('projectid'), yfje: query.number('yfje'),
    custom: customFields(query.all(), HEADER_FIELDS),
    lines: readLines(world, query, stored?.lines),
  }
}

/**
 * The server's own fields follow the entry in the object, so they win over anything of the same
 * name in it. The log starts with the creation, and later steps are appended to it.
 */
export function storeOrder(world: World, user: User, entry: OrderEntry, lending: Lending = notLent): Order {
  const lrsj = timestamp(world)
  const order: Order = {
    ...entry, ...lending, id: world.nextId(), status: 0, isclose: false,
    lrrid: user.id, lrsj, shyj: '', shr: '', shsj: '', log: [{ name: '创建', user: user.name, time: lrsj, remark: '' }],
  }
  world.orders.push(order)
  return order
}

/** Goods that are only lent have a day on which they come back. */
function readReturn(query: Parameters): Lending {
  if (!query.flag('isreturn')) return notLent
  const returntime = readDay(query.text('returntime'))
  insist(returntime, '请填写还回时间')
  return { isreturn: true, returntime, expirewarntime: readDay(query.text('expirewarntime')) }
}

/** A line of the stored order keeps what has been carried out of it, and the fields that a change does not send. */
function readLines(world: World, query: Parameters, stored: OrderLine[] = []): OrderLine[] {
  const rows = query.list<Fields>('orderdetails')
  insist(rows.length, '请选择货品')
  // New lines have no id and drop out here, so several of them do not count as duplicates of each
  // other. A stored line sent twice would hand its executed quantity to two lines, and is refused.
  const known = rows.map(({ id }) => Number(id)).filter(Boolean)
  insist(new Set(known).size === known.length, '订单明细重复')
  const hasTax = setting(world, '全局设置', '税率') === '1'
  return rows.map((row) => {
    const item = byId(world.goods, Number(row.hpid))
    insist(item, '货品不存在')
    const sl = exact(Number(row.msl))
    insist(sl > 0, `${item.hpmc}：请填写数量`)
    const [dj, taxdj] = [Number(row.dj) || 0, Number(row.taxdj) || 0]
    // `amountOf` gets the quantity, the price and the amount that the form sent. Undefined as its
    // result means that they do not agree, which is refused below for both amounts.
    const zj = amountOf(world, { msl: sl, price: dj, sent: Number(row.zj) || 0, isOwed: true })
    const taxzj = amountOf(world, { msl: sl, price: taxdj, sent: Number(row.taxzj) || 0, isOwed: hasTax })
    insist(zj !== undefined && taxzj !== undefined, `${item.hpmc}：金额与数量、单价不符`)
    // A line that belongs to the stored order keeps its id and what was executed or returned. An
    // id that the order does not contain is not taken over: that line gets a new one and starts
    // with nothing executed.
    const { id, zxsl, returnnum, custom } = byId(stored, Number(row.id)) ?? { id: world.nextId(), zxsl: 0, returnnum: 0, custom: {} }
    // Tells a field that was left out from one that was sent empty: the first keeps its stored
    // value, the second is read anew from the row.
    const unsent = Object.entries(custom).filter(([key]) => !(key in row))
    // Where the price or amount with tax is zero, the one without tax stands in: a price of 10 and
    // a `taxdj` of 0 store 10 for both.
    return {
      id, hpid: item.id, sl, zxsl, returnnum, dj, zj, taxrate: Number(row.taxrate) || 0,
      taxdj: taxdj || dj, taxzj: taxzj || zj, projectid: Number(row.projectid) || 0, bz: String(row.bz ?? ''),
      custom: { ...Object.fromEntries(unsent), ...customFields(row, LINE_FIELDS) },
    }
  })
}

/** Where the company limits its orders: asks, one after the other, about goods of which there is too little or too much. */
export function insistOnLimits(
  world: World, user: User, { dirc, ckid, lines }: Pick<Order, 'dirc' | 'ckid' | 'lines'>, query: Parameters,
): void {
  const { settings } = orderKinds[dirc]
  if (setting(world, settings, '下单限制') !== '1') return
  // The checks weigh the open quantity of each line and not the full one, which matters when an
  // order is changed after part of it was carried out.
  const open = { lines: lines.map((line) => ({ hpid: line.hpid, msl: openQuantity(world, line, false) })) }
  // Direction 0 is checked for room and is then finished. The other directions go on to stock and
  // after that to the budget, each with its own flag for the user's consent.
  if (dirc === 0) return insistOnRoom(world, open, query.flag('isinsertdoccomfirm'), '是否继续下单？')

  const reserved = reservedStock(world, user, ckid)
  const isForbidden = setting(world, settings, '可用库存不足') === '1'
  // Lines of the same goods are added up first. With 10 in stock and 4 reserved, 7 is too much and
  // 6 is not; with 12 reserved the available stock counts as 0 instead of -2.
  const short = totalsByGoods(world, open).find(({ item: { id }, msl }) =>
    msl > Math.max(exact(stockFor(world, user, id, ckid) - (reserved.get(id) ?? 0)), 0))
  const shortage = `${short?.item.hpmc}可用库存不足`
  // If the company forbids shortages, consent does not help and the code is -1. Otherwise the code
  // is 0 with a question, and the same request with `isconfirm` set passes.
  insist(!short || (!isForbidden && query.flag('isconfirm')), isForbidden ? shortage : `${shortage}，是否继续下单？`, isForbidden ? '-1' : '0')
  insistOnBudget(world, open, query.flag('isLimitDocComfirm'), '是否继续下单？')
}

export function storedHeader(world: World, order: Order): Fields {
  const { id, orderindex, dirc, sqdt, reqdate, ckid, depid, dwid, dwName, lxr, sqr, tel, projectid, bz, yfje, custom } = order
  // The custom fields are spread beside the fixed ones, which is the flat form in which
  // `readOrder` takes them in again.
  return {
    id, orderIndex: orderindex, dirc, sqdt, reqdate, ckid, ckname: warehouseName(world, ckid),
    depid, depname: departmentName(world, depid), dwid, dwname: dwName, lxr, sqr, tel,
    projectid, projectname: projectName(world, projectid), bz, yfje,
    isreturn: order.isreturn, returntime: order.returntime, expirewarntime: order.expirewarntime, ...custom,
  }
}

function storedLine(world: World, line: OrderLine, goods: Fields): Fields {
  const { id, hpid, sl, dj, zj, taxrate, taxdj, taxzj, projectid, bz, custom } = line
  return {
    ...goodsInLine(goods), kcsl: goods.kcsl, id, hpid, msl: sl, dj, zj, taxrate, taxdj, taxzj, bz,
    projectid: projectid || '', projectName: projectName(world, projectid), ...custom,
  }
}
