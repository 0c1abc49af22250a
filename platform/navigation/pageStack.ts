import { type Component, shallowReactive, watch } from 'vue'
import { followScreens, type HistoryEntry, keysInHistory, startHistory } from './browserHistory'
import { forgetScreens, keepScreen, type KeptScreen, newKey, recallScreens } from './keptScreens'
import { coverLastTap, watchTaps } from './lastTap'
import { formatAddress, parseAddress, Query, type QueryInput, splitQuery } from './query'

export interface Route {
  path: string
  title: string
  /** One of the screens between which the tab bar switches. */
  isTab?: boolean
  screen: () => Promise<{ default: Component }>
}

export interface Screen extends KeptScreen {
  key: string
  /** Its place among all screens in the order they were opened. */
  number: number
  route: Route
  query: Query
  title: string
  shown: Set<() => void>
  hidden: Set<() => void>
  unloaded: Set<() => void>
  /** Open sheets and questions of the screen that want the back key before the screen does. */
  backTakers: Set<() => void>
  /** Something was entered here, which only the living screen knows unless it keeps a draft. */
  isEdited: boolean
  /** Nothing but the record is left of it, until somebody comes back to it. */
  isAsleep: boolean
  /** Told when the screen closes, with the answer it gave to the screen that opened it. */
  answer?: AwaitedAnswer
}

export interface AwaitedAnswer {
  name: string
  resolve: (payload: unknown) => void
}

/** The paths of all screens. Each front end adds those of its route table, so that a misspelt one fails the type check. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Paths {}

export type Path = keyof Paths & string

/** A path, which may bring texts of its query along. */
export type ScreenAddress = Path | `${Path}?${string}`

interface Configuration {
  routes: Route[]
  /** Where back leads from a screen that has none below it. */
  firstScreen: () => ScreenAddress
  /** Every other address that comes from outside leads to the first screen. */
  mayBeLinked?: (address: string) => boolean
  /** What a screen gives to each one that it opens, beside the query. */
  handsOn?: (opener: Query) => QueryInput
  /** What lies over all screens gets the back key first. */
  dialogs?: { top: () => unknown, dismiss: () => boolean }
}

/** So many screens below the top live on in any case. */
const ALWAYS_ALIVE = 8

/** The browser keeps 50 entries, some of which may belong to other pages: it gets the upper part of a high stack. */
const MOST_ENTRIES = 30
const FEW_ENTRIES = 5
const USUAL_ENTRIES = 15

/** All living screens, in the order they were opened: those of the stack and the tabs that wait beside it. */
export const mountedScreens = shallowReactive<Screen[]>([])
export const current = shallowReactive<{ screen?: Screen }>({})

let stack: Screen[] = []
/** The lowest screen of the stack that the browser's history knows. */
let historyStart = 0
let configuration: Configuration
let count = 0

/** After a reload, the screens below come back as well, each when somebody goes back to it. */
export async function startNavigation(given: Configuration): Promise<void> {
  configuration = given
  const keys = keysInHistory()
  const known = keys.length > 0 ? await recallScreens(keys) : new Map<string, KeptScreen>()
  // Somebody may have gone back in the meantime.
  const { key, values, below, position } = startHistory({ wanted: wantedHistory, onTravel: travelled })
  const lower = below.map((key) => known.has(key) ? revive(key, known.get(key)!) : undefined)
  // Without the one just below, nobody knows where back leads.
  const kept = lower.slice(lower.lastIndexOf(undefined) + 1) as Screen[]
  if (below.length > 0 && kept.length === 0) kept.push({ ...createScreen(configuration.firstScreen()), isAsleep: true })
  historyStart = Math.max(kept.length - position, 0)
  const top = createScreen(key ? window.location.hash : linkedAddress(), values)
  setStack([...kept, key ? { ...top, key, drafts: known.get(key)?.drafts ?? {} } : top])
  watch(wantsBackKey, followScreens)
  window.addEventListener('keydown', pressEscape)
  watchTaps()
  watch(topLayer, coverLastTap, { flush: 'sync' })
}

/** Others may be at work for a screen in which something was entered, so it lives as before. */
function revive(key: string, { address, values, drafts }: KeptScreen): Screen {
  return { ...createScreen(address, values), key, drafts, isAsleep: Object.keys(drafts).length === 0 }
}

export function openScreen(address: ScreenAddress, query: QueryInput = {}): void {
  push(address, query)
}

/** Without a query, the address comes from outside and not from the screen on top. */
export function push(address: string, query?: QueryInput, answer?: AwaitedAnswer): void {
  const route = findRoute(address)
  if (route.isTab) showTab(route)
  else setStack([...stack, { ...createScreen(address, query && { ...handedOn(), ...query }), answer }])
}

export function redirectTo(address: ScreenAddress, query: QueryInput = {}): void {
  const route = findRoute(address)
  if (route.isTab) return showTab(route)
  const replaced = stack.at(-1)
  const answer = replaced?.answer
  // Its opener now waits for the new screen.
  if (replaced) replaced.answer = undefined
  setStack([...stack.slice(0, -1), { ...createScreen(address, { ...handedOn(), ...query }), answer }])
}

export function relaunch(address: ScreenAddress, query: QueryInput = {}): void {
  setStack([createScreen(address, query)], [])
}

export function switchTab(path: Path): void {
  showTab(findRoute(path))
}

function showTab(route: Route): void {
  setStack([mountedScreens.find((screen) => screen.route === route) ?? createScreen(route.path)])
}

export function goBack(steps = 1): void {
  if (steps < stack.length) setStack(stack.slice(0, -steps))
  else goToFirstScreen()
}

export function setTitle(title: string, screen = current.screen): void {
  if (!screen) return
  screen.title = title
  if (screen === current.screen) document.title = title
}

/** Nothing lies below it. */
export function isLowest(screen: Screen): boolean {
  return stack[0] === screen
}

export function queryOnTop(): Query | undefined {
  return current.screen?.query
}

/** Fetches a screen's code ahead, so that opening it shows no gap. */
export async function preloadScreen(address: ScreenAddress): Promise<void> {
  await findRoute(address).screen().catch(() => undefined)
}

function goToFirstScreen(): void {
  const address = configuration.firstScreen()
  const route = findRoute(address)
  if (route.isTab) showTab(route)
  else if (current.screen?.route !== route) relaunch(address)
}

function travelled(key: string | undefined, isBack: boolean): void {
  if (key === undefined) return push(linkedAddress())
  if (isBack && takeBackKey()) return followScreens()
  const place = stack.findIndex((screen) => screen.key === key)
  if (place >= 0) setStack(stack.slice(0, place + 1))
  else if (isBack) goToFirstScreen()
  // Forward lie only screens that have closed.
  else followScreens()
}

function linkedAddress(): string {
  const { hash } = window.location
  return configuration.mayBeLinked?.(hash) ?? true ? hash : configuration.firstScreen()
}

function wantedHistory(): HistoryEntry[] {
  const count = stack.length - historyStart
  // Browsers pass over entries that were made without a tap: new ones for what lies further down are made in good time.
  const isShort = count < 2 || count < FEW_ENTRIES && (navigator.userActivation?.isActive ?? true)
  if (count > MOST_ENTRIES || isShort) historyStart = Math.max(stack.length - USUAL_ENTRIES, 0)
  const keys = stack.map(({ key }) => key)
  const entries = stack.slice(historyStart).map(({ key, address, values }, place) => ({
    key, address, values, below: keys.slice(0, historyStart + place),
  }))
  const [first] = entries
  // On the first screen the back key would leave the client: a second entry of it catches the key for an open sheet.
  return entries.length === 1 && wantsBackKey() ? [first!, { ...first!, key: `${first!.key}+` }] : entries
}

/** What the back key would close: a dialog, a sheet of the screen, or the screen itself. */
function topLayer(): unknown {
  return configuration.dialogs?.top() ?? [...current.screen?.backTakers ?? []].at(-1) ?? current.screen
}

function wantsBackKey(): boolean {
  return topLayer() !== current.screen
}

/** On a keyboard it closes what lies over a screen, but not the screen. */
function pressEscape(event: KeyboardEvent): void {
  if (event.key === 'Escape' && !event.isComposing && takeBackKey()) event.preventDefault()
}

function takeBackKey(): boolean {
  if (configuration.dialogs?.dismiss()) return true
  const taker = [...current.screen?.backTakers ?? []].at(-1)
  taker?.()
  return taker !== undefined
}

function handedOn(): QueryInput {
  return current.screen && configuration.handsOn?.(current.screen.query) || {}
}

/** An address may bring a query of its own. */
function createScreen(address: string, query: QueryInput = {}): Screen {
  const { path, texts: attached } = parseAddress(address)
  const { texts: given, values } = splitQuery(query)
  const texts = { ...attached, ...given }
  const route = findRoute(address)
  count += 1
  return {
    key: newKey(),
    number: count,
    address: formatAddress(path, texts),
    values,
    drafts: {},
    route,
    query: new Query(texts, values),
    title: route.title,
    shown: new Set(),
    hidden: new Set(),
    unloaded: new Set(),
    backTakers: shallowReactive(new Set()),
    isEdited: false,
    isAsleep: false,
  }
}

function findRoute(address: string): Route {
  const { path } = parseAddress(address)
  return configuration.routes.find((route) => route.path === path) ?? configuration.routes[0]
}

function setStack(screens: Screen[], keptTabs = mountedScreens.filter((screen) => screen.route.isTab)): void {
  const previous = current.screen
  const top = screens.at(-1)!
  const wasAlive = mountedScreens.includes(top)
  const known = new Set([...mountedScreens, ...stack])
  const present = new Set([...keptTabs, ...screens])
  const closed = [...known].filter((screen) => !present.has(screen))
  for (const screen of present) if (!known.has(screen)) keepScreen(screen.key, screen)
  for (const screen of screens.slice(0, -ALWAYS_ALIVE)) screen.isAsleep ||= canSleep(screen)
  if (top.isAsleep) top.unloaded.clear()
  top.isAsleep = false
  stack = screens
  current.screen = top
  // In this order no living screen is ever moved in the document, which would scroll it back to its start.
  const living = [...present].filter(({ isAsleep }) => !isAsleep).sort((a, b) => a.number - b.number)
  mountedScreens.splice(0, mountedScreens.length, ...living)
  followScreens()
  for (const screen of closed) {
    screen.answer?.resolve(undefined)
    screen.unloaded.forEach((tell) => tell())
  }
  forgetScreens(closed.map(({ key }) => key))
  if (top === previous) return
  if (top.title) document.title = top.title
  if (previous && present.has(previous)) previous.hidden.forEach((tell) => tell())
  // A new screen shows by itself.
  if (!wasAlive) return
  // Whoever waits for an answer takes it over before the screen shows again.
  if (closed.some(({ answer }) => answer)) setTimeout(() => tellShown(top))
  else tellShown(top)
}

function canSleep({ route, isEdited, drafts }: Screen): boolean {
  return !route.isTab && (!isEdited || Object.keys(drafts).length > 0)
}

/** Something is entered in the screen on show. */
export function markEdited(): void {
  if (current.screen) current.screen.isEdited = true
}

/** Keeps what was entered in a screen for as long as the screen is open. */
export function keepDraft(screen: Screen, name: string, draft: unknown): void {
  if (!stack.includes(screen) && !mountedScreens.includes(screen)) return
  screen.drafts[name] = JSON.stringify(draft)
  keepScreen(screen.key, screen)
}

function tellShown(screen: Screen): void {
  if (screen === current.screen) screen.shown.forEach((tell) => tell())
}
