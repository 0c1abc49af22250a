/** How long somebody needs to see that something else lies under the finger now. */
export const NOTICING_MS = 500
/** The second tap of a hurried thumb lands this near to the first one. */
const SIZE = 48

const place = { x: 0, y: 0 }
let tappedAt = -Infinity
let covered = { x: 0, y: 0, until: -Infinity }
let cover: HTMLElement | undefined
let timer: ReturnType<typeof setTimeout> | undefined

export function watchTaps(): void {
  window.addEventListener('pointerdown', ({ clientX, clientY, timeStamp }) => {
    place.x = clientX
    place.y = clientY
    tappedAt = performance.now()
    // Whoever taps again and again has not noticed yet. A busy phone hears of it when the cover has gone already.
    const isThere = Math.max(Math.abs(clientX - covered.x), Math.abs(clientY - covered.y)) < SIZE / 2
    if (isThere && timeStamp < covered.until) coverLastTap()
  }, { capture: true, passive: true })
  window.addEventListener('click', coverWhatFollows, { capture: true })
}

/** What happens now may well be what somebody has just tapped for. */
export function hasJustTapped(): boolean {
  return performance.now() - tappedAt < NOTICING_MS
}

/** What was tapped may vanish or move, as a removed row does, and something else come to lie there. */
function coverWhatFollows({ target, detail: count }: MouseEvent): void {
  const tapped = controlAt(target)
  // A key has no place.
  if (!tapped || count === 0) return
  const { x, y } = place
  requestAnimationFrame(() => {
    // The next tap may have begun elsewhere.
    const isLast = x === place.x && y === place.y
    if (isLast && controlAt(document.elementFromPoint(x, y)) !== tapped) coverLastTap()
  })
}

function controlAt(target: EventTarget | null): Element | null {
  if (!(target instanceof Element)) return null
  return target.closest('label') ?? target.closest('button, a, input, textarea')
}

/**
 * Something has opened, closed or moved. A further tap where the finger has just been was meant for what is gone, so for
 * a moment it meets this cover.
 */
export function coverLastTap(): void {
  cover ??= createCover()
  Object.assign(cover.style, { left: `${place.x - SIZE / 2}px`, top: `${place.y - SIZE / 2}px` })
  document.body.append(cover)
  covered = { ...place, until: performance.now() + NOTICING_MS }
  clearTimeout(timer)
  timer = setTimeout(() => cover?.remove(), NOTICING_MS)
}

/** Whether a tap has met the cover: it was meant for nothing that is there now. */
export function isCovered({ target }: Event): boolean {
  return target === cover
}

function createCover(): HTMLElement {
  const element = document.createElement('div')
  element.className = 'last-tap'
  element.style.cssText = `position: fixed; z-index: 1000000; width: ${SIZE}px; height: ${SIZE}px`
  // What has just opened keeps the focus, and with it the keyboard.
  element.addEventListener('mousedown', (event) => event.preventDefault())
  return element
}
