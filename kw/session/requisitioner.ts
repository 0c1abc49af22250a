import { isRequisitioner } from '@/kw/company/rights'
import { useQuery } from '@/platform/navigation'
import { useSharedView } from './sharedView'

/**
 * Tells, in the setup of a screen, whether it is that of somebody who may only ask for things: nothing there leads into the
 * full client. An address can ask for it with `isLy`, but cannot take it off. Shared documents don't ask who reads them.
 */
export function useRequisitioner(): boolean {
  return useQuery().flag('isLy') || !useSharedView() && isRequisitioner()
}
