import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { closePage, relaunch, setAside } from '@/platform/navigation'
import { pictureFile } from '@/platform/pictures/pictureFiles'
import { forgetAnswers, isAskingAhead, sendOnce } from './askAhead'
import { readReply, withRows } from './readReply'
import { RequestEnded } from './requestEnded'
import { readSession, rememberAccount, removeSession } from './session'
import { settings } from './settings'
import { readSharedView } from './sharedView'
import type { ApiReply, HttpReply } from './types'
import { exchange, type WireAnswer, type WireRequest } from './wire'

export interface RequestOptions extends Pick<WireRequest, 'method' | 'data' | 'isChange' | 'isBehind'> {
  /** Path of the operation, with whatever query text it brings along. */
  url: string
  /** It answers with a bare list. */
  isBare?: boolean
  /** Refusals that the caller handles itself. */
  isHandedBack?: (reply: ApiReply) => boolean
}

interface UploadOptions {
  url: string
  /** Object URL of a picture that the user has chosen; without one, the address says it all. */
  path?: string
  formData?: Record<string, string>
}

/** Stands for an answer that is no JSON object. */
const UNREADABLE: ApiReply = { status: undefined, resData: undefined }

/** Set while something asks that goes on behind the screens. */
let isBehindScreens = false

/** For what goes on by itself, whatever page is open: a request goes out with the session of whoever has signed in. */
export function behindScreens<T>(ask: () => Promise<T>): Promise<T> {
  isBehindScreens = true
  try {
    return ask()
  } finally {
    isBehindScreens = false
  }
}

/** Without `needAuth` goes what people do before they have an account: no token, and no session needed. */
export async function httpRequest(options: RequestOptions, needAuth = true): Promise<HttpReply> {
  const findCredential = isBehindScreens ? ownCredential : pageCredential
  const credential = needAuth ? findCredential() : undefined
  if (needAuth && !credential) {
    if (!isAskingAhead()) void tellExpired()
    throw new RequestEnded()
  }

  const baseUrl = (credential ?? ownCredential())?.baseUrl ?? settings.baseUrl
  const askedAt = options.isChange ? undefined : performance.now()
  const reply = await replyTo(baseUrl, options, credential && { Authorization: `Bearer ${credential.token}` })

  // What was asked for an account that has been left concerns nobody, a success neither.
  if (credential?.isLeft()) throw new RequestEnded({ answered: false, isTold: true })
  if (!reply) {
    // People would believe it done. What goes on behind the screens is the affair of whoever has sent it.
    const isTold = options.isChange && !options.isBehind
    if (isTold) void tellOnce('请求失败，请检查网络或联系管理员')
    throw new RequestEnded({ answered: false, isTold })
  }
  const { statusCode, data } = reply
  const isOwn = isServersOwn(data)
  if (data.status || isOwn && options.isHandedBack?.(data)) return reply
  if (!isOwn && isExpiry(statusCode)) {
    void tellExpired(credential, findCredential)
    throw new RequestEnded()
  }
  const text = data.msg || data.errorMsg || undefined
  if (!isOwn && statusCode >= 500) void tellOnce('服务器错误！请联系管理员处理', askedAt)
  else void tellOnce(text || `${t('请求失败，请检查网络或联系管理员')},errCode:${statusCode}`, askedAt)
  throw isOwn ? new RequestEnded({ refusal: text }) : new RequestEnded({ answered: false, isTold: true })
}

/**
 * Sign-in at the central address. Every answer goes to the caller, refusals and server errors included. Who goes over to
 * another account is known by the running session.
 */
export async function login(options: Omit<RequestOptions, 'method'>, isSignedIn = false): Promise<HttpReply> {
  const headers = isSignedIn ? centralCredential() : undefined
  const reply = await replyTo(settings.baseUrl, { ...options, method: 'POST', isChange: true }, headers)
  if (reply) return reply
  if (options.isBehind) throw new RequestEnded({ answered: false })
  void tellOnce('登录失败，请检查网络或联系管理员')
  throw new RequestEnded()
}

/**
 * Sends one picture, behind the screens. The caller judges the reply, which has no `status` when none of the server's own
 * came. An expired session has been told when it ends with `RequestEnded`.
 */
export async function uploadFile({ url, path, formData = {} }: UploadOptions): Promise<ApiReply> {
  const body = new FormData()
  for (const [name, value] of Object.entries(formData)) body.append(name, value)
  const file = path ? pictureFile(path) : undefined
  if (file) body.append('file', file, file.name)
  else if (path) return UNREADABLE
  const headers = { ...centralCredential(), 'Accept-Language': 'zh-CN' }
  const init = { method: 'POST', headers, body: file && body }
  const answer = await exchange(settings.baseUrl + url, init, { isChange: true, isBehind: true, size: file?.size })
  forgetAnswers()
  if (!answer) return UNREADABLE
  const data = parseReply(answer)
  if (!isServersOwn(data) && isExpiry(answer.statusCode)) throw sessionExpired()
  return data
}

/** For whatever goes to the central address with the session of its own accord: its user hears what follows. */
export function sessionExpired(): RequestEnded {
  void tellExpired(ownCredential(), ownCredential)
  return new RequestEnded()
}

function centralCredential(): { Authorization: string } {
  return { Authorization: `Bearer ${readSession()?.access ?? ''}` }
}

async function replyTo(
  baseUrl: string, { url, isBare, ...request }: RequestOptions, headers?: HeadersInit,
): Promise<HttpReply | undefined> {
  const answer = await sendOnce(baseUrl + url, { ...request, headers })
  if (!answer) return undefined
  const reply = parseReply(answer)
  if (!request.isChange && reply.status) reply.resData = isBare ? reply.resData ?? [] : withRows(reply.resData)
  return { statusCode: answer.statusCode, data: reply }
}

/** A few operations answer with capitals; callers read all alike. */
function parseReply(answer: WireAnswer): ApiReply {
  const value = readReply(answer)
  if (!value) return UNREADABLE
  return { ...value, status: value.status || (value.Status ?? value.status), resData: value.resData ?? value.ResData }
}

/** All else comes from somewhere on the way, such as a gateway: the server may have done what it was asked. */
function isServersOwn({ status }: ApiReply): boolean {
  return status !== undefined
}

/** The token was not taken, so nothing has been done. */
export function isExpiry(statusCode: number): boolean {
  return statusCode === 401 || statusCode === 403
}

/** What a request goes out with. */
interface Credential {
  token: string
  baseUrl: string
  isLeft: () => boolean
  /** What follows when the server does not take the token any more. */
  expire: () => void
}

function pageCredential(): Credential | undefined {
  const view = readSharedView()
  return view ? { token: view.token, baseUrl: withoutSlash(view.url), isLeft: () => false, expire: closePage } : ownCredential()
}

function ownCredential(): Credential | undefined {
  const session = readSession()
  if (!session) return undefined
  const isInUse = rememberAccount()
  return {
    token: session.token,
    baseUrl: withoutSlash(session.WebUrl || settings.baseUrl),
    isLeft: () => !isInUse(),
    expire: endSession,
  }
}

function withoutSlash(address: string): string {
  return address.replace(/\/$/, '')
}

/** When the user has read what he was told. */
const readAt = new Map<string, number>()

/**
 * Requests that fail together say so once; true for the one that said it, when the user has read it. So do questions that went out
 * before that: when the last of them fails, he may see something else.
 */
export async function tellOnce(text: string, askedAt = performance.now()): Promise<boolean> {
  if ((readAt.get(text) ?? -Infinity) > askedAt) return false
  readAt.set(text, Infinity)
  try {
    await tell(text)
  } finally {
    readAt.set(text, performance.now())
  }
  return true
}

/** What a token that is no longer in use was refused concerns nobody: a host app may hand in the next one at any time. */
async function tellExpired(refused?: Credential, findCredential = pageCredential): Promise<void> {
  const isReplaced = () => findCredential()?.token !== refused?.token
  if (isReplaced()) return
  if (!await tellOnce('登录信息已失效，请重新登录') || isReplaced()) return
  if (refused) refused.expire()
  else relaunch('/pages/empty/empty')
}

/** What is being entered waits until the same person has signed in again. */
function endSession(): void {
  setAside()
  removeSession()
  relaunch('/pages/empty/empty')
}
