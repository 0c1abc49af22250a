import type { Tag } from '@/kw/components/tag'
import { wordFor } from '@/kw/locale'
import type { OrderKind } from './orderKinds'

const ORDER_TAGS: Record<number, Tag> = {
  0: { text: '待审核', tone: 'waiting' },
  1: { text: '被驳回', tone: 'bad' },
  2: { text: '待执行', tone: 'waiting' },
  3: { text: '部分执行', tone: 'info' },
  5: { text: '等额执行', tone: 'good' },
  7: { text: '超额执行', tone: 'good' },
  8: { text: '审核中', tone: 'info' },
  9: { text: '执行中', tone: 'info' },
  10: { text: '已取消' },
  11: { text: '已完成', tone: 'good' },
}

/** Goods are drawn, and some of them come back. */
const REQUISITION_TAGS: Record<number, Tag> = {
  ...ORDER_TAGS,
  1: { text: '未通过', tone: 'bad' },
  2: { text: '待领用', tone: 'waiting' },
  3: { text: '部分领用', tone: 'info' },
  5: { text: '全部领用', tone: 'good' },
  6: { text: '部分还回', tone: 'info' },
  7: { text: '全部领用', tone: 'good' },
  9: { text: '超额领用', tone: 'good' },
}

/** The state of an order; a closed one also says how it ended. */
export function orderTags(kind: OrderKind, status: number, isClosed = false): (Tag | undefined)[] {
  const isDone = status === 5 || status === 7
  const tags = kind === 'ly' ? REQUISITION_TAGS : ORDER_TAGS
  const tag = tags[status]
  return [tag && { ...tag, text: wordFor(kind, tag.text) }, isClosed ? { text: isDone ? '已完成' : '已取消' } : undefined]
}

/** Goods can come or go for it. */
export function isOpenForGoods(kind: OrderKind, status: number): boolean {
  return [2, 3, 5, kind === 'ly' ? 6 : 7].includes(status)
}

/** Only what has been drawn in full comes back. */
export function isForReturn({ isreturn, status }: { isreturn?: boolean, status: number }): boolean {
  return Boolean(isreturn) && status !== 2 && status !== 3
}

/** The way of an order from its entry to its end. */
export function orderProgress(status: number) {
  const isAudited = status !== 0 && status !== 8
  const hasReached = (step: number) => isAudited && status >= step
  return [
    { caption: '已创建', state: 'done' },
    { caption: isAudited ? '已审核' : '待审核', state: isAudited ? 'done' : 'current' },
    { caption: '待执行', state: status === 2 ? 'current' : hasReached(3) ? 'done' : 'open' },
    { caption: '执行中', state: hasReached(5) ? 'done' : 'open' },
    { caption: '已完成', state: status === 5 || status === 7 ? 'done' : 'open' },
  ] as const
}
