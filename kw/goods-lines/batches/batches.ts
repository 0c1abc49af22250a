import type { BatchRecord } from '@/kw/api/generalApi'
import type { DocumentLine } from '../documentLine'

/** A new batch; one that the server knew and the user takes; or one that a line of the document already has. */
export type BatchOutcome = { kind: 'created' | 'taken', batch: BatchRecord } | { kind: 'chosenBefore' }

/** The line after its batch was chosen. On a stock count the books are those of the batch. */
export function ofBatch(line: DocumentLine, { batchCode, stock }: BatchRecord, isStockCount: boolean): DocumentLine {
  return { ...line, batchcode: batchCode, batchStock: stock, kcsl: isStockCount ? stock ?? line.kcsl : line.kcsl }
}
