export { default as DeliveryNoteCard } from './DeliveryNoteCard.vue'
export { shipmentTag } from './shipmentTag'
