import { type ChosenPicture, keepFile } from './pictureFiles'

interface Size {
  width: number
  height: number
}

export async function pictureSize(path: string): Promise<Size> {
  const { naturalWidth, naturalHeight } = await readPicture(path)
  return { width: naturalWidth, height: naturalHeight }
}

/** A smaller copy. Fails when the file is no picture that the browser can show. */
export function shrinkPicture(
  picture: ChosenPicture,
  { maxWidth = 800, maxHeight = 800, quality = 0.5 }: { maxWidth?: number, maxHeight?: number, quality?: number } = {},
): Promise<ChosenPicture> {
  return redraw(picture, quality, (size) => reducedSize(size, maxWidth, maxHeight))
}

/** A copy of the same size that says nothing of where and with what it was taken. */
export function copyPicture(picture: ChosenPicture): Promise<ChosenPicture> {
  return redraw(picture, 0.85, (size) => size)
}

/** A copy of the same size with the lines written over its lower edge. */
export function drawWatermark(picture: ChosenPicture, lines: string[]): Promise<ChosenPicture> {
  return redraw(picture, 0.85, (size) => size, (context, { width, height }) => {
    const fontSize = Math.max(12, Math.round(Math.min(width, height) / 24))
    const lineHeight = fontSize * 1.5
    const bandHeight = lineHeight * lines.length + fontSize
    context.fillStyle = 'rgb(0 0 0 / 45%)'
    context.fillRect(0, height - bandHeight, width, bandHeight)
    context.fillStyle = '#fff'
    context.font = `${fontSize}px sans-serif`
    context.textBaseline = 'middle'
    lines.forEach((line, index) => {
      const middle = height - bandHeight + fontSize / 2 + lineHeight * (index + 0.5)
      context.fillText(line, fontSize, middle, width - 2 * fontSize)
    })
  })
}

/** Limits the longer side. */
export function reducedSize({ width, height }: Size, maxWidth: number, maxHeight: number): Size {
  if (width >= height && width > maxWidth) return { width: maxWidth, height: Math.round(height * maxWidth / width) }
  if (height > width && height > maxHeight) return { width: Math.round(width * maxHeight / height), height: maxHeight }
  return { width, height }
}

let drawing: Promise<unknown> = Promise.resolve()

/** One after the other: the canvases of ten photos at once are more than a phone can hold. */
function redraw(
  picture: ChosenPicture,
  quality: number,
  chooseSize: (size: Size) => Size,
  drawOver?: (context: CanvasRenderingContext2D, size: Size) => void,
): Promise<ChosenPicture> {
  const copy = drawing.then(async () => {
    const image = await readPicture(picture.path)
    const size = chooseSize({ width: image.naturalWidth, height: image.naturalHeight })
    const canvas = Object.assign(document.createElement('canvas'), size)
    const context = canvas.getContext('2d')!
    context.fillStyle = '#fff'
    context.fillRect(0, 0, size.width, size.height)
    context.drawImage(image, 0, 0, size.width, size.height)
    drawOver?.(context, size)
    const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    // Some phones keep the memory of a canvas until its size is taken away.
    canvas.width = 0
    if (!content) throw new Error('The picture could not be written')
    return keepFile(content, picture.name)
  })
  drawing = copy.catch(() => undefined)
  return copy
}

/** An image element turns photos the way they were taken, and tells their size accordingly. */
export async function readPicture(path: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = path
  await image.decode()
  return image
}
