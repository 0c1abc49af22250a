/*
 * Checks how rows of captions and a stored record become the company's own fields, and how their
 * options are loaded. The request for options is mocked, so each answer or failure is set by the
 * test; the rest runs on plain data.
 */
import { expect, test, vi } from 'vitest'
import { optionvalues } from '@/kw/api/generalApi'
import { RequestEnded } from '@/kw/api/requestEnded'
import { captionsOf, customValues, fieldTexts, loadOptions } from './customFields'

vi.mock('@/kw/api/generalApi', () => ({ optionvalues: vi.fn() }))

test('shows the fields of the group that the record has something in', () => {
  const gid = '明细自定义字段'
  const captions = [
    { gid, itemID: '文本型1', itemV: '颜色' }, { gid, itemID: '文本型8', itemV: null }, { gid, itemID: '数字型2', itemV: '重量' },
    { gid, itemID: '日期型1', itemV: '日期' }, { gid, itemID: '文本型2', itemV: '产地' }, { gid: '自定义字段', itemID: '文本型1', itemV: '别的' },
  ]
  // Res2 is empty and drops out, while the 0 in Resf2 counts as a value. Resd1 is left out because
  // the key names given below have no entry for 日期型.
  const record = { Res1: '红', Res2: '', Res8: '八', Resf2: 0, Resd1: '2024-03-01' }
  expect(customValues(captions, 'crkInfo', record, { 文本型: 'Res', 数字型: 'Resf' })).toEqual([
    { key: 'Res1', caption: '颜色', value: '红' },
    { key: 'Res8', caption: '文本型8', value: '八' },
    { key: 'Resf2', caption: '重量', value: 0 },
  ])
})

test('takes a day for a day, however the server writes it', () => {
  // A null becomes an empty text and the number 0 the text '0', since form fields hold strings.
  const record = { res1: null, resf1: 0, resd1: '2026-03-05T00:00:00' }
  expect(fieldTexts(Object.keys(record), record)).toEqual({ res1: '', resf1: '0', resd1: '2026-03-05' })
  const captions = [{ gid: '采购订单自定义字段', itemID: '日期型1', itemV: '合同日期' }]
  expect(customValues(captions, 'cg', record, { 日期型: 'resd' })).toMatchObject([{ value: '2026-03-05' }])
})

test('finds the custom fields that the company uses', () => {
  const gid = '采购订单自定义字段'
  // The number at the end of `itemID` is kept in the key, so 文本型2 gives res2. A field with an
  // empty caption and one of another group are left out.
  expect(captionsOf([
    { gid, itemID: '文本型2', itemV: '付款方式' },
    { gid, itemID: '数字型1', itemV: '运费' },
    { gid, itemID: '日期型1', itemV: '合同日期' },
    { gid, itemID: '文本型3', itemV: '' },
    { gid: '自定义字段', itemID: '文本型1', itemV: '颜色' },
  ], 'cg')).toEqual([
    { key: 'res2', caption: '付款方式' }, { key: 'resf1', caption: '运费' }, { key: 'resd1', caption: '合同日期' },
  ])
})

test('fetches values to choose from once somebody wants them, where they did not come with the form', async () => {
  const fields = ['颜色', '产地', '材质'].map((caption, place) => ({ key: `res${place + 1}`, caption }))
  const answer = { data: { resData: [{ key: '颜色', values: ['红色'] }, { key: '产地', values: [] }, { key: '材质' }] } } as never
  vi.mocked(optionvalues).mockResolvedValue(answer)
  // An empty list and a missing one both end as `undefined`, which makes the field one that is
  // only typed.
  const optionsOf = await loadOptions(fields)
  expect(fields.map(({ caption }) => optionsOf(caption))).toEqual([['红色'], undefined, undefined])

  // Only the next call fails; after it the answer set above holds again. So `loadOptions` itself
  // does not reject but gives a function for each caption, and calling that one asks anew.
  vi.mocked(optionvalues).mockRejectedValueOnce(new RequestEnded({ answered: false }))
  const fetchLater = (await loadOptions(fields))('颜色') as () => Promise<string[]>
  expect(await fetchLater()).toEqual(['红色'])
})
