import type { BatchRecord } from '@/kw/api/generalApi'
import type { DocumentLine } from '../documentLine'
import { withBookQuantity } from '../stockCount'

/** A new batch; one that the server knew and the user takes; or one that a line of the document already has. */
export type BatchOutcome = { kind: 'created' | 'taken', batch: BatchRecord } | { kind: 'chosenBefore' }

/** The line after its batch was chosen. On a stock count the books are those of the batch. */
export function ofBatch(line: DocumentLine, { batchCode, stock }: BatchRecord, isStockCount: boolean): DocumentLine {
  const ofIt = { ...line, batchcode: batchCode, batchStock: stock }
  return isStockCount ? withBookQuantity(ofIt, { batchStock: stock }) : ofIt
}
