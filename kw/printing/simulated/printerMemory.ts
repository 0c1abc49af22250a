/*
 * Turns the bytes of TSPL commands back into pictures. Text gathers sign by sign until a line
 * ends; a BITMAP command switches to taking raw bytes until its picture is full, and then text is
 * read again. The picture becomes the current page, cut to its size, and PRINT hands a moved copy
 * of that page to `eject`.
 */
import { blacken, blankPicture, DOTS_PER_MM, type DotPicture, isBlack } from '../dots'

/** Understands a label printer's language as the printers do: byte by byte, however the bytes arrive. */
export class PrinterMemory {
  #line = ''
  #page = blankPicture(0, 0)
  #shift = 0
  /** A picture of which rows are still to come. */
  #incoming: { picture: DotPicture, left: number, top: number, filled: number } | undefined

  constructor(readonly eject: (label: DotPicture) => void) {}

  take(bytes: Uint8Array): void {
    for (const byte of bytes) {
      if (this.#incoming) this.#fill(byte)
      else this.#read(String.fromCharCode(byte))
    }
  }

  #read(sign: string): void {
    this.#line += sign
    // Matched at its last comma and not at a line end, because the dots follow at once.
    const bitmap = /^BITMAP (\d+),(\d+),(\d+),(\d+),0,$/.exec(this.#line)
    if (bitmap) {
      const [left, top, bytes, height] = bitmap.slice(1).map(Number) as [number, number, number, number]
      this.#incoming = { picture: blankPicture(bytes * 8, height), left, top, filled: 0 }
      this.#line = ''
    } else if (this.#line.endsWith('\r\n')) {
      this.#obey(this.#line.trim())
      this.#line = ''
    }
  }

  #obey(command: string): void {
    const [name, values = ''] = command.split(/ (.*)/)
    // parseFloat drops the unit: "12.5 mm" gives 12.5, which SIZE makes 100 dots.
    const [first = 0, second = 0] = values.split(',').map(parseFloat)
    if (name === 'SIZE') this.#page = blankPicture(Math.round(first * DOTS_PER_MM), Math.round(second * DOTS_PER_MM))
    if (name === 'SHIFT') this.#shift = first
    if (name === 'CLS') this.#page = blankPicture(this.#page.width, this.#page.height)
    if (name === 'PRINT') this.eject(moved(this.#page, 0, this.#shift, this.#page))
  }

  #fill(byte: number): void {
    const incoming = this.#incoming!
    const { picture, left, top } = incoming
    picture.rows[incoming.filled] = byte
    incoming.filled += 1
    if (incoming.filled < picture.rows.length) return
    this.#page = moved(picture, left, top, this.#page)
    this.#incoming = undefined
  }
}

/** What lies beyond the edge is lost. */
function moved(picture: DotPicture, left: number, top: number, { width, height }: DotPicture): DotPicture {
  const paper = blankPicture(width, height)
  // With `top` at -12, row 12 of the picture becomes the first on the paper. `left` has no such
  // bound, since neither caller passes one below 0.
  for (let y = Math.max(0, top); y < Math.min(height, top + picture.height); y += 1) {
    for (let x = left; x < Math.min(width, left + picture.width); x += 1) {
      if (isBlack(picture, x - left, y - top)) blacken(paper, x, y)
    }
  }
  return paper
}
