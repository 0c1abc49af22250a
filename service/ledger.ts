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

export function money(amount: number): number {
  return Math.round(amount * 100) / 100
}

/** What the goods of a movement cost, whichever way they went. */
export function costOf({ msl, dj, zj }: Movement): number {
  return zj ?? Math.abs(msl) * dj
}

export function piecesOf(lines: readonly { msl: number }[]): number {
  return exact(lines.reduce((sum, { msl }) => sum + msl, 0))
}

interface GoodsAccount {
  movements: Movement[]
  balances: Map<string, Balance>
}

function matches(entry: Balance | Movement, { ckid, kwid, batchcode, projectid }: StockFilter): boolean {
  return (ckid === undefined || ckid === entry.ckid)
    && (kwid === undefined || kwid === entry.kwid)
    && (batchcode === undefined || batchcode === entry.batchcode)
    && (projectid === undefined || projectid === entry.projectid)
}

/**
 * Every movement of stock of one company. All stock figures, warnings, counters and statistics are computed from it,
 * so that no two screens can disagree.
 */
export class Ledger {
  readonly #accounts = new Map<number, GoodsAccount>()

  book(...entries: NewMovement[]): void {
    for (const entry of entries) {
      if (!Number.isFinite(entry.msl)) throw new Error('A movement needs a quantity')
      if (entry.msl === 0) continue
      const movement: Movement = {
        kwid: 0, batchcode: '', projectid: 0, serialNos: [], dj: 0, mid: 0, mvdh: '', dactype: '', ...entry,
      }
      const account = this.#account(movement.hpid)
      account.movements.push(movement)
      this.#count(account, movement)
    }
  }

  /** Takes back what a document has moved. */
  unbook(kind: MovementKind, mid: number): void {
    for (const account of this.#accounts.values()) {
      const kept = account.movements.filter((entry) => entry.kind !== kind || entry.mid !== mid)
      if (kept.length === account.movements.length) continue
      account.movements = kept
      this.#recount(account)
    }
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
    return this.#selected(filter)
      .flatMap((account) => account.movements.filter((entry) =>
        matches(entry, filter)
        && (!kinds || kinds.includes(entry.kind))
        && (!filter.direction || Math.sign(entry.msl) === filter.direction)
        && (!filter.from || entry.date >= filter.from)
        && (!to || entry.date <= to)))
      .sort((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0))
  }

  /** Average price of what came in from outside, 0 when nothing did. */
  averageCost(hpid: number, ckid?: number): number {
    let quantity = 0
    let amount = 0
    for (const entry of this.#accounts.get(hpid)?.movements ?? []) {
      if (entry.msl < 0 || (entry.kind !== 'rk' && entry.kind !== 'qc')) continue
      if (ckid !== undefined && ckid !== entry.ckid) continue
      quantity += entry.msl
      amount += costOf(entry)
    }
    if (quantity > 0) return exact(amount / quantity)
    return ckid === undefined ? 0 : this.averageCost(hpid)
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

  #selected(filter: StockFilter): GoodsAccount[] {
    if (filter.hpid === undefined) return [...this.#accounts.values()]
    const account = this.#accounts.get(filter.hpid)
    return account ? [account] : []
  }

  #account(hpid: number): GoodsAccount {
    let account = this.#accounts.get(hpid)
    if (!account) this.#accounts.set(hpid, account = { movements: [], balances: new Map() })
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
