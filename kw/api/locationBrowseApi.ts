import { get, post } from './operation'
import type { ShownFields } from './shelfApi'
import type { Id, PagedResult, Paging } from './types'

export { appbindck } from './shelfApi'

export interface LocationProfile {
  kwid: Id
  kwname: string
  /** What lies there, in the server's words. */
  kwhpcondition?: string | null
  isoccupy: boolean
}

export interface GoodsOnLocation extends ShownFields {
  hpid: Id
  hpmc?: string | null
  compressurl?: string | null
  kwmsl?: number | null
}

/** A location as those see it who set them up. */
export interface StorageLocation {
  kwid: Id
  kwname: string
  note?: string | null
}

/** A warehouse goes by its name here. */
interface LocationChange {
  ckname: string
  note: string
  /** The new name alone. */
  kws: string[]
}

export const appkwinfoprofile = get<PagedResult<LocationProfile> & {
  occupykwstotal: number
  /** Share of the occupied locations, such as "40%". */
  occupyprofit: string | number
}, Paging & { kwname: string, ckid: Id }>('appkwinfoprofile')
export const appkwdetail = get<{
  kwname: string
  note?: string | null
  kwhprows: GoodsOnLocation[]
  kwhptotal: number
}, { kwid: Id, kwhppageindex: number, kwhppagesize: number }>('appkwdetail')
export const addKW = post<unknown, LocationChange>('addKW')
export const updateKW = post<unknown, LocationChange & { id: Id }>('updateKW')
export const getKWInfo = get<{ appKwinfoReponseRows: StorageLocation[], total: number }, Paging & {
  kwname: string
  ckid: Id
}>('getKWInfo')
export const deleteKW = post<unknown, Id[]>('deleteKW')
