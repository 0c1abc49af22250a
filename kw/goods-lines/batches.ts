/** One batch of one goods. */
export interface BatchRecord {
  batchCode: string
  stock?: number
  productTime?: string | null
  expiredTime?: string | null
}

/** A new batch; one that the server knew and the user takes; or one that a line of the document already has. */
export type BatchOutcome = { kind: 'created' | 'taken', batch: BatchRecord } | { kind: 'chosenBefore' }
