export { actionCaption, type ActionDocument, type DocumentAction, documentActions } from './actions/documentActions'
export { default as DocumentActions } from './actions/DocumentActions.vue'
export type { Direction } from './directions'
export { shipmentTag, statusTag } from './documentStatus'
