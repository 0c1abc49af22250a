import { partOfAmount } from './amounts'
import { exact, piecesOf } from './ledger'
import { byId, setting } from './lookups'
import { orderKinds } from './orderKinds'
import type { Fields, Parameters } from './parameters'
import { insist } from './reply'
import type { DocumentLine, Order, OrderLine, StockDocument, World } from './world'
import { broughtBack, writtenOff } from './writeOffs'

/** What a stock document moves for an order. */
type Execution = Pick<StockDocument, 'direction' | 'orderid' | 'lines'>

/** How far an order that may be carried out has come. Requisitions also tell how much has been given back. */
export function progress({ dirc, lines }: Pick<Order, 'dirc' | 'lines'>): Order['status'] {
  if (lines.every(({ zxsl }) => zxsl === 0)) return 2
  if (lines.some(({ sl, zxsl }) => zxsl < sl)) return 3
  if (lines.some(({ returnnum }) => returnnum > 0)) return lines.some(({ zxsl, returnnum }) => returnnum < zxsl) ? 6 : 7
  if (lines.some(({ sl, zxsl }) => zxsl > sl)) return dirc === 2 ? 9 : 7
  return 5
}

/** What a line still waits for: goods that were ordered, or those that are to come back. */
export function openQuantity(world: World, { id, sl, zxsl, returnnum }: OrderLine, isReturn: boolean): number {
  return Math.max(0, exact(isReturn ? zxsl - returnnum - piecesGone(world, id) : sl - zxsl))
}

/**
 * What is open of a line costs what is left of its amount, or its share where other prices were agreed for what has come. Where
 * nothing is, more of it costs what all of it did.
 */
export function openAmounts(world: World, order: Order, line: OrderLine, msl = openQuantity(world, line, false) || line.sl) {
  const moved = world.stockDocuments.filter(({ orderid, status }) => orderid === order.id && status === 4)
    .flatMap(({ lines }) => lines).filter((other) => orderLineOf(order, other) === line)
  const isRest = exact(piecesOf(moved) + msl) === line.sl && moved.every(({ dj, taxdj }) => dj === line.dj && taxdj === line.taxdj)
  const open = (total: 'zj' | 'taxzj') =>
    isRest ? exact(moved.reduce((sum, part) => sum - part[total], line[total])) : partOfAmount(world, line[total], msl, line.sl)
  return { ...line, msl, zj: open('zj'), taxzj: open('taxzj') }
}

/** What was handed out for a line, and has been scrapped or lost or brought back without it since, nobody can give back. */
function piecesGone(world: World, orderdetailid: number): number {
  const gone = [...writtenOff(world), ...broughtBack(world)].map(([id, msl]) => ({ id, msl }))
  const moved = gone.length ? world.stockDocuments.flatMap(({ lines }) => lines) : []
  const ids = new Set(moved.filter((line) => line.orderdetailid === orderdetailid).map(({ id }) => id))
  return piecesOf(gone.filter(({ id }) => ids.has(id)))
}

/** Only orders that were approved move goods, and each kind in its own direction. */
export function insistOnOpenOrder({ dirc, orderindex, isclose, status }: Order, direction: StockDocument['direction']): void {
  insist(dirc === 2 || direction === dirc + 1, `${orderindex}不能由此类单据执行`)
  insist(!isclose && ![0, 1, 8].includes(status), `${orderindex}不是待执行状态`)
}

/** A colleague may have deleted the order, or some of it, while somebody was about to carry it out. */
export function insistOnOrderedLines(order: Order | undefined, query: Parameters): void {
  const ids = query.list<Fields>('crklist').map(({ orderdetailid }) => Number(orderdetailid)).filter(Boolean)
  insist(order || ids.length === 0, `订单${query.text('orderindex')}不存在`)
  insist(ids.every((id) => byId(order!.lines, id)), `${order?.orderindex}的明细已变更，请重新选择货品`)
}

/**
 * A document may move more than its order waits for, if the company lets it and the user wants it so. Those that still wait for
 * their audit count, too: else somebody who never got an answer would save the same goods twice. What `former` has moved already
 * is no question when it is changed.
 */
export function insistOnOrder(
  world: World, { orderid, direction, lines }: Execution, mayExceed: boolean,
  { former, code = '-2' }: { former?: StockDocument; code?: string } = {},
): void {
  const order = byId(world.orders, orderid)
  if (!order) return
  const isReturn = isGivenBack(order, direction)
  const isForbidden = !isReturn && setting(world, orderKinds[order.dirc].settings, '超额执行') !== '1'
  if (mayExceed && !isForbidden) return
  const waiting = world.stockDocuments
    .filter((other) => other !== former && other.orderid === orderid && other.direction === direction && ![-1, 4].includes(other.status))
    .flatMap((other) => other.lines)
  const known = former && former.status !== -1 ? former.lines : []
  const moved = (ordered: OrderLine, all: DocumentLine[]) => piecesOf(all.filter((line) => orderLineOf(order, line) === ordered))
  const exceeded = order.lines.filter((ordered) => moved(ordered, lines) > moved(ordered, known)
    && exact(moved(ordered, lines) + moved(ordered, waiting)) > openQuantity(world, ordered, isReturn))
  const reason = exceeded.some((ordered) => moved(ordered, waiting) > 0) ? '连同未完成的单据，' : ''
  const excess = isReturn ? '还回数量超出领用数量' : '执行数量超出订单数量'
  const question = isReturn ? '，是否继续还回？' : '，是否继续执行？'
  insist(exceeded.length === 0, reason + excess + (isForbidden ? '' : question), isForbidden ? '-1' : code)
}

/** The order from which a document was made knows how much of it has been carried out. */
export function countForOrder(world: World, { orderid, direction, lines }: Execution, sign: 1 | -1): void {
  const order = byId(world.orders, orderid)
  if (!order) return
  const counter = isGivenBack(order, direction) ? 'returnnum' : 'zxsl'
  for (const line of lines) {
    const ordered = orderLineOf(order, line)
    if (ordered) ordered[counter] = exact(ordered[counter] + sign * line.msl)
  }
  if (![0, 1, 8].includes(order.status)) order.status = progress(order)
}

/** Only what was handed out can have been given back: documents that say so stay as long as the return does. */
export function insistOnUnreturned(world: World, documents: StockDocument[]): void {
  for (const order of world.orders.filter(({ id }) => documents.some(({ orderid }) => orderid === id))) {
    const moved = documents.filter(({ orderid }) => orderid === order.id).flatMap(({ lines }) => lines)
    for (const ordered of order.lines) {
      const taken = piecesOf(moved.filter((line) => orderLineOf(order, line) === ordered))
      const goods = byId(world.goods, ordered.hpid)!.hpmc
      insist(taken === 0 || exact(ordered.zxsl - taken) >= ordered.returnnum, `${order.orderindex}的${goods}已还回，请先处理其入库单`)
    }
  }
}

function isGivenBack({ dirc }: Order, direction: StockDocument['direction']): boolean {
  return dirc === 2 && direction === 1
}

/** Documents name the line that they carry out; else it is the first one with their goods. */
export function orderLineOf({ lines }: Order, { orderdetailid, hpid }: DocumentLine): OrderLine | undefined {
  return byId(lines, orderdetailid ?? 0) ?? lines.find((line) => line.hpid === hpid)
}
