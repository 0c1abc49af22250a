import type { Component } from 'vue'
import type { UserProfile } from '@/kw/api/session'
import { functionIcons } from '@/kw/components/functionIcons'
import type { OrderModules } from '@/kw/company/orderModules'
import { type Kind, kinds } from '@/kw/documents/kinds'
import type { ScreenAddress } from '@/platform/navigation'

/** "waitcheck": somebody must audit it; "waitexecute": it must be carried out. */
export type ToDoGroup = 'waitcheck' | 'waitexecute'

/** What the server counts, by field. */
export type ToDoCounters = Partial<Record<string, number>>

interface ToDo {
  name: string
  icon: Component
  count: number
  /** The list of its kind, filtered by what it waits for. */
  path: ScreenAddress
  query: Record<string, number>
}

interface Step {
  kind: Kind
  icon: Component
  counter: Record<ToDoGroup, string>
  isShown: (group: ToDoGroup, profile: UserProfile, modules: OrderModules) => boolean
  query: (isCheck: boolean, count: number) => Record<string, number>
}

/**
 * Used as keys into the profile, so the spelling must match its fields.
 */
type Flag = 'isStartRkCheck' | 'isStartRkComfirm' | 'isStartCkCheck' | 'isStartCkComfirm'

function stockDocuments(
  kind: Kind, icon: Component, cur: number, counter: Step['counter'], flags: Record<ToDoGroup, Flag>,
): Step {
  return {
    kind,
    icon,
    counter,
    // Each group has its own flag, so a kind may stand in one group and be absent from the other.
    isShown: (group, profile) => Boolean(profile[flags[group]]),
    query: (isCheck) => ({ cur, status: isCheck ? 0 : 3 }),
  }
}

/** The lists leave their filter out when there is nothing to show. */
function orders(kind: Kind, icon: Component, counter: string, module: keyof OrderModules): Step {
  return {
    kind,
    icon,
    counter: { waitcheck: counter, waitexecute: counter },
    isShown: (_, __, modules) => modules[module],
    // The count travels along as msl: five orders waiting for audit give currentStatus 0 and msl
    // 5.
    query: (isCheck, msl) => ({ currentStatus: isCheck ? 0 : 9, msl }),
  }
}

/**
 * The order here is the order in which the to-dos come out.
 */
const steps: Step[] = [
  stockDocuments(
    'rk', functionIcons.stockIn, 0, { waitcheck: 'rkmsl', waitexecute: 'waitconfirmrkmsl' },
    { waitcheck: 'isStartRkCheck', waitexecute: 'isStartRkComfirm' },
  ),
  stockDocuments(
    'ck', functionIcons.stockOut, 1, { waitcheck: 'ckmsl', waitexecute: 'waitconfirmckmsl' },
    { waitcheck: 'isStartCkCheck', waitexecute: 'isStartCkComfirm' },
  ),
  orders('cg', functionIcons.purchase, 'cgmsl', 'purchase'),
  orders('xs', functionIcons.sale, 'salemsl', 'sale'),
  orders('ly', functionIcons.requisition, 'lymsl', 'requisition'),
  {
    kind: 'db',
    icon: functionIcons.transfer,
    counter: { waitcheck: 'transmmsl', waitexecute: 'excutetransmmsl' },
    isShown: () => true,
    query: (isCheck) => ({ cur: 3, status: isCheck ? 2 : 6 }),
  },
  {
    kind: 'cgxq',
    icon: functionIcons.purchaseDemand,
    counter: { waitcheck: 'purrequiremsl', waitexecute: 'excutepurrequiremsl' },
    isShown: (_, profile) => Boolean(profile.isStartPurRequrie),
    query: (isCheck) => ({ status: isCheck ? 1 : 2 }),
  },
]

export function toDosOf(
  group: ToDoGroup, counters: ToDoCounters, profile: UserProfile, modules: OrderModules,
): ToDo[] {
  return steps.filter(({ isShown }) => isShown(group, profile, modules)).map(({ kind, icon, counter, query }) => {
    const { name, list: path } = kinds[kind]
    // A counter that the server left out counts as 0; the entry stays in the list all the same.
    const count = counters[counter[group]] ?? 0
    return { name, icon, count, path, query: query(group === 'waitcheck', count) }
  })
}
