import type { DemandStatus } from '@/kw/api/generalApi'
import type { Tag } from '@/kw/components/tag'

const TAGS: Record<DemandStatus, Tag> = {
  1: { text: '待审核', tone: 'waiting' },
  3: { text: '审核中', tone: 'info' },
  2: { text: '待转单', tone: 'waiting' },
  4: { text: '部分转单', tone: 'info' },
  5: { text: '全部转单', tone: 'good' },
  [-1]: { text: '未通过', tone: 'bad' },
}

export function demandTag(status: DemandStatus): Tag | undefined {
  return TAGS[status]
}

/** It was never audited, or was refused. */
export function awaitsAudit(status: DemandStatus): boolean {
  return status === 1 || status === -1
}

/** Something of it can still become an order or a transfer. */
export function awaitsConversion(status: DemandStatus): boolean {
  return status === 2 || status === 4
}

/** The way of a demand from its entry until all of it has been ordered. */
export function demandProgress(status: DemandStatus) {
  const isAudited = awaitsConversion(status) || status === 5
  const steps = ['已创建', isAudited ? '已审核' : '待审核', '待转单', '部分转单', '全部转单']
  const current = ({ 2: 2, 4: 3, 5: 5 } as Record<number, number>)[status] ?? 1
  return steps.map((caption, place) => {
    const state = place < current ? 'done' : place === current ? 'current' : 'open'
    return { caption, state } as const
  })
}
