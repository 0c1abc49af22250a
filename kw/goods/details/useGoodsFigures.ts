import { ref, shallowReactive } from 'vue'
import {
  type BatchStockRow, type GoodsCostFigures, type GoodsMovements, type GoodsRecord, type GoodsStockSummary, type OrderedStock,
  queryapphpbatchinfoasync, type WarehouseStockRow,
} from '@/kw/api/goodsApi'
import type { CustomFieldRow, PagedResult, StoredPicture } from '@/kw/api/types'
import { refreshCompanySettings, settingRows } from '@/kw/company/company'
import { useAttempt } from '@/kw/components/useAttempt'
import { onShow } from '@/platform/navigation'
import type { OpenedGoods } from '../stock/openStock'
import { stockView } from '../stock/stockFigures'
import { askAboutGoods } from './goodsQuestions'

/** How long the parts of the screen wait for each other, so that they need not move one by one. */
const PATIENCE = 700

/** All that is known of an item. Each part arrives by itself; one that fails later on stays as it was. */
export function useGoodsFigures(goods: OpenedGoods | undefined) {
  const hpIsStop = Boolean(goods?.hpIsStop)
  const known = shallowReactive({
    view: stockView(),
    captions: [] as CustomFieldRow[],
    record: undefined as GoodsRecord | undefined,
    /** It has been stopped, or was never there. */
    isGone: hpIsStop,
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

  /** An answer to an earlier visit may come after the item has been changed. */
  let visit = 0
  const { hasFailed, refusal, attempt: load } = useAttempt(async () => {
    if (!goods) return
    const asked = visit += 1
    async function take<T>(request: Promise<{ data: { resData: T } }>, show: (answer: T) => unknown): Promise<void> {
      const { data } = await request
      if (asked === visit) await show(data.resData)
    }
    const { movements, costs, ...answers } = askAboutGoods(goods)
    await Promise.all([
      hearSettings(),
      take(answers.captions, ({ rows }) => { known.captions = rows }),
      take(answers.pictures, ({ rows }) => { known.pictures = rows.map(({ imageURL }) => imageURL.replaceAll('\\', '/')) }),
      take(answers.record, ({ rows: [record] }) => {
        known.record = record
        known.isGone = !record || hpIsStop
        return record?.isStartBatch && take(queryapphpbatchinfoasync({
          hpid: goods.id, pageindex: 1, pagesize: 6, ckid: 0, batchno: '', isOnlyShowStock: true, sortfiled: '', sortrule: '',
        }), ({ rows }) => { known.batches = rows })
      }),
      take(answers.warehouses, (answer) => { known.warehouses = answer }),
      take(answers.summary, (answer) => { known.summary = answer }),
      take(answers.warnings, ({ waringinfos, iswhowcbzj }) => {
        known.warnings = waringinfos ?? []
        known.hasCosts = Boolean(iswhowcbzj)
      }),
      take(answers.attachments, ({ rows }) => { known.attachments = rows }),
      movements && take(movements, (answer) => { known.movements = answer }),
      costs && take(costs, (answer) => { known.costs = answer }),
    ])
  })

  /** A host app may open just this screen, long after the settings were heard last. Without an answer, those hold. */
  async function hearSettings(): Promise<void> {
    const areKnown = settingRows().length > 0
    await refreshCompanySettings().catch((error: unknown) => {
      if (!areKnown) throw error
    })
    known.view = stockView()
  }

  onShow(() => {
    void Promise.race([load(), new Promise((resolve) => { setTimeout(resolve, PATIENCE) })])
      .finally(() => { isReady.value = true })
  })

  return { known, isReady, hasFailed, refusal, load }
}
