import type * as locationBrowseApi from '@/kw/api/locationBrowseApi'
import type { GoodsOnLocation } from '@/kw/api/locationBrowseApi'
import type { Asked, Id, WarehouseName } from '@/kw/api/types'

/** What differs between the front ends that show the storage locations of a warehouse. */
export interface LocationEnvironment {
  api: {
    [Name in 'appbindck' | 'appkwinfoprofile' | 'appkwdetail' | 'addKW' | 'updateKW' | 'getKWInfo' | 'deleteKW']:
    Asked<typeof locationBrowseApi[Name]>
  }
  /** For what must be loaded before anything else; a host app may bring another session later. */
  begin: (load: () => void) => void
  chooseWarehouse: (from: 'overview' | 'management') => Promise<WarehouseName | '' | undefined>
  chooseLocation: (warehouse: WarehouseName) => Promise<{ name?: string } | '' | undefined>
  openLocation: (location: { kwid: Id, ckName: string }) => void
  /** Missing where the goods on a location lead nowhere. */
  openGoods?: (goods: GoodsOnLocation) => void
  /** Missing where the overview does not lead to the management of the locations. */
  openManagement?: (warehouse: WarehouseName) => void
  /** Closes a screen that may be the only one. */
  leave: () => void
  confirm: (question: string) => Promise<boolean>
  /** The sheet with the location closes when this ends. */
  tellSuccess: (text: string) => Promise<void>
  texts: {
    changed: string
    deletion: string
    /** Nothing is said where the list tells it. */
    deleted?: string
  }
  overview: {
    pageSize: number
    /** Another warehouse shows all its locations, whatever name was looked for. */
    forgetsName: boolean
    /** A search that finds nothing does not offer to set up a location. */
    offersOnlyWhenBare: boolean
  }
}
