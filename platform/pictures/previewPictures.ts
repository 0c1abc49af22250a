import { showOverlay } from '@/platform/feedback'
import { rememberScreen } from '@/platform/navigation'

let taps = 0

/** Shows pictures over the whole screen, to swipe through and to zoom. Ends when the person closes them. */
export async function previewPictures(urls: string[], index = 0): Promise<void> {
  if (urls.length === 0) return
  const isHere = rememberScreen()
  const tap = taps += 1
  // Its code may take a while: until then somebody can leave, or tap again.
  const { default: PicturePreview } = await import('./PicturePreview.vue')
  if (tap === taps && isHere()) await showOverlay(PicturePreview, { urls, index })
}
