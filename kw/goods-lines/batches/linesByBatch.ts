import type { DocumentLine } from '../documentLine'
import { isSpread } from '../locations'

/** What belongs to one line alone and is entered anew. */
const ENTERED = ['dj', 'zj', 'taxdj', 'taxzj', 'msl2', 'bz'] as const

/**
 * The start of a further line of the same goods. It keeps the place and the project, but neither the serial numbers nor
 * the shares of storage locations: those goods are on the first line already. To the server it is a new line.
 */
export function furtherLine(goods: DocumentLine): DocumentLine {
  const entered = ENTERED.filter((field) => field in goods).map((field) => [field, ''])
  return {
    ...goods,
    ...Object.fromEntries(entered),
    hpd_id: undefined,
    batchcode: '',
    msl: null,
    serialNos: [],
    kwArr: [],
    ...isSpread(goods) ? { kws: '', kwStr: '', kwkcsl: undefined } : {},
  }
}

/** Lines without a batch count as one batch. */
export function repeatsBatch(lines: DocumentLine[], { batchcode }: DocumentLine): boolean {
  return lines.some((line) => (line.batchcode || '') === (batchcode || ''))
}
