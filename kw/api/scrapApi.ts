import { get, post, postQuery } from './operation'
import type { Id, PagedResult, Paging, Rows, StoredPicture } from './types'

// Scrapping, loss reporting, scrap warehouses and fixed assets

/** 1 waits for its audit, 2 in review, 3 rejected, 4 to be carried out (a loss is then finished), 5 scrapped. */
export type ScrapStatus = 1 | 2 | 3 | 4 | 5

/** Whose goods: 1 what a person holds, 2 a warehouse's, 3 others. */
export type ScrapSource = 1 | 2 | 3

/** A scrap application or a loss report in its list. */
export interface ScrapRow {
  id: Id
  orderIndex: string
  status: ScrapStatus
  lrTime?: string | null
  lrr?: string | null
  ckName?: string | null
  orgin: ScrapSource
  detailTotal?: number
  compressImageURLs?: string[] | null
  /** Null before the first audit. */
  shyj: string | null
  shr?: string | null
  shdt?: string | null
}

export interface ScrapCounts {
  waitChecktotal?: number
  checkingTotal?: number
  noPassTotal?: number
  waitExecuteTotal?: number
  finishTotal?: number
}

export interface ScrapRecord {
  id: Id
  orderIndex: string
  mvdt?: string | null
  orgin: ScrapSource
  /** The warehouse that the goods came from, or the person. */
  orginId?: Id | null
  orginName?: string | null
  /** The scrap warehouse. */
  ckId?: Id | null
  ckName?: string | null
  departmentId?: Id | null
  department?: string | null
  reason?: string | null
  note?: string | null
  operateOrgin?: string | null
  lrr?: string | null
  lrTime?: string | null
  status: ScrapStatus
  /** Number of the stock-out with which the goods have left. */
  ckOrder?: string | null
  pics?: StoredPicture[] | null
}

export interface ScrapLineRow extends Record<string, unknown> {
  id: Id
  hpid: Id
  hpmc?: string | null
  hpbm?: string | null
  ggxh?: string | null
  jldw?: string | null
  msl?: number | null
  note?: string | null
  imageURL?: string | null
  compressImageURL?: string | null
}

/** The document by its number or, for its form, by its id. */
type LinesQuery = { isApp: true } & ({ orderIndex: string } | { scrapId: Id } | { lossId: Id })

interface Verdict {
  mid: Id
  checktime: string
  ischeck: boolean
  checkmsg: string
}

/** What somebody holds; `movedId` tells it from others of the same goods. */
interface PersonalGoodsRow extends Record<string, unknown> {
  hpid: Id
  movedId: number
  lymsl?: number | null
  dj?: number | null
}

export interface ScrapWarehouse {
  id: Id
  ckmc: string
  fzr?: string | null
  tel?: string | null
  bz?: string | null
  ckStop?: boolean
}

/** Goods in scrap warehouses. */
export interface ScrapLedgerRow extends Record<string, unknown> {
  hpid: Id
  totalNum?: number | null
}

export interface FixedAssetRow {
  movedId?: Id
  hpmc?: string | null
  imageUrl?: string | null
  code?: string | null
  lyMan?: string | null
  ggxh?: string | null
  lbs?: string | null
  lymsl?: number | null
  jldw?: string | null
}

interface AssetQuery extends Paging {
  complexstr: string
  /** Of the goods type; left out as long as nobody has chosen one. */
  hplbindex?: string
  useman: string
  propertyCode: string
  iskcslthanzero: boolean
}

type ScrapList = PagedResult<ScrapRow> & { data?: ScrapCounts }

export const getscrap = get<ScrapList>('getscrap')
export const getscrapmain = get<ScrapRecord, { orderIndex: string }>('getscrapmain')
export const getscrapdetail = get<Rows<ScrapLineRow>, LinesQuery>('getscrapdetail')
export const getscrapreason = get<Rows<{ reason: string }>>('getscrapreason')
/** Answers with the id of the document. */
export const addorupdatescrapapp = post<Id | null, object>('addorupdatescrapapp')
export const verifyscrap = get<unknown, Verdict>('verifyscrap', { isChange: true })
export const executescrap = get<unknown, { id: Id }>('executescrap', { isChange: true })
export const cancelscrap = post<unknown, { cancelIds: Id[] }>('cancelscrap')
export const delscrap = post<unknown, { delIds: Id[] }>('delscrap')

export const getloss = get<ScrapList>('getloss')
export const getlossmain = get<ScrapRecord, { orderIndex: string }>('getlossmain')
export const getlossdetail = get<Rows<ScrapLineRow>, LinesQuery>('getlossdetail')
export const addorupdatelossapp = post<Id | null, object>('addorupdatelossapp')
export const verifyloss = get<unknown, Verdict>('verifyloss', { isChange: true })
export const cancelloss = post<unknown, { cancelIds: Id[] }>('cancelloss')
export const delloss = post<unknown, { delIds: Id[] }>('delloss')

export const getlyman = get<Rows<{ lyMan: string }>>('getlyman')
export const getlyhpinfo = get<PagedResult<PersonalGoodsRow>>('getlyhpinfo')
export const getscrapwarehouse = get<PagedResult<ScrapWarehouse>, Paging & { queryStr: string }>('getscrapwarehouse')
export const getscrapwarehousehp = get<PagedResult<ScrapLedgerRow>>('getscrapwarehousehp')
export const addorupdatescrapwarehouse = post<unknown, ScrapWarehouse>('addorupdatescrapwarehouse')
export const delscrapwarehouse = get<unknown, { delId: Id }>('delscrapwarehouse', { isChange: true })
export const querymanagement = postQuery<PagedResult<FixedAssetRow>, AssetQuery>('querymanagement')
