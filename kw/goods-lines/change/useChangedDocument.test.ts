/*
 * These tests check how the lines of a stored document are matched with those read earlier, after
 * their numbers may have changed. Expected pairs are written as former number to new number.
 */
import { expect, test } from 'vitest'
import { renamedLines } from './useChangedDocument'

const nail = (msl: number) => ({ hpid: 1, msl })
const screw = { hpid: 2, msl: 3 }

test.each([
  ['numbers that stay', { 'line 1': nail(5), 'line 2': screw }, {}],
  ['all numbered anew, one changed', { 'line 7': nail(6), 'line 8': nail(9), 'line 9': screw }, { 1: 7, 2: 9, 3: 8 }],
  ['one of two alike gone', { 'line 8': nail(9), 'line 9': screw }, { 2: 9, 3: 8 }],
  ['another item', { 'line 1': nail(5), 'line 9': { hpid: 3, msl: 1 } }, {}],
])('lines are known again: %s', (_, stored, expected) => {
  const read = { date: '2024-03-05', 'line 1': nail(5), 'line 2': screw, 'line 3': nail(9) }
  const names = Object.entries(expected).map(([former, now]) => [`line ${former}`, `line ${now}`])
  expect(Object.fromEntries(renamedLines(read, stored))).toEqual(Object.fromEntries(names))
})
