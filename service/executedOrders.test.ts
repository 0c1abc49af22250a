// @vitest-environment node
import { expect, it } from 'vitest'
import { companySettings } from '@/kw/company/company'
import { type DocumentLine, listAmountRule } from '@/kw/goods-lines'
import { hasSeveralLines, startOf, step, take } from '@/kw/orders/execution/executedLines'
import { newExecution, orderLine, takeHeader } from '@/kw/orders/execution/execution'
import { executionBody } from '@/kw/orders/execution/executionBody'
import { type ExecutionKind, executionKinds } from '@/kw/orders/execution/executionKinds'
import settings from '@/kw/public/settings.json'
import { Query } from '@/platform/navigation/query'
import { store } from '@/platform/storage'
import { callOperation } from './callOperation'
import { money } from './ledger'
import { createService } from './server'

/**
 * The fixed clock lies after the 08:00 bookings below and long before the batches expire.
 */
const service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
const world = service.cloud.worlds[0]!
const ckid = world.warehouses[0]!.id
/**
 * The first warehouse needs at least three locations: the first order line is split over two of
 * them, the second lies on the third.
 */
const [shelf, left, right] = world.locations.filter((location) => location.ckid === ckid).map(({ name }) => name)
const goods = world.goods.find(({ isNeedSerialNo }) => isNeedSerialNo)!
Object.assign(goods, { hpsx: null, cklimitmsl: null, isStartBatch: true })
const batches = ['B1', 'B2']
// The batches are registered beforehand, so the codes that `fillIn` enters belong to these goods.
for (const batchCode of batches) world.batches.push({ hpid: goods.id, batchCode, productTime: '2024-01-01', expiredTime: '2034-01-01' })

/** What a company can decide about the lines of its documents: everything with everything. */
const switches = ['批次', '禁止明细货品重复', '是否启用序列号', '税率', '成本价出库', '库位'] as const
/**
 * Each bit of the number is one switch, which gives 2 ** 6 = 64 companies. Number 5 is binary 101
 * and turns on the switches at places 0 and 2: 批次 and 是否启用序列号.
 */
const companies = Array.from({ length: 2 ** switches.length }, (_, number) =>
  Object.fromEntries(switches.map((name, place) => [name, Boolean(number & 2 ** place)])) as Record<typeof switches[number], boolean>)

/**
 * Changes the rows of the shared world in place, then stores the same rows and a profile for the
 * client code, so both sides work with the same decisions. It has to run before the order is made.
 */
function setUp(company: typeof companies[number]): void {
  for (const row of world.settings) {
    // The serial number group keeps its state in `itemID` itself, so it is recognised by `gid`;
    // the other rows keep theirs in `itemV`.
    if (row.gid === '是否启用序列号') row.itemID = company[row.gid] ? '1' : '0'
    else if (row.itemID in company) row.itemV = company[row.itemID as typeof switches[number]] ? '1' : '0'
  }
  store('queryglobal', JSON.stringify(world.settings))
  store('profile', { name: '王仓管', isstratkw: company.库位 })
}

/** Two lines of the same goods. */
function orderFor(kind: ExecutionKind) {
  const { resData: id } = callOperation(service, world, 'orderadd', {
    dirc: { cg: 0, xs: 1, ly: 2 }[executionKinds[kind].order], sqdt: '2024-03-05', ckid, isconfirm: true,
    orderdetails: [[3, 2.35, 7.05], [2, 1.15, 2.3]].map(([msl, dj, zj]) => ({ hpid: goods.id, msl, dj, zj, taxrate: 13 })),
  })
  const order = world.orders.find((other) => other.id === id)!
  order.status = 2
  // Only what has been executed can come back, so a return starts from lines whose executed
  // quantity equals the ordered one.
  if (kind === 'return') for (const line of order.lines) line.zxsl = line.sl
  return order
}

/** What the sheet of a line would have added to it. */
function fillIn(line: DocumentLine, place: number, company: typeof companies[number], serialNos: string[]): DocumentLine {
  // The first line has 3 pieces, 1 on the left location and 2 on the right; the second has 2
  // pieces on one shelf.
  const shares = (place ? [[shelf, 2]] : [[left, 1], [right, 2]]) as [string, number][]
  return {
    ...line,
    ...company.批次 && { batchcode: batches[place] },
    ...company.是否启用序列号 && { serialNos: serialNos.splice(0, line.msl!) },
    ...company.库位 && { kws: shares[0]![0], kwArr: shares.map(([name, msls]) => ({ name, msls, currNum: 9 })) },
  }
}

it.each(Object.keys(executionKinds) as ExecutionKind[])('books a %s as it was entered, whatever the company has decided', (kind) => {
  const { direction } = executionKinds[kind]
  for (const company of companies) {
    setUp(company)
    const order = orderFor(kind)
    const serialNos = Array.from({ length: 5 }, (_, piece) => `${order.id}-${piece}`)
    if (direction === 'ck') {
      // Stock-out needs five pieces to take. The ledger keeps the array it is given, and `fillIn`
      // later splices `serialNos` empty, so the ledger gets a copy.
      world.ledger.book({ hpid: goods.id, ckid, msl: 5, serialNos: [...serialNos], date: '2024-03-05 08:00:00', kind: 'rk' })
    }
    // Read after the booking above and before the execution, so the difference at the end is that
    // of the execution alone.
    const before = world.ledger.stockOf({ hpid: goods.id, ckid })
    // Nobody has agreed on a price for what is drawn.
    const cost = kind === 'drawing' && company.成本价出库 ? world.ledger.averageCost(goods.id, ckid) : undefined
    const open = callOperation(service, world, 'orderexcutebind', { orderid: order.id, isreturn: kind === 'return' }).resData
    const execution = newExecution(new Query({ ckid: String(ckid) }, {}))
    takeHeader(execution.header, open)
    execution.header.type = direction === 'rk' ? '其他入库' : '其他出库'
    const rule = listAmountRule()
    for (const [place, line] of (open.moveds as object[]).map((row, place) => orderLine({ ...row }, place)).entries()) {
      // Lines that need no details are counted up with `step`; the others are entered as if
      // through a sheet.
      const isStepped = !hasSeveralLines(line, companySettings()) && !company.是否启用序列号 && !company.库位
      // A function, because calling it uses up serial numbers: it must run only for lines that are
      // really entered this way.
      const entered = () => fillIn(startOf(line, execution.lines, companySettings(), rule), place, company, serialNos)
      execution.lines = isStepped
        ? step(execution.lines, line, 1, rule)
        : take(execution.lines, entered(), companySettings())
    }
    const reply = callOperation(service, world, direction === 'rk' ? 'addrk' : 'addck', {
      ...executionBody(execution, kind, company.成本价出库), isconfirm: true,
    })

    // If no document was made, the empty list fails the comparison below, whose message then shows
    // the company and the reply.
    const booked = world.stockDocuments.find(({ id }) => id === reply.resData)?.lines ?? []
    // With locations the first line is booked as 1 for 2.35 and 2 for 4.70, without them as 3 for
    // 7.05. The last booked line belongs to the second order line in both cases, so it alone has
    // the second batch. Where goods go out at cost, the amount is quantity times average cost
    // instead.
    const expected = (company.库位 ? [[1, 2.35], [2, 4.7], [2, 2.3]] : [[3, 7.05], [2, 2.3]]).map(([msl, zj], place, { length }) => [
      msl, cost === undefined ? zj : money(msl! * cost), company.批次 ? batches[place < length - 1 ? 0 : 1] : '', company.是否启用序列号 ? msl : 0,
    ])
    expect(booked.map(({ msl, zj, batchcode, serialNos }) => [msl, zj, batchcode, serialNos.length]), JSON.stringify([company, reply]))
      .toEqual(expected)
    expect(world.ledger.stockOf({ hpid: goods.id, ckid }) - before).toBe(direction === 'rk' ? 5 : -5)
    // The executed or returned quantities have to reach 3 and 2, and the order has to move on from
    // status 2: to 7 for a return, to 5 otherwise.
    expect([order.status, ...order.lines.map(({ zxsl, returnnum }) => kind === 'return' ? returnnum : zxsl)])
      .toEqual([kind === 'return' ? 7 : 5, 3, 2])
  }
})
