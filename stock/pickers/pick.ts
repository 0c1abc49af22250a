import type { LocationRow } from '@/kw/api/locationPickerApi'
import type { Id } from '@/kw/api/types'
import type { WarehouseRow } from '@/kw/api/warehouseListApi'
import { openPicker, useQuery } from '@/platform/navigation'

/** Who asks, as the address of the picker names it. */
const openers = ['inventoryQuery', 'location', 'browse'] as const

type Opener = typeof openers[number]

/** Nothing where an address names nobody who would take an answer. */
export function useOpener(): Opener | undefined {
  const name = useQuery().text('pageName')
  return openers.find((opener) => opener === name)
}

/** The empty text stands for "none of them"; nothing when the user went back. */
export function pickWarehouse(pageName: Opener): Promise<WarehouseRow | '' | undefined> {
  return openPicker('getck', '/pages/queryCk/queryCk', { pageName, ...pageName === 'inventoryQuery' ? {} : { isAll: false } })
}

export function pickLocation(pageName: Opener, warehouse: { ckid: Id, ckName: string }): Promise<LocationRow | '' | undefined> {
  return openPicker('getkw', '/pages/queryKw/queryKw', { pageName, ...warehouse })
}
