import { loadingWhile, showOverlay } from '@/platform/feedback'

/** Scans with the camera, from a picture or typed by hand. Closed without a code, the result is empty. */
export async function scanCode(): Promise<{ result: string }> {
  const { default: CodeScanner } = await loadingWhile('', import('./CodeScanner.vue'))
  return { result: await showOverlay<string>(CodeScanner) ?? '' }
}
