/*
 * Checks which values are shown and which get their caption.
 */
import { expect, test } from 'vitest'
import { shownFields } from './shownFields'

test('shows what the company wants to see of an item, and says what it is where it could be taken for a quantity', () => {
  // '30' has at most seven digits and gets its caption; the 13-digit code does not.
  const goods = {
    hpres1Name: '条形码', hpres1: '6901234500012', hpres2Name: '有效期', hpres2: '30', hpres3Name: '颜色', hpres3: '红色',
  }
  expect(shownFields(goods)).toEqual(['6901234500012', '有效期:30', '红色'])
  expect(shownFields({ hpres1Name: '', hpres1: '30', hpres2Name: '颜色', hpres2: null })).toEqual([])
})
