import type { Id } from '@/kw/api/types'
import type { DocumentLine } from '@/kw/goods-lines'
import { openScreen } from '@/platform/navigation'
import type { ConversionKind } from './conversionKinds'

/** What selection and cart know of the document for which they are at work. */
export interface ConversionPlace {
  pageType: ConversionKind
  ckid: Id
  /** -1: each line has a project of its own. */
  projectid?: Id
}

export function openConversionSelection(offered: DocumentLine[], chosen: DocumentLine[], place: ConversionPlace): void {
  openScreen('/pageD/repurchase/transferPurchaseSelectGoods/transferPurchaseSelectGoods', { ...place, offered, MxResult: chosen })
}

export function openConversionCart(chosen: DocumentLine[], place: ConversionPlace): void {
  openScreen('/pageD/repurchase/transferPurchaseSelectedItem/transferPurchaseSelectedItem', { ...place, result: chosen })
}
