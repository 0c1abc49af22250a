import type { Parameters } from './parameters'

/** The envelope of every answer. */
export interface Reply {
  /** Uploads answer with 1. */
  status?: boolean | number
  Status?: number
  errorCode?: string
  errorMsg?: string
  msg?: string
  resData?: unknown
  ResData?: unknown
}

export function ok(resData: unknown = null, extra: Partial<Reply> = {}): Reply {
  return { status: true, errorCode: '', errorMsg: '', msg: '', resData, ...extra }
}

/** An answer that comes without the envelope. */
export function bare(body: object): Reply {
  return body as Reply
}

/** One page of the rows, with the number of all. */
export function page(rows: readonly unknown[], query: Parameters, extra: Record<string, unknown> = {}): Reply {
  return ok({ rows: rowsOfPage(rows, query), total: rows.length, ...extra })
}

/** The page that the request asks for, in whatever spelling; without a page size, every row. */
export function rowsOfPage<Row>(rows: readonly Row[], query: Parameters): Row[] {
  const size = query.number('pagesize') || rows.length
  const start = (Math.max(1, query.number('pageindex') || query.number('page')) - 1) * size
  return rows.slice(start, start + size)
}

/** Rows in the order that the request asks for: by one of the fields, the first unless it names another. */
export function sorted<Row, Field extends keyof Row>(rows: Row[], query: Parameters, fields: readonly Field[]): Row[] {
  const field = fields.find((name) => name === query.text('sortfiled')) ?? fields[0]!
  const sign = query.text('sortrule') === 'descending' ? -1 : 1
  return rows.toSorted((a, b) => sign * compare(a[field], b[field]))
}

export function compare<T>(a: T, b: T): number {
  return a < b ? -1 : a > b ? 1 : 0
}

/** A refusal, or with an `errorCode` that the client knows a question to the user. */
export function refuse(errorMsg: string, errorCode = '-1', resData: unknown = null): Reply {
  return { status: false, errorCode, errorMsg, msg: '', resData }
}

/** The same answer with the capitalised keys that some operations use. */
export function capitalised({ status, resData, ...rest }: Reply): Reply {
  return { ...rest, Status: status ? 1 : 0, ResData: resData }
}

export class Refusal extends Error {
  constructor(readonly reply: Reply) {
    super(reply.errorMsg)
  }
}

/** Ends the operation with a refusal unless the condition holds. */
export function insist(condition: unknown, errorMsg: string, errorCode?: string): asserts condition {
  if (!condition) throw new Refusal(refuse(errorMsg, errorCode))
}
