/*
 * Connects the stock search with a host app: queries go to the server, while choices and scans go
 * through the host. Goods types and manufacturers come back over the same channel as scanned
 * codes, so one listener sorts them by `type` and settles the promise that waits for them.
 * `useInventoryEnvironment` calls `provide` and must therefore run in the setup of a component.
 */
import { provide } from 'vue'
import { loadForSession, readHostUserInfo } from '@/hosted/hostUserInfo'
import { askForScan, hearChoices } from '@/kw/components/hostChoices'
import { codeReaderKey } from '@/kw/components/useCodeReader'
import { AppMethod, AppMethodValue, leaveHostedScreen } from '@/platform/hostBridge'
import type { InventoryEnvironment } from '@/warehouse/inventory/environment'
import type { GoodsType } from '@/warehouse/inventory/inventory'
import { appstockquery, queryckconf, queryckinstock } from '../operations'
import { pickLocation, pickWarehouse } from '../pickers/pick'

/** How a host app lets people look up the stock. It answers here with goods types and manufacturers, too. */
export function useInventoryEnvironment(): InventoryEnvironment {
  // Both do nothing until a choice has been asked for; each request then puts its own `resolve`
  // here.
  let takeType: (type: GoodsType | '') => void = () => undefined
  let takeManufacturer: (name: string) => void = () => undefined

  // The listener is set up when a component calls this reader, not when the environment is made.
  provide(codeReaderKey, (take) => {
    hearChoices(({ type, name = '', index = '' }) => {
      // The type may come as number or text. With type 2, a name and an index become an object,
      // but an empty name is handed on as the empty text, which means no goods type.
      if (String(type) === '2') takeType(name && { name, index })
      else if (String(type) === '4') takeManufacturer(name)
      else take(name)
    })
    return askForScan(take)
  })

  return {
    load,
    // The order matters: the settings replace `offer.value`, `everywhere` is then set on the new
    // object, and the reload comes last so that it finds both.
    learn: (offer, reload) => loadForSession(async () => {
      const { data: company } = await queryckconf()
      offer.value = { ...offer.value, ...company.resData }
      const { data: warehouses } = await queryckinstock({ isShowSelfCk: false })
      offer.value.everywhere = warehouses.resData.rows[0]?.ckName ?? ''
      reload()
    }),
    view: {
      seesQuantities: true,
      // Read anew at each access. Only the text 'true' counts, so missing user info means no.
      get hasAvailableStock() { return readHostUserInfo()?.availableStock === 'true' },
    },
    chooseWarehouse: () => pickWarehouse('inventoryQuery'),
    chooseLocation: (warehouse) => pickLocation('inventoryQuery', warehouse),
    chooseGoodsType() {
      AppMethod('choseHplb')
      return new Promise((resolve) => { takeType = resolve })
    },
    chooseManufacturer() {
      AppMethod('choseDw')
      return new Promise((resolve) => { takeManufacturer = resolve })
    },
    openGoods: ({ hpid }) => AppMethodValue('hpInfoById', hpid),
    leave: leaveHostedScreen,
  }
}

/** Every field goes along, the empty ones too. */
const load: InventoryEnvironment['load'] = async ({ page, pageSize, filter }) => {
  // Custom fields are spread after the paging and filter values, so one of the same name would win
  // over them, though not over `isShowSelfCk`, which follows.
  const { hpmc, hpbm, ggxh, hptm, sccs, ...custom } = filter.fields
  const { data } = await appstockquery({
    comlexserch: filter.text,
    ckid: filter.warehouse?.id ?? '',
    kwid: filter.location?.id ?? '',
    ishavestock: filter.isInStock,
    hplbindex: filter.goodsType?.index ?? '',
    pageindex: page,
    pagesize: pageSize,
    hpmc, hpbm, ggxh, hptm, sccs, ...custom,
    isShowSelfCk: false,
  })
  return data.resData
}
