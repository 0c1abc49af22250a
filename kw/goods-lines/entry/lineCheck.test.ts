/*
 * Holds the checks that a line passes before its document takes it to their exact words and order.
 * Each case lays a few fields over a valid line, or over a blank description, and expects the
 * first complaint or none. Typed tax rates and taxed prices without a rate are tried on their own,
 * with 0 kept apart from null throughout.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '../documentLine'
import { lacksRate, missingEntry, missingInDescription, typedRate } from './lineCheck'

const line: DocumentLine = { hpid: 1, msl: 1, batchcode: '20240301', kws: 'A-01' }
const all = { isStockCount: false, batch: true, location: true, amounts: false }
const count = { ...all, isStockCount: true }

// Rows with two gaps fix the order: batch before location before quantity, each skipped when it is
// not demanded. A quantity of 0 passes on a stock count only, while null never does; a price of 0
// counts as entered.
test.each([
  [{}, all, undefined],
  [{ batchcode: '' }, all, '请选择批次'],
  [{ batchcode: '', kws: '' }, { ...all, batch: false }, '请选择库位'],
  [{ kws: '', msl: 0 }, { ...all, location: false }, '请填写数量'],
  [{ msl: null }, all, '请填写数量'],
  [{ msl: 0 }, count, undefined],
  [{ msl: null }, count, '请填写数量'],
  [{ dj: null }, { ...all, amounts: true }, '请填写单价'],
  [{ dj: 0, zj: 0 }, { ...all, amounts: true }, undefined],
] as const)('%o is missing something', (fields, demands, text) => {
  expect(missingEntry({ ...line, ...fields }, demands)).toBe(text)
})

// A refused text still yields a usable rate where it has one: "150" is cut to 100, "05" reads as
// 5, and "." gives null.
test.each([
  ['0', 0, false],
  ['13', 13, false],
  ['100', 100, false],
  ['150', 100, true],
  ['5.5', 5.5, true],
  ['05', 5, true],
  ['.', null, true],
  ['', null, true],
])('tax rate "%s"', (text, rate, isRefused) => {
  expect(typedRate(text)).toEqual({ rate, isRefused })
})

test('taxed prices need a rate', () => {
  expect(lacksRate({ ...line, taxRate: null, taxdj: 1, taxzj: 1 })).toBe(true)
  expect(lacksRate({ ...line, taxRate: 0, taxdj: 1, taxzj: 1 })).toBe(false)
  expect(lacksRate({ ...line, taxdj: null, taxzj: null })).toBe(false)
})

// Once a name or a unit is there, the quantity is asked for first; a blank description is asked
// for its name.
test('described goods need a quantity, a name and a unit, and a price where there are prices', () => {
  const described: DocumentLine = { hpid: 0, msl: null, hpmc: '', jldw: '' }
  const missing = (fields: Partial<DocumentLine>, needsAmounts = false) => missingInDescription({ ...described, ...fields }, needsAmounts)
  expect(missing({})).toBe('请输入货品名称')
  expect(missing({ hpmc: '梯子' })).toBe('请输入货品数量')
  expect(missing({ msl: 2, jldw: '把' })).toBe('请输入货品名称')
  expect(missing({ msl: 2, hpmc: '梯子' })).toBe('请输入计量单位')
  expect(missing({ msl: 2, hpmc: '梯子', jldw: '把' })).toBeUndefined()
  expect(missing({ msl: 2, hpmc: '梯子', jldw: '把' }, true)).toBe('请填写单价')
})
