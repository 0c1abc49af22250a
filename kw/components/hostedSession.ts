import { readSession } from '@/kw/api/session'
import { hasHost, publishToHost } from '@/platform/hostBridge'
import { store } from '@/platform/storage'

/**
 * For screens that a host app opens by themselves: begins at once when somebody is signed in, and when the host hands
 * its session in.
 */
export function whenSignedIn(begin: () => void): void {
  publishToHost({
    userInfo(session) {
      store('loginInfo', encodeURI(session))
      begin()
    },
  })
  if (readSession() || !hasHost()) begin()
}
