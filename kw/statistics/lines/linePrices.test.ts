/*
 * Checks when a sum of prices may be shown, given the chosen kinds and the rights.
 */
import { expect, it } from 'vitest'
import { seesSum } from './linePrices'

const seesStockIns = { hasPrices: true, stockIns: true, stockOuts: false }

// One visible kind among several is enough. Kind 0 alone fails without rights, because `seesSum`
// first wants one of the two.
it.each([
  ['of all kinds', [], seesStockIns, true],
  ['of what came in', [1], seesStockIns, true],
  ['of what went out, whose prices are hidden', [2], seesStockIns, false],
  ['of both', [1, 2], seesStockIns, true],
  ['without any right', [0], { ...seesStockIns, stockIns: false }, false],
  ['where there are only quantities', [], { ...seesStockIns, hasPrices: false }, false],
])('the sum %s', (_, kinds, rights, isSeen) => {
  expect(seesSum(kinds, rights)).toBe(isSeen)
})
