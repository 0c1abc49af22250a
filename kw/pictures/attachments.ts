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

/** What hangs on a stored document once others have added or taken away something, beside what the user has done himself. */
export function withOthersAttachments(own: Attachments, stored: Attachments): Pick<Attachments, 'pictures' | 'files'> {
  return { pictures: merged(own.pictures, stored.pictures), files: merged(own.files, stored.files) }

  function merged<Item extends { id: Id }>(items: Item[], now: Item[]): Item[] {
    const isNews = ({ id }: Item) => !own.removed.includes(id) && !items.some((item) => item.id === id)
    return [...items.filter(({ id }) => !id || now.some((item) => item.id === id)), ...now.filter(isNews)]
  }
}

/**
 * Fills in what is stored. Right after a save some pictures are still on their way: then `reload` fetches all of them once
 * more, and what the user has added or taken away since stays so.
 */
export function takeAttachments(
  document: Attachments, rows: StoredPicture[] | undefined, reload: () => Promise<StoredPicture[] | undefined>,
): void {
  take(rows)
  if (arePicturesUnderWay()) void inTurn(async () => take(await reload()))

  function take(stored: StoredPicture[] = []): void {
    document.pictures = withStored(document.pictures, stored, document.removed)
    document.files = stored.filter((row) => isFile(row) && !document.removed.includes(row.id))
  }
}
