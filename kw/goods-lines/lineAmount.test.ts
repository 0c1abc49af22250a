/*
 * Pins down how price, total, tax and quantity of a line follow each other, rounding included. A
 * line goes through `withAmount`, `withQuantity` or `withRate` and comes back as a new one, so the
 * results can be chained as edits in a form are. Orders add a second path: `withOpenQuantity`
 * judges the totals that were told, and `asAgreed` remembers them so that parts add up to the
 * whole. Most tables compare only the fields they name, and the expected cents show whether a
 * price or a total was converted.
 */
import { describe, expect, test } from 'vitest'
import { accAdd, roundTo } from '@/platform/decimal'
import type { DocumentLine } from './documentLine'
import {
  type AmountRule, type Amounts, asAgreed, documentTotals, firstAmounts, type ListAmountRule, typedFigure, withAmount,
  withOpenQuantity, withQuantity, withRate,
} from './lineAmount'

const places = { msl: 2, dj: 2, zj: 2 }
const plain: AmountRule = { places, hasTax: true, taxInclusive: false }
const inclusive = { ...plain, taxInclusive: true }
const taxless = { ...plain, hasTax: false }

/**
 * Figures start as null, not 0, because a price of 0 means free of charge and null means that
 * there is none.
 */
function line(fields: Partial<DocumentLine>): DocumentLine {
  return { hpid: 1, msl: null, dj: null, zj: null, taxdj: null, taxzj: null, ...fields }
}

describe('a typed price or amount', () => {
  // A typed amount of 100 for 3 gives 33.33, which makes 99.99 and so explains the total to the
  // cent. Then the price is taxed, 37.66, and 3 of it make 112.98, not 113. For 4 over 1000 pieces
  // the price rounds to 0 and explains nothing, so the total itself is taxed: 4.52.
  test.each<[string, Partial<DocumentLine>, keyof Amounts, number | null, AmountRule, Amounts]>([
    ['price', { msl: 3, taxRate: 13 }, 'dj', 100, plain, { dj: 100, zj: 300, taxdj: 113, taxzj: 339 }],
    ['price at 0 %', { msl: 3, taxRate: 0 }, 'dj', 100, plain, { dj: 100, zj: 300, taxdj: 100, taxzj: 300 }],
    ['price without a rate', { msl: 3, taxdj: 9, taxzj: 9 }, 'dj', 100, plain, { dj: 100, zj: 300, taxdj: null, taxzj: null }],
    ['price without tax', { msl: 3 }, 'dj', 100, taxless, { dj: 100, zj: 300, taxdj: null, taxzj: null }],
    ['price before the quantity', { zj: 7, taxRate: 13 }, 'dj', 100, plain, { dj: 100, zj: 7, taxdj: 113, taxzj: null }],
    ['price emptied', { msl: 3, dj: 100, zj: 300, taxRate: 13 }, 'dj', null, plain, { dj: null, zj: null, taxdj: null, taxzj: null }],
    ['amount', { msl: 3, taxRate: 13 }, 'zj', 100, plain, { dj: 33.33, zj: 100, taxdj: 37.66, taxzj: 112.98 }],
    ['amount at 0 %', { msl: 3, taxRate: 0 }, 'zj', 100, plain, { dj: 33.33, zj: 100, taxdj: 33.33, taxzj: 100 }],
    ['amount before the quantity', { dj: 5 }, 'zj', 100, plain, { dj: 5, zj: 100 }],
    ['amount emptied', { msl: 3, dj: 5, zj: 15 }, 'zj', null, plain, { dj: 0, zj: null }],
    ['amount below a cent each', { msl: 1000, taxRate: 13 }, 'zj', 4, plain, { dj: 0, zj: 4, taxdj: 0, taxzj: 4.52 }],
    ['amount of a few cents each', { msl: 1000, taxRate: 13 }, 'zj', 15, plain, { dj: 0.02, zj: 15, taxdj: 0.02, taxzj: 16.95 }],
    ['taxed price', { msl: 2, taxRate: 13 }, 'taxdj', 113, inclusive, { dj: 100, zj: 200, taxdj: 113, taxzj: 226 }],
    ['taxed price emptied', { msl: 2, dj: 1, zj: 2 }, 'taxdj', null, inclusive, { dj: null, zj: null, taxdj: null, taxzj: null }],
    ['taxed amount', { msl: 3, taxRate: 13 }, 'taxzj', 339, inclusive, { dj: 100, zj: 300, taxdj: 113, taxzj: 339 }],
    ['taxed amount below a cent each', { msl: 1000, taxRate: 13 }, 'taxzj', 4.52, inclusive, { dj: 0, zj: 4, taxdj: 0, taxzj: 4.52 }],
    ['price of a tenth', { msl: 0.1, taxRate: 13 }, 'dj', 0.33, plain, { dj: 0.33, zj: 0.03, taxdj: 0.37, taxzj: 0.04 }],
  ])('%s', (_name, fields, field, value, rule, expected) => {
    expect(withAmount(line(fields), field, value, rule)).toMatchObject(expected)
  })

  // The sign is dropped, and an empty text is null while "0" is a real zero. 1.005 becomes 1.01
  // only in decimal arithmetic, as its binary value lies slightly below.
  test.each([
    ['2.6', 'msl', 3], ['2.6', 'dj', 2.6], ['-5', 'zj', 5], ['1.005', 'taxzj', 1.01], ['', 'msl', null], ['', 'zj', null], ['0', 'dj', 0],
  ] as const)('"%s" as %s is %s', (text, field, figure) => {
    expect(typedFigure(text, field, { ...places, msl: 0 })).toBe(figure)
  })
})

describe('another quantity', () => {
  // Here the total is taxed, not the price: 99.99 at 13 % is 112.99, where a typed price would
  // give 112.98. A price that was rounded from a total does not count by itself: 15 for 1000 at
  // 0.02 is within the 5.005 that rounding explains, so 2000 cost 30 and not 40. A total without
  // any price stays, and the price is worked out from it.
  test.each<[string, Partial<DocumentLine>, number, AmountRule, Amounts]>([
    ['keeps the price', { dj: 33.33, taxRate: 13 }, 3, plain, { dj: 33.33, zj: 99.99, taxdj: 37.66, taxzj: 112.99 }],
    ['whose tax was typed by the price', { msl: 200, dj: 9.04, zj: 1808, taxRate: 13, taxdj: 10.22, taxzj: 2044 }, 100, plain, { zj: 904, taxzj: 1021.52 }],
    ['keeps 0 %', { msl: 1, dj: 20, zj: 20, taxRate: 0, taxdj: 20, taxzj: 20 }, 2, plain, { zj: 40, taxdj: 20, taxzj: 40 }],
    ['without a rate', { dj: 5 }, 2, plain, { dj: 5, zj: 10, taxdj: 5, taxzj: 10 }],
    ['without tax', { dj: 5 }, 2, taxless, { dj: 5, zj: 10, taxzj: null }],
    ['that was once taxed', { msl: 2, dj: 10, zj: 20, taxRate: 13, taxdj: 11.3, taxzj: 22.6 }, 4, taxless, { zj: 40, taxzj: 45.2 }],
    ['keeps the taxed price', { taxdj: 113, taxRate: 13 }, 2, inclusive, { dj: 100, zj: 200, taxdj: 113, taxzj: 226 }],
    ['that never had a taxed price', { dj: 100, taxdj: 0, taxRate: 13 }, 2, inclusive, { dj: 100, zj: 200, taxdj: 113, taxzj: 226 }],
    ['that has a total without tax alone', { msl: 1000, dj: 0, zj: 4, taxRate: 13 }, 2000, inclusive, { zj: 8, taxzj: 9.04 }],
    ['that has a total with tax alone', { taxzj: 113, taxRate: 13 }, 2, plain, { dj: 50, zj: 100, taxdj: 56.5, taxzj: 113 }],
    ['of a half cent', { dj: 1.13 }, 0.5, plain, { dj: 1.13, zj: 0.57, taxdj: 1.14, taxzj: 0.57 }],
    ['below a cent each', { msl: 1000, dj: 0, zj: 4 }, 2000, taxless, { dj: 0, zj: 8 }],
    ['of a few cents each', { msl: 1000, dj: 0.02, zj: 15, taxRate: 0, taxdj: 0.02, taxzj: 15 }, 2000, inclusive, { zj: 30, taxzj: 30 }],
    ['under a total alone', { msl: 3, zj: 100 }, 8, taxless, { dj: 12.5, zj: 100 }],
    ['free of charge', { dj: 0 }, 3, taxless, { dj: 0, zj: 0 }],
    ['without amounts', {}, 3, plain, { dj: null, zj: null, taxzj: null }],
  ])('%s', (_name, fields, msl, rule, expected) => {
    expect(withQuantity(line(fields), msl, rule)).toMatchObject({ msl, ...expected })
  })

  // The very same object comes back, even though 3 at 10 would make 30 and not 25: a total that
  // does not fit its price survives.
  test('the same one changes nothing', () => {
    const priced = line({ msl: 3, dj: 10, zj: 25 })
    expect(withQuantity(priced, 3, plain)).toBe(priced)
  })
})

// The side on which prices are entered stays and the other one is worked out again: 100 at 6 % is
// 106, and a third of that 35.33. Without a quantity only the price converts, and without figures
// just the rate changes.
test('another rate leaves what was entered, with tax or without', () => {
  const typed = line({ msl: 3, dj: 33.33, zj: 100, taxRate: 13, taxdj: 37.66, taxzj: 112.98 })
  expect(withRate(typed, 6, plain)).toMatchObject({ dj: 33.33, zj: 100, taxdj: 35.33, taxzj: 106 })
  expect(withRate(line({ msl: 2, taxdj: 106, taxzj: 212, taxRate: 13 }), 6, inclusive)).toMatchObject({ dj: 100, zj: 200, taxzj: 212 })
  expect(withRate(line({ taxdj: 106 }), 6, inclusive)).toMatchObject({ dj: 100, taxdj: 106 })
  expect(withRate(line({ msl: 2 }), 6, plain)).toMatchObject({ taxRate: 6, taxdj: null, taxzj: null })
})

// A proposal of 0 counts as no price. Without tax or without amounts the rate is null as well, so
// the default rate does not slip into such lines.
test('an item begins with the price that the server proposes, where lines have one', () => {
  const rule: ListAmountRule = { ...plain, hasAmounts: true, defaultRate: 13 }
  const none = { dj: null, zj: null, taxdj: null, taxzj: null }
  expect(firstAmounts(100, rule)).toEqual({ ...none, dj: 100, taxdj: 113, taxRate: 13 })
  expect(firstAmounts('113', { ...rule, taxInclusive: true })).toEqual({ ...none, dj: 100, taxdj: 113, taxRate: 13 })
  expect(firstAmounts(100, { ...rule, hasTax: false })).toEqual({ ...none, dj: 100, taxRate: null })
  expect(firstAmounts(0, rule)).toEqual({ ...none, taxRate: 13 })
  expect(firstAmounts(100, { ...rule, hasAmounts: false })).toEqual({ ...none, taxRate: null })
})

// A told total is kept where rounding explains its distance from the price: 100 for 3 at 33.33 is
// a cent off. 50 for 2 at 10 is far off, so the price decides: 20. With no decimals, 4 for one
// piece at 3.4 is still rounding, but 6 at 3 is not.
test.each([
  [3, 33.33, 100, 100, 2], [2, 33.33, 66.67, 66.67, 2], [1.2, 95.11, 114.15, 114.15, 2], [3, 2.35, 7.05, 7.05, 2], [1000, 0, 4, 4, 2],
  [2, 10, 50, 20, 2], [2, 10, null, 20, 2], [1, 3, 6, 3, 0], [1, 3, 0, 3, 0], [1, 3.4, 4, 4, 0],
])('all that is open, %s at %s and told as %s, costs %s with %s places', (open, dj, told, zj, digits) => {
  const rule = { ...plain, places: { ...places, zj: digits } }
  // The second call has the same quantity and must leave the total as it is.
  expect(withQuantity(withOpenQuantity(line({ dj, zj: told }), open, rule), open, rule).zj).toBe(zj)
})

// In the first row 138 is 1.65 away from 5 times 27.93, more than the 1.025 allowed, so it becomes
// 140. 157 is only 0.8 away from 157.8 and stays.
test.each<[open: number, told: Partial<DocumentLine>, digits: 0 | 2 | 4, costs: Amounts]>([
  [5, { dj: 27.93, zj: 138, taxdj: 31.56, taxzj: 157 }, 0, { zj: 140, taxzj: 157 }],
  [2, { dj: 10, zj: 20, taxdj: 11.3, taxzj: 56.5 }, 2, { zj: 20, taxzj: 22.6 }],
  [3, { dj: 3.3333, zj: 20, taxdj: 3.7667, taxzj: 11.3 }, 4, { zj: 9.9999, taxzj: 11.3 }],
  [2, { zj: 20 }, 2, { zj: 20, taxzj: null }],
  [900, { dj: 0.1, zj: 100, taxRate: 6, taxdj: 0.11, taxzj: 106 }, 2, { zj: 90, taxzj: 95.4 }],
])('of what is open, %s at %j, amounts without tax and with it are judged each for itself', (open, told, digits, costs) => {
  expect(withOpenQuantity(line(told), open, { ...plain, places: { ...places, zj: digits } })).toMatchObject({ msl: open, ...costs })
})

// Priced by the rounded 0.33, two halves of 1000 pieces at 332.9 would cost 330 together; taken
// from the agreed total they cost 166.45 each.
describe('the parts of an order\'s line cost together what it costs, and have their tax', () => {
  // All combinations of 0, 2 and 4 decimals for prices and totals, each under the three tax rules:
  // 27 in all.
  const rules = [0, 2, 4].flatMap((dj) => [0, 2, 4].flatMap((zj) =>
    [taxless, plain, inclusive].map((rule) => ({ ...rule, places: { msl: 2, dj, zj } }))))

  test.each<[field: keyof Amounts, value: number, parts: number[], taxRate: number]>([
    ['zj', 332.9, [500, 500], 13], ['zj', 1000, [100, 100, 100], 13], ['zj', 4, [400, 600], 6], ['zj', 0.01, [1, 2], 13],
    ['zj', 33, [3, 9], 6], ['zj', 100, [1, 2], 0], ['zj', 7, [0.5, 2.5], 3],
    ['dj', 0.33, [500, 500], 13], ['dj', 0.02, [999, 1], 13], ['dj', 19.99, [7, 5], 6], ['dj', 4, [3, 9], 13],
    ['taxzj', 33, [3, 9], 6], ['taxzj', 332.9, [999, 1], 13], ['taxzj', 0.01, [1, 2], 13], ['taxzj', 1000, [150, 150], 1],
    ['taxdj', 0.33, [500, 500], 13], ['taxdj', 1, [3, 9], 13], ['taxdj', 19.99, [7, 5], 6],
  ])('%s %s for %j pieces at %s %%', (field, value, parts, taxRate) => {
    // Taxed figures are entered only where prices include tax, so the other rules skip those rows.
    for (const rule of rules.filter(({ taxInclusive }) => taxInclusive || !field.startsWith('tax'))) {
      const msl = parts.reduce(accAdd)
      const whole = withAmount(line({ msl, taxRate }), field, roundTo(value, rule.places.zj), rule)
      // Each part is taken from the whole, not from the part before it, so their order has no
      // influence.
      const made = parts.map((msl) => withQuantity(asAgreed(whole, rule), msl, rule))
      const { zj, taxzj } = documentTotals(made)
      // The smallest step of a total: 1, 0.01 or 0.0001. The factor 1.1 below lets a difference of
      // exactly one step pass despite binary noise.
      const cent = 10 ** -rule.places.zj
      // Many rules run within one test, so the failure message has to tell which one it was and
      // what it made.
      const inWords = JSON.stringify([rule, whole, made])
      expect(Math.abs(zj - whole.zj!), inWords).toBeLessThan(cent * 1.1)
      // With tax, each part may be a step off by itself, so the tolerance grows with their number.
      expect(Math.abs(taxzj - (whole.taxzj ?? 0)), inWords).toBeLessThan(parts.length * cent * 1.1)
      for (const part of rule.hasTax ? [whole, ...made] : []) {
        const taxed = part.zj! * (1 + taxRate / 100)
        // Tax may also stray by a hundredth of the amount, since a converted price is itself
        // rounded.
        expect(Math.abs(part.taxzj! - taxed), inWords).toBeLessThan(cent * 1.1 + taxed / 100)
      }
    }
  })
})

// The agreed totals travel with the part. Without them, going from 3 to 2 and back would end at 3
// times 33.33, which is 99.99.
test('all of an order\'s line costs what was agreed again, after a part of it', () => {
  const whole = asAgreed(line({ msl: 3, dj: 33.33, zj: 100, taxRate: 13, taxdj: 37.66, taxzj: 112.98 }), plain)
  expect(withQuantity(withQuantity(whole, 2, plain), 3, plain)).toMatchObject({ msl: 3, zj: 100, taxzj: 112.98 })
})

// As agreed, 100 pieces cost 1022 with tax, by the taxed price of 10.22. A new price or rate drops
// the agreement, so going back to 200 does not bring 1808 and 2044 back: 200 at 8.04 make 1608,
// and 13 % on that gives 1817.04.
test('whoever enters another price or rate for a part leaves the order\'s line', () => {
  const part = withQuantity(asAgreed(line({ msl: 200, dj: 9.04, zj: 1808, taxRate: 13, taxdj: 10.22, taxzj: 2044 }), plain), 100, plain)
  expect(part).toMatchObject({ zj: 904, taxzj: 1022 })
  expect(withQuantity(withAmount(part, 'dj', 8.04, plain), 200, plain)).toMatchObject({ zj: 1608, taxzj: 1817.04 })
  expect(withQuantity(withRate(part, 6, plain), 200, plain)).toMatchObject({ zj: 1808, taxzj: 1916.48 })
})

// Sums are decimal, so 0.1 and 0.2 make exactly 0.3, and a missing taxed total adds nothing.
test('totals', () => {
  expect(documentTotals([line({ msl: 1.1, zj: 0.1, taxzj: 1 }), line({ msl: 2.2, zj: 0.2 })]))
    .toEqual({ msl: 3.3, zj: 0.3, taxzj: 1 })
})
