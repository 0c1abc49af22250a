import { computed, shallowRef } from 'vue'
import type { Id } from '@/kw/api/types'
import { decimalLimit } from '@/kw/company/company'
import type { Kind } from '@/kw/documents/kinds'
import { accAdd, type Numeric, subtr } from '@/platform/decimal'
import { announce, onAnnounced } from '@/platform/navigation'
import { addLine, goodsKey, putLine, replaceGoods } from '../chosenLines'
import { followGoods } from '../correctedGoods'
import type { DocumentLine, Goods } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { firstAmounts, typedFigure, withQuantity } from '../lineAmount'
import { listAmountRule } from '../listAmountRule'
import { ofProject } from '../project'

/**
 * The lines of the document for which goods are chosen. Whoever opened the selection hears of every change, and the
 * changes that the cart and the lines of one item make arrive here.
 */
export function useSelectedLines(
  start: DocumentLine[],
  kind: Kind,
  /** Each entry makes a line of its own; else an item has one line, which changes. */
  hasSeveralLines: (goods: Goods) => boolean,
  /** That of the document, unless each line has its own. */
  project: Id = '',
) {
  const lines = shallowRef(start)
  const isStockCount = kind === 'pd'
  const { selected, reviewed } = goodsScreens(kind)

  const byGoods = computed(() => {
    const groups = new Map<number | string, DocumentLine[]>()
    for (const line of lines.value) {
      const group = groups.get(goodsKey(line))
      if (group) group.push(line)
      else groups.set(goodsKey(line), [line])
    }
    return groups
  })

  function linesFor(goods: Goods): DocumentLine[] {
    return byGoods.value.get(goodsKey(goods)) ?? []
  }

  /** Null where nothing of the goods is chosen. */
  function quantityOf(goods: Goods): number | null {
    const held = linesFor(goods).filter(({ msl }) => msl != null)
    return held.length > 0 ? held.reduce((sum, { msl }) => accAdd(sum, msl), 0) : null
  }

  /**
   * The goods may have more than one line, or has: those of a stored document can differ in place, price or project, so
   * they are never merged, whatever the company allows by now.
   */
  function isSplit(goods: Goods): boolean {
    return hasSeveralLines(goods) || linesFor(goods).length > 1
  }

  followGoods(lines, kind)
  onAnnounced(reviewed, (changed) => { lines.value = changed }, { passesOn: true })
  onAnnounced('hpCar1', ({ hpid }, changed) => {
    lines.value = replaceGoods(lines.value, hpid, changed)
    announce('hpCar', lines.value)
  })

  /** It begins with the tax rate that was entered last. Of goods without a stock figure the books hold none. */
  function newLine(goods: DocumentLine): DocumentLine {
    const line = ofProject({ ...goods, ...firstAmounts(goods.record?.dj as Numeric, listAmountRule(kind)) }, project)
    return isStockCount ? { ...line, kcsl: goods.kcsl ?? 0 } : line
  }

  /** The line that an entry starts from: the goods' own one, or a new one. */
  function lineFor(goods: DocumentLine): DocumentLine {
    const held = isSplit(goods) ? undefined : linesFor(goods)[0]
    return held ? { ...goods, ...held } : newLine(goods)
  }

  /** On a stock count the first step takes the stock over from the books, and 0 is left by one more step down. */
  function step(goods: DocumentLine, by: 1 | -1): void {
    const msl = quantityOf(goods)
    if (by > 0) setQuantity(goods, isStockCount && msl === null ? Number(goods.kcsl ?? 0) : accAdd(msl, 1))
    else setQuantity(goods, isStockCount && msl === 0 ? null : Math.max(subtr(msl, 1), 0))
  }

  /** A typed quantity. The line stays as it is while the field is empty. */
  function enterQuantity(goods: DocumentLine, text: string): void {
    const msl = typedFigure(text, 'msl', decimalLimit(2))
    if (msl !== null) setQuantity(goods, msl)
  }

  function setQuantity(goods: DocumentLine, msl: number | null): void {
    change(putLine(lines.value, withQuantity(linesFor(goods)[0] ?? newLine(goods), msl, listAmountRule(kind)), isStockCount))
  }

  /** Takes a line that was confirmed in the sheet. Goods that are only described are never the same ones. */
  function take(line: DocumentLine): void {
    if (!line.hpid) change([...lines.value, line])
    else if (isSplit(line)) change(addLine(lines.value, line, isStockCount))
    else change(putLine(lines.value, line, isStockCount))
  }

  function change(changed: DocumentLine[]): void {
    if (changed === lines.value) return
    lines.value = changed
    announce(selected, changed)
  }

  return { lines, linesFor, quantityOf, isSplit, lineFor, step, enterQuantity, take }
}
