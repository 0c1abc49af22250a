/*
 * Pins how one number is written in cells, charts, totals, legends, axes and percentage changes.
 * The first table puts each value through four writers side by side, so a row shows where they
 * part.
 */
import { describe, expect, it } from 'vitest'
import { axisFigure, cellFigure, changeFigure, chartFigure, legendFigure, totalFigure } from './figures'

// Ten million is the border. The cell still writes it out, as it compares with `>`, while the
// other three already divide it by 10,000. Negative values stay below the border, however large.
describe('large figures', () => {
  it.each([
    [10_000_000, '10000000', '1000.00万', '1000.00', '1000.00 万'],
    [10_000_000.01, '1000.00万', '1000.00万', '1000.00', '1000.00 万'],
    [12_345_678, '1234.57万', '1234.57万', '1234.57', '1234.57 万'],
    [9_999_999, '9999999', '9999999', '9999999', '9999999.00'],
    [-20_000_000, '-20000000', '-20000000', '-20000000', '-20000000.00'],
    [3, '3', '3', '3', '3.00'],
    [0, '0', '0', '0', '0.00 万'],
  ])('%s', (value, cell, chart, total, legend) => {
    expect([cellFigure(value), chartFigure(value), totalFigure(value).value, legendFigure(value, ' 万')])
      .toEqual([cell, chart, total, legend])
  })
})

it.each([
  [12.5, false, '12.5%'], [12.5, true, '+12.5%'], [-3, true, '-3%'], [0, true, '0'], [undefined, true, ''],
])('writes a change of %s', (percent, hasPlus, text) => {
  expect(changeFigure(percent, hasPlus)).toBe(text)
})

it('writes all figures of an axis in one unit', () => {
  // A quarter of 20,000,000 is 5,000,000, below the border by itself, yet it reads 500万, because
  // `largest` picks the unit for the whole axis.
  const axis = (largest: number) => [0, largest / 4, largest].map((value) => axisFigure(value, { largest, unit: '万' }))
  expect([axis(20_000_000), axis(2_000_000)]).toEqual([['0', '500万', '2000万'], ['0', '500000', '2000000']])
})
