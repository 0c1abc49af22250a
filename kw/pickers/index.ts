export type { LocationStockRow, TreeNode, WarehouseRow } from './answers'
export { mayTakeFrom } from './negativeStock'
export { openLocations } from './openLocations'
export { default as TreeTrail } from './TreeTrail.vue'
