/*
 * Sends the requests that shelf work begins with: the two about warehouses together, where one
 * failure fails both, and the goods page by page.
 */
import { appbindck, appkwoprateinit, queryckconf, type ShelfGoods } from '@/kw/api/shelfApi'
import type { Id, PagedResult } from '@/kw/api/types'
import type { PageRequest } from '@/kw/components/usePagedList'
import type { ShelfWork } from './shelfWork'

/** Who may not work with locations is refused by the first. */
export const askForWarehouses = () => Promise.all([queryckconf(), appbindck()])

export async function loadShelfGoods(
  work: ShelfWork, { page, pageSize, filter }: PageRequest<{ text: string, ckid: Id }>,
): Promise<PagedResult<ShelfGoods>> {
  // `listCode` tells the server which kind of work the goods are listed for.
  const { data } = await appkwoprateinit({
    comlexserch: filter.text, ckid: filter.ckid, ishavestock: false, kwOprateType: work.listCode,
    pageindex: page, pagesize: pageSize,
  })
  return data.resData
}
