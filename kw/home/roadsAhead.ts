import { kinds } from '@/kw/documents/kinds'
import { preloadScreen, type ScreenAddress } from '@/platform/navigation'
import { readStored, store } from '@/platform/storage'
import type { HomeEntry } from './homeEntries'

const STORAGE_KEY = 'lastEntries'
const MOST_KEPT = 6

/** What forms open over themselves, and what follows on their save. */
const roadsOfForms: ScreenAddress[] = [
  '/pageC/complete/complete', '/pageB/componentPage/queryCK/queryCK', '/pageB/goods/SelectGoods/SelectGoods',
  '/pageB/goods/SelectGoods/goodCar/goodCar', '/pageB/componentPage/queryKW/queryKW', '/pageB/componentPage/selectKw/selectKw',
  '/pageB/dw/dw', '/pageB/componentPage/queryList/queryList', '/pageB/componentPage/treePage/treePage', '/pageD/selectBatch/selectBatch',
  '/pageB/addSerialNum/addSerialNum', '/pageB/project/project', '/pageD/goodsBatch/goodsBatch', '/pageB/addWatermark/addWatermark',
  '/pageC/sendGoodComplete/sendGoodComplete', '/pageA/order/executeGoods/executeGoods', '/pageB/goods/filter/filter',
  '/pageD/repurchase/transferPurchaseSelectGoods/transferPurchaseSelectGoods', '/pageD/repurchase/chooseReplace/chooseReplace',
  '/pageD/repurchase/transferPurchaseSelectedItem/transferPurchaseSelectedItem', '/pageB/goods/add-goods/add-goods',
  '/pageB/dw/addCompany/addCompany',
]

/**
 * Comes behind a form that shows. By the time somebody needs it, the server may have a newer client, and these files no more: what he
 * enters would be lost, and what he has saved look as if it was not.
 */
export async function fetchRoadsOfForms(): Promise<void> {
  for (const address of roadsOfForms) await preloadScreen(address)
  await import('@/kw/components/DateColumns.vue').catch(() => undefined)
}

/** Where the user went from the home screen, the latest first. */
function lastEntries(): HomeEntry['url'][] {
  return readStored<HomeEntry['url'][]>(STORAGE_KEY) ?? []
}

export function rememberRoad(url: HomeEntry['url']): void {
  store(STORAGE_KEY, [url, ...lastEntries().filter((other) => other !== url)].slice(0, MOST_KEPT))
}

/** Screens that the user may open soon, the likeliest first: his last entries, what documents lead to, then all that he is offered. */
export function roadsAhead(offered: readonly HomeEntry['url'][], tabs: readonly ScreenAddress[]): ScreenAddress[] {
  const roadOfDocument: ScreenAddress[] = [
    '/pageC/addCkRk/addCkRk', '/pageB/componentPage/queryCK/queryCK', '/pageB/goods/SelectGoods/SelectGoods', kinds.rk.list, kinds.rk.detail,
  ]
  const last = lastEntries().filter((url) => offered.includes(url))
  const addresses = [...last, ...roadOfDocument, ...tabs, ...offered, kinds.cg.detail, kinds.db.detail, kinds.pd.detail, ...roadsOfForms]
  return [...new Set(addresses)].filter((url) => url !== 'scancode')
}
