import { computed, shallowRef } from 'vue'
import { companySettings, decimalLimit } from '@/kw/company/company'
import { accAdd, subtr } from '@/platform/decimal'
import { announce, onAnnounced } from '@/platform/navigation'
import { readStored } from '@/platform/storage'
import { addLine, goodsKey, putLine, replaceGoods } from '../chosenLines'
import type { DocumentKind } from '../documentKinds'
import type { DocumentLine, Goods, Rate } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { settleAmounts, typedFigure } from '../lineAmount'
import { listAmountRule } from '../listAmountRule'
import { amountsFollowSteps } from '../listPolicy'

/**
 * The lines of the document for which goods are chosen. Whoever opened the selection hears of every change, and the
 * changes that the cart and the lines of one goods make arrive here.
 */
export function useSelectedLines(
  start: DocumentLine[],
  { kind, hasSeveralLines, isListed }: {
    kind: DocumentKind
    /** Each entry makes a line of its own; else a goods has one line, which changes. */
    hasSeveralLines: (goods: Goods) => boolean
    /** Amounts are brought in order for the goods that the list shows. */
    isListed: (line: DocumentLine) => boolean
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
    return last && { ...last, msl: quantities.value.get(key) ?? null }
  }

  /** The line that an entry starts from: the goods' own one, or a new one. */
  function lineFor(goods: DocumentLine): DocumentLine {
    const line = { ...goods, ...hasSeveralLines(goods) ? undefined : heldLine(goods) }
    return { ...line, taxRate: line.taxRate ?? readStored<Rate>('taxRate') ?? 0 }
  }

  /** On a stock count the first step takes the stock over from the books, and 0 is left by one more step down. */
  function step(goods: DocumentLine, by: 1 | -1): void {
    const line = heldLine(goods) ?? goods
    if (by > 0) put({ ...line, msl: isStockCount && line.msl == null ? Number(goods.kcsl ?? 0) : accAdd(line.msl, 1) })
    else put({ ...line, msl: isStockCount && line.msl === 0 ? null : Math.max(subtr(line.msl, 1), 0) })
  }

  /** A typed quantity. The line stays as it is while the field is empty. */
  function enterQuantity(goods: DocumentLine, text: string): void {
    const msl = typedFigure(text, 'msl', decimalLimit(2))
    if (msl !== null) put({ ...heldLine(goods) ?? goods, msl })
  }

  /** Takes a line that was confirmed in the sheet. Goods that are only described are never the same ones. */
  function take(line: DocumentLine): void {
    if (!line.hpid) change([...lines.value, line])
    else if (!hasSeveralLines(line)) put(line, !companySettings().isOutAtCostPrice)
    else change(addLine(lines.value, line, isStockCount, listAmountRule(kind).places.zj))
  }

  function put(line: DocumentLine, keepAmounts = false): void {
    const rule = listAmountRule(kind)
    change(putLine(lines.value, line, isStockCount).map((other) => ({
      ...other,
      ...isListed(other) ? settleAmounts(other, rule, keepAmounts || !amountsFollowSteps(kind, companySettings())) : {},
      repeatIndex: `0${other.hpid}`,
    })))
  }

  function change(changed: DocumentLine[]): void {
    if (changed === lines.value) return
    lines.value = changed
    announce(selected, changed)
  }

  return { lines, quantities, lineFor, step, enterQuantity, take }
}
