import { toRef } from 'vue'
import { refreshCompanySettings } from '@/kw/company/company'
import { onAnnounced } from '@/platform/navigation'
import { followGoods } from './correctedGoods'
import type { DocumentLine } from './documentLine'
import { goodsScreens } from './goodsScreens'
import { type DocumentPlace, openGoodsCart, openGoodsSelection } from './openGoods'
import { renewStock } from './warehouse'

/** The goods of a document that is being entered: its form opens selection and cart, and takes each change from both. */
export function useDocumentGoods(document: { lines: DocumentLine[] }, place: () => DocumentPlace) {
  const { selected, reviewed } = goodsScreens(place().pageType)
  // Goods may need batches or serial numbers by now.
  void refreshCompanySettings()

  function take(lines?: DocumentLine[]): void {
    document.lines = lines ?? []
  }

  onAnnounced(selected, take)
  onAnnounced(reviewed, take)
  followGoods(toRef(document, 'lines'), place().pageType)

  return {
    select: (options?: { edit: boolean }) => openGoodsSelection(document.lines, { ...place(), ...options }),
    openCart: () => openGoodsCart(document.lines, place()),
    /** Shows by the chosen goods what warehouse and storage locations hold by now. */
    renewStock: () => renewStock(toRef(document, 'lines'), place().ckid, place().pageType, () => place().ckid),
  }
}
