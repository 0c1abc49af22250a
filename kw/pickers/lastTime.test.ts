/*
 * Checks that times of the current day keep their clock time while older ones shrink to a date.
 */
import { expect, test } from 'vitest'
import { lastTimeText } from './lastTime'

test.each([
  ['2024-03-08 08:05:09', '今天 08:05:09'],
  ['2024-03-08T23:59:59', '今天 23:59:59'],
  ['2024-03-07 23:59:59', '2024-03-07'],
  [null, ''],
])('%s is shown as "%s"', (time, text) => {
  // Months count from 0, so "now" is noon on 8 March.
  expect(lastTimeText(time, new Date(2024, 2, 8, 12))).toBe(text)
})
