import type { Id, StoredPicture } from '@/kw/api/types'
import { type ImageItem, isFile, withStored } from './imageItem'
import { arePicturesUnderWay, inTurn } from './underWay'

/** What hangs on a document while it is being changed. */
export interface Attachments {
  pictures: ImageItem[]
  /** Stored attachments that are no pictures. */
  files: StoredPicture[]
  /** Ids of the stored pictures and files that the user took away. */
  removed: Id[]
}

/** Servers may have no list where there are none. */
type StoredPictures = StoredPicture[] | null | undefined

/** The same attachments, and those that others have added meanwhile. */
export function withOthersAttachments(own: Attachments, stored: Attachments): Pick<Attachments, 'pictures' | 'files'> {
  const withNews = <Item extends { id: Id }>(items: Item[], now: Item[]) => (
    [...items, ...now.filter(({ id }) => !own.removed.includes(id) && !items.some((item) => item.id === id))]
  )
  return { pictures: withNews(own.pictures, stored.pictures), files: withNews(own.files, stored.files) }
}

/**
 * Fills in what is stored. Right after a save some pictures are still on their way: then `reload` fetches all of them once
 * more, and what the user has added or taken away since stays so.
 */
export function takeAttachments(
  document: Attachments, rows: StoredPictures, reload: () => Promise<StoredPictures>,
): void {
  take(rows)
  if (arePicturesUnderWay()) void inTurn(async () => take(await reload()))

  function take(rows: StoredPictures): void {
    const stored = rows ?? []
    document.pictures = withStored(document.pictures, stored, document.removed)
    document.files = stored.filter((row) => isFile(row) && !document.removed.includes(row.id))
  }
}
