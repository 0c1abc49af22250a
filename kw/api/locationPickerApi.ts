import { get } from './operation'
import type { CamelPaging, Id, PagedResult, Paging } from './types'

/** `id` and `name` come from the plain list, the other fields when goods are put away or taken down. */
export interface LocationRow {
  id?: number
  name?: string
  kwId?: number
  kwName?: string
  /** Stock of the goods at this location. */
  kwMsl?: number
  lastTime?: string | null
}

/** A storage location with the stock of one item, and the quantity chosen there. */
export interface LocationStockRow {
  name: string
  currNum: number
  /** Day of the latest stock-in. */
  time?: string
  msls?: number
}

/** Locations with the stock of one item, for putting away and taking down. */
export const querykwselect = get<PagedResult<LocationRow>, Paging & {
  /** 0 put away, 1 take down. */
  kwOprateType: 0 | 1
  ckid: Id
  hpid: Id
  kwname: string
  isscan: boolean
  sortfiled: string
  sortrule: string
  isInStock: boolean
  isShowStopKws: false
}>('querykwselect')
export const queryKw = get<PagedResult<LocationRow>, CamelPaging & { ckid: Id, kwname: string }>('queryKw')
