import { accAdd, accDiv, accMul, roundTo, subtr } from '@/platform/decimal'
import type { Movement } from './ledger'

/** What a document says that its goods cost, or bring in. */
export function statedAmount({ msl, dj, zj }: Movement): number {
  return zj ?? accMul(Math.abs(msl), dj)
}

/** The goods of one item that lie together, with what all of them have cost. */
export class Lot {
  msl = 0
  amount = 0
  /** The last that lay here, or came and were missing already: they tell the price also when nothing is left. */
  #last?: { msl: number; amount: number }

  /** What a unit costs on average; unknown before anything has come. */
  get price(): number | undefined {
    return this.#last && accDiv(this.#last.amount, this.#last.msl)
  }

  put(msl: number, amount: number): void {
    const before = this.msl
    this.msl = accAdd(before, msl)
    if (before >= 0) this.amount = accAdd(this.amount, amount)
    // What was missing has had its price, and keeps it as long as it is: only the rest costs what it came for.
    else if (this.msl < 0) this.amount = accDiv(accMul(this.amount, this.msl), before)
    else this.amount = accDiv(accMul(amount, this.msl), msl)
    this.#last = this.msl > 0 ? { msl: this.msl, amount: this.amount } : { msl, amount }
  }

  /** Takes the average of this moment along. What is not there costs `missingPrice`. */
  take(msl: number, missingPrice: () => number): number {
    const held = Math.min(msl, Math.max(this.msl, 0))
    // The last one takes what rounding has left.
    const share = held === this.msl ? this.amount : roundTo(accDiv(accMul(this.amount, held), this.msl), 8)
    const amount = held === msl ? share : accAdd(share, accMul(subtr(msl, held), missingPrice()))
    this.msl = subtr(this.msl, msl)
    this.amount = subtr(this.amount, amount)
    return amount
  }
}

const MOST_ROUNDS = 100

/** What each warehouse holds of an item, and what the goods of each movement had cost. */
export interface Costs { lots: Map<number, Lot>; moved: Map<Movement, number> }

/**
 * Works out a moving average for each warehouse. Movements come in the order in which they happened, which is not the one in which
 * they were entered. `referencePrice` is for goods that nobody has priced.
 */
export function workOutCosts(movements: readonly Movement[], referencePrice: () => number): Costs {
  const moving = movements.filter(({ kind }) => kind !== 'kw')
  let costs = goThrough(moving, referencePrice)
  // Goods may leave before somebody has entered their delivery, and it may come from a warehouse of which the same is true: each round
  // knows one step more. What only goes round in a circle has no price to arrive at.
  for (let round = 0; round < MOST_ROUNDS; round += 1) {
    const before = costs.moved
    costs = goThrough(moving, referencePrice, before)
    if (moving.every((entry) => costs.moved.get(entry) === before.get(entry))) break
  }
  return costs
}

function goThrough(movements: readonly Movement[], referencePrice: () => number, known?: Costs['moved']): Costs {
  const lots = new Map<number, Lot>()
  const moved = new Map<Movement, number>()
  /** Goods on their way to another warehouse, by their transfer. */
  const transfers = new Map<number, Lot>()
  /** What somebody got last, and what anybody did. */
  const given = new Map<string, Movement>()
  const priceThen = (gone?: Movement) => gone && accDiv(moved.get(gone), -gone.msl)
  let latest: Lot | undefined

  /** What goods cost that left before they came: those that came next, after all that had been missing already. */
  function priceOfNext(gone: Movement, { msl }: Lot): number | undefined {
    const next = new Lot()
    const [first, last] = [Math.max(-msl, 0), -accAdd(msl, gone.msl)]
    let count = 0
    for (const entry of known ? movements.slice(movements.indexOf(gone)) : []) {
      if (entry.ckid !== gone.ckid || entry.msl < 0) continue
      const before = count
      count = accAdd(count, entry.msl)
      const part = subtr(Math.min(count, last), Math.max(before, first))
      if (part > 0) next.put(part, accDiv(accMul(known!.get(entry), part), entry.msl))
      if (count >= last) break
    }
    return next.price
  }

  function leave(entry: Movement, lot: Lot, knownPrice: () => number): number {
    const cost = lot.take(-entry.msl, () => priceOfNext(entry, lot) ?? knownPrice())
    if (entry.kind === 'db') lotIn(transfers, entry.mid).put(-entry.msl, cost)
    if (entry.kind === 'ck') for (const somebody of [entry.partner ?? '', '']) given.set(somebody, entry)
    return cost
  }

  function arrive(entry: Movement, knownPrice: () => number): number {
    const { kind, mid, msl, partner = '' } = entry
    if (kind === 'db') return lotIn(transfers, mid).take(msl, knownPrice)
    if (kind === 'pd') return accMul(msl, knownPrice())
    if (entry.isReturn) return accMul(msl, priceThen(given.get(partner) ?? given.get('')) ?? knownPrice())
    return statedAmount(entry)
  }

  for (const entry of movements) {
    const lot = lotIn(lots, entry.ckid)
    const knownPrice = () => lot.price ?? latest?.price ?? referencePrice()
    const cost = entry.msl < 0 ? leave(entry, lot, knownPrice) : arrive(entry, knownPrice)
    if (entry.msl > 0) {
      lot.put(entry.msl, cost)
      latest = lot
    }
    moved.set(entry, cost)
  }
  return { lots, moved }
}

function lotIn(lots: Map<number, Lot>, id: number): Lot {
  let lot = lots.get(id)
  if (!lot) lots.set(id, lot = new Lot())
  return lot
}
