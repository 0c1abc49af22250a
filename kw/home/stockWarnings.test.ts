/*
 * Checks how a page of stock warnings is gathered into cards and how times are cut to the minute.
 */
import { expect, test } from 'vitest'
import type { StockWarningRow } from '@/kw/api/generalApi'
import { minuteText, warningCards } from './stockWarnings'

const warning = (hpid: number, hpbm: string, ckmc = '') => ({ hpid, hpbm, ckmc }) as StockWarningRow

test('warnings of one code form one card, wherever they stand; goods without a code stay apart', () => {
  // The total 9 under the empty code must reach no card: goods 3 and 4 are told apart by id, and
  // their totals stay undefined.
  const cards = warningCards([
    warning(1, 'A', '一仓'), warning(2, 'B'), warning(1, 'A', '二仓'), warning(3, ''), warning(4, ''), warning(3, '', '二仓'),
  ], new Map([['A', 5], ['', 9]]))
  expect(cards.map(({ goods, warnings, total }) => [goods.hpid, warnings.length, total])).toEqual([
    [1, 2, 5], [2, 1, undefined], [3, 2, undefined], [4, 1, undefined],
  ])
})

test.each([
  ['2023-05-08T14:30:12', '2023-05-08 14:30'],
  ['2023-05-08 14:30', '2023-05-08 14:30'],
  [null, ''],
])('the time %s shows as "%s"', (time, text) => {
  expect(minuteText(time)).toBe(text)
})
