import { DOTS_PER_MM, type DotPicture } from './dots'

/** A page in the language of label printers, which they call TSPL: lines of text, and among them the dots of the picture. */
export function labelCommands(picture: DotPicture, offset = 0): Uint8Array<ArrayBuffer> {
  const { width, height, rows } = picture
  const millimetres = (dots: number) => `${dots / DOTS_PER_MM} mm`
  const before = [
    'CLS',
    `SIZE ${millimetres(width)},${millimetres(height)}`,
    `SHIFT ${Math.round(offset * DOTS_PER_MM)}`,
    'CLS',
    `BITMAP 0,0,${Math.ceil(width / 8)},${height},0,`,
  ]
  const encoder = new TextEncoder()
  const parts = [encoder.encode(before.join('\r\n')), rows, encoder.encode('\r\nPRINT 1,1\r\n')]
  const commands = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0))
  let end = 0
  for (const part of parts) {
    commands.set(part, end)
    end += part.length
  }
  return commands
}
