/*
 * Exercises `useConfirmation` with timed answers: `include` registers something asked for,
 * `complete` waits for it, and `settle` and `leave` cut that waiting short.
 */
import { expect, test } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { useConfirmation } from './useConfirmation'

const later = <T>(value: T, ms: number) => new Promise<T>((resolve) => { setTimeout(resolve, ms, value) })

test('what is confirmed has all that was asked for it, also what follows from that', async () => {
  const { include, complete, isCompleting } = useConfirmation()
  const come: string[] = []
  void include(later('location', 20)).then(async (first) => {
    come.push(first)
    // Asked only when the first answer arrives, while `complete` is already waiting, which must
    // then wait for this as well.
    come.push(await include(later('stock', 20)))
  })
  const isComplete = complete()
  expect(isCompleting.value).toBe(true)
  await isComplete
  expect([come, isCompleting.value]).toEqual([['location', 'stock'], false])
})

test('nothing is confirmed when a part has come to nothing, nor once it was left', async () => {
  const { include, complete, leave } = useConfirmation()
  // The `catch` handles only the promise that `include` returns; `complete` still rejects.
  include(Promise.reject(new RequestEnded())).catch(() => undefined)
  await expect(complete()).rejects.toBeInstanceOf(RequestEnded)
  // The failure was reported once and no longer blocks a new confirmation.
  await complete()

  include(later('location', 20)).catch(() => undefined)
  const isComplete = complete()
  leave()
  await expect(isComplete).rejects.toBeInstanceOf(RequestEnded)
})

test('what is asked, or chosen, later for the same field holds, in whichever order answers come, and nobody waits for the earlier one', async () => {
  const { include, settle, complete, isCompleting } = useConfirmation()
  const come: string[] = []
  const ask = (answer: Promise<string>) => include(answer, 'location').then((name) => come.push(name)).catch(() => undefined)
  void ask(later('first', 40))
  const isComplete = complete()
  // Replaces the pending answer under the same key, so `complete` ends after about 10 ms, not 40.
  void ask(later('second', 10))
  await isComplete
  expect([come, isCompleting.value]).toEqual([['second'], false])
  void ask(later('third', 20))
  settle('location')
  await complete()
  // Long enough for both dropped answers to arrive, which would show here if they still counted.
  await later('', 50)
  expect(come).toEqual(['second'])
})
