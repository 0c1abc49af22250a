import { companySettings } from '@/kw/company/company'
import { isRefused } from '@/kw/company/rights'

/** Neither where the company keeps quantities only, nor where the user may not see the amounts of statistics. */
export function seesAmounts(): boolean {
  return !companySettings().isQuantityOnly && !isRefused('seeStatisticsAmounts')
}
