/*
 * These tests check what becomes of a line when the master data of its goods are corrected: names
 * and shown fields follow, while the quantity depends on the unit in which it was entered.
 */
import { expect, test } from 'vitest'
import { withCorrectedGoods } from './correctedGoods'
import type { DocumentLine } from './documentLine'

const rule = { places: { msl: 2, dj: 2, zj: 2 }, hasTax: false, taxInclusive: false }
const line: DocumentLine = {
  hpid: 7, hpmc: '矿泉水', jldw: '瓶', jldw2: '箱', bigNum: 12, msl: 24, dj: 2, zj: 48, shownFields: ['资产编码:A7', '规格型号:大', '颜色:蓝色'], batchcode: 'B1',
}
/**
 * Of the shown fields, the emptied one disappears, the colour is exchanged, the asset code that is
 * not mentioned stays, and the origin, which the line did not show, is not added.
 */
const goods = { hpid: 7, hpmc: '纯净水', jldw: '瓶', jldw2: '箱', bigNum: '10', shownFields: ['规格型号:', '颜色:红色', '产地:杭州'] }

// 24 pieces at 12 a box are two boxes; at 10 a box they become 20 pieces, and at a price of 2 the
// amount falls from 48 to 40.
test.each<[string, Partial<DocumentLine>, object, Partial<DocumentLine>]>([
  ['two boxes are two smaller boxes', { msl2: 24 }, {}, { msl: 20, msl2: 20, zj: 40, currentDw: '箱' }],
  ['24 pieces are 24 pieces', {}, {}, { msl: 24, zj: 48, currentDw: '瓶' }],
  ['boxes that are no more count as their pieces', { msl2: 24 }, { jldw2: '', bigNum: '' }, { msl: 24, msl2: undefined, zj: 48 }],
])('%s', (_name, fields, change, expected) => {
  const corrected = withCorrectedGoods({ ...line, ...fields }, { ...goods, ...change }, rule)
  expect(corrected).toMatchObject({ hpmc: '纯净水', shownFields: ['资产编码:A7', '颜色:红色'], batchcode: 'B1', ...expected })
})

test('other goods stay, and one that takes the place of another is corrected there', () => {
  const other = { ...line, hpid: 8 }
  expect(withCorrectedGoods(other, goods, rule)).toBe(other)
  // The line keeps its own name and quantity; only the name within `substitute` changes.
  expect(withCorrectedGoods({ ...other, substitute: { hpid: 7, hpmc: '矿泉水', way: 'replace' } }, goods, rule))
    .toMatchObject({ hpid: 8, hpmc: '矿泉水', msl: 24, substitute: { hpmc: '纯净水', way: 'replace' } })
})
