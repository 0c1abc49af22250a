/** Two taps within this time are one hurried hand; later ones are meant. */
export const HURRY_MS = 300
/** What has opened between them takes longer to notice than what comes back. */
const NOTICING_MS = 500
/** The second tap of a hurried thumb lands this near to the first one. */
const NEAR = 24

/** The latest tap that counted: where, when, and what it has met. */
const last = { x: 0, y: 0, at: -Infinity, control: null as Element | null, layer: null as Element | null }
/** When something has opened, closed or woken up. */
let changedAt = -Infinity
let openedAt = -Infinity
/** The latest tap that was lost. */
let lostAt = -Infinity

/**
 * A further tap where the finger has just been may be meant for what lay there before. It is lost where it `decides` something
 * that has just come, and where something else of the same screen has taken the place of what was tapped. All others count.
 * `isElsewhere`: it has met another screen, or what lies over it.
 */
export function watchTaps(decides: (target: Element, isElsewhere: boolean) => boolean): void {
  function isMistaken({ target, clientX, clientY, timeStamp, detail: count }: MouseEvent): boolean {
    // A key has no place.
    if (count === 0 || !(target instanceof Element)) return false
    if (Math.max(Math.abs(clientX - last.x), Math.abs(clientY - last.y)) >= NEAR) return false
    const isElsewhere = layerOf(target) !== last.layer
    // A busy phone hears late of a tap.
    const isUnseen = last.at <= changedAt && timeStamp < changedAt + HURRY_MS
    // Whoever taps on without a pause has not looked at all.
    const isNew = last.at <= openedAt && timeStamp < Math.max(last.at + NOTICING_MS, lostAt + HURRY_MS)
    if ((isUnseen || isNew) && decides(target, isElsewhere)) return true
    return !isElsewhere && last.control !== null && timeStamp < last.at + HURRY_MS
      && controlAt(document.elementFromPoint(last.x, last.y)) !== last.control
  }

  // It takes no focus either, and with it the keyboard.
  window.addEventListener('mousedown', (event) => { if (isMistaken(event)) event.preventDefault() }, { capture: true })
  window.addEventListener('click', (event) => {
    const { target, clientX: x, clientY: y, detail: count } = event
    if (isMistaken(event)) {
      event.preventDefault()
      event.stopImmediatePropagation()
      lostAt = performance.now()
    } else if (count > 0) {
      Object.assign(last, { x, y, at: performance.now(), control: controlAt(target), layer: layerOf(target) })
    }
  }, { capture: true })
}

/** Something has opened, closed or woken up, perhaps under the finger. Nobody sees it before it is drawn. */
export function noteChange(hasOpened = false): void {
  if (hasOpened) openedAt = performance.now()
  changedAt = Infinity
  requestAnimationFrame(() => { changedAt = performance.now() })
}

/** What happens now may well be what somebody has just tapped for. */
export function hasJustTapped(): boolean {
  return performance.now() - last.at < HURRY_MS
}

function controlAt(target: EventTarget | null): Element | null {
  if (!(target instanceof Element)) return null
  return target.closest('label') ?? target.closest('button, a, input, textarea')
}

/** A screen, or what lies over it. */
function layerOf(target: EventTarget | null): Element | null {
  return target instanceof Element ? target.closest('.screen, [role=dialog]') : null
}
