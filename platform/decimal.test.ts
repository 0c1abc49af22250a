/*
 * Checks that sums come out as on paper, where floating point would give 0.30000000000000004 for
 * 0.1 + 0.2, and that input which is no number counts as 0.
 */
import { describe, expect, it } from 'vitest'
import { accAdd, accDiv, accMul, formatDecimal, roundTo, subtr } from './decimal'

describe('decimal', () => {
  it.each([
    [accAdd, 0.1, 0.2, 0.3],
    [accAdd, 1.1, '2.20', 3.3],
    [accAdd, -0.1, 0.3, 0.2],
    [accAdd, '', 5, 5],
    [accAdd, 1e-7, 1e21, 1e21],
    [accAdd, 1e-7, 2e-7, 3e-7],
    [subtr, 0.3, 0.1, 0.2],
    [subtr, '12.5', '-0.25', 12.75],
    [subtr, 5, null, 5],
    [accMul, 3, 0.1, 0.3],
    [accMul, 1234.5678, 12345.12345678, 15240891.90676528],
    [accMul, '-.5', '1.', -0.5],
    [accDiv, 0.3, 0.1, 3],
    [accDiv, 113, 1.13, 100],
    [accDiv, 1, 3, 1 / 3],
    [accDiv, -2, 3, -2 / 3],
    [accDiv, 1e-8, 123456789, 1e-8 / 123456789],
    [accDiv, 5, 0, 0],
    [accAdd, '1e999999999', '1e-999999999', 0],
    [accAdd, 'abc', Number.NaN, 0],
  ] as const)('%o(%j, %j) is %j', (calculate, a, b, result) => {
    // toBe tells -0 from 0, so a result that has lost its sign wrongly would fail.
    expect(calculate(a, b)).toBe(result)
  })

  // The number 1.005 is stored slightly below its half. Rounding starts from its text, so it still
  // becomes 1.01, and -1.005 goes to -1.01. -0.004 must lose its sign in number and text.
  it.each([
    [0.5 * 1.13, 2, 0.57, '0.57'],
    [1.005, 2, 1.01, '1.01'],
    [-1.005, 2, -1.01, '-1.01'],
    [-0.004, 2, 0, '0.00'],
    [3.1, 2, 3.1, '3.10'],
    ['2.5', 0, 3, '3'],
    [0.05, 1, 0.1, '0.1'],
    ['123456789012.12345', 4, 123456789012.1235, '123456789012.1235'],
    ['', 2, 0, '0.00'],
    [1e21, 2, 1e21, '1000000000000000000000.00'],
  ])('%j to %i places is %j', (value, places, number, text) => {
    expect(roundTo(value, places)).toBe(number)
    expect(formatDecimal(value, places)).toBe(text)
  })
})
