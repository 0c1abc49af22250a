import { publishToHost } from '@/platform/hostBridge'
import { rememberScreen } from '@/platform/navigation'
import { readStored, storeText } from '@/platform/storage'
import { frontEnd } from './frontEnd'

/** What a host app hands in as JSON text. It is kept as it came, from one opening of the web view to the next. */
export interface HostUserInfo {
  /** The service's address, with the slash at its end. */
  WebUrl: string
  token: string
  /** The text "false" lets amounts show, everything else hides them. */
  IsManageMsl?: unknown
  /** The text "true" narrows the choice of warehouses to the user's own. */
  isShowSelfCk?: unknown
  availableStock?: unknown
}

/** The session of requests, unless another key is named. Nothing when it cannot be read. */
export function readHostUserInfo(key: 'userInfo' | 'userInfo2' = frontEnd.sessionKey): HostUserInfo | undefined {
  const info = readStored<HostUserInfo>(key)
  return typeof info === 'object' && info ? info : undefined
}

let isForScreenOnTop = () => false

/**
 * Takes what the host hands in while no screen does. `userInfo` tells all front ends whether amounts show, also those that
 * have their session from elsewhere.
 */
export function receiveUserInfo(): void {
  publishToHost({
    [frontEnd.sessionKey]: (text: string) => storeText(frontEnd.sessionKey, text),
    userInfo(text) {
      storeText('userInfo', text)
      isForScreenOnTop = rememberScreen()
    },
  })
}

/** For a screen whose code was still on its way: true when the host has called `userInfo` for it. */
export function wasHandedIn(): boolean {
  return isForScreenOnTop()
}
