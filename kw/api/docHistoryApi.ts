import { get, post, postQuery } from './operation'
import type { PictureOwnerType } from './orderDocApi'
import type { Code, Confirmations, Id, PagedResult, Paging, Rows, StoredPicture } from './types'

// Histories

export interface StockDocumentRow {
  id: Id
  mvdh: string
  mvdt?: string | null
  /** 0 waits for its audit, 2 in review, -1 rejected, 3 waits for the goods, 4 finished. */
  status: number
  actType?: string | null
  ckName?: string | null
  depName?: string | null
  dwName?: string | null
  amount?: number | null
  /** Number of its lines. */
  itemcount: number
  imageurls?: string[]
  /** Remark of the auditor; null as long as nobody has audited it. */
  shyj: string | null
  shr?: string | null
  shsj?: string | null
  lrr?: string | null
  lrsj?: string | null
  isTempRk?: boolean
  /** Of a stock-out: 1 not sent, 2 sent, 3 signed for. */
  shipmentStatus?: Code | null
}

/** How many documents the same filter finds at each status. */
export interface StockHistoryCounts {
  finishtotal: number
  checktotal: number
  comfirmTotal: number
  refusetotal: number
  checkingTotal: number
}

export const apprkckhistoryquery_1_0 =
  postQuery<PagedResult<StockDocumentRow> & StockHistoryCounts, object>('apprkckhistoryquery_1_0')
/** The older form, for the list of rejected documents. */
export const apprkckhistoryquery = get<PagedResult<StockDocumentRow>>('apprkckhistoryquery')

export interface TransferRow {
  id: Id
  mvdh: string
  mvdt?: string | null
  /** 0 waits for its audit, 2 in review, -1 rejected, 3 waits to be sent, 4 to be received, 1 finished. */
  actStatus: number
  /** The warehouse that gives the goods, and the one that gets them. */
  sckid: Id
  sckName?: string | null
  dckid: Id
  dckName?: string | null
  itemcount: number
  imageurls?: string[]
  /** Remark of the auditor; null as long as nobody has audited it. */
  shyj: string | null
  shr?: string | null
  shsj?: string | null
  lrr?: string | null
  lrsj?: string | null
  /** This user can confirm now that the goods have left, or have arrived. */
  isckcomfirm?: boolean
  isrkcomfirm?: boolean
}

export interface TransferHistoryCounts {
  checktotal: number
  waitcktotal: number
  waitrktotal: number
  refusetotal: number
  checkingTotal: number
  /** Transfers of this company move goods at once; nobody confirms either side. */
  isdirectck: boolean
}

export const apptransmhistoryquery = get<PagedResult<TransferRow> & TransferHistoryCounts, object>('apptransmhistoryquery')

export interface StockCountRow {
  id: Id
  mvdh: string
  mvdt?: string | null
  ckName?: string | null
  depName?: string | null
  dwName?: string | null
  /** Number of its lines. */
  itemcount: number
  imageurls?: string[]
  /** Number of the order to which it belongs. */
  orderindex?: string | null
  bz?: string | null
  lrr?: string | null
  lrsj?: string | null
}

export interface StockCountLine {
  hpid: Id
  HPMC?: string | null
  HPBM?: string | null
  GGXH?: string | null
  JLDW?: string | null
  ImageURL?: string | null
  /** What the books said, and what was there. */
  Zmsl: number | null
  Atkc: number | null
  KWS?: string | null
  batchcode?: string | null
  note?: string | null
  hpdres1?: string | null
  hpdres1Name?: string | null
  hpdres2?: string | null
  hpdres2Name?: string | null
  hpdres3?: string | null
  hpdres3Name?: string | null
}

/** Of a whole count: how many lines have gained or lost, and how much. */
export interface CountSummary {
  sumpykindsmsl: number
  sumpymsl: number
  sumpkkindsmsl: number
  sumpkmsl: number
}

export const apppdhistoryquery = get<PagedResult<StockCountRow>>('apppdhistoryquery')
export const getapppddetails = get<PagedResult<StockCountLine> & CountSummary, Paging & { mid: Id }>('getapppddetails')

// Audits, revokes and deletions

/** Error code "2": audited, and there is something to say about it. */
export const verifyTransm = post<unknown, Confirmations & {
  mid: Id
  ischeck: boolean | Code
  checktime: string
  checkmsg: string
}>('verifyTransm', { asks: ['0'], handsBack: ['2'] })
export const revokerkck = post<unknown, { rkcktype: 1 | 2, mids: Id[] }>('revokerkck')
export const apprevoke = post<unknown, { mids: Id[] }>('apprevoke')
export const appdelTransm = post<unknown, { mids: Id[] }>('appdelTransm')
export const appdelPd = post<unknown, { mids: Id[] }>('appdelPd')

// Confirmations

export interface TransferConfirmation extends Confirmations {
  transmid: Id
  transmdetails: object[]
}

/** A line of a stored transfer. */
export interface StoredTransferLine {
  did: Id
  hpid: Id
  hpmc: string
  hpbm?: string
  ggxh?: string
  jldw?: string
  msl: number | null
  dj?: number | null
  zj?: number | null
  imageURL?: string
  compressImageURL?: string
  /** Locations in words, on the side that gives the goods and on the one that gets them. */
  outkws?: string
  inkws?: string
  batchcode?: string
  note?: string
  hpres1?: string
  hpres1Name?: string
  hpres2?: string
  hpres2Name?: string
  hpres3?: string
  hpres3Name?: string
}

export const updateinitTransm = get<{ data: { transdetail: StoredTransferLine[] } }, { mid: Id, isapp: true }>('updateinitTransm')
export const transmrkconfrim = post<unknown, TransferConfirmation>('transmrkconfrim', { asks: ['0', '4'], handsBack: ['2'] })
export const transmckconfrim = post<unknown, TransferConfirmation>('transmckconfrim', { asks: ['0', '4'], handsBack: ['2'] })
export const rkckcomfirm = post<unknown, { mvdhs: string[], dirction: 1 | 2, isconfirm?: boolean }>('rkckcomfirm', {
  handsBack: () => true,
})

/** Pushes a document into the approval of the company's work platform. */
export const verifydingdingchecksend = get<unknown, {
  /**
   * 1 stock-in, 2 stock-out, 3 transfer, 4 purchase order, 5 sale order, 6 requisition order, 7 purchase demand,
   * 10 scrap application, 11 loss report.
   */
  checktype: number
  docid: Id
  /** 1 directly after an edited document was saved. */
  oprateType?: 0 | 1
}>('verifydingdingchecksend', { isChange: true })

export const gethpimg = get<Rows<StoredPicture>, { hpid: Id, type: PictureOwnerType }>('gethpimg')
