import { computed, shallowReactive } from 'vue'
import { useBackKey } from './navigation'

/**
 * The lock of one form, from the tap on its button until the work has ended, well or badly: send, wait for the message that tells
 * of the success, close the form. Meanwhile further taps do nothing, and the back key waits: should the server refuse, what was
 * typed is still there. A list locks each `record` by itself: the others look awake, so taps on them count.
 */
export function useSaveLock() {
  const locked = shallowReactive(new Set<unknown>())
  const saving = computed(() => locked.size > 0)
  useBackKey(() => saving.value, () => undefined)

  async function lockWhile(work: () => Promise<unknown>, record?: unknown): Promise<void> {
    if (locked.has(record)) return
    locked.add(record)
    try {
      await work()
    } catch (error) {
      locked.delete(record)
      throw error
    }
    // A form that was told to close is gone by then.
    setTimeout(() => locked.delete(record))
  }

  return { saving, lockWhile }
}
