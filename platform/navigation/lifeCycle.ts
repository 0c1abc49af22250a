import { inject, type InjectionKey, onBeforeUnmount, onMounted, watch } from 'vue'
import { noteClosing, topLayer } from './layers'
import { closeCovered, goBack, isLowest, setTitle } from './pageStack'
import type { Query } from './query'
import { current, type Screen } from './screen'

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

/** Gives the screen a title of its own, also while another screen covers it. */
export function useTitle(title: () => string): void {
  const screen = useScreen()
  watch(title, (text) => setTitle(text, screen), { immediate: true })
}

function subscribe<Handler>(group: Set<Handler>, handler: Handler): void {
  onMounted(() => group.add(handler))
  onBeforeUnmount(() => group.delete(handler))
}
