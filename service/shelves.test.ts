// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService, type Service } from './server'

/**
 * Values of `opratetype`. Putting away takes goods that lie on no location, taking down returns
 * them there, and a move goes straight from one location to another.
 */
const PUT_AWAY = 1
const TAKE_DOWN = 2
const MOVE = 3

let service: Service
let ckid: number
let hpid: number
let places: number[]
let elsewhere: number

/** Twelve pieces on no location: ten of an old batch with serial numbers, two of a new one. */
beforeEach(() => {
  // A fresh service for each test, so none sees the bookings of another. Months count from 0: this
  // is noon on 5 March 2024, after both deliveries below.
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  const { world } = service
  ckid = world.warehouses[0]!.id
  places = world.locations.filter((location) => location.ckid === ckid).map(({ id }) => id)
  elsewhere = world.locations.find((location) => location.ckid !== ckid)!.id
  // A new item has no stock from the sample data, so the twelve pieces are all there is.
  hpid = world.nextId()
  world.goods.push({ ...world.goods[0]!, id: hpid, hpmc: '新到货品', hpbm: 'NEW-1' })
  const common = { hpid, ckid, kind: 'rk' as const }
  // The newer batch is booked first on purpose: only its date, not its place in the ledger, can
  // put `B1` ahead of `B2`.
  world.ledger.book(
    { ...common, msl: 2, date: '2024-03-02 08:00:00', batchcode: 'B2' },
    { ...common, msl: 10, date: '2024-03-01 08:00:00', batchcode: 'B1', serialNos: ['S1', 'S2', 'S3'] },
  )
})

const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, service.world, operation, body, user)

const work = (opratetype: number, kwid: number | undefined, msl: number, rest = {}) =>
  call('kwopreate', { ckid, hpid, opratetype, kwid, msl, ...rest })
/**
 * Location 0 stands for goods that lie on none.
 */
const stockOn = (kwid: number) => service.world.ledger.stockOf({ hpid, ckid, kwid })

it('carries the oldest batch first, with its serial numbers, and leaves the stock of the warehouse as it is', () => {
  const { ledger } = service.world
  const [first, second] = places as [number, number]
  // Takes all ten of `B1` and one of `B2`, which leaves one piece of `B2` without a location.
  expect(work(PUT_AWAY, first, 11).status).toBe(true)
  // The 4.5 come from `B1` alone and take the three serial numbers along. On the first location
  // 5.5 of `B1` and 1 of `B2` remain, together 6.5.
  expect(work(MOVE, first, 4.5, { movekwid: second }).status).toBe(true)
  // Half a piece goes back: 1 + 0.5 = 1.5 on no location and 4 on the second. The serial numbers
  // stay there, as the last check shows.
  expect(work(TAKE_DOWN, second, 0.5).status).toBe(true)
  expect([stockOn(0), stockOn(first), stockOn(second), ledger.stockOf({ hpid })]).toEqual([1.5, 6.5, 4, 12])
  expect(ledger.stockOf({ hpid, kwid: second, batchcode: 'B1' })).toBe(4)
  expect(ledger.serialNos({ hpid })).toHaveLength(3)
  expect(ledger.serialNos({ hpid, kwid: second })).toEqual(['S1', 'S2', 'S3'])
})

// Each case is a function because `places` and `elsewhere` are filled by `beforeEach`, long after
// this table has been built.
it.each([
  ['more than there is', () => work(PUT_AWAY, places[0], 12.5), '上架数量不能大于未上架数!'],
  ['more than a location holds', () => work(TAKE_DOWN, places[0], 1), '下架数量不能大于库位库存!'],
  ['more than there is, whatever the client believes', () => work(MOVE, places[0], 1, { movekwid: places[1], nomsl: 99 }), '移库数量不能大于库位库存!'],
  ['a location that does not exist', () => work(PUT_AWAY, 987654, 1), '库位不存在'],
  ['a location of another warehouse', () => work(PUT_AWAY, elsewhere, 1), '库位不属于该仓库'],
  ['no location to move to', () => work(MOVE, places[0], 1), '库位不存在'],
  ['the same location', () => work(MOVE, places[0], 1, { movekwid: places[0] }), '上架库位与下架库位不能相同'],
  ['a quantity below 0', () => work(PUT_AWAY, places[0], -1), '数量必须大于0'],
])('refuses %s and books nothing', (_, send, errorMsg) => {
  // Counts movements rather than stock, so that a half-finished booking or a pair that cancels out
  // would show as well.
  const movements = service.world.ledger.movements().length
  expect(send()).toMatchObject({ status: false, errorMsg })
  expect(service.world.ledger.movements()).toHaveLength(movements)
})

it('lists what can be put away, taken down and moved, by location or by warehouse', () => {
  const listed = (kwOprateType: number, warehouse: number) =>
    call('appkwoprateinit', { kwOprateType, ckid: warehouse, comlexserch: 'new-1', pageindex: 1, pagesize: 10 }).resData
  expect(listed(0, ckid)).toMatchObject({ total: 1, rows: [{ hpid, msl: 12, details: [] }] })
  expect(listed(1, ckid).total).toBe(0)
  // The second location is filled first, yet the list below has to name the first one first.
  work(PUT_AWAY, places[1], 5)
  work(PUT_AWAY, places[0], 3)
  expect(listed(2, ckid).rows).toMatchObject([{ msl: 8, details: [{ kwid: places[0], msl: 3 }, { kwid: places[1], msl: 5 }] }])
  // Warehouse 0 means all of them, and the details then name warehouses instead of locations: 3 +
  // 5 = 8 put away, 12 - 8 = 4 still to do.
  expect(listed(1, 0).rows).toMatchObject([{ msl: 8, details: [{ ckid, msl: 8 }] }])
  expect(listed(0, 0).rows).toMatchObject([{ msl: 4, details: [{ ckid, msl: 4 }] }])
})

it('counts a location as occupied while something lies on it', () => {
  const name = '新区 A&1 50%#'
  const ckname = service.world.warehouses[0]!.ckName
  expect(call('addKW', { ckname, note: '', kws: [name] }).status).toBe(true)
  // The leading space is dropped before names are compared, so this is the same name again.
  expect(call('addKW', { ckname, note: '', kws: [` ${name}`] }).errorMsg).toBe('库位名称已存在')
  const overview = () => call('appkwinfoprofile', { ckid, kwname: '新区', pageindex: 1, pagesize: 10 }).resData
  const [{ kwid }] = overview().rows
  work(PUT_AWAY, kwid, 2)
  // The search for `新区` finds just the new location, so one occupied out of one makes 100%.
  expect(overview()).toMatchObject({ total: 1, occupykwstotal: 1, occupyprofit: '100%', rows: [{ isoccupy: true }] })
  expect(call('appkwdetail', { kwid, kwhppageindex: 1, kwhppagesize: 10 }).resData)
    .toMatchObject({ kwname: name, kwhptotal: 1, kwhprows: [{ hpid, kwmsl: 2 }] })
  work(TAKE_DOWN, kwid, 2)
  expect(overview()).toMatchObject({ occupykwstotal: 0, occupyprofit: '0%', rows: [{ isoccupy: false, kwhpcondition: '' }] })

  expect(call('updateKW', { id: kwid, ckname, note: '靠窗', kws: ['新区 B'] }).status).toBe(true)
  // The location keeps its id under the new name.
  expect(overview().rows).toMatchObject([{ kwid, kwname: '新区 B' }])
  expect(call('updateKW', { id: kwid, ckname: '广州分仓', note: '', kws: ['x'] }).errorMsg).toBe('库位不属于该仓库')
})

it('deletes no location and no warehouse that a document still needs, and loses nothing with one', () => {
  const { world } = service
  const [{ id: kwid, name: kws }, { id: other }] = world.locations.slice(-2) as [typeof world.locations[0], typeof world.locations[0]]
  const takeAway = (id: number) => callOperation(service, world, 'deleteKW', [id])
  work(PUT_AWAY, kwid, 2)
  const sale = { mvdt: '2024-03-05', ckid, acttype: '销售出库', crklist: [{ hpid, msl: 2, kws }] }
  const { resData: mid } = call('addck', sale)
  const document = world.stockDocuments.find(({ id }) => id === mid)!
  // Set by hand: at status 3 the document still needs the location, at 4 it no longer stands in
  // the way.
  document.status = 3
  expect(takeAway(kwid).errorMsg).toBe(`${document.mvdh}使用了库位${kws}，不能删除`)
  document.status = 4
  expect([takeAway(kwid).status, takeAway(other).status]).toEqual([true, true])
  call('revokerkck', { mids: [mid], rkcktype: 2 })
  // The location is gone when the sale is revoked, so its pieces must count as lying on none: all
  // twelve are there again.
  expect(stockOn(0)).toBe(12)

  const warehouse = { ...world.warehouses[0]!, id: world.nextId(), ckName: '新仓' }
  world.warehouses.push(warehouse)
  // A warehouse without stock is still needed if a transfer names it as its target.
  world.transfers[0]!.inckid = warehouse.id
  expect(call('deleteCK', { ids: [warehouse.id] }).errorMsg).toBe('仓库【新仓】已有单据，不能删除')
  world.transfers[0]!.inckid = ckid
  expect(call('deleteCK', { ids: [warehouse.id] }).status).toBe(true)
})

it('shows and books only what lies in the warehouses of the user', () => {
  const foreign = service.world.locations.find(({ id }) => id === elsewhere)!
  // A location of a foreign warehouse is reported as missing, while asking for the warehouse
  // itself names the lack of permission.
  expect(call('appkwdetail', { kwid: elsewhere }, 'keeper').errorMsg).toBe('库位不存在')
  expect(call('appkwoprateinit', { ckid: foreign.ckid }, 'keeper').errorMsg).toBe('当前账号无此仓库权限')
})
