import { companySettings, decimalLimit } from '@/kw/company/company'
import type { Kind } from '@/kw/documents/kinds'
import { readStored } from '@/platform/storage'
import type { ListAmountRule } from './lineAmount'
import { carriesAmounts, hasTax } from './listPolicy'

/** As the company and this device have it at the moment. */
export function listAmountRule(kind: Kind = 'rk'): ListAmountRule {
  const company = companySettings()
  const lastRate = readStored<number | string>('taxRate')
  return {
    // Where the company has set up nothing, prices are whole numbers, but half a litre is not a whole one.
    places: { ...decimalLimit(), msl: decimalLimit(2).msl },
    hasAmounts: carriesAmounts(kind, company),
    hasTax: hasTax(kind, company),
    taxInclusive: readStored('isTaxInclusive') === true,
    // Older versions have stored it as a text.
    defaultRate: lastRate == null ? null : Number(lastRate),
  }
}
