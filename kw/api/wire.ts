import { loadingWhile, showWaiting } from '@/platform/feedback'
import { withQuery } from './withQuery'

/** One request to a server of any kind, before anybody has judged the answer. */
export interface WireRequest {
  method: 'GET' | 'POST' | 'DELETE'
  /** Query parameters of a GET, the JSON body of the others, where a text is sent as it stands. */
  data?: object | string
  headers?: HeadersInit
  /** Never goes out twice. Keeps everybody from tapping and leaving until the answer has come, unless it `isBehind`. */
  isChange?: boolean
  /** What stands beside the sign of waiting. */
  waitingText?: string
  /** Nobody waits for it: there is no sign of it. */
  isBehind?: boolean
  /** Bytes of a file that goes out: a large one may take longer. */
  size?: number
}

export interface WireAnswer {
  statusCode: number
  text: string
}

const TIME_OUT = 60_000
/** By then an answer has probably got lost, as in the dead spots of a warehouse. */
const LOST_AFTER = 5_000
/** Bytes that a slow line carries in a millisecond. */
const SLOW_LINE = 30

export function send(address: string, { method, data, headers, ...waiting }: WireRequest) {
  if (method === 'GET') return exchange(withQuery(address, data as object), { headers }, waiting)
  return exchange(address, {
    method,
    headers: { ...headers, 'Content-Type': 'application/json' },
    body: typeof data === 'object' ? JSON.stringify(data) : data,
  }, waiting)
}

/** Nothing when no answer arrived in time. A question is asked again before that, a change never. */
export async function exchange(
  address: string, init: RequestInit, { isChange, waitingText, isBehind, size = 0 }: Omit<WireRequest, 'method' | 'data' | 'headers'> = {},
): Promise<WireAnswer | undefined> {
  const abort = new AbortController()
  const giveUp = () => abort.abort()
  const timer = setTimeout(giveUp, TIME_OUT + size / SLOW_LINE)
  const ask = (cache?: RequestCache) => fetch(address, { ...init, cache, signal: abort.signal })
  const answer = (isChange ? ask() : insist(ask))
    .then(async (response) => ({ statusCode: response.status, text: await response.text() }))
  try {
    if (isBehind) return await answer
    return await (isChange ? loadingWhile(waitingText ?? '', answer, giveUp) : showWaiting(answer, waitingText))
  } catch {
    return undefined
  } finally {
    clearTimeout(timer)
    // What has lost is of no use to anybody.
    giveUp()
  }
}

/**
 * The first answer counts, whichever question it belongs to. One that has begun to arrive is not lost, however slow the line is. A
 * dead spot may swallow several questions: each waits twice as long as the one before.
 */
async function insist(ask: (cache?: RequestCache) => Promise<Response>): Promise<Response> {
  const asked = [ask()]
  for (let patience = LOST_AFTER; ; patience *= 2) {
    const isLate = new Promise<undefined>((resolve) => { setTimeout(resolve, patience) })
    const answer = await Promise.race([Promise.any(asked), isLate])
    if (answer) return answer
    // For their cache's sake, browsers hold back whatever asks the same until the first has its answer, up to 20 seconds.
    asked.push(ask('no-store'))
  }
}
