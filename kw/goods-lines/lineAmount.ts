import type { DecimalLimit } from '@/kw/company/company'
import { accAdd, accDiv, accMul, type Numeric, roundTo, subtr } from '@/platform/decimal'
import type { Agreed, DocumentLine, Figure, Rate } from './documentLine'

export interface AmountRule {
  places: DecimalLimit
  hasTax: boolean
  /** Prices are entered with tax. */
  taxInclusive: boolean
}

/** The rule with what new lines begin with. */
export interface ListAmountRule extends AmountRule {
  /** Whether they have a price. */
  hasAmounts: boolean
  defaultRate: Rate
}

export type Amounts = Partial<Record<'dj' | 'zj' | 'taxdj' | 'taxzj', Figure>>

/** A price and its total belong together, without tax and with it. */
interface Side {
  price: 'dj' | 'taxdj'
  total: 'zj' | 'taxzj'
}

const net: Side = { price: 'dj', total: 'zj' }
const gross: Side = { price: 'taxdj', total: 'taxzj' }

/** What a typed figure becomes; nothing, where the field is empty. */
export function typedFigure(text: string, field: 'msl' | keyof Amounts, places: DecimalLimit): number | null {
  if (text.trim() === '') return null
  return Math.abs(roundTo(text, places[field === 'taxdj' ? 'dj' : field === 'taxzj' ? 'zj' : field]))
}

/**
 * The line with another quantity. Its price stays and the totals follow, unless it has no price but a total: then the total
 * stays. What has no amounts gets none. A part of an order's line follows the order's line instead, without tax and with it.
 */
export function withQuantity(line: DocumentLine, msl: number | null, rule: AmountRule): DocumentLine {
  if (msl === line.msl) return line
  const changed = { ...line, msl, ...line.msl2 == null ? {} : { msl2: msl } }
  if (line.agreed) {
    if (msl === line.agreed.msl) return { ...changed, ...line.agreed }
    const { dj, taxdj } = line.agreed
    return { ...changed, dj, zj: totalOf(msl, line.agreed, net, rule), taxdj, taxzj: totalOf(msl, line.agreed, gross, rule) }
  }
  const side = leading(line, rule)
  const [price, total] = [line[side.price], line[side.total]]
  if (price == null) return total == null ? changed : withAmount(changed, side.total, total, rule)
  return withOtherSide({ ...changed, [side.total]: totalOf(msl, line, side, rule) }, side, rule)
}

/** The line after somebody entered a price or an amount: the other ones follow it. */
export function withAmount(line: DocumentLine, field: keyof Amounts, value: number | null, rule: AmountRule): DocumentLine {
  const side = field === 'dj' || field === 'zj' ? net : gross
  const changed = { ...line, [field]: value, agreed: undefined }
  const quantity = Number(line.msl)
  if (value === null && field === side.price) return { ...changed, dj: null, zj: null, taxdj: null, taxzj: null }
  if (field === side.total) {
    if (!(quantity > 0)) return changed
    changed[side.price] = roundTo(accDiv(value, quantity), rule.places.dj)
  } else if (quantity > 0) {
    changed[side.total] = roundTo(accMul(quantity, value), rule.places.zj)
  }
  if (side === net && line.taxRate == null) return { ...changed, taxdj: null, taxzj: null }
  return withOtherSide(changed, side, rule, true)
}

/** The line under another tax rate. What was entered stays, with tax or without. */
export function withRate(line: DocumentLine, taxRate: Rate, rule: AmountRule): DocumentLine {
  return withOtherSide({ ...line, taxRate, agreed: undefined }, leading(line, rule), rule)
}

/**
 * A line with all that is open of it, at the totals that were told for that. Servers may tell others, those of the whole
 * document: such a one is further from its price than rounding explains, and the price alone counts.
 */
export function withOpenQuantity(line: DocumentLine, msl: number, rule: AmountRule): DocumentLine {
  const exact = ({ price }: Side) => accMul(msl, line[price])
  const isOpenTotal = (side: Side) => line[side.price] == null
    || isRounded(line[side.price], msl, line[side.total], rule.places, isNear(line[side.total], exact(side)) ? SEVERAL : 2)
  if (!isOpenTotal(net) && !isOpenTotal(gross)) return withQuantity(line, msl, rule)
  const openTotal = (side: Side) => isOpenTotal(side) ? line[side.total] : roundTo(exact(side), rule.places.zj)
  return { ...line, msl, zj: openTotal(net), taxzj: openTotal(gross) }
}

/** What is open of an order's line, as something of which parts are taken: together they cost what it does. */
export function asAgreed(line: DocumentLine, rule: AmountRule): DocumentLine {
  const side = leading(line, rule)
  if (line[side.price] == null) return line
  const { msl, dj, zj, taxdj, taxzj } = hasFigures(line, otherSide(side)) ? line : withOtherSide(line, side, rule)
  return { ...line, agreed: { msl, dj, zj, taxdj, taxzj } }
}

/**
 * All that is left of an order's line beside the parts that are made of it, at what is left of its amount; nothing, where somebody has
 * entered other prices for them.
 */
export function restBeside(made: DocumentLine[], whole: DocumentLine, rule: AmountRule): DocumentLine | undefined {
  const { agreed } = whole
  const isAsAgreed = made.every((part) => part.agreed?.dj === agreed?.dj && part.agreed?.taxdj === agreed?.taxdj)
  if (!agreed || made.length === 0 || !isAsAgreed) return undefined
  const { msl, zj, taxzj } = documentTotals(made)
  const left = subtr(agreed.msl, msl)
  if (left <= 0) return undefined
  return asAgreed({ ...whole, ...agreed, msl: left, zj: subtr(agreed.zj, zj), taxzj: subtr(agreed.taxzj, taxzj) }, rule)
}

/** The first figures of an item, from the price that the server proposes. */
export function firstAmounts(proposed: Numeric, rule: ListAmountRule): Pick<DocumentLine, 'taxRate' | keyof Amounts> {
  const taxRate = rule.hasAmounts && rule.hasTax ? rule.defaultRate : null
  const line: DocumentLine = { hpid: 0, msl: null, dj: null, zj: null, taxdj: null, taxzj: null, taxRate }
  const price = rule.hasAmounts && Number(proposed) > 0 ? roundTo(proposed, rule.places.dj) : null
  const { dj, zj, taxdj, taxzj } = withAmount(line, rule.hasTax && rule.taxInclusive ? 'taxdj' : 'dj', price, rule)
  return { dj, zj, taxdj, taxzj, taxRate }
}

export interface DocumentTotals {
  msl: number
  zj: number
  taxzj: number
}

export function documentTotals(lines: DocumentLine[]): DocumentTotals {
  return { msl: sumOf(lines, 'msl'), zj: sumOf(lines, 'zj'), taxzj: sumOf(lines, 'taxzj') }
}

/** The side that the other one follows: the only one with figures, else that on which prices are entered. */
function leading(line: DocumentLine, { hasTax, taxInclusive }: AmountRule): Side {
  const isWithTax = hasFigures(line, net) === hasFigures(line, gross) ? taxInclusive : hasFigures(line, gross)
  return hasTax && isWithTax ? gross : net
}

function hasFigures(line: DocumentLine, { price, total }: Side): boolean {
  return Boolean(Number(line[price]) || Number(line[total]))
}

function otherSide(side: Side): Side {
  return side === net ? gross : net
}

/**
 * Works out one side from the other. A price that was just typed, or that holds the tax, converts by itself, else the total does.
 * Companies without tax get no taxed figures, but lines from a time with tax keep theirs.
 */
function withOtherSide(line: DocumentLine, from: Side, { places, hasTax }: AmountRule, isTyped = false): DocumentLine {
  const to = otherSide(from)
  if (to === gross && !hasTax && !Number(line.taxdj) && !Number(line.taxzj)) return line
  const factor = accDiv(accAdd(100, line.taxRate), 100)
  const converted = (value: Numeric) => from === net ? accMul(value, factor) : accDiv(value, factor)

  const quantity = Number(line.msl)
  const isEmpty = line[from.price] == null && line[from.total] == null
  const price = isEmpty ? null : roundTo(converted(line[from.price]), places.dj)
  if (isEmpty || !(quantity > 0)) return { ...line, [to.price]: price, [to.total]: null }
  if (line.taxRate === 0) return { ...line, [to.price]: line[from.price], [to.total]: roundTo(line[from.total], places.zj) }
  if ((isTyped || from === gross) && makes(line[from.price], quantity, line[from.total], places)) {
    const exact = converted(line[from.price])
    return { ...line, [to.price]: price, [to.total]: roundTo(accMul(isNear(price, exact) ? price : exact, quantity), places.zj) }
  }
  const total = roundTo(converted(line[from.total]), places.zj)
  return { ...line, [to.price]: roundTo(accDiv(total, quantity), places.dj), [to.total]: total }
}

/** What another quantity of a line costs: by its price, or by what that was rounded from where it makes another total. */
function totalOf(msl: Numeric, line: Agreed, side: Side, { places }: AmountRule): number {
  const [price, total] = [line[side.price], line[side.total]]
  const isExact = makes(price, line.msl, total, places) || !isRounded(price, line.msl, total, places)
  return roundTo(isExact ? accMul(msl, price) : accDiv(accMul(msl, total), line.msl), places.zj)
}

/**
 * What is left of a line bears the rounding of all parts that have come before. Nobody tells how many: seldom more than these, and
 * where their rounding would be much of the amount, just one.
 */
const SEVERAL = 5

/** Whether nothing but rounding lies between a total and what its price makes. */
function isRounded(price: Numeric, quantity: Numeric, total: Numeric, places: DecimalLimit, parts = 1): boolean {
  const rounding = accDiv(accAdd(accMul(quantity, 10 ** -places.dj), accMul(parts, 10 ** -places.zj)), 2)
  return Math.abs(subtr(total, accMul(price, quantity))) <= rounding
}

/** Whether a price makes the total of a quantity, but for the cent that rounding explains. */
function makes(price: Numeric, quantity: Numeric, total: Numeric, places: DecimalLimit): boolean {
  const made = roundTo(accMul(price, quantity), places.zj)
  return Math.abs(subtr(made, total)) <= 10 ** -places.zj && isNear(made, Number(total ?? 0))
}

/** To a hundredth: a cent of rounding is much where something costs a few cents. */
function isNear(figure: Numeric, exact: number): boolean {
  return Math.abs(subtr(figure, exact)) * 100 <= exact
}

function sumOf(lines: DocumentLine[], field: 'msl' | 'zj' | 'taxzj'): number {
  return lines.reduce((sum, line) => accAdd(sum, line[field]), 0)
}
