import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { loadingWhile, showWaiting } from '@/platform/feedback'
import { goBack, relaunch } from '@/platform/navigation'
import { pictureFile } from '@/platform/pictures/pictureFiles'
import { RequestEnded } from './requestEnded'
import { readSession, rememberAccount, removeSession } from './session'
import { settings } from './settings'
import { readSharedView } from './sharedView'
import type { ApiReply, HttpReply } from './types'
import { withQuery } from './withQuery'

export { refusalIn, RequestEnded } from './requestEnded'

export interface RequestOptions {
  /** Path of the operation, with whatever query text it brings along. */
  url: string
  method: 'GET' | 'POST' | 'DELETE'
  /** Query parameters of a GET, the JSON body of the others, where a text is sent as it stands. */
  data?: object | string
  /** Refusals that the caller handles itself. */
  isHandedBack?: (reply: ApiReply) => boolean
  /** Keeps everybody from tapping and leaving until the answer has come. */
  isChange?: boolean
}

export interface UploadOptions {
  url: string
  /** Object URL of a picture that the user has chosen; without one, the address says it all. */
  path?: string
  formData?: Record<string, string>
}

/** Stands for an answer that is no JSON object. */
const UNREADABLE: ApiReply = { status: false, resData: undefined }

const TIME_OUT = 60_000

/** Without `needAuth` goes what people do before they have an account: no token, and no session needed. */
export async function httpRequest(options: RequestOptions, needAuth = true): Promise<HttpReply> {
  const credential = needAuth ? findCredential() : undefined
  if (needAuth && !credential) {
    void tellExpired()
    throw new RequestEnded(true)
  }

  const reply = await send(
    (credential ?? ownCredential())?.baseUrl ?? settings.baseUrl,
    options,
    credential && { Authorization: `Bearer ${credential.token}` },
  )

  // What was asked for an account that has been left concerns nobody, a success neither.
  if (credential?.isLeft()) throw new RequestEnded(true)
  if (!reply) throw new RequestEnded(false)
  const { statusCode, data } = reply
  if (!isFailure(reply)) {
    if (data.status || options.isHandedBack?.(data)) return reply
    const refusal = data.msg || data.errorMsg || undefined
    void tellOnce(refusal || `${t('请求失败，请检查网络或联系管理员')},errCode:${statusCode}`)
    throw new RequestEnded(true, refusal)
  } else if (statusCode >= 500) {
    void tellOnce('服务器错误！请联系管理员处理')
  } else {
    void tellExpired(credential)
  }
  throw new RequestEnded(true)
}

/** Sign-in at the central address. Every answer goes to the caller, refusals and server errors included. */
export async function login(options: Omit<RequestOptions, 'method'>): Promise<HttpReply> {
  const reply = await send(settings.baseUrl, { ...options, method: 'POST', isChange: true })
  if (reply) return reply
  void tellOnce('登录失败，请检查网络或联系管理员')
  throw new RequestEnded(true)
}

/** Sends one picture. The caller judges the reply, whose `status` is false also when no readable answer came. */
export async function uploadFile({ url, path, formData = {} }: UploadOptions): Promise<ApiReply> {
  const body = new FormData()
  for (const [name, value] of Object.entries(formData)) body.append(name, value)
  if (path) {
    const file = pictureFile(path)
    if (!file) return UNREADABLE
    body.append('file', file, file.name)
  }
  const headers = { Authorization: `Bearer ${readSession()?.access ?? ''}`, 'Accept-Language': 'zh-CN' }
  const reply = await exchange(settings.baseUrl + url, { method: 'POST', headers, body: path ? body : undefined }, true)
  return reply?.data ?? UNREADABLE
}

async function send(baseUrl: string, { url, method, data, isChange }: RequestOptions, headers?: HeadersInit) {
  if (method === 'GET') return exchange(baseUrl + withQuery(url, data as object), { headers }, isChange)
  return exchange(baseUrl + url, {
    method,
    headers: { ...headers, 'Content-Type': 'application/json' },
    body: typeof data === 'object' ? JSON.stringify(data) : data,
  }, isChange)
}

/** One request on the wire; nothing when no answer arrived in time. */
async function exchange(address: string, init: RequestInit, isChange = false): Promise<HttpReply | undefined> {
  const abort = new AbortController()
  const giveUp = () => abort.abort()
  const timer = setTimeout(giveUp, TIME_OUT)
  const answer = fetch(address, { ...init, signal: abort.signal })
    .then(async (response) => ({ statusCode: response.status, data: parseReply(await response.text(), response.status) }))
  try {
    return await (isChange ? loadingWhile('', answer, giveUp) : showWaiting(answer))
  } catch {
    return undefined
  } finally {
    clearTimeout(timer)
  }
}

/** A few operations answer with capitals; callers read all alike. */
function parseReply(text: string, statusCode: number): ApiReply {
  try {
    const value = JSON.parse(text)
    if (!value || typeof value !== 'object') return UNREADABLE
    if (isFailing(statusCode) && !('status' in value) && !('Status' in value)) return UNREADABLE
    return { ...value, status: value.status || value.Status || false, resData: value.resData ?? value.ResData }
  } catch {
    return UNREADABLE
  }
}

/** An answer of the way there (a gateway, an expired token), not of the operation. */
function isFailure({ statusCode, data }: HttpReply): boolean {
  return data === UNREADABLE && isFailing(statusCode)
}

function isFailing(statusCode: number): boolean {
  return statusCode === 401 || statusCode === 403 || statusCode >= 500
}

/** What a request goes out with. */
interface Credential {
  token: string
  baseUrl: string
  isLeft: () => boolean
  /** What follows when the server does not take the token any more. */
  expire: () => void
}

function findCredential(): Credential | undefined {
  const view = readSharedView()
  if (!view) return ownCredential()
  return {
    token: view.token,
    baseUrl: withoutSlash(view.url),
    isLeft: () => readSharedView()?.token !== view.token,
    expire: () => goBack(Infinity),
  }
}

function ownCredential(): Credential | undefined {
  const session = readSession()
  if (!session) return undefined
  const isInUse = rememberAccount()
  return {
    token: session.token,
    baseUrl: withoutSlash(session.WebUrl || settings.baseUrl),
    isLeft: () => !isInUse(),
    expire: signOut,
  }
}

function withoutSlash(address: string): string {
  return address.replace(/\/$/, '')
}

const shown = new Set<string>()

/** Requests that fail together say so once; true for the one that said it, when the user has read it. */
async function tellOnce(text: string): Promise<boolean> {
  if (shown.has(text)) return false
  shown.add(text)
  try {
    await tell(text)
  } finally {
    shown.delete(text)
  }
  return true
}

/** What a token that is no longer in use was refused concerns nobody: a host app may hand in the next one at any time. */
async function tellExpired(refused?: Credential): Promise<void> {
  const isReplaced = () => findCredential()?.token !== refused?.token
  if (isReplaced()) return
  if (!await tellOnce('登录信息已失效，请重新登录') || isReplaced()) return
  if (refused) refused.expire()
  else relaunch('/pages/empty/empty')
}

function signOut(): void {
  removeSession()
  relaunch('/pages/empty/empty')
}
