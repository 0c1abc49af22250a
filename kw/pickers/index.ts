export type { LocationRow, LocationStockRow, PersonRow, ProjectRow, TreeNode, WarehouseRow } from './answers'
export { mayTakeFrom } from './negativeStock'
export { type LocationQuestion, openLocations } from './openLocations'
export { default as TreeTrail } from './TreeTrail.vue'
