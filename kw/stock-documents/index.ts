export type { Direction } from './directions'
export { shipmentTag, statusTag } from './documentStatus'
export { type ActionDocument, stockActions } from './stockActions'
