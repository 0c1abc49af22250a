/*
 * Checks which warehouse a screen starts with, what an address selects and when a choice survives
 * another session.
 */
import { expect, test } from 'vitest'
import { firstWarehouse, isStillThere, namedWarehouse } from './firstWarehouse'

const warehouse = { id: 1, ckName: '中心仓' }
const branch = { id: 2, ckName: '分仓' }
const everyWarehouse = { id: 0, ckName: '所有仓库' }

test.each([
  ['the first behind the sum of all', [everyWarehouse, warehouse, branch], warehouse],
  ['the only one', [warehouse], warehouse],
  ['all, for somebody who gets nothing else', [everyWarehouse], everyWarehouse],
  ['none', [], undefined],
])('starts with %s', (_, rows, expected) => expect(firstWarehouse(rows)).toBe(expected))

// '100' is in no row, yet id and name together are taken as given; '9' alone matches nothing and
// falls back to the first real warehouse.
test.each([
  ['100', '临时仓', { id: '100', ckName: '临时仓' }],
  ['2', '', branch],
  ['', '分仓', branch],
  ['9', '', warehouse],
  ['', '', warehouse],
])('an address with the id "%s" and the name "%s" never mixes two warehouses', (ckid, ckName, expected) => {
  expect(namedWarehouse([everyWarehouse, warehouse, branch], ckid, ckName)).toEqual(expected)
})

test('a chosen warehouse outlives another session, as long as that may use it', () => {
  // Ids are compared as text, so '1' matches the number 1.
  expect(isStillThere({ id: '1', ckName: '中心仓' }, [everyWarehouse, warehouse])).toBe(true)
  expect(isStillThere({ id: 2, ckName: '分仓' }, [everyWarehouse, warehouse])).toBe(false)
  expect(isStillThere(undefined, [warehouse])).toBe(false)
})
