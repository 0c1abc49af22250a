import { openPicker } from '@/platform/navigation'
import type { TreeNode, WarehouseRow } from './answers'
import type { TreeName } from './trees'

interface WarehouseQuestion {
  /** Offers to have none. */
  isReset?: boolean
  isAll?: boolean
  isshowstop?: boolean
  source?: 'InventoryQuery'
}

/** The empty text stands for "none"; nothing when the user went back. */
export function pickWarehouse(question: WarehouseQuestion = {}): Promise<WarehouseRow | '' | undefined> {
  return openPicker('getck', '/pageB/componentPage/queryCK/queryCK', { ...question })
}

/** A department, a type of goods … The empty text stands for "none"; nothing when the user went back. */
export function pickTreeNode(pageType: TreeName): Promise<TreeNode | '' | undefined> {
  return openPicker(`get${pageType}`, '/pageB/componentPage/treePage/treePage', { pageType })
}
