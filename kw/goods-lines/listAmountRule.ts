import { companySettings, decimalLimit } from '@/kw/company/company'
import { readStored } from '@/platform/storage'
import type { Rate } from './documentLine'
import type { ListAmountRule } from './lineAmount'

/** As the company and this device have it at the moment. */
export function listAmountRule(): ListAmountRule {
  return {
    places: decimalLimit(),
    taxOn: companySettings().hasTax,
    taxInclusive: readStored('isTaxInclusive') === true,
    defaultRate: readStored<Rate>('taxRate') ?? 0,
  }
}
