import { openScreen, type Path, type Query, queryOnTop, type QueryInput, useQuery } from '@/platform/navigation'

const keys = new WeakMap<Query, string>()

/**
 * Opens a screen with the server's key for a phone number that it has confirmed. The key signs people in, so it lives as
 * long as the screen: what travels in a query would still be in the browser's history afterwards.
 */
export function openWithPhoneKey(path: Path, key: string, query: QueryInput = {}): void {
  openScreen(path, query)
  keys.set(queryOnTop()!, key)
}

/** Empty without one, as after a reload. */
export function usePhoneKey(): string {
  return keys.get(useQuery()) ?? ''
}
