import { openScreen } from '@/platform/navigation'
import type { DocumentKind } from './documentKinds'
import type { DocumentLine } from './documentLine'

export interface DocumentPlace {
  pageType: DocumentKind
  /** Of the warehouse; 0 without one. */
  ckid: number | string
  ckName?: string
  /** -1: each line has a project of its own. */
  projectid: number | string
  isLy?: boolean
}

/** Opens the selection of goods for a document, which hears of each change by `getHp`. */
export function openGoodsSelection(lines: DocumentLine[], place: DocumentPlace & { edit?: boolean }): void {
  openScreen('/pageB/goods/SelectGoods/SelectGoods', { ...place, MxResult: lines })
}

/**
 * Opens the chosen goods of a document, which hears of each change by `hpCar`. A review begins with the lines of a stock
 * count whose books have changed.
 */
export function openGoodsCart(lines: DocumentLine[], place: DocumentPlace & { isReview?: boolean }): void {
  openScreen('/pageB/goods/SelectGoods/goodCar/goodCar', { ...place, result: lines })
}
