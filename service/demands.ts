import { exact, piecesOf } from './ledger'
import { byId, timestamp } from './lookups'
import { defineTable, type Goods, type World } from './world'

/** What people would like to have bought. */
export interface Demand {
  id: number
  orderIndex: string
  mvdt: string
  /** -1 rejected, 1 waits for its audit, 2 audited, 3 in review. How much has been ordered since, `statusOf` tells. */
  status: -1 | 1 | 2 | 3
  isclose: boolean
  /** 0 without a warehouse. */
  ckid: number
  depid: number
  reqdate: string
  purtype: string
  /** -1 when the lines have projects of their own. */
  projectid: number
  bz: string
  custom: Record<string, string | number>
  lrrid: number
  lrsj: string
  checkMsg: string
  checkMan: string
  checkTime: string
  log: { name: string; user: string; time: string; remark: string }[]
  lines: DemandLine[]
  conversions: Conversion[]
}

export interface DemandLine {
  id: number
  /** 0 for goods that somebody has only described. */
  hpid: number
  described?: Described
  msl: number
  dj: number | null
  zj: number | null
  projectid: number
  bz: string
}

type Described = Record<'hpmc' | 'ggxh' | 'jldw' | 'sccs', string>

/** A part of a line that has become a line of an order (1) or a transfer (2). It counts as long as that document exists. */
export interface Conversion {
  lineid: number
  doctype: 1 | 2
  docid: number
  /** Of that document. */
  doclineid: number
  msl: number
  /** The item that was ordered in place of the one that was wanted, or that completes a description. */
  substitute?: { hpid: number; way: 'replace' | 'complete' }
}

export const demands = defineTable((world): Demand[] => world.isNew ? [] : [
  ...([1, -1, 2, -1] as const).map((status, place) => {
    const goods = world.goods.slice(place, place + 2)
    return seedDemand(world, place + 1, status, goods.map((item, line) => wantedGoods(world, item, 10 + place + line)))
  }),
  halfOrderedDemand(world),
])

function seedDemand(world: World, number: number, status: Demand['status'], lines: DemandLine[]): Demand {
  const lrsj = timestamp(world)
  const [{ id: lrrid, name: user }] = world.users as [World['users'][0]]
  const isAudited = status === -1 || status === 2
  const checkMsg = status === -1 ? '库存充足，暂不采购' : ''
  return {
    id: world.nextId(), orderIndex: `CGXQ-${lrsj.slice(0, 10).replaceAll('-', '')}${String(number).padStart(3, '0')}`,
    mvdt: lrsj.slice(0, 10), status, isclose: false, ckid: world.warehouses[0]!.id, depid: world.trees.dep[0]?.id ?? 0,
    reqdate: '', purtype: '日常采购', projectid: 0, bz: '', custom: {}, lrrid, lrsj,
    checkMsg, checkMan: isAudited ? user : '', checkTime: isAudited ? lrsj : '',
    log: [
      { name: '创建', user, time: lrsj, remark: '' },
      ...isAudited ? [{ name: status === 2 ? '审核通过' : '审核未通过', user, time: lrsj, remark: checkMsg }] : [],
    ],
    lines, conversions: [],
  }
}

function wantedGoods(world: World, { id, rkckj }: Goods, msl: number): DemandLine {
  const dj = rkckj ?? 0
  return { id: world.nextId(), hpid: id, msl, dj, zj: exact(msl * dj), projectid: 0, bz: '' }
}

/** One line is half ordered, for another one a different item has been ordered, and a third is only described. The order has no more. */
function halfOrderedDemand(world: World): Demand {
  const order = world.orders.find(({ dirc, lines }) => dirc === 0 && lines.length === 2)
  const [first, second] = order?.lines ?? []
  const wanted = world.goods.find(({ id }) => !order?.lines.some(({ hpid }) => hpid === id))!
  const ladder: DemandLine = {
    id: world.nextId(), hpid: 0, described: { hpmc: '铝合金人字梯', ggxh: '2.5 米', jldw: '把', sccs: '' },
    msl: 2, dj: 260, zj: 520, projectid: 0, bz: '仓库盘点用',
  }
  if (!order || !first || !second) return seedDemand(world, 5, 2, [ladder])
  const lines = [
    wantedGoods(world, byId(world.goods, first.hpid)!, exact(first.sl * 2)), wantedGoods(world, wanted, second.sl), ladder,
  ]
  const document = { doctype: 1, docid: order.id } as const
  return {
    ...seedDemand(world, 5, 2, lines),
    conversions: [
      { ...document, doclineid: first.id, lineid: lines[0]!.id, msl: first.sl },
      { ...document, doclineid: second.id, lineid: lines[1]!.id, msl: second.sl, substitute: { hpid: second.hpid, way: 'replace' } },
    ],
  }
}

export function demandAmount({ lines }: Pick<Demand, 'lines'>): number {
  return exact(lines.reduce((sum, { zj }) => sum + (zj ?? 0), 0))
}

/** What has become of a line, deleted documents left out. */
export function conversionsOf(world: World, { conversions }: Demand, lineid: number): Conversion[] {
  return conversions.filter((conversion) =>
    conversion.lineid === lineid && byId<{ id: number }>(conversion.doctype === 1 ? world.orders : world.transfers, conversion.docid))
}

/** The demands for which an order was made. */
export function demandsBehind(world: World, orderid: number): Demand[] {
  return demands(world).filter(({ conversions }) => conversions.some(({ doctype, docid }) => doctype === 1 && docid === orderid))
}

export function convertedQuantity(world: World, demand: Demand, lineid: number): number {
  return piecesOf(conversionsOf(world, demand, lineid))
}

/** As the client knows it: an audited demand (2) is partly (4) or wholly (5) converted. */
export function statusOf(world: World, demand: Demand): Demand['status'] | 4 | 5 {
  if (demand.status !== 2) return demand.status
  const quantities = demand.lines.map(({ id, msl }) => ({ msl, converted: convertedQuantity(world, demand, id) }))
  if (quantities.every(({ msl, converted }) => converted >= msl)) return 5
  return quantities.some(({ converted }) => converted > 0) ? 4 : 2
}
