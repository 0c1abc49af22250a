import { hideLoading, showLoading, showOverlay } from '../feedback'

/** Scans with the camera, from a picture or typed by hand. Closed without a code, the result is empty. */
export async function scanCode(): Promise<{ result: string }> {
  showLoading()
  const { default: CodeScanner } = await import('./CodeScanner.vue').finally(hideLoading)
  return { result: await showOverlay<string>(CodeScanner) ?? '' }
}

/** The text of the code that a picture shows; empty when there is none. */
export async function readCodeFromPicture(file: Blob): Promise<string> {
  const { readFile } = await import('./readCodes')
  return readFile(file)
}
