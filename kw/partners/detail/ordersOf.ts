/*
 * Lets somebody choose one of the order kinds in use and opens its list with the partner's name.
 */
import { orderKindsInUse } from '@/kw/company/orderModules'
import { kinds } from '@/kw/documents/kinds'
import { t } from '@/kw/locale'
import { showActionSheet } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'

/** Asks which orders somebody wants to see of a partner. */
export async function chooseOrders(dwname: string): Promise<void> {
  const offered = orderKindsInUse().map((kind) => kinds[kind])
  const place = await showActionSheet(offered.map(({ name }) => t(name)))
  // The answer is an index into `offered`, and 0 is a valid one, hence the comparison with
  // undefined.
  if (place !== undefined) openScreen(offered[place]!.list, { dwname })
}
