import { type Component, shallowReactive } from 'vue'
import { type KeptScreen, newKey } from './keptScreens'
import { formatAddress, parseAddress, Query, type QueryInput, splitQuery } from './query'

export interface Route {
  path: string
  title: string
  /** One of the screens between which the tab bar switches. */
  isTab?: boolean
  /** Here the client begins; whatever was open closes. */
  isEntry?: boolean
  screen: () => Promise<{ default: Component }>
}

export interface Screen extends KeptScreen {
  key: string
  /** Its place among all screens in the order they were opened. */
  number: number
  route: Route
  query: Query
  title: string
  shown: Set<(isOutdated: boolean) => void>
  hidden: Set<() => void>
  unloaded: Set<() => void>
  /** Open sheets and questions of the screen that want the back key before the screen does. */
  backTakers: Set<() => void>
  /** How its drafts stood when somebody first touched it. What has been fetched for him before that, he has not entered. */
  untouched: Map<string, string>
  /** Each keeps a draft at once, and does not wait until somebody pauses. */
  keepers: Set<() => void>
  /** What has to be there before a draft is kept. */
  draftConditions: Set<() => boolean>
  /** Something was entered here, which only the living screen knows unless it keeps a draft. */
  isEdited: boolean
  /** Something was stored in a screen above it, and it has not shown since. */
  isOutdated: boolean
  /** Nothing but the record is left of it, until somebody comes back to it. */
  isAsleep: boolean
  /** Told when the screen closes, with the answer it gave to the screen that opened it. */
  answer?: AwaitedAnswer
}

export interface AwaitedAnswer {
  name: string
  /** Must not sleep meanwhile. */
  opener?: Screen
  resolve: (payload: unknown) => void
}

/** The one on top. */
export const current = shallowReactive<{ screen?: Screen }>({})

let count = 0

/** An address may bring a query of its own. */
export function newScreen(route: Route, address: string, query: QueryInput = {}): Screen {
  const { path, texts: attached } = parseAddress(address)
  const { texts: given, values } = splitQuery(query)
  const texts = { ...attached, ...given }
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
    untouched: new Map(),
    keepers: new Set(),
    draftConditions: new Set(),
    isEdited: false,
    isOutdated: false,
    isAsleep: false,
  }
}

export function canSleep(screen: Screen): boolean {
  return !screen.route.isTab && (!screen.isEdited || Object.keys(screen.drafts).length > 0)
}

export function wake(screen: Screen): void {
  if (screen.isAsleep) screen.unloaded.clear()
  screen.isAsleep = false
}
