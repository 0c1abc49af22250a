import { companySettings } from '@/kw/company/company'
import { type DocumentLine, missingLocations, needsSerialNumbers } from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { areWatermarked, type ImageItem } from '@/kw/pictures'
import { showToast } from '@/platform/feedback'
import type { Direction } from '../directions'

/** What moves stock, before it is saved. */
interface Movement {
  lines: DocumentLine[]
  pictures: ImageItem[]
}

/**
 * Tells the user what goods and pictures lack. Goods without a storage location, perhaps since the warehouse changed, get
 * one in the cart.
 */
export async function isReadyToMove({ lines, pictures }: Movement, direction: Direction, openCart: () => void): Promise<boolean> {
  if (lacksSerialNumbers(lines, direction)) {
    void showToast(t('请填写货品序列号'))
    return false
  }
  const missing = missingLocations(lines, direction)
  if (!missing) return areWatermarked(pictures)
  await tell(missing)
  openCart()
  return false
}

function lacksSerialNumbers(lines: DocumentLine[], direction: Direction): boolean {
  return needsSerialNumbers(direction, companySettings())
    && lines.some(({ isNeedSerialNo, serialNos }) => Boolean(isNeedSerialNo) && !serialNos?.length)
}
