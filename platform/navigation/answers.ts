import { onBeforeUnmount } from 'vue'
import { useClose, useScreen } from './lifeCycle'
import { type AwaitedAnswer, openScreen } from './pageStack'
import { copyOf, type QueryInput } from './query'

/** What screens tell each other, by event name. Each area adds its own names where the answer is defined. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Answers {}

type Name = keyof Answers & string
type Payload<N extends Name> = Answers[N] extends unknown[] ? Answers[N] : never

type Listener = (...payload: never[]) => void

const listeners = new Map<string, Set<Listener>>()

/** Opens a screen and waits for its answer; `undefined` when it closes without one. */
export function openPicker<N extends Name>(name: N, path: string, query: QueryInput = {}): Promise<Payload<N>[0] | undefined> {
  return new Promise((resolve) => {
    openScreen(path, query, { name, resolve: resolve as AwaitedAnswer['resolve'] })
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
    answer?.resolve(copyOf(payload))
    close()
  }
}

/** Tells every open screen that listens. */
export function announce<N extends Name>(name: N, ...payload: Payload<N>): void {
  for (const listener of [...listeners.get(name) ?? []]) listener(...copyOf<unknown[]>(payload) as never[])
}

/** Listens as long as the calling component lives. */
export function onAnnounced<N extends Name>(name: N, listener: (...payload: Payload<N>) => void): void {
  const group = listeners.get(name) ?? new Set<Listener>()
  const kept = listener as unknown as Listener
  listeners.set(name, group.add(kept))
  onBeforeUnmount(() => group.delete(kept))
}
