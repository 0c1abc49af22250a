/*
 * Follows a stored record through `entryFrom` into the entry, and from there through `goodsBody`
 * to the server or `correctedGoods` to the lists. The rounding of figures and the comparison of
 * pictures are tested by themselves. All records are plain values, so no test depends on another.
 */
import { expect, test } from 'vitest'
import type { GoodsRecord } from '@/kw/api/goodsApi'
import { correctedGoods, goodsBody, settledFigure, settledPrice } from './goodsBody'
import { entryFrom, hasOtherPictures, newEntry } from './goodsEntry'

/**
 * Quantities are rounded to whole numbers here, prices and amounts to two places.
 */
const places = { msl: 0, dj: 2, zj: 2 }

/**
 * The stars at the end of the name are part of it, while a price of stars only is a hidden one.
 */
const stored: GoodsRecord = {
  hpmc: '棉布100%***', ggxh: '1.5m', hpbm: 'HP1', hptbm: '690', hplx: '面料', lbid: 7, sccs: '江南纺织', yxq: 0, bz: null,
  rkckj: '******', ckckj: 12.345, kcsx: 100, kcxx: null, bigNum: 12, jldw: '米', jldW2: '卷', isStartBatch: true,
  canUseCount: 5, bckkc: 5, res1: '白色', res2: null, res8: '棉', resd1: '2024-03-05T00:00:00', resd2: null,
}

test('a changed item keeps what it had, and no stars are written into it', () => {
  const entry = entryFrom(stored, 'edit')
  // Taken from the untouched entry, as texts, because `settledPrice` compares texts: 12.345 equals
  // its stored self and keeps its third place.
  const storedPrices = { rkckj: entry.rkckj, ckckj: entry.ckckj }
  expect(goodsBody({ entry, storedPrices }, 'edit', { places, id: 5 })).toMatchObject({
    id: 5, hpmc: '棉布100%***', hpbm: 'HP1', hptm: '690', hptbm: '690', lbs: '面料', lbid: 7, rkckj: '', ckckj: 12.345,
    jldw: '米', jldw2: '卷', jldW2: '卷', bigNum: '12', BigNum: '12', hpsx: '100', hpxx: '', yxq: '', bz: '', BZ: '',
    res1: '白色', res2: '', res8: '棉', resd1: '2024-03-05', resd2: null, ckname: '', currkc: '', kcje: '', isCopyHp: false,
    isStartBatch: true,
  })
})

// Both fields are called 备注, and a reader that takes the first match must get 白色 from `res1`, not
// 内部.
test('lists find the company\'s own remark before the general one', () => {
  const entry = { ...entryFrom({ ...stored, bz: '内部' }, 'edit'), ggxh: '2m' }
  const { shownFields = [] } = correctedGoods(5, entry, [{ key: 'res1', caption: '备注' }])
  expect(['备注:', '规格型号:'].map((caption) => shownFields.find((text) => text.startsWith(caption)))).toEqual(['备注:白色', '规格型号:2m'])
})

// A quantity of 9.6 with no places becomes 10, under both spellings. An empty `resd2` stays an
// empty text, as only an edit turns it into null.
test('a copy gets codes and a stock of its own', () => {
  const entry = { ...entryFrom(stored, 'copy'), warehouse: '深圳中心仓', currkc: '9.6', kcje: '20' }
  const body = goodsBody({ entry }, 'copy', { places, hasFirstStock: true })
  expect(body).toMatchObject({
    hpmc: '棉布100%***', hpbm: '', hptm: '', lbid: 7, ckname: '深圳中心仓', ckName: '深圳中心仓', currkc: 10, currKc: 10,
    kcje: 20, resd2: '', isCopyHp: true,
  })
  expect(body).not.toHaveProperty('id')
})

// The ratio goes because there is no second unit, the stock because there is no warehouse.
test('what belongs to a cleared field goes with it', () => {
  const entry = { ...newEntry({ hpmc: 'A', jldw: '个' }), bigNum: '12', currkc: '5', kcje: '9' }
  expect(goodsBody({ entry }, 'add', { places, hasFirstStock: true })).toMatchObject({ lbid: -1, jldw: '个', bigNum: '', currkc: '', kcje: '' })
  const placed = { ...entry, warehouse: '深圳中心仓' }
  // Even with a warehouse the stock is dropped, since `hasFirstStock` is false unless it is
  // passed.
  expect(goodsBody({ entry: placed }, 'add', { places })).toMatchObject({ ckname: '深圳中心仓', currkc: '', kcje: '' })
})

test('a price that was typed is rounded, one that was not stays', () => {
  // 0.0042 equals the stored price and stays; 0.0043 differs, so two places make it 0.
  expect([settledPrice('0.0042', 2, '0.0042'), settledPrice('0.0043', 2, '0.0042'), settledPrice('', 2, '')]).toEqual([0.0042, 0, ''])
})

// Only the exact text "0" counts as a zero, so "0.0" becomes empty.
test.each([['0', 0], ['0.0', ''], ['', ''], ['-5', ''], ['x', ''], ['3.456', 3.46], ['1.005', 1.01]])(
  'the price "%s" becomes "%s"', (text, value) => expect(settledFigure(text, 2)).toBe(value),
)

// An empty id stands for a picture that is not stored yet.
test.each<[string, number[], (number | '')[], boolean]>([
  ['stay away', [], [], false],
  ['stay', [1, 2], [1, 2], false],
  ['come first', [], [''], true],
  ['come beside others', [1, 2], [1, 2, ''], true],
  ['go', [1], [], true],
  ['are replaced', [1, 2], [1, ''], true],
  ['change places', [1, 2], [2, 1], true],
])('pictures that %s are stored only when they are others', (_, storedPictures, ids, areOthers) => {
  expect(hasOtherPictures({ storedPictures, pictures: ids.map((id) => ({ id, ImageURL: '' })) })).toBe(areOthers)
})
