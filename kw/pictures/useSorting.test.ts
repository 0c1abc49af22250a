// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { moved, useSorting } from './useSorting'

/**
 * The tiles cover 0 to 60, 70 to 130, 140 to 200 and 210 to 270, with gaps of 10 between them.
 */
const PLACE_WIDTH = 70
const TILE_WIDTH = 60

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Four tiles in a row, pressed for `held` milliseconds at the first and let go at `x`. */
function drag({ held, x, isOn = true }: { held: number, x: number, isOn?: boolean }): string {
  let order = ['a', 'b', 'c', 'd']
  const row = document.createElement('ul')
  row.append(...order.map((_, place) => {
    const tile = document.createElement('li')
    tile.dataset.place = String(place)
    // happy-dom computes no layout, so the measures that drop reads are set by hand.
    Object.defineProperties(tile, {
      offsetLeft: { value: place * PLACE_WIDTH }, offsetWidth: { value: TILE_WIDTH }, offsetParent: { value: row },
    })
    return tile
  }))
  const move = (from: number, to: number) => { order = moved(order, from, to) }
  // useSorting calls onScopeDispose, which needs an active scope.
  const { listeners } = effectScope().run(() => useSorting({ isOn: () => isOn, move }))!
  row.addEventListener('pointerdown', listeners.pointerdown)
  const event = (type: string, clientX: number) => new PointerEvent(type, { clientX, bubbles: true, isPrimary: true })
  row.firstElementChild!.dispatchEvent(event('pointerdown', 30))
  // After 600 ms the tile is lifted, as the limit is 500. After 200 ms it is not, and the move
  // that follows, far beyond the tremble, ends the press.
  vi.advanceTimersByTime(held)
  window.dispatchEvent(event('pointermove', x))
  window.dispatchEvent(event('pointerup', x))
  return order.join('')
}

// At 160 the finger is over the third tile: a is taken out and put in at place 2 of bcd, which
// gives bcad. 135 lies in the gap before that tile.
test.each([
  ['takes the place over which it is let go', { held: 600, x: 160 }, 'bcad'],
  ['stays when it is let go between two', { held: 600, x: 135 }, 'abcd'],
  ['stays when it is let go outside', { held: 600, x: 900 }, 'abcd'],
  ['stays without a long press', { held: 200, x: 160 }, 'abcd'],
  ['stays where pictures are not sorted', { held: 600, x: 160, isOn: false }, 'abcd'],
])('a picture %s', (_, gesture, order) => {
  expect(drag(gesture)).toBe(order)
})
