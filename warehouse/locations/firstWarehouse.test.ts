import { expect, test } from 'vitest'
import { firstWarehouse, isStillThere } from './firstWarehouse'

const warehouse = { id: 1, ckName: '中心仓' }
const everyWarehouse = { id: 0, ckName: '所有仓库' }

test.each([
  ['the first behind the sum of all', [everyWarehouse, warehouse, { id: 2, ckName: '分仓' }], warehouse],
  ['the only one', [warehouse], warehouse],
  ['all, for somebody who gets nothing else', [everyWarehouse], everyWarehouse],
  ['none', [], undefined],
])('starts with %s', (_, rows, expected) => expect(firstWarehouse(rows)).toBe(expected))

test('a chosen warehouse outlives another session, as long as that may use it', () => {
  expect(isStillThere({ id: '1', ckName: '中心仓' }, [everyWarehouse, warehouse])).toBe(true)
  expect(isStillThere({ id: 2, ckName: '分仓' }, [everyWarehouse, warehouse])).toBe(false)
  expect(isStillThere(undefined, [warehouse])).toBe(false)
})
