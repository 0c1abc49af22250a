/** What every server operation answers with; `status` decides, the texts are the server's own. */
export interface ApiReply<Result = unknown> {
  status: boolean | number
  errorCode?: string | number | null
  errorMsg?: string | null
  msg?: string | null
  resData: Result
}

/** The same, from the few operations that answer with capitals. */
export interface CapitalReply<Result = unknown> {
  Status: number
  ResData: Result
  errorCode?: string | number | null
  errorMsg?: string | null
  msg?: string | null
}

export interface HttpReply<Data = ApiReply> {
  statusCode: number
  data: Data
}

/** One page of a list; `total` counts every match. Some lists add counters of their own. */
export interface PagedResult<Row = unknown> {
  rows: Row[]
  total: number
}

export interface Paging {
  pageindex: number
  pagesize: number
}

/** The same, as about ten operations spell it. */
export interface CamelPaging {
  pageIndex: number
  pageSize: number
}

export type Id = number | string

/** A choice that the server knows by its number; forms may hold it as text. */
export type Code = number | string

/** One company-wide setting, or one row of a configuration group. */
export interface GlobalSettingRow {
  gid: string
  itemID: string
  itemV: string | null
  ord?: number | null
}

/** Answers to the server's questions, sent along when the same body goes out again. */
export interface Confirmations {
  isconfirm?: boolean
  isinsertdoccomfirm?: boolean
  isLimitDocComfirm?: boolean
  isorderadd?: boolean
  isHpRepatePromptComfirm?: boolean
}
