import type { UserProfile } from '@/kw/api/session'
import { type CompanySettings, isSwitchedOn } from '@/kw/company/company'
import { seesPrices } from '@/kw/documents/prices'
import { type DocumentKind, documentKinds } from './documentKinds'
import type { DocumentLine, Goods } from './documentLine'

type Company = Pick<CompanySettings, 'hasBatches' | 'mayRepeatGoods' | 'serialNumbers'>

/** Whether each entry of a goods makes a line of its own; else it has one line, which changes. */
export function hasSeveralLines(goods: Goods, kind: DocumentKind, company: Company, profile: UserProfile): boolean {
  const isByBatch = namesBatches(kind, company) && Boolean(goods.isStartBatch)
  return isByBatch || (kind === 'pd' ? Boolean(profile.isstratkw) : company.mayRepeatGoods)
}

/** Whether quantities step in the goods selection, where nothing but them has to be entered. */
export function hasSteppers(kind: DocumentKind, company: Company, profile: UserProfile): boolean {
  if (documentKinds[kind].isApplication) return !company.mayRepeatGoods
  const needsLocation = Boolean(profile.isstratkw) && documentKinds[kind].location === 'required'
  return !company.mayRepeatGoods && !company.hasBatches && !needsLocation && !needsSerialNumbers(kind, company)
}

export function hasCartSteppers(kind: DocumentKind, company: Company, profile: UserProfile): boolean {
  if (documentKinds[kind].isApplication) return true
  const countsByLocation = Boolean(profile.isstratkw) && kind === 'pd'
  return !company.mayRepeatGoods && !countsByLocation && !needsSerialNumbers(kind, company)
}

/**
 * Whether such documents have prices and amounts. Whether the user may see them is the server's to say, but for applications:
 * nobody is asked for a price that he may not know.
 */
export function hasAmounts(
  kind: DocumentKind,
  company: Pick<CompanySettings, 'isQuantityOnly' | 'isOutAtCostPrice'>,
  isRequisition = false,
): boolean {
  if (company.isQuantityOnly || isRequisition) return false
  const { priced, isApplication } = documentKinds[kind]
  if (isApplication && !seesPrices(kind)) return false
  return priced && !(kind === 'ck' && company.isOutAtCostPrice)
}

/** Whether a line must say what it costs. */
export function needsAmounts(kind: DocumentKind, company: Parameters<typeof hasAmounts>[1]): boolean {
  return Boolean(documentKinds[kind].isApplication) && hasAmounts(kind, company)
}

/** Whether new lines begin with the price of their goods, also where nobody enters or sees one. */
export function carriesAmounts(kind: DocumentKind, company: Parameters<typeof hasAmounts>[1]): boolean {
  return kind === 'cgxq' ? hasAmounts(kind, company) : !company.isQuantityOnly
}

/** Such a line gets its price before there is more of it. */
export function lacksPrice({ dj }: DocumentLine, kind: DocumentKind, company: Parameters<typeof hasAmounts>[1]): boolean {
  return needsAmounts(kind, company) && dj == null
}

export function hasTax(kind: DocumentKind, company: Pick<CompanySettings, 'hasTax'>): boolean {
  return company.hasTax && !documentKinds[kind].isApplication
}

/** Whether somebody may describe goods that the company has never had. */
export function takesTypedGoods(kind: DocumentKind): boolean {
  const { typedGoodsSwitch } = documentKinds[kind]
  return typedGoodsSwitch !== undefined && isSwitchedOn(typedGoodsSwitch, '全局设置')
}

/** Whether lines of this kind say from which batch their goods are. */
export function namesBatches(kind: DocumentKind, company: Pick<Company, 'hasBatches'>): boolean {
  return company.hasBatches && documentKinds[kind].batches
}

/** Whether several lines may take the same batch of a goods. */
export function mayRepeatBatch(kind: DocumentKind, company: Pick<Company, 'hasBatches' | 'mayRepeatGoods'>): boolean {
  return company.mayRepeatGoods || !namesBatches(kind, company)
}

export function needsSerialNumbers(kind: DocumentKind, company: Pick<Company, 'serialNumbers'>): boolean {
  const direction = documentKinds[kind].serialNumbers
  return direction !== undefined && company.serialNumbers[direction]
}
