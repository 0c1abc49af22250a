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
 * the rows that the server counts. Each row keeps the one figure that is looked at: servers may send the other one, too.
 */
export function withRest(
  page: number, figure: 'msl' | 'amount', { rows, total, otherMslactypeinfo, otherAmountactypeinfo }: Shares,
): Page<ShareRow> {
  const partOf = ({ name, rkcktype, precent, [figure]: value }: ShareRow): ShareRow => ({ name, rkcktype, precent, value })
  const parts = rows.map(partOf)
  const rest = figure === 'msl' ? otherMslactypeinfo : otherAmountactypeinfo
  if (total < RING_PARTS) return { rows: parts, total }
  return {
    rows: page === 1 && rest ? [...parts.slice(0, RING_PARTS - 1), partOf(rest), ...parts.slice(RING_PARTS - 1)] : parts,
    // Further pages may come without the rest, and count it all the same.
    total: total + 1,
  }
}
