import { hideLoading, showLoading, showOverlay } from '@/platform/feedback'

/** Scans with the camera, from a picture or typed by hand. Closed without a code, the result is empty. */
export async function scanCode(): Promise<{ result: string }> {
  showLoading()
  const { default: CodeScanner } = await import('./CodeScanner.vue').finally(hideLoading)
  return { result: await showOverlay<string>(CodeScanner) ?? '' }
}
