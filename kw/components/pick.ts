import type { PersonRow, TreeNode } from '@/kw/api/generalApi'
import type { PartnerRow } from '@/kw/api/goodsApi'
import type { WarehouseRow } from '@/kw/api/warehouseListApi'
import { openPicker } from '@/platform/navigation'

/** Departments, types of goods, of partners and of projects. */
export type TreeName = 'dep' | 'hplx' | 'dwlx' | 'xmlxdy'

interface WarehouseQuestion {
  /** Offers to have none. */
  isReset?: boolean
  isAll?: boolean
  /** With any value, warehouses that are no longer in use are left out. */
  isshowstop?: false
  source?: 'InventoryQuery'
}

/** Each opens the screen on which people choose. The empty text stands for "none"; nothing when the user went back. */
export function pickWarehouse(question: WarehouseQuestion = {}): Promise<WarehouseRow | '' | undefined> {
  return openPicker('getck', '/pageB/componentPage/queryCK/queryCK', { ...question })
}

export function pickTreeNode(pageType: TreeName): Promise<TreeNode | '' | undefined> {
  return openPicker(`get${pageType}`, '/pageB/componentPage/treePage/treePage', { pageType })
}

/** Begins with customers (0) or suppliers (1). */
export function pickPartner(pageType: 0 | 1 = 0): Promise<PartnerRow | '' | undefined> {
  return openPicker('getDw', '/pageB/dw/dw', { pageType, isIndex: false })
}

export function pickPerson(): Promise<PersonRow | undefined> {
  return openPicker('getPeople', '/pageB/componentPage/queryList/queryList', { pageType: 'people' })
}
