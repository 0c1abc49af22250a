import { exact, type NewMovement, piecesOf } from './ledger'
import { byId, timestamp } from './lookups'
import { isReturn } from './purposes'
import type { Parcel, StockCount, StockDocument, Transfer, World } from './world'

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
  const order = byId(world.orders, document.orderid)
  world.ledger.book(...document.lines.map((line): NewMovement => ({
    hpid: line.hpid, ckid: document.ckid, kwid: line.kwid, batchcode: line.batchcode,
    projectid: line.projectid, serialNos: line.serialNos, msl: sign * line.msl, dj: line.dj, zj: line.zj,
    date: movementTime(world, document), kind: document.direction === 1 ? 'rk' : 'ck',
    mid: document.id, mvdh: document.mvdh, dactype: document.actType,
    partner: order?.dirc === 2 ? order.orderindex : document.dwName || document.lyr,
    isReturn: Boolean(line.cameBack?.length) || isReturn(world, document),
  })))
}

/** One side of a transfer: "out" takes the goods from the first warehouse, "in" brings them to the second. */
export function bookTransfer(world: World, transfer: Transfer, side: 'out' | 'in'): void {
  const isOut = side === 'out'
  const ckid = isOut ? transfer.outckid : transfer.inckid
  const common = {
    ckid, date: movementTime(world, transfer), kind: 'db', mid: transfer.id, mvdh: transfer.mvdh, dactype: isOut ? '调拨出库' : '调拨入库',
  } as const
  for (const line of transfer.lines) {
    const { hpid, batchcode, projectid, serialNos } = line
    const parts = isOut ? line.from : line.to
    const sent = isOut ? [] : structuredClone(line.sent ?? [{ batchcode, projectid, serialNos, msl: line.msl }])
    for (const { kwid, msl } of parts.length ? parts : [{ kwid: 0, msl: line.msl }]) {
      const place = { hpid, ckid, kwid, batchcode, projectid }
      const parcels = isOut ? pack(world, place, msl) : unpack(sent, msl)
      world.ledger.book(...parcels.map((parcel) => ({ ...common, hpid, kwid, ...parcel, msl: isOut ? -parcel.msl : parcel.msl })))
      if (isOut) sent.push(...parcels)
    }
    if (isOut) line.sent = sent
  }
}

/** Gains and losses of a stock count. */
export function bookCount(world: World, count: StockCount): void {
  const { id: mid, mvdh, ckid } = count
  const common = { ckid, date: movementTime(world, count), kind: 'pd', mid, mvdh } as const
  for (const { hpid, kwid, batchcode, zmsl, msl } of count.lines) {
    const difference = exact(msl - zmsl)
    if (difference >= 0) {
      world.ledger.book({ ...common, hpid, kwid, batchcode, msl: difference, dactype: '盘盈入库' })
      continue
    }
    const parcels = pack(world, { hpid, ckid, kwid, batchcode }, -difference, msl === 0)
    world.ledger.book(...parcels.map(({ serialNos, ...parcel }) => ({
      ...common, hpid, kwid, ...parcel, msl: -parcel.msl, dactype: '盘亏出库',
      // Which pieces are missing is known only where none is left.
      serialNos: msl === 0 ? serialNos : [],
    })))
  }
}

interface Place { hpid: number; ckid: number; kwid: number; batchcode: string; projectid?: number }

/**
 * Transfers and stock counts do not say whose goods leave, nor which pieces: first those of no project, then what has been there
 * longest. What is missing belongs to nobody.
 */
function pack(world: World, { kwid, batchcode, projectid = 0, ...goods }: Place, msl: number, isEmptied = false): Parcel[] {
  const { ledger } = world
  const named = { ...goods, ...batchcode && { batchcode }, ...projectid && { projectid } }
  // Whoever works without locations may have goods that the books still have on one.
  const place = kwid || ledger.stockOf({ ...named, kwid }) >= msl ? { ...named, kwid } : named

  const owners = new Map<string, Parcel>()
  for (const balance of ledger.balances(place).sort((one, other) => (one.firstIn < other.firstIn ? -1 : 1))) {
    const owner = { batchcode: balance.batchcode, projectid: balance.projectid }
    const key = JSON.stringify(owner)
    owners.set(key, { ...owner, serialNos: [], msl: exact((owners.get(key)?.msl ?? 0) + balance.msl) })
  }
  const stock = [...owners.values()].filter((parcel) => parcel.msl > 0)
  const parcels = unpack(stock.sort((one, other) => Number(one.projectid > 0) - Number(other.projectid > 0)), msl)
  const missing = exact(msl - piecesOf(parcels))
  if (missing) parcels.push({ batchcode, projectid, serialNos: [], msl: missing })

  const present = new Set(ledger.serialNos(goods))
  for (const parcel of present.size ? parcels : []) {
    const own = ledger.serialNos({ ...place, batchcode: parcel.batchcode, projectid: parcel.projectid })
    const pieces = new Set([...own, ...ledger.serialNos(place)].filter((serialNo) => present.has(serialNo)))
    parcel.serialNos = [...pieces].slice(0, isEmptied && parcel === parcels.at(-1) ? undefined : parcel.msl)
    for (const serialNo of parcel.serialNos) present.delete(serialNo)
  }
  return parcels
}

/** Takes so many pieces off the pile. */
function unpack(pile: Parcel[], msl: number): Parcel[] {
  const parcels: Parcel[] = []
  for (let missing = msl; missing > 0 && pile.length > 0;) {
    const [parcel] = pile as [Parcel]
    const part = Math.min(parcel.msl, missing)
    missing = exact(missing - part)
    parcels.push({ ...parcel, serialNos: parcel.serialNos.splice(0, part), msl: part })
    parcel.msl = exact(parcel.msl - part)
    if (!parcel.msl) pile.shift()
  }
  return parcels
}
