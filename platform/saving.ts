import { ref, type Ref } from 'vue'
import { useBackKey } from './navigation'

/** Long enough for a screen that was told to close to be gone. */
const CLOSING_MS = 500

/**
 * The lock of one form, from the tap on its button until the form has closed or the server has refused.
 *
 * `action` does all of it: send, wait for the message that tells of the success (`await showToast(…)`), close the
 * form. While it runs, further taps do nothing. When it throws, the lock opens at once. When it ends, the form gets
 * a moment to disappear; one that is still there after that stays open on purpose and can be saved again.
 *
 * The back key waits, too: should the server refuse, what was typed is still there.
 *
 * With `closes` false, or after an action that answers false, nothing is about to disappear: the next one may follow at once.
 */
export function useSaveLock(
  { closes = true } = {},
): { saving: Ref<boolean>, save: (action: () => Promise<void | boolean>) => Promise<void> } {
  const saving = ref(false)
  const isUnderWay = ref(false)
  useBackKey(() => isUnderWay.value, () => undefined)

  async function save(action: () => Promise<void | boolean>): Promise<void> {
    if (saving.value) return
    saving.value = true
    isUnderWay.value = true
    let isClosing = closes
    try {
      if (await action() === false) isClosing = false
    } catch (error) {
      saving.value = false
      throw error
    } finally {
      isUnderWay.value = false
    }
    setTimeout(() => {
      saving.value = false
    }, isClosing ? CLOSING_MS : 0)
  }

  return { saving, save }
}
