import type { Id } from '@/kw/api/types'
import { openScreen } from '@/platform/navigation'

/** Opens a goods with what the list already knows of it. */
export function openGoodsDetails(goods: { id: Id }): void {
  openScreen('/pageB/goods/goods-details/goods-details', { pageName: 'goodsIndex', goods })
}
