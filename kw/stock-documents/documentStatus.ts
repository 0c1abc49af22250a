import type { Tag } from '@/kw/components/tag'
import { type Direction, directions } from './directions'

/** The state of a stock document in words; nothing for a code that has none. */
export function statusTag(status: number | undefined, direction: Direction): Tag | undefined {
  switch (status) {
    case 0: return { text: '待审核', tone: 'waiting' }
    case 2: return { text: '审核中', tone: 'info' }
    case 3: return { text: `待${directions[direction].way}`, tone: 'waiting' }
    case 4: return { text: '已完成', tone: 'good' }
    case -1: return { text: '被驳回', tone: 'bad' }
    default: return undefined
  }
}
