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

/** The page that the request asks for, in whatever spelling; without a page size, every row. */
export function page(rows: readonly unknown[], query: Parameters, extra: Record<string, unknown> = {}): Reply {
  const size = query.number('pagesize') || rows.length
  const start = (Math.max(1, query.number('pageindex') || query.number('page')) - 1) * size
  return ok({ rows: rows.slice(start, start + size), total: rows.length, ...extra })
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
