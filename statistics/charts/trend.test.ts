/*
 * Checks how labels are sorted and shortened, and how many decimal places an axis gets.
 */
import { expect, it } from 'vitest'
import { axisPlaces, inOrder, withoutYear } from './trend'

it('orders labels as text', () => {
  // As text '10' comes before '9', though objects list such keys by number.
  expect(inOrder({ 9: 1, '2024-10': 2, 10: 3, '2024-09': 4 })).toEqual([['10', 3], ['2024-09', 4], ['2024-10', 2], ['9', 1]])
})

it.each([['2024-09-30', '09-30'], ['2024-09', '09'], ['9', '9']])('writes %s below the axis as %s', (label, short) => {
  expect(withoutYear(label)).toBe(short)
})

// Both limits, 0.4 and 3, belong to the smaller range.
it.each([[0.3, 2], [0.4, 2], [0.5, 1], [3, 1], [3.5, 0], [4, 0]])('an axis up to %s has %s places', (largest, places) => {
  expect(axisPlaces(largest)).toBe(places)
})
