import type { PersonRow, TreeNode } from '@/kw/api/generalApi'
import type { PartnerRow } from '@/kw/api/goodsApi'
import type { LocationRow } from '@/kw/api/locationPickerApi'
import type { Id } from '@/kw/api/types'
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
  /** The side of a transfer; by its type, one of them may be a warehouse that the user has no rights in. */
  id?: 'dc' | 'dr'
  TransmType?: 0 | 1
}

interface LocationQuestion {
  ckid: Id
  ckName: string
}

/** Shows what each location holds of one item. */
export interface ShelfQuestion {
  ckid: Id
  hpid: Id
  /** `sj`: where goods are put; `xj`: from where they are taken. */
  pageName: 'sj' | 'xj'
}

interface LabelledQuestion extends ShelfQuestion {
  kwName?: string
  /** The name comes from a label, and is no part of one. */
  isscan?: boolean
}

/** Each opens the screen on which people choose. The empty text stands for "none"; nothing when the user went back. */
export function pickWarehouse(question: WarehouseQuestion = {}): Promise<WarehouseRow | '' | undefined> {
  return openPicker('getck', '/pageB/componentPage/queryCK/queryCK', { ...question })
}

export function pickLocation(question: LocationQuestion | LabelledQuestion): Promise<LocationRow | '' | undefined> {
  const isPuttingAway = 'pageName' in question && question.pageName === 'sj'
  return openPicker(isPuttingAway ? 'getkwsj' : 'getkw', '/pageB/componentPage/queryKW/queryKW', { ...question })
}

export function pickTreeNode(pageType: TreeName): Promise<TreeNode | '' | undefined> {
  return openPicker(`get${pageType}`, '/pageB/componentPage/treePage/treePage', { pageType })
}

/** A type of goods that somebody can be put in charge of. */
export function pickTypeForUser(): Promise<TreeNode | '' | undefined> {
  return openPicker('gethplx', '/pageB/componentPage/treePage/treePage', { pageType: 'hplx', isUser: true })
}

/** Begins with customers (0) or suppliers (1). */
export function pickPartner(pageType: 0 | 1 = 0): Promise<PartnerRow | '' | undefined> {
  return openPicker('getDw', '/pageB/dw/dw', { pageType, isIndex: false })
}

/** Its name; the empty text stands for "none", too. */
export async function pickManufacturer(): Promise<string | undefined> {
  const partner = await pickPartner(1)
  return partner && partner.dwName
}

export function pickPerson(): Promise<PersonRow | undefined> {
  return openPicker('getPeople', '/pageB/componentPage/queryList/queryList', { pageType: 'people' })
}
