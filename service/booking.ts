import { exact, type NewMovement } from './ledger'
import { timestamp } from './lookups'
import type { StockCount, StockDocument, Transfer, World } from './world'

/** `RK-20240305001`: the next free number of a day. `others` are numbers of documents that only one area knows. */
export function documentNumber(world: World, prefix: string, date: string, others: string[] = []): string {
  const start = prefix + date.slice(0, 10).replaceAll('-', '')
  let last = 0
  const count = (number: string) => {
    if (number.startsWith(start)) last = Math.max(last, Number(number.slice(start.length)) || 0)
  }
  for (const list of [world.stockDocuments, world.transfers, world.stockCounts]) {
    for (const { mvdh } of list) count(mvdh)
  }
  for (const { orderindex } of world.orders) count(orderindex)
  others.forEach(count)
  return start + String(last + 1).padStart(3, '0')
}

/** The day of the document with the time at which it was entered. What gets its day later has happened by now all the same. */
function movementTime(world: World, { mvdt, lrsj }: { mvdt: string; lrsj: string }): string {
  const time = `${mvdt.slice(0, 10)} ${lrsj.slice(11) || '00:00:00'}`
  const now = timestamp(world)
  return time < now ? time : now
}

/** Moves the stock of a finished document; call it once, when the document gets status 4. */
export function bookStockDocument(world: World, document: StockDocument): void {
  const sign = document.direction === 1 ? 1 : -1
  world.ledger.book(...document.lines.map((line): NewMovement => ({
    hpid: line.hpid, ckid: document.ckid, kwid: line.kwid, batchcode: line.batchcode,
    projectid: line.projectid, serialNos: line.serialNos, msl: sign * line.msl, dj: line.dj, zj: line.zj,
    date: movementTime(world, document), kind: document.direction === 1 ? 'rk' : 'ck',
    mid: document.id, mvdh: document.mvdh, dactype: document.actType,
  })))
}

/** One side of a transfer: "out" takes the goods from the first warehouse, "in" brings them to the second. */
export function bookTransfer(world: World, transfer: Transfer, side: 'out' | 'in'): void {
  const isOut = side === 'out'
  const ckid = isOut ? transfer.outckid : transfer.inckid
  if (isOut) takeSerialNos(world, transfer)
  world.ledger.book(...transfer.lines.flatMap(({ from, to, msl, ...line }): NewMovement[] => {
    const parts = isOut ? from : to
    const serialNos = [...line.serialNos]
    return (parts.length ? parts : [{ kwid: 0, msl }]).map((part) => ({
      hpid: line.hpid, ckid, kwid: part.kwid,
      batchcode: line.batchcode, projectid: line.projectid, serialNos: serialNos.splice(0, part.msl),
      msl: isOut ? -part.msl : part.msl, dj: line.dj,
      date: movementTime(world, transfer), kind: 'db', mid: transfer.id, mvdh: transfer.mvdh,
      dactype: isOut ? '调拨出库' : '调拨入库',
    }))
  }))
}

/** Nobody names the pieces of a transfer: those that have lain there longest go. */
function takeSerialNos(world: World, { outckid: ckid, lines }: Transfer): void {
  const taken = new Set<string>()
  for (const line of lines) {
    const { hpid, batchcode, msl, from } = line
    line.serialNos = (from.length ? from : [{ kwid: 0, msl }]).flatMap((part) => {
      const present = world.ledger.serialNos({ hpid, ckid, ...part.kwid && { kwid: part.kwid }, ...batchcode && { batchcode } })
      const leaving = present.filter((serialNo) => !taken.has(`${hpid} ${serialNo}`)).slice(0, part.msl)
      for (const serialNo of leaving) taken.add(`${hpid} ${serialNo}`)
      return leaving
    })
  }
}

/** Gains and losses of a stock count. */
export function bookCount(world: World, count: StockCount): void {
  world.ledger.book(...count.lines.map((line): NewMovement => {
    const msl = exact(line.msl - line.zmsl)
    return {
      hpid: line.hpid, ckid: count.ckid, kwid: line.kwid, batchcode: line.batchcode, msl, dj: line.dj,
      date: movementTime(world, count), kind: 'pd', mid: count.id, mvdh: count.mvdh, dactype: msl < 0 ? '盘亏出库' : '盘盈入库',
    }
  }))
}
