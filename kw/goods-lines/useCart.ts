import { shallowRef } from 'vue'
import { accAdd, subtr } from '@/platform/decimal'
import { announce } from '@/platform/navigation'
import type { DocumentLine } from './documentLine'
import { type ListAmountRule, settleAmounts } from './lineAmount'
import { listAmountRule } from './listAmountRule'
import { locationSummary } from './locations'

/**
 * The lines of a document, of which a search or a condition may show a part. Two lines can be alike in every field, so
 * a line is known by being that very object, in the whole and in the part.
 */
export function useCart(start: DocumentLine[], isStockCount: boolean) {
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
    announce('hpCar', all.value)
  }

  function remove(line: DocumentLine): void {
    exchange(new Map([[line, undefined]]))
  }

  /** A line at 0 leaves the cart; on a stock count 0 is a result, and one more step down removes it. */
  function step(stepped: DocumentLine, by: 1 | -1): void {
    if (isStockCount && by < 0 && stepped.msl === 0) return remove(stepped)
    const msl = by > 0 ? accAdd(stepped.msl, 1) : Math.max(subtr(stepped.msl, 1), 0)
    if (msl === 0 && !isStockCount) return settle(listAmountRule(), new Map([[stepped, undefined]]))
    settle(listAmountRule(), new Map([[stepped, { ...stepped, msl }]]))
  }

  /** Brings the amounts of all shown lines in order, as every step does. */
  function settle(rule: ListAmountRule, changes: Map<DocumentLine, DocumentLine | undefined>, keepAmounts = false): void {
    exchange(new Map(shown.value.map((line) => {
      const changed = changes.has(line) ? changes.get(line) : line
      return [line, changed && { ...changed, ...settleAmounts(changed, rule, keepAmounts) }]
    })))
  }

  /** Lines come in with the amounts they were given; only those without a price or a quantity have none. */
  function open(): void {
    settle({ ...listAmountRule(), taxOn: false }, new Map(), true)
  }

  function confirm(edited: DocumentLine, line: DocumentLine): void {
    const kwStr = line.kwArr ? locationSummary(line.kwArr) ?? '' : line.kwStr
    exchange(new Map([[edited, { ...line, kwStr }]]))
  }

  return { all, shown, show, remove, step, open, confirm }
}
