import { onScopeDispose, ref } from 'vue'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { RequestEnded } from '@/kw/api/requestEnded'

/**
 * For a sheet or a screen that somebody confirms: what he has scanned or asked for it counts, however fast he goes on. Nobody
 * else waits.
 */
export function useConfirmation() {
  const isCompleting = ref(false)
  const included = new Set<Promise<unknown>>()
  /** Ends what was asked last for a field. */
  const endings = new Map<string, () => void>()
  const outdated = new RequestEnded()
  /** Tells one opening from the next. */
  let turn = 0

  onScopeDispose(leave, true)

  function leave(): void {
    turn += 1
    included.clear()
    isCompleting.value = false
  }

  /** Waits for what somebody picks for it, or the server knows. Once it is left, nothing follows from that, also when it is open again. */
  async function whileOpen<T>(awaited: Promise<T>): Promise<T> {
    const asked = turn
    const value = await awaited
    if (asked !== turn) throw new RequestEnded()
    return value
  }

  /**
   * The same for a part of what is confirmed. The user hears when no answer comes. What is asked later for the same `field` takes the
   * place of the earlier question, of which nobody hears any more.
   */
  function include<T>(awaited: Promise<T>, field?: string): Promise<T> {
    const part = whileOpen(insistOnAnswer(field ? untilSettled(awaited, field) : awaited))
    const forget = () => included.delete(part)
    included.add(part)
    part.then(forget, forget)
    return part
  }

  function untilSettled<T>(awaited: Promise<T>, field: string): Promise<T> {
    settle(field)
    return new Promise((resolve, reject) => {
      endings.set(field, () => reject(outdated))
      awaited.then(resolve, reject)
    })
  }

  /** Somebody has chosen it himself: what is still asked for the field comes too late. */
  function settle(field: string): void {
    endings.get(field)?.()
  }

  /** Comes first when somebody confirms. Where a part has come to nothing, he stays, and has been told why. */
  async function complete(): Promise<void> {
    const asked = turn
    isCompleting.value = included.size > 0
    try {
      while (included.size > 0) await Promise.all(included).catch(unlessOutdated)
    } finally {
      if (asked === turn) isCompleting.value = false
    }
  }

  function unlessOutdated(error: unknown): void {
    if (error !== outdated) throw error
  }

  return { whileOpen, include, settle, complete, isCompleting, leave }
}
