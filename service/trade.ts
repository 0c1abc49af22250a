import { parseTime } from '@/platform/dates'
import { asAmount, movedAmounts, salesIn } from './amounts'
import { exact, piecesOf } from './ledger'
import { isBelow, looksAfter, may, mayUseWarehouse } from './lookups'
import type { Order, User, World } from './world'

/** What came in, what went out, what was ordered from suppliers and by customers. */
export type Trade = 'rk' | 'ck' | 'cg' | 'sale'

/** One item of a document. */
export interface TradeLine {
  /** Local time. */
  date: string
  document: number
  hpid: number
  ckid: number
  msl: number
  /** What a sale brings in, and what goods had cost that leave otherwise. */
  amount: number
  /** What the goods had cost that leave. */
  cost: number
  /** Of stock-outs, only sales are, and only they earn money. */
  isRanked: boolean
  /** Kind of stock-in or stock-out. */
  type: string
  dwName: string
  depid: number
  jbr: string
}

export interface Figures { count: number; msl: number; amount: number }

/** Both ends included; a day without a time is meant whole. 0 and empty texts stand for all. */
export interface TradeFilter { from?: string; to?: string; ckid?: number; depindex?: string; hplbindex?: string }

const isRejected = 1

export function tradeLines(
  world: World, user: User, trade: Trade, { from = '', to = '9999', ckid, depindex = '', hplbindex = '' }: TradeFilter = {},
): TradeLine[] {
  const lines = trade === 'rk' || trade === 'ck' ? movedLines(world, trade, from) : orderedLines(world, trade === 'cg' ? 0 : 1)
  const end = to.length === 10 ? `${to} 99` : to
  const category = new Map(hplbindex ? world.goods.map(({ id, lbid }) => [id, lbid]) : [])
  return lines.filter(looksAfter(world, user)).filter((line) =>
    line.date >= from && line.date <= end && mayUseWarehouse(user, line.ckid) && (!ckid || line.ckid === ckid)
    && isBelow(world, 'dep', line.depid, depindex) && isBelow(world, 'hplx', category.get(line.hpid) ?? 0, hplbindex))
}

function movedLines(world: World, kind: 'rk' | 'ck', from: string): TradeLine[] {
  const documents = new Map(world.stockDocuments.map((document) => [document.id, document]))
  const sales = salesIn(world)
  const amountOf = movedAmounts(world, sales)
  return world.ledger.movements({ kind, from }).map((entry) => {
    const { mid, date, hpid, ckid, msl, dactype } = entry
    const { dwName = '', depid = 0, jbr = '' } = documents.get(mid) ?? {}
    const isRanked = kind === 'rk' || sales.has(mid)
    const cost = kind === 'ck' ? asAmount(world, world.ledger.costOf(entry)) : 0
    return {
      date, document: mid, hpid, ckid, msl: Math.abs(msl), amount: amountOf(entry), cost, isRanked, type: dactype, dwName, depid, jbr,
    }
  })
}

/** What a closed order has not brought by now, it will not bring any more. */
function orderedLines(world: World, dirc: Order['dirc']): TradeLine[] {
  return world.orders.filter((order) => order.dirc === dirc && order.status !== isRejected).flatMap((order) =>
    order.lines.map((line) => ({ ...line, msl: order.isclose ? Math.min(line.sl, line.zxsl) : line.sl }))
      .filter(({ msl }) => msl > 0)
      .map(({ hpid, sl, msl, taxzj }) => ({
        date: `${order.sqdt} ${order.lrsj.slice(11)}`, document: order.id, hpid, ckid: order.ckid, msl,
        amount: asAmount(world, taxzj * msl / sl), cost: 0, isRanked: true,
        type: '', dwName: order.dwName, depid: order.depid, jbr: order.sqr,
      })))
}

/** Documents, quantity and amount of some lines. Whoever may not see amounts gets none, so that no order tells them either. */
export function figuresOf(lines: TradeLine[], user: User): Figures {
  return {
    count: new Set(lines.map(({ document }) => document)).size,
    msl: piecesOf(lines),
    amount: may(user, 171) ? exact(lines.reduce((sum, { amount }) => sum + amount, 0)) : 0,
  }
}

export function groupBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/** Today, yesterday, this and last week (from Monday), this and last month, this year. */
export function periodOf(world: World, code: number): { from: string; to: string } {
  const now = world.now()
  const [year, month, date] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const monday = date - (now.getDay() + 6) % 7
  const day = (...parts: [number, number, number]) => parseTime(new Date(...parts), '{y}-{m}-{d}')!
  const today = day(year, month, date)
  const bounds: Record<number, [string, string]> = {
    0: [today, today],
    1: [day(year, month, date - 1), day(year, month, date - 1)],
    2: [day(year, month, monday), today],
    3: [day(year, month, monday - 7), day(year, month, monday - 1)],
    4: [day(year, month, 1), today],
    5: [day(year, month - 1, 1), day(year, month, 0)],
    6: [day(year, 0, 1), today],
  }
  const [from, to] = bounds[code] ?? bounds[0]!
  return { from, to }
}

/** The same day some months ago, or the last one of a shorter month. */
export function monthsAgo(world: World, months: number): Date {
  const date = world.now()
  const last = new Date(date.getFullYear(), date.getMonth() - months + 1, 0).getDate()
  return new Date(
    date.getFullYear(), date.getMonth() - months, Math.min(date.getDate(), last),
    date.getHours(), date.getMinutes(), date.getSeconds(),
  )
}
