import { toRef } from 'vue'
import { requireorderchangelyinit } from '@/kw/api/generalApi'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { Id } from '@/kw/api/types'
import { kinds } from '@/kw/documents/kinds'
import { atDay } from '@/kw/documents/listedDay'
import type { Choice } from '@/kw/forms/formFields'
import { beyondOpen, type DocumentLine, followGoods, readLine, renewStock } from '@/kw/goods-lines'
import { useRequisitioner } from '@/kw/session/requisitioner'
import { onAnnounced, openScreen, rememberScreen } from '@/platform/navigation'
import { conversionBody, withOpenDemand } from './conversionLines'
import { type ConversionPlace, openConversionCart, openConversionSelection } from './openConversion'

/** A document that is made from a demand. */
interface FromDemand {
  lines: DocumentLine[]
  demand: {
    number: string
    /** What is still open of it. */
    lines: DocumentLine[]
  }
}

export function noDemand(): FromDemand['demand'] {
  return { number: '', lines: [] }
}

/** The goods of an order or a transfer that is made from a demand: its form loads them, lets the user choose, and sends them. */
export function useConversion(mid: Id, document: FromDemand, place: () => ConversionPlace) {
  const isRequisitioner = useRequisitioner()
  followGoods(toRef(document, 'lines'), 'cg')
  const take = (lines?: DocumentLine[]) => { document.lines = lines ?? [] }
  onAnnounced('getSelectGoods', take)
  onAnnounced('getSelectGoodsCar', take)

  /** Answers with the warehouse for which the goods are wanted. */
  async function load(): Promise<Choice> {
    const { data } = await requireorderchangelyinit({ requireIds: [mid], isApp: true })
    const { ckid, ckname, requireno, orderdetails } = insistOnRecord(data.resData)
    const lines = (orderdetails ?? []).map((row) => readLine(row, 'res'))
    Object.assign(document.demand, { number: requireno ?? '', lines })
    document.lines = withOpenDemand(document.lines, lines)
    return { id: ckid || '', name: ckname ?? '' }
  }

  /** Colleagues may have ordered the same meanwhile. */
  async function select(): Promise<void> {
    const isStillHere = rememberScreen()
    await insistOnAnswer(load())
    if (isStillHere()) openConversionSelection(document.demand.lines, document.lines, place())
  }

  async function figures(): Promise<string> {
    await load()
    return beyondOpen(document.lines.map((line) => ({ ...line, open: line.remainmsl ?? 0 })), '剩余需求量')
  }

  /** Who may only ask for goods sees by the demand what has become of it. */
  function lookUp(date: string): void {
    if (isRequisitioner) openScreen(kinds.cgxq.list, { isLy: true })
    else openScreen(kinds[place().pageType].list, atDay(date))
  }

  return {
    load,
    lookUp,
    renewStock: () => Promise.all([
      load(), renewStock(toRef(document, 'lines'), place().ckid, place().pageType, () => place().ckid),
    ]),
    select,
    figures,
    openCart: () => openConversionCart(document.lines, place()),
    linesBody: () => document.lines.map((line) => conversionBody(line, document.demand.number)),
  }
}
