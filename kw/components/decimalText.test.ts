/*
 * Feeds raw keyboard text to `decimalText`, whose whole result must match, so that an unfinished
 * entry such as "1." survives typing.
 */
import { expect, it } from 'vitest'
import { decimalText } from './decimalText'

it.each([
  ['12.5', '12.5'],
  ['１２。５', '12.5'],
  ['12,', '12.'],
  ['12,5', '12.5'],
  ['1.', '1.'],
  ['.5', '.5'],
  ['1.2.3', '1.23'],
  ['-1,234.5kg', '1234.5'],
  ['1,234', '1234'],
  ['3.14159', '3.14159'],
  ['', ''],
])('%j leaves %j in the field', (typed, expected) => {
  expect(decimalText(typed)).toBe(expected)
})
