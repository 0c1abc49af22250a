/*
 * Checks when `chooseWarehouse` reports a change and calls `take`, with a picker that answers 3.
 */
import { expect, test, vi } from 'vitest'
import { chooseWarehouse } from './choices'

vi.mock('@/kw/components/pick', () => ({ pickWarehouse: async () => ({ id: 3, ckName: '主仓' }) }))

// The ids '3' and 3 are the same, but a present warehouse without a name is filled in again.
test.each([
  ['is the present one', { id: '3', name: '主仓' }, false], ['was told without a name', { id: 3, name: '' }, true],
  ['takes the place of another', { id: 4, name: '前置仓' }, true],
])('a warehouse that %s changes the form: %o, %s', async (_, present, isChange) => {
  const take = vi.fn()
  expect(await chooseWarehouse(present, take)).toEqual(isChange ? { id: 3, name: '主仓' } : undefined)
  expect(take).toHaveBeenCalledTimes(Number(isChange))
})
