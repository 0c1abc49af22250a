import QRCode from 'qrcode'

/** What stands on paper: everything is measured in dots of a label printer, eight a millimetre. */
export interface PrintedDocument {
  title: string
  number: string
  /** What a scan of its code gives. */
  code: string
  facts: string[]
  lines: { name: string, note: string, quantity: string }[]
}

const DOTS_PER_MM = 8
const MARGIN = 16
const LINES_PER_PAGE = 8
const ROW = 56

/** A table that goes on from page to page. */
export function drawDocument({ title, number, code, facts, lines }: PrintedDocument, widthMm: number): string[] {
  const width = widthMm * DOTS_PER_MM
  const right = width - MARGIN
  const size = 120
  const pages = Math.max(1, Math.ceil(lines.length / LINES_PER_PAGE))
  const top = 88 + facts.length * 34
  const tableTop = Math.max(top, MARGIN + size) + 16
  const height = tableTop + Math.min(lines.length, LINES_PER_PAGE) * ROW + 56

  return Array.from({ length: pages }, (_, page) => {
    const rows = lines.slice(page * LINES_PER_PAGE, (page + 1) * LINES_PER_PAGE).map(({ name, note, quantity }, place) => {
      const base = tableTop + place * ROW
      const room = right - MARGIN - 130
      return write(name, MARGIN + 8, base + 25, 22, room) + write(note, MARGIN + 8, base + 47, 17, room)
        + write(quantity, right - 8, base + 36, 24, 130, 'end') + rule(MARGIN, base + ROW, right)
    })
    const bottom = tableTop + rows.length * ROW
    return draw(width, height, [
      write(title, MARGIN, 46, 32, right - size - MARGIN, 'start', 700),
      write(number, MARGIN, 80, 24, right - size - MARGIN),
      ...facts.map((fact, place) => write(fact, MARGIN, 114 + place * 34, 22, right - size - 2 * MARGIN)),
      drawCode(code, right - size, MARGIN, size),
      rule(MARGIN, tableTop, right), ...rows,
      `<path d="M${MARGIN} ${tableTop}V${bottom + 1}h1V${tableTop}zM${right - 1} ${tableTop}V${bottom + 1}h1V${tableTop}z"/>`,
      write(`${page + 1} / ${pages}`, width / 2, height - 20, 20, 200, 'middle'),
    ])
  })
}

/** One small label: what it is called, and a code to scan. */
export function drawLabel({ title, number, code, facts }: PrintedDocument, widthMm: number, heightMm: number): string {
  const [width, height] = [widthMm * DOTS_PER_MM, heightMm * DOTS_PER_MM]
  const size = Math.min(130, height - 2 * MARGIN - 60)
  const room = width - size - 3 * MARGIN
  return draw(width, height, [
    write(title, MARGIN, 46, 32, width - 2 * MARGIN, 'start', 700),
    rule(MARGIN, 60, width - MARGIN),
    ...[...facts, number].filter(Boolean).map((text, place) => write(text, MARGIN, 96 + place * 36, 24, room)),
    drawCode(code, width - size - MARGIN, 76, size),
  ])
}

function draw(width: number, height: number, parts: string[]): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="sans-serif">
<path fill="#fff" d="M0 0h${width}v${height}H0z"/>
${parts.join('\n')}
</svg>`
}

/** One dot high: the thinnest line that there is on paper. */
function rule(left: number, top: number, right: number): string {
  return `<path d="M${left} ${top}H${right}v1H${left}z"/>`
}

function write(text: string, x: number, y: number, size: number, room: number, anchor = 'start', weight = 400): string {
  const escaped = shorten(text, room / size).replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  return `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}" text-anchor="${anchor}">${escaped}</text>`
}

/** A Chinese character takes the whole width of a letter's height, others little more than half of it. */
function shorten(text: string, room: number): string {
  let taken = 0
  const end = [...text].findIndex((sign) => (taken += sign > '\u2e80' ? 1 : 0.6) > room)
  return end < 0 ? text : `${[...text].slice(0, Math.max(0, end - 1)).join('')}…`
}

/** Its modules are whole dots, so that none is wider than the next. */
function drawCode(text: string, x: number, y: number, room: number): string {
  const { size, data } = QRCode.create(text, { errorCorrectionLevel: 'L' }).modules
  const dots = Math.max(1, Math.floor(room / size))
  const dark = Array.from(data).flatMap((isDark, place) => isDark
    ? [`M${x + (place % size) * dots} ${y + Math.floor(place / size) * dots}h${dots}v${dots}h-${dots}z`]
    : [])
  return `<path d="${dark.join('')}"/>`
}
