import { readSession, storeHostSession } from '@/kw/api/session'
import { hasHost, publishToHost } from '@/platform/hostBridge'

/**
 * For screens that a host app opens by themselves: begins at once when somebody is signed in, and when the host hands
 * its session in.
 */
export function whenSignedIn(begin: () => void): void {
  publishToHost({
    userInfo(session) {
      storeHostSession(session)
      begin()
    },
  })
  if (readSession() || !hasHost()) begin()
}

declare global {
  interface Window {
    /** Through this a host app hands its session in. */
    userInfo?: (session: string) => void
  }
}
