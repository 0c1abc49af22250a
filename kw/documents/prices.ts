import { hasRight } from '@/kw/company/rights'
import { type Kind, type KindFacts, kinds } from './kinds'

/** Whether there are prices and amounts at all. */
export function hasPrices(kind: Kind): boolean {
  return (kinds[kind] as KindFacts).priceRight !== undefined
}

/** Whether the user may see the prices and amounts of stored documents. */
export function seesPrices(kind: Kind): boolean {
  const { priceRight } = kinds[kind] as KindFacts
  return priceRight !== undefined && hasRight(priceRight)
}

/** A price or an amount for those who may see it. */
export function priceText(value: unknown, isSeen: boolean): string {
  return isSeen ? String(value || 0) : '****'
}
