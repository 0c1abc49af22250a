export { actionCaption, type ActionDocument, type DocumentAction, documentActions, mayDo } from './actions/documentActions'
export { default as DocumentActions } from './actions/DocumentActions.vue'
export { type Direction, directions } from './directions'
export { shipmentTag, statusTag } from './documentStatus'
