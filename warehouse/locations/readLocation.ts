/*
 * Reads a location's name and note, asking for a page of one because nothing else is used.
 */
import type { Id } from '@/kw/api/types'
import type { LocationEnvironment } from './environment'

/** What people enter of a storage location. */
export interface LocationEntry {
  name: string
  note: string
}

export async function readLocation({ appkwdetail }: LocationEnvironment['api'], kwid: Id): Promise<LocationEntry> {
  const { kwname, note } = (await appkwdetail({ kwid, kwhppageindex: 1, kwhppagesize: 1 })).data.resData
  // A missing note becomes empty text.
  return { name: kwname, note: note ?? '' }
}
