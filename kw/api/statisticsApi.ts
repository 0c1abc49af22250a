import { get, post } from './operation'
import type { Code, Id, PagedResult, Paging } from './types'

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

export interface WarehouseFiguresRow {
  ckid: Id
  ckname: string
  /** Number of goods. */
  count: number
  msl: number
  amount: number
}

export const indexsummary = get<DailySummary>('indexsummary')
export const indexckmoveinorout = post<PagedResult<WarehouseFiguresRow>, Paging & {
  ckid: Id
  /** 0 stock, 1 what came in today, 2 what went out. */
  statisticstype: Code
}>('indexckmoveinorout')

// Stock-in, stock-out, purchase and sale

export const apprkckinfotendencyanalyse = post<
  unknown,
  { ckid: Id, rkcktype: Code, timetype: Code, statisticstype: Code }
>('apprkckinfotendencyanalyse')
export const appsaleinfotendecncyanalyse = post<
  unknown,
  { ckid: Id, saletype: Code, timetype: Code, statisticstype: Code }
>('appsaleinfotendecncyanalyse')
export const apprkckdactypeanalyse = post<
  unknown,
  { rktype: Code, timetype: Code, ckid: Id, count: Code, dactype: Code }
>('apprkckdactypeanalyse')
export const apprkckhprank = post<
  PagedResult,
  Ranking & { ckid: Id, rkcktype: Code, timetype: Code, statisticstype: Code }
>('apprkckhprank')
export const salehprank = post<
  PagedResult,
  Ranking & { ckid: Id, saletype: Code, timetype: Code, statisticstype: Code }
>('salehprank')
export const appdailyandmonthdetail = post<
  PagedResult,
  Paging & { selecttime: string, statisticstype: Code, ckid: Id, timetype: Code }
>('appdailyandmonthdetail')
export const appckprofitanalyse = get<unknown, { ckid: Id }>('appckprofitanalyse')
export const saleprofit = get<unknown, { ckid: Id }>('saleprofit')

// Warehouse overview

export const appckinfoanalyse = get<unknown, { ckid: Id }>('appckinfoanalyse')
export const appckinfohprank = get<PagedResult, Ranking & { ckid: Id }>('appckinfohprank')
export const appckhplbmsldetail = post<PagedResult, Paging & { ckid: Id, hplbname: string }>('appckhplbmsldetail')
export const appckhplbamountdetail = post<PagedResult, Paging & { ckid: Id, hplbname: string }>(
  'appckhplbamountdetail',
)

// Analyses of stock

export const querydetentionhp = post<
  PagedResult,
  Paging & { ckid: Id, detentionorder: Code, detentiontime: Code, hplbindex: string }
>('querydetentionhp')
export const queryvalidityhp = post<
  PagedResult,
  Paging & { validitytime: Code, validityorder: Code, hplbindex: string }
>('queryvalidityhp')
export const validityhpdetail = post<PagedResult, Paging & { hpid: Id }>('validityhpdetail')

// Sales volume, summaries and the report of document lines

export const hpsales = post<PagedResult, SalesQuery>('hpsales')
export const customersales = post<PagedResult, SalesQuery>('customersales')
export const salescgsummary = post<unknown, {
  depid: Id
  depindex: string
  ckid: Id
  hplbindex: string
  summarytype: Code
  starttime: string
  endtime: string
  doctype: Code
}>('salescgsummary')
export const appmovedinfoquery = post<PagedResult, Paging & {
  docTypes: unknown
  startTime: string
  endTime: string
  dwName: string
  hpCompress: string
  depIndex: string
  ckid: Id
  mvdh: string
}>('appmovedinfoquery')
