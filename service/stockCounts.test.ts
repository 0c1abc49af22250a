// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService, type Service } from './server'
import type { Location, World } from './world'

let service: Service
let world: World
let shelf: Location

// Every test books stock, so each gets a service of its own. `shelf` is the first location of the
// first warehouse, and the counts below are all entered for that warehouse.
beforeEach(() => {
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
  shelf = world.locations.find(({ ckid }) => ckid === world.warehouses[0]!.id)!
})

const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, world, operation, body, user)

const count = (...pddetails: object[]) => ({ mvdt: '2024-3-5', mvdh: '', ckid: shelf.ckid, pddetails })

// In a line `zmsl` is what the books are said to hold and `pdsl` what was counted. The ledger
// starts with 10 of batch A and 11 of batch B.
it('books two batches on one shelf as they were counted, once their books are right, and takes it back', () => {
  const { id: hpid } = world.goods.find(({ isStartBatch }) => isStartBatch)!
  const batches = ['A', 'B']
  for (const [place, batchCode] of batches.entries()) {
    world.batches.push({ hpid, batchCode, productTime: '', expiredTime: '' })
    world.ledger.book({ hpid, ckid: shelf.ckid, kwid: shelf.id, batchcode: batchCode, msl: 10 + place, date: '2024-03-01', kind: 'rk' })
  }
  const stock = () => batches.map((batchcode) => world.ledger.stockOf({ hpid, ckid: shelf.ckid, kwid: shelf.id, batchcode }))
  const line = (batchcode: string, zmsl: number, pdsl: number) => ({ hpid, kws: shelf.name, batchcode, zmsl, pdsl })

  // B is sent with 10 in the books where 11 lie. The answer names only this line with the right
  // quantity, and A is not booked either, although its line was right.
  expect(call('addPd', count(line('A', 10, 7.5), line('B', 10, 12)))).toMatchObject({
    status: false, resData: { rows: [{ hpid, msl: 11, kws: shelf.name, batchcode: 'B' }] },
  })
  expect(stock()).toEqual([10, 11])

  const { resData: mid } = call('addPd', count(line('A', 10, 7.5), line('B', 11, 12)))
  expect(stock()).toEqual([7.5, 12])
  // B gained 1 (11 to 12) and A lost 2.5 (10 to 7.5), one kind each way.
  expect(call('getapppddetails', { mid }).resData).toMatchObject({
    total: 2, sumpykindsmsl: 1, sumpymsl: 1, sumpkkindsmsl: 1, sumpkmsl: 2.5,
  })
  // The sale takes all 12 of B, including the one that the count had added. Taking the count back
  // now would leave -1, so it is refused until the sale is deleted.
  const sale = { mvdt: '2024-3-5', ckid: shelf.ckid, acttype: '销售出库', crklist: [{ hpid, msl: 12, kws: shelf.name, batchcode: 'B' }] }
  const { resData: sold } = call('addck', sale)
  expect(call('appdelPd', { mids: [mid] }).errorMsg).toContain('已出库')
  call('deleteCKRK', { mids: [sold], rkcktype: 2 })
  call('appdelPd', { mids: [mid] })
  expect(stock()).toEqual([10, 11])
})

it('knows how much of a batch lies on each of its shelves, which forms do not', () => {
  const { id: hpid } = world.goods.find(({ isStartBatch }) => isStartBatch)!
  const shelves = world.locations.filter(({ ckid }) => ckid === shelf.ckid).slice(0, 2)
  world.batches.push({ hpid, batchCode: 'A', productTime: '', expiredTime: '' })
  for (const [place, { ckid, id: kwid }] of shelves.entries()) {
    // The shelves get 3 and 7, together the 10 that the form sends as `zmsl` for either of them.
    world.ledger.book({ hpid, ckid, kwid, batchcode: 'A', msl: 3 + 4 * place, date: '2024-03-01', kind: 'rk' })
  }
  // Each argument is the count of one shelf, in the order of `shelves`, whose first is `shelf`.
  const save = (...counted: number[]) =>
    call('addPd', count(...counted.map((pdsl, place) => ({ hpid, kws: shelves[place]!.name, batchcode: 'A', zmsl: 10, pdsl }))))
  // What the form has filled in by itself nobody has counted.
  expect(save(10).resData).toEqual({ rows: [{ hpid, msl: 3, kws: shelf.name, batchcode: 'A' }] })
  // Here `zmsl` is still the total of 10, but the counts differ from it, so they are taken as
  // real: the first shelf stays at 3, the second goes from 7 to 5.
  expect(save(3, 5).status).toBe(true)
  expect(shelves.map(({ id: kwid }) => world.ledger.stockOf({ hpid, kwid, batchcode: 'A' }))).toEqual([3, 5])
})

it('takes what is missing from the projects it belonged to, and its pieces once none is left', () => {
  // A new id gives goods without any stock, so that the books below hold only what this test
  // enters.
  const goods = { ...world.goods[0]!, id: world.nextId(), isNeedSerialNo: true, isStartBatch: false }
  world.goods.push(goods)
  const place = { hpid: goods.id, ckid: shelf.ckid, kwid: shelf.id }
  const [projectid] = world.projects.map(({ id }) => id)
  const common = { ...place, dj: 5, date: '2024-03-01', kind: 'rk' } as const
  world.ledger.book({ ...common, msl: 3, projectid, serialNos: ['A', 'B', 'C'] }, { ...common, msl: 1, serialNos: ['D'] })
  const books = () => [world.ledger.stockBy('projectid', place), world.ledger.serialNos({ hpid: goods.id }).length]
  const save = (zmsl: number, pdsl: number) => call('addPd', count({ hpid: goods.id, kws: shelf.name, zmsl, pdsl })).resData

  save(4, 2)
  // Two of four are missing: the one without a project (key 0) goes first, then one of the
  // project's three. All four serial numbers stay, since the count does not say which pieces are
  // gone; at zero they all go.
  expect(books()).toEqual([new Map([[projectid, 2], [0, 0]]), 4])
  const mid = save(2, 0)
  expect(books()).toEqual([new Map([[projectid, 0], [0, 0]]), 0])
  const found = { mvdt: '2024-3-5', ckid: shelf.ckid, acttype: '其他入库', crklist: [{ hpid: goods.id, msl: 1, serialNos: ['A'] }] }
  const { resData: back } = call('addrk', found)
  // Piece A is in stock again, and undoing the count would bring it in a second time. Once that
  // stock-in is deleted, the undo restores the state before the second count, not the first.
  expect(call('appdelPd', { mids: [mid] }).errorMsg).toContain('A已重新入库')
  call('deleteCKRK', { mids: [back], rkcktype: 1 })
  expect(call('appdelPd', { mids: [mid] }).status).toBe(true)
  expect(books()).toEqual([new Map([[projectid, 2], [0, 0]]), 4])
})

// The first case has two equal lines, the same goods with neither shelf nor batch; the second
// sends the empty text of a field left blank.
it.each([
  ['counted twice', [{ zmsl: 0, pdsl: 1 }, { zmsl: 0, pdsl: 1 }], '重复盘点'],
  ['not counted', [{ zmsl: 0, pdsl: '' }], '请填写数量'],
  ['on no such shelf', [{ zmsl: 0, pdsl: 1, kws: 'Z-99' }], '库位Z-99不存在'],
])('refuses goods that are %s', (_, lines, reason) => {
  const { id: hpid } = world.goods[0]!
  expect(call('addPd', count(...lines.map((line) => ({ hpid, ...line }))))).toMatchObject({
    status: false, errorMsg: expect.stringContaining(reason),
  })
})
