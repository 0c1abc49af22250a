import { httpRequest, login, type RequestOptions } from './http'
import type { HttpReply } from './types'
import { api, type UrlKey } from './urls'
import { withQuery } from './withQuery'

/**
 * One server operation. A caller that knows more of the answer than the definition says so:
 * `purchase<PagedResult<OrderRow>>(query)`.
 */
export type Operation<Result, Body> =
  <Known = Result>(...body: undefined extends Body ? [body?: Body] : [body: Body]) => Promise<HttpReply<Known>>

/** How a body travels when not simply as the request's data. */
type Form<Body> = (body: Body) => { query?: object, data?: object | string }

type AnyBody = object | string | undefined

function define<Result, Body>(
  key: UrlKey,
  send: (options: Pick<RequestOptions, 'url' | 'data'>) => Promise<HttpReply>,
  form: Form<Body> = (body) => ({ data: body as AnyBody }),
): Operation<Result, Body> {
  return ((body: Body) => {
    const { query, data } = form(body)
    return send({ url: withQuery(api[key], query), data })
  }) as Operation<Result, Body>
}

/** Reads; the body's fields become query parameters. */
export function get<Result = unknown, Body = object | undefined>(key: UrlKey, form?: Form<Body>) {
  return define<Result, Body>(key, (options) => httpRequest({ ...options, method: 'GET' }), form)
}

/** Sends its body as JSON. */
export function post<Result = unknown, Body = AnyBody>(key: UrlKey, form?: Form<Body>) {
  return define<Result, Body>(key, (options) => httpRequest({ ...options, method: 'POST' }), form)
}

export function remove<Result = unknown, Body = AnyBody>(key: UrlKey, form?: Form<Body>) {
  return define<Result, Body>(key, (options) => httpRequest({ ...options, method: 'DELETE' }), form)
}

/** For people who have no account yet: goes out without a session. */
export function postAsGuest<Result = unknown, Body = AnyBody>(key: UrlKey) {
  return define<Result, Body>(key, (options) => httpRequest({ ...options, method: 'POST' }, false))
}

/** Opens a session. Refusals come back, too. */
export function signIn<Result = unknown, Body = AnyBody>(key: UrlKey) {
  return define<Result | undefined, Body>(key, login)
}
