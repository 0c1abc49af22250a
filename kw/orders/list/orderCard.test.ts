/*
 * Checks `paymentOf` and `countsTax` against a profile and company settings that are put into the
 * storage before each test.
 */
import { beforeEach, expect, it } from 'vitest'
import type { OrderRow } from '@/kw/api/orderDocApi'
import { store } from '@/platform/storage'
import { paymentOf, countsTax } from './orderCard'

const order = (amounts: Partial<OrderRow>): OrderRow => ({ id: 1, mvdh: 'CG-1', dirc: 0, status: 2, itemcount: 1, ...amounts })

/**
 * Replaces the whole list: the later call with '成本算法' also drops the '税率' that was set before it.
 */
function configure(settings: [gid: string, itemID: string, itemV: string][]): void {
  store('queryglobal', JSON.stringify(settings.map(([gid, itemID, itemV]) => ({ gid, itemID, itemV }))))
}

beforeEach(() => {
  store('profile', { rights: '1'.repeat(161) })
  configure([])
})

// With both amounts missing an order counts as paid in whole, but a due of 0 without a payment
// doesn't: 0 is not the same as missing.
it.each([
  ['nothing of nothing', {}, true, '0.00'],
  ['nothing of 0', { zje: 0 }, false, '0.00'],
  ['a part', { zje: 80, yfje: 10 }, false, '12.50'],
  ['all', { zje: 80, yfje: 80 }, true, '100.00'],
  ['too much', { zje: 80, yfje: 100 }, false, '125.00'],
])('says how much has been paid: %s', (_, amounts, isWhole, share) => {
  expect(paymentOf(order(amounts), 'cg')).toMatchObject({ isWhole, share })
})

it('counts the tax where the company has one, and says nothing to those without the right', () => {
  configure([['全局设置', '税率', '1']])
  const taxed = order({ zje: 100, taxhpzjz: 113, yfje: 100 })
  // 100 paid of 113 with tax is 88.4956 percent, hence '88.50'. Without a taxed amount the tax
  // doesn't count, even where the company has one.
  expect([paymentOf(taxed, 'cg')?.share, countsTax(taxed), countsTax(order({ zje: 100 }))]).toEqual(['88.50', true, false])
  expect(paymentOf(taxed, 'xs')).toBeUndefined()
  configure([['财务信息', '成本算法', '2']])
  expect(paymentOf(taxed, 'cg')).toBeUndefined()
})
