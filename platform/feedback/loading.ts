import { shallowReactive } from 'vue'
import { current } from '@/platform/navigation/screen'

interface Work {
  title: string
  /** Lets no tap and no back key through. */
  isHolding: boolean
  /** Ends it without an answer. */
  giveUp?: () => void
  /** Where somebody waits for it. */
  screen: unknown
}

export const works = shallowReactive(new Set<Work>())

/**
 * Covers the screens until the work has ended, well or badly: no tap and no back key gets through. Where the work can
 * be given up, a button offers that after a long wait.
 */
export function loadingWhile<T>(title: string, work: Promise<T>, giveUp?: () => void): Promise<T> {
  return follow({ title, isHolding: true, giveUp, screen: undefined }, work)
}

/** The same for work that goes on behind the screens once somebody doesn't want to wait any longer: he gets no answer. */
export function untilGivenUp<T>(title: string, work: Promise<T>): Promise<T | undefined> {
  let giveUp = () => {}
  const given = new Promise<undefined>((resolve) => { giveUp = () => resolve(undefined) })
  return loadingWhile(title, Promise.race([work, given]), giveUp)
}

/** Shows that something is on its way to this screen. Everybody can go on meanwhile. */
export function showWaiting<T>(work: Promise<T>, title = ''): Promise<T> {
  return follow({ title, isHolding: false, screen: current.screen }, work)
}

/** The key of what holds the screens at the moment. */
export function heldBy(): Work | undefined {
  return [...works].find(({ isHolding }) => isHolding)
}

async function follow<T>(work: Work, promise: Promise<T>): Promise<T> {
  works.add(work)
  try {
    return await promise
  } finally {
    works.delete(work)
  }
}
