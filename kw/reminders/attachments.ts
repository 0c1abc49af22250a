import type { ProcessRecord } from '@/kw/api/reminderApi'
import type { StoredPicture } from '@/kw/api/types'
import { isFile } from '@/kw/pictures/imageItem'

/** The small version of an attachment says what it is: documents have none that could be shown. */
export function attachmentsOf({ docList }: ProcessRecord): { pictures: StoredPicture[], files: StoredPicture[] } {
  const all = docList ?? []
  const isDocument = ({ compressImageURL, imageURL }: StoredPicture) => isFile({ imageURL: compressImageURL || imageURL })
  return { pictures: all.filter((row) => !isDocument(row)), files: all.filter(isDocument) }
}
