import { showOverlay } from '@/platform/feedback'

/** Shows pictures over the whole screen, to swipe through and to zoom. Ends when the person closes them. */
export async function previewPictures(urls: string[], index = 0): Promise<void> {
  if (urls.length === 0) return
  const { default: PicturePreview } = await import('./PicturePreview.vue')
  await showOverlay(PicturePreview, { urls, index })
}
