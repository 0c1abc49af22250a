import { isSwitchedOn } from '@/kw/company/company'
import { hasRight } from '@/kw/company/rights'
import { t } from '@/kw/locale'
import { type Kind, type KindFacts, kinds } from './kinds'

/** Whether there are prices and amounts at all. */
export function hasPrices(kind: Kind): boolean {
  return (kinds[kind] as KindFacts).priceRight !== undefined
}

/** Whether there are prices and amounts that the user may see. */
export function seesPrices(kind: Kind): boolean {
  const { priceRight, priceSwitch } = kinds[kind] as KindFacts
  if (priceSwitch && !isSwitchedOn(priceSwitch, '全局设置')) return false
  return priceRight !== undefined && hasRight(priceRight)
}

/** A price or an amount for those who may see it. */
export function priceText(value: unknown, isSeen: boolean): number | string {
  return isSeen ? Number(value) || 0 : '****'
}

/** Whether the tax is in a total, where the company knows any. */
export function taxMark({ hasTax }: { hasTax: boolean }, isTaxed: boolean): string | undefined {
  if (!hasTax) return undefined
  return isTaxed ? '含税' : '不含税'
}

/** What an amount is called where its mark stands in the caption. */
export function amountCaption(mark?: string): string {
  return `${t('金额')}${mark ? `${t('（')}${t(mark)}${t('）')}` : ''}`
}
