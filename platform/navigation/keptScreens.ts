import { delMany, entries, get, getMany, type UseStore } from 'idb-keyval'
import { openDatabase } from '@/platform/database'
import { addressesIn, filesNamedIn, type StoredFile, storeWithFiles, withFiles } from '@/platform/pictures/pictureFiles'

/**
 * What it takes to build a screen anew after the browser has dropped the page, as phones do while their camera is open.
 * The history entries cannot hold it: only the one on show can be written.
 */
export interface KeptScreen {
  /** Who worked with the client when it was opened. */
  owner?: string
  address: string
  values: Record<string, unknown>
  /** What was entered, by name, as JSON. */
  drafts: Record<string, string>
  /** Somebody has changed one of them: others hold what was fetched for him. */
  hasEntries?: boolean
  /** A link has opened it: what is done in it stays there. */
  isLinked?: boolean
  /** Others have news for it. */
  isListening?: boolean
  /** The screen below has asked for something, and nothing else is done here. */
  isPicker?: boolean
}

interface StoredScreen extends KeptScreen {
  /**
   * When somebody last had it open: what was never closed is cleared away some day. Earlier clients did not note it; there the key
   * tells when its page began.
   */
  keptAt?: number
  /** Chosen pictures that the drafts name, by their address. */
  files: Record<string, StoredFile>
}

/** What was entered last. */
type Entered = Pick<KeptScreen, 'drafts' | 'hasEntries'>

/** Under this name a tab keeps, from one page to the next, what the database had no time for. */
const LATEST = 'latestEntries'

const DAYS_KEPT = 7

/** Nobody likes to wait for his save. */
const STORING_MS = 1000

/** Where the browser stores nothing, screens live as long as the page. */
const inDatabase = openDatabase('screens')

/** Those that are still on their way there. */
const underWay = new Map<string, Entered>()

const run = Date.now().toString(36)
const mark = Math.random().toString(36).slice(2, 6)
let count = 0

export function newKey(): string {
  count += 1
  return `${run}-${mark}-${count}`
}

export function keepScreen(
  key: string, { owner, address, values, drafts, hasEntries, isLinked, isListening, isPicker }: KeptScreen,
): void {
  const files = filesNamedIn(Object.values(drafts).join())
  const screen: StoredScreen = { owner, address, values, drafts, hasEntries, isLinked, isListening, isPicker, files, keptAt: Date.now() }
  underWay.set(key, screen)
  void inDatabase((store) => storeWithFiles(key, screen, store)).then(() => {
    if (underWay.get(key) === screen) underWay.delete(key)
  })
}

/** For a page that goes: a reload doesn't wait for the database. */
export function keepLatest(): void {
  const latest = [...underWay].map(([key, { drafts, hasEntries }]) => [key, { drafts, hasEntries }])
  try {
    sessionStorage.setItem(LATEST, JSON.stringify(Object.fromEntries(latest)))
  } catch {
    // What was stored before comes back.
  }
}

/** They are for the very next page, whoever opens it. */
function takeLatest(): Record<string, Entered> {
  try {
    const latest = sessionStorage.getItem(LATEST)
    sessionStorage.removeItem(LATEST)
    return JSON.parse(latest ?? '{}')
  } catch {
    return {}
  }
}

export function forgetScreens(closed: string[]): void {
  closed.forEach((key) => underWay.delete(key))
  if (closed.length > 0) void inDatabase((store) => delMany(closed, store))
}

/** All that this one has left open, in earlier runs and in other tabs, too. */
export function forgetScreensOf(owner: string): void {
  void inDatabase(async (store) => {
    const kept = await entries<string, StoredScreen>(store)
    await delMany(kept.filter(([, screen]) => screen.owner === owner).map(([key]) => key), store)
  })
}

/** Ends when the browser has stored all screens as they are: it reads nothing before. */
export async function screensKept(): Promise<void> {
  await inDatabase((store) => get(run, store), STORING_MS)
}

/** Those that the browser has kept, by their keys. */
export async function recallScreens(wanted: string[]): Promise<Map<string, KeptScreen>> {
  const latest = takeLatest()
  if (wanted.length === 0) return new Map()
  const found = await inDatabase((store) => getMany<StoredScreen | undefined>(wanted, store)) ?? []
  void inDatabase((store) => clearAway(store, wanted))
  return new Map(wanted.flatMap((key, place) => found[place] ? [[key, withPictures(withLatest(found[place], latest[key]))]] : []))
}

/** Pictures that were chosen in the last moment are gone, and would be missing there. */
function withLatest(screen: StoredScreen, latest?: Entered): StoredScreen {
  const isWhole = latest && addressesIn(Object.values(latest.drafts).join()).every((address) => address in screen.files)
  return isWhole ? { ...screen, ...latest } : screen
}

/** The addresses of pictures end with the run that made them. */
function withPictures({ files, drafts, ...screen }: StoredScreen): KeptScreen {
  return { ...screen, drafts: JSON.parse(withFiles(JSON.stringify(drafts), files)) }
}

async function clearAway(store: UseStore, inUse: string[]): Promise<void> {
  const oldest = Date.now() - DAYS_KEPT * 24 * 3600 * 1000
  const kept = await entries<string, StoredScreen>(store)
  const isOld = ([key, { keptAt = parseInt(key, 36) }]: [string, StoredScreen]) => keptAt < oldest && !inUse.includes(key)
  await delMany(kept.filter(isOld).map(([key]) => key), store)
}
