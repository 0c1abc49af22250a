import { onScopeDispose, ref } from 'vue'
import { RequestEnded } from '@/kw/api/requestEnded'

/**
 * A sheet that stands in the template of its screen, and answers whoever has opened it. What is entered there stays while other
 * screens cover it. Closed without an answer, it gives none.
 */
export function useSheet<Answer>() {
  const isOpen = ref(false)
  let answer: ((given?: Answer) => void) | undefined
  /** Tells one opening from the next. */
  let turn = 0

  onScopeDispose(close, true)

  function open(): Promise<Answer | undefined> {
    close()
    isOpen.value = true
    return new Promise((resolve) => { answer = resolve })
  }

  function close(given?: Answer): void {
    turn += 1
    isOpen.value = false
    answer?.(given)
    answer = undefined
  }

  /**
   * Waits for what somebody picks or scans for this sheet, or the server knows. Once it is closed, nothing follows from that, also
   * when it is open again for something else.
   */
  async function whileOpen<T>(awaited: Promise<T>): Promise<T> {
    const asked = turn
    const value = await awaited
    if (asked !== turn) throw new RequestEnded()
    return value
  }

  return { isOpen, open, close, whileOpen }
}
