import type { UserProfile } from '@/kw/api/session'
import type { CompanySettings } from '@/kw/company/company'
import { type DocumentKind, documentKinds } from './documentKinds'

type Company = Pick<CompanySettings, 'hasBatches' | 'mayRepeatGoods' | 'serialNumbers'>

/** How lines come about in the goods selection. */
export interface SelectionPolicy {
  /** Each entry makes a line of its own; else a goods has one line, which changes. */
  hasSeveralLines: boolean
  hasSteppers: boolean
}

export function selectionPolicy(kind: DocumentKind, company: Company, profile: UserProfile): SelectionPolicy {
  const countsByLocation = Boolean(profile.isstratkw) && kind === 'pd'
  const needsLocation = Boolean(profile.isstratkw) && documentKinds[kind].location === 'required'
  return {
    hasSeveralLines: company.mayRepeatGoods || company.hasBatches || countsByLocation,
    hasSteppers: !company.mayRepeatGoods && !company.hasBatches && !needsLocation && !needsSerialNumbers(kind, company),
  }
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
