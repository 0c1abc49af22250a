import { readProfile } from '@/kw/api/session'
import { companySettings, isSwitchedOn } from '@/kw/company/company'
import { seesPrices } from '@/kw/documents/prices'
import type { Direction } from '@/kw/stock-documents/directions'
import type { Query } from '@/platform/navigation'

/** How the detail was reached: from the lists, or from an order of which the document is a part. */
const DIRECTION_OF: Record<string, Direction> = { rk: 'rk', cg: 'rk', ck: 'ck', xs: 'ck', ly: 'ck' }

/** What the reader may see of a document, and which of it the company uses. */
export interface DetailView {
  /** Nothing for a kind that nobody knows. */
  direction?: Direction
  showsPrices: boolean
  isQuantityOnly: boolean
  hasTax: boolean
  hasLocations: boolean
  hasBatches: boolean
  hasProjects: boolean
  /** Prices of a stock-in may be estimates. */
  hasEstimates: boolean
  hasShipments: boolean
}

/** A shared view tells nothing of the reader's own company: the link alone says what it shows. */
export function detailView(query: Query, isShared: boolean): DetailView {
  const kind = query.text('type')
  const direction = DIRECTION_OF[kind]
  const isQuantityOnly = query.text('isOnlyManageMsl') === 'true'
  if (isShared) {
    const showsPrices = query.has('token') && query.text('isShowJe') === 'true' && (kind === 'rk' || kind === 'ck')
    return {
      direction, showsPrices, isQuantityOnly,
      hasTax: false, hasLocations: false, hasBatches: false, hasProjects: false, hasEstimates: false, hasShipments: false,
    }
  }
  const company = companySettings()
  return {
    direction,
    showsPrices: direction !== undefined && seesPrices(direction),
    isQuantityOnly: isQuantityOnly || company.isQuantityOnly,
    hasTax: company.hasTax,
    hasLocations: Boolean(readProfile().isstratkw),
    hasBatches: company.hasBatches,
    hasProjects: isSwitchedOn('项目管理', '全局设置'),
    hasEstimates: direction === 'rk' && isSwitchedOn('暂估入库', '全局参数'),
    hasShipments: kind === 'ck' && isSwitchedOn('收发货功能', '全局设置'),
  }
}
