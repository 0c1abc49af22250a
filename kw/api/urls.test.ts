/*
 * Checks the table of paths: two that differ only in case count as duplicates, which a plain
 * comparison would miss.
 */
import { expect, test } from 'vitest'
import { api } from './urls'

test('every operation has a path of its own, so that none is taken for another', () => {
  const paths = Object.values(api)
  expect(new Set(paths.map((path) => path.toLowerCase())).size).toBe(paths.length)
  expect(paths.filter((path) => !/^\/api\/\w+\/\w+$/.test(path))).toEqual([])
})
