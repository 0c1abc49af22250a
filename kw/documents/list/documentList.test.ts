/*
 * Covers the order of documents by day, the wording of filters, and the query made from a
 * company's own field.
 */
import { expect, test } from 'vitest'
import { byDay } from './documentList'
import { customQuery, noDays, valueInWords } from './filterFields'

test('documents stand under their days, the newest first, and keep their order within one', () => {
  // The row ` c` has an empty day, which sorts below every date and so comes last.
  const rows = ['2024-03-01 a', '2024-03-02 b', ' c', '2024-03-01 d', '2024-03-02 e']
  expect(byDay(rows, (row) => row.slice(0, row.indexOf(' '))).map((row) => row.at(-1)).join('')).toBe('beadc')
})

test.each([
  ['days', noDays, ''],
  ['days', { from: '2024-03-01', to: '2024-03-01' }, '2024-03-01'],
  ['days', { from: '2024-03-01', to: '' }, '2024-03-01 至'],
  ['switch', true, '仅暂估'],
  ['custom', { key: 'Res2', caption: '车牌号', text: '' }, ''],
  ['custom', { key: 'Res2', caption: '车牌号', text: '粤B' }, '车牌号 粤B'],
] as const)('a filter of %s says what it lets through', (type, value, expected) => {
  // Equal ends give a single day, while an open end keeps the word between them and loses the
  // trailing blank.
  expect(valueInWords({ type, caption: '仅暂估' }, value)).toBe(expected)
})

test('a text in a field of the company goes out in its place, and one without a place not at all', () => {
  // Every searchable field is sent, the unused ones as empty text; these are dropped here. `res9`
  // lies beyond the eight places, so its text goes nowhere.
  const query = (key: string) => Object.entries(customQuery({ key, caption: '车牌号', text: '粤B' }, 'res')).filter(([, text]) => text)
  expect([query('res2'), query(''), query('res9')]).toEqual([[['res2', '粤B']], [], []])
})
