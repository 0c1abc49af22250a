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

  /** The same for a part of what is confirmed. The user hears when no answer comes. */
  function include<T>(awaited: Promise<T>): Promise<T> {
    const part = whileOpen(insistOnAnswer(awaited))
    const forget = () => included.delete(part)
    included.add(part)
    part.then(forget, forget)
    return part
  }

  /** Comes first when somebody confirms. Where a part has come to nothing, he stays, and has been told why. */
  async function complete(): Promise<void> {
    const asked = turn
    isCompleting.value = included.size > 0
    try {
      while (included.size > 0) await Promise.all(included)
    } finally {
      if (asked === turn) isCompleting.value = false
    }
  }

  return { whileOpen, include, complete, isCompleting, leave }
}
