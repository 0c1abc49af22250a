import { type Component, shallowReactive, watch } from 'vue'
import { followScreens, type HistoryEntry, keysInHistory, loadAnew, startHistory } from './browserHistory'
import { forgetScreens, forgetScreensOf, keepScreen, type KeptScreen, recallScreens, screensKept } from './keptScreens'
import { type Dialogs, hasJustClosed, takeBackKey, wantsBackKey, watchLayers } from './layers'
import { parseAddress, type Query, type QueryInput } from './query'
import { type AwaitedAnswer, canSleep, current, newScreen, type Route, type Screen, wake } from './screen'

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
  /** The session that a link brings along. It begins a page of its own: all screens of a page ask the server in one name. */
  sessionIn?: (address: string) => object | undefined
  /**
   * Hears of each screen whose code is still on its way: what it is going to ask can go out already. What this answers is called
   * when the screen closes.
   */
  expects?: (path: string, query: Query) => (() => void) | undefined
  /** Who works with the client: screens and what is entered in them are for nobody else. */
  owner?: () => string
  /** Asked before a link, or the way to a tab, closes something that is being entered. */
  mayClose?: (way: 'link' | 'tab') => Promise<boolean>
  dialogs?: Dialogs
}

/** So many screens, from the top down, do not fall asleep. */
const ALWAYS_ALIVE = 8

/** The browser keeps 50 entries, some of which may belong to other pages: it gets the upper part of a high stack. */
const MOST_ENTRIES = 30
const FEW_ENTRIES = 5
const USUAL_ENTRIES = 15

/** All living screens, in the order they were opened: those of the stack and the tabs that wait beside it. */
export const mountedScreens = shallowReactive<Screen[]>([])

let stack: Screen[] = []
/** What this page has from a link, for its whole life. */
let session: unknown
/** The screens of those who have to sign in again, by their owner. */
const waiting = new Map<string, Screen[]>()
/** The lowest screen of the stack that the browser's history knows. */
let historyStart = 0
/** Those whose code is there. */
const arrived = new WeakSet<Route>()
let configuration: Configuration
/** Somebody has yet to say whether a link may close what he enters. */
let isAsking = false

/** After a reload, the screens below come back as well, each when somebody goes back to it. */
export async function startNavigation(given: Configuration): Promise<void> {
  configuration = given
  const known = await recallScreens(await keysInHistory())
  watchLayers(configuration.dialogs)
  // Somebody may have gone back in the meantime.
  const { key, values, below, position, isPicker, ...entry } = startHistory({ wanted: wantedHistory, onTravel: travelled })
  for (const [owner, left] of Object.entries(entry.waiting)) waiting.set(owner, revive(left, known))
  const lower = revive(below, known)
  if (below.length > 0 && lower.length === 0) lower.push({ ...createScreen(configuration.firstScreen()), isAsleep: true })
  // The page may have gone before the browser had stored its latest screen.
  const top = key && known.has(key)
    ? revive([key], known)[0]!
    : { ...key ? createScreen(window.location.hash, values) : linkedScreen(), isPicker }
  if (entry.owner && entry.owner !== currentOwner()) {
    waiting.set(entry.owner, [...lower, { ...top, isAsleep: true }])
    setStack([createScreen(configuration.firstScreen())])
  } else {
    historyStart = Math.max(lower.length - position, 0)
    session = top.values.session
    setStack([...lower, top])
  }
  watch(wantsBackKey, followScreens)
}

/** Without the one just below, nobody knows where back leads: what lies under a gap is left out. */
function revive(keys: string[], known: Map<string, KeptScreen>): Screen[] {
  return keys.slice(keys.findLastIndex((key) => !known.has(key)) + 1).map((key) => {
    const { address, values, ...kept } = known.get(key)!
    return { ...createScreen(address, values), ...kept, key, isAsleep: true }
  })
}

/** The session of whoever works here has ended: his screens wait until he has signed in again, hidden from others. */
export function setAside(): void {
  if (currentOwner()) waiting.set(currentOwner(), stack)
}

/** Whoever works here signs out: nothing that he has entered stays on the device. What lies open closes with the next `relaunch`. */
export function forgetWork(): void {
  forgetScreensOf(currentOwner())
}

/** Whoever has signed in finds what he has left, and not the first screen. */
export function hasWork(): boolean {
  return waiting.has(currentOwner())
}

/** Begins for somebody who has signed in: with what waits for him, else with this screen. */
export function beginWork(address: ScreenAddress): void {
  const own = waiting.get(currentOwner())
  waiting.delete(currentOwner())
  for (const screen of waitingScreens()) Object.assign(screen, { isAsleep: true, answer: undefined })
  setStack(own ?? [createScreen(address)], [])
}

function waitingScreens(): Screen[] {
  return [...waiting.values()].flat()
}

function currentOwner(): string {
  return configuration.owner?.() ?? ''
}

export function openScreen(address: ScreenAddress, query: QueryInput = {}): void {
  push(address, query)
}

export function push(address: string, query: QueryInput, answer?: AwaitedAnswer, isPicker = false): void {
  const route = findRoute(address)
  if (route.isTab) showTab(route, address, query)
  else setStack([...stack, { ...createScreen(address, { ...query, session }), answer, isPicker }])
}

/** The address comes from outside, and not from the screen on top. */
async function followLink(): Promise<void> {
  const screen = linkedScreen()
  const { route, address } = screen
  const isClosing = (route.isTab || route.isEntry) && isEntering()
  if (isClosing && !await mayClose('link')) followScreens()
  else if (route.isTab) showTab(route, address)
  else setStack([...stack, { ...screen, isLinked: true }])
}

function isEntering(): boolean {
  keepEntries()
  return stack.some(({ hasEntries }) => hasEntries)
}

/** Drafts hear of a change a little later: what was entered last counts, too. */
export function keepEntries(): void {
  for (const { keepers } of mountedScreens) keepers.forEach((keep) => keep())
}

/** Whoever taps a link twice is asked once. */
async function mayClose(way: 'link' | 'tab'): Promise<boolean> {
  if (isAsking) return false
  isAsking = true
  try {
    return await configuration.mayClose?.(way) ?? false
  } finally {
    isAsking = false
  }
}

export function redirectTo(address: ScreenAddress, query: QueryInput = {}): void {
  const route = findRoute(address)
  if (route.isTab) return showTab(route, address, query)
  const replaced = stack.at(-1)
  const { answer, isLinked, isPicker } = replaced ?? {}
  // Its opener now waits for the new screen.
  if (replaced) replaced.answer = undefined
  setStack([...stack.slice(0, -1), { ...createScreen(address, { ...query, session }), answer, isLinked, isPicker }])
}

export function relaunch(address: ScreenAddress, query: QueryInput = {}): void {
  setStack([createScreen(address, query)], [])
}

/** What is being entered in the screens above the tabs closes, so the user is asked. */
export async function switchTab(path: Path): Promise<void> {
  if (!isEntering() || await mayClose('tab')) showTab(findRoute(path))
}

/** A tab that is open already shows again; a query opens it anew. */
function showTab(route: Route, address: string = route.path, query: QueryInput = {}): void {
  const others = waitingScreens()
  const open = mountedScreens.find((screen) => screen.route === route && !others.includes(screen))
  const hasQuery = address.includes('?') || Object.keys(query).length > 0
  if (open && !hasQuery) setStack([open])
  else setStack([createScreen(address, query)], mountedScreens.filter((screen) => screen.route.isTab && screen !== open))
}

export function goBack(steps = 1): void {
  if (steps < stack.length) setStack(stack.slice(0, -steps))
  else goToFirstScreen()
}

/** Closes all that lies in the page of a link, and nothing below it. */
export function closePage(): void {
  const below = stack.slice(0, stack.findLastIndex((screen) => !isOfThisPage(screen)) + 1)
  if (below.length > 0) setStack(below)
  else goToFirstScreen()
}

/** One whose work is done, while another lies over it: nobody comes back to it. */
export function closeCovered(screen: Screen): void {
  if (stack.includes(screen)) setStack(stack.filter((other) => other !== screen))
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

/** No screen of ours has opened the one on top. */
export function isOpenedFromOutside(): boolean {
  return stack.length === 1 || Boolean(current.screen?.isLinked)
}

/** What all screens of this page have from the link that has begun it. */
export function pageSession<T>(): T | undefined {
  return session as T | undefined
}

export function queryOnTop(): Query | undefined {
  return current.screen?.query
}

/** Fetches a screen's code ahead, so that opening it shows no gap. */
export async function preloadScreen(address: ScreenAddress): Promise<void> {
  await fetchCode(findRoute(address)).catch(() => undefined)
}

export async function loadScreen(screen: Screen): Promise<Component> {
  const { route, query, unloaded } = screen
  if (!isOfThisPage(screen)) return beginPage()
  const forget = arrived.has(route) ? undefined : configuration.expects?.(route.path, query)
  if (forget) unloaded.add(forget)
  return fetchCode(route)
}

function isOfThisPage({ values }: Screen): boolean {
  return JSON.stringify(values.session) === JSON.stringify(session)
}

/** The client loads anew with what lies on top by now. All else sleeps until somebody goes back to it. */
async function beginPage(): Promise<never> {
  keepEntries()
  await screensKept()
  await loadAnew(() => !isOfThisPage(current.screen!))
  return new Promise(() => {})
}

async function fetchCode(route: Route): Promise<Component> {
  const { default: component } = await route.screen()
  arrived.add(route)
  return component
}

function goToFirstScreen(): void {
  const address = configuration.firstScreen()
  const route = findRoute(address)
  // Somebody may have signed in again in another tab.
  if (hasWork()) beginWork(address)
  else if (route.isTab) showTab(route)
  else if (current.screen?.route !== route) relaunch(address)
}

function travelled(key: string | undefined, isBack: boolean): void {
  if (key === undefined) return void followLink()
  if (isBack && (hasJustClosed() || takeBackKey())) return followScreens()
  const place = stack.findIndex((screen) => screen.key === key)
  if (place >= 0) setStack(stack.slice(0, place + 1))
  else if (isBack) goToFirstScreen()
  // Forward lie only screens that have closed.
  else followScreens()
}

/** What the address of the page names, such as a deep link. */
function linkedScreen(): Screen {
  const { hash } = window.location
  return createScreen(configuration.mayBeLinked?.(hash) ?? true ? hash : configuration.firstScreen())
}

function wantedHistory(): HistoryEntry[] {
  const count = stack.length - historyStart
  // Browsers pass over entries that were made without a tap: new ones for what lies further down are made in good time.
  const isShort = count < 2 || count < FEW_ENTRIES && (navigator.userActivation?.isActive ?? true)
  if (count > MOST_ENTRIES || isShort) historyStart = Math.max(stack.length - USUAL_ENTRIES, 0)
  const keys = keysOf(stack)
  const left = Object.fromEntries([...waiting].map(([owner, screens]) => [owner, keysOf(screens)]))
  const entries = stack.slice(historyStart).map(({ key, address, values, isPicker }, place) => ({
    key, address, values, isPicker, below: keys.slice(0, historyStart + place), owner: currentOwner(), waiting: left,
  }))
  const [first] = entries
  // On the first screen the back key would leave the client: a second entry of it catches the key for an open sheet.
  return entries.length === 1 && wantsBackKey() ? [first!, { ...first!, key: `${first!.key}+` }] : entries
}

function keysOf(screens: Screen[]): string[] {
  return screens.map(({ key }) => key)
}

function createScreen(address: string, query?: QueryInput): Screen {
  const session = configuration.sessionIn?.(address)
  return { ...newScreen(findRoute(address), address, { session, ...query }), owner: currentOwner() }
}

function findRoute(address: string): Route {
  const { path } = parseAddress(address)
  return configuration.routes.find((route) => route.path === path) ?? configuration.routes[0]
}

function setStack(wanted: Screen[], keptTabs = mountedScreens.filter((screen) => screen.route.isTab)): void {
  const screens = withoutOrphans(wanted)
  const previous = current.screen
  const top = screens.at(-1)!
  const wasAlive = mountedScreens.includes(top)
  const known = new Set([...mountedScreens, ...stack, ...waitingScreens()])
  const present = new Set([...keptTabs, ...screens, ...waitingScreens()])
  const closed = [...known].filter((screen) => !present.has(screen))
  for (const screen of present) if (!known.has(screen)) keepScreen(screen.key, screen)
  const openers = screens.map(({ answer }) => answer?.opener)
  for (const screen of screens.slice(0, -ALWAYS_ALIVE)) screen.isAsleep ||= canSleep(screen) && !openers.includes(screen)
  for (const screen of screens.slice(-ALWAYS_ALIVE)) if (screen === top || screen.isListening && isOfThisPage(screen)) wake(screen)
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
  forgetScreens(keysOf(closed))
  if (top === previous) return
  if (top.title) document.title = top.title
  if (previous && present.has(previous)) previous.hidden.forEach((tell) => tell())
  // A new screen shows by itself.
  if (!wasAlive) return
  // Whoever waits for an answer takes it over before the screen shows again.
  if (closed.some(({ answer }) => answer)) setTimeout(() => tellShown(top))
  else tellShown(top)
}

/** Where a form had to be built anew, it does not wait for its picker any more: whoever sees the form can ask again. */
function withoutOrphans(screens: Screen[]): Screen[] {
  const end = screens.findLastIndex(({ isPicker, answer }, place) => place === 0 || !isPicker || answer)
  return screens.slice(0, end + 1)
}

/** Others may be at work for this screen: it is awake again before they can have anything to tell. */
export function keepListening(screen: Screen): void {
  if (screen.isListening) return
  screen.isListening = true
  keepScreen(screen.key, screen)
}

/** From the top down to the screen that a link has opened: what happens there is no business of those below. */
export function screensInReach(): Screen[] {
  return stack.slice(Math.max(stack.findLastIndex(({ isLinked }) => isLinked), 0)).reverse()
}

/** Something is entered in the screen on show. */
export function markEdited(): void {
  if (current.screen) current.screen.isEdited = true
}

/** What lies below it, from the lowest up. */
export function screensBelow(screen: Screen): Screen[] {
  return stack.slice(0, Math.max(stack.indexOf(screen), 0))
}

export function isOpen(screen: Screen): boolean {
  return stack.includes(screen) || mountedScreens.includes(screen)
}

function tellShown(screen: Screen): void {
  if (screen !== current.screen) return
  const { isOutdated } = screen
  screen.isOutdated = false
  screen.shown.forEach((tell) => tell(isOutdated))
}
