/** A page as a label printer prints it: every dot is black or white. */
export interface DotPicture {
  width: number
  height: number
  /** From the top, eight dots a byte, the leftmost in its highest bit. Black is 0, as the printers want it. */
  rows: Uint8Array<ArrayBuffer>
}

export const DOTS_PER_MM = 8

/** Lighter ones stay white. Above the middle, because print is finer than the grey that a picture has at its edges. */
const LIGHTEST_BLACK = 176
/** What is darker than this was meant to be seen. */
const LIGHTEST_INK = 96

/** Phones refuse larger canvases. */
const MOST_PIXELS = 16_000_000

export function blankPicture(width: number, height: number): DotPicture {
  return { width, height, rows: new Uint8Array(Math.ceil(width / 8) * height).fill(0xff) }
}

export function isBlack({ width, rows }: DotPicture, x: number, y: number): boolean {
  return !((rows[y * Math.ceil(width / 8) + (x >> 3)]! >> (7 - (x & 7))) & 1)
}

export function blacken({ width, rows }: DotPicture, x: number, y: number): void {
  rows[y * Math.ceil(width / 8) + (x >> 3)]! &= ~(0x80 >> (x & 7))
}

/** Fits an image of any size on paper of this size, in millimetres, beginning at the top left: where it is shorter, paper stays blank. */
export function drawDots(image: HTMLImageElement, [paperWidth, paperHeight]: [width: number, height: number]): DotPicture {
  const [width, height] = [Math.round(paperWidth * DOTS_PER_MM), Math.round(paperHeight * DOTS_PER_MM)]
  const fit = Math.min(width / image.naturalWidth, height / image.naturalHeight)
  const grain = Math.max(1, Math.min(Math.ceil(1 / fit), Math.floor(Math.sqrt(MOST_PIXELS / (width * height)))))
  const canvas = Object.assign(document.createElement('canvas'), { width: width * grain, height: height * grain })
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(image, 0, 0, image.naturalWidth * fit * grain, image.naturalHeight * fit * grain)
  const { data } = context.getImageData(0, 0, canvas.width, canvas.height)
  // Some phones keep the memory of a canvas until its size is taken away.
  canvas.width = 0
  return toDots(data, width, height, grain)
}

/**
 * `grain` by `grain` pixels make a dot. A line too thin to darken its dots would vanish; where nothing beside it is black,
 * it gets the width of one dot.
 */
export function toDots(pixels: Uint8ClampedArray, width: number, height: number, grain = 1): DotPicture {
  const picture = blankPicture(width, height)
  const faint: [x: number, y: number][] = []
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const { average, darkest } = light(pixels, x * grain, y * grain, width * grain, grain)
      if (average < LIGHTEST_BLACK) blacken(picture, x, y)
      else if (darkest < LIGHTEST_INK) faint.push([x, y])
    }
  }
  const isInk = (x: number, y: number) => x >= 0 && y >= 0 && x < width && y < height && isBlack(picture, x, y)
  faint
    .filter(([x, y]) => !isInk(x - 1, y) && !isInk(x + 1, y) && !isInk(x, y - 1) && !isInk(x, y + 1))
    .forEach(([x, y]) => blacken(picture, x, y))
  return picture
}

function light(pixels: Uint8ClampedArray, left: number, top: number, width: number, grain: number) {
  let sum = 0
  let darkest = 255
  for (let y = top; y < top + grain; y += 1) {
    for (let x = left; x < left + grain; x += 1) {
      const place = 4 * (y * width + x)
      const value = 0.299 * pixels[place]! + 0.587 * pixels[place + 1]! + 0.114 * pixels[place + 2]!
      sum += value
      if (value < darkest) darkest = value
    }
  }
  return { average: sum / grain ** 2, darkest }
}
