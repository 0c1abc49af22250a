/**
 * Keeps the browser's history in step with the page stack. The stack changes at once; the history follows, one step
 * after the other, because the browser travels asynchronously.
 */
export interface HistoryEntry {
  /** Distance from the client's first entry: how far a relaunch has to travel back. */
  position: number
  key: string
  values: Record<string, unknown>
}

type Arrival = (entry: HistoryEntry | undefined) => void

const TRAVEL_LIMIT = 1000

let position = 0
let steps: Promise<void> = Promise.resolve()
let arrived: (() => void) | undefined

export function startHistory(onTravel: Arrival): HistoryEntry | undefined {
  const entry = readEntry()
  position = entry?.position ?? 0
  window.addEventListener('popstate', () => {
    if (arrived) {
      arrived()
      return
    }
    onTravel(readEntry())
  })
  return entry
}

export function currentPosition(): number {
  return position
}

export function pushEntry(address: string, key: string, values: Record<string, unknown>): void {
  follow(() => {
    position += 1
    write('pushState', address, { position, key, values })
  })
}

export function replaceEntry(address: string, key: string, values: Record<string, unknown>): void {
  follow(() => write('replaceState', address, { position, key, values }))
}

export function travelBack(count: number): void {
  follow(() => travel(-Math.min(count, position)))
}

/** Everything before is left behind; what lies ahead is dead and refused by its key. */
export function restartAt(address: string, key: string, values: Record<string, unknown>): void {
  follow(async () => {
    await travel(-position)
    write('replaceState', address, { position, key, values })
  })
}

/** The person has travelled by hand: take over where the browser stands now. */
export function settleAt(entry: HistoryEntry): void {
  position = entry.position
}

/** An address typed by hand, or set by a host, makes an entry that knows nothing of us. */
export function adoptEntry(): void {
  position += 1
}

/** The person has travelled where there is nothing to show, or a sheet has taken the back key: return. */
export function returnFrom(entry: HistoryEntry): void {
  const target = position
  position = entry.position
  follow(() => travel(target - position))
}

export function historySettled(): Promise<void> {
  return steps
}

function follow(step: () => void | Promise<void>): void {
  steps = steps.then(step)
}

function travel(distance: number): Promise<void> {
  if (distance === 0) return Promise.resolve()
  position += distance
  return new Promise((resolve) => {
    const timer = setTimeout(finish, TRAVEL_LIMIT)
    arrived = finish
    function finish(): void {
      clearTimeout(timer)
      arrived = undefined
      resolve()
    }
    window.history.go(distance)
  })
}

function write(method: 'pushState' | 'replaceState', address: string, entry: HistoryEntry): void {
  try {
    window.history[method](entry, '', address)
  } catch {
    // The browser refuses very large entries: the screen works on, only a reload will not find its lists again.
    window.history[method]({ ...entry, values: {} }, '', address)
  }
}

function readEntry(): HistoryEntry | undefined {
  const entry = window.history.state as HistoryEntry | null
  return entry && typeof entry.position === 'number' && typeof entry.key === 'string' ? entry : undefined
}
