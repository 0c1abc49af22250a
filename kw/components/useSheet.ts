import { onScopeDispose, ref } from 'vue'
import { useConfirmation } from './useConfirmation'

/**
 * A sheet that stands in the template of its screen, and answers whoever has opened it. What is entered there stays while other
 * screens cover it. Closed without an answer, it gives none.
 */
export function useSheet<Answer>() {
  const isOpen = ref(false)
  let answer: ((given?: Answer) => void) | undefined
  const { leave, ...confirmation } = useConfirmation()

  onScopeDispose(close, true)

  function open(): Promise<Answer | undefined> {
    close()
    isOpen.value = true
    return new Promise((resolve) => { answer = resolve })
  }

  function close(given?: Answer): void {
    leave()
    isOpen.value = false
    answer?.(given)
    answer = undefined
  }

  return { isOpen, open, close, ...confirmation }
}
