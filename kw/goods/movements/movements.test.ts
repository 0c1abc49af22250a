/*
 * Checks how a movement row gets its direction, mark, prices and captions. Rights and company
 * settings are read from storage, so each test starts from a profile with full rights and no
 * settings, and overrides what it needs before calling.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { GoodsMovementRow } from '@/kw/api/goodsApi'
import { store } from '@/platform/storage'
import { directionOf, markOf, movementFields, pricesOf } from './movements'

const row: GoodsMovementRow = { mdtype: 1, mvddh: 'RK-1', msl: 2, dj: 3, zj: 6, opratetype: '入' }
/**
 * Builds 200 flags, one character per right, with "0" at the refused places, counted from 0.
 */
const rightsWithout = (...refused: number[]) => Array.from({ length: 200 }, (_, place) => refused.includes(place) ? '0' : '1').join('')

// Resets what the tests below store, so a refused right or a changed setting does not leak into
// the next one.
beforeEach(() => {
  vi.stubGlobal('navigator', { userAgent: '' })
  store('profile', { rights: rightsWithout() })
  store('queryglobal', '[]')
})

it.each([
  ['a stock-in', 1, '入', 'in', '入'],
  ['a stock-out', 2, '出', 'out', '出'],
  ['a stock count that found more', 0, '盈', 'in', '盈'],
  ['a stock count that found less', 0, '亏', 'out', '亏'],
  ['a stock count that found nothing', 0, null, undefined, '盘'],
])('%s', (_, mdtype, opratetype, direction, mark) => {
  expect([directionOf({ mdtype, opratetype }), markOf({ mdtype, opratetype })]).toEqual([direction, mark])
})

it('hides the prices of one direction and shows those of the other', () => {
  // Refusing right 122 masks the prices of type 1, while type 2 keeps its figures.
  store('profile', { rights: rightsWithout(122) })
  expect(pricesOf(row)).toEqual({ dj: '****', zj: '****' })
  expect(pricesOf({ ...row, mdtype: 2 })).toEqual({ dj: 3, zj: 6 })
})

it('has no prices on stock counts, nor where only quantities are kept', () => {
  expect(pricesOf({ ...row, mdtype: 0 })).toBeUndefined()
  // The same row had prices under full rights, so this setting alone removes them.
  store('queryglobal', JSON.stringify([{ gid: '财务信息', itemID: '成本算法', itemV: '2' }]))
  expect(pricesOf(row)).toBeUndefined()
})

it('names the fields that the company has added as the company does', () => {
  const captions = [
    { gid: '单据自定义字段', itemID: '文本型1', itemV: '车牌号' },
    { gid: '明细自定义字段', itemID: '文本型1', itemV: '包装' },
    { gid: '自定义字段', itemID: '文本型2', itemV: '产地' },
  ]
  // Two captions share the name 文本型1 and differ only by group: 车牌号 goes with `mres1`, 包装 with
  // `dres1`. `dresf2` has no caption row and keeps 数字型2, and 产地 finds no field.
  const fields = movementFields({ ...row, mres1: '粤B1', dres1: '托盘', dresf2: 4 } as GoodsMovementRow, captions)
  const valueOf = (caption: string) => fields.find((field) => field.caption === caption)?.value
  expect(['车牌号', '包装', '数字型2', '产地'].map(valueOf)).toEqual(['粤B1', '托盘', 4, undefined])
})
