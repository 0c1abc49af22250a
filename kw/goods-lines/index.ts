import './answers'

export { default as GoodsCard } from './GoodsCard.vue'
export { default as GoodsFilterDrawer } from './selection/GoodsFilterDrawer.vue'
export { default as GoodsLineSheet } from './entry/GoodsLineSheet.vue'
export { default as GoodsOrderBar } from './selection/GoodsOrderBar.vue'
export { default as LineTotals } from './cart/LineTotals.vue'

export { mentions } from './cart/cartFilters'
export { addLine, batchesOf, hasBatch, linesOf, quantityOf, replaceGoods } from './chosenLines'
export { lineFields } from './customFields'
export { type DocumentKind, documentKinds, isDocumentKind } from './documentKinds'
export type { DocumentLine, Figure, Goods, Rate, ServerRow } from './documentLine'
export { seesReferencePrice } from './goodsFigures'
export { emptyGoodsFilter, type GoodsFilter, type GoodsOrder } from './selection/goodsFilter'
export {
  type Amounts, countTotals, type DocumentTotals, documentTotals, followEdit, type ListAmountRule, settleAmounts,
} from './lineAmount'
export { listAmountRule } from './listAmountRule'
export { hasAmounts, mayRepeatBatch, namesBatches, needsSerialNumbers } from './listPolicy'
export { isSpread, locationShares, locationSummary } from './locations'
export { openGoodsCart, openGoodsSelection } from './openGoods'
export { missingLocations, moveToWarehouse } from './warehouse'
export { customBody, goodsBody, readGoods, readLine, splitByLocation, wholeLineBody } from './serverLines'
