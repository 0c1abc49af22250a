import { showWaiting } from '@/platform/feedback'
import { RequestEnded } from './requestEnded'
import { send, type WireAnswer, type WireRequest } from './wire'

/** How long an answer waits for the screen that is going to ask for it. */
const KEPT_FOR = 20_000

const answers = new Map<string, Promise<WireAnswer | undefined>>()
let isAhead = false

/**
 * Sends what a screen is going to ask while its code is still on its way. For whoever calls this, operations end as if all
 * had been told: the answer, good or bad, is for the screen, which asks the same.
 */
export async function askAhead(ask: () => unknown): Promise<void> {
  isAhead = true
  try {
    ask()
  } finally {
    isAhead = false
  }
}

export function isAskingAhead(): boolean {
  return isAhead
}

/** Takes over the answer to the same question of the same session, once, and never one from before a change. */
export function sendOnce(address: string, request: WireRequest): Promise<WireAnswer | undefined> {
  const { method, data, headers, isChange } = request
  if (isChange) answers.clear()
  const question = JSON.stringify([method, address, data, headers])
  const known = answers.get(question)
  answers.delete(question)
  if (!isAhead) return known ? showWaiting(known) : send(address, request)
  if (isChange) throw new Error(`${address} is no question`)
  const answer = send(address, { ...request, isBehind: true })
  answers.set(question, answer)
  setTimeout(() => answers.get(question) === answer && answers.delete(question), KEPT_FOR)
  throw new RequestEnded(true)
}
