import type { Ref } from 'vue'
import type { Kind } from '@/kw/documents/kinds'
import { accDiv, accMul } from '@/platform/decimal'
import { onAnnounced } from '@/platform/navigation'
import type { DocumentLine, Goods } from './documentLine'
import { type AmountRule, withQuantity } from './lineAmount'
import { listAmountRule } from './listAmountRule'

/** Lets the lines of a document follow when somebody corrects one of their goods on the way. */
export function followGoods(lines: Ref<DocumentLine[]>, kind: Kind): void {
  onAnnounced('goodsCorrected', (goods) => {
    const rule = listAmountRule(kind)
    lines.value = lines.value.map((line) => withCorrectedGoods(line, goods, rule))
  }, { passesOn: true })
}

/** What was typed stays: two boxes are two boxes, also when fewer pieces are in each. */
export function withCorrectedGoods(line: DocumentLine, goods: Goods, rule: AmountRule): DocumentLine {
  const { substitute, msl2 } = line
  if (substitute?.hpid === goods.hpid) return { ...line, substitute: withFacts(substitute, goods) }
  if (line.hpid !== goods.hpid) return line
  const corrected = withFacts(line, goods)
  if (msl2 == null) return { ...corrected, currentDw: goods.jldw }
  if (!Number(goods.bigNum)) return { ...corrected, currentDw: goods.jldw, msl2: undefined }
  const boxes = accDiv(msl2, line.bigNum)
  return withQuantity({ ...corrected, currentDw: goods.jldw2 }, accMul(boxes, goods.bigNum), rule)
}

/** Lists go on to show the fields that they have shown, but for those that are empty now. */
function withFacts<Row extends Goods>(row: Row, goods: Goods): Row {
  const shownFields = row.shownFields?.flatMap((text) => {
    const caption = text.slice(0, text.indexOf(':') + 1)
    const corrected = goods.shownFields?.find((other) => other.startsWith(caption)) ?? text
    return corrected === caption ? [] : corrected
  })
  return { ...row, ...goods, shownFields }
}
