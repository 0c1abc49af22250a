/*
 * Builds the requests behind the detail screens of stored documents: stock documents, transfers,
 * counts, orders and demands. Each function turns an id or a document number into the arguments of
 * one API call and hands back its result untouched, so equal keys give equal requests.
 */
import { getapppddetails, gethpimg } from '@/kw/api/docHistoryApi'
import { everyRow } from '@/kw/api/everyRow'
import { apprequireorderdcoinfoquery, apprequireorderdetailquery } from '@/kw/api/generalApi'
import { apporderdetailquery, apporderdocinfoquery, rkckbind, rkckmainquery } from '@/kw/api/orderDocApi'
import { apptransmdetailinfoquery, apptransmmaininfoquery } from '@/kw/api/transferApi'
import type { Id } from '@/kw/api/types'
import type { PageRequest } from '@/kw/components/usePagedList'
import { kinds } from './kinds'

// What the details of documents ask. `firstQuestions` asks it ahead of them, which only helps as long as both say the same.

export const askForStockSummary = (mvdh: string) => rkckmainquery({ mvdh })
/** With its lines and pictures. */
export const askForStockDocument = (mvdh: string) => rkckbind({ mvdh, isapp: true })

export const askForTransfer = (id: Id) => apptransmmaininfoquery({ id })
/**
 * These lines come page by page, where counts, orders and demands spread `everyRow` into theirs.
 * Two requests are therefore equal only with the same filter and page size too: `firstPage('')`
 * asks for page 1 with 8 lines.
 */
export const askForTransferLines = (mid: Id, { page, pageSize, filter }: PageRequest<string>) =>
  apptransmdetailinfoquery({ hpComplex: filter, mid, pageindex: page, pagesize: pageSize })

export const askForCountLines = (mid: Id) => getapppddetails({ mid, ...everyRow })

export const askForOrder = (orderindex: string) => apporderdocinfoquery({ orderindex, pageindex: 1, pagesize: 99999 })
export const askForOrderLines = (orderindex: string) => apporderdetailquery({ orderindex, ...everyRow })

export const askForDemand = (mid: Id) => apprequireorderdcoinfoquery({ mid })
export const askForDemandPictures = (mid: Id) => gethpimg({ hpid: mid, type: kinds.cgxq.pictureOwner })
export const askForDemandLines = (mid: Id) => apprequireorderdetailquery({ mid, ...everyRow })
