import type { CompanySettings } from '@/kw/company/company'
import {
  addLine, type AmountRule, asAgreed, beyondOpen, type DocumentLine, type Goods, hasSeveralLines as hasSeveralLinesIn, replaceLines,
  restBeside, withOpenQuantity, withQuantity,
} from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { accAdd, subtr } from '@/platform/decimal'

type Company = Pick<CompanySettings, 'hasBatches' | 'mayRepeatGoods'>

/** The lines of the stock document that carry out one line of the order. Another one may have the same goods. */
export function linesFor(lines: DocumentLine[], { currentIndex }: DocumentLine): DocumentLine[] {
  return lines.filter((line) => line.currentIndex === currentIndex)
}

/** How much of each line of the order is carried out now, by its place. */
export function executedQuantities(lines: DocumentLine[]): Map<number, number> {
  const sums = new Map<number, number>()
  for (const { currentIndex = 0, msl } of lines) sums.set(currentIndex, accAdd(sums.get(currentIndex), msl))
  return sums
}

/** The lines with what their order waits for by now. Somebody may have changed the order, so that theirs has another place, or none. */
export function withOpenOrder(lines: DocumentLine[], orderLines: DocumentLine[]): DocumentLine[] {
  const idOf = ({ record, currentIndex }: DocumentLine) => record?.orderdetailid ?? currentIndex
  return lines.map((line) => {
    const { currentIndex, dzxsl = 0 } = orderLines.find((ordered) => idOf(ordered) === idOf(line)) ?? {}
    return { ...line, currentIndex, dzxsl }
  })
}

/** The lines at what their order asks by now, but for those that somebody has priced himself. */
export function atOrderPrices(lines: DocumentLine[], orderLines: DocumentLine[], rule: AmountRule): DocumentLine[] {
  return lines.reduce<DocumentLine[]>((done, line) => {
    const [ordered] = linesFor(orderLines, line)
    const isChanged = ordered && String(orderedPrice(line)) !== String(orderedPrice(ordered))
    const isPricedByHand = !line.agreed && line.dj != null
    if (!isChanged || isPricedByHand) return [...done, line]
    const { dj, zj, taxRate, taxdj, taxzj, agreed, record } = withQuantity(restOf(ordered, linesFor(done, line), rule), line.msl, rule)
    return [...done, { ...line, dj, zj, taxRate, taxdj, taxzj, agreed, record }]
  }, [])
}

/** What the order has asked when the line was made, without tax and with it. */
function orderedPrice({ record = {} }: DocumentLine): number[] {
  return [record.dj, record.taxdj].map((price) => Number(price ?? 0))
}

/** Of which goods the order has another price than before, in words. */
export function changedPrices(before: DocumentLine[], now: DocumentLine[]): string {
  const news = now.flatMap((line, place) => {
    const [former, present] = [orderedPrice(before[place]!), orderedPrice(line)]
    if (String(former) === String(present)) return []
    const price = former[0] === present[0] ? `${t('含税单价')} ${line.taxdj ?? 0}` : `${t('单价')} ${line.dj ?? 0}`
    return `${line.hpmc}${t('：')}${price}`
  })
  return [...new Set(news)].join('\n')
}

/** Of which goods more is carried out than the order waits for, in words. */
export function beyondOrder(lines: DocumentLine[]): string {
  const quantities = executedQuantities(lines)
  const first = lines.filter((line) => linesFor(lines, line)[0] === line)
  return beyondOpen(first.map(({ hpmc, currentIndex = 0, dzxsl = 0 }) => ({ hpmc, msl: quantities.get(currentIndex)!, open: dzxsl })), '待执行数量')
}

/** An order is carried out by stock-ins or stock-outs, which have the same rule. */
export function hasSeveralLines(goods: Goods, company: Company): boolean {
  return hasSeveralLinesIn(goods, 'ck', company)
}

/** Where an entry starts: at the line that is there, or at a new one for all that is left. */
export function startOf(orderLine: DocumentLine, lines: DocumentLine[], company: Company, rule: AmountRule): DocumentLine {
  const made = linesFor(lines, orderLine)
  const held = hasSeveralLines(orderLine, company) ? undefined : made.at(-1)
  return held ? { ...held, bckkc: orderLine.bckkc } : restOf(orderLine, made, rule)
}

/** What is left of a line of the order beside what is `made` of it. */
function restOf(orderLine: DocumentLine, made: DocumentLine[], rule: AmountRule): DocumentLine {
  const left = made.reduce((rest, { msl }) => subtr(rest, msl), Number(orderLine.dzxsl))
  return restBeside(made, wholeOf(orderLine, rule), rule) ?? taken(orderLine, left > 0 ? left : null, rule)
}

function taken(orderLine: DocumentLine, msl: number | null, rule: AmountRule): DocumentLine {
  return withQuantity(wholeOf(orderLine, rule), msl, rule)
}

/** The line with all that the order waits for: its parts cost together what was agreed. */
export function wholeOf(orderLine: DocumentLine, rule: AmountRule): DocumentLine {
  return asAgreed(withOpenQuantity(orderLine, Number(orderLine.dzxsl), rule), rule)
}

/** The document with a line that was entered. */
export function take(lines: DocumentLine[], line: DocumentLine, company: Company): DocumentLine[] {
  return hasSeveralLines(line, company) ? addLine(lines, line, false) : put(lines, line)
}

/** One more or one less. The first step takes all that the order waits for. */
export function step(lines: DocumentLine[], orderLine: DocumentLine, by: 1 | -1, rule: AmountRule): DocumentLine[] {
  const line = linesFor(lines, orderLine).at(-1)
  if (!line) return by > 0 ? count(lines, orderLine, orderLine.dzxsl || 1, rule) : lines
  return count(lines, orderLine, by > 0 ? accAdd(line.msl, 1) : Math.max(subtr(line.msl, 1), 0), rule)
}

/** So many are carried out of a line of the order that has no more than one. */
export function count(lines: DocumentLine[], orderLine: DocumentLine, msl: number, rule: AmountRule): DocumentLine[] {
  return put(lines, withQuantity(linesFor(lines, orderLine).at(-1) ?? wholeOf(orderLine, rule), msl, rule))
}

/** Exchanges what carries out one line of the order. */
export function replaceFor(lines: DocumentLine[], { currentIndex }: DocumentLine, replacement: DocumentLine[]): DocumentLine[] {
  return replaceLines(lines, (line) => line.currentIndex === currentIndex, replacement)
}

/** The only line for its line of the order; without a quantity there is none. The document keeps the order of its order. */
function put(lines: DocumentLine[], line: DocumentLine): DocumentLine[] {
  const isChosen = Number(line.msl) > 0
  return replaceFor(lines, line, isChosen ? [{ ...line, repeatIndex: `0${line.hpid}` }] : [])
    .sort((one, other) => Number(one.currentIndex) - Number(other.currentIndex))
}
