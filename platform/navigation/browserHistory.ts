import { nextTick } from 'vue'

/** What the browser shall know of one screen, so that its back key and a reload do what people expect. */
export interface HistoryEntry {
  key: string
  address: string
  /** What travels beside the address. */
  values: Record<string, unknown>
  /** The screen below has asked for something, and nothing else is done here. */
  isPicker?: boolean
  /** The keys of the screens below it, also of those that lie too deep for the browser. */
  below: string[]
  /** Whose screens these are; nobody's before a sign-in. */
  owner: string
  /** The keys of the screens that wait for somebody to sign in again, by their owner. */
  waiting: Record<string, string[]>
}

/** As the browser holds it, its address apart. */
interface Entry extends Omit<HistoryEntry, 'address'> {
  position: number
}

/** From one screen to another. */
interface Passage {
  from: string
  to: string
  entry: Entry
}

/** Under this name each tab keeps the latest passage: a reload may catch the browser on its way. */
const PASSAGE = 'passage'

interface Configuration {
  /** The history as it should be, from the client's first entry to the one on show. */
  wanted: () => HistoryEntry[]
  /** The person, or a host, has gone to another entry; it has no key when its address was set by hand. */
  onTravel: (key: string | undefined, isBack: boolean) => void
}

/** A busy phone takes its time; where an entry is gone, the browser never gets there. */
const TRAVEL_LIMIT = 5000
const LINK_LIMIT = 1000

let configuration: Configuration
/** The entries that the browser holds, as far as the client has made them, and where among them it stands. */
let keys: (string | undefined)[] = []
let position = 0
/** Where the client itself has sent the browser, until it gets there. */
let destination: number | undefined
let arrived: (() => void) | undefined
let latestKey = ''
/** What the browser is loading anew: there it arrives, wherever somebody goes meanwhile. */
let loading: string | undefined
let steps: Promise<void> = Promise.resolve()

/** After a reload, all screens that the entry on show knows of. */
export async function keysInHistory(): Promise<string[]> {
  await finishPassage()
  const entry = readEntry()
  return entry ? [...entry.below, keyOfScreen(entry), ...Object.values(entry.waiting).flat()] : []
}

/** After a reload, tells what the entry on show knows of its screen, and how many entries lie below it. */
export function startHistory(given: Configuration): Omit<Entry, 'key'> & { key?: string } {
  configuration = given
  const entry = readEntry()
  position = entry?.position ?? 0
  window.addEventListener('popstate', travelled)
  if (!entry) {
    tellPagesApart()
    return { values: {}, below: [], owner: '', waiting: {}, position }
  }
  const key = keyOfScreen(entry)
  keys = [...entry.below, ...key === entry.key ? [] : [key], entry.key].slice(-position - 1)
  return { ...entry, key }
}

/**
 * Between two pages of one tab that have the same address, WebKit takes the way back for a link, and forgets all that it knows of the
 * entries. An empty query tells the new one apart.
 */
function tellPagesApart(): void {
  const [address, hash = ''] = window.location.href.split(/(?=#)/)
  if (latestPassage()?.from.split('#')[0] !== address) return
  window.history.replaceState(null, '', `${address}${address.includes('?') ? '&' : '?'}${hash}`)
}

function latestPassage(): Passage | undefined {
  try {
    return JSON.parse(sessionStorage.getItem(PASSAGE)!) ?? undefined
  } catch {
    return undefined
  }
}

/**
 * Brings the browser's history in line with the screens. They change at once; the browser travels in its own time, so
 * it follows step by step, each one chosen by how both stand by then.
 */
export function followScreens(): void {
  notePassage()
  // A browser that is told too much in a short time refuses more for a while: the next change makes up for it.
  steps = steps.then(catchUp).catch(() => undefined)
}

/**
 * As soon as the browser has got to the screen on show. Without a network it would show a page of its own, and forget what it knows
 * of the entry: then nothing happens.
 */
export async function loadAnew(isWanted = () => true): Promise<void> {
  const { ok, status } = await fetch(window.location.href, { cache: 'no-store' })
  if (!ok) throw new Error(`The client cannot load anew: ${status}`)
  await steps
  // Somebody may have gone back, and be at work there.
  if (!isWanted()) return
  loading = window.location.href
  window.location.reload()
}

function notePassage(): void {
  const entries = configuration.wanted()
  const { address: to, ...entry } = entries.at(-1)!
  if (entry.key === latestKey) return
  latestKey = entry.key
  const passage: Passage = { from: loading ?? window.location.href, to, entry: { ...entry, values: {}, position: entries.length - 1 } }
  try {
    sessionStorage.setItem(PASSAGE, JSON.stringify(passage))
  } catch {
    // Only a reload at this very moment would miss it.
  }
}

/**
 * Reloaded on its way, the browser shows the address that it was leaving. Some have gone on, and forgotten all else; others
 * still stand there, and are sent on their way again.
 */
async function finishPassage(): Promise<void> {
  const [arrival] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  const passage = latestPassage()
  if (arrival?.type !== 'reload' || passage?.from !== window.location.href) return
  const { to, entry } = passage
  if (readEntry()?.key === entry.key) return
  const steps = entry.position - (readEntry()?.position ?? entry.position)
  if (steps > 0) return
  if (steps < 0) await goBy(steps)
  if (readEntry()?.key !== entry.key) window.history.replaceState(entry, '', to)
}

function goBy(steps: number): Promise<unknown> {
  return new Promise((resolve) => {
    window.addEventListener('popstate', resolve, { once: true })
    setTimeout(resolve, TRAVEL_LIMIT)
    window.history.go(steps)
  })
}

async function catchUp(): Promise<void> {
  // Sheets that were told to close are gone by then.
  await nextTick()
  for (;;) {
    const entries = configuration.wanted()
    const difference = entries.findIndex(({ key }, place) => keys[place] !== key)
    const place = difference < 0 ? entries.length - 1 : difference
    const start = difference < 0 || position >= place ? place : place - 1
    if (position !== start) {
      if (!await travelTo(start)) return
    } else if (difference >= 0) {
      write(entries[place]!, place)
    } else {
      return
    }
  }
}

function write({ address, ...entry }: HistoryEntry, place: number): void {
  const method = place > position ? 'pushState' : 'replaceState'
  try {
    window.history[method]({ position: place, ...entry }, '', address)
  } catch {
    // The browser refuses very large entries: the screen works on, only a reload will not find its lists again.
    window.history[method]({ position: place, ...entry, values: {} }, '', address)
  }
  if (place > position) keys.length = place
  keys[place] = entry.key
  position = place
}

/** False when the browser did not get there. */
async function travelTo(place: number): Promise<boolean> {
  await new Promise<void>((resolve) => {
    arrived = resolve
    destination = place
    setTimeout(resolve, TRAVEL_LIMIT)
    window.history.go(place - position)
  })
  arrived = undefined
  return position === place
}

function travelled(): void {
  const entry = readEntry()
  const isBack = entry !== undefined && entry.position < position
  position = entry?.position ?? position + 1
  if (!entry) keys.length = position
  const isOwn = entry !== undefined && (arrived !== undefined || position === destination)
  // A link cuts off all that lies ahead. On its way back, the browser still arrives, and loses its way when it is sent again.
  if (entry || destination === undefined || destination >= position) {
    destination = undefined
    arrived?.()
  } else if (arrived) {
    // Some links cut off the way back as well.
    setTimeout(arrived, LINK_LIMIT)
  }
  // Somebody may have travelled at the same time, so it is not always where the client wanted to go.
  if (isOwn) followScreens()
  else configuration.onTravel(entry?.key, isBack)
}

/** An open sheet on the first screen has an entry of its own. */
function keyOfScreen({ key }: Entry): string {
  return key.replace(/\+$/, '')
}

function readEntry(): Entry | undefined {
  const entry = window.history.state
  return typeof entry?.position === 'number' && typeof entry.key === 'string' ? entry : undefined
}
