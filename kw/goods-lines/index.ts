import './answers'

export { addLine, batchesOf, hasBatch, linesOf, quantityOf, replaceGoods } from './chosenLines'
export { default as LineTotals } from './CartTotals.vue'
export { default as GoodsCard } from './GoodsCard.vue'
export { emptyGoodsFilter, type GoodsFilter } from './goodsFilter'
export { default as GoodsFilterDrawer } from './GoodsFilterDrawer.vue'
export { default as GoodsLineSheet } from './GoodsLineSheet.vue'
export type { DocumentLine, Figure, GoodsFields, Rate } from './documentLine'
export { baseUnit, goodsField, goodsName, shownFields } from './documentLine'
export { type DocumentKind, documentKinds, isDocumentKind } from './documentKinds'
export {
  type Amounts, countTotals, documentTotals, followEdit, type ListAmountRule, settleAmounts,
} from './lineAmount'
export { mayRepeatBatch, namesBatches, needsSerialNumbers } from './listPolicy'
export { listAmountRule } from './listAmountRule'
export { isSpread, locationShares, locationSummary } from './locations'
