import { type Movement, piecesOf, type StockFilter } from './ledger'
import { byId, setting } from './lookups'
import { insistOnUnreturned } from './orderProgress'
import { insist } from './reply'
import { groupBy } from './trade'
import type { StockCount, StockDocument, World } from './world'
import { broughtBack, writtenOff } from './writeOffs'

/**
 * A piece with a number of its own is in one place: it leaves from where it is, and comes in only when it is in none. Numbers may be
 * asked for on one side only, or may have been for a short time: then pieces without a number take a new one as they leave, and what
 * has left without its number comes back with it.
 */
export function insistOnSerialNos(world: World, document: Pick<StockDocument, 'direction' | 'ckid' | 'orderid' | 'lines'>): void {
  const isIn = document.direction === 1
  for (const [hpid, lines] of groupBy(document.lines, (line) => line.hpid)) {
    const serialNos = lines.flatMap((line) => line.serialNos)
    if (serialNos.length === 0) continue
    const { hpmc } = byId(world.goods, hpid)!
    const place = isIn ? { hpid } : { hpid, ckid: document.ckid }
    const present = new Set(world.ledger.serialNos(place))
    const unnamed = world.ledger.stockOf(place) - present.size
    const unexpected = serialNos.filter((serialNo) => present.has(serialNo) === isIn)
    const wrong = unexpected.find((serialNo) => !isIn && !isNew(world, hpid, serialNo))
      ?? unexpected[Math.floor(Math.max(isIn ? -unnamed : unnamed, 0))]
    insist(!wrong, `${hpmc}的序列号${wrong}${isIn ? '已在库' : '不在库'}`)
    if (isIn) insistOnHandedOut(world, document.orderid, hpid, serialNos)
  }
}

/** Nobody has seen the number yet, or its piece may have come back without it. */
function isNew(world: World, hpid: number, serialNo: string): boolean {
  const movements = world.ledger.movements({ hpid })
  const last = movements.findLastIndex(({ serialNos }) => serialNos.includes(serialNo))
  return last < 0 || (movements[last]!.msl < 0
    && movements.slice(last).some(({ kind, msl, serialNos }) => kind !== 'db' && kind !== 'kw' && msl > serialNos.length))
}

/** What was handed out for a requisition comes back under its own number. */
function insistOnHandedOut(world: World, orderid: number, hpid: number, serialNos: string[]): void {
  const order = byId(world.orders, orderid)
  if (order?.dirc !== 2) return
  const drawn = order.lines.filter((line) => line.hpid === hpid).reduce((sum, { zxsl }) => sum + zxsl, 0)
  const known = new Set(world.stockDocuments
    .filter((other) => other.orderid === orderid && other.direction === 2 && other.status === 4)
    .flatMap(({ lines }) => lines.flatMap((line) => line.hpid === hpid ? line.serialNos : [])))
  const other = known.size >= drawn && serialNos.find((serialNo) => !known.has(serialNo))
  insist(!other, `${byId(world.goods, hpid)!.hpmc}的序列号${other}不是${order.orderindex}领用的`)
}

/** What a document has brought can be taken back as long as it lies where it came to: not sold, and not put elsewhere. */
export function insistOnPresent(world: World, { kind, mid, mvdh }: Pick<Movement, 'kind' | 'mid' | 'mvdh'>): void {
  const mayBeNegative = setting(world, '全局设置', '禁止负库存') === '2'
  const arrived = new Map<string, Movement[]>()
  for (const movement of world.ledger.movements({ kind, direction: 1 })) {
    const { hpid, ckid, kwid, batchcode, projectid } = movement
    const place = JSON.stringify({ hpid, ckid, kwid, batchcode, projectid })
    if (movement.mid === mid) arrived.set(place, [...arrived.get(place) ?? [], movement])
  }
  for (const [text, movements] of arrived) {
    const place: StockFilter = JSON.parse(text)
    const present = new Set(world.ledger.serialNos(place))
    const gone = movements.flatMap(({ serialNos }) => serialNos).find((serialNo) => !present.has(serialNo))
    insist(!gone, `${mvdh}的序列号${gone}已出库，请先处理其出库单`)
    const rest = world.ledger.stockOf(place) - piecesOf(movements)
    const all = world.ledger.movements(place)
    // What was missing before they came, they need not make up for.
    const before = piecesOf(all.slice(0, all.indexOf(movements[0]!)))
    insist(rest >= Math.min(before, 0) || mayBeNegative, `${mvdh}的${byId(world.goods, place.hpid!)!.hpmc}已出库或移到其他库位，不能撤销`)
  }
}

/** What has left and come back since would be there twice without the documents that took it away. */
export function insistOnGone(world: World, documents: StockDocument[]): void {
  const left = documents.filter(({ direction, status }) => direction === 2 && status === 4)
  insistOnUnreturned(world, left)
  const [gone, returned] = [writtenOff(world), broughtBack(world)]
  for (const { mvdh, lines } of left) {
    for (const { id, hpid, serialNos } of lines) {
      insist(!gone.has(id), `${mvdh}的${byId(world.goods, hpid)!.hpmc}已报废或报损，不能撤销`)
      insist(!returned.has(id), `${mvdh}的${byId(world.goods, hpid)!.hpmc}已重新入库，请先处理其入库单`)
      insistOnAbsent(world, mvdh, { hpid, serialNos })
    }
  }
}

/** The same for pieces that a stock count did not find. */
export function insistOnMissing(world: World, { id, mvdh }: StockCount): void {
  const missing = world.ledger.movements({ kind: 'pd', direction: -1 }).filter(({ mid }) => mid === id)
  for (const movement of missing) insistOnAbsent(world, mvdh, movement)
}

function insistOnAbsent(world: World, mvdh: string, { hpid, serialNos }: Pick<Movement, 'hpid' | 'serialNos'>): void {
  const present = new Set(serialNos.length ? world.ledger.serialNos({ hpid }) : [])
  const back = serialNos.find((serialNo) => present.has(serialNo))
  insist(!back, `${mvdh}的序列号${back}已重新入库，请先处理其入库单`)
}
