/*
 * Each row gives a scanned text and its positions, and code and quantity are compared together, as
 * one call cuts both.
 */
import { expect, test } from 'vitest'
import { cutScannedCode } from './scannedCode'

/**
 * Of `ABC1234005`, 4 to 7 is `1234`, and 8 to 10 is `005`, read as 5.
 */
const cutting = { goodsFrom: '4', goodsTo: '7', quantityFrom: '8', quantityTo: '10' }

test.each([
  ['ABC1234005', cutting, '1234', 5],
  ['ABC1234xyz', cutting, '1234', 0],
  ['ABC1234000', cutting, '1234', 0],
  ['ABC12', cutting, '12', 0],
  ['1234005', { ...cutting, goodsFrom: '', goodsTo: '4', quantityFrom: '5', quantityTo: '' }, '1234', 5],
  ['ABC1234005', { goodsFrom: '', goodsTo: '', quantityFrom: '', quantityTo: '' }, 'ABC1234005', 0],
])('%s', (text, positions, code, quantity) => {
  expect(cutScannedCode(text, positions)).toEqual({ code, quantity })
})
