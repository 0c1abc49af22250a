import { preloadScreen, type ScreenAddress } from '@/platform/navigation'

/** What forms open over themselves, and what follows on their save. */
export const roadsOfForms: ScreenAddress[] = [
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
