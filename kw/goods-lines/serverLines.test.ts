/*
 * Rows spelled as different operations spell them are read into one set of inner names, and a line
 * is written back under the spellings of its row.
 */
import { expect, test } from 'vitest'
import { customBody, readGoods, readLine, wholeLineBody } from './serverLines'

test.each([
  ['a goods query', { id: 7, HPMC: '卷尺', JLDW: '把', HPSX: 9, ImageURL: '/a.png', hpres1Name: '颜色', hpres1: '红', res1: '红' }],
  ['a stored order', { hpid: 7, hpmc: '卷尺', jldw: '把', hpsx: 9, imageURL: '/a.png', hpres1Name: '颜色', hpres1: '红', res1: '红' }],
])('an item of %s', (_name, row) => {
  expect(readGoods(row)).toEqual({
    hpid: 7, hpmc: '卷尺', jldw: '把', hpsx: 9, imageUrl: '/a.png', shownFields: ['颜色:红'], goodsCustom: { res1: '红' },
  })
})

test('the company\'s fields of a line and those of its goods keep apart', () => {
  // The empty `kws` does not hide `KWS`, and the 0 in `Resf2` counts as a value.
  const line = readLine({ hpid: 7, msl: 2, KWS: 'A-01', kws: '', taxrate: 6, HpRes1: '红', Res1: '托盘', Resf2: 0 }, 'Res')
  expect(line).toMatchObject({ kws: 'A-01', taxRate: 6, custom: { res1: '托盘', resf2: 0 }, goodsCustom: { res1: '红' } })
  expect(customBody(line.custom, 'movedRes')).toEqual({
    movedRes1: '托盘', movedRes2: '', movedRes3: '', movedRes4: '', movedRes5: '', movedRes6: '', movedResf1: '', movedResf2: 0,
  })
})

test('a whole line goes back under the names that it came by', () => {
  const row = { id: 3, hpid: 7, HPMC: '卷尺', HPSX: 9, bz: '货品', res1: '红', unknown: 'x' }
  // The JSON round trip drops keys that are undefined, such as `id` and `shownFields`, as sending
  // would.
  const body = JSON.parse(JSON.stringify(wholeLineBody({
    ...readGoods(row), record: row, hpsx: 12, msl: 2, bz: '急', custom: { res2: '托盘' },
  })))
  // `res1` is emptied because the line's own fields overwrite those of the row, and `custom` holds
  // only `res2`.
  expect(body).toMatchObject({ hpid: 7, HPMC: '卷尺', HPSX: 12, msl: 2, bz: '急', res1: '', res2: '托盘', unknown: 'x' })
  for (const inner of ['id', 'hpsx', 'hpmc', 'record', 'custom', 'shownFields']) expect(body).not.toHaveProperty(inner)
})
