import type { LocationRow } from '@/kw/api/locationPickerApi'
import type { Id } from '@/kw/api/types'
import type { WarehouseRow } from '@/kw/api/warehouseListApi'
import { openPicker } from '@/platform/navigation'

/** Who asks; hosts know the screens by these names. */
export type Opener = 'inventoryQuery' | 'location' | 'browse'

/** The empty text stands for "none of them"; nothing when the user went back. */
export function pickWarehouse(pageName: Opener): Promise<WarehouseRow | '' | undefined> {
  return openPicker('getck', '/pages/queryCk/queryCk', { pageName, ...pageName === 'inventoryQuery' ? {} : { isAll: false } })
}

export function pickLocation(pageName: Opener, warehouse: { ckid: Id, ckName: string }): Promise<LocationRow | '' | undefined> {
  return openPicker('getkw', '/pages/queryKw/queryKw', { pageName, ...warehouse })
}
