/*
 * Checks how search texts are remembered and forgotten for one kind of list while the other kinds
 * stay as they are.
 */
import { expect, test } from 'vitest'
import { forgetting, remembering, textsOf } from './searchHistory'

// Texts are compared exactly: 螺栓 with blanks around it is a new entry beside the one without.
test.each([
  ['starts the history', {}, '螺栓', { cg: ['螺栓'] }],
  ['puts a new text in front', { cg: ['螺栓'] }, '垫片', { cg: ['垫片', '螺栓'] }],
  ['leaves a known text where it is', { cg: ['垫片', '螺栓'] }, '螺栓', { cg: ['垫片', '螺栓'] }],
  ['keeps blanks as typed', { cg: ['螺栓'] }, ' 螺栓 ', { cg: [' 螺栓 ', '螺栓'] }],
  ['ignores an empty text', { cg: ['螺栓'] }, '', { cg: ['螺栓'] }],
  ['leaves other lists alone', { xs: ['轴承'] }, '螺栓', { xs: ['轴承'], cg: ['螺栓'] }],
])('%s', (_, history, text, expected) => {
  expect(remembering(history, 'cg', text)).toEqual(expected)
})

test('forgets the texts of one list only', () => {
  const history = forgetting({ cg: ['螺栓'], xs: ['轴承'] }, 'cg')
  // The forgotten kind keeps its key with an empty list.
  expect(history).toEqual({ cg: [], xs: ['轴承'] })
  expect(textsOf(history, 'cg')).toEqual([])
})
