import { get, post } from './operation'
import type { CamelPaging, Id, PagedResult } from './types'

export interface IoTypeRow {
  id: Id
  name: string
  dirc: '入库' | '出库'
  /** Prefix of the document numbers. */
  dhPrev?: string | null
  describle?: string | null
  /** Comes with the system. */
  isDefault?: boolean | number
  isshow?: boolean | number
  isHpLb?: boolean | number
  /** Goods are handed out by it, or taken back, and the company keeps account of who has them. */
  isLyManagement?: boolean | number
}

/** What documents are told of it. */
export type MovementType = Pick<IoTypeRow, 'name' | 'isLyManagement'>

interface IoTypeEntry {
  dirc: 1 | 2
  name: string
  preix: string
  description: string
  isshow: boolean | number
  isHpLb: boolean | number
  isLyManagement: boolean | number
  lyhplbindexs: unknown
}

export const queryIotype = get<PagedResult<IoTypeRow>, CamelPaging>('queryIotype')
export const addIotype = post<unknown, IoTypeEntry>('addIotype')
export const updateIotype = post<unknown, IoTypeEntry & { id: Id }>('updateIotype')
export const delIotype = post<unknown, { ids: Id[] }>('delIotype')
