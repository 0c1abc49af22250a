import type { WarehouseStockRow } from '@/kw/api/goodsApi'
import type { Id } from '@/kw/api/types'
import { tell } from '@/kw/locale/dialogs'
import { openScreen } from '@/platform/navigation'

/** An item as some list knows it: screens about it take its id from there, and its name until they know more. */
export interface OpenedGoods {
  id: Id
  hpmc?: string
  HPMC?: string
  hpIsStop?: boolean | number
  isStartBatch?: boolean | number
}

export function openLimits(goods: OpenedGoods): void {
  openScreen('/pageB/goods/safetyStock/safetyStock', { goods })
}

/** Where in the warehouse the item lies. */
export function openLocationStock(hpid: Id, { ckid, ishavekw }: WarehouseStockRow): void {
  if (!ishavekw) return void tell('在此仓库无库位库存信息')
  openScreen('/pageB/componentPage/selectKw/selectKw', { ckid, hpid, pageType: 'ck', pageTag: 'goodsDetail' })
}
