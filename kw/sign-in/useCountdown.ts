/*
 * Gives a component a countdown that can be started again, built on one interval. It must be
 * called during setup, so that unmounting clears the interval.
 */
import { onUnmounted, ref, type Ref } from 'vue'

/** Counts down to 0, one each second, and is over one second later. */
export function useCountdown(seconds: number, over?: () => void): { left: Ref<number>, isRunning: Ref<boolean>, start: () => void } {
  const left = ref(seconds)
  const isRunning = ref(false)
  let timer: ReturnType<typeof setInterval> | undefined

  function start(): void {
    // Without this, a second start would leave two intervals lowering the same number.
    stop()
    isRunning.value = true
    timer = setInterval(() => {
      if (left.value > 0) {
        left.value -= 1
        return
      }
      // Resets first, so `over` may call `start` again.
      stop()
      over?.()
    }, 1000)
  }

  function stop(): void {
    clearInterval(timer)
    left.value = seconds
    isRunning.value = false
  }

  onUnmounted(() => clearInterval(timer))
  return { left, isRunning, start }
}
