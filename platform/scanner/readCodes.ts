import { prepareZXingModule, purgeZXingModule, readBarcodes, type ReaderOptions } from 'zxing-wasm/reader'
import readerAddress from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { fetchParts } from '@/platform/fetchParts'
import { readPicture } from '@/platform/pictures'

const OVERRIDES = { locateFile: () => readerAddress }
const OPTIONS: ReaderOptions = {
  formats: [
    'EANUPC', 'Code128', 'Code39', 'Code93', 'Codabar', 'ITF', 'DataBar', 'QRCode', 'DataMatrix', 'PDF417', 'Aztec',
  ],
  maxNumberOfSymbols: 1,
  textMode: 'Plain',
}

/** Enough for the finest lines of a bar code, and no more than a phone can hold. */
const LONGEST_SIDE = 2400
const CAMERA_SIDE = 960

const canvas = document.createElement('canvas')
const context = canvas.getContext('2d', { willReadFrequently: true })!

/** The text of the code that a picture shows; empty when there is none, or when the file is no picture. */
export async function readFile(file: Blob): Promise<string> {
  const path = URL.createObjectURL(file)
  try {
    const image = await readPicture(path).catch(() => undefined)
    if (!image) return ''
    const scale = Math.min(1, LONGEST_SIDE / Math.max(image.naturalWidth, image.naturalHeight))
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    return await readCanvas()
  } finally {
    URL.revokeObjectURL(path)
  }
}

/** Looks at the middle of what the camera sees, where the frame is. */
export async function readCamera(video: HTMLVideoElement): Promise<string> {
  const { videoWidth, videoHeight } = video
  const side = Math.min(videoWidth, videoHeight)
  if (side === 0) return ''
  canvas.width = canvas.height = Math.min(side, CAMERA_SIDE)
  context.drawImage(
    video, (videoWidth - side) / 2, (videoHeight - side) / 2, side, side, 0, 0, canvas.width, canvas.height,
  )
  return readCanvas()
}

/** Left alone, the library fetches its decoder from somebody else's server, and never again when that has failed. */
export async function fetchDecoder(): Promise<void> {
  try {
    await fetchParts(() => prepareZXingModule({ overrides: OVERRIDES, fireImmediately: true }))
  } catch (error) {
    purgeZXingModule()
    throw error
  }
}

async function readCanvas(): Promise<string> {
  const image = context.getImageData(0, 0, canvas.width, canvas.height)
  await fetchDecoder()
  const [code] = await readBarcodes(image, OPTIONS)
  if (!code) return ''
  // An American code has twelve digits under its bars, and hardware scanners type those; the decoder puts a 0 before.
  return code.symbology === 'EANUPC' ? code.text.replace(/^0(?=\d{12}$)/, '') : code.text
}
