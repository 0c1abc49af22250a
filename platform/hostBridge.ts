import { getCurrentInstance, onBeforeUnmount, onMounted } from 'vue'
import { goBack, isOpenedFromOutside } from './navigation'

/** What a host app puts into the web view that shows the client. */
interface HostWindow {
  mobile?: Record<string, unknown>
  webkit?: { messageHandlers?: Record<string, { postMessage: (value: unknown) => void } | undefined> }
}

/** Calls a function of the host app. Without a host, or without that function, nothing happens. */
export function AppMethod(name: string): void {
  callHost(name)
}

export function AppMethodValue(name: string, value: unknown): void {
  callHost(name, value)
}

/** Other people's apps have a `mobile` and message handlers, too: ask for what is needed. */
export function hostOffers(name: string): boolean {
  const { mobile, webkit } = hostWindow()
  return isAndroid() && typeof mobile?.[name] === 'function' || isApple() && webkit?.messageHandlers?.[name] !== undefined
}

/** For screens that a host app opens in a web view of its own. Above others of ours they close alone: a form may lie there. */
export function leaveHostedScreen(): void {
  if (isOpenedFromOutside()) closeHostedView()
  else goBack()
}

/** With all that lies in it. */
export function closeHostedView(): void {
  if (hostOffers('finishPage')) AppMethod('finishPage')
  else goBack()
}

declare global {
  interface Window {
    /** What a host app has called since the index page is there, by the names that this page has published. */
    earlyCalls?: Record<string, string | string[]>
  }
}

type HostFunctions = Record<string, (...values: string[]) => void>

const published: HostFunctions[] = []

/** What the host has called before the screen for which it is meant was there. */
const waiting = new Map<string, string[]>()

/**
 * Names functions of screens that a host app may call as soon as the page has loaded: such a call waits until a screen
 * publishes its function.
 */
export function expectHostCalls(names: string[]): void {
  publishToHost(Object.fromEntries(names.map((name) => [name, (...values: string[]) => void waiting.set(name, values)])))
}

/**
 * Lets the host app call functions by name: those of a screen until it closes, others as long as the client runs. Where
 * several have published the same name, the host reaches the latest.
 */
export function publishToHost(functions: HostFunctions): void {
  const target = window as unknown as HostFunctions
  published.push(functions)
  Object.assign(target, functions)
  if (!getCurrentInstance()) return hearEarlyCalls(functions)
  onMounted(() => {
    for (const [name, answer] of Object.entries(functions)) {
      if (!waiting.has(name)) continue
      const values = waiting.get(name)!
      waiting.delete(name)
      answer(...values)
    }
  })
  onBeforeUnmount(() => {
    published.splice(published.indexOf(functions), 1)
    for (const name of Object.keys(functions)) {
      const below = published.filter((other) => name in other).at(-1)
      if (below) target[name] = below[name]!
      else delete target[name]
    }
  })
}

/** Each is heard once. */
function hearEarlyCalls(functions: HostFunctions): void {
  const early = window.earlyCalls ?? {}
  for (const name of Object.keys(early).filter((called) => called in functions)) {
    const values = [early[name]!].flat()
    delete early[name]
    functions[name]!(...values)
  }
}

function callHost(name: string, ...values: unknown[]): void {
  const { mobile, webkit } = hostWindow()
  // The host's object may only be called as a whole: a function taken out of it is refused by the web view.
  if (isAndroid() && typeof mobile?.[name] === 'function') mobile[name](...values)
  if (isApple()) webkit?.messageHandlers?.[name]?.postMessage(values.length > 0 ? values[0] : 1)
}

function hostWindow(): HostWindow {
  return window as unknown as HostWindow
}

function isAndroid(): boolean {
  return /android/i.test(navigator.userAgent)
}

export function isApple(): boolean {
  return /iphone|ipad|ipod|ios/i.test(navigator.userAgent)
}
