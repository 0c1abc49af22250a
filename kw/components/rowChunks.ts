export interface RowChunk<Row> {
  /** Place of its first row in the whole list. */
  start: number
  rows: readonly Row[]
}

/**
 * Cuts a list into chunks and gives back the old chunk wherever its rows are still the same, so that a change
 * renders only the chunk in which it happened.
 */
export function cutIntoChunks<Row>(
  rows: readonly Row[],
  size: number,
  previous: readonly RowChunk<Row>[] = [],
): RowChunk<Row>[] {
  const chunks: RowChunk<Row>[] = []
  for (let start = 0; start < rows.length; start += size) {
    const part = rows.slice(start, start + size)
    const old = previous[chunks.length]
    const isSame = old?.rows.length === part.length && part.every((row, place) => row === old.rows[place])
    chunks.push(isSame ? old : { start, rows: part })
  }
  return chunks
}
