import { shallowRef } from 'vue'
import { companySettings } from '@/kw/company/company'
import { accAdd, subtr } from '@/platform/decimal'
import { announce } from '@/platform/navigation'
import { type DocumentKind, documentKinds } from '../documentKinds'
import type { DocumentLine } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { type ListAmountRule, settleAmounts } from '../lineAmount'
import { listAmountRule } from '../listAmountRule'
import { amountsFollowSteps } from '../listPolicy'
import { locationSummary } from '../locations'

/**
 * The lines of a document, of which a search or a condition may show a part. Two lines can be alike in every field, so
 * a line is known by being that very object, in the whole and in the part.
 */
export function useCart(start: DocumentLine[], kind: DocumentKind) {
  const isStockCount = kind === 'pd'
  const all = shallowRef(start)
  const shown = shallowRef(start)

  function show(matches: (line: DocumentLine) => boolean): void {
    shown.value = all.value.filter(matches)
  }

  /** A line that is exchanged for nothing leaves the cart. Every screen below hears of the change. */
  function exchange(changes: Map<DocumentLine, DocumentLine | undefined>): void {
    const change = (lines: DocumentLine[]) =>
      lines.map((line) => changes.has(line) ? changes.get(line) : line).filter((line) => line !== undefined)
    all.value = change(all.value)
    shown.value = change(shown.value)
    announce(goodsScreens(kind).reviewed, all.value)
  }

  function remove(line: DocumentLine): void {
    exchange(new Map([[line, undefined]]))
  }

  function step(stepped: DocumentLine, by: 1 | -1): void {
    const next = by > 0 ? { ...stepped, msl: accAdd(stepped.msl, 1) } : oneLess(stepped)
    settle(listAmountRule(kind), (line) => line === stepped ? next : line, !amountsFollowSteps(kind, companySettings()))
  }

  /** A line at 0 leaves the cart; on a stock count 0 is a result, and one more step down removes it. */
  function oneLess(line: DocumentLine): DocumentLine | undefined {
    if (documentKinds[kind].isApplication) return { ...line, msl: Math.max(subtr(line.msl, 1), 1) }
    const msl = Math.max(subtr(line.msl, 1), 0)
    const isGone = isStockCount ? line.msl === 0 : msl === 0
    return isGone ? undefined : { ...line, msl }
  }

  /** Lines come in with the amounts they were given; only those without a price or a quantity have none. */
  function open(): void {
    settle({ ...listAmountRule(kind), taxOn: false }, (line) => line, true)
  }

  /** Brings the amounts of all shown lines in order, as every step does. */
  function settle(
    rule: ListAmountRule,
    change: (line: DocumentLine) => DocumentLine | undefined,
    keepAmounts = false,
  ): void {
    exchange(new Map(shown.value.map((line) => {
      const changed = change(line)
      return [line, changed && withAmounts(changed, settleAmounts(changed, rule, keepAmounts))]
    })))
  }

  function confirm(edited: DocumentLine, line: DocumentLine): void {
    const kwStr = line.kwArr ? locationSummary(line.kwArr) ?? '' : line.kwStr
    exchange(new Map([[edited, { ...line, kwStr }]]))
  }

  return { all, shown, show, remove, step, open, confirm }
}

/** A line whose amounts were in order stays the same object, so that the list does not draw it again. */
function withAmounts(line: DocumentLine, amounts: ReturnType<typeof settleAmounts>): DocumentLine {
  const isSame = (Object.keys(amounts) as (keyof typeof amounts)[]).every((field) => line[field] === amounts[field])
  return isSame ? line : { ...line, ...amounts }
}
