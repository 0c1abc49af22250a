import type { CompanySettings } from '@/kw/company/company'
import { type DocumentLine, needsSerialNumbers } from '@/kw/goods-lines'
import type { Direction } from '@/kw/stock-documents/directions'

/** Whether a line lacks the serial numbers that its goods and the direction ask for. */
export function lacksSerialNumbers(lines: DocumentLine[], direction: Direction, company: CompanySettings): boolean {
  return needsSerialNumbers(direction, company)
    && lines.some(({ isNeedSerialNo, serialNos }) => Boolean(isNeedSerialNo) && !serialNos?.length)
}
