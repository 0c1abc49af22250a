import type { Tag } from '@/kw/documents/tag'

const TAGS: Record<number, Tag> = {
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

/** The state of an order; a closed one also says how it ended. */
export function orderTags(status: number, isClosed = false): (Tag | undefined)[] {
  const isDone = status === 5 || status === 7
  return [TAGS[status], isClosed ? { text: isDone ? '已完成' : '已取消' } : undefined]
}

/** Goods can come or go for it. */
export function isOpenForGoods(status: number): boolean {
  return [2, 3, 5, 7].includes(status)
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
