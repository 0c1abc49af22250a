/*
 * Lists, adds, changes and deletes warehouses, and lists the types that one can name for its
 * stock-ins and stock-outs.
 */
import { get, post } from './operation'
import type { CamelPaging, Id, PagedResult, Paging } from './types'

export interface WarehouseRecord {
  id: Id
  ckName: string
  /** Person in charge. */
  userName?: string | null
  phone?: string | null
  /** Names of the types with which its stock-ins and stock-outs begin. */
  inact?: string | null
  outact?: string | null
  bz?: string | null
}

/**
 * All six texts are required and none may be null, unlike in `WarehouseRecord`: a record that was
 * read needs its gaps filled before it goes back.
 */
export type WarehouseEntry = Record<'ckName' | 'userName' | 'phone' | 'inact' | 'outact' | 'bz', string>

export const queryCk = get<PagedResult<WarehouseRecord>, CamelPaging | Paging>('queryCk')
export const getType = get<PagedResult<{ name: string, dirc: string }>, CamelPaging>('getInOutType')
export const addCK = post<unknown, WarehouseEntry>('addCK')
export const updateCK = post<unknown, WarehouseEntry & { id: Id }>('updateCK')
export const deleteCK = post<unknown, { ids: Id[] }>('deleteCK')
