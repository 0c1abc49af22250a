import { onBeforeUnmount } from 'vue'
import { useClose, useScreen } from './lifeCycle'
import { keepListening, markEdited, push, type ScreenAddress, screensInReach } from './pageStack'
import { copyOf, type QueryInput } from './query'
import { type AwaitedAnswer, current, type Screen } from './screen'

/** What screens tell each other, by event name. Each area adds its own names where the answer is defined. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Answers {}

type Name = keyof Answers & string
type Payload<N extends Name> = Answers[N] extends unknown[] ? Answers[N] : never

interface Subscription {
  screen: Screen
  hear: (...payload: never[]) => void
  passesOn: boolean
}

const subscriptions = new Map<string, Set<Subscription>>()

/**
 * Opens a screen and waits for its answer; `undefined` when it closes without one. A reload ends the question. Only a form
 * (`isForm`) stays with what is entered there: then its answer is announced.
 */
export function openPicker<N extends Name>(
  name: N, address: ScreenAddress, query: QueryInput = {}, { isForm = false } = {},
): Promise<Payload<N>[0] | undefined> {
  markEdited()
  return new Promise((resolve) => {
    push(address, query, { name, opener: current.screen, resolve: resolve as AwaitedAnswer['resolve'] }, !isForm)
  })
}

/**
 * Gives the function with which a screen answers the one that opened it, once, and closes. Somebody who has left it by
 * then stays where he is.
 */
export function useAnswer<N extends Name>(name: N): (payload: Payload<N>[0]) => void {
  const screen = useScreen()
  const close = useClose()
  return (payload) => {
    const { answer } = screen
    if (answer && answer.name !== name) throw new Error(`The opener waits for ${answer.name}, not for ${name}`)
    if (answer) answer.resolve(copyOf(payload))
    else announce(name, ...[payload] as Payload<N>)
    close()
  }
}

/**
 * Tells the uppermost screen that listens: another one further down is busy with something else. Nothing that is done in a
 * screen which a link has opened reaches those below it.
 */
export function announce<N extends Name>(name: N, ...payload: Payload<N>): void {
  const listening = [...subscriptions.get(name) ?? []]
  for (const place of screensInReach()) {
    const here = listening.filter(({ screen }) => screen === place)
    for (const { hear } of here) hear(...copyOf<unknown[]>(payload) as never[])
    if (here.some(({ passesOn }) => !passesOn)) return
  }
}

/**
 * Listens as long as the calling component lives. With `passesOn` the news travel on, to the screen for which this one
 * is at work.
 */
export function onAnnounced<N extends Name>(
  name: N, listener: (...payload: Payload<N>) => void, { passesOn = false } = {},
): void {
  const screen = useScreen()
  const group = subscriptions.get(name) ?? new Set<Subscription>()
  const subscription: Subscription = { screen, hear: listener as unknown as Subscription['hear'], passesOn }
  keepListening(screen)
  subscriptions.set(name, group.add(subscription))
  onBeforeUnmount(() => group.delete(subscription))
}
