/*
 * Checks which differences between two readings of a document count as a change, for displayed
 * facts and for stored lines.
 */
import { expect, test } from 'vitest'
import type { LineFacts } from '../detail/documentDetail'
import { factsInWords, linesInWords } from './linesInWords'

test('a document has not changed when its pictures have other addresses', () => {
  // `visit` alters nothing but the two picture addresses.
  const line = (visit: number, msl = 5): LineFacts => ({
    name: '卷尺', picture: `/tape.jpg?visit=${visit}`, thumbnail: `/small/tape.jpg?visit=${visit}`, notes: [],
    figures: [{ caption: '数量', value: msl }],
  })
  expect(factsInWords([line(1)])).toBe(factsInWords([line(2)]))
  expect(factsInWords([line(1)])).not.toBe(factsInWords([line(2, 6)]))
})

// Upper and lower case make no difference, so `Res1` and `res8` both count. `HpRes1` does not,
// because the whole name has to match.
test.each([
  ['msl', 5, 6, true], ['Res1', '红色', '蓝色', true], ['res8', '', '急', true], ['Resf2', 1, 2, true], ['resd1', '2024-03-05', '', true],
  ['kcsl', 20, 10, false], ['HpRes1', '纸箱', '托盘', false], ['ImageURL', '/1.jpg', '/2.jpg', false],
])('an auditor hears of another %s in a line, unless it changes by itself', (name, before, now, isTold) => {
  const line = (value: unknown) => [{ hpid: 1, [name]: value }]
  expect(linesInWords(line(before)) !== linesInWords(line(now))).toBe(isTold)
})
