import { readStored, removeStored, store } from '@/platform/storage'
import { settings } from './settings'

/** The answer to a sign-in, kept whole. */
export interface LoginInfo {
  /** Bearer token of ordinary requests, which go to `WebUrl`. */
  token: string
  WebUrl: string
  /** Bearer token of uploads, which go to the central address. */
  access: string
  profile: UserProfile
  /** The company keeps batches. */
  isbatch?: boolean | number
}

/** The signed-in user. A field that the server did not send counts as "no". */
export interface UserProfile {
  /** "1" at position N (from 0) grants right N. */
  rights?: string
  /** Warehouse rights as goods queries pass them on. */
  ckidrights?: string
  name?: string
  userid?: string
  id?: number | string
  companyName?: string
  userName?: string
  phoneNo?: string
  /** The account may use requisitions. */
  isLy?: boolean
  /** A simple account. */
  isPublic?: boolean
  isHavePulicCkRight?: boolean
  isPubLicUserSeting?: boolean
  /** Says whether `systemUserInfos` is a message or a list of user ids. */
  isPublicUserName?: boolean
  systemUserInfos?: string | string[]
  isStartMultilingual?: boolean
  /** The company has several account sets. */
  isStartMultiManagement?: boolean
  isStartRkCheck?: boolean
  isStartCkCheck?: boolean
  isStartRkComfirm?: boolean
  isStartCkComfirm?: boolean
  isStartPurRequrie?: boolean
  isStartTranstion?: boolean
  /** The company uses storage locations. */
  isstratkw?: boolean | number
  isprojectmanagement?: boolean
  /** The company keeps fixed assets. */
  isLchgl?: boolean | number
  isPullHelp?: boolean
  /** Address of the print service. */
  appPrinturl?: string
  aiUrl?: string
  defaultAnnualSummaryUrl?: string
}

/** The stored session; a text that nobody can read counts as none. */
export function readSession(): LoginInfo | undefined {
  const text = readStored<string>('loginInfo')
  if (!text) return undefined
  try {
    return JSON.parse(decodeURI(text)) || undefined
  } catch {
    return undefined
  }
}

export function storeSession(answer: LoginInfo): void {
  store('loginInfo', encodeURI(JSON.stringify(answer)))
}

/** What a host app hands in, as it is: only the server can tell whether it is worth anything. */
export function storeHostSession(session: string): void {
  store('loginInfo', encodeURI(session))
}

export function removeSession(): void {
  removeStored('loginInfo')
}

export function readProfile(): UserProfile {
  return readStored<UserProfile>('profile') ?? {}
}

/**
 * A document opened from a shared link is read with the link's own token, from the server that the link names.
 * Both belong to this browser tab and end with the view; the reader's own session is never touched.
 */
export function beginSharedView({ token, url }: { token: string, url?: string }): void {
  endSharedView()
  if (!token) return
  inThisTab((storage) => {
    storage.setItem('tempToken', token)
    if (url && mayBeShared(url)) storage.setItem('tempUrl', url)
  })
}

export function endSharedView(): void {
  inThisTab((storage) => {
    storage.removeItem('tempToken')
    storage.removeItem('tempUrl')
  })
}

export function readSharedView(): { token: string, url: string } | undefined {
  return inThisTab((storage) => {
    const token = storage.getItem('tempToken')
    return token ? { token, url: storage.getItem('tempUrl') || settings.baseUrl } : undefined
  })
}

export function isSharedView(): boolean {
  return readSharedView() !== undefined
}

/** A browser that refuses to keep anything has no shared views, but works otherwise. */
function inThisTab<T>(action: (storage: Storage) => T): T | undefined {
  try {
    return action(sessionStorage)
  } catch {
    return undefined
  }
}

function mayBeShared(address: string): boolean {
  try {
    const { protocol, hostname } = new URL(address)
    const allowed = settings.sharedViewHosts
    return /^https?:$/.test(protocol)
      && (!allowed.length || allowed.some((host) => `.${hostname}`.endsWith(`.${host}`)))
  } catch {
    return false
  }
}
