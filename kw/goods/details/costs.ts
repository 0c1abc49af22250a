import type { GoodsCostFigures } from '@/kw/api/goodsApi'
import { companySettings } from '@/kw/company/company'
import { isRefused, isRequisitioner } from '@/kw/company/rights'

type Captions = readonly (readonly [figure: keyof GoodsCostFigures, caption: string])[]

/** What an item has cost gives away both the prices of stock-ins and the worth of the stock. */
export function seesCosts(): boolean {
  return !companySettings().isQuantityOnly && !isRequisitioner() && !isRefused('seeStockInPrices') && !isRefused('seeStockAmounts')
}

/** Without `costs` they are not known yet. Captions are looked up where they are shown. */
export function costFigures(costs: GoodsCostFigures | undefined, captions: Captions): { label: string, value: number | string }[] {
  const isSeen = seesCosts()
  return captions.map(([figure, label]) => ({ label, value: !isSeen ? '****' : costs ? costs[figure] || '-' : '—' }))
}
