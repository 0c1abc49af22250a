import { readSession, storeHostSession } from '@/kw/api/session'
import { hostOffers, isApple, publishToHost } from '@/platform/hostBridge'
import { isOpenedAlone } from '@/platform/navigation'

let isHandedIn = false

export function takeHostSession(session: string): void {
  isHandedIn = true
  storeHostSession(session)
}

/** Tells, in the setup of a screen, whether a host app has opened it. */
export function isHosted(): boolean {
  return hostOffers('finishPage') && isOpenedAlone()
}

/**
 * For screens that a host app opens by themselves: begins at once when somebody is signed in, and when the host hands
 * its session in. On iPhones it does so each time, and what is left of the last visit has often expired.
 */
export function whenSignedIn(begin: () => void): void {
  publishToHost({
    userInfo(session) {
      takeHostSession(session)
      begin()
    },
  })
  const isAwaited = isHosted() && !isHandedIn && (isApple() || !readSession())
  if (!isAwaited) begin()
}

declare global {
  interface Window {
    /** Through this a host app hands its session in. */
    userInfo?: (session: string) => void
  }
}
