import { accAdd, accDiv } from '@/platform/decimal'
import { type Costs, type Lot, statedAmount, workOutCosts } from './costs'

/** Why stock moved: stock-in, stock-out, transfer, stock count, between locations, opening stock. */
export type MovementKind = 'rk' | 'ck' | 'db' | 'pd' | 'kw' | 'qc'

export interface Movement {
  hpid: number
  ckid: number
  /** Storage location, 0 for goods that lie on none. */
  kwid: number
  batchcode: string
  projectid: number
  serialNos: string[]
  /** Positive into the warehouse, negative out of it. */
  msl: number
  /** Price of one unit. */
  dj: number
  /** What all of it costs, where a document says so: a thousand screws for 4 have no price with two places. */
  zj?: number
  /** Local time, `2024-03-05 10:11:12`. */
  date: string
  kind: MovementKind
  /** The document that moved the goods, together with `kind`. */
  mid: number
  mvdh: string
  /** Name of the in/out type. */
  dactype: string
  /** Who got the goods, or brings them back. */
  partner?: string
  /** Goods that were here before: they cost what they did when they left, whatever was paid back for them. */
  isReturn?: boolean
}

export type NewMovement = Pick<Movement, 'hpid' | 'ckid' | 'msl' | 'date' | 'kind'> & Partial<Movement>

/** The stock of one item at one place: warehouse, location, batch and project together. */
interface Balance {
  hpid: number
  ckid: number
  kwid: number
  batchcode: string
  projectid: number
  msl: number
  /** Latest time goods came in, were put on the location, went out; empty when never. */
  lastIn: string
  lastShelved: string
  lastOut: string
  /** Earliest stock-in, for "oldest first". */
  firstIn: string
}

export type StockFilter = Partial<Pick<Balance, 'hpid' | 'ckid' | 'kwid' | 'batchcode' | 'projectid'>>

interface MovementFilter extends StockFilter {
  kind?: MovementKind | MovementKind[]
  /** 1 in, -1 out. */
  direction?: 1 | -1
  /** Both ends included; a date without a time means the whole day. */
  from?: string
  to?: string
}

/** Quantities and money have at most eight decimal places; sums of binary fractions must not show more. */
export function exact(value: number): number {
  return Math.round(value * 1e8) / 1e8
}

/** Half a cent is rounded up, also where a binary fraction falls short of it: 1.005 is 1.01. */
export function money(amount: number): number {
  return Math.round(exact(amount * 100)) / 100
}

export function piecesOf(lines: readonly { msl: number }[]): number {
  return exact(lines.reduce((sum, { msl }) => sum + msl, 0))
}

interface GoodsAccount {
  hpid: number
  movements: Movement[]
  balances: Map<string, Balance>
  /** Nothing as long as they have to be worked out anew. */
  costs?: Costs
}

function matches(entry: Balance | Movement, { ckid, kwid, batchcode, projectid }: StockFilter): boolean {
  return (ckid === undefined || ckid === entry.ckid)
    && (kwid === undefined || kwid === entry.kwid)
    && (batchcode === undefined || batchcode === entry.batchcode)
    && (projectid === undefined || projectid === entry.projectid)
}

/** What happened in the same second stays in the order in which it was entered. */
function inOrder(movements: Movement[]): Movement[] {
  return movements.sort((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0))
}

/**
 * Every movement of stock of one company. All stock figures, warnings, counters and statistics are computed from it,
 * so that no two screens can disagree.
 */
export class Ledger {
  readonly #accounts = new Map<number, GoodsAccount>()
  readonly #referencePrice: (hpid: number) => number

  /** `referencePrice` is what goods cost as long as nobody has said it. */
  constructor(referencePrice: (hpid: number) => number = () => 0) {
    this.#referencePrice = referencePrice
  }

  book(...entries: NewMovement[]): void {
    for (const entry of entries) {
      if (!Number.isFinite(entry.msl)) throw new Error('A movement needs a quantity')
      if (entry.msl === 0) continue
      const movement: Movement = {
        kwid: 0, batchcode: '', projectid: 0, serialNos: [], dj: 0, mid: 0, mvdh: '', dactype: '', ...entry,
      }
      const account = this.#account(movement.hpid)
      account.movements.push(movement)
      account.costs = undefined
      this.#count(account, movement)
    }
  }

  /** Takes back what a document has moved. */
  unbook(kind: MovementKind, mid: number): void {
    for (const account of this.#accounts.values()) {
      const kept = account.movements.filter((entry) => entry.kind !== kind || entry.mid !== mid)
      if (kept.length === account.movements.length) continue
      account.movements = kept
      account.costs = undefined
      this.#recount(account)
    }
  }

  /** The reference price of an item has changed. */
  forgetCosts(hpid: number): void {
    this.#account(hpid).costs = undefined
  }

  /** What has lain on a storage location counts as having lain on none. */
  closeLocation(kwid: number): void {
    for (const account of this.#accounts.values()) {
      const here = account.movements.filter((entry) => entry.kwid === kwid)
      for (const entry of here) entry.kwid = 0
      if (here.length) this.#recount(account)
    }
  }

  stockOf(filter: StockFilter): number {
    return exact(this.balances(filter).reduce((sum, balance) => sum + balance.msl, 0))
  }

  /** Places that hold, or once held, the goods. */
  balances(filter: StockFilter = {}): Balance[] {
    return this.#selected(filter).flatMap((account) =>
      [...account.balances.values()].filter((balance) => matches(balance, filter)))
  }

  /** Stock summed by one property: `stockBy('ckid', { hpid })` is the stock of an item in each warehouse. */
  stockBy<K extends keyof StockFilter>(key: K, filter: StockFilter = {}): Map<Balance[K], number> {
    const sums = new Map<Balance[K], number>()
    for (const balance of this.balances(filter)) {
      sums.set(balance[key], exact((sums.get(balance[key]) ?? 0) + balance.msl))
    }
    return sums
  }

  /** Movements in order of time. */
  movements(filter: MovementFilter = {}): Movement[] {
    const kinds = filter.kind === undefined ? undefined : [filter.kind].flat()
    const to = filter.to?.length === 10 ? `${filter.to} 99` : filter.to
    return inOrder(this.#selected(filter)
      .flatMap((account) => account.movements.filter((entry) =>
        matches(entry, filter)
        && (!kinds || kinds.includes(entry.kind))
        && (!filter.direction || Math.sign(entry.msl) === filter.direction)
        && (!filter.from || entry.date >= filter.from)
        && (!to || entry.date <= to))))
  }

  /** What the goods of a movement had cost, whatever was paid for them on the way. */
  costOf(entry: Movement): number {
    return this.#costsOf(this.#account(entry.hpid)).moved.get(entry) ?? 0
  }

  /** What a document gives as the amount of its goods. Transfers and stock counts move them at their cost. */
  amountOf(entry: Movement): number {
    return entry.kind === 'db' || entry.kind === 'pd' ? this.costOf(entry) : statedAmount(entry)
  }

  /** The same for one unit. */
  priceOf(entry: Movement): number {
    return entry.kind === 'db' || entry.kind === 'pd' ? accDiv(this.costOf(entry), Math.abs(entry.msl)) : entry.dj
  }

  /** What the stock of an item has cost, in one warehouse or in all. */
  stockValue(hpid: number, ckid?: number): number {
    return this.#lots(hpid, ckid).reduce((sum, { amount }) => accAdd(sum, amount), 0)
  }

  /** What a unit of the stock has cost on average; where nothing is left, what the last one has. */
  averageCost(hpid: number, ckid?: number): number {
    const known = this.#lots(hpid, ckid).filter(({ price }) => price !== undefined)
    const held = known.filter(({ msl }) => msl > 0)
    if (held.length) return exact(accDiv(held.reduce((sum, { amount }) => accAdd(sum, amount), 0), piecesOf(held)))
    if (known.length) return exact(known.at(-1)!.price!)
    return ckid === undefined ? this.#referencePrice(hpid) : this.averageCost(hpid)
  }

  /** Serial numbers that came in and have not gone out. */
  serialNos(filter: StockFilter): string[] {
    const present = new Set<string>()
    for (const entry of this.movements(filter)) {
      for (const serialNo of entry.serialNos) {
        if (entry.msl > 0) present.add(serialNo)
        else present.delete(serialNo)
      }
    }
    return [...present]
  }

  #lots(hpid: number, ckid?: number): Lot[] {
    return this.#selected({ hpid }).flatMap((account) =>
      [...this.#costsOf(account).lots].flatMap(([warehouse, lot]) => ckid === undefined || ckid === warehouse ? lot : []))
  }

  #costsOf(account: GoodsAccount): Costs {
    return account.costs ??= workOutCosts(inOrder([...account.movements]), () => this.#referencePrice(account.hpid))
  }

  #selected(filter: StockFilter): GoodsAccount[] {
    if (filter.hpid === undefined) return [...this.#accounts.values()]
    const account = this.#accounts.get(filter.hpid)
    return account ? [account] : []
  }

  #account(hpid: number): GoodsAccount {
    let account = this.#accounts.get(hpid)
    if (!account) this.#accounts.set(hpid, account = { hpid, movements: [], balances: new Map() })
    return account
  }

  #recount(account: GoodsAccount): void {
    account.balances.clear()
    for (const movement of account.movements) this.#count(account, movement)
  }

  #count(account: GoodsAccount, entry: Movement): void {
    const key = `${entry.ckid}|${entry.kwid}|${entry.projectid}|${entry.batchcode}`
    let balance = account.balances.get(key)
    if (!balance) {
      balance = {
        hpid: entry.hpid, ckid: entry.ckid, kwid: entry.kwid, batchcode: entry.batchcode, projectid: entry.projectid,
        msl: 0, lastIn: '', lastShelved: '', lastOut: '', firstIn: '',
      }
      account.balances.set(key, balance)
    }
    balance.msl = exact(balance.msl + entry.msl)
    if (entry.msl < 0) {
      if (entry.date > balance.lastOut) balance.lastOut = entry.date
      return
    }
    if (entry.date > balance.lastShelved) balance.lastShelved = entry.date
    if (entry.kind === 'kw') return
    if (entry.date > balance.lastIn) balance.lastIn = entry.date
    if (!balance.firstIn || entry.date < balance.firstIn) balance.firstIn = entry.date
  }
}
