import type { Component } from 'vue'
import type { UserProfile } from '@/kw/api/session'
import { functionIcons } from './functionIcons'
import type { OrderModules } from './orderModules'

/** "waitcheck": somebody must audit it; "waitexecute": it must be carried out. */
export type ToDoGroup = 'waitcheck' | 'waitexecute'

/** What the server counts, by field. */
export type ToDoCounters = Partial<Record<string, number>>

export interface ToDo {
  name: string
  icon: Component
  count: number
  /** The list of its kind, filtered by what it waits for. */
  path: string
  query: Record<string, number>
}

interface Kind {
  name: string
  icon: Component
  path: string
  counter: Record<ToDoGroup, string>
  isShown: (group: ToDoGroup, profile: UserProfile, modules: OrderModules) => boolean
  query: (isCheck: boolean, count: number) => Record<string, number>
}

const DOCUMENTS = '/pageC/docList/docList'

/** Order lists leave their filter out when there is nothing to show. */
const orderQuery: Kind['query'] = (isCheck, msl) => ({ currentStatus: isCheck ? 0 : 9, msl })

const kinds: Kind[] = [
  {
    name: '入库单',
    icon: functionIcons.stockIn,
    path: DOCUMENTS,
    counter: { waitcheck: 'rkmsl', waitexecute: 'waitconfirmrkmsl' },
    isShown: (group, profile) => Boolean(group === 'waitcheck' ? profile.isStartRkCheck : profile.isStartRkComfirm),
    query: (isCheck) => ({ cur: 0, status: isCheck ? 0 : 3 }),
  },
  {
    name: '出库单',
    icon: functionIcons.stockOut,
    path: DOCUMENTS,
    counter: { waitcheck: 'ckmsl', waitexecute: 'waitconfirmckmsl' },
    isShown: (group, profile) => Boolean(group === 'waitcheck' ? profile.isStartCkCheck : profile.isStartCkComfirm),
    query: (isCheck) => ({ cur: 1, status: isCheck ? 0 : 3 }),
  },
  {
    name: '采购订单',
    icon: functionIcons.purchase,
    path: '/pageA/order/purchaseList/purchaseList',
    counter: { waitcheck: 'cgmsl', waitexecute: 'cgmsl' },
    isShown: (_, __, modules) => modules.purchase,
    query: orderQuery,
  },
  {
    name: '销售订单',
    icon: functionIcons.sale,
    path: '/pageA/order/saleList/saleList',
    counter: { waitcheck: 'salemsl', waitexecute: 'salemsl' },
    isShown: (_, __, modules) => modules.sale,
    query: orderQuery,
  },
  {
    name: '领用申请',
    icon: functionIcons.requisition,
    path: '/pageA/order/claimList/claimList',
    counter: { waitcheck: 'lymsl', waitexecute: 'lymsl' },
    isShown: (_, __, modules) => modules.requisition,
    query: orderQuery,
  },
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
