import { ref, watch } from 'vue'
import { publishToHost } from '@/platform/hostBridge'
import { rememberStack } from '@/platform/navigation'
import { readStored, storeText } from '@/platform/storage'
import { frontEnd } from './frontEnd'

/** What a host app hands in as JSON text. It is kept as it came, from one opening of the web view to the next. */
interface HostUserInfo {
  /** The service's address, with the slash at its end. */
  WebUrl: string
  token: string
  /** The text "false" lets amounts show, everything else hides them. */
  IsManageMsl?: unknown
  /** The text "true" narrows the choice of warehouses to the user's own. */
  isShowSelfCk?: unknown
  availableStock?: unknown
}

/** `userInfo` tells every front end whether amounts show, also one that has its session from elsewhere. */
type Key = 'userInfo' | 'userInfo2'

const handIns = ref(0)
let wasOpenThen = () => false

/** The session of requests, unless another key is named. Nothing when it cannot be read. */
export function readHostUserInfo(key: Key = frontEnd.sessionKey): HostUserInfo | undefined {
  // Whoever draws by it draws again after the next one.
  void handIns.value
  const info = readStored<HostUserInfo>(key)
  return typeof info === 'object' && info ? info : undefined
}

export function keepUserInfo(key: Key, text: string): void {
  storeText(key, text)
  handIns.value += 1
  if (key === 'userInfo') wasOpenThen = rememberStack()
}

/** Takes what the host hands in while no screen does. */
export function receiveUserInfo(): void {
  publishToHost({
    [frontEnd.sessionKey]: (text: string) => keepUserInfo(frontEnd.sessionKey, text),
    userInfo: (text) => keepUserInfo('userInfo', text),
  })
}

/** For the setup of a screen that was not there yet when the host called `userInfo`, but had been opened. */
export function wasHandedIn(): boolean {
  return wasOpenThen()
}

/**
 * What an older session was shown, or refused, does not hold for the next one: what `load` has asked with another one, or with
 * none, it asks again.
 */
export function onceForEachSession(load: () => void): () => void {
  let askedWith: string | undefined
  const session = () => JSON.stringify([readHostUserInfo()?.WebUrl, readHostUserInfo()?.token])
  const begin = () => {
    askedWith = session()
    load()
  }
  watch(session, (now) => {
    if (askedWith !== undefined && askedWith !== now) begin()
  })
  return begin
}

/** Loads now, and again with another session. */
export function loadForSession(load: () => void): void {
  onceForEachSession(load)()
}
