import { computed, ref } from 'vue'
import { addupdatehpaddamountconfasync, gethpaddamountconfasync } from '@/kw/api/goodsApi'
import { lookAfterFailure } from '@/kw/api/requestEnded'
import { queryckrightcontrol } from '@/kw/api/warehouseListApi'
import { hasRight, isRequisitioner } from '@/kw/company/rights'
import { useAttempt } from '@/kw/components/useAttempt'

/** Whether somebody may enter the first stock of a new item, and where it can lie. */
export function useFirstStock(takeWarehouse: (name: string) => void) {
  const setting = ref({ itemV: '1' })
  const needsWarehouse = ref(false)
  const isKnown = ref(false)
  /** Stock comes in without a document, so it takes the rights to enter and to audit one. */
  const mayEnter = hasRight('addStockIns') && hasRight('auditStockIns')

  const { hasFailed, refusal, attempt: load } = useAttempt(async () => {
    const [warehouses] = await Promise.all([queryckrightcontrol({
      ckname: '', pageindex: 1, pagesize: 1000, isPublic: isRequisitioner(), isshowstop: false,
    }), loadSetting()])
    const { rows, isAllCkright } = warehouses.data.resData
    needsWarehouse.value = !isAllCkright
    if (!isAllCkright && rows.length === 1) takeWarehouse(rows[0]!.ckName)
    isKnown.value = true
  })

  async function loadSetting(): Promise<void> {
    setting.value = (await gethpaddamountconfasync()).data.resData
  }

  /** Counts for the whole company; shown here before the server has answered. */
  async function allow(itemV: string): Promise<void> {
    const before = setting.value
    setting.value = { ...before, itemV }
    try {
      await lookAfterFailure(addupdatehpaddamountconfasync(setting.value), loadSetting)
    } catch (error) {
      setting.value = before
      throw error
    }
  }

  return {
    load, hasFailed, refusal, isKnown, needsWarehouse, mayEnter, allow,
    setting: computed(() => setting.value.itemV),
    isOffered: computed(() => mayEnter && setting.value.itemV === '1'),
  }
}

export type FirstStock = ReturnType<typeof useFirstStock>
