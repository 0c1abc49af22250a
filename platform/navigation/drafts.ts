import { isRef, nextTick, onBeforeUnmount, onUnmounted, type Ref, watch } from 'vue'
import { keepLatest, keepScreen, screensKept } from './keptScreens'
import { useScreen } from './lifeCycle'
import { isOpen, keepEntries, screensBelow } from './pageStack'
import { current } from './screen'

const DRAFT_DELAY = 300

/** From the browser's back/forward cache it comes back as it is, with all that it needs. */
function leavePage({ persisted }: PageTransitionEvent): void {
  if (persisted) return
  keepEntries()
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
    if (!isOpen(screen)) return
    screen.drafts[name] = draft
    keepScreen(screen.key, screen)
  }
  watch(record, () => { timer ??= setTimeout(keep, DRAFT_DELAY) }, { deep: true })
  document.addEventListener('visibilitychange', keep)
  // The same function for all drafts, so that the browser calls it once.
  window.addEventListener('pagehide', leavePage)
  screen.keepers.add(keep)
  onBeforeUnmount(() => {
    touches.forEach((type) => document.removeEventListener(type, touch, { capture: true }))
    document.removeEventListener('visibilitychange', keep)
    screen.keepers.delete(keep)
    keep()
  })
  return draft !== undefined
}

/**
 * Gives the function that notes that what was entered in the screen is stored by now: a link may close it without a question, and
 * what lies below is no longer as it was.
 */
export function useSaved(): () => void {
  const screen = useScreen()
  return () => {
    screen.hasEntries = false
    screen.untouched.clear()
    if (isOpen(screen)) keepScreen(screen.key, screen)
    for (const lower of screensBelow(screen)) lower.isOutdated = true
  }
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
  keepEntries()
  await screensKept()
}
