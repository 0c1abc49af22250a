import { requireorderchangelyinit } from '@/kw/api/generalApi'
import type { Id } from '@/kw/api/types'
import type { Choice } from '@/kw/forms/formFields'
import { type DocumentLine, readLine } from '@/kw/goods-lines'
import { onAnnounced } from '@/platform/navigation'
import { conversionBody } from './conversionLines'
import { type ConversionPlace, openConversionCart, openConversionSelection } from './openConversion'

/** A document that is made from a demand. */
export interface FromDemand {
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
export function useConversion(document: FromDemand, place: () => ConversionPlace) {
  const take = (lines?: DocumentLine[]) => { document.lines = lines ?? [] }
  onAnnounced('getSelectGoods', take)
  onAnnounced('getSelectGoodsCar', take)

  /** Answers with the warehouse for which the goods are wanted. */
  async function load(mid: Id): Promise<Choice> {
    const { ckid, ckname, requireno, orderdetails } = (await requireorderchangelyinit({ requireIds: [mid], isApp: true })).data.resData
    Object.assign(document.demand, { number: requireno ?? '', lines: (orderdetails ?? []).map((row) => readLine(row, 'res')) })
    return { id: ckid || '', name: ckname ?? '' }
  }

  return {
    load,
    select: () => openConversionSelection(document.demand.lines, document.lines, place()),
    openCart: () => openConversionCart(document.lines, place()),
    linesBody: () => document.lines.map((line) => conversionBody(line, document.demand.number)),
  }
}
