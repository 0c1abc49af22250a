import { onScopeDispose, shallowRef } from 'vue'

const LONG_PRESS = 500
/** A finger never rests quite still. */
const TREMBLE = 8

/** The list with one entry taken out and put in at another place. */
export function moved<T>(list: T[], from: number, to: number): T[] {
  const sorted = list.filter((_, place) => place !== from)
  sorted.splice(to, 0, list[from]!)
  return sorted
}

/**
 * Sorts tiles that stand in one row: a long press lifts a tile, it follows the finger sideways and takes the place of
 * the tile over which it is let go. Bind `listeners` to the row; its tiles are its children with `data-place`.
 */
export function useSorting({ isOn, move }: { isOn: () => boolean, move: (from: number, to: number) => void }) {
  const lifted = shallowRef<{ place: number, shift: number }>()
  let press: { x: number, y: number, tile: HTMLElement, row: HTMLElement, timer: number } | undefined
  let hasSorted = false

  function begin(event: PointerEvent): void {
    hasSorted = false
    const tile = (event.target as HTMLElement).closest<HTMLElement>('[data-place]')
    if (!isOn() || !tile || !event.isPrimary) return
    const timer = window.setTimeout(() => {
      hasSorted = true
      lifted.value = { place: Number(tile.dataset.place), shift: 0 }
    }, LONG_PRESS)
    press = { x: event.clientX, y: event.clientY, tile, row: event.currentTarget as HTMLElement, timer }
    window.addEventListener('pointermove', follow)
    window.addEventListener('pointerup', drop)
    window.addEventListener('pointercancel', end)
  }

  function follow({ clientX, clientY }: PointerEvent): void {
    if (!press) return
    if (lifted.value) lifted.value = { ...lifted.value, shift: clientX - press.x }
    else if (Math.hypot(clientX - press.x, clientY - press.y) > TREMBLE) end()
  }

  function drop({ clientX }: PointerEvent): void {
    const from = lifted.value?.place
    const places = [...press?.row.querySelectorAll<HTMLElement>('[data-place]') ?? []]
    end()
    if (from === undefined) return
    const to = places.findIndex((tile) => {
      // The lifted tile has left its place, which still counts as its own.
      const left = tile.offsetLeft + tile.offsetParent!.getBoundingClientRect().left
      return left < clientX && clientX < left + tile.offsetWidth
    })
    if (to >= 0 && to !== from) move(from, to)
  }

  function end(): void {
    window.clearTimeout(press?.timer)
    press = undefined
    lifted.value = undefined
    window.removeEventListener('pointermove', follow)
    window.removeEventListener('pointerup', drop)
    window.removeEventListener('pointercancel', end)
  }

  onScopeDispose(end)

  return {
    lifted,
    listeners: {
      pointerdown: begin,
      /** The screen must not scroll along, nor the phone offer to save the picture. */
      touchmove: (event: TouchEvent) => { if (lifted.value) event.preventDefault() },
      contextmenu: (event: Event) => { if (isOn()) event.preventDefault() },
    },
    /** The tap that ends a long press is no tap on the tile. */
    isTap: () => !hasSorted,
  }
}
