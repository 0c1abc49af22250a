import { ref, shallowReactive } from 'vue'
import { gethpimg } from '@/kw/api/docHistoryApi'
import {
  type BatchStockRow, configQuery, getNewImg, gethpstockandamountinfo, type GoodsCostFigures, type GoodsMovements,
  type GoodsRecord, type GoodsStockSummary, hpavgcbjanalyse, hpckinfo, hpDetailsQuery, hpdocinfo,
  hpearlywarningandhpcbzjstatistics, type OrderedStock, queryapphpbatchinfoasync, type WarehouseStockRow,
} from '@/kw/api/goodsApi'
import type { CustomFieldRow, PagedResult, StoredPicture } from '@/kw/api/types'
import { refreshCompanySettings, settingRows } from '@/kw/company/company'
import { useAttempt } from '@/kw/components/useAttempt'
import { onShow } from '@/platform/navigation'
import type { OpenedGoods } from '../stock/openStock'
import { stockView } from '../stock/stockFigures'

const ATTACHMENTS = 7
/** How long the parts of the screen wait for each other, so that they need not move one by one. */
const PATIENCE = 700

/** All that is known of a goods. Each part arrives by itself; one that fails later on stays as it was. */
export function useGoodsFigures({ id: hpid, hpIsStop }: OpenedGoods) {
  const known = shallowReactive({
    view: stockView(),
    captions: [] as CustomFieldRow[],
    record: undefined as GoodsRecord | undefined,
    /** It has been stopped, or was never there. */
    isGone: Boolean(hpIsStop),
    pictures: [] as string[],
    attachments: [] as StoredPicture[],
    warnings: [] as string[],
    hasCosts: false,
    costs: {} as GoodsCostFigures,
    summary: undefined as GoodsStockSummary | undefined,
    warehouses: undefined as PagedResult<WarehouseStockRow> & OrderedStock | undefined,
    batches: [] as BatchStockRow[],
    movements: undefined as GoodsMovements | undefined,
  })
  const isReady = ref(false)

  /** An answer to an earlier visit may come after the goods has been changed. */
  let visit = 0
  const { hasFailed, refusal, attempt: load } = useAttempt(() => {
    const asked = visit += 1
    async function take<T>(request: Promise<{ data: { resData: T } }>, show: (answer: T) => void): Promise<void> {
      const { data } = await request
      if (asked === visit) show(data.resData)
    }
    const page = { hpid, pageindex: 1 }
    return Promise.all([
      // Opened by a host app, it may be the first screen that needs them.
      settingRows().length > 0 || refreshCompanySettings().then(() => { known.view = stockView() }),
      take(configQuery(), ({ rows }) => { known.captions = rows }),
      take(getNewImg({ hpid }), ({ rows }) => { known.pictures = rows.map(({ imageURL }) => imageURL.replaceAll('\\', '/')) }),
      take(hpDetailsQuery({
        pageIndex: 1, pageSize: 99999, data: { hpid, isStop: Boolean(hpIsStop), isapp: true },
      }), ({ rows: [record] }) => {
        known.record = record
        known.isGone = !record || Boolean(hpIsStop)
        if (record?.isStartBatch) void take(queryapphpbatchinfoasync({
          ...page, pagesize: 6, ckid: 0, batchno: '', isOnlyShowStock: true, sortfiled: '', sortrule: '',
        }), ({ rows }) => { known.batches = rows })
      }),
      take(hpckinfo({ ...page, pagesize: 99999 }), (answer) => { known.warehouses = answer }),
      take(gethpstockandamountinfo({ hpid }), (answer) => { known.summary = answer }),
      take(hpearlywarningandhpcbzjstatistics({ hpid }), ({ waringinfos, iswhowcbzj }) => {
        known.warnings = waringinfos ?? []
        known.hasCosts = Boolean(iswhowcbzj)
      }),
      take(gethpimg({ hpid, type: ATTACHMENTS }), ({ rows }) => { known.attachments = rows }),
      ...known.view.isSimpleAccount ? [] : [
        take(hpdocinfo({ ...page, pagesize: 5 }), (answer) => { known.movements = answer }),
        take(hpavgcbjanalyse({ hpid }), (answer) => { known.costs = answer }),
      ],
    ])
  })

  onShow(() => {
    void Promise.race([load(), new Promise((resolve) => { setTimeout(resolve, PATIENCE) })])
      .finally(() => { isReady.value = true })
  })

  return { known, isReady, hasFailed, refusal, load }
}
