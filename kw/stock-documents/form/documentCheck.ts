import { companySettings } from '@/kw/company/company'
import { type DocumentLine, missingLocations, needsSerialNumbers } from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { showToast } from '@/platform/feedback'
import type { Direction } from '../directions'

/**
 * Tells the user what goods lack before they can come or go. Those without a storage location, perhaps since the warehouse
 * changed, get one in the cart.
 */
export async function isReadyToMove(lines: DocumentLine[], direction: Direction, openCart: () => void): Promise<boolean> {
  if (lacksSerialNumbers(lines, direction)) {
    void showToast(t('请填写货品序列号'))
    return false
  }
  const missing = missingLocations(lines, direction)
  if (!missing) return true
  await tell(missing)
  openCart()
  return false
}

function lacksSerialNumbers(lines: DocumentLine[], direction: Direction): boolean {
  return needsSerialNumbers(direction, companySettings())
    && lines.some(({ isNeedSerialNo, serialNos }) => Boolean(isNeedSerialNo) && !serialNos?.length)
}
