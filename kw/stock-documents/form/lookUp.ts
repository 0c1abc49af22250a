import { documentTabs } from '@/kw/documents/kinds'
import { atDay } from '@/kw/documents/listedDay'
import { openScreen } from '@/platform/navigation'
import { type Direction, stepsOf } from '../directions'

/** Opens the list where a document stands that has just been entered: it may wait for its audit, and be dated back. */
export function lookUpStockDocument(direction: Direction, date: string): void {
  const { isAudited, isConfirmed } = stepsOf(direction)
  openScreen('/pageC/docList/docList', {
    cur: documentTabs.indexOf(direction), status: isAudited ? 0 : isConfirmed ? 3 : 4, ...atDay(date),
  })
}
