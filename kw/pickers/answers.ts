import type { PersonRow, ProjectRow, TreeNode } from '@/kw/api/generalApi'
import type { LocationRow, LocationStockRow } from '@/kw/api/locationPickerApi'
import type { WarehouseRow } from '@/kw/api/warehouseListApi'

export type { LocationRow, LocationStockRow, PersonRow, ProjectRow, TreeNode, WarehouseRow }

export interface SearchChoice {
  searchInfo: string
  /** 2: look in the documents, 1: look in their goods. */
  scanType: 1 | 2
}

/** The empty text stands for "none of them": the opener clears its choice. */
declare module '@/platform/navigation' {
  interface Answers {
    getck: [warehouse: WarehouseRow | '']
    getkw: [location: LocationRow | '']
    /** In place of `getkw` when goods are put away (`pageName: 'sj'`). */
    getkwsj: [location: LocationRow | '']
    /** One location for the whole quantity. */
    gethpKw: [location: LocationStockRow]
    /** The quantity spread over locations. */
    multkw: [locations: LocationStockRow[]]
    getproject: [project: ProjectRow | '']
    getPeople: [person: PersonRow]
    getdep: [department: TreeNode | '']
    gethplx: [goodsType: TreeNode | '']
    getdwlx: [partnerType: TreeNode | '']
    getxmlxdy: [projectType: TreeNode | '']
    getSearch: [choice: SearchChoice]
  }
}
