import { computed, shallowRef } from 'vue'
import type { BatchRecord } from '@/kw/api/generalApi'
import { useSheet } from '@/kw/components/useSheet'
import type { LocationStockRow } from '@/kw/pickers'
import { accAdd, accDiv, accMul, subtr } from '@/platform/decimal'
import { store } from '@/platform/storage'
import { ofBatch } from '../batches/batches'
import { withCorrectedGoods } from '../correctedGoods'
import type { DocumentLine, Goods, Rate } from '../documentLine'
import { type AmountRule, type Amounts, typedFigure, withAmount, withQuantity, withRate } from '../lineAmount'
import { atLocation, isSpread, overLocations } from '../locations'

/**
 * The line under the user's hands, and the sheet that answers with it. Its quantity is always in base units; what is typed
 * counts in the chosen unit. Prices and amounts follow every change of the quantity, wherever it comes from, but a total that was
 * typed here stays. Steps down end at the `least` quantity.
 */
export function useLineEntry({ isStockCount = false, least = 0 } = {}) {
  const { open, ...sheet } = useSheet<DocumentLine>()
  const line = shallowRef<DocumentLine>({ hpid: 0, msl: null })
  const rule = shallowRef<AmountRule>({ places: { msl: 2, dj: 2, zj: 2 }, hasTax: false, taxInclusive: false })
  const isSecondUnit = shallowRef(false)

  /** Shares of locations count in base units, and so does their sum. What takes the place of an item knows nothing of its boxes. */
  const hasSecondUnit = computed(() => {
    const { jldw2, bigNum, substitute } = line.value
    return Boolean(jldw2) && Number(bigNum) > 0 && !isSpread(line.value) && !substitute
  })
  const unitSize = computed(() => isSecondUnit.value ? Number(line.value.bigNum) : 1)
  /** The quantity in the chosen unit. */
  const quantity = computed(() => line.value.msl == null ? null : accDiv(line.value.msl, unitSize.value))

  /**
   * What the amounts of another quantity are worked out from: the line as it was priced last. Typing "12" passes by 1, and must
   * not lose what was rounded there.
   */
  let priced = line.value
  /** On a stock count, the quantity is what the books say, until somebody has typed, stepped or chosen a unit. */
  let followsBooks = false
  /** How often he has typed or chosen a unit: steps that wait for the books come too late then. */
  let entries = 0
  /** The quantity that the line came with. */
  let held = line.value.msl

  /** Nothing comes back when the user cancels. A further line costs what the one costs that it is `pricedAs`. */
  function start(handedIn: DocumentLine, amountRule: AmountRule, pricedAs?: DocumentLine): Promise<DocumentLine | undefined> {
    isSecondUnit.value = false
    followsBooks = isStockCount && handedIn.msl === null
    rule.value = amountRule
    line.value = { ...handedIn, currentDw: handedIn.jldw }
    priced = handedIn
    held = handedIn.msl
    if (pricedAs?.dj != null) takePrice(pricedAs)
    return open()
  }

  /** Where the other line has no tax rate yet, that of a new one holds. */
  function takePrice(other: DocumentLine): void {
    priced = { ...other, taxRate: other.taxRate ?? line.value.taxRate }
    const { dj, taxRate, taxdj, agreed } = priced
    change({ dj, taxRate, taxdj, agreed })
    if (line.value.msl !== null) setCounted(line.value.msl)
  }

  function change(fields: Partial<DocumentLine>): void {
    if (fields.substitute) isSecondUnit.value = false
    line.value = { ...line.value, ...fields }
  }

  /** Somebody has corrected the goods while its line was open. */
  function takeGoods(goods: Goods): void {
    const { msl, dj, zj, taxdj, taxzj } = line.value
    const isUntouched = msl === held && !isSecondUnit.value
    const corrected = withCorrectedGoods(isUntouched ? line.value : result(), goods, rule.value)
    if (isUntouched) held = corrected.msl
    else isSecondUnit.value = corrected.msl2 != null
    line.value = { ...corrected, msl, dj, zj, taxdj, taxzj }
    if (corrected.msl !== msl) setCounted(corrected.msl)
  }

  function setCounted(msl: number | null): void {
    const { dj, zj, taxdj, taxzj } = withQuantity(priced, msl, rule.value)
    change({ msl, dj, zj, taxdj, taxzj })
  }

  function enterQuantity(text: string): void {
    entries += 1
    setQuantity(typedFigure(text, 'msl', rule.value.places))
  }

  /** A step down makes no quantity where there is none. Steps from what the books say wait for it. */
  async function stepQuantity(step: 1 | -1): Promise<void> {
    if (followsBooks && line.value.msl === null) {
      const before = entries
      await sheet.complete()
      if (entries !== before) return
    }
    if (step > 0) setQuantity(accAdd(quantity.value, 1))
    else if (quantity.value) setQuantity(Math.max(subtr(quantity.value, 1), least))
  }

  /** What was typed below the least quantity becomes it; half a kilogram that the line had before stays. */
  function keepLeast(): void {
    const { msl } = line.value
    if (Number(msl) < least && !(msl && msl === held)) setQuantity(least)
  }

  function setQuantity(inUnit: number | null): void {
    followsBooks = false
    setCounted(inUnit === null ? null : accMul(inUnit, unitSize.value))
  }

  /** The typed figure stays and counts in the new unit; what the books have filled in does not. */
  function chooseUnit(second: boolean): void {
    if (second === isSecondUnit.value) return
    const typed = followsBooks ? null : quantity.value
    entries += 1
    isSecondUnit.value = second
    change({ currentDw: second ? line.value.jldw2 : line.value.jldw })
    setQuantity(typed)
  }

  /** Takes over a line whose quantity may come from elsewhere: locations and serial numbers count in base units. */
  function takeCounted(counted: DocumentLine): void {
    if (counted.msl === line.value.msl && !isSpread(counted)) {
      line.value = counted
      return
    }
    isSecondUnit.value = false
    line.value = { ...counted, currentDw: counted.jldw }
    setCounted(counted.msl)
  }

  function takeLocation(location: LocationStockRow): void {
    sheet.settle('location')
    takeBooks(atLocation(line.value, location, isStockCount), followsBooks)
  }

  function takeShares(shares: LocationStockRow[]): void {
    sheet.settle('location')
    takeCounted(overLocations(line.value, shares))
  }

  /** Without a location, the books of a batch fill in nothing. */
  function takeBatch(batch: BatchRecord): void {
    sheet.settle('batch')
    takeBooks(ofBatch(line.value, batch, isStockCount), followsBooks && line.value.msl !== null)
  }

  function takeBooks(changed: DocumentLine, isFilledIn: boolean): void {
    takeCounted(isFilledIn ? { ...changed, msl: changed.kcsl ?? 0 } : changed)
  }

  function enterAmount(field: keyof Amounts, text: string): void {
    const value = typedFigure(text, field, rule.value.places)
    line.value = withAmount(line.value, field, value, rule.value)
    const isTotal = field === 'zj' || field === 'taxzj'
    priced = isTotal ? { ...line.value, msl: null, dj: null, zj: null, taxdj: null, taxzj: null, [field]: value } : line.value
  }

  function setRate(taxRate: Rate, amountRule = rule.value): void {
    line.value = withRate(line.value, taxRate, amountRule)
    priced = withRate(priced, taxRate, amountRule)
  }

  /** The next lines begin with it, too. */
  function setTaxInclusive(taxInclusive: boolean): void {
    store('isTaxInclusive', taxInclusive)
    rule.value = { ...rule.value, taxInclusive }
  }

  /** What the document gets. */
  function result(): DocumentLine {
    return { ...line.value, msl2: isSecondUnit.value ? line.value.msl : undefined }
  }

  return {
    ...sheet, line, rule, least, isSecondUnit, hasSecondUnit, quantity,
    start, change, takeGoods, enterQuantity, stepQuantity, keepLeast, chooseUnit, takeCounted, takeLocation, takeShares, takeBatch,
    enterAmount, setRate, setTaxInclusive, result,
  }
}

export type LineEntry = ReturnType<typeof useLineEntry>
