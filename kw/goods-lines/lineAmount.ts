import type { DecimalLimit } from '@/kw/company/company'
import { accAdd, accDiv, accMul, type Numeric, roundTo, subtr } from '@/platform/decimal'
import type { DocumentLine, Figure, Rate } from './documentLine'

export interface AmountRule {
  places: DecimalLimit
  /** Prices are entered with tax. */
  taxInclusive: boolean
}

/** The rule for lists of lines, where a line may still lack its tax rate. */
export interface ListAmountRule extends AmountRule {
  taxOn: boolean
  /** The rate for lines without one. */
  defaultRate: Rate
}

export type Amounts = Partial<Record<'dj' | 'zj' | 'taxdj' | 'taxzj', Figure>>

export type AmountField = 'msl' | keyof Amounts

/** A rate somebody entered counts also as "0"; the number 0 was filled in where no default is stored. */
export function hasRate(rate: Rate | undefined): rate is number | string {
  return rate != null && rate !== '' && rate !== 0
}

/** What a typed figure becomes. Prices may stay empty, amounts may not. A quantity that is not entered is null. */
export function typedFigure(text: string, field: 'msl', places: DecimalLimit): number | null
export function typedFigure(text: string, field: keyof Amounts, places: DecimalLimit): number | ''
export function typedFigure(text: string, field: AmountField, places: DecimalLimit): number | '' | null {
  const isEmpty = text.trim() === ''
  if (isEmpty && field === 'msl') return null
  if (isEmpty && isPrice(field)) return ''
  const figure = roundTo(text, field === 'msl' ? places.msl : isPrice(field) ? places.dj : places.zj)
  return Math.abs(figure)
}

/** The prices and amounts of a line after somebody changed one of its figures: the other ones follow it. */
export function followEdit(line: DocumentLine, edited: AmountField, rule: AmountRule): Amounts {
  const { dj, zj, taxdj, taxzj } = line
  const amounts: Amounts = { dj, zj, taxdj, taxzj }
  const quantity = Number(line.msl)
  const factor = taxFactor(line.taxRate)
  const { price, amount } = rounding(rule.places)

  switch (edited) {
    case 'msl':
      return followQuantity(line, rule)
    case 'dj':
      if (quantity > 0) amounts.zj = amount(accMul(quantity, dj))
      return { ...amounts, ...taxedFromPrice(line, dj, rule.places) }
    case 'zj':
      if (quantity <= 0) return amounts
      amounts.dj = price(accDiv(zj, quantity))
      return { ...amounts, ...taxedFromPrice(line, amounts.dj, rule.places) }
    case 'taxdj':
      if (!isFilled(taxdj)) return { dj: '', zj: '', taxdj, taxzj: '' }
      amounts.dj = price(accDiv(taxdj, factor))
      if (quantity <= 0) return amounts
      return { ...amounts, zj: amount(accMul(quantity, amounts.dj)), taxzj: amount(accMul(quantity, taxdj)) }
    case 'taxzj':
      if (quantity <= 0) return amounts
      amounts.taxdj = price(accDiv(taxzj, quantity))
      amounts.dj = price(accDiv(amounts.taxdj, factor))
      return { ...amounts, zj: amount(accMul(quantity, amounts.dj)) }
  }
}

/** The same after a change of the tax rate. */
export function followRate(line: DocumentLine, rule: AmountRule): Amounts {
  if (isFilled(line.msl)) return followEdit(line, 'msl', rule)
  return followEdit(line, rule.taxInclusive ? 'taxdj' : 'taxzj', rule)
}

/**
 * Brings a line of a list in order after its quantity changed. `keepAmount` leaves an amount that was entered by
 * hand; with tax on, the amount always follows the price.
 */
export function settleAmounts(line: DocumentLine, rule: ListAmountRule, keepAmount = false): Amounts & { taxRate?: Rate } {
  const { dj, zj, taxdj, taxzj, taxRate } = line
  const amounts = { dj, zj, taxdj, taxzj, taxRate }
  if (!isFilled(dj) || line.msl === 0) amounts.zj = 0
  else if (!keepAmount) amounts.zj = rounding(rule.places).amount(accMul(line.msl, dj))

  if (!rule.taxOn || !(hasRate(taxRate) || hasRate(rule.defaultRate))) {
    // Lines of older documents may still have taxed prices.
    if (!keepAmount && isFilled(taxdj)) amounts.taxzj = rounding(rule.places).amount(accMul(line.msl, taxdj))
    return amounts
  }
  amounts.taxRate = hasRate(taxRate) ? taxRate : rule.defaultRate
  return { ...amounts, ...followQuantity({ ...line, ...amounts }, rule) }
}

/** The line with a quantity that nobody has typed, such as a scanned one: amounts of the old quantity go. */
export function withQuantity(line: DocumentLine, msl: number | null, rule: ListAmountRule): DocumentLine {
  const changed = { ...line, msl }
  return { ...changed, ...settleAmounts(changed, rule) }
}

/** The first prices of a goods, from the price that the server proposes. */
export function proposedPrices(proposed: Numeric, rule: ListAmountRule): { dj: Figure, taxdj: Figure } {
  if (!(Number(proposed) > 0)) return { dj: '', taxdj: '' }
  const { price } = rounding(rule.places)
  const factor = taxFactor(rule.defaultRate)
  if (rule.taxOn && rule.taxInclusive) {
    const taxdj = price(proposed)
    return { dj: price(accDiv(taxdj, factor)), taxdj }
  }
  const dj = price(proposed)
  return { dj, taxdj: price(accMul(dj, factor)) }
}

export interface DocumentTotals {
  msl: number
  zj: number
  taxzj: number
}

export function documentTotals(lines: DocumentLine[]): DocumentTotals {
  return { msl: sumOf(lines, 'msl'), zj: sumOf(lines, 'zj'), taxzj: sumOf(lines, 'taxzj') }
}

export interface CountTotals {
  gains: { lines: number, quantity: number }
  losses: { lines: number, quantity: number }
}

/** How the counted quantities of a stock count differ from the books. */
export function countTotals(lines: DocumentLine[]): CountTotals {
  const gains = lines.map((line) => subtr(line.msl, line.kcsl)).filter((gain) => gain > 0)
  const losses = lines.map((line) => subtr(line.kcsl, line.msl)).filter((loss) => loss > 0)
  return {
    gains: { lines: gains.length, quantity: gains.reduce(accAdd, 0) },
    losses: { lines: losses.length, quantity: losses.reduce(accAdd, 0) },
  }
}

/**
 * Entered with tax, the price comes from the taxed price; else everything comes from the price. So it does for a line
 * that never had a taxed price: its price must not get lost.
 */
function followQuantity(line: DocumentLine, { taxInclusive, places }: AmountRule): Amounts {
  const { price, amount } = rounding(places)
  const quantity = Number(line.msl)
  const factor = taxFactor(line.taxRate)
  if (taxInclusive && (isFilled(line.taxdj) || !isFilled(line.dj))) {
    const dj = price(accDiv(line.taxdj, factor))
    const zj = quantity > 0 ? amount(accMul(dj, quantity)) : 0
    return { dj, zj, taxdj: line.taxdj, taxzj: amount(accMul(quantity, line.taxdj)) }
  }
  const zj = amount(accMul(quantity, line.dj))
  const taxzj = amount(accMul(zj, factor))
  return { dj: line.dj, zj, taxdj: quantity > 0 ? price(accDiv(taxzj, quantity)) : line.taxdj, taxzj }
}

/** Without a rate nothing is known about the price with tax. */
function taxedFromPrice(line: DocumentLine, dj: Figure | undefined, places: DecimalLimit): Amounts {
  if (!isFilled(line.taxRate)) return { taxdj: '', taxzj: '' }
  const { price, amount } = rounding(places)
  const taxdj = price(accMul(dj, taxFactor(line.taxRate)))
  const quantity = Number(line.msl)
  return { taxdj, taxzj: quantity > 0 ? amount(accMul(taxdj, quantity)) : '' }
}

function taxFactor(rate: Rate | undefined): number {
  return accDiv(accAdd(100, rate), 100)
}

function rounding(places: DecimalLimit): Record<'price' | 'amount', (value: Numeric) => number> {
  return { price: (value) => roundTo(value, places.dj), amount: (value) => roundTo(value, places.zj) }
}

function isPrice(field: AmountField): boolean {
  return field === 'dj' || field === 'taxdj'
}

function isFilled(value: Numeric): boolean {
  return Number(value) !== 0 && !Number.isNaN(Number(value))
}

function sumOf(lines: DocumentLine[], field: 'msl' | 'zj' | 'taxzj'): number {
  return lines.reduce((sum, line) => accAdd(sum, line[field]), 0)
}
