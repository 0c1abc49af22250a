import { accountOf, readSession } from '@/kw/api/session'

const KEY = 'unanswered'

/**
 * Kinds of records of which the latest may be stored, although no answer has come. They belong to the account that has sent it, and
 * to this tab: what others enter at the same time has nothing to do with them. They end as soon as the user has heard of it.
 */
const kinds = new Set<string>(recall())

export function rememberLoss(kind: string): void {
  if (!readSession()) return
  kinds.add(keyOf(kind))
  keep()
}

/** True when there was one. */
export function forgetLoss(kind: string): boolean {
  const isKnown = kinds.delete(keyOf(kind))
  if (isKnown) keep()
  return isKnown
}

function keyOf(kind: string): string {
  return `${accountOf(readSession())} ${kind}`
}

function recall(): string[] {
  try {
    return JSON.parse(sessionStorage.getItem(KEY) ?? '[]')
  } catch {
    return []
  }
}

function keep(): void {
  try {
    sessionStorage.setItem(KEY, JSON.stringify([...kinds]))
  } catch {
    // Only a reload forgets them.
  }
}
