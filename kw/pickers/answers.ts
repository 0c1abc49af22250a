/** A warehouse as the server lists it. */
export interface WarehouseRow {
  id: number
  ckName: string
  /** Name of the stock-in type that documents of this warehouse start with. */
  inact?: string
  /** The same for stock-out. */
  outact?: string
}

/** A storage location: `id` and `name` from the plain list, the other fields when goods are put away or taken down. */
export interface LocationRow {
  id?: number
  name?: string
  kwId?: number
  kwName?: string
  /** Stock of the goods at this location. */
  kwMsl?: number
  lastTime?: string | null
}

/** A storage location with the stock of one goods, and the quantity chosen there. */
export interface LocationStockRow {
  name: string
  currNum: number
  /** Day of the latest stock-in. */
  time?: string
  msls?: number
  [field: string]: unknown
}

export interface ProjectRow {
  id: number
  name: string
  code?: string | null
}

export interface PersonRow {
  id: number
  name: string
}

/** A department, goods type, partner type or project type. */
export interface TreeNode {
  id: number
  name: string
  /** Names the node together with everything below it in queries. */
  index: string
  isnext?: number
  isNext?: number
}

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
