import type { UserProfile } from '@/kw/api/session'
import type { CompanySettings } from '@/kw/company/company'
import { type DocumentKind, documentKinds } from './documentKinds'
import type { Goods } from './documentLine'

type Company = Pick<CompanySettings, 'hasBatches' | 'mayRepeatGoods' | 'serialNumbers'>

/** Whether each entry of a goods makes a line of its own; else it has one line, which changes. */
export function hasSeveralLines(goods: Goods, kind: DocumentKind, company: Company, profile: UserProfile): boolean {
  if (kind !== 'pd') return company.mayRepeatGoods || company.hasBatches
  return Boolean(profile.isstratkw) || (company.hasBatches && Boolean(goods.isStartBatch))
}

/** Whether quantities step in the goods selection, where nothing but them has to be entered. */
export function hasSteppers(kind: DocumentKind, company: Company, profile: UserProfile): boolean {
  const needsLocation = Boolean(profile.isstratkw) && documentKinds[kind].location === 'required'
  return !company.mayRepeatGoods && !company.hasBatches && !needsLocation && !needsSerialNumbers(kind, company)
}

export function hasCartSteppers(kind: DocumentKind, company: Company, profile: UserProfile): boolean {
  const countsByLocation = Boolean(profile.isstratkw) && kind === 'pd'
  return !company.mayRepeatGoods && !countsByLocation && !needsSerialNumbers(kind, company)
}

/** Whether such documents have prices and amounts; whether the user may see them is the server's to say. */
export function hasAmounts(
  kind: DocumentKind,
  company: Pick<CompanySettings, 'isQuantityOnly' | 'isOutAtCostPrice'>,
  isRequisition = false,
): boolean {
  if (company.isQuantityOnly || isRequisition) return false
  return documentKinds[kind].priced && !(kind === 'ck' && company.isOutAtCostPrice)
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
