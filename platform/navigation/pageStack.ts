import { type Component, shallowReactive, watch } from 'vue'
import { followScreens, type HistoryEntry, startHistory } from './browserHistory'
import { coverLastTap, watchTaps } from './lastTap'
import { formatAddress, parseAddress, Query, type QueryInput, splitQuery } from './query'

export interface Route {
  path: string
  title: string
  /** One of the screens between which the tab bar switches. */
  isTab?: boolean
  screen: () => Promise<{ default: Component }>
}

export interface Screen extends HistoryEntry {
  route: Route
  query: Query
  title: string
  shown: Set<() => void>
  hidden: Set<() => void>
  unloaded: Set<() => void>
  /** Open sheets and questions of the screen that want the back key before the screen does. */
  backTakers: Set<() => void>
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
  firstScreen: () => Path
  /** What a screen gives to each one that it opens, beside the query. */
  handsOn?: (opener: Query) => QueryInput
  /** What lies over all screens gets the back key first. */
  dialogs?: { top: () => unknown, dismiss: () => boolean }
}

/** All living screens, in the order they were opened: the stack and the tabs that wait beside it. */
export const mountedScreens = shallowReactive<Screen[]>([])
export const current = shallowReactive<{ screen?: Screen }>({})

let stack: Screen[] = []
/** Entries in the browser's history of which a reload has left nothing but the way back. */
let below: HistoryEntry[] = []
let configuration: Configuration
const run = Math.random().toString(36).slice(2, 8)
let count = 0

export function startNavigation(given: Configuration): void {
  configuration = given
  const left = startHistory({ wanted: wantedHistory, onTravel: travelled })
  below = left.below
  setStack([createScreen(window.location.hash, left.values)])
  watch(wantsBackKey, followScreens)
  window.addEventListener('keydown', pressEscape)
  watchTaps()
  watch(topLayer, coverLastTap, { flush: 'sync' })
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
  below = []
  setStack([createScreen(address, query)], [])
}

export function switchTab(path: Path): void {
  showTab(findRoute(path))
}

function showTab(route: Route): void {
  below = []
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

export function queryOnTop(): Query | undefined {
  return current.screen?.query
}

/** Fetches a screen's code ahead, so that opening it shows no gap. */
export async function preloadScreen(path: Path): Promise<void> {
  await findRoute(path).screen().catch(() => undefined)
}

function goToFirstScreen(): void {
  const path = configuration.firstScreen()
  const route = findRoute(path)
  if (route.isTab) showTab(route)
  else if (current.screen?.route !== route) relaunch(path)
}

function travelled(key: string | undefined, isBack: boolean): void {
  if (key === undefined) return push(window.location.hash)
  if (isBack && takeBackKey()) return followScreens()
  const place = stack.findIndex((screen) => screen.key === key)
  if (place >= 0) setStack(stack.slice(0, place + 1))
  else if (isBack) goToFirstScreen()
  // Forward lie only screens that have closed.
  else followScreens()
}

function wantedHistory(): HistoryEntry[] {
  const entries = [...below, ...stack]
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
    key: `${run}-${count}`,
    address: formatAddress(path, texts),
    values,
    route,
    query: new Query(texts, values),
    title: route.title,
    shown: new Set(),
    hidden: new Set(),
    unloaded: new Set(),
    backTakers: shallowReactive(new Set()),
  }
}

function findRoute(address: string): Route {
  const { path } = parseAddress(address)
  return configuration.routes.find((route) => route.path === path) ?? configuration.routes[0]
}

function setStack(screens: Screen[], keptTabs = mountedScreens.filter((screen) => screen.route.isTab)): void {
  const previous = current.screen
  const living = new Set([...screens, ...keptTabs])
  const closed = mountedScreens.filter((screen) => !living.has(screen))
  const opened = screens.filter((screen) => !mountedScreens.includes(screen))
  stack = screens
  current.screen = screens.at(-1)
  mountedScreens.splice(0, mountedScreens.length, ...mountedScreens.filter((screen) => living.has(screen)), ...opened)
  followScreens()
  for (const screen of closed) {
    screen.answer?.resolve(undefined)
    screen.unloaded.forEach((tell) => tell())
  }
  if (current.screen === previous) return
  if (current.screen?.title) document.title = current.screen.title
  if (previous && living.has(previous)) previous.hidden.forEach((tell) => tell())
  // Whoever waits for an answer takes it over before the screen shows again.
  if (closed.some(({ answer }) => answer)) setTimeout(() => tellShown(screens.at(-1)!))
  else tellShown(screens.at(-1)!)
}

function tellShown(screen: Screen): void {
  if (screen === current.screen) screen.shown.forEach((tell) => tell())
}
