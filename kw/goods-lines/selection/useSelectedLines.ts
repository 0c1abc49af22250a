import { computed, shallowRef } from 'vue'
import { decimalLimit } from '@/kw/company/company'
import { accAdd, subtr } from '@/platform/decimal'
import { announce, onAnnounced } from '@/platform/navigation'
import { addLine, goodsKey, putLine, replaceGoods } from '../chosenLines'
import type { DocumentKind } from '../documentKinds'
import type { DocumentLine, Goods } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { typedFigure, withQuantity } from '../lineAmount'
import { listAmountRule } from '../listAmountRule'

/**
 * The lines of the document for which goods are chosen. Whoever opened the selection hears of every change, and the
 * changes that the cart and the lines of one goods make arrive here.
 */
export function useSelectedLines(
  start: DocumentLine[],
  { kind, hasSeveralLines }: {
    kind: DocumentKind
    /** Each entry makes a line of its own; else a goods has one line, which changes. */
    hasSeveralLines: (goods: Goods) => boolean
  },
) {
  const lines = shallowRef(start)
  const isStockCount = kind === 'pd'
  const { selected, reviewed } = goodsScreens(kind)

  const quantities = computed(() => {
    const sums = new Map<number | string, number>()
    for (const line of lines.value) {
      if (line.msl != null) sums.set(goodsKey(line), accAdd(sums.get(goodsKey(line)), line.msl))
    }
    return sums
  })

  onAnnounced(reviewed, (changed) => { lines.value = changed }, { passesOn: true })
  onAnnounced('hpCar1', ({ hpid }, changed) => {
    lines.value = replaceGoods(lines.value, hpid, changed)
    announce('hpCar', lines.value)
  })

  /** The one line of a goods. Older documents may have several; together they become one. */
  function heldLine(goods: Goods): DocumentLine | undefined {
    const key = goodsKey(goods)
    const last = lines.value.findLast((line) => goodsKey(line) === key)
    return last && withQuantity(last, quantities.value.get(key) ?? null, listAmountRule(kind))
  }

  /** The line that an entry starts from: the goods' own one, or a new one. */
  function lineFor(goods: DocumentLine): DocumentLine {
    return { ...goods, ...hasSeveralLines(goods) ? undefined : heldLine(goods) }
  }

  /** On a stock count the first step takes the stock over from the books, and 0 is left by one more step down. */
  function step(goods: DocumentLine, by: 1 | -1): void {
    const line = heldLine(goods) ?? goods
    if (by > 0) setQuantity(line, isStockCount && line.msl == null ? Number(goods.kcsl ?? 0) : accAdd(line.msl, 1))
    else setQuantity(line, isStockCount && line.msl === 0 ? null : Math.max(subtr(line.msl, 1), 0))
  }

  /** A typed quantity. The line stays as it is while the field is empty. */
  function enterQuantity(goods: DocumentLine, text: string): void {
    const msl = typedFigure(text, 'msl', decimalLimit(2))
    if (msl !== null) setQuantity(heldLine(goods) ?? goods, msl)
  }

  /** Takes a line that was confirmed in the sheet. Goods that are only described are never the same ones. */
  function take(line: DocumentLine): void {
    if (!line.hpid) change([...lines.value, line])
    else if (!hasSeveralLines(line)) change(putLine(lines.value, line, isStockCount))
    else change(addLine(lines.value, line, isStockCount))
  }

  function setQuantity(line: DocumentLine, msl: number | null): void {
    change(putLine(lines.value, withQuantity(line, msl, listAmountRule(kind)), isStockCount))
  }

  function change(changed: DocumentLine[]): void {
    if (changed === lines.value) return
    lines.value = changed
    announce(selected, changed)
  }

  return { lines, quantities, lineFor, step, enterQuantity, take }
}
