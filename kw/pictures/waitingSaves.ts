import { del, entries } from 'idb-keyval'
import { openDatabase } from '@/platform/database'
import { filesNamedIn, type StoredFile, storeWithFiles, withFiles } from '@/platform/pictures'
import type { PictureSave } from './pictureSave'

/** A save of pictures as it waits in the browser's database, for the case that the page goes before it is done. */
interface WaitingSave {
  /** Whose it is: nobody else goes on with it, or sees it. */
  account: string
  save: string
  files: Record<string, StoredFile>
}

const DAYS_KEPT = 30

/** Where the browser stores nothing, a save lives as long as the page. */
const inDatabase = openDatabase('pictures')
let count = 0

/** A key tells when the save began. */
export function newKey(): string {
  count += 1
  return `${Date.now().toString(36)}-${String(count).padStart(4, '0')}-${Math.random().toString(36).slice(2, 6)}`
}

export function keepSave(key: string, account: string, save: PictureSave): void {
  const text = JSON.stringify(save)
  const waiting: WaitingSave = { account, save: text, files: filesNamedIn(text) }
  void inDatabase((store) => storeWithFiles(key, waiting, store))
}

export function forgetSave(key: string): void {
  void inDatabase((store) => del(key, store))
}

/** What an account has left to be done, in the order in which it was begun. */
export async function recallSaves(account: string): Promise<[key: string, save: PictureSave][]> {
  const found = await inDatabase((store) => entries<string, WaitingSave>(store)) ?? []
  const oldest = Date.now() - DAYS_KEPT * 24 * 3600 * 1000
  for (const [key] of found) if (parseInt(key, 36) < oldest) forgetSave(key)
  return found
    .filter(([key, waiting]) => waiting.account === account && parseInt(key, 36) >= oldest && !atWork.has(key))
    .map(([key, { save, files }]) => [key, JSON.parse(withFiles(save, files)) as PictureSave])
}

const atWork = new Set<string>()

/**
 * Does nothing when this or another tab is at work on the save. Where the browser knows no locks (before 2022, or without
 * https), only this tab is known.
 */
export async function whileNobodyElse(key: string, work: () => Promise<unknown>): Promise<void> {
  if (atWork.has(key)) return
  atWork.add(key)
  const locks = navigator.locks as LockManager | undefined
  try {
    if (locks) await locks.request(`pictures ${key}`, { ifAvailable: true }, async (lock) => { if (lock) await work() })
    else await work()
  } finally {
    atWork.delete(key)
  }
}
