import { isSwitchedOn } from '@/kw/company/company'
import { hasRight } from '@/kw/company/rights'
import type { Tag } from '@/kw/components/tag'
import { isApprovedByPush } from '@/kw/forms/approvalPush'

/** What the company wants done with a transfer between its entry and its end. */
export interface TransferSteps {
  isAudited: boolean
  /** The audits happen on the company's work platform. */
  isPushed: boolean
  /** The goods move at once: nobody confirms that they have left and arrived. */
  isDirect: boolean
}

export function transferSteps(isDirect = isSwitchedOn('调拨单直接出入库', '全局参数')): TransferSteps {
  return { isAudited: isSwitchedOn('调拨单审核', '全局参数'), isPushed: isApprovedByPush(), isDirect }
}

const TAGS: Record<number, Tag> = {
  0: { text: '待审核', tone: 'waiting' },
  2: { text: '审核中', tone: 'info' },
  [-1]: { text: '被驳回', tone: 'bad' },
  3: { text: '待出库', tone: 'waiting' },
  4: { text: '待入库', tone: 'waiting' },
  1: { text: '已完成', tone: 'good' },
}

/** Only states that the company's steps lead to have a name. */
export function transferTag(status: number, { isAudited, isPushed, isDirect }: TransferSteps): Tag | undefined {
  const known = [
    1,
    ...isAudited ? [0, -1] : [],
    ...isAudited && (isPushed || isDirect) ? [2] : [],
    ...isDirect ? [] : [3, 4],
  ]
  // Nobody audits it any more, so it waits to be sent.
  if (status === 0 && !isAudited && !isDirect) return TAGS[3]
  return known.includes(status) ? TAGS[status] : undefined
}

/** The states out of which a transfer can be taken back. */
export function revocableAt({ isAudited, isPushed, isDirect }: TransferSteps): number[] {
  if (!isAudited) return isPushed || isDirect ? [] : [1, 4]
  return [1, ...isDirect ? [] : [3, 4], ...isPushed ? [2] : []]
}

/** What this user can confirm where the server does not say so. */
export function confirmableSides(status: number, { isAudited, isPushed, isDirect }: TransferSteps) {
  const hasSides = !isDirect && (isAudited || !isPushed)
  return {
    isckcomfirm: hasSides && (status === 3 || (status === 0 && !isAudited)) && hasRight('sendTransfers'),
    isrkcomfirm: hasSides && status === 4 && hasRight('receiveTransfers'),
  }
}
