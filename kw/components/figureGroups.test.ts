/*
 * Compares the groups that `figureGroups` returns, including floating-point noise that must vanish
 * (124.00000000000014 gives "124") while written zeros as in "160.00" stay.
 */
import { expect, it } from 'vitest'
import { figureGroups } from './figureGroups'

it.each([
  [0, ['0']],
  [999, ['999']],
  [1234, ['1', '234']],
  ['-1234567.8901', ['-1', '234', '567.8901']],
  ['1234.5 个', ['1', '234.5 个']],
  ['****', ['****']],
  [124.00000000000014, ['124']],
  ['-0.30000000000000004', ['-0.3']],
  [1.5e-7, ['0.00000015']],
  ['160.00', ['160.00']],
  [null, ['']],
])('%j is shown as %j', (value, groups) => {
  expect(figureGroups(value)).toEqual(groups)
})
