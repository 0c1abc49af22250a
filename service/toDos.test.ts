// @vitest-environment node
import { expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { reminders } from './reminders'
import { createService } from './server'

test('counts what waits for the user, not what is done or the work of others', () => {
  const service = createService({ settings })
  const { world } = service
  const [own, other] = world.warehouses.map(({ id }) => id) as [number, number]
  const answer = (operation: 'waitexcutesummarc' | 'getTransactionList', user: string) =>
    callOperation(service, world, operation, { pageindex: 1, pagesize: 99 }, user).resData
  const waiting = (user: string) => answer('waitexcutesummarc', user).waitexecute

  const [transfer] = world.transfers
  // Statuses 3 and 4 occur in both directions, so the keeper, with one of the two warehouses, gets
  // half of the admin's four. The fifth transfer, in status 1, keeps the expected number from
  // being simply that of all transfers.
  world.transfers = ([[own, other, 3], [other, own, 3], [own, other, 4], [other, own, 4], [own, other, 1]] as const)
    .map(([outckid, inckid, actStatus]) => ({ ...transfer!, id: world.nextId(), outckid, inckid, actStatus }))
  expect([waiting('keeper').excutetransmmsl, waiting('admin').excutetransmmsl]).toEqual([2, 4])

  const order = world.orders.find(({ dirc }) => dirc === 0)!
  // All four orders are for the first warehouse, yet none waits for the keeper, and only two of
  // the statuses count for the admin.
  world.orders = ([2, 3, 5, 7] as const).map((status) => ({ ...order, id: world.nextId(), ckid: own, status, isclose: false }))
  expect([waiting('keeper').cgmsl, waiting('admin').cgmsl]).toEqual([0, 2])

  // The requisition names no warehouse (`ckid` 0) and still waits for the keeper. The list
  // filtered by the same status has to show as many as the count says.
  const [requisition] = world.orders.map((other) => ({ ...other, dirc: 2 as const, status: 2 as const, ckid: 0 }))
  world.orders.push(requisition!)
  const listed = callOperation(service, world, 'purchase', { dirc: 2, apporderstatus: '2' }, 'keeper').resData
  expect([waiting('keeper').lymsl, listed.total]).toEqual([1, 1])

  const { name } = world.users.find(({ userid }) => userid === 'keeper')!
  expect(answer('getTransactionList', 'keeper').total).toBe(reminders(world).filter(({ head }) => head === name).length)
})
