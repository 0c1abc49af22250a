export type {
  LocationRow, LocationStockRow, PersonRow, ProjectRow, SearchChoice, TreeNode, WarehouseRow,
} from './answers'
