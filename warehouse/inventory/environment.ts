import type { Ref } from 'vue'
import type { GoodsStockRow } from '@/kw/api/shelfApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import type { GoodsType, InventoryFilter } from './inventory'

/** What the company and the user's rights let the query offer. */
export interface Offer {
  /** Storage locations are in use. */
  isstartkw: boolean
  /** The user may use every warehouse, so that a sum is that of the company. */
  isallckright: boolean
  /** What all warehouses together are called. */
  everywhere: string
}

/** What differs between the front ends that let people look up the stock. */
export interface InventoryEnvironment {
  load: (request: PageRequest<InventoryFilter>) => Promise<Page<GoodsStockRow>>
  /** Completes the offer, and asks for the list again where it may have come too early. */
  learn: (offer: Ref<Offer>, reload: () => void) => void
  view: { seesQuantities: boolean, hasAvailableStock: boolean }
  /** Each gives an empty text for none, and nothing when the user has chosen nothing. */
  chooseWarehouse: () => Promise<InventoryFilter['warehouse'] | '' | undefined>
  chooseLocation: (warehouse: { ckid: number | string, ckName: string }) => Promise<InventoryFilter['location'] | '' | undefined>
  chooseGoodsType: () => Promise<GoodsType | '' | undefined>
  chooseManufacturer: () => Promise<string | undefined>
  openGoods: (goods: GoodsStockRow) => void
  /** Closes a screen that may be the only one. */
  leave: () => void
}
