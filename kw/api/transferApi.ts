import { get, post } from './operation'
import type { Id, PagedResult, Paging } from './types'

export { queryConf } from './orderDocApi'

export const addTransm = post<{ mid: Id }, object>('addTransm', { asks: ['0', '4'] })
export const apptransmmaininfoquery = get<unknown, { id: Id }>('apptransmmaininfoquery')
export const apptransmdetailinfoquery = get<PagedResult, Paging & { hpComplex: string, mid: Id }>(
  'apptransmdetailinfoquery',
)
