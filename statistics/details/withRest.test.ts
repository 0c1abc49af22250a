/*
 * Checks how the row for everything else is fitted into the pages of a list, and that the rows of
 * all pages add up to the total they announce.
 */
import { expect, it } from 'vitest'
import type { ShareRow } from '@/kw/api/statisticsApi'
import { withRest } from './withRest'

const rest = { rkcktype: '其他', precent: '3.00%' }
const categories = (count: number): ShareRow[] =>
  Array.from({ length: count }, (_, index) => ({ rkcktype: `${index + 1}`, precent: '', msl: index, amount: 10 * index }))

it('counts what remains on top of the categories, so that the last one is shown, too', () => {
  // The server counts 21 categories and sends 20 of them here. With the rest in tenth place that
  // makes 21 rows, and the second page brings the last one: 22 in all.
  const first = withRest(1, 'msl', { rows: categories(20), total: 21, otherMslactypeinfo: rest })
  const second = withRest(2, 'msl', { rows: categories(21).slice(20), total: 21 })
  expect(first.rows.map(({ rkcktype }) => rkcktype).slice(8, 11)).toEqual(['9', '其他', '10'])
  expect(first.rows).toHaveLength(21)
  expect(first.total).toBe(22)
  expect([...first.rows, ...second.rows]).toHaveLength(second.total!)
})

it('leaves a ring of a few categories as it is, with the figure that is looked at', () => {
  // Fewer than ten in total, so the rest is left out although the server sent one.
  const answer = { rows: categories(8), total: 8, otherMslactypeinfo: rest, otherAmountactypeinfo: null }
  const valuesOf = (figure: 'msl' | 'amount') => withRest(1, figure, answer).rows.map(({ value, msl, amount }) => [value, msl, amount])
  expect(valuesOf('msl').at(-1)).toEqual([7, undefined, undefined])
  expect(valuesOf('amount').at(-1)).toEqual([70, undefined, undefined])
})
