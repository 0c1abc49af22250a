// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { coverLastTap, watchTaps } from './lastTap'

afterEach(() => void vi.useRealTimers())

function tap(timeStamp: number, clientX = 100): void {
  const event = new PointerEvent('pointerdown', { clientX, clientY: 700 })
  Object.defineProperty(event, 'timeStamp', { value: timeStamp })
  window.dispatchEvent(event)
}

it('keeps hurried taps off also where a busy phone hears of them late', () => {
  vi.useFakeTimers()
  const isCovered = () => document.querySelector('.last-tap') !== null
  watchTaps()
  const start = performance.now()
  tap(start)
  coverLastTap()
  vi.advanceTimersByTime(700)
  expect(isCovered()).toBe(false)

  // Something else, tapped twice on purpose.
  tap(start + 300, 300)
  tap(start + 350, 300)
  expect(isCovered()).toBe(false)
  tap(start + 400)
  expect(isCovered()).toBe(true)
  vi.advanceTimersByTime(700)
  tap(start + 1400)
  expect(isCovered()).toBe(false)
})
