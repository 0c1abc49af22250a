// @vitest-environment node
import { expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService } from './server'

// Follows the stock at location 0: 50 are booked on top of what was there, 2 leave, and a count
// then sets the rest to 7, whatever it was before.
it('lets goods leave and be counted also in a warehouse that has no locations', () => {
  const service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  const { world } = service
  const call = (operation: OperationKey, body: object) => callOperation(service, world, operation, body)
  const { id: ckid } = world.warehouses.find(({ id }) => !world.locations.some((location) => location.ckid === id))!
  const { id: hpid } = world.goods.find(({ isStartBatch, isNeedSerialNo, cklimitmsl }) =>
    !isStartBatch && !isNeedSerialNo && cklimitmsl === null)!
  world.ledger.book({ hpid, ckid, kwid: 0, msl: 50, date: '2024-03-01', kind: 'rk' })
  const before = world.ledger.stockOf({ hpid, ckid })

  const offered = (direction: number) => call('querykwinfo', { ckid, hpid, direction }).resData.rows
  // Direction 1 is offered no place at all, direction 2 the unshelved one with the whole stock of
  // the warehouse.
  expect(offered(1)).toEqual([])
  expect(offered(2)).toMatchObject([{ name: '未上架', currNum: before }])

  const line = { hpid, kws: '未上架' }
  const { resData: id } = call('addck', { mvdt: '2024-03-05', mvdh: '', ckid, acttype: '其他出库', crklist: [{ ...line, msl: 2 }] })
  const { mvdh } = world.stockDocuments.find((document) => document.id === id)!
  expect(call('rkckbind', { mvdh }).resData.moveds).toMatchObject([{ KWS: '未上架', kwsmsl: before - 2 }])
  const count = { mvdt: '2024-03-05', mvdh: '', ckid, pddetails: [{ ...line, zmsl: before - 2, pdsl: 7 }] }
  expect(call('addPd', count)).toMatchObject({ status: true })
  expect(world.ledger.stockOf({ hpid, ckid, kwid: 0 })).toBe(7)

  // What lies on a location is not there to be taken.
  const shelf = world.locations[0]!
  // Here the warehouse does have locations. Its total of at least 500 would cover the 400, but
  // they lie on the shelf, and a line that names the unshelved place may draw on location 0 alone.
  // `placeNamed` marks such a line with `isUnshelved`, because a bare `kwid` of 0 would mean
  // anywhere.
  world.ledger.book({ hpid, ckid: shelf.ckid, kwid: shelf.id, msl: 500, date: '2024-03-01', kind: 'rk' })
  const taken = { mvdt: '2024-03-05', mvdh: '', ckid: shelf.ckid, acttype: '其他出库', crklist: [{ ...line, msl: 400 }] }
  expect(call('addck', taken)).toMatchObject({ errorCode: '0', errorMsg: expect.stringContaining('在未上架库存不足') })
})
