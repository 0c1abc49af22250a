import type { BatchRecord } from '@/kw/api/generalApi'
import type { DocumentLine, Goods } from './documentLine'

declare module '@/platform/navigation' {
  interface Answers {
    /** All lines of the document, after each change in the goods selection. */
    getHp: [lines: DocumentLine[]]
    /** The same from the cart. */
    hpCar: [lines: DocumentLine[]]
    /** The same two for documents with which somebody applies for something. */
    getSelectGoods: [lines: DocumentLine[]]
    getSelectGoodsCar: [lines: DocumentLine[]]
    /** The new lines of one item; `goods` is the line that the screen was opened with first. */
    hpCar1: [goods: DocumentLine, lines: DocumentLine[]]
    /** What somebody has corrected of an item, with all that lists can show of it as `shownFields`, empty ones too. */
    goodsCorrected: [goods: Goods]
    selectBatch: [batch: BatchRecord]
    /** The line with its new `serialNos`. */
    getSerialNos: [line: DocumentLine]
    /** What stands in their picker, after each change. */
    serialNosEntered: [serialNos: string[]]
  }
}
