import type { StoredTransferLine } from '@/kw/api/docHistoryApi'
import { locationSummary } from '@/kw/goods-lines'
import type { LocationStockRow } from '@/kw/pickers'

/** A line whose goods leave or arrive, with the storage locations that were chosen for them. */
export interface ConfirmedLine extends StoredTransferLine {
  kwArr: LocationStockRow[]
  /** The same in words. */
  kwStr?: string
}

export function atLocations(line: ConfirmedLine, kwArr: LocationStockRow[]): ConfirmedLine {
  return { ...line, kwArr, kwStr: locationSummary(kwArr) }
}

/** Each location of a line is a line of its own; one without locations goes as it came. */
export function confirmationLines(lines: ConfirmedLine[]): object[] {
  return lines.flatMap((line): object[] => {
    const stored = { ...line, transmdetailid: line.did }
    if (line.kwArr.length === 0) return [stored]
    return line.kwArr.map(({ name, msls }) => ({ ...stored, kws: name, msl: msls }))
  })
}
