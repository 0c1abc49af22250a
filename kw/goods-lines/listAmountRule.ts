import { companySettings, decimalLimit } from '@/kw/company/company'
import { readStored } from '@/platform/storage'
import type { DocumentKind } from './documentKinds'
import type { Rate } from './documentLine'
import type { ListAmountRule } from './lineAmount'
import { hasTax } from './listPolicy'

/** As the company and this device have it at the moment. */
export function listAmountRule(kind: DocumentKind = 'rk'): ListAmountRule {
  return {
    places: decimalLimit(),
    taxOn: hasTax(kind, companySettings()),
    taxInclusive: readStored('isTaxInclusive') === true,
    defaultRate: readStored<Rate>('taxRate') ?? 0,
  }
}
