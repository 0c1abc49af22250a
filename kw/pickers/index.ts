export type {
  LocationRow, LocationStockRow, PersonRow, ProjectRow, SearchChoice, TreeNode, WarehouseRow,
} from './answers'
export { mayTakeFrom } from './negativeStock'
export { type LocationQuestion, openLocations } from './openLocations'
export { default as TreeTrail } from './TreeTrail.vue'
