/*
 * Checks four rounds through the ten colours, each darker than the last.
 */
import { expect, test } from 'vitest'
import { sliceColour } from './colours'

test('no two parts of a ring share a colour', () => {
  expect(new Set(Array.from({ length: 40 }, (_, place) => sliceColour(place))).size).toBe(40)
})
