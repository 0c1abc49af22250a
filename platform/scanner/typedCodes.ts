import { onBeforeUnmount, type Ref } from 'vue'
import { showToast } from '@/platform/feedback'
import { useUncovered } from '@/platform/navigation'
import { translate } from '@/platform/translate'

/**
 * Scanners that are built into a phone, or paired with it, type what they read, wherever the focus is. Nothing but the speed of the
 * characters tells them from fingers. Most end with Enter or Tab, which may come later and then does nothing else.
 */

/** Other keys come around a code and within it, and count for nothing. */
const ENDS = ['Enter', 'Tab', 'Backspace', 'Delete']
/** Shelves may be called A1: fewer characters are a code where they could be nothing else. */
const SHORTEST = 4
/** Fingers take longer for a key, on average … */
const KEY_MS = 35
/** … but may be as fast for a few keys; then at least one of them takes longer than this. */
const FEW = 7
const EACH_KEY_MS = 27
/** After it, nothing more belongs to what was typed … */
const PAUSE_MS = 100
/** … but the key that ends a code. */
const END_MS = 300

interface Taker {
  take: (code: string) => void
  /** Whether a code comes here when it was typed elsewhere. */
  isOffered: () => boolean
  /** A box for one code after the other. Other text fields keep what is typed there. */
  field?: Ref<HTMLElement | null>
}

/** Where keys arrive, and what stood there. */
interface Place {
  field: HTMLInputElement
  before: { text: string, start: number | null, end: number | null }
  isFigure: boolean
  /** Some of what was typed there was taken for a figure. */
  wasTold: boolean
}

/** What was typed without a pause. Its times are those of the keys, which reach a busy page much later. */
interface Run extends Place {
  text: string
  begun: number
  latest: number
  longestGap: number
  /** The code that it was taken for. */
  code?: string
  hasEnded: boolean
}

const takers: Taker[] = []
let run: Run | undefined
/** A figure that may still turn out to be a code. */
let held: { tell: () => void, forget: () => void } | undefined
let timer: ReturnType<typeof setTimeout> | undefined

export function watchTypedCodes(): void {
  window.addEventListener('keydown', press, { capture: true })
  window.addEventListener('keyup', release, { capture: true })
  // A button that is tapped next works with the figure that was typed.
  window.addEventListener('pointerdown', leave, { capture: true })
  window.addEventListener('blur', leave, { capture: true })
}

/** For the setup of a component. Codes reach it while nothing lies over its screen, unless `isOffered` says something else. */
export function hearTypedCodes(take: Taker['take'], { isOffered = useUncovered(), field }: Partial<Taker> = {}): void {
  const taker = { take, isOffered, field }
  takers.push(taker)
  onBeforeUnmount(() => takers.splice(takers.indexOf(taker), 1))
}

/** For fields of figures: calls `tell` once it is clear that fingers have typed, and `forget` when it was a scanner. */
export function onceTyped(tell: () => void, forget: () => void): void {
  held = { tell, forget }
  if (run) run.isFigure = true
  if (!run || !timer) tellFigure()
}

/** Resolves once it is clear of all keys whether they make up a code, and figures have been told. */
export async function typingEnded(): Promise<void> {
  while (timer) await new Promise((resolve) => { setTimeout(resolve, PAUSE_MS) })
}

/** Characters that came that fast are a code that has yet to end: no finger types so, and taps at once. */
function leave(): void {
  if (!run || !timer || run.text.length < SHORTEST || !isFast(run)) tellFigure()
}

function tellFigure(): void {
  const figure = held
  held = undefined
  if (figure && run) run.wasTold = true
  figure?.tell()
}

function press(event: KeyboardEvent): void {
  const { key, timeStamp } = event
  if (isCharacter(event)) return add(event)
  if (!ENDS.includes(key)) return
  if (run && timeStamp - run.latest < END_MS && isCode(run, timeStamp)) finish(run, event)
  else endRun()
}

function add(event: KeyboardEvent): void {
  const { key, target, timeStamp } = event
  if (run && (run.hasEnded || timeStamp - run.latest > PAUSE_MS)) endRun()
  run ??= { ...placeOf(event), text: '', begun: timeStamp, latest: timeStamp, longestGap: 0, hasEnded: false }
  if (target !== run.field) move(run, event)
  run.text += key
  run.longestGap = Math.max(run.longestGap, timeStamp - run.latest)
  run.latest = timeStamp
  // On buttons and lists, keys do something: a space presses, or scrolls.
  if (run.text.length > 1 && isFast(run) && !isEditable(target)) event.preventDefault()
  clearTimeout(timer)
  timer = setTimeout(pause, PAUSE_MS)
}

/** Some browsers press a button only now. */
function release(event: KeyboardEvent): void {
  if (event.key === ' ' && run && run.text.length > 1 && isFast(run) && !isEditable(event.target)) event.preventDefault()
}

function placeOf({ target }: KeyboardEvent): Place {
  const field = target as HTMLInputElement
  const { value: text, selectionStart: start, selectionEnd: end } = field
  return { field, before: { text, start, end }, isFigure: false, wasTold: false }
}

/** What an earlier scan has found takes the focus while the next code is still being typed. */
function move(typed: Run, event: KeyboardEvent): void {
  if (typed.isFigure) restore(typed)
  Object.assign(typed, placeOf(event))
}

function endRun(): void {
  stopTimer()
  tellFigure()
  run = undefined
}

function stopTimer(): void {
  clearTimeout(timer)
  timer = undefined
}

function pause(): void {
  timer = undefined
  if (run && isCode(run)) take(run)
  else tellFigure()
}

/** A key that is held down repeats as fast as a scanner types. Input methods name no character, and what fills in a field no key. */
function isCharacter({ key, repeat, ctrlKey, metaKey, isComposing }: Partial<KeyboardEvent>): boolean {
  return key?.length === 1 && !repeat && !ctrlKey && !metaKey && !isComposing
}

function isFast({ text, begun, latest }: Run): boolean {
  return text.length === 1 || (latest - begun) / (text.length - 1) < KEY_MS
}

function isCode(typed: Run, end = Infinity): boolean {
  const { text, code, begun, longestGap } = typed
  if (code === text) return true
  // An end at the same speed is one more key, and no finger's.
  const hasEnded = (end - begun) / text.length < KEY_MS
  if (text.length < (hasEnded || hasLetters(text) && !mayBeTyped(typed) ? 2 : SHORTEST)) return false
  return hasEnded || (mayBeTyped(typed) ? longestGap < EACH_KEY_MS : isFast(typed))
}

/** Nobody types where nothing can stand, nor letters into a figure. */
function mayBeTyped({ text, field, isFigure }: Run): boolean {
  return text.length <= FEW && isEditable(field) && !(isFigure && hasLetters(text))
}

function hasLetters(text: string): boolean {
  return /[^\d.]/.test(text)
}

function isEditable(target: EventTarget | null): boolean {
  return target instanceof Element && target.matches(':read-write')
}

function finish(typed: Run, end: KeyboardEvent): void {
  stopTimer()
  take(typed)
  typed.hasEnded = true
  if (isText(typed)) keepText(typed.field, end)
  else hold(end)
}

function take(typed: Run): void {
  const { text, code, field, isFigure } = typed
  typed.code = text
  if (code === text) return
  if (isText(typed)) return replaceCode(field, text)
  if (isFigure) restore(typed)
  const taker = takers.findLast(({ isOffered }) => isOffered()) ?? ownTaker(field)
  if (taker) taker.take(text)
  else void showToast(translate('此处不能扫码'))
}

function isText({ field, isFigure }: Run): boolean {
  return isEditable(field) && !isFigure && !ownTaker(field)
}

/** Where somebody enters a code, as `data-code` says, there is one of them at a time. */
function replaceCode(field: HTMLInputElement, code: string): void {
  if (!field.closest('[data-code]')) return
  field.value = code
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

function ownTaker(field: HTMLElement): Taker | undefined {
  return takers.find((taker) => taker.field?.value === field)
}

function hold(end: KeyboardEvent): void {
  end.preventDefault()
  end.stopImmediatePropagation()
}

/** What lies over a screen asks for an answer: a scanner gives none, unless Enter only begins a new line. */
function keepText(field: HTMLElement, end: KeyboardEvent): void {
  if (end.key !== 'Enter' || !field.closest('[role=dialog]') || field.matches('textarea:not([enterkeyhint])')) return
  hold(end)
  field.blur()
}

function restore({ field, before, wasTold }: Run): void {
  field.value = before.text
  // Elsewhere, it would bring the focus back in some browsers.
  if (field === document.activeElement) field.setSelectionRange(before.start, before.end)
  held?.forget()
  held = undefined
  if (!wasTold) return
  field.dispatchEvent(new Event('input', { bubbles: true }))
  tellFigure()
}
