import { companySettings } from '@/kw/company/company'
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

/** Where the company wants watermarks: tells the user when a new picture has none. */
export async function areWatermarked(list: ImageItem[]): Promise<boolean> {
  const isMissing = companySettings().needsWatermark && list.some(lacksWatermark)
  if (isMissing) await tell('请添加水印')
  return !isMissing
}
