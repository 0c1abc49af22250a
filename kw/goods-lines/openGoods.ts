import type { ScrapSource } from '@/kw/api/scrapApi'
import type { Kind } from '@/kw/documents/kinds'
import { openScreen } from '@/platform/navigation'
import type { DocumentLine } from './documentLine'
import { goodsScreens } from './goodsScreens'

export interface DocumentPlace {
  pageType: Kind
  /** Of the warehouse; 0 without one. */
  ckid: number | string
  ckName?: string
  /** -1: each line has a project of its own. */
  projectid: number | string
  isLy?: boolean
  /** Of applications to write goods off: whose they are, and the name of the person who holds them. */
  source?: ScrapSource
  user?: string
  /** The document shows its goods itself, so the selection offers no cart. */
  tag?: 'orderModify' | 'modifiedDemandOrder'
}

/** Opens the selection of goods for a document, which hears of each change by `getHp` or its own name for it. */
export function openGoodsSelection(lines: DocumentLine[], { projectid, ...place }: DocumentPlace & { edit?: boolean }): void {
  const { selection, project, query } = goodsScreens(place.pageType)
  openScreen(selection, { ...query, ...place, [project]: projectid, MxResult: lines })
}

/**
 * Opens the chosen goods of a document, which hears of each change by `hpCar` or its own name for it. A review begins with
 * the lines of a stock count whose books have changed.
 */
export function openGoodsCart(lines: DocumentLine[], { projectid, ...place }: DocumentPlace & { isReview?: boolean }): void {
  const { cart, project, query } = goodsScreens(place.pageType)
  openScreen(cart, { ...query, ...place, [project]: projectid, result: lines })
}
