import { showWaiting } from '@/platform/feedback'
import { RequestEnded } from './requestEnded'
import { send, type WireAnswer, type WireRequest } from './wire'

/** How long an answer waits for the screen that is going to ask for it. */
const KEPT_FOR = 20_000

interface Ahead {
  answer: Promise<WireAnswer | undefined>
  /** The call of `askAhead` that it belongs to. */
  occasion: object
}

const answers = new Map<string, Ahead>()
let current: object | undefined

/**
 * Sends what a screen is going to ask while its code is still on its way. For whoever calls this, operations end as if all
 * had been told: the answer, good or bad, is for the screen, which asks the same. To be forgotten when the screen has closed.
 */
export function askAhead(ask: () => unknown): () => void {
  const occasion = current = {}
  void (async () => ask())()
  current = undefined
  const forget = () => forgetAnswers((ahead) => ahead.occasion === occasion)
  setTimeout(forget, KEPT_FOR)
  return forget
}

export function isAskingAhead(): boolean {
  return current !== undefined
}

/** Something has changed on the server, or is about to. */
export function forgetAnswers(isOld: (ahead: Ahead) => boolean = () => true): void {
  for (const [question, ahead] of answers) if (isOld(ahead)) answers.delete(question)
}

/** Takes over the answer to the same question of the same session, once, and never one from before a change. */
export function sendOnce(address: string, request: WireRequest): Promise<WireAnswer | undefined> {
  const { method, data, headers, isChange } = request
  if (isChange) {
    if (current) throw new Error(`${address} is no question`)
    forgetAnswers()
    return send(address, request).finally(() => forgetAnswers())
  }
  const question = JSON.stringify([method, address, data, headers])
  const known = answers.get(question)
  answers.delete(question)
  if (!current) return known ? showWaiting(known.answer) : send(address, request)
  const answer = send(address, { ...request, isBehind: true })
  answers.set(question, { answer, occasion: current })
  // The network may be back by the time the screen asks.
  void answer.then((arrived) => arrived ?? forgetAnswers((ahead) => ahead.answer === answer))
  throw new RequestEnded()
}
