// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { createService, type Service } from './server'
import type { World } from './world'
import { assetsOf, scrapWarehouses, writeOffs } from './writeOffs'

let service: Service
let world: World

beforeEach(() => {
  // Months count from 0, so this is noon on 5 March 2024, the day that the requests below carry as
  // `mvdt`.
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
})

const call = (...[operation, query, user]: [Parameters<typeof callOperation>[2], object, string?]) =>
  callOperation(service, world, operation, query, user)

/**
 * Gives the whole reply, whose `resData` is the id of the new application. `main` and `line` are
 * spread last, so they override the defaults: the first scrap warehouse and one piece.
 */
function apply(kind: 'scrap' | 'loss', main: object, line: object, user?: string) {
  return call(`addorupdate${kind}app`, {
    [`${kind}AddOrUpdateMain`]: { mvdt: '2024-03-05', ckId: scrapWarehouses(world)[0]!.id, ...main },
    [`${kind}AddOrUpdateDetailList`]: [{ msl: 1, ...line }], remainimgids: [],
  }, user)
}

test('goods of a warehouse leave it once, for the scrap warehouse, and come back', () => {
  const ckid = world.warehouses[0]!.id
  // More than 3 pieces, so that scrapping 3 still leaves some.
  const [hpid] = [...world.ledger.stockBy('hpid', { ckid })].find(([, msl]) => msl > 3)!
  const figures = () => [
    world.ledger.stockOf({ hpid, ckid }),
    call('getscrapwarehousehp', {}).resData.rows.find((row: { hpid: number }) => row.hpid === hpid)?.totalNum ?? 0,
  ]
  const [stock, scrapped] = figures() as [number, number]
  // A deep copy, so that later bookings cannot change what the last line compares with.
  const places = structuredClone(world.ledger.balances({ hpid, ckid }))

  const { resData: id } = apply('scrap', { orgin: 2, orginId: ckid }, { hpid, msl: 3 })
  // Before its audit an application cannot be executed. Approval alone moves nothing either:
  // `isDone` holds for scrap at status 5, not at 4.
  expect(call('executescrap', { id })).toMatchObject({ status: false })
  call('verifyscrap', { mid: id, ischeck: true, checkmsg: '' })
  expect(figures()).toEqual([stock, scrapped])
  // The second attempt is refused, otherwise the goods would leave twice.
  expect([1, 2].map(() => call('executescrap', { id }).status)).toEqual([true, false])
  expect(figures()).toEqual([stock - 3, scrapped + 3])
  expect(world.ledger.balances({ hpid, ckid }).every(({ msl }) => msl >= 0)).toBe(true)

  // Execution has pushed its stock-out last. That document belongs to the application, so it
  // cannot be deleted by itself.
  const { mvdh, id: mid } = world.stockDocuments.at(-1)!
  expect(call('rkckmainquery', { mvdh }).resData.data).toMatchObject({ shipmentStatus: null })
  expect(call('getscrapmain', { orderIndex: writeOffs(world).at(-1)!.orderIndex }).resData.ckOrder).toBe(mvdh)
  expect(call('deleteCKRK', { rkcktype: 2, mids: [mid] }).status).toBe(false)
  expect(call('delscrapwarehouse', { delId: scrapWarehouses(world)[0]!.id }).errorMsg).toContain('还有报废货品')

  // Cancelling unbooks the stock-out, which must restore each storage place and not just the sum.
  call('cancelscrap', { cancelIds: [id] })
  expect([figures(), world.ledger.balances({ hpid, ckid })]).toEqual([[stock, scrapped], places])
})

test('what a person loses is taken from him piece by piece, and only as long as he has it', () => {
  const held = () => assetsOf(world).filter(({ lyMan, lymsl }) => lyMan === '领用员' && lymsl > 0)
  const [first, second, ...others] = held()
  // Two pieces of the same item: `movedId` has to decide which one is lost, as `hpid` cannot tell
  // them apart.
  expect(first!.hpid).toBe(second!.hpid)
  // The asset itself serves as the line and brings `movedId` and `hpid`. Its quantity is called
  // `lymsl`, so `msl` stays at the default of 1.
  const report = () => apply('loss', { orgin: 1, lyMan: '领用员' }, second!, 'requisition').resData
  // Reporting takes nothing yet, so the same piece can be reported twice. The first approval uses
  // it up, and the second finds 0 held where 1 is wanted.
  const [id, again] = [report(), report()]
  expect(call('verifyloss', { mid: id, ischeck: true })).toMatchObject({ status: true })
  expect(held()).toEqual([first, ...others])
  expect(call('verifyloss', { mid: again, ischeck: true }).errorMsg).toContain('不足')
  // The piece is held by somebody else, so this report is refused and does not add to the total
  // below.
  expect(apply('loss', { orgin: 1, lyMan: '管理员' }, second!, 'requisition').status).toBe(false)
  expect(call('getloss', {}, 'requisition').resData.total).toBe(2)
})

test('what has left since somebody applied is missing, though the books still have it on a shelf', () => {
  const shelf = world.locations[0]!
  // An item of its own, so that no other stock of it disturbs the sums.
  const goods = { ...world.goods[0]!, id: world.nextId(), isNeedSerialNo: false, isStartBatch: false, cklimitmsl: null }
  world.goods.push(goods)
  const place = { hpid: goods.id, ckid: shelf.ckid }
  world.ledger.book({ ...place, kwid: shelf.id, msl: 5, dj: 2, date: '2024-03-01', kind: 'rk' })
  const { resData: id } = apply('scrap', { orgin: 2, orginId: shelf.ckid }, { hpid: goods.id, msl: 3 })
  call('verifyscrap', { mid: id, ischeck: true })
  // Names no `kwid`, so the shelf keeps its 5 while the warehouse as a whole has 5 - 5 = 0.
  world.ledger.book({ ...place, msl: -5, date: '2024-03-02', kind: 'ck' })
  expect(call('executescrap', { id })).toMatchObject({ errorCode: '0', errorMsg: expect.stringMatching(/库存不足，现有0，出库3$/) })
  expect(world.ledger.stockOf(place)).toBe(0)
  // With this value the same application goes through, and stock falls from 0 to -3.
  world.settings.find(({ itemID }) => itemID === '禁止负库存')!.itemV = '2'
  expect(call('executescrap', { id }).status).toBe(true)
  expect(world.ledger.stockOf(place)).toBe(-3)
})

test('a tool is found by what is on its label, and nobody\'s once it has come back, until its stock-in is deleted', () => {
  const ckid = world.warehouses[0]!.id
  const goods = { ...world.goods[0]!, id: world.nextId(), hptm: '6900000000017', isNeedSerialNo: true, hpsx: null }
  world.goods.push(goods)
  world.ledger.book({ hpid: goods.id, ckid, msl: 3, serialNos: ['T1', 'T2', 'T3'], dj: 100, date: '2024-03-01', kind: 'rk' })
  const held = () => assetsOf(world).filter(({ hpid, lymsl }) => hpid === goods.id && lymsl > 0).map(({ lyMan }) => lyMan)
  const move = (operation: 'addrk' | 'addck', acttype: string, serialNo: string, jhr = '') => call(operation, {
    mvdt: '2024-03-05', ckid, acttype, jhr, crklist: [{ hpid: goods.id, msl: 1, serialNos: [serialNo] }],
  }).resData
  const [lent] = [['张工', 'T1'], ['李工', 'T2']].map(([jhr, serialNo]) => move('addck', '资产领用', serialNo!, jhr))
  // Names nobody who brings it, so the serial number T1 alone tells `noteReturns` whose piece came
  // back. Stock is then 3 - 2 + 1 = 2.
  const back = move('addrk', '其他入库', 'T1')
  expect([held(), world.ledger.stockOf({ hpid: goods.id })]).toEqual([['李工'], 2])
  expect(call('deleteCKRK', { mids: [lent], rkcktype: 2 }).errorMsg).toContain('已重新入库')
  // What came back is noted on the lines of the stock-in, so deleting it puts T1 in its holder's
  // name again.
  call('deleteCKRK', { mids: [back], rkcktype: 1 })
  expect(held()).toEqual(['张工', '李工'])

  const { code } = assetsOf(world).find(({ hpid, lyMan }) => hpid === goods.id && lyMan === '李工')!
  const scan = (complexstr: string) => call('querymanagement', { complexstr }).resData.rows.map(({ lyMan }: { lyMan: string }) => lyMan)
  // The barcode is shared by all pieces of the item, while the code is made from the id of one
  // stock-out line and finds one holder.
  expect([scan(goods.hptm), scan(code)]).toEqual([['李工', '张工'], ['李工']])
})

test('nothing leaves a warehouse that has too little of one of the goods', () => {
  const ckid = world.warehouses[0]!.id
  const before = structuredClone(world.ledger.balances({ ckid }))
  const { resData: id } = apply('loss', { orgin: 2, orginId: ckid }, { hpid: world.goods[0]!.id, msl: 1e6 })
  expect(call('verifyloss', { mid: id, ischeck: true }).errorMsg).toContain('库存不足')
  // A refused approval leaves the report waiting for its audit, at status 1, and every place as it
  // was.
  expect([world.ledger.balances({ ckid }), writeOffs(world).at(-1)!.status]).toEqual([before, 1])
})
