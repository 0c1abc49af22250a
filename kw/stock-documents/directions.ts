import { addck, addrk, ckedit, rkedit } from '@/kw/api/generalApi'
import { ckverify, rkverify } from '@/kw/api/orderDocApi'
import { readProfile } from '@/kw/api/session'
import { isSwitchedOn } from '@/kw/company/company'
import type { Right } from '@/kw/company/rights'

/** Stock-in and stock-out documents are one form, one save, one list and one detail; this is what differs. */
export type Direction = 'rk' | 'ck'

interface DirectionRules {
  /** What happens to the goods: in captions, and in the names of the company's switches. */
  way: '入库' | '出库'
  add: typeof addrk
  edit: typeof rkedit
  audit: typeof rkverify
  /** The steps that a document takes before its goods count, as the profile has them. */
  steps: { audit: 'isStartRkCheck' | 'isStartCkCheck', confirmation: 'isStartRkComfirm' | 'isStartCkComfirm' }
  partner: 'supplier' | 'customer'
  /** Who has none of these sees no list. Without any, the server says who sees what. */
  rightsToList?: Right[]
  /** Where a warehouse says of which type its documents are. */
  typeOfWarehouse: 'inact' | 'outact'
  /** The company's switch for goods that come before their price is known. */
  estimates?: '暂估入库'
  /** The same for goods that somebody takes to the customer. */
  shipments?: '收发货功能'
}

export const directions: Record<Direction, DirectionRules> = {
  rk: {
    way: '入库', add: addrk, edit: rkedit, audit: rkverify, steps: { audit: 'isStartRkCheck', confirmation: 'isStartRkComfirm' },
    partner: 'supplier', rightsToList: ['seeStockIns', 'seeOwnStockIns'], typeOfWarehouse: 'inact', estimates: '暂估入库',
  },
  ck: {
    way: '出库', add: addck, edit: ckedit, audit: ckverify, steps: { audit: 'isStartCkCheck', confirmation: 'isStartCkComfirm' },
    partner: 'customer', typeOfWarehouse: 'outact', shipments: '收发货功能',
  },
}

export function isDirection(text: string): text is Direction {
  return Object.hasOwn(directions, text)
}

export function stepsOf(direction: Direction) {
  const profile = readProfile()
  const { audit, confirmation } = directions[direction].steps
  return { isAudited: Boolean(profile[audit]), isConfirmed: Boolean(profile[confirmation]) }
}

export function hasEstimates(direction: Direction): boolean {
  const { estimates } = directions[direction]
  return estimates !== undefined && isSwitchedOn(estimates, '全局参数')
}

export function hasShipments(direction: Direction): boolean {
  const { shipments } = directions[direction]
  return shipments !== undefined && isSwitchedOn(shipments, '全局设置')
}

/** Documents that are audited or confirmed later may leave their date to that moment. This says so; else empty. */
export function laterDate(direction: Direction): string {
  const { way } = directions[direction]
  if (isSwitchedOn(`${way}单据确认`, '全局设置')) return `未选择以确认${way}时间为准`
  return isAudited(direction) ? '未选择以审核时间为准' : ''
}

export function isAudited(direction: Direction): boolean {
  return isSwitchedOn(`${directions[direction].way}单据审核`, '全局参数')
}
