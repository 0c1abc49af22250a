import { shallowRef } from 'vue'
import type { Kind } from '@/kw/documents/kinds'
import { accAdd, subtr } from '@/platform/decimal'
import { announce } from '@/platform/navigation'
import { lineRules } from '../lineRules'
import type { DocumentLine } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { withQuantity } from '../lineAmount'
import { listAmountRule } from '../listAmountRule'

/**
 * The lines of a document, of which a search or a condition may show a part. Two lines can be alike in every field, so
 * a line is known by being that very object, in the whole and in the part.
 */
export function useCart(start: DocumentLine[], kind: Kind) {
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

  /** Each line for the one in its place. */
  function exchangeAll(changed: DocumentLine[]): void {
    exchange(new Map(all.value.map((line, place) => [line, changed[place]])))
  }

  function remove(line: DocumentLine): void {
    exchange(new Map([[line, undefined]]))
  }

  function step(line: DocumentLine, by: 1 | -1): void {
    const msl = by > 0 ? accAdd(line.msl, 1) : oneLess(line)
    exchange(new Map([[line, msl === undefined ? undefined : withQuantity(line, msl, listAmountRule(kind))]]))
  }

  /** A line at 0 leaves the cart; on a stock count 0 is a result, and one more step down removes it. */
  function oneLess(line: DocumentLine): number | undefined {
    if (lineRules[kind].isApplication) return Math.max(subtr(line.msl, 1), 1)
    const msl = Math.max(subtr(line.msl, 1), 0)
    const isGone = isStockCount ? line.msl === 0 : msl === 0
    return isGone ? undefined : msl
  }

  function confirm(edited: DocumentLine, line: DocumentLine): void {
    exchange(new Map([[edited, line]]))
  }

  return { all, shown, show, exchangeAll, remove, step, confirm }
}
