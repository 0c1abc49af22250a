import type { GoodsRow } from '@/kw/api/goodsApi'
import { openPicker } from '@/platform/navigation'
import type { Wanted } from './goodsEntry'

declare module '@/platform/navigation' {
  interface Answers {
    /** An item that has been added for the line of a demand. */
    completeHp: [goods: GoodsRow]
  }
}

/** For goods that somebody has only described: lets the user add them, and answers with the new record. */
export function completeGoods(goods: Wanted): Promise<GoodsRow | undefined> {
  return openPicker('completeHp', '/pageB/goods/add-goods/add-goods', { goods, pageName: 'transPurchase' }, { isForm: true })
}
