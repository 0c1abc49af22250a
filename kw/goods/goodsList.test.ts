/*
 * Checks which part of the scanned text AB123XY is the goods code for various position settings,
 * including open, oversized and unreadable ones.
 */
import { expect, test } from 'vitest'
import { scannedGoodsCode } from './goodsList'

// Positions 3 to 5 become `substring(2, 5)`, giving 123. An open end gives `substring(2, 0)`,
// whose swapped bounds yield AB.
test.each([
  { isCut: true, goodsStart: '3', goodsEnd: '5', code: '123' },
  { isCut: false, goodsStart: '3', goodsEnd: '5', code: 'AB123XY' },
  { isCut: true, goodsStart: '3', goodsEnd: '', code: 'AB' },
  { isCut: true, goodsStart: '', goodsEnd: '4', code: 'AB12' },
  { isCut: true, goodsStart: '3', goodsEnd: '99', code: '123XY' },
  { isCut: true, goodsStart: '', goodsEnd: '', code: 'AB123XY' },
  { isCut: true, goodsStart: '8', goodsEnd: '9', code: '' },
  { isCut: true, goodsStart: 'x', goodsEnd: '2', code: 'AB' },
])('positions "$goodsStart" to "$goodsEnd" (cut: $isCut) give $code', ({ code, ...barcode }) => {
  expect(scannedGoodsCode('AB123XY', { quantityStart: '', quantityEnd: '', ...barcode })).toBe(code)
})
