import { get, postQuery } from './operation'
import type { CamelPaging, PagedResult, Paging, WarehouseName } from './types'

export interface WarehouseRow extends WarehouseName {
  id: number
  /** Name of the stock-in type that documents of this warehouse start with. */
  inact?: string
  /** The same for stock-out. */
  outact?: string
}

/** The warehouses that the user may use. */
export const queryckrightcontrol = get<
  PagedResult<WarehouseRow> & { isAllCkright: boolean },
  Paging & { ckname?: string, isPublic?: boolean, isshowstop?: boolean }
>('queryckrightcontrol')
/** All warehouses, whatever the user's rights. */
export const queryck2 = postQuery<
  PagedResult<WarehouseRow>,
  CamelPaging & { ckname: string, isNoCkRightControl: true, isshowstop?: boolean }
>('queryck2')
/** Led by the entry "所有仓库" with the id 0. */
export const queryckinstock = postQuery<PagedResult<WarehouseRow>, { isShowSelfCk: boolean, str?: string }>(
  'queryckinstock',
)
