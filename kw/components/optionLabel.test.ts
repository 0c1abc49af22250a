/*
 * Pins which field labels an entry: a kind with its own field never falls back, so `order` without
 * `text` gives "".
 */
import { expect, it } from 'vitest'
import { optionLabel } from './optionLabel'

it.each([
  ['rkcklx', { name: '采购入库', text: 'x' }, '采购入库'],
  ['doccust', { itemV: '红色' }, '红色'],
  ['permissionGroup', { groupName: '车间' }, '车间'],
  ['order', { name: '无文字' }, ''],
  ['tax', 13, '13'],
  ['', '红色', '红色'],
  ['jhr', { text: '王小明' }, '王小明'],
])('kind %j shows %j as %j', (kind, entry, label) => {
  expect(optionLabel(entry, kind)).toBe(label)
})
