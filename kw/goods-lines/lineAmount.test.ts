import { describe, expect, test } from 'vitest'
import type { DocumentLine } from './documentLine'
import {
  type AmountField, type Amounts, countTotals, documentTotals, followEdit, followRate, type ListAmountRule,
  proposedPrices, settleAmounts, typedFigure, withQuantity,
} from './lineAmount'

const places = { msl: 2, dj: 2, zj: 2 }
const plain = { places, taxInclusive: false }
const inclusive = { places, taxInclusive: true }

function line(fields: Partial<DocumentLine>): DocumentLine {
  return { hpid: 1, msl: null, dj: '', zj: '', taxdj: '', taxzj: '', taxRate: '', ...fields }
}

describe('changing one figure of a line', () => {
  const cases: [string, Partial<DocumentLine>, AmountField, typeof plain, Amounts][] = [
    ['price', { msl: 3, dj: 100, taxRate: 13 }, 'dj', plain, { dj: 100, zj: 300, taxdj: 113, taxzj: 339 }],
    ['price without a rate', { msl: 3, dj: 100, taxdj: 9, taxzj: 9 }, 'dj', plain, { dj: 100, zj: 300, taxdj: '', taxzj: '' }],
    ['price before the quantity', { dj: 100, zj: 7, taxRate: 13 }, 'dj', plain, { dj: 100, zj: 7, taxdj: 113, taxzj: '' }],
    ['price emptied', { msl: 3, dj: '', zj: 300, taxRate: 13 }, 'dj', plain, { dj: '', zj: 0, taxdj: 0, taxzj: 0 }],
    ['amount', { msl: 3, zj: 100, taxRate: 13 }, 'zj', plain, { dj: 33.33, zj: 100, taxdj: 37.66, taxzj: 112.98 }],
    ['amount before the quantity', { zj: 100, dj: 5 }, 'zj', plain, { dj: 5, zj: 100, taxdj: '', taxzj: '' }],
    ['taxed price', { msl: 2, taxdj: 113, taxRate: 13 }, 'taxdj', inclusive, { dj: 100, zj: 200, taxdj: 113, taxzj: 226 }],
    ['taxed price emptied', { msl: 2, dj: 1, zj: 2, taxzj: 3 }, 'taxdj', inclusive, { dj: '', zj: '', taxdj: '', taxzj: '' }],
    ['taxed amount', { msl: 3, taxzj: 339, taxRate: 13 }, 'taxzj', inclusive, { dj: 100, zj: 300, taxdj: 113, taxzj: 339 }],
    ['quantity', { msl: 3, dj: 33.33, taxRate: 13 }, 'msl', plain, { dj: 33.33, zj: 99.99, taxdj: 37.66, taxzj: 112.99 }],
    ['quantity without a rate', { msl: 2, dj: 5 }, 'msl', plain, { dj: 5, zj: 10, taxdj: 5, taxzj: 10 }],
    ['quantity, priced with tax', { msl: 2, taxdj: 113, taxRate: 13 }, 'msl', inclusive, { dj: 100, zj: 200, taxdj: 113, taxzj: 226 }],
    ['quantity, priced with tax, only the net price known', { msl: 2, dj: 100, taxRate: 13 }, 'msl', inclusive,
      { dj: 100, zj: 200, taxdj: 113, taxzj: 226 }],
    ['a half cent', { msl: 0.5, dj: 1.13 }, 'msl', plain, { dj: 1.13, zj: 0.57, taxdj: 1.14, taxzj: 0.57 }],
  ]

  test.each(cases)('%s', (_name, fields, edited, rule, expected) => {
    expect(followEdit(line(fields), edited, rule)).toEqual(expected)
  })

  test('the rate moves what its entry mode derives', () => {
    expect(followRate(line({ msl: 2, dj: 100, taxRate: '6' }), plain)).toMatchObject({ dj: 100, taxdj: 106, taxzj: 212 })
    expect(followRate(line({ msl: 2, taxdj: 106, taxRate: '6' }), inclusive)).toMatchObject({ dj: 100, zj: 200 })
    expect(followRate(line({ taxdj: 106, taxRate: '6' }), inclusive)).toMatchObject({ dj: 100, taxdj: 106 })
  })
})

test('typed figures', () => {
  expect(typedFigure('2.6', 'msl', { ...places, msl: 0 })).toBe(3)
  expect(typedFigure('', 'msl', places)).toBeNull()
  expect(typedFigure('', 'dj', places)).toBe('')
  expect(typedFigure('', 'zj', places)).toBe(0)
  expect(typedFigure('-1.005', 'zj', places)).toBe(1.01)
  expect(typedFigure('..', 'taxdj', places)).toBe(0)
})

describe('lines of a list', () => {
  const noTax: ListAmountRule = { places, taxInclusive: false, taxOn: false, defaultRate: 13 }
  const tax = { ...noTax, taxOn: true }

  test.each([
    ['follows the quantity', { msl: 4, dj: 10, zj: 25 }, noTax, false, { zj: 40, taxzj: '' }],
    ['follows the quantity, also with a tax that is not in use', { msl: 4, dj: 10, taxdj: 11, taxzj: 11 }, noTax, false, { zj: 40, taxzj: 44 }],
    ['keeps an amount entered by hand', { msl: 3, dj: 10, zj: 25 }, noTax, true, { zj: 25 }],
    ['no price, no amount', { msl: 3, dj: '', zj: 25 }, noTax, true, { zj: 0 }],
    ['that was once taxed', { msl: 4, dj: 10, taxRate: 13, taxdj: 11.3, taxzj: 22.6 }, noTax, false, { zj: 40, taxzj: 45.2 }],
    ['takes the default rate', { msl: 2, dj: 100, taxRate: 0 }, tax, false, { taxRate: 13, zj: 200, taxdj: 113, taxzj: 226 }],
    ['keeps a typed rate of 0', { msl: 2, dj: 100, taxRate: '0' }, tax, false, { taxRate: '0', taxdj: 100, taxzj: 200 }],
    ['priced with tax', { msl: 2, taxdj: 113, taxRate: 13 }, { ...tax, taxInclusive: true }, true, { dj: 100, zj: 200, taxzj: 226 }],
  ] as [string, Partial<DocumentLine>, ListAmountRule, boolean, Amounts][])('%s', (_name, fields, rule, keepAmount, expected) => {
    expect(settleAmounts(line(fields), rule, keepAmount)).toMatchObject(expected)
  })

  test('a scanned quantity brings its amounts along', () => {
    expect(withQuantity(line({ msl: 1, dj: 2.5, zj: 2.5 }), 7, noTax)).toMatchObject({ msl: 7, zj: 17.5 })
    expect(withQuantity(line({ dj: 100 }), 2, tax)).toMatchObject({ zj: 200, taxzj: 226 })
  })

  test('the price that the server proposes', () => {
    expect(proposedPrices(100, tax)).toEqual({ dj: 100, taxdj: 113 })
    expect(proposedPrices(113, { ...tax, taxInclusive: true })).toEqual({ dj: 100, taxdj: 113 })
    expect(proposedPrices(0, tax)).toEqual({ dj: '', taxdj: '' })
  })

  test('totals', () => {
    expect(documentTotals([line({ msl: 1.1, zj: 0.1, taxzj: 1 }), line({ msl: 2.2, zj: 0.2 })]))
      .toEqual({ msl: 3.3, zj: 0.3, taxzj: 1 })
    expect(countTotals([line({ msl: 5, kcsl: 3 }), line({ msl: 2, kcsl: 4 }), line({ msl: 4, kcsl: 4 })]))
      .toEqual({ gains: { lines: 1, quantity: 2 }, losses: { lines: 1, quantity: 2 } })
  })
})
