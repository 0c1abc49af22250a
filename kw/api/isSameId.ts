import type { Id } from './types'

/** Ids stay as they came, and some servers write texts here and figures there. */
export function isSameId(one: Id | null | undefined, other: Id | null | undefined): boolean {
  return String(one) === String(other)
}
