/*
 * Feeds each result of `sortBy` into the next call, as successive taps would. Only the last column
 * is remembered, so returning to `stock` after `time` starts ascending again.
 */
import { expect, test } from 'vitest'
import { type Sort, sortBy } from './sorting'

test('a column sorts upwards first and turns round with each further tap', () => {
  let sort: Sort<string> | undefined
  const rules = ['name', 'name', 'name', 'stock', 'time', 'stock'].map((field) => {
    sort = sortBy(field, sort)
    return `${sort.sortfiled} ${sort.sortrule}`
  })
  expect(rules).toEqual([
    'name ascending', 'name descending', 'name ascending', 'stock ascending', 'time ascending', 'stock ascending',
  ])
})
