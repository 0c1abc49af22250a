/*
 * Each row cuts one text by its positions and checks both results at once.
 */
import { expect, test } from 'vitest'
import { cutScannedCode } from './scannedCode'

const cutting = { goodsStart: '4', goodsEnd: '7', quantityStart: '8', quantityEnd: '10' }

// Quantity 0 has several causes: `xyz` is no number, `000` is zero, and `ABC12` ends before
// position 8.
test.each([
  ['ABC1234005', cutting, '1234', 5],
  ['ABC1234xyz', cutting, '1234', 0],
  ['ABC1234000', cutting, '1234', 0],
  ['ABC12', cutting, '12', 0],
  ['1234005', { ...cutting, goodsStart: '', goodsEnd: '4', quantityStart: '5', quantityEnd: '' }, '1234', 5],
  ['ABC1234005', { goodsStart: '', goodsEnd: '', quantityStart: '', quantityEnd: '' }, 'ABC1234005', 0],
])('%s', (text, positions, code, quantity) => {
  expect(cutScannedCode(text, positions)).toEqual({ code, quantity })
})
