/*
 * Checks that totalFigures marks just the figure a requisition still waits for: the return once
 * everything is handed out, the handing out before that.
 */
import { expect, it } from 'vitest'
import type { OrderSummary, OrderTotals } from '@/kw/api/orderDocApi'
import { documentView } from '@/kw/documents/detail/documentView'
import { Query } from '@/platform/navigation'
import { totalFigures } from './storedOrder'

it.each<[what: string, totals: OrderTotals, marked: string]>([
  ['is handed out, and waits to come back', { summsl: 5, sumlysml: 5, sumrtmsl: 0, sumneedrtmsl: 5 }, '已还回'],
  ['is not handed out yet, and tells nothing of its return', { summsl: 5, sumrtmsl: null, sumneedrtmsl: 0 }, '已领数'],
])('marks what is open of a requisition that %s', (_, totals, marked) => {
  // In the second case sumlysml is missing and counts as 0 against 5, while null returned and 0 to
  // return agree.
  const order = { isreturn: true } as OrderSummary
  const figures = totalFigures(totals, [], { kind: 'ly', view: documentView(new Query({}, {}), false, 'ly'), captions: [], order })
  expect(figures.filter(({ isBad }) => isBad).map(({ caption }) => caption).join()).toBe(marked)
})
