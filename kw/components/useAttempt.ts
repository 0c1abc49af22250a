import { ref, shallowRef } from 'vue'
import { refusalIn } from '@/kw/api/requestEnded'

/**
 * For what a screen cannot do without: tells whether it has failed, and why the server refuses, so that the screen can
 * show `TryAgain`. Only the latest attempt counts: stale answers are dropped, and earlier attempts end together with it.
 */
export function useAttempt<Answer>(action: () => Promise<Answer>) {
  const answer = shallowRef<Answer>()
  const hasFailed = ref(false)
  const refusal = ref<string>()
  let count = 0
  let latest = Promise.resolve()

  function attempt(): Promise<void> {
    latest = ask(count += 1)
    return latest
  }

  async function ask(number: number): Promise<void> {
    hasFailed.value = false
    try {
      const arrived = await action()
      if (number === count) answer.value = arrived
    } catch (error) {
      if (number === count) {
        hasFailed.value = true
        refusal.value = refusalIn(error)
        throw error
      }
    }
    if (number < count) await latest
  }

  return { answer, hasFailed, refusal, attempt }
}
