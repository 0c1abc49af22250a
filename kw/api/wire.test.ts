/*
 * Runs `exchange` on fake timers against a `fetch` whose requests end as a list of fates
 * prescribes. Each row of the table gives those fates, the text that should come out and the
 * second at which it should. The signals collected on the way tell how many requests went out and
 * whether each was aborted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { exchange, type WireRequest } from './wire'

vi.mock('@/platform/feedback', () => ({ loadingWhile: (_title: string, work: unknown) => work, showWaiting: (work: unknown) => work }))

/** What becomes of one request after how many seconds: a text begins to arrive, and takes its time, or the network fails. */
type Fate = [seconds: number, text?: string, arrival?: number]

const LOST: Fate = [1000]
const signals: AbortSignal[] = []

function expectRequests(...fates: Fate[]): void {
  vi.stubGlobal('fetch', vi.fn<typeof fetch>((_, init) => {
    signals.push(init!.signal!)
    // The signal is already pushed, so the first request reads index 0. A request beyond the list
    // is lost, and the count of signals then gives it away.
    const [seconds, text, arrival = 0] = fates[signals.length - 1] ?? LOST
    return new Promise((resolve, reject) => {
      setTimeout(() => text === undefined ? reject(new TypeError()) : resolve(slowResponse(text, arrival)), seconds * 1000)
      // Without this a lost request would end after 1000 seconds, not when `exchange` gives up at
      // 60.
      init!.signal!.addEventListener('abort', () => reject(new Error('aborted')))
    })
  }))
}

function slowResponse(text: string, seconds: number): Response {
  return { status: 500, text: () => new Promise((resolve) => { setTimeout(() => resolve(text), seconds * 1000) }) } as Response
}

beforeEach(() => {
  vi.useFakeTimers()
  signals.length = 0
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// With waits of 5, 10 and 20 seconds, questions go out at 0, 5, 15 and 35. In the dead spot the
// second fails at 6, the third starts at 15 and answers at 16.
test.each<[string, Pick<WireRequest, 'isChange'>, Fate[], text: string | undefined, seconds: number]>([
  ['a question that is answered, badly too, is asked once', {}, [[4, 'refused']], 'refused', 4],
  ['a long answer on a slow line, too', {}, [[4, 'long', 8]], 'long', 12],
  ['one that fails at once does so', {}, [[1]], undefined, 1],
  ['one whose answer is lost is asked again', {}, [LOST, [1, 'second']], 'second', 6],
  ['a late answer counts if it comes first', {}, [[7, 'first'], [3, 'second']], 'first', 7],
  ['the second counts when the first fails after all', {}, [[6], [3, 'second']], 'second', 8],
  ['the first counts when the second fails', {}, [[7, 'first'], [1]], 'first', 7],
  ['a dead spot that swallows several holds nobody up once it is over', {}, [LOST, [1], [1, 'third']], 'third', 16],
  ['nothing comes of those that are all lost', {}, [LOST, LOST, LOST, LOST], undefined, 60],
  ['a change is never sent again', { isChange: true }, [LOST], undefined, 60],
])('%s', async (_, traits, fates, text, seconds) => {
  expectRequests(...fates)
  const began = Date.now()
  // The clock is read as the answer settles, because running all timers moves it on to those left
  // over.
  const ended = exchange('/api/x', {}, traits).then((answer) => [answer?.text, Math.round((Date.now() - began) / 1000)])
  await vi.runAllTimersAsync()
  expect(await ended).toEqual([text, seconds])
  expect(signals.map(({ aborted }) => aborted), 'nothing goes on in vain').toEqual(fates.map(() => true))
})
