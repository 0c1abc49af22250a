import { type Component, markRaw, shallowReactive, watch } from 'vue'
import { current } from '@/platform/navigation/screen'

interface Overlay {
  key: symbol
  component: Component
  props: object
  close: (result?: unknown) => void
}

export const overlays = shallowReactive<Overlay[]>([])

// They belong to the screen below them.
watch(() => current.screen, () => [...overlays].forEach(({ close }) => close()))

/**
 * Draws a component over all screens until it emits `close` with its result, or until the back key closes it
 * without one. Dialogs lie above overlays.
 */
export function showOverlay<T>(component: Component, props: object = {}): Promise<T | undefined> {
  return new Promise((resolve) => {
    const overlay: Overlay = {
      key: Symbol('overlay'),
      component: markRaw(component),
      props,
      close(result) {
        const place = overlays.indexOf(overlay)
        if (place >= 0) overlays.splice(place, 1)
        resolve(result as T | undefined)
      },
    }
    overlays.push(overlay)
  })
}

export function dismissTopOverlay(): boolean {
  const overlay = overlays.at(-1)
  overlay?.close()
  return overlay !== undefined
}
