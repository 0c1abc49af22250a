import { inject, type InjectionKey, isRef, nextTick, onBeforeUnmount, onMounted, onUnmounted, type Ref, watch } from 'vue'
import { keepLatest, screensKept } from './keptScreens'
import { closeCovered, current, goBack, isLowest, keepDraft, noteClosing, noteSaved, setTitle, topLayer } from './pageStack'
import type { Query } from './query'
import type { Screen } from './screen'

export const screenKey: InjectionKey<Screen> = Symbol('screen')

export function useScreen(): Screen {
  const screen = inject(screenKey)
  if (!screen) throw new Error('Not inside a screen')
  return screen
}

export function useQuery(): Query {
  return useScreen().query
}

/** By which the screen is known, also when it is opened again. */
export function usePath(): string {
  return useScreen().route.path
}

/**
 * Each time the screen comes to the top, the first time included. `isOutdated` tells that something was stored meanwhile in a screen
 * above it.
 */
export function onShow(handler: (isOutdated: boolean) => void): void {
  const screen = useScreen()
  subscribe(screen.shown, handler)
  onMounted(() => {
    if (current.screen === screen) handler(false)
  })
}

/** Each time the phone, or a host app, brings the client back to the front while the screen is on top. */
export function onReturn(handler: () => void): void {
  const screen = useScreen()
  const look = () => {
    if (!document.hidden && current.screen === screen) handler()
  }
  onMounted(() => document.addEventListener('visibilitychange', look))
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', look))
}

/** Each time another screen covers this one. */
export function onHide(handler: () => void): void {
  subscribe(useScreen().hidden, handler)
}

/** When the screen closes, before the one below it shows; also when it was asleep by then. */
export function onUnload(handler: () => void): void {
  useScreen().unloaded.add(handler)
}

/**
 * Closes this screen when its work is done, also below another one. Somebody who has left it by then, or is about to, loses no
 * other one.
 */
export function useClose(leave: () => void = goBack): () => void {
  const screen = useScreen()
  return () => {
    if (current.screen !== screen) return closeCovered(screen)
    leave()
    noteClosing()
  }
}

/** For what goes on after a request: tells whether the screen that is on top now still is. */
export function rememberScreen(): () => boolean {
  const { screen } = current
  return () => current.screen === screen
}

/** Tells whether the screen is on top, with no sheet and no question over it. */
export function useUncovered(): () => boolean {
  const screen = useScreen()
  return () => topLayer() === screen
}

/** Tells, in the setup of a screen, whether it had been opened by now: its code may come later, or it lay asleep. */
export function rememberStack(): () => boolean {
  const { number = 0 } = current.screen ?? {}
  return () => useScreen().number <= number
}

/** Tells, in the setup of a screen, whether it was opened by itself, and not out of another one. */
export function isOpenedAlone(): boolean {
  return isLowest(useScreen())
}

/**
 * While `isOpen` holds, the back key closes this (a sheet, a drawer) and not the screen. What lies over all screens has
 * the key anyway.
 */
export function useBackKey(isOpen: () => boolean, close: () => void): void {
  const backTakers = inject(screenKey, undefined)?.backTakers
  if (!backTakers) return
  watch(isOpen, (open) => {
    if (open) backTakers.add(close)
    else backTakers.delete(close)
  }, { immediate: true })
  onBeforeUnmount(() => backTakers.delete(close))
}

const DRAFT_DELAY = 300

/** What keeps the draft of each living record at once. */
const keepers = new Set<() => void>()

/** One that may come back as it is has all that it needs. */
function leavePage({ persisted }: PageTransitionEvent): void {
  if (persisted) return
  keepers.forEach((keep) => keep())
  keepLatest()
}

/**
 * Keeps what is entered in `record`, chosen pictures included, until the screen closes: also while the browser drops the
 * page, as phones do for their camera. True when there was something, which now stands in the record: then nothing
 * needs to be fetched for it. Before a link closes the screen, the user is asked, should he have changed the record. What is no
 * entry (`isEntry`) he does not miss.
 */
export function useDraft(name: string, record: Ref<unknown> | object, { isEntry = true } = {}): boolean {
  const screen = useScreen()
  const draft = screen.drafts[name]
  if (draft && isRef(record)) record.value = JSON.parse(draft)
  else if (draft) Object.assign(record, JSON.parse(draft))

  const text = () => JSON.stringify(isRef(record) ? record.value : record)
  const { untouched } = screen
  const touch = () => {
    if (current.screen === screen && !untouched.has(name)) untouched.set(name, text())
  }
  const touches = ['click', 'keydown', 'input'] as const
  touches.forEach((type) => document.addEventListener(type, touch, { capture: true }))

  let timer: ReturnType<typeof setTimeout> | undefined
  const keep = () => {
    if (timer === undefined) return
    clearTimeout(timer)
    timer = undefined
    if ([...screen.draftConditions].some((isThere) => !isThere())) return
    const draft = text()
    if (isEntry && draft !== (untouched.get(name) ?? draft)) screen.hasEntries = true
    keepDraft(screen, name, draft)
  }
  watch(record, () => { timer ??= setTimeout(keep, DRAFT_DELAY) }, { deep: true })
  document.addEventListener('visibilitychange', keep)
  // However many records there are, it is told once.
  window.addEventListener('pagehide', leavePage)
  keepers.add(keep)
  onBeforeUnmount(() => {
    touches.forEach((type) => document.removeEventListener(type, touch, { capture: true }))
    document.removeEventListener('visibilitychange', keep)
    keepers.delete(keep)
    keep()
  })
  return draft !== undefined
}

/** Gives the function that notes that what was entered in the screen is stored by now: a link may close it without a question. */
export function useSaved(): () => void {
  const screen = useScreen()
  return () => noteSaved(screen)
}

/**
 * For forms that wait for a stored record: no draft of the screen is kept before it is there. A reload would bring back the
 * empty form, and the next save empty the record.
 */
export function keepDraftsOnce(isThere: () => boolean): void {
  const { draftConditions } = useScreen()
  draftConditions.add(isThere)
  // Later than the last look at what was entered.
  onUnmounted(() => draftConditions.delete(isThere))
}

/** For what must not be forgotten should the page go in the next moment: ends when all drafts are stored. */
export async function storeDrafts(): Promise<void> {
  // They hear of a change a little later.
  await nextTick()
  keepers.forEach((keep) => keep())
  await screensKept()
}

/** Gives the screen a title of its own, also while another screen covers it. */
export function useTitle(title: () => string): void {
  const screen = useScreen()
  watch(title, (text) => setTitle(text, screen), { immediate: true })
}

function subscribe<Handler>(group: Set<Handler>, handler: Handler): void {
  onMounted(() => group.add(handler))
  onBeforeUnmount(() => group.delete(handler))
}
