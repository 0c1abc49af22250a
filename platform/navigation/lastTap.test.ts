// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { noteChange, watchTaps } from './lastTap'

// One clock for all: what is tapped last concerns the next test.
vi.useFakeTimers()
const heard = vi.fn()
watchTaps((target) => target.id === 'save')
// The listener of `watchTaps` captures on the window and stops a lost tap there, so this one hears
// only those that count.
document.addEventListener('click', heard)

beforeEach(() => {
  // The module keeps its last tap, change and loss from test to test; a second outlasts every wait
  // counted from them.
  vi.advanceTimersByTime(1000)
  document.body.innerHTML = '<div class="screen"><button id="next"></button><button id="save"></button></div>'
})

/** Whether it counts. A busy phone hears `late` of it. */
function tap(id: string, { clientX = 100, late = 0 } = {}): boolean {
  const button = document.getElementById(id)!
  document.elementFromPoint = () => button
  const event = new MouseEvent('click', { clientX, clientY: 700, detail: 1, bubbles: true, cancelable: true })
  Object.defineProperty(event, 'timeStamp', { value: performance.now() - late })
  heard.mockClear()
  button.dispatchEvent(event)
  return heard.mock.calls.length > 0
}

it('lets a hurried tap decide nothing that has just come, however late it is heard, and counts the next one', () => {
  expect(tap('next')).toBe(true)
  vi.advanceTimersByTime(5000)
  noteChange()
  expect(tap('save')).toBe(false)
  // The 300 ms run from the first frame after the change, some 16 ms later: 250 ms is too early,
  // 350 ms is enough.
  vi.advanceTimersByTime(250)
  expect(tap('save')).toBe(false)
  vi.advanceTimersByTime(100)
  expect(tap('save')).toBe(true)

  vi.advanceTimersByTime(1000)
  noteChange()
  vi.advanceTimersByTime(350)
  // Heard 350 ms after the change but made at 250: the event's own time decides.
  expect(tap('save', { late: 100 })).toBe(false)
  expect(tap('save')).toBe(true)
  vi.advanceTimersByTime(100)
  expect(tap('save')).toBe(true)
})

it('counts nothing in what a tap has opened until somebody has paused', () => {
  expect(tap('next')).toBe(true)
  noteChange(true)
  // Each lost tap starts another 300 ms: those at 400, 650 and 900 ms come before 500, 700 and
  // 950, the one at 1250 after 1200.
  for (const pause of [400, 250, 250]) {
    vi.advanceTimersByTime(pause)
    expect(tap('save')).toBe(false)
  }
  vi.advanceTimersByTime(350)
  expect(tap('save')).toBe(true)
})
