import { get, postQuery } from './operation'
import type { Code, Id, PagedResult, Paging, Rows } from './types'

interface Ranking extends Paging {
  sortrule: string
  sortfiled: string
}

interface SalesQuery extends Ranking {
  ckid: Id
  depid: Id
  depindex: string
  hpsaletimetype: Code
  hplbindex: string
  doctype: Code
}

type Day = 'today' | 'yesterday'
type Trade = 'rk' | 'ck' | 'cg' | 'sale'

/** Documents, amount and quantity of today and yesterday, and what today's stock counts have found. */
export type DailySummary = Record<`${Day}${Trade}${'count' | 'zj' | 'msl'}`, number> & {
  ishavepd: boolean
  /** Documents and goods counted; goods with a gain and with a loss, and how much. */
  pdcount: number
  pdmsl: number
  pycount: number
  pymsl: number
  pkcount: number
  pkmsl: number
}

interface WarehouseFiguresRow {
  ckid: Id
  ckname: string
  /** Number of goods. */
  count: number
  msl: number
  amount: number
}

export const indexsummary = get<DailySummary>('indexsummary')
export const indexckmoveinorout = postQuery<PagedResult<WarehouseFiguresRow>, Paging & {
  ckid: Id
  /** 0 stock, 1 what came in today, 2 what went out. */
  statisticstype: Code
}>('indexckmoveinorout')

/** Quantity, amount and number of documents. Servers leave out what is nothing. */
interface Measures {
  msl?: number
  amount?: number
  count?: number
}

/** Figures by their day (`2024-03-01`) or month (`2024-03`), in any order. */
interface Trend { rows: Record<string, number> }

/** One day or month. */
export interface PeriodRow extends Measures {
  mvddt?: string
  name?: string
  /** Number of documents; `count` where it is missing. */
  strokecount?: number
}

export interface RankingRow extends Measures {
  name: string
}

/** One part of a whole. */
export interface ShareRow {
  name?: string
  rkcktype?: string
  /** "12.50%" */
  precent: string
  value?: number
  msl?: number
  amount?: number
}

interface DocumentTypes {
  countmovemdatas: ShareRow[]
  mslmovemdatas: ShareRow[]
  amountmovemdatas: ShareRow[]
}

/** Changes are in percent, against the same time of yesterday, of a week and of a month ago. */
interface SalesToday {
  todayzj?: number
  dayzjprecent?: number
  weekzjprecent?: number
  monthzjprecent?: number
}

export interface ProfitToday extends SalesToday {
  todayprofit?: number
  dayprofitprecent?: number
  weekprofitprecent?: number
  monthprofitprecent?: number
}

// Stock-in, stock-out, purchase and sale

export const apprkckinfotendencyanalyse = postQuery<
  Trend,
  { ckid: Id, rkcktype: Code, timetype: Code, statisticstype: Code }
>('apprkckinfotendencyanalyse')
export const appsaleinfotendecncyanalyse = postQuery<
  Trend,
  { ckid: Id, saletype: Code, timetype: Code, statisticstype: Code }
>('appsaleinfotendecncyanalyse')
export const apprkckdactypeanalyse = postQuery<
  DocumentTypes,
  { rktype: Code, timetype: Code, ckid: Id, count: Code, dactype: Code }
>('apprkckdactypeanalyse')
export const apprkckhprank = postQuery<
  PagedResult<RankingRow>,
  Ranking & { ckid: Id, rkcktype: Code, timetype: Code, statisticstype: Code }
>('apprkckhprank')
export const salehprank = postQuery<
  PagedResult<RankingRow>,
  Ranking & { ckid: Id, saletype: Code, timetype: Code, statisticstype: Code }
>('salehprank')
export const appdailyandmonthdetail = postQuery<
  Rows<PeriodRow>,
  Paging & { selecttime: string, statisticstype: Code, ckid: Id, timetype: Code }
>('appdailyandmonthdetail')
export const appckprofitanalyse = get<ProfitToday, { ckid: Id }>('appckprofitanalyse')
export const saleprofit = get<SalesToday, { ckid: Id }>('saleprofit')

// Warehouse overview

export interface WarehouseOverview {
  /** Number of goods, their quantity and amount. */
  hpsummary: number
  hpmsl: number
  hpamount: number
  movedMslactypeinos: { rkcktype: string, msl: number }[]
  movedAmountactypeinos: { rkcktype: string, amount: number }[]
}

export interface GoodsRankRow {
  hpid: Id
  hpmc: string
  hpbm?: string
  msl?: number
  zj?: number
}

interface CategoryShares extends PagedResult<ShareRow> {
  /** All categories beyond the first nine together, by quantity or by amount. */
  otherMslactypeinfo?: ShareRow | null
  otherAmountactypeinfo?: ShareRow | null
}

export const appckinfoanalyse = get<WarehouseOverview, { ckid: Id }>('appckinfoanalyse')
export const appckinfohprank = get<Rows<GoodsRankRow>, Ranking & { ckid: Id }>('appckinfohprank')
export const appckhplbmsldetail = postQuery<CategoryShares, Paging & { ckid: Id, hplbname: string }>('appckhplbmsldetail')
export const appckhplbamountdetail = postQuery<CategoryShares, Paging & { ckid: Id, hplbname: string }>(
  'appckhplbamountdetail',
)

// Analyses of stock

export interface RetentionRow {
  hpId: Id
  hpmc: string
  hpbm?: string
  /** Longest time in stock. */
  days: number
  /** Latest stock-out; nothing for goods that never left. */
  mvddt?: string | null
}

export interface ExpiryRow {
  hpid: Id
  hpmc: string
  hpbm?: string
  expireddays?: number
  yxq?: number
}

interface ExpiryStockRow {
  ckmc: string
  kcsl: number
  expireddays?: number
  /** Left until it expires. */
  days?: number
}

export const querydetentionhp = postQuery<
  PagedResult<RetentionRow>,
  Paging & { ckid: Id, detentionorder: Code, detentiontime: Code, hplbindex: string }
>('querydetentionhp')
export const queryvalidityhp = postQuery<
  PagedResult<ExpiryRow>,
  Paging & { validitytime: Code, validityorder: Code, hplbindex: string }
>('queryvalidityhp')
export const validityhpdetail = postQuery<PagedResult<ExpiryStockRow>, Paging & { hpid: Id }>('validityhpdetail')

// Sales volume, summaries and the report of document lines

interface GoodsSalesRow {
  id: Id
  hpmc: string
  hpbm?: string
  msl?: number
  amount?: number
}

interface CustomerSalesRow {
  dwName: string
  hpkinds?: number
  /** Number of documents. */
  dwmsl?: number
  amount?: number
  msl?: number
}

interface SummaryPoint {
  xaxis: string
  amount?: number
  msl?: number
}

/** A line of a stock-in, stock-out or stock count. */
export interface InOutLineRow {
  mvddh?: string
  mvddt?: string
  dactType?: string
  ckname?: string
  HPBM?: string
  HPMC?: string
  HPLX?: string
  GGXH?: string
  JLDW?: string
  sl?: number
  dj?: number
  zj?: number
  /** 1 in, 2 out, anything else a stock count. */
  mddirect?: number
  Azkc?: number
  depName?: string
  dwName?: string
  jbr?: string
  mbz?: string
}

interface InOutLines extends PagedResult<InOutLineRow> {
  summsl: number
  sumzj: number
}

export const hpsales = postQuery<PagedResult<GoodsSalesRow>, SalesQuery>('hpsales')
export const customersales = postQuery<PagedResult<CustomerSalesRow>, SalesQuery>('customersales')
export const salescgsummary = postQuery<Rows<SummaryPoint>, {
  depid: Id
  depindex: string
  ckid: Id
  hplbindex: string
  /** 0 by day, 1 by month, 2 by year. */
  summarytype: Code
  starttime: string
  endtime: string
  /** 0 purchase, 1 sales, 2 stock-out. */
  doctype: Code
}>('salescgsummary')
export const appmovedinfoquery = postQuery<InOutLines, Paging & {
  /** 1 stock-in, 2 stock-out, 0 stock counts; none stands for all. */
  docTypes: number[]
  startTime: string
  endTime: string
  dwName: string
  hpCompress: string
  depIndex: string
  ckid: Id
  mvdh: string
}>('appmovedinfoquery')
