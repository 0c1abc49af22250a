import { readStored, removeStored, store } from '@/platform/storage'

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
  /** The client's own mark: when the company has changed something about itself, as long as no newer profile has come. */
  outdatedAt?: number
  /** Another one: the `userid` that he had on this device before he changed his name. */
  knownAs?: string
}

/** What this run of the client speaks for, whatever another tab of the browser has stored since. */
let running: LoginInfo | undefined

export function readSession(): LoginInfo | undefined {
  running ??= storedSession()
  return running
}

export function storeSession(answer: LoginInfo): void {
  storeHostSession(JSON.stringify(answer))
}

/** What a host app hands in, as it is: only the server can tell whether it is worth anything. */
export function storeHostSession(session: string): void {
  store('loginInfo', encodeURI(session))
  running = storedSession()
}

/** Another one, which a second tab has stored since, stays. */
export function removeSession(): void {
  if (accountOf(storedSession()) === accountOf(running)) removeStored('loginInfo')
  running = undefined
}

/** Whose session it is: a renewed one has another token, and is still the same. */
export function accountOf(session: LoginInfo | undefined): string {
  return session ? `${session.WebUrl} ${personIn(session.profile)}` : ''
}

export function personIn({ companyName, knownAs, userid, id, name }: UserProfile = {}): string {
  return JSON.stringify([companyName, knownAs ?? userid ?? id ?? name])
}

/** Where people sign in by their name, another name brings another `userid`. What waits on this device still is theirs. */
export function recognised(answer: LoginInfo): LoginInfo {
  const { companyName, id, isPublic, userid, knownAs = userid } = readProfile()
  const { profile } = answer
  const isSame = id && id === profile.id && companyName === profile.companyName && isPublic === profile.isPublic
  return isSame && knownAs !== profile.userid ? { ...answer, profile: { ...profile, knownAs } } : answer
}

/** For what goes on after its screen has closed: tells whether the client still speaks for the account of now. */
export function rememberAccount(): () => boolean {
  const account = accountOf(readSession())
  return () => accountOf(readSession()) === account
}

/**
 * Hears when another tab has signed in to another account, or out. Until `resumeSession` this client speaks for the one
 * that it was opened for.
 */
export function watchAccount(hasChanged: () => Promise<void>): void {
  let isTelling = false
  const compare = async () => {
    if (!running || isTelling) return
    const stored = storedSession()
    if (accountOf(stored) === accountOf(running)) {
      running = stored
      return
    }
    // It has expired there. Whoever signs out leaves nothing behind.
    if (!stored && readStored('profile')) return
    isTelling = true
    await hasChanged()
    isTelling = false
  }
  window.addEventListener('storage', compare)
  // A page that was frozen has missed the news.
  document.addEventListener('visibilitychange', compare)
  // From the browser's back/forward cache it comes back as it was, and somebody else may have signed in since: he sees nothing of it.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (!persisted || !running || accountOf(storedSession()) === accountOf(running)) return
    document.body.hidden = true
    window.location.reload()
  })
}

/** Goes on with what is stored by now. */
export function resumeSession(): void {
  running = undefined
}

/** A text that nobody can read counts as none. */
function storedSession(): LoginInfo | undefined {
  const text = readStored<string>('loginInfo')
  if (!text) return undefined
  try {
    return JSON.parse(decodeURI(text)) || undefined
  } catch {
    return undefined
  }
}

export function readProfile(): UserProfile {
  return readStored<UserProfile>('profile') ?? {}
}

/** What is known better by now than at the sign-in. */
export function changeProfile(facts: Partial<UserProfile>): void {
  store('profile', { ...readProfile(), ...facts })
}
