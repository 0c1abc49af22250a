/** A record part by part: the fields of its header, its lines. */
export type Parts = Record<string, unknown>

/** How a record was read, what the user has made of it, and how it is stored by now. */
interface Versions {
  read: Parts
  entered: Parts
  stored: Parts
  /** What has gone out before, and may be stored although no answer came. */
  sent?: Parts
}

interface Rules {
  /** Decides where both have changed the same part. */
  keepsEntered?: boolean
  /** What a part is compared by. */
  essence?: (part: unknown) => unknown
}

/**
 * What only others have changed since the record was read stays theirs, and what only the user has changed his. Where both
 * have changed the same part, it is a clash. A part that a version does not have is gone there.
 */
export function mergeParts(
  { read, entered, stored, sent }: Versions, { keepsEntered = true, essence = (part) => part }: Rules = {},
): { parts: Parts, clashes: string[] } {
  const isSame = (one: unknown, other: unknown) => inWords(essence(one)) === inWords(essence(other))
  const parts: Parts = {}
  const clashes: string[] = []
  for (const name of new Set([...Object.keys(entered), ...Object.keys(stored)])) {
    const [own, now] = [entered[name], stored[name]]
    const isStored = sent && (isSame(sent[name], now) || !(name in read) && isCompleted(essence(sent[name]), essence(now)))
    const was = isStored ? now : read[name]
    const isOwn = !isSame(was, own)
    const isOthers = !isSame(was, now)
    if (isOwn && isOthers && !isSame(own, now)) clashes.push(name)
    const part = isOthers && !(isOwn && keepsEntered) ? now : own
    if (part !== undefined) parts[name] = part
  }
  return { parts, clashes }
}

/** What was left empty in a new line, such as its tax, the server fills in by itself. */
function isCompleted(sent: unknown, now: unknown): boolean {
  return isRecord(sent) && isRecord(now) && Object.entries(sent).every(([name, part]) => ['', inWords(now[name])].includes(inWords(part)))
}

function isRecord(part: unknown): part is Parts {
  return typeof part === 'object' && part !== null
}

/** Forms hold texts where servers send figures, and nothing in several ways. */
export function inWords(value: unknown): string {
  return JSON.stringify(value, (_, part) => isNothing(part) ? undefined : typeof part === 'number' ? String(part) : part) ?? ''
}

function isNothing(part: unknown): boolean {
  return part === null || part === '' || typeof part === 'object' && Object.keys(part).length === 0
}
