import type { DocumentLine, Goods } from './documentLine'

function linesOf(lines: DocumentLine[], hpid: number): DocumentLine[] {
  return lines.filter((line) => line.hpid === hpid)
}

/** Tells apart what a list shows: goods, or the pieces that a person holds, of which several can be the same goods. */
export function goodsKey({ hpid, movedId }: Goods): number | string {
  return movedId ? `${hpid} ${movedId}` : hpid
}

/** Batch numbers belong to an item: another item may have the same one. So may another line of an order that is carried out. */
export function hasBatch(lines: DocumentLine[], line: DocumentLine): boolean {
  return Boolean(line.batchcode) && batchesOf(lines, line).includes(line.batchcode!)
}

/** Whether a line stays with the batch that it had: stored documents may hold the same one twice, and can be corrected. */
export function keepsBatch(former: DocumentLine | undefined, line: DocumentLine): boolean {
  return former !== undefined && (former.batchcode || '') === (line.batchcode || '')
}

export function batchesOf(lines: DocumentLine[], { hpid, currentIndex }: DocumentLine): string[] {
  return linesOf(lines, hpid).flatMap((line) => line.currentIndex === currentIndex && line.batchcode || [])
}

/**
 * The serial numbers that a line cannot get, since other pieces of the item have them. What it came with is its own, also where stored
 * documents repeat it in each part of a line that lies on several locations.
 */
export function takenSerialNos(lines: DocumentLine[], { hpid, serialNos: own = [] }: DocumentLine): string[] {
  return linesOf(lines, hpid).flatMap(({ serialNos = [] }) => serialNos).filter((serialNo) => !own.includes(serialNo))
}

/**
 * Why a stock count cannot take a line beside its others: what lies in one place, and makes up one batch, is counted
 * once. Counted twice, its difference to the books would be booked twice.
 */
export function countedBefore(others: DocumentLine[], line: DocumentLine): string | undefined {
  const isCounted = linesOf(others, line.hpid).some(({ kws, batchcode }) =>
    (kws || '') === (line.kws || '') && (batchcode || '') === (line.batchcode || ''))
  if (!isCounted) return undefined
  return line.batchcode ? '此处该批次已盘点' : '该库位已盘点'
}

/** Adds a line where an item may have several. */
export function addLine(lines: DocumentLine[], line: DocumentLine, isStockCount: boolean): DocumentLine[] {
  const earlier = linesOf(lines, line.hpid)
  if (!isChosen(line, isStockCount)) return lines
  return [...lines, { ...line, repeatIndex: `${earlier.length > 0 ? 1 : 0}${line.hpid}` }]
}

/** Puts a line in the place of its goods, or at the end; without a quantity the item leaves the document. */
export function putLine(lines: DocumentLine[], line: DocumentLine, isStockCount: boolean): DocumentLine[] {
  const key = goodsKey(line)
  return replaceLines(lines, (other) => goodsKey(other) === key, isChosen(line, isStockCount) ? [{ ...line, repeatIndex: `0${line.hpid}` }] : [])
}

/** Exchanges the lines of one item. */
export function replaceGoods(lines: DocumentLine[], hpid: number, replacement: DocumentLine[]): DocumentLine[] {
  return replaceLines(lines, (line) => line.hpid === hpid, replacement)
}

/**
 * Exchanges lines that belong together. As many as there were take their places one by one; more or fewer stand where the
 * first of them stood. The others keep their places.
 */
export function replaceLines(
  lines: DocumentLine[], isReplaced: (line: DocumentLine) => boolean, replacement: DocumentLine[],
): DocumentLine[] {
  if (lines.filter(isReplaced).length === replacement.length) {
    const next = replacement.values()
    return lines.map((line) => isReplaced(line) ? next.next().value! : line)
  }
  const place = lines.findIndex(isReplaced)
  if (place < 0) return [...lines, ...replacement]
  const others = lines.slice(place).filter((line) => !isReplaced(line))
  return [...lines.slice(0, place), ...replacement, ...others]
}

/** On a stock count 0 is a result. */
function isChosen(line: DocumentLine, isStockCount: boolean): boolean {
  return isStockCount ? line.msl != null : Number(line.msl) > 0
}
