/*
 * Gives ChunkHeights two measured heights and checks which chunks it draws for several ranges, and
 * the space it leaves around them.
 */
import { expect, test } from 'vitest'
import { ChunkHeights } from './chunkHeights'

test('draws what is near and keeps the place of the rest', () => {
  const heights = new ChunkHeights()
  heights.measure(0, 300)
  heights.measure(1, 100)
  // Chunks 2 to 9 count with the latest measured height, so below is 8 × 100.
  expect(heights.near(10, 0, 350)).toEqual({ first: 0, end: 2, above: 0, below: 800 })
  expect(heights.near(10, 420, 610)).toEqual({ first: 2, end: 5, above: 400, below: 500 })
  expect(heights.near(10, 5000, 6000)).toEqual({ first: 9, end: 10, above: 1100, below: 0 })
  expect(heights.near(1, 900, 1000)).toEqual({ first: 0, end: 1, above: 0, below: 0 })
  expect(heights.near(0, 0, 600)).toEqual({ first: 0, end: 0, above: 0, below: 0 })
})
