import { type Component, shallowReactive, watch } from 'vue'
import {
  adoptEntry, currentPosition, type HistoryEntry, pushEntry, replaceEntry, restartAt, returnFrom, settleAt, startHistory,
  travelBack,
} from './browserHistory'
import { formatAddress, parseAddress, Query, type QueryInput, splitQuery } from './query'

export interface Route {
  path: string
  title: string
  /** One of the screens between which the tab bar switches. */
  isTab?: boolean
  screen: () => Promise<{ default: Component }>
}

export interface Screen {
  key: string
  route: Route
  query: Query
  /** The part of the query that travels beside the address. */
  values: Record<string, unknown>
  title: string
  shown: Set<() => void>
  hidden: Set<() => void>
  unloaded: Set<() => void>
  reachedBottom: Set<() => void>
  /** Open sheets and questions of the screen that want the back key before the screen does. */
  backTakers: Set<() => void>
  /** Told when the screen closes, with the answer it gave to the screen that opened it. */
  answer?: AwaitedAnswer
}

export interface AwaitedAnswer {
  name: string
  resolve: (payload: unknown) => void
}

interface Configuration {
  routes: Route[]
  /** Where back leads from a screen that has none below it. */
  firstScreen: () => string
  /** What lies over all screens gets the back key first. */
  dialogs?: { isOpen: () => boolean, dismiss: () => boolean }
}

/** All living screens, in the order they were opened: the stack and the tabs that wait beside it. */
export const mountedScreens = shallowReactive<Screen[]>([])
export const current = shallowReactive<{ screen?: Screen }>({})

let stack: Screen[] = []
let configuration: Configuration = { routes: [], firstScreen: () => '/' }
const run = Math.random().toString(36).slice(2, 8)
let count = 0

export function startNavigation(given: Configuration): void {
  configuration = given
  const entry = startHistory(travelled)
  const address = parseAddress(window.location.hash)
  const screen = createScreen(address.path, address.texts, entry?.values ?? {})
  replaceEntry(formatAddress(address.path, address.texts), screen.key, entry?.values ?? {})
  setStack([screen])
  watch(wantsBackKey, keepBackKey)
}

export function openScreen(path: string, query: QueryInput = {}, answer?: AwaitedAnswer): void {
  if (findRoute(path).isTab) return switchTab(path)
  const { screen, address, values } = prepare(path, query)
  screen.answer = answer
  pushEntry(address, screen.key, values)
  setStack([...stack, screen])
}

export function redirectTo(path: string, query: QueryInput = {}): void {
  if (findRoute(path).isTab) return switchTab(path)
  const { screen, address, values } = prepare(path, query)
  const replaced = stack.at(-1)
  screen.answer = replaced?.answer
  if (replaced) replaced.answer = undefined
  replaceEntry(address, screen.key, values)
  setStack([...stack.slice(0, -1), screen])
}

export function relaunch(path: string, query: QueryInput = {}): void {
  const { screen, address, values } = prepare(path, query)
  restartAt(address, screen.key, values)
  setStack([screen], [])
}

export function switchTab(path: string): void {
  const waiting = mountedScreens.find((screen) => screen.route.isTab && screen.route.path === path)
  const { screen, address } = waiting ? { screen: waiting, address: formatAddress(path, {}) } : prepare(path, {})
  restartAt(address, screen.key, {})
  setStack([screen])
}

export function goBack(steps = 1): void {
  if (stack.length <= steps) return goToFirstScreen()
  travelBack(steps)
  setStack(stack.slice(0, -steps))
}

/** The screens from the first to the one on top. */
export function openScreens(): readonly Screen[] {
  return stack
}

export function setTitle(title: string, screen = current.screen): void {
  if (!screen) return
  screen.title = title
  if (screen === current.screen) document.title = title
}

/** Fetches a screen's code ahead, so that opening it shows no gap. */
export async function preloadScreen(path: string): Promise<void> {
  await findRoute(path).screen().catch(() => undefined)
}

function goToFirstScreen(): void {
  const first = configuration.firstScreen()
  if (current.screen?.route.path === first) return
  if (findRoute(first).isTab) switchTab(first)
  else relaunch(first)
}

function travelled(entry: HistoryEntry | undefined): void {
  if (!entry) {
    adoptEntry()
    const { path, texts } = parseAddress(window.location.hash)
    if (findRoute(path).isTab) return switchTab(path)
    const screen = createScreen(path, texts, {})
    replaceEntry(formatAddress(path, texts), screen.key, {})
    return setStack([...stack, screen])
  }
  const isBack = entry.position < currentPosition()
  if (isBack && takeBackKey()) return returnFrom(entry)
  const place = stack.findIndex((screen) => screen.key === entry.key)
  if (place >= 0) {
    settleAt(entry)
    return setStack(stack.slice(0, place + 1))
  }
  if (!isBack) return returnFrom(entry)
  settleAt(entry)
  const first = configuration.firstScreen()
  if (findRoute(first).isTab) switchTab(first)
  else relaunch(first)
}

function wantsBackKey(): boolean {
  return Boolean(configuration.dialogs?.isOpen()) || (current.screen?.backTakers.size ?? 0) > 0
}

/** On the first screen the back key would leave the client: a second entry of it catches the key for an open sheet. */
function keepBackKey(isWanted: boolean): void {
  const screen = current.screen
  if (stack.length > 1 || !screen) return
  if (isWanted && currentPosition() === 0) pushEntry(window.location.hash, screen.key, screen.values)
  else if (!isWanted && currentPosition() === 1) travelBack(1)
}

function takeBackKey(): boolean {
  if (configuration.dialogs?.dismiss()) return true
  const taker = [...current.screen?.backTakers ?? []].at(-1)
  taker?.()
  return taker !== undefined
}

function prepare(path: string, query: QueryInput): { screen: Screen, address: string, values: Record<string, unknown> } {
  const [bare, attached] = path.split('?', 2)
  const { texts, values } = splitQuery(query)
  const all = { ...attached ? parseAddress(`?${attached}`).texts : {}, ...texts }
  return { screen: createScreen(bare, all, values), address: formatAddress(bare, all), values }
}

function createScreen(path: string, texts: Record<string, string>, values: Record<string, unknown>): Screen {
  const route = findRoute(path)
  count += 1
  return {
    key: `${run}-${count}`,
    route,
    query: new Query(texts, values),
    values,
    title: route.title,
    shown: new Set(),
    hidden: new Set(),
    unloaded: new Set(),
    reachedBottom: new Set(),
    backTakers: shallowReactive(new Set()),
  }
}

function findRoute(path: string): Route {
  const bare = path.split('?', 1)[0]
  return configuration.routes.find((route) => route.path === bare) ?? configuration.routes[0]
}

function setStack(screens: Screen[], keptTabs = mountedScreens.filter((screen) => screen.route.isTab)): void {
  const previous = current.screen
  const living = new Set([...screens, ...keptTabs])
  const closed = mountedScreens.filter((screen) => !living.has(screen))
  const opened = screens.filter((screen) => !mountedScreens.includes(screen))
  stack = screens
  current.screen = screens.at(-1)
  mountedScreens.splice(0, mountedScreens.length, ...mountedScreens.filter((screen) => living.has(screen)), ...opened)
  for (const screen of closed) {
    screen.answer?.resolve(undefined)
    screen.unloaded.forEach((tell) => tell())
  }
  if (current.screen === previous) return
  if (current.screen?.title) document.title = current.screen.title
  if (previous && living.has(previous)) previous.hidden.forEach((tell) => tell())
  current.screen?.shown.forEach((tell) => tell())
}
