import { type OrderModules, orderModules } from '@/kw/company/orderModules'
import { kinds } from '@/kw/documents/kinds'
import { t } from '@/kw/locale'
import { showActionSheet } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'

const lists: { caption: string, module: keyof OrderModules, kind: 'cg' | 'xs' | 'ly' }[] = [
  { caption: '采购订单', module: 'purchase', kind: 'cg' },
  { caption: '销售订单', module: 'sale', kind: 'xs' },
  { caption: '领用申请', module: 'requisition', kind: 'ly' },
]

export function ordersInUse() {
  const modules = orderModules()
  return lists.filter(({ module }) => modules[module])
}

/** Asks which orders somebody wants to see of a partner. */
export async function chooseOrders(dwname: string): Promise<void> {
  const offered = ordersInUse()
  const place = await showActionSheet(offered.map(({ caption }) => t(caption)))
  if (place !== undefined) openScreen(kinds[offered[place]!.kind].list, { dwname })
}
