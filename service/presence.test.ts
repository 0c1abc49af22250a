// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService, type Service } from './server'
import type { Goods, World } from './world'

/** What a colleague has done to goods and orders since somebody looked at them. */

let service: Service
/**
 * This is the service's live world and no copy: a test that changes it directly, such as by
 * setting an order's status, changes what the next operation sees.
 */
let world: World
let goods: Goods
let ckid: number

beforeEach(() => {
  // Months count from zero, so the clock stands at noon on 5 March 2024, the day that the
  // documents below carry.
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
  ckid = world.warehouses[0]!.id
  const id = world.nextId()
  // A new id means that no movement in the ledger belongs to these goods yet, so each test counts
  // pieces and numbers from zero.
  goods = { ...world.goods[0]!, id, hpmc: '手推车', hpsx: null, cklimitmsl: null, stopped: false, isStartBatch: false }
  world.goods.push(goods)
})

const call = (operation: OperationKey, body: object) => callOperation(service, world, operation, body)

/**
 * `line` can override the quantity, and `header`, spread last, can replace even the whole
 * `crklist`.
 */
function move(operation: 'addrk' | 'addck', msl: number, line: object = {}, header: object = {}) {
  const acttype = operation === 'addrk' ? '采购入库' : '销售出库'
  return call(operation, { mvdt: '2024-03-05', ckid, acttype, crklist: [{ hpid: goods.id, msl, ...line }], ...header })
}

/**
 * `place` is an index into the warehouses, not an id; 0 is the one that `ckid` stands for.
 */
const serialNos = (place: number) => world.ledger.serialNos({ hpid: goods.id, ckid: world.warehouses[place]!.id })

test('a piece with a number of its own comes in once, leaves from where it is, and goes along with a transfer', () => {
  const pieces = ['S1', 'S2', 'S3']
  // Nothing is in stock, so there is no piece without a number that could take S1 as its own.
  expect(move('addck', 1, { serialNos: ['S1'] }, { isconfirm: true }).errorMsg).toBe('手推车的序列号S1不在库')
  move('addrk', 3, { serialNos: pieces })
  expect(move('addrk', 1, { serialNos: ['S2'] }).errorMsg).toBe('手推车的序列号S2已在库')
  const inckid = world.warehouses[1]!.id
  // The transfer names only a quantity. Its details are read back and handed to both
  // confirmations, and the first two numbers, S1 and S2, are expected to travel.
  const { mid } = call('addTransm', { mvdt: '2024-3-5', outckid: ckid, inckid, transdetail: [{ hpid: goods.id, msl: 2 }] }).resData
  const transmdetails = call('updateinitTransm', { mid }).resData.data.transdetail
  call('transmckconfrim', { transmid: mid, transmdetails })
  call('transmrkconfrim', { transmid: mid, transmdetails })
  expect([serialNos(0), serialNos(1)]).toEqual([['S3'], ['S1', 'S2']])
})

test('where numbers are asked for only as goods leave, each piece takes a new one, and again once it has come back', () => {
  // Gives the error text, which is empty when the sale goes through.
  const sell = (...serialNos: string[]) => move('addck', serialNos.length, { serialNos }, { isconfirm: true }).errorMsg
  move('addrk', 3)
  // Three pieces lie there without numbers. S1 takes one and cannot leave again, as nothing has
  // come in since. Two are left for S2, S3 and S4, so the third of these is the one refused.
  expect([sell('S1'), sell('S1'), sell('S2', 'S3', 'S4')]).toEqual(['', '手推车的序列号S1不在库', '手推车的序列号S4不在库'])
  // A piece that comes in without a number may be the S1 that was sold, so S1 counts as new again.
  move('addrk', 1)
  expect([sell('S1', 'S2', 'S3'), world.ledger.stockOf({ hpid: goods.id })]).toEqual(['', 0])
})

test('where numbers are asked for only as goods come, what was sold comes back under its own', () => {
  const receive = (...serialNos: string[]) => move('addrk', serialNos.length, { serialNos }).errorMsg
  receive('S1', 'S2', 'S3')
  // One piece leaves without its number: stock falls to 2 while the ledger still lists three
  // numbers.
  move('addck', 1)
  // That gap of one lets one listed number come back. With S1 and S2 the second is refused; S1
  // alone fills the gap, and after that stock and numbers agree, so S1 is refused.
  expect([receive('S1', 'S2'), receive('S1'), receive('S1')]).toEqual(['手推车的序列号S2已在库', '', '手推车的序列号S1已在库'])
})

test('a number stands in one line of a document, and in each part of that line', () => {
  // The `crklist` made here takes the place of the one that `move` builds, so the quantity 0
  // passed to it has no effect.
  const lines = (...parts: [msl: number, serialNos: string[], kws?: string][]) =>
    move('addrk', 0, {}, { crklist: parts.map(([msl, serialNos, kws]) => ({ hpid: goods.id, msl, serialNos, kws, dj: 1, zj: 3 })) })
  const [left, right] = world.locations.filter((location) => location.ckid === ckid).map(({ name }) => name)
  // The refused documents must leave nothing behind, or the accepted one further down would find
  // S1 already in stock.
  expect(lines([3, ['S1', 'S2', 'S3']], [3, ['S3', 'S4', 'S5']]).errorMsg).toBe('手推车的序列号S3重复')
  expect(lines([3, ['S1', 'S1', 'S2']]).errorMsg).toBe('手推车的序列号S1重复')
  // One line split over two locations: 2 and 1 pieces make 3, and both parts repeat the full list
  // of three numbers.
  expect(lines([2, ['S1', 'S2', 'S3'], left], [1, ['S1', 'S2', 'S3'], right]).errorMsg).toBe('')
  expect(serialNos(0)).toEqual(['S1', 'S2', 'S3'])
})

// Both ways leave 6 of the 10 pieces where they arrived; the second keeps them in the same
// warehouse, but at another location.
test.each([
  ['sold', () => move('addck', 4)],
  ['put on a shelf', () => call('kwopreate', {
    ckid, hpid: goods.id, kwid: world.locations.find((location) => location.ckid === ckid)!.id, msl: 4, nomsl: 10, opratetype: 1,
  })],
])('what has been %s since it came cannot be taken back', (_, leave) => {
  const { resData: mid } = move('addrk', 10)
  // Without this check, a failed departure would show up only as a puzzling result of the
  // revocation.
  expect(leave().status).toBe(true)
  const revocation = { mids: [mid], rkcktype: 1 }
  expect(call('revokerkck', revocation).errorMsg).toContain('手推车已出库或移到其他库位')
  // Only the quantity at the place counts here, not which document brought it: 6 and 4 make 10
  // again, enough to take the first ten away.
  move('addrk', 4)
  expect(call('revokerkck', revocation).status).toBe(true)
})

test('what has left and come back since is not put back a second time', () => {
  const stock = () => world.ledger.stockOf({ hpid: goods.id })
  // `rkcktype` follows the direction of the document: 1 for one that came in, 2 for one that went
  // out.
  const takeBack = (mid: unknown, rkcktype: 1 | 2) => call('deleteCKRK', { mids: [mid], rkcktype }).errorMsg
  move('addrk', 1, { serialNos: ['S1'] })
  const { resData: sold } = move('addck', 1, { serialNos: ['S1'] })
  const { resData: returned } = move('addrk', 1, { serialNos: ['S1'] })
  expect(takeBack(sold, 2)).toContain('S1已重新入库')
  // The newest document goes first. Once the return is gone, S1 is absent again and the sale can
  // be undone, which leaves the one piece first received.
  expect([takeBack(returned, 1), takeBack(sold, 2), stock()]).toEqual(['', '', 1])

  const { resData: orderid } = call('orderadd', {
    dirc: 2, sqdt: '2024-03-05', ckid, isreturn: true, returntime: '2024-03-06', orderdetails: [{ hpid: goods.id, msl: 1 }],
  })
  const order = world.orders.find(({ id }) => id === orderid)!
  // Set directly on the order; the last expectation checks that it is 2 again after both documents
  // have been taken back.
  order.status = 2
  const { orderindex, lines: [line] } = order
  const handOver = (operation: 'addrk' | 'addck', serialNo: string) =>
    move(operation, 1, { orderdetailid: line!.id, serialNos: [serialNo] }, { orderindex })
  const { resData: lent } = handOver('addck', 'S1')
  // One piece was drawn and its number, S1, is known, so no other number can belong to it.
  expect(handOver('addrk', 'S2').errorMsg).toBe(`手推车的序列号S2不是${orderindex}领用的`)
  const { resData: back } = handOver('addrk', 'S1')
  expect(takeBack(lent, 2)).toContain('手推车已还回')
  expect([takeBack(back, 1), takeBack(lent, 2), stock(), order.status]).toEqual(['', '', 1, 2])
})

test('goods that are no longer used are sold off, but not received', () => {
  // The stock is needed so that the sale below can succeed.
  move('addrk', 5)
  goods.stopped = true
  expect([move('addrk', 1).errorMsg, move('addck', 1).status]).toEqual(['手推车已停用，不能入库', true])
})

test('an order that has gone, or a line of it, is not carried out', () => {
  const { resData: orderid } = call('orderadd', { dirc: 0, sqdt: '2024-03-05', ckid, orderdetails: [{ hpid: goods.id, msl: 3 }] })
  const order = world.orders.find(({ id }) => id === orderid)!
  order.status = 2
  const { orderindex, lines } = order
  // The id is kept before the line gets another one, so the request refers to a line that the
  // order no longer has.
  const [orderdetailid] = lines.map(({ id }) => id)
  lines[0]!.id = world.nextId()
  expect(move('addrk', 3, { orderdetailid }, { orderindex }).errorMsg).toBe(`${orderindex}的明细已变更，请重新选择货品`)
  // This comes second because the check of the line needs an order that still exists.
  world.orders = world.orders.filter((other) => other !== order)
  expect(move('addrk', 3, { orderdetailid }, { orderindex }).errorMsg).toBe(`订单${orderindex}不存在`)
})
