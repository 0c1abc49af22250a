import { expect, it } from 'vitest'
import { decimalText } from './decimalText'

it.each([
  ['12.5', undefined, '12.5'],
  ['１２。５', undefined, '12.5'],
  ['1.', undefined, '1.'],
  ['.5', undefined, '.5'],
  ['1.2.3', undefined, '1.23'],
  ['-1,234.5kg', undefined, '1234.5'],
  ['3.14159', 2, '3.14'],
  ['3.14', 0, '3'],
  ['', 2, ''],
])('%j with %j places leaves %j in the field', (typed, places, expected) => {
  expect(decimalText(typed, places)).toBe(expected)
})
