/*
 * Sends a transfer to the server and reads a stored one back. The header is asked by `id`, its
 * goods lines by `mid` and page by page, with totals beside the rows. Nothing here joins the two
 * answers; that is left to the caller.
 */
import type { StoredTransferLine } from './docHistoryApi'
import { get, post } from './operation'
import type { Id, PagedResult, Paging, StoredPicture } from './types'

/**
 * The body is typed as a bare `object`, so the compiler catches no missing or misspelt field.
 */
export const addTransm = post<{ mid: Id }, object>('addTransm', { asks: ['0', '4'] })

/** The header of a stored transfer. */
export interface StoredTransfer {
  mvdh: string
  mvdt?: string | null
  creatMan?: string | null
  createTime?: string | null
  transmOutCkName?: string | null
  transmOutCkId: Id
  transmInCkName?: string | null
  transmInCkId: Id
  jbr?: string | null
  note?: string | null
  /** As `actStatus` in the list. */
  status: number
  /** Oldest first. */
  docProcessInfos: { message: string, createTime: string, creatMan?: string | null }[]
  imageInfos?: StoredPicture[] | null
  /** `res1` to `res8`. */
  [customField: `res${number}`]: string | null | undefined
}

export const apptransmmaininfoquery = get<StoredTransfer, { id: Id }>('apptransmmaininfoquery')

export interface LocationShare {
  kws: string
  msl: number
}

export interface TransferDetailLine extends StoredTransferLine {
  /** Where the goods were taken from, and where they were put. */
  ckKwinfos?: LocationShare[] | null
  rkKwInfos?: LocationShare[] | null
}

/**
 * `sumarryInfo` may be null, and so may either sum in it: a reader has to guard both levels.
 */
export interface TransferTotals {
  summsl?: number | null
  sumzj?: number | null
}

export const apptransmdetailinfoquery = get<
  PagedResult<TransferDetailLine> & { sumarryInfo?: TransferTotals | null }, Paging & { hpComplex: string, mid: Id }
>('apptransmdetailinfoquery')
