import { timestamp } from './lookups'
import { defineTable } from './world'

export interface Demand {
  id: number
  orderIndex: string
  mvdt: string
  /** -1 rejected, 1 waits for its audit, 2 waits to become an order, 3 in review, 4 partly ordered, 5 ordered. */
  status: -1 | 1 | 2 | 3 | 4 | 5
  isclose: boolean
  ckid: number
  lrrid: number
  lrsj: string
  checkMsg: string
  checkMan: string
  checkTime: string
  lines: { hpid: number; msl: number; dj: number }[]
}

/** What people would like to have bought. */
export const demands = defineTable((world): Demand[] => ([1, -1, 2, -1] as const).map((status, place) => {
  const lrsj = timestamp(world)
  const rejection = status === -1 ? { checkMsg: '库存充足，暂不采购', checkMan: world.users[0]!.name, checkTime: lrsj } : undefined
  return {
    id: world.nextId(), orderIndex: `CGXQ-${lrsj.slice(0, 10).replaceAll('-', '')}00${place + 1}`, mvdt: lrsj.slice(0, 10),
    status, isclose: false, ckid: world.warehouses[0]!.id, lrrid: world.users[0]!.id, lrsj,
    checkMsg: '', checkMan: '', checkTime: '', ...rejection,
    lines: world.goods.slice(place, place + 2).map(({ id, rkckj }) => ({ hpid: id, msl: 10 + place, dj: rkckj ?? 0 })),
  }
}))

export function demandAmount({ lines }: Demand): number {
  return Math.round(lines.reduce((sum, { msl, dj }) => sum + msl * dj, 0) * 100) / 100
}
