import { isSharedView } from '@/kw/api/sharedView'
import { isRequisitioner } from '@/kw/company/rights'
import { type Query, useQuery } from '@/platform/navigation'

/**
 * Tells, in the setup of a screen, whether it is that of somebody who may only ask for things: nothing there leads into the
 * full client. An address can ask for it with `isLy`, but cannot take it off. Shared documents don't ask who reads them.
 */
export function useRequisitioner(): boolean {
  return isForRequisitioner(useQuery())
}

/** The same for a screen with this query. */
export function isForRequisitioner(query: Query): boolean {
  return query.flag('isLy') || !isSharedView(query) && isRequisitioner()
}
