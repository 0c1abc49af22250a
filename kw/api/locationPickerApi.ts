import { get } from './operation'
import type { CamelPaging, Id, PagedResult, Paging } from './types'

/** Locations with the stock of one goods, for putting away and taking down. */
export const querykwselect = get<PagedResult, Paging & {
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
export const queryKw = get<PagedResult, CamelPaging & { ckid: Id, kwname: string }>('queryKw')
