import { expect, test } from 'vitest'
import type { LineFacts } from '../detail/documentDetail'
import { factsInWords } from './linesInWords'

test('a document has not changed when its pictures have other addresses', () => {
  const line = (visit: number, msl = 5): LineFacts => ({
    name: '卷尺', picture: `/tape.jpg?visit=${visit}`, thumbnail: `/small/tape.jpg?visit=${visit}`, notes: [],
    figures: [{ caption: '数量', value: msl }],
  })
  expect(factsInWords([line(1)])).toBe(factsInWords([line(2)]))
  expect(factsInWords([line(1)])).not.toBe(factsInWords([line(2, 6)]))
})
