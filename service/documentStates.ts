import { bookStockDocument } from './booking'
import { setting, today } from './lookups'
import { countForOrder } from './orderProgress'
import type { StockDocument, World } from './world'
import { noteReturns } from './writeOffs'

type Status = StockDocument['status']

/** The company may want documents audited, and the arrival or departure of the goods confirmed, before stock moves. */
export function statusAfter(world: World, direction: StockDocument['direction'], step: 'entry' | 'audit'): Status {
  const name = direction === 1 ? '入库单据' : '出库单据'
  if (step === 'entry' && setting(world, '全局参数', `${name}审核`) === '1') return 0
  return setting(world, '全局设置', `${name}确认`) === '1' ? 3 : 4
}

/** Entered without a date; the one they have goes again when they are taken back. */
const datedLate = new WeakSet<StockDocument>()

/** A finished document moves stock. One that was entered without a date gets that of the day on which it is finished. */
export function advance(world: World, document: StockDocument, status: Status, date = today(world)): void {
  document.status = status
  if (status !== 4) return
  if (!document.mvdt) {
    document.mvdt = date.slice(0, 10)
    datedLate.add(document)
  }
  noteReturns(world, document)
  bookStockDocument(world, document)
  countForOrder(world, document, 1)
}

/** Takes back what a document has moved, if it has. */
export function unbookStockDocument(world: World, document: StockDocument): void {
  if (document.status !== 4) return
  world.ledger.unbook(document.direction === 1 ? 'rk' : 'ck', document.id)
  countForOrder(world, document, -1)
  if (datedLate.delete(document)) document.mvdt = ''
}

/** Audits and revocations know a stock document by an id of its own, which its detail gives beside the document's. */
const ENTRY_IDS = 1_000_000

export function entryId(id: number): number {
  return id + ENTRY_IDS
}

/** The documents' own ids, with their signs. */
export function documentIds(ids: number[]): number[] {
  return ids.map((id) => Math.abs(id) > ENTRY_IDS ? id - Math.sign(id) * ENTRY_IDS : id)
}
