/*
 * Checks how `documentView` settles prices and tax, from the stored profile and settings or, for a
 * shared view, from its query.
 */
import { expect, it } from 'vitest'
import { Query } from '@/platform/navigation'
import { store } from '@/platform/storage'
import type { Kind } from '../kinds'
import { documentView } from './documentView'

it('shows prices by the right in the own company, and by the link alone in a shared view', () => {
  store('profile', { rights: '1'.repeat(123) })
  store('queryglobal', JSON.stringify([{ gid: '全局设置', itemID: '税率', itemV: '1' }]))
  const seen = (kind: Kind, query: Record<string, string>, isShared = false, pricedByLink = true) => {
    const { showsPrices, hasTax } = documentView(new Query(query, {}), isShared, kind, { pricedByLink })
    return [showsPrices, hasTax]
  }
  expect(seen('rk', {})).toEqual([true, true])
  // The 123 ones reach place 122, the price right of `rk`, but not 124, that of `ck`; `ly` names
  // no price right, so `isShowJe` cannot help it either.
  expect(seen('ck', { isShowJe: 'true' })).toEqual([false, true])
  expect(seen('ly', { isShowJe: 'true' })).toEqual([false, true])
  expect(seen('rk', {}, true)).toEqual([false, false])
  expect(seen('rk', { isShowJe: 'true' }, true)).toEqual([true, false])
  expect(seen('rk', { isShowJe: 'true' }, true, false)).toEqual([false, false])
})
