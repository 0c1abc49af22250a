// @vitest-environment happy-dom
import { createApp } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useCountdown } from './useCountdown'

// The fake clock must be in place before `start` calls `setInterval`.
beforeEach(() => { vi.useFakeTimers() })
afterEach(() => { vi.useRealTimers() })

it('shows every second down to 0, is over one second later, and ends with its screen', () => {
  const over = vi.fn()
  let countdown!: ReturnType<typeof useCountdown>
  // `onUnmounted` needs a component being set up, so a bare one hosts the countdown.
  const app = createApp({
    setup() {
      countdown = useCountdown(10, over)
      return () => null
    },
  })
  app.mount(document.createElement('div'))

  countdown.start()
  vi.advanceTimersByTime(5000)
  expect(countdown.left.value).toBe(5)
  vi.advanceTimersByTime(5000)
  // Ten ticks have brought it to 0, but it still runs; the eleventh ends it and puts 10 back.
  expect([countdown.left.value, countdown.isRunning.value, over.mock.calls.length]).toEqual([0, true, 0])
  vi.advanceTimersByTime(1000)
  expect([countdown.left.value, countdown.isRunning.value, over.mock.calls.length]).toEqual([10, false, 1])

  countdown.start()
  app.unmount()
  // A timer that outlived the screen would call `over` a second time within this minute.
  vi.advanceTimersByTime(60_000)
  expect(over).toHaveBeenCalledOnce()
})
