import type { Code } from '@/kw/api/types'
import type { Tag } from '@/kw/components/tag'

const TAGS: Record<string, Tag> = {
  1: { text: '未发货', tone: 'waiting' },
  2: { text: '已发货', tone: 'info' },
  3: { text: '已签收', tone: 'good' },
}

/** How far the goods of a stock-out are on their way; nothing for a code that has no meaning. */
export function shipmentTag(status: Code | null | undefined): Tag | undefined {
  return TAGS[String(status)]
}
