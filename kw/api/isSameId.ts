import type { Id } from './types'

/** Some servers write ids as texts, here and there. */
export function isSameId(one: Id | null | undefined, other: Id | null | undefined): boolean {
  return String(one) === String(other)
}
