import { httpRequest, login, type RequestOptions } from './http'
import type { ApiReply, HttpReply } from './types'
import { api, type UrlKey } from './urls'
import { withQuery } from './withQuery'

/** Refusals that are questions, by error code. */
export type Question = '0' | '2' | '4' | '-2' | '-6'

/** One server operation: call it with its body. */
export interface Operation<Result, Body> {
  (...body: undefined extends Body ? [body?: Body] : [body: Body]): Promise<HttpReply<Result>>
  /** `confirmAndResend` puts them to the user. */
  asks: readonly Question[]
}

/** What a definition says beside its types. */
interface Traits<Result, Body> {
  /** How the body travels when not simply as the request's data. */
  form?: (body: Body) => { query?: object, data?: object | string }
  asks?: readonly Question[]
  /** Other refusals that the caller handles, by error code or by what the reply holds. All others are shown and end. */
  handsBack?: readonly string[] | ((reply: ApiReply<Result>) => boolean)
  /** Something is stored or removed, so nobody can tap anything before the answer has come. */
  isChange?: boolean
  /** The screen shows it as done at once, and lets everybody go on. */
  isBehind?: boolean
  /** It answers with a bare list. */
  isBare?: boolean
}

type AnyBody = object | string | undefined
type Options = Omit<RequestOptions, 'method'>

function define<Result, Body>(
  key: UrlKey,
  { form = (body) => ({ data: body as AnyBody }), asks = [], handsBack = [], ...traits }: Traits<Result, Body>,
  send: (options: Options) => Promise<HttpReply>,
): Operation<Result, Body> {
  const isHandedBack = (reply: ApiReply) => asks.some((code) => code === String(reply.errorCode))
    || (typeof handsBack === 'function' ? handsBack(reply as ApiReply<Result>) : handsBack.includes(String(reply.errorCode)))
  const operation = (body: Body) => {
    const { query, data } = form(body)
    return send({ url: withQuery(api[key], query), data, isHandedBack, ...traits })
  }
  return Object.assign(operation, { asks }) as Operation<Result, Body>
}

// Each operation has its function, also where no screen calls it; the marks keep those out of the build.

/** Reads; the body's fields become query parameters. */
/* @__NO_SIDE_EFFECTS__ */
export function get<Result = unknown, Body = object | undefined>(key: UrlKey, traits: Traits<Result, Body> = {}) {
  return define(key, traits, (options) => httpRequest({ ...options, method: 'GET' }))
}

/** Changes something; its body travels as JSON. */
/* @__NO_SIDE_EFFECTS__ */
export function post<Result = unknown, Body = AnyBody>(key: UrlKey, traits: Traits<Result, Body> = {}) {
  return define(key, { isChange: true, ...traits }, (options) => httpRequest({ ...options, method: 'POST' }))
}

/** Reads, though its body travels as JSON. */
/* @__NO_SIDE_EFFECTS__ */
export function postQuery<Result = unknown, Body = AnyBody>(key: UrlKey, traits: Traits<Result, Body> = {}) {
  return post(key, { isChange: false, ...traits })
}

/* @__NO_SIDE_EFFECTS__ */
export function remove<Result = unknown, Body = AnyBody>(key: UrlKey, traits: Traits<Result, Body> = {}) {
  return define(key, { isChange: true, ...traits }, (options) => httpRequest({ ...options, method: 'DELETE' }))
}

/** For people who have no account yet: goes out without a session. */
/* @__NO_SIDE_EFFECTS__ */
export function postAsGuest<Result = unknown, Body = AnyBody>(key: UrlKey) {
  return define<Result, Body>(key, { isChange: true }, (options) => httpRequest({ ...options, method: 'POST' }, false))
}

/** Opens a session. Refusals come back, too. */
/* @__NO_SIDE_EFFECTS__ */
export function signIn<Result = unknown, Body = AnyBody>(key: UrlKey) {
  return define<Result | undefined, Body>(key, {}, ({ url, data }) => login({ url, data }))
}

/** Opens another session for the person who is signed in. */
/* @__NO_SIDE_EFFECTS__ */
export function signInOnceMore<Result = unknown, Body = AnyBody>(key: UrlKey, traits: Pick<Traits<Result, Body>, 'isBehind'> = {}) {
  return define<Result | undefined, Body>(key, traits, ({ url, data, isBehind }) => login({ url, data, isBehind }, true))
}
