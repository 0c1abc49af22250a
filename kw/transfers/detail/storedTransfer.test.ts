/*
 * Checks how `totalFigures` writes the total quantity and amount of a transfer under given decimal
 * settings.
 */
import { expect, it } from 'vitest'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { store } from '@/platform/storage'
import { totalFigures } from './storedTransfer'

it('shows quantities and amounts with all places that the company uses', () => {
  // Three places for quantities and two for amounts, which turn 2.5 into '2.500' and 160 into
  // '160.00'.
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '数量小数位数', itemV: '3' }, { gid: '全局参数', itemID: '小数位数', itemV: '2' }]))
  const values = (summsl: number, sumzj: number, showsPrices = true) =>
    totalFigures({ summsl, sumzj }, 1, { showsPrices, isQuantityOnly: false } as DocumentView).map(({ value }) => value)
  expect(values(2.5, 160)).toEqual(['2.500', '160.00'])
  expect(values(0, 0)).toEqual(['0', '0'])
  // Hiding prices masks the amount but not the quantity.
  expect(values(8, 160, false)).toEqual(['8.000', '****'])
})
