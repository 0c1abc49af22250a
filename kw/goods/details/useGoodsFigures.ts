import { ref, shallowReactive } from 'vue'
import { gethpimg } from '@/kw/api/docHistoryApi'
import {
  type BatchStockRow, configQuery, getNewImg, gethpstockandamountinfo, type GoodsCostFigures, type GoodsMovements,
  type GoodsRecord, type GoodsStockSummary, hpavgcbjanalyse, hpckinfo, hpDetailsQuery, hpdocinfo,
  hpearlywarningandhpcbzjstatistics, type OrderedStock, queryapphpbatchinfoasync, type WarehouseStockRow,
} from '@/kw/api/goodsApi'
import type { CustomFieldRow, PagedResult, StoredPicture } from '@/kw/api/types'
import { refreshCompanySettings } from '@/kw/company/company'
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

  const { hasFailed, refusal, attempt: load } = useAttempt(() => Promise.all([
    refreshCompanySettings().then(() => { known.view = stockView() }),
    configQuery().then(({ data }) => { known.captions = data.resData.rows }),
    getNewImg({ hpid }).then(({ data }) => {
      known.pictures = data.resData.rows.map(({ imageURL }) => imageURL.replaceAll('\\', '/'))
    }),
    loadRecord(),
    hpckinfo({ hpid, pageindex: 1, pagesize: 99999 }).then(({ data }) => { known.warehouses = data.resData }),
    gethpstockandamountinfo({ hpid }).then(({ data }) => { known.summary = data.resData }),
    hpearlywarningandhpcbzjstatistics({ hpid }).then(({ data }) => {
      known.warnings = data.resData.waringinfos ?? []
      known.hasCosts = Boolean(data.resData.iswhowcbzj)
    }),
    gethpimg({ hpid, type: ATTACHMENTS }).then(({ data }) => { known.attachments = data.resData.rows }),
    ...known.view.isSimpleAccount ? [] : [
      hpdocinfo({ hpid, pageindex: 1, pagesize: 5 }).then(({ data }) => { known.movements = data.resData }),
      hpavgcbjanalyse({ hpid }).then(({ data }) => { known.costs = data.resData }),
    ],
  ]))

  async function loadRecord(): Promise<void> {
    const { data } = await hpDetailsQuery({
      pageIndex: 1, pageSize: 99999, data: { hpid, isStop: Boolean(hpIsStop), isapp: true },
    })
    const [record] = data.resData.rows
    known.record = record
    if (!record?.isStartBatch) return
    const { data: batches } = await queryapphpbatchinfoasync({
      hpid, ckid: 0, batchno: '', isOnlyShowStock: true, sortfiled: '', sortrule: '', pageindex: 1, pagesize: 6,
    })
    known.batches = batches.resData.rows
  }

  onShow(() => {
    void Promise.race([load(), new Promise((resolve) => { setTimeout(resolve, PATIENCE) })])
      .finally(() => { isReady.value = true })
  })

  return { known, isReady, hasFailed, refusal, load }
}
