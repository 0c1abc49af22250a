/** What every server operation answers with; `status` decides, the texts are the server's own. */
export interface ApiReply<Result = unknown> {
  /** Nothing else tells a reply of the server from what a gateway says. */
  status?: boolean | number
  errorCode?: string | number | null
  errorMsg?: string | null
  msg?: string | null
  resData: Result
}

export interface HttpReply<Result = unknown> {
  statusCode: number
  data: ApiReply<Result>
}

/** An operation, whichever front end asks it, and in whatever way. */
export type Asked<Operation extends (...body: never[]) => Promise<HttpReply>> =
  (...body: Parameters<Operation>) => Promise<Pick<Awaited<ReturnType<Operation>>, 'data'>>

export interface Rows<Row = unknown> {
  rows: Row[]
}

/** One page of a list; `total` counts every match. Some lists add counters of their own. */
export interface PagedResult<Row = unknown> extends Rows<Row> {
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

/** One company-wide setting. */
export interface GlobalSettingRow {
  gid: string
  itemID: string
  itemV: string
  ord?: number | null
}

/** Caption of one custom field: `gid` its group, `itemID` its place ("文本型1"), no `itemV` = not in use. */
export interface CustomFieldRow {
  gid: string
  itemID: string
  itemV: string | null
}

/** Whether a form shows and requires one of its fields. */
export interface FieldDisplayRow {
  /** The form. */
  tablename?: string
  clumnname: string
  caption?: string
  isvisible: boolean | number
  isrequired: boolean | number
  /** Nobody here knows what it means; it goes back as it came. */
  isedit?: boolean | number
}

/** An entry of a choice, such as a project with its id. */
export interface OptionRow {
  name: string
  value: Id
}

export interface WarehouseName {
  id: Id
  ckName: string
}

/** A stored picture or attachment; paths lie below the picture storage. */
export interface StoredPicture {
  id: Id
  imageURL: string
  compressImageURL?: string
  fileName?: string
}

/** Answers to the server's questions, sent along when the same body goes out again. */
export interface Confirmations {
  isconfirm?: boolean
  isinsertdoccomfirm?: boolean
  isLimitDocComfirm?: boolean
  isorderadd?: boolean
  isHpRepatePromptComfirm?: boolean
}
