import type { UserProfile } from '@/kw/api/session'
import { type CompanySettings, isSwitchedOn } from '@/kw/company/company'
import type { Kind } from '@/kw/documents/kinds'
import { hasPrices, seesPrices } from '@/kw/documents/prices'
import { lineRules } from './lineRules'
import type { DocumentLine, Goods } from './documentLine'

type Company = Pick<CompanySettings, 'hasBatches' | 'mayRepeatGoods' | 'serialNumbers'>

/** Whether each entry of an item makes a line of its own; else it has one line, which changes. */
export function hasSeveralLines(goods: Goods, kind: Kind, company: Pick<Company, 'hasBatches' | 'mayRepeatGoods'>, profile: UserProfile = {}): boolean {
  const isByBatch = namesBatches(kind, company) && Boolean(goods.isStartBatch)
  return isByBatch || (kind === 'pd' ? Boolean(profile.isstratkw) : company.mayRepeatGoods)
}

/** Whether quantities step in the goods selection, where nothing but them has to be entered. */
export function hasSteppers(kind: Kind, company: Company, profile: UserProfile): boolean {
  if (lineRules[kind].isApplication) return !company.mayRepeatGoods
  const needsLocation = Boolean(profile.isstratkw) && lineRules[kind].location === 'required'
  return !company.mayRepeatGoods && !company.hasBatches && !needsLocation && !needsSerialNumbers(kind, company)
}

export function hasCartSteppers(kind: Kind, company: Company, profile: UserProfile): boolean {
  if (lineRules[kind].isApplication) return true
  const countsByLocation = Boolean(profile.isstratkw) && kind === 'pd'
  return !company.mayRepeatGoods && !countsByLocation && !needsSerialNumbers(kind, company)
}

/**
 * Whether such documents have prices and amounts. Whether the user may see them is the server's to say, but for applications:
 * nobody is asked for a price that he may not know.
 */
export function hasAmounts(
  kind: Kind,
  company: Pick<CompanySettings, 'isQuantityOnly' | 'isOutAtCostPrice'>,
  isRequisition = false,
): boolean {
  if (company.isQuantityOnly || isRequisition) return false
  const { priced, isApplication } = lineRules[kind]
  if (isApplication && !seesPrices(kind)) return false
  return priced && !goesAtCostPrice(kind, company)
}

/** A copied line that is to get new prices. Whoever may not see them cannot choose its tax rate either, which stays. */
export function withoutPrices(line: DocumentLine, kind: Kind): DocumentLine {
  const isPriced = hasPrices(kind)
  const none = isPriced ? 0 : null
  return { ...line, dj: none, zj: none, taxdj: none, taxzj: none, taxRate: isPriced && !seesPrices(kind) ? line.taxRate : null }
}

/** Whether the company's books say what the goods cost, and no document. */
export function goesAtCostPrice(kind: Kind, { isOutAtCostPrice }: Pick<CompanySettings, 'isOutAtCostPrice'>): boolean {
  return lineRules[kind].way === 'out' && isOutAtCostPrice
}

/** Whether a line must say what it costs. */
export function needsAmounts(kind: Kind, company: Parameters<typeof hasAmounts>[1]): boolean {
  return Boolean(lineRules[kind].isApplication) && hasAmounts(kind, company)
}

/** Whether new lines begin with the price of their goods, also where nobody enters or sees one. */
export function carriesAmounts(kind: Kind, company: Parameters<typeof hasAmounts>[1]): boolean {
  return kind === 'cgxq' ? hasAmounts(kind, company) : !company.isQuantityOnly
}

/** Such a line gets its price before there is more of it. */
export function lacksPrice({ dj }: DocumentLine, kind: Kind, company: Parameters<typeof hasAmounts>[1]): boolean {
  return needsAmounts(kind, company) && dj == null
}

export function hasTax(kind: Kind, company: Pick<CompanySettings, 'hasTax'>): boolean {
  return company.hasTax && !lineRules[kind].isApplication
}

/** Whether somebody may describe goods that the company has never had. */
export function takesTypedGoods(kind: Kind): boolean {
  const { typedGoodsSwitch } = lineRules[kind]
  return typedGoodsSwitch !== undefined && isSwitchedOn(typedGoodsSwitch, '全局设置')
}

/** Whether lines of this kind say from which batch their goods are. */
export function namesBatches(kind: Kind, company: Pick<Company, 'hasBatches'>): boolean {
  return company.hasBatches && lineRules[kind].batches
}

/** Whether several lines may take the same batch of an item. */
export function mayRepeatBatch(kind: Kind, company: Pick<Company, 'hasBatches' | 'mayRepeatGoods'>): boolean {
  return company.mayRepeatGoods || !namesBatches(kind, company)
}

export function needsSerialNumbers(kind: Kind, company: Pick<Company, 'serialNumbers'>): boolean {
  const { way } = lineRules[kind]
  return way !== undefined && company.serialNumbers[way]
}
