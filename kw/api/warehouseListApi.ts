import { get, post } from './operation'
import type { CamelPaging, PagedResult, Paging, WarehouseName } from './types'

/** The warehouses that the user may use. */
export const queryckrightcontrol = get<
  PagedResult<WarehouseName> & { isAllCkright: boolean },
  Paging & { ckname?: string, isPublic?: boolean, isshowstop?: boolean }
>('queryckrightcontrol')
export const getCKList = queryckrightcontrol
/** All warehouses, whatever the user's rights. */
export const queryck2 = post<
  PagedResult<WarehouseName>,
  CamelPaging & { ckname: string, isNoCkRightControl: true, isshowstop?: boolean }
>('queryck2')
/** Led by the entry "所有仓库" with the id 0. */
export const queryckinstock = post<PagedResult<WarehouseName>, { isShowSelfCk: boolean, str?: string }>(
  'queryckinstock',
)
export const queryCk = get<PagedResult<WarehouseName>, Paging>('queryCk')
