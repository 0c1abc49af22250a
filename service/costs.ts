import { accAdd, accDiv, accMul, roundTo, subtr } from '@/platform/decimal'
import type { Movement } from './ledger'

/** Goods can come from each other in a circle, where every round only comes closer. */
const MOST_ROUNDS = 30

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
  /** How much left before it had come, each time, and what has come for it since. */
  readonly #owed: { msl: number; cover: Lot }[] = []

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

    let left = msl
    for (let debt = this.#owed[0]; debt && left > 0; debt = this.#owed[0]) {
      const part = Math.min(debt.msl, left)
      debt.cover.put(part, accDiv(accMul(amount, part), msl))
      left = subtr(left, part)
      debt.msl = subtr(debt.msl, part)
      if (!debt.msl) this.#owed.shift()
    }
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

  /** What will come for those that are missing when so many are taken. */
  coverFor(msl: number): Lot | undefined {
    const missing = subtr(msl, Math.max(this.msl, 0))
    if (missing <= 0) return undefined
    const cover = new Lot()
    this.#owed.push({ msl: missing, cover })
    return cover
  }
}

/** What each warehouse holds of an item, and what the goods of each movement had cost. */
export interface Costs { lots: Map<number, Lot>; moved: Map<Movement, number> }

/** By the movement that took goods away before they had come. */
type Covers = Map<Movement, Lot>

/**
 * Works out a moving average for each warehouse. Movements come in the order in which they happened, which is not the one in which
 * they were entered. `referencePrice` is for goods that nobody has priced.
 */
export function workOutCosts(movements: readonly Movement[], referencePrice: () => number): Costs {
  // Goods may leave before somebody has entered their delivery: they cost what it does, which may itself depend on such goods.
  let covers: Covers = new Map()
  for (let round = 1; ; round += 1) {
    const { covers: found, ...costs } = goThrough(movements, referencePrice, covers)
    const isSettled = [...found].every(([entry, { price }]) => price === covers.get(entry)?.price)
    if (isSettled || round === MOST_ROUNDS) return costs
    covers = found
  }
}

function goThrough(movements: readonly Movement[], referencePrice: () => number, known: Covers): Costs & { covers: Covers } {
  const lots = new Map<number, Lot>()
  const moved = new Map<Movement, number>()
  const covers: Covers = new Map()
  /** Goods on their way to another warehouse, by their transfer. */
  const transfers = new Map<number, Lot>()
  /** What somebody got last, and what anybody did. */
  const given = new Map<string, Movement>()
  const priceThen = (gone?: Movement) => gone && accDiv(moved.get(gone), -gone.msl)
  let latest: Lot | undefined

  function leave(entry: Movement, lot: Lot, knownPrice: () => number): number {
    const cover = lot.coverFor(-entry.msl)
    if (cover) covers.set(entry, cover)
    const cost = lot.take(-entry.msl, () => known.get(entry)?.price ?? knownPrice())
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
    if (entry.kind === 'kw') continue
    const lot = lotIn(lots, entry.ckid)
    const knownPrice = () => lot.price ?? latest?.price ?? referencePrice()
    const cost = entry.msl < 0 ? leave(entry, lot, knownPrice) : arrive(entry, knownPrice)
    if (entry.msl > 0) {
      lot.put(entry.msl, cost)
      latest = lot
    }
    moved.set(entry, cost)
  }
  return { lots, moved, covers }
}

function lotIn(lots: Map<number, Lot>, id: number): Lot {
  let lot = lots.get(id)
  if (!lot) lots.set(id, lot = new Lot())
  return lot
}
