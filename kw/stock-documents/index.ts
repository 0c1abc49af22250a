export type { Direction } from './directions'
export { shipmentTag, statusTag } from './documentStatus'
export { type ActionDocument, stockActions } from './stockActions'
export { default as StockDocumentList } from './StockDocumentList.vue'
