import { addck, addrk, ckedit, rkedit } from '@/kw/api/generalApi'
import { isSwitchedOn } from '@/kw/company/company'

/** Stock-in and stock-out documents are one form, one save and one detail; this is what differs. */
export type Direction = 'rk' | 'ck'

interface DirectionRules {
  missingType: string
  add: typeof addrk
  edit: typeof rkedit
}

export const directions: Record<Direction, DirectionRules> = {
  rk: { missingType: '未设置入库类型,是否前往设置', add: addrk, edit: rkedit },
  ck: { missingType: '未设置出库类型,是否前往设置', add: addck, edit: ckedit },
}

/** Documents that are audited or confirmed later may leave their date to that moment. This says so; else empty. */
export function laterDate(direction: Direction): string {
  const way = direction === 'rk' ? '入库' : '出库'
  if (isSwitchedOn(`${way}单据确认`, '全局设置')) return `未选择以确认${way}时间为准`
  return isAudited(direction) ? '未选择以审核时间为准' : ''
}

export function isAudited(direction: Direction): boolean {
  return isSwitchedOn(direction === 'rk' ? '入库单据审核' : '出库单据审核', '全局参数')
}
