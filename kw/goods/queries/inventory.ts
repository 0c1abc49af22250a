/*
 * Connects the inventory query screen to this client by mapping its page and filter to a stock
 * query and handing over the pickers, goods details and way back as functions. `stockView()` runs
 * once per call of the factory, so a changed right or company setting shows only in a newly made
 * environment.
 */
import { appstockquery, queryckconf } from '@/kw/api/shelfApi'
import { openGoodsDetails } from '@/kw/components/goodsDetails'
import { pickLocation, pickManufacturer, pickTreeNode, pickWarehouse } from '@/kw/components/pick'
import { goBack } from '@/platform/navigation'
import type { InventoryEnvironment } from '@/warehouse/inventory/environment'
import { stockView } from '../stock/stockFigures'

/** How the full client lets people look up the stock. */
export const inventoryEnvironment = (): InventoryEnvironment => ({
  async load({ page, pageSize, filter }) {
    const { data } = await appstockquery({
      comlexserch: filter.text,
      ckid: filter.warehouse?.id ?? 0,
      kwid: filter.location?.id ?? '',
      ishavestock: filter.isInStock,
      hplbindex: filter.goodsType?.index ?? '',
      pageindex: page,
      pagesize: pageSize,
      isapp: true,
      ...filter.fields,
      ...page === 1 ? { isShowSelfCk: false } : {},
    })
    return data.resData
  },
  learn(offer) {
    // Merges into what `offer` holds when the answer arrives, so entries that the server leaves
    // out keep their value.
    void queryckconf().then(({ data }) => { offer.value = { ...offer.value, ...data.resData } })
  },
  view: stockView(),
  chooseWarehouse: () => pickWarehouse({ source: 'InventoryQuery' }),
  chooseLocation: pickLocation,
  chooseGoodsType: () => pickTreeNode('hplx'),
  chooseManufacturer: pickManufacturer,
  openGoods: (goods) => openGoodsDetails({ ...goods, id: goods.hpid }),
  leave: goBack,
})
