// @vitest-environment node
import { expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService } from './server'

// Stock booked while an item had no batches has to turn up under the default batch as soon as
// batches are switched on, without changing quantity, cost or document totals.
it('lets stock from before the batches of an item be taken by its batch', () => {
  const service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  const { world } = service
  const call = (operation: OperationKey, body: object) => callOperation(service, world, operation, body)
  const { id: ckid, ckName } = world.warehouses[0]!
  const entered = { hpmc: '新货', ckname: ckName, currkc: '10', kcje: '25' }
  const batchesOf = (hpid: number) => call('queryhpbatchinfo_1_0', { hpid, ckid }).resData.rows

  // An item that starts out with batches gets its opening stock of 10 in the default batch at
  // once.
  const { hpid: begun } = call('addHp', { ...entered, isStartBatch: true }).resData
  expect(batchesOf(begun)).toMatchObject([{ batchCode: '默认批次', stock: 10 }])

  const { hpid } = call('addHp', { ...entered, hpmc: '旧货' }).resData
  expect(batchesOf(hpid)).toEqual([])
  // The first edit switches batches on, the second only renames. The stock must stay 10 after
  // both, so a repeated save may not add to the batch again.
  for (const hpmc of ['旧货', '旧货 2']) call('editHp', { id: hpid, hpmc, isStartBatch: true })
  expect(batchesOf(hpid)).toMatchObject([{ batchCode: '默认批次', stock: 10 }])
  expect(world.ledger.stockOf({ hpid })).toBe(10)
  // The move into the batch is no document: one receipt of 10 remains, and nothing counts as
  // issued.
  expect(call('hpdocinfo', { hpid }).resData).toMatchObject({ total: 1, rksummsl: 10, cksummsl: 0 })
  // 25 for 10 pieces is 2.5 each, and rebatching leaves that alone.
  expect(world.ledger.averageCost(hpid)).toBe(2.5)
})
