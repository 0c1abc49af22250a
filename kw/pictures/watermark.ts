import { tell } from '@/kw/locale/dialogs'
import { openPicker } from '@/platform/navigation'
import { type ImageItem, lacksWatermark } from './imageItem'

declare module '@/platform/navigation' {
  interface Answers {
    /** The pictures that the watermark screen was opened with, in the same order, with their watermarks. */
    watermarked: [pictures: ImageItem[]]
  }
}

/** Lets the user put watermarks on the new pictures; the list with them, or nothing when none were made. */
export async function addWatermarks(list: ImageItem[], allDone = '当前图片已全部添加水印'): Promise<ImageItem[] | undefined> {
  const bare = list.filter(lacksWatermark)
  if (bare.length === 0) {
    await tell(list.length > 0 ? allDone : '请添加图片')
    return undefined
  }
  const marked = await openPicker('watermarked', '/pageB/addWatermark/addWatermark', { imageArr: bare })
  return marked && list.map((picture) => marked[bare.indexOf(picture)] ?? picture)
}

/** For documents whose pictures must carry watermarks: tells the user what is missing. */
export async function areWatermarked(list: ImageItem[]): Promise<boolean> {
  const fault = list.length === 0 ? '请添加图片' : list.some(lacksWatermark) ? '请添加水印' : undefined
  if (fault) await tell(fault)
  return !fault
}
