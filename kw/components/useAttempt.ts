import { ref, shallowRef } from 'vue'
import { refusalIn } from '@/kw/api/requestEnded'

/**
 * For what a screen cannot do without: tells whether it has failed, and why the server refuses, so that the screen can
 * show `TryAgain`. Only the latest attempt counts: stale answers are dropped.
 */
export function useAttempt<Answer>(action: () => Promise<Answer>) {
  const answer = shallowRef<Answer>()
  const hasFailed = ref(false)
  const refusal = ref<string>()
  let latest = 0

  async function attempt(): Promise<void> {
    const current = latest += 1
    hasFailed.value = false
    try {
      const arrived = await action()
      if (current === latest) answer.value = arrived
    } catch (error) {
      if (current === latest) {
        hasFailed.value = true
        refusal.value = refusalIn(error)
      }
      throw error
    }
  }

  return { answer, hasFailed, refusal, attempt }
}
