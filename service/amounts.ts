import { roundTo } from '@/platform/decimal'
import { exact, type Movement } from './ledger'
import { mayUseWarehouse, setting } from './lookups'
import { isSale } from './purposes'
import type { User, World } from './world'

export function decimalPlaces(world: World, itemID: '单价小数位数' | '小数位数'): number {
  return Number(setting(world, '财务信息', itemID) || 2)
}

/** A part of an amount, as precisely as the company writes amounts. */
export function partOfAmount(world: World, amount: number, part: number, whole: number): number {
  return roundTo(amount * part / whole, decimalPlaces(world, '小数位数'))
}

/** As precise as the company writes prices, or more so: a thousand screws may have cost 4. */
export function asPrice(world: World, exactPrice: number): number {
  const price = roundTo(exactPrice, decimalPlaces(world, '单价小数位数'))
  return Math.abs(price - exactPrice) * 100 > exactPrice ? exact(exactPrice) : price
}

export function costPrice(world: World, hpid: number, ckid?: number): number {
  return asPrice(world, world.ledger.averageCost(hpid, ckid))
}

/**
 * As precise as the company writes amounts, and to the cent at least. What goods have cost is rounded once, for each item of a
 * warehouse and for each movement, and only added up from there: so every total is that of its rows, whichever screen has them.
 */
export function asAmount(world: World, exactAmount: number): number {
  return roundTo(exactAmount, Math.max(2, decimalPlaces(world, '小数位数')))
}

/** What the stock of an item in one warehouse has cost. */
export function stockAmount(world: World, hpid: number, ckid: number): number {
  return asAmount(world, world.ledger.stockValue(hpid, ckid))
}

/** The same in all warehouses that the user may use. */
export function stockAmountFor(world: World, user: User, hpid: number): number {
  const own = world.warehouses.filter(({ id }) => mayUseWarehouse(user, id))
  return exact(own.reduce((sum, { id }) => sum + stockAmount(world, hpid, id), 0))
}

/** The stock-outs that earn money. */
export function salesIn(world: World): Set<number> {
  return new Set(world.stockDocuments.filter((document) => isSale(world, document)).map(({ id }) => id))
}

/** What each movement counts for: what a sale brings in, what goods are said to cost that come, and what all others had cost. */
export function movedAmounts(world: World, sales = salesIn(world)): (entry: Movement) => number {
  const { ledger } = world
  return (entry) => asAmount(world, entry.kind === 'ck' && !sales.has(entry.mid) ? ledger.costOf(entry) : ledger.amountOf(entry))
}
