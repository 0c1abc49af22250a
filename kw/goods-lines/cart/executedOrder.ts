import { readStored } from '@/platform/storage'
import type { DocumentLine } from '../documentLine'

/** While an order is carried out, its lines show the stock that was found for them when it was opened. */
export function withOrderStock(lines: DocumentLine[], warehouse: string): DocumentLine[] {
  const orderLines = readStored<DocumentLine[]>('allExecuteGoods')
  if (!Array.isArray(orderLines) || orderLines.length === 0) return lines
  const stocks = new Map(orderLines.map(({ currentIndex, bckkc, kcsl }) => [currentIndex, { bckkc, kcsl }]))
  return lines.map((line) => ({
    ...line,
    ...line.currentIndex === undefined ? {} : stocks.get(line.currentIndex),
    isbckkc: Number(warehouse) > 0,
  }))
}
