import type { Component } from 'vue'
import type { UserProfile } from '@/kw/api/session'
import { functionIcons } from '@/kw/components/functionIcons'
import type { OrderModules } from '@/kw/company/orderModules'
import type { Path } from '@/platform/navigation'

/** "waitcheck": somebody must audit it; "waitexecute": it must be carried out. */
export type ToDoGroup = 'waitcheck' | 'waitexecute'

/** What the server counts, by field. */
export type ToDoCounters = Partial<Record<string, number>>

export interface ToDo {
  name: string
  icon: Component
  count: number
  /** The list of its kind, filtered by what it waits for. */
  path: Path
  query: Record<string, number>
}

interface Kind {
  name: string
  icon: Component
  path: Path
  counter: Record<ToDoGroup, string>
  isShown: (group: ToDoGroup, profile: UserProfile, modules: OrderModules) => boolean
  query: (isCheck: boolean, count: number) => Record<string, number>
}

const DOCUMENTS = '/pageC/docList/docList'

type Flag = 'isStartRkCheck' | 'isStartRkComfirm' | 'isStartCkCheck' | 'isStartCkComfirm'

function stockDocuments(
  name: string, icon: Component, cur: number, counter: Kind['counter'], steps: Record<ToDoGroup, Flag>,
): Kind {
  return {
    name,
    icon,
    path: DOCUMENTS,
    counter,
    isShown: (group, profile) => Boolean(profile[steps[group]]),
    query: (isCheck) => ({ cur, status: isCheck ? 0 : 3 }),
  }
}

/** The lists leave their filter out when there is nothing to show. */
function orders(name: string, icon: Component, path: Path, counter: string, module: keyof OrderModules): Kind {
  return {
    name,
    icon,
    path,
    counter: { waitcheck: counter, waitexecute: counter },
    isShown: (_, __, modules) => modules[module],
    query: (isCheck, msl) => ({ currentStatus: isCheck ? 0 : 9, msl }),
  }
}

const kinds: Kind[] = [
  stockDocuments(
    '入库单', functionIcons.stockIn, 0, { waitcheck: 'rkmsl', waitexecute: 'waitconfirmrkmsl' },
    { waitcheck: 'isStartRkCheck', waitexecute: 'isStartRkComfirm' },
  ),
  stockDocuments(
    '出库单', functionIcons.stockOut, 1, { waitcheck: 'ckmsl', waitexecute: 'waitconfirmckmsl' },
    { waitcheck: 'isStartCkCheck', waitexecute: 'isStartCkComfirm' },
  ),
  orders('采购订单', functionIcons.purchase, '/pageA/order/purchaseList/purchaseList', 'cgmsl', 'purchase'),
  orders('销售订单', functionIcons.sale, '/pageA/order/saleList/saleList', 'salemsl', 'sale'),
  orders('领用申请', functionIcons.requisition, '/pageA/order/claimList/claimList', 'lymsl', 'requisition'),
  {
    name: '调拨单',
    icon: functionIcons.transfer,
    path: DOCUMENTS,
    counter: { waitcheck: 'transmmsl', waitexecute: 'excutetransmmsl' },
    isShown: () => true,
    query: (isCheck) => ({ cur: 3, status: isCheck ? 2 : 6 }),
  },
  {
    name: '采购需求',
    icon: functionIcons.purchaseDemand,
    path: '/pageA/order/procurementDemandList/procurementDemandList',
    counter: { waitcheck: 'purrequiremsl', waitexecute: 'excutepurrequiremsl' },
    isShown: (_, profile) => Boolean(profile.isStartPurRequrie),
    query: (isCheck) => ({ status: isCheck ? 1 : 2 }),
  },
]

export function toDosOf(
  group: ToDoGroup, counters: ToDoCounters, profile: UserProfile, modules: OrderModules,
): ToDo[] {
  return kinds.filter(({ isShown }) => isShown(group, profile, modules)).map(({ name, icon, path, counter, query }) => {
    const count = counters[counter[group]] ?? 0
    return { name, icon, count, path, query: query(group === 'waitcheck', count) }
  })
}
