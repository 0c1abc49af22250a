import { pictureAddress } from '@/kw/api/pictureAddress'
import type { Id, StoredPicture } from '@/kw/api/types'
import type { ChosenPicture } from '@/platform/pictures'

/** One picture of a form: stored by the server, or chosen on this device and not sent yet. */
export interface ImageItem {
  /** Empty for a picture that the server does not have yet. */
  id: Id
  /** Shows the picture; of a new one also the file that is sent. */
  ImageURL: string
  fileName?: string
  /** What the user chose; new pictures only. */
  pathArr?: ChosenPicture
  /** Set once the picture carries a watermark. */
  canvasWidth?: number
}

/** Servers keep documents beside pictures, and these forms show neither them nor moving pictures. */
const FILE_ENDINGS = ['.doc', '.docx', '.pdf', '.xls', '.xlsx', '.ppt', '.pptx', '.gif']

export function isFile({ fileName, imageURL }: Pick<StoredPicture, 'fileName' | 'imageURL'>): boolean {
  const name = fileName || imageURL
  return FILE_ENDINGS.includes(name.slice(name.lastIndexOf('.')))
}

/** The pictures among the stored rows, ready for the grid. */
export function storedPictures(rows: StoredPicture[] = []): ImageItem[] {
  return rows.filter((row) => !isFile(row)).map(storedItem)
}

export function storedItem(row: StoredPicture): ImageItem {
  return { ...row, ImageURL: pictureAddress(row.imageURL) }
}

/** The list with what is stored by now. What the user has added and taken away since stays so. */
export function withStored(list: ImageItem[], rows: StoredPicture[], removed: Id[]): ImageItem[] {
  return [...storedPictures(rows).filter(({ id }) => !removed.includes(id)), ...list.filter(isNew)]
}

export function isNew({ id }: ImageItem): boolean {
  return !id
}

export function lacksWatermark(picture: ImageItem): boolean {
  return isNew(picture) && !picture.canvasWidth
}
