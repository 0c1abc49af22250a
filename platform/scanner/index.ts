import { showOverlay } from '@/platform/feedback'
import CodeScanner from './CodeScanner.vue'

/** Scans with the camera, from a picture or typed by hand. Closed without a code, the result is empty. */
export async function scanCode(): Promise<{ result: string }> {
  return { result: await showOverlay<string>(CodeScanner) ?? '' }
}
