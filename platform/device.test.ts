/*
 * Checks that a model needs both the word iPhone and an X or a number from 11 to 17; "Pixel 11 X"
 * has only the latter.
 */
import { expect, it } from 'vitest'
import { isFullScreenModel } from './device'

it.each([
  ['iPhone X', true],
  ['iPhone XS Max', true],
  ['iPhone 11 Pro', true],
  ['iphone 15', true],
  ['iPhone 17', true],
  ['iPhone', false],
  ['iPhone 8', false],
  ['iPhone SE', false],
  ['Pixel 11 X', false],
  ['', false],
  [undefined, false],
])('%s needs room below the last button: %s', (model, needsRoom) => {
  expect(isFullScreenModel(model)).toBe(needsRoom)
})
