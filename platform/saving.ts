import { ref } from 'vue'
import { useBackKey } from './navigation'

/**
 * The lock of one form, from the tap on its button until the work has ended, well or badly: send, wait for the message that tells
 * of the success, close the form. Meanwhile further taps do nothing, and the back key waits: should the server refuse, what was
 * typed is still there.
 */
export function useSaveLock() {
  const saving = ref(false)
  useBackKey(() => saving.value, () => undefined)

  async function lockWhile(work: () => Promise<unknown>): Promise<void> {
    if (saving.value) return
    saving.value = true
    try {
      await work()
    } catch (error) {
      saving.value = false
      throw error
    }
    // A form that was told to close is gone by then.
    setTimeout(() => { saving.value = false })
  }

  return { saving, lockWhile }
}
