import type { TreeNode, WarehouseRow } from '@/kw/pickers'

/** What narrows a ranking or a chart. */
export interface Filters {
  warehouse?: WarehouseRow
  department?: TreeNode
  goodsType?: TreeNode
  /** Place in the list of periods; without one, the first of them counts. */
  period?: number
}

export const recentPeriods = ['近1月', '近3月', '近半年', '近1年'] as const

export function filterFields({ warehouse, department, goodsType }: Filters) {
  return {
    ckid: warehouse?.id ?? 0, depid: department?.id ?? '', depindex: department?.index ?? '', hplbindex: goodsType?.index ?? '',
  }
}
