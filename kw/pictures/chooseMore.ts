import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { loadingWhile, showToast } from '@/platform/feedback'
import { choosePictures, type ChosenPicture, copyPicture, pictureSize, shrinkPicture } from '@/platform/pictures'
import type { ImageItem } from './imageItem'

/** Wider or taller photos are reduced before they enter a form. */
const LARGEST = 1000

/** Lets the user choose pictures to add to the list; those that it already holds are left out. */
export async function chooseMore(list: ImageItem[], max: number): Promise<ImageItem[]> {
  const chosen = await choosePictures({
    max: max - list.length, takenNames: list.map(({ fileName }) => fileName ?? ''),
  })
  if (list.length + chosen.length > max) {
    await tell(`${t('图片总数不能超过')}${max}${t('张')}`)
    return []
  }
  const isKnown = ({ path }: ChosenPicture) => list.some(({ pathArr }) => pathArr?.path === path)
  // A form that is saved before it has them all would lose the others.
  return loadingWhile('图片处理中', ownCopies(chosen.filter((picture) => !isKnown(picture))))
}

async function ownCopies(chosen: ChosenPicture[]): Promise<ImageItem[]> {
  const copies: ImageItem[] = []
  for (const picture of chosen) {
    try {
      const { path } = await ownCopy(picture)
      copies.push({ id: '', ImageURL: path, pathArr: picture })
    } catch {
      void showToast('图片压缩失败', 1000)
    }
  }
  return copies
}

/** Photos carry the place where they were taken; the copies that a form holds don't. */
async function ownCopy(picture: ChosenPicture): Promise<ChosenPicture> {
  const { width, height } = await pictureSize(picture.path)
  const isSmall = width <= LARGEST && height <= LARGEST
  return isSmall ? copyPicture(picture) : shrinkPicture(picture)
}
