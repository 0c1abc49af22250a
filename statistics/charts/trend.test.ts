import { expect, it } from 'vitest'
import { axisPlaces, inOrder } from './trend'

it('orders labels as text', () => {
  expect(inOrder({ 9: 1, '2024-10': 2, 10: 3, '2024-09': 4 })).toEqual([['10', 3], ['2024-09', 4], ['2024-10', 2], ['9', 1]])
})

it.each([[0.3, 2], [0.4, 2], [0.5, 1], [3, 1], [3.5, 0], [4, 0]])('an axis up to %s has %s places', (largest, places) => {
  expect(axisPlaces(largest)).toBe(places)
})
