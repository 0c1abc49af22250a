import { asAmount, asPrice } from './amounts'
import { bookStockDocument, documentNumber } from './booking'
import { exact, piecesOf } from './ledger'
import { byId, timestamp } from './lookups'
import { isPurchase, isReturn } from './purposes'
import { insist } from './reply'
import { defineTable, type DocumentLine, type StockDocument, type User, type World } from './world'

/** An application to scrap goods, or a report that they are lost. */
export interface WriteOff {
  id: number
  kind: 'scrap' | 'loss'
  orderIndex: string
  mvdt: string
  /** Whose goods: 1 what a person holds, 2 a warehouse's, 3 others. */
  orgin: 1 | 2 | 3
  /** The warehouse, or the person. */
  ckid: number
  lyMan: string
  /** Where scrapped goods are put; 0 for losses. */
  scrapWarehouse: number
  depid: number
  reason: string
  note: string
  operateOrgin: string
  /** 1 waits for its audit, 2 in review, 3 rejected, 4 approved (a loss is then finished), 5 scrapped. */
  status: 1 | 2 | 3 | 4 | 5
  lrrid: number
  lrsj: string
  /** Nothing before the first audit. */
  audit?: { remark: string; by: string; at: string }
  lines: WriteOffLine[]
}

export interface WriteOffLine {
  id: number
  hpid: number
  msl: number
  dj: number
  zj: number
  note: string
  /** Of what a person holds: which piece. */
  movedId: number
}

interface ScrapWarehouse { id: number; ckmc: string; fzr: string; tel: string; bz: string; ckStop: boolean }

/** A piece that somebody holds, known by the line of the stock-out with which he got it. */
export interface Asset {
  movedId: number
  hpid: number
  code: string
  lyMan: string
  /** The warehouse that it came from. */
  ckid: number
  dj: number
  /** What is left of it. */
  lymsl: number
}

/** The same with the line. */
interface Holding { asset: Asset; line: DocumentLine }

/** The stock-outs of both kinds. */
const stockOuts = {
  scrap: { mType: 5, actType: '报废出库', prefix: 'FC-' },
  loss: { mType: 6, actType: '报损出库', prefix: 'SC-' },
} as const

export const scrapWarehouses = defineTable((world): ScrapWarehouse[] => world.isNew ? [] : [
  { id: world.nextId(), ckmc: '报废品仓', fzr: '李伟', tel: '13820000000', bz: '每月最后一个周五集中处理', ckStop: false },
  { id: world.nextId(), ckmc: '电子废弃物暂存点', fzr: '', tel: '', bz: '', ckStop: false },
])

export const writeOffs = defineTable((world): WriteOff[] => {
  const [warehouse] = world.warehouses
  const [store] = scrapWarehouses(world)
  const stock = world.ledger.balances({ ckid: warehouse?.id ?? 0 }).filter(({ msl }) => msl > 5)
  if (!stock.length) return []
  const taken = (place: number, msl: number) => {
    const { hpid } = stock[place % stock.length]!
    const dj = byId(world.goods, hpid)!.ckckj ?? 0
    return { id: world.nextId(), hpid, msl, dj, zj: exact(msl * dj), note: '', movedId: 0 }
  }
  const seed = (given: Pick<WriteOff, 'kind' | 'status' | 'reason' | 'lines'> & Partial<WriteOff>): WriteOff => {
    const lrsj = timestamp(world)
    const [{ id: lrrid, name }] = world.users as [User]
    const isAudited = given.status > 2
    return {
      id: world.nextId(), orderIndex: '', mvdt: lrsj.slice(0, 10), orgin: 2, ckid: warehouse!.id, lyMan: '',
      scrapWarehouse: given.kind === 'scrap' ? store!.id : 0, depid: world.trees.dep[1]?.id ?? 0, note: '', operateOrgin: '手机端', lrrid, lrsj,
      ...isAudited && { audit: { remark: given.status === 3 ? '可以维修，暂不报废' : '', by: name, at: lrsj } },
      ...given,
    }
  }
  const piece = assetsIn(world).at(-1)?.asset
  const records = [
    seed({ kind: 'scrap', status: 1, reason: '损坏', lines: [taken(3, 2), taken(9, 1)] }),
    seed({ kind: 'scrap', status: 3, reason: '损坏', lines: [taken(5, 1)] }),
    seed({ kind: 'scrap', status: 4, reason: '过期', lines: [taken(7, 3)] }),
    seed({ kind: 'loss', status: 1, reason: '丢失', note: '盘点时未找到', lines: [taken(4, 1)] }),
  ]
  if (piece) {
    const { movedId, hpid, lyMan, dj } = piece
    records.push(seed({
      kind: 'scrap', status: 5, reason: '损坏', orgin: 1, ckid: 0, lyMan, lines: [{ id: world.nextId(), hpid, msl: 1, dj, zj: dj, note: '', movedId }],
    }))
  }
  for (const record of records) record.orderIndex = writeOffNumber(world, record, records)
  return records
})

/** `BF-20240305001`, for a loss `BS-…`. */
export function writeOffNumber(world: World, { kind, mvdt }: Pick<WriteOff, 'kind' | 'mvdt'>, others = writeOffs(world)): string {
  return documentNumber(world, kind === 'scrap' ? 'BF-' : 'BS-', mvdt, others.map(({ orderIndex }) => orderIndex))
}

/** Its goods are gone from where they were. */
export function isDone({ kind, status }: Pick<WriteOff, 'kind' | 'status'>): boolean {
  return status === (kind === 'scrap' ? 5 : 4)
}

/** How much is gone for good of what people held, by the line of the stock-out with which they got it. */
export function writtenOff(world: World): Map<number, number> {
  const gone = new Map<number, number>()
  for (const { lines } of writeOffs(world).filter((record) => record.orgin === 1 && isDone(record))) {
    for (const { movedId, msl } of lines) gone.set(movedId, exact((gone.get(movedId) ?? 0) + msl))
  }
  return gone
}

/** The same for what came back with stock-ins that name no requisition. */
export function broughtBack(world: World): Map<number, number> {
  const back = new Map<number, number>()
  for (const { lines } of world.stockDocuments.filter(({ direction, status }) => direction === 1 && status === 4)) {
    for (const { movedId, msl } of lines.flatMap(({ cameBack = [] }) => cameBack)) back.set(movedId, exact((back.get(movedId) ?? 0) + msl))
  }
  return back
}

/** Everything that people hold, without what has been written off or has come back since. */
export function assetsOf(world: World): Asset[] {
  return held(world).map(({ asset }) => asset)
}

function held(world: World): Holding[] {
  const [gone, back] = [writtenOff(world), broughtBack(world)]
  const returned = givenBack(world)
  return assetsIn(world).map(({ asset, line }) => {
    const { id, orderdetailid = 0 } = line
    const left = exact(asset.lymsl - (gone.get(id) ?? 0) - (back.get(id) ?? 0))
    const given = Math.min(left, returned.get(orderdetailid) ?? 0)
    returned.set(orderdetailid, exact((returned.get(orderdetailid) ?? 0) - given))
    return { asset: { ...asset, lymsl: exact(left - given) }, line }
  })
}

/**
 * Notes on the lines of an ordinary stock-in what they bring back of goods that somebody held. Their serial numbers tell it, or
 * he is named as the one who brings them, unless they were bought; a return that names nobody comes from whoever has had them longest.
 */
export function noteReturns(world: World, document: StockDocument): void {
  const { direction, orderid, dwName, lyr, lines } = document
  for (const line of lines) delete line.cameBack
  if (direction !== 1 || orderid) return
  const holdings = held(world)
  const isFrom = (lyMan: string) => !dwName && !isPurchase(document) && (lyr ? lyr === lyMan : isReturn(world, document))
  for (const line of lines) {
    let left = line.msl
    line.cameBack = holdings.filter(({ asset }) => asset.hpid === line.hpid).flatMap(({ asset, line: { serialNos } }) => {
      const pieces = serialNos.filter((serialNo) => line.serialNos.includes(serialNo)).length
      const msl = Math.min(asset.lymsl, left, line.serialNos.length ? pieces : isFrom(asset.lyMan) ? left : 0)
      if (msl <= 0) return []
      left = exact(left - msl)
      asset.lymsl = exact(asset.lymsl - msl)
      return { movedId: asset.movedId, msl }
    })
  }
}

/** What came back of each line of a requisition. */
function givenBack(world: World): Map<number, number> {
  return new Map(world.orders.flatMap(({ lines }) => lines.map(({ id, returnnum }) => [id, returnnum])))
}

/** Some types of stock-outs hand goods to people who then keep them. */
function assetsIn(world: World): Holding[] {
  const types = world.ioTypes.filter(({ isLyManagement }) => isLyManagement).map(({ name }) => name)
  return world.stockDocuments
    .filter(({ direction, status, actType, lyr }) => direction === 2 && status === 4 && lyr && types.includes(actType))
    .flatMap(({ ckid, lyr, lines }) => lines.map((line) => {
      const { id, hpid, msl, dj } = line
      return { asset: { movedId: id, hpid, code: `ZC-${id}`, lyMan: lyr, ckid, dj, lymsl: msl }, line }
    }))
}

/** What scrap warehouses hold of each item, at its cost; of one of them, or of all. */
export function scrapStock(world: World, scrapWarehouse?: number): Map<number, { msl: number; zj: number }> {
  const stock = new Map<number, { msl: number; zj: number }>()
  for (const record of writeOffs(world)) {
    if (!isDone(record) || record.kind === 'loss' || (scrapWarehouse && record.scrapWarehouse !== scrapWarehouse)) continue
    for (const { hpid, msl, zj } of stockOutOf(world, record)?.lines ?? record.lines) {
      const held = stock.get(hpid) ?? { msl: 0, zj: 0 }
      stock.set(hpid, { msl: exact(held.msl + msl), zj: exact(held.zj + zj) })
    }
  }
  return stock
}

export function stockOutOf(world: World, { orderIndex }: Pick<WriteOff, 'orderIndex'>): StockDocument | undefined {
  return world.stockDocuments.find(({ sourceMvdh }) => sourceMvdh === orderIndex)
}

/** Takes the goods from where they are. Who holds less than he is to lose, loses nothing. */
export function takeGoods(world: World, user: User, record: WriteOff): void {
  if (record.orgin === 1) insistOnHolder(world, record)
  if (record.orgin !== 2) return
  const { mType, actType, prefix } = stockOuts[record.kind]
  const lrsj = timestamp(world)
  const document: StockDocument = {
    id: world.nextId(), direction: 2, mvdh: documentNumber(world, prefix, lrsj), mvdt: lrsj.slice(0, 10), status: 4, mType, actType,
    ckid: record.ckid, depid: record.depid, dwid: 0, dwName: '', lyr: '', jbr: user.name, tel: '', projectid: 0, orderid: 0,
    sourceMvdh: record.orderIndex, bz: record.reason, lrrid: user.id, lrsj, shyj: '', shr: '', shsj: '', custom: {},
    lines: fromShelves(world, record),
  }
  world.stockDocuments.push(document)
  bookStockDocument(world, document)
}

/** The reverse: what people hold and what was scrapped follows from the records themselves. */
export function giveBack(world: World, record: WriteOff): void {
  const document = stockOutOf(world, record)
  if (!document) return
  world.ledger.unbook('ck', document.id)
  world.stockDocuments = world.stockDocuments.filter((other) => other !== document)
}

function insistOnHolder(world: World, { lyMan, lines }: WriteOff): void {
  const assets = assetsOf(world)
  for (const { movedId, hpid } of lines) {
    const wanted = piecesOf(lines.filter((line) => line.movedId === movedId))
    const held = assets.find((asset) => asset.movedId === movedId)?.lymsl ?? 0
    insist(held >= wanted, `${lyMan}名下的${byId(world.goods, hpid)!.hpmc}不足，现有${held}，申请${wanted}`)
  }
}

/** Applications name no storage location: what lies on none goes first, then what has been there longest. The rest is missing there. */
function fromShelves(world: World, { ckid, lines }: WriteOff): DocumentLine[] {
  const places = world.ledger.balances({ ckid })
    .filter(({ msl }) => msl > 0)
    .sort((one, other) => Number(one.kwid > 0) - Number(other.kwid > 0) || (one.firstIn < other.firstIn ? -1 : 1))
    .map((place) => ({ ...place, serialNos: undefined as string[] | undefined }))
  return lines.flatMap(({ hpid, msl, note }) => {
    const cost = world.ledger.averageCost(hpid, ckid)
    const take = (part: number, place: Pick<DocumentLine, 'kwid' | 'batchcode' | 'projectid' | 'serialNos'>): DocumentLine => {
      const [dj, zj] = [asPrice(world, cost), asAmount(world, part * cost)]
      return { id: world.nextId(), hpid, msl: part, dj, zj, taxrate: 0, taxdj: dj, taxzj: zj, ...place, bz: note, custom: {} }
    }
    let missing = msl
    const parts: DocumentLine[] = []
    for (const place of places.filter((entry) => entry.hpid === hpid)) {
      const part = Math.min(place.msl, missing)
      if (part <= 0) continue
      const { kwid, batchcode, projectid } = place
      place.serialNos ??= world.ledger.serialNos({ hpid, ckid, kwid, batchcode, projectid })
      place.msl = exact(place.msl - part)
      missing = exact(missing - part)
      parts.push(take(part, { kwid, batchcode, projectid, serialNos: place.serialNos.splice(0, part) }))
    }
    return missing ? [...parts, take(missing, { kwid: 0, batchcode: '', projectid: 0, serialNos: [] })] : parts
  })
}
