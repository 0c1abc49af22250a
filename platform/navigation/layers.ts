import { watch } from 'vue'
import { hasJustTapped, HURRY_MS, noteChange, watchTaps } from './lastTap'
import { current } from './screen'

/** What lies over all screens gets the back key first. */
export interface Dialogs {
  top: () => unknown
  dismiss: () => boolean
}

let dialogs: Dialogs | undefined
/** What lay on top when a screen had closed by itself, and until when people may still mean the closed screen. */
let uncovered = { layer: undefined as unknown, until: 0 }

export function watchLayers(given?: Dialogs): void {
  dialogs = given
  window.addEventListener('keydown', pressEscape)
  watchTaps(decides)
  watch(() => dialogs?.top() ?? current.screen, () => noteChange(), { flush: 'sync' })
}

/** What the back key would close: a dialog, a sheet of the screen, or the screen itself. */
export function topLayer(): unknown {
  return dialogs?.top() ?? [...current.screen?.backTakers ?? []].at(-1) ?? current.screen
}

/** For what opens after a request: tells whether what was on top, a sheet or a screen, still is. */
export function rememberTop(): () => boolean {
  const top = topLayer()
  return () => topLayer() === top
}

export function wantsBackKey(): boolean {
  return topLayer() !== current.screen
}

/** On a keyboard it closes what lies over a screen, but not the screen. */
function pressEscape(event: KeyboardEvent): void {
  if (event.key === 'Escape' && !event.isComposing && takeBackKey()) event.preventDefault()
}

export function takeBackKey(): boolean {
  if (dialogs?.dismiss()) return true
  const taker = [...current.screen?.backTakers ?? []].at(-1)
  taker?.()
  return taker !== undefined
}

export function noteClosing(): void {
  if (!hasJustTapped()) uncovered = { layer: topLayer(), until: performance.now() + HURRY_MS }
}

/** Whoever goes back at this moment means the screen that has just closed by itself. */
export function hasJustClosed(): boolean {
  return uncovered.layer === topLayer() && performance.now() < uncovered.until
}

/**
 * Whether a tap there decides something, and does not only lead on or back. In the header that means to give up entries; elsewhere, to
 * answer a dialog, a sheet or the screen that has asked, to turn a switch, to send something (what does has `aria-busy`), or to change
 * lines that somebody has not seen yet (`data-changes-line`): on their own screen, steps count one after the other.
 */
function decides(target: Element, isElsewhere: boolean): boolean {
  if (target.closest('.screen > * > header')) return Boolean(current.screen?.hasEntries)
  if (wantsBackKey() || current.screen?.isPicker) return true
  // The caption of a switch turns it, too.
  const control = target.closest('label')?.control ?? target
  return control.closest('[role=switch], [aria-busy]') !== null
    || isElsewhere && target.closest('[data-changes-line] button') !== null
}
