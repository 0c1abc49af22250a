import type { DocumentLine } from '../documentLine'
import { isSpread } from '../locations'
import { withBookQuantity } from '../stockCount'

/**
 * The start of a further line of the same goods. It keeps prices, place and project, but neither quantity, amounts and remark
 * nor the serial numbers and the shares of storage locations: those are the first line's. To the server it is a new line.
 */
export function furtherLine(goods: DocumentLine, isStockCount: boolean): DocumentLine {
  return {
    ...isStockCount ? withBookQuantity(goods, { batchStock: undefined }) : goods,
    msl: null,
    msl2: null,
    zj: null,
    taxzj: null,
    hpd_id: undefined,
    cost: undefined,
    batchcode: '',
    bz: '',
    formerStock: undefined,
    serialNos: [],
    kwArr: [],
    kwStr: '',
    ...isSpread(goods) ? { kws: '', kwkcsl: undefined } : {},
  }
}

/** Lines without a batch count as one batch. */
export function repeatsBatch(lines: DocumentLine[], { batchcode }: DocumentLine): boolean {
  return lines.some((line) => (line.batchcode || '') === (batchcode || ''))
}
