import type { Id } from '@/kw/api/types'
import { openScreen, queryOnTop } from '@/platform/navigation'

/** Opens an item with what the list already knows of it; to those who may only ask for goods, it shows no more than that. */
export function openGoodsDetails(goods: { id: Id }): void {
  openScreen('/pageB/goods/goods-details/goods-details', {
    pageName: 'goodsIndex', goods, isLy: queryOnTop()?.flag('isLy') || undefined,
  })
}
