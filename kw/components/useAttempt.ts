import { ref } from 'vue'

/** For what a screen cannot do without: tells whether it has failed, so that the screen can offer `TryAgain`. */
export function useAttempt(action: () => Promise<unknown>) {
  const hasFailed = ref(false)

  async function attempt(): Promise<void> {
    hasFailed.value = false
    try {
      await action()
    } catch (error) {
      hasFailed.value = true
      throw error
    }
  }

  return { hasFailed, attempt }
}
