import type { ShareRow } from '@/kw/api/statisticsApi'
import type { Page } from '@/kw/components/usePagedList'

interface Shares {
  rows: ShareRow[]
  total: number
  /** Everything from the tenth part on, together. */
  otherMslactypeinfo?: ShareRow | null
  otherAmountactypeinfo?: ShareRow | null
}

const RING_PARTS = 10

/**
 * The first ten rows are the parts of the ring, so the tenth is what remains beside the first nine. It comes on top of
 * the rows that the server counts.
 */
export function withRest(page: number, { rows, total, otherMslactypeinfo, otherAmountactypeinfo }: Shares): Page<ShareRow> {
  if (total < RING_PARTS) return { rows, total }
  const rest = otherMslactypeinfo ?? otherAmountactypeinfo
  if (!rest) return { rows, total }
  return { rows: page === 1 ? [...rows.slice(0, RING_PARTS - 1), rest, ...rows.slice(RING_PARTS - 1)] : rows, total: total + 1 }
}
