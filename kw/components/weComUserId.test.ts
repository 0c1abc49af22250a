/*
 * Pins three outcomes: the second quoted value, '' when a reference lacks one, undefined without a
 * reference.
 */
import { expect, it } from 'vitest'
import { weComUserId } from './weComUserId'

it.each([
  ['<ww-open-data type="userName" openid="u-17"></ww-open-data>', 'u-17'],
  ['ww-open-data "userName"', ''],
  ['王"小"明', undefined],
  ['', undefined],
  [null, undefined],
])('%j refers to %j', (value, id) => {
  expect(weComUserId(value)).toBe(id)
})
