import { computed, markRaw, ref } from 'vue'
import { HpSelectItem } from '@/kw/api/goodsApi'
import { getlyhpinfo, type ScrapSource } from '@/kw/api/scrapApi'
import { readProfile } from '@/kw/api/session'
import type { PagedResult } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import { isRequisitioner } from '@/kw/company/rights'
import { emptyGoodsFilter, type GoodsFilter } from '@/kw/components/goodsFilter'
import { type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import { type Kind, kinds } from '@/kw/documents/kinds'
import { t } from '@/kw/locale'
import { showToast } from '@/platform/feedback'
import { type CatalogueFilter, goodsQuery, heldGoodsQuery, lineFromGoods } from './catalogue'
import { lineRules } from '../lineRules'
import type { DocumentLine, ServerRow } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { cutScannedCode } from './scannedCode'

interface Origin {
  /** 0 without a warehouse. */
  warehouse?: number
  /** Where the kind leaves that open: 1 what the `holder` has, 2 the goods of the warehouse, 3 any goods. */
  source?: ScrapSource
  holder?: string
}

/**
 * The goods that a document can take, each as the line it would start with. `onFound` hears of an item that a scanned
 * code names alone, with the quantity that the code holds: such a scan is as good as a tap.
 */
export function useCatalogue(
  kind: Kind,
  { warehouse, source, holder = '' }: Origin,
  onFound: (goods: DocumentLine, quantity: number | null) => void,
) {
  const { startsInStock, isApplication: isSimple = false } = lineRules[kind]
  const filter: CatalogueFilter = {
    text: '', fields: emptyGoodsFilter, goodsType: '', isInStock: startsInStock, isInWarehouse: false,
  }
  const { canScan, pageSize } = goodsScreens(kind)
  const list = usePagedList(source === 1 ? loadHeld : load, { filter, rowKey: source === 1 ? 'movedId' : 'hpid', pageSize })
  /** What stands in the search box. */
  const searchText = ref('')
  const scans = ref(0)

  async function load({ page, pageSize, filter: asked }: PageRequest<CatalogueFilter>) {
    const context = {
      warehouse, isSimple, canScan, direc: source === 3 ? kinds.rk.goodsCode : kinds[kind].goodsCode, profile: readProfile(),
      isRequisitioner: isRequisitioner(),
    }
    return asLines((await HpSelectItem(goodsQuery(asked, page, pageSize, context))).data.resData)
  }

  async function loadHeld({ page, pageSize, filter: asked }: PageRequest<CatalogueFilter>) {
    return asLines((await getlyhpinfo(heldGoodsQuery(asked, page, pageSize, holder))).data.resData)
  }

  function asLines({ rows, total }: PagedResult<ServerRow>) {
    return { total, rows: rows.map((row) => markRaw(lineFromGoods(row, warehouse))) }
  }

  async function show(change?: Partial<CatalogueFilter>): Promise<void> {
    const shown = change ? list.narrow(change) : list.reload()
    const asked = list.filter
    await shown
    const [goods] = list.rows
    if (!asked.scanned || !companySettings().barcode.isCut || !goods || list.rows.length > 1) return
    if (asked === list.filter) onFound(goods, asked.scanned.quantity || null)
  }

  async function search(text: string): Promise<void> {
    const { scanned, text: searched } = list.filter
    if (text === '' ? !scanned && !searched : !text.trim()) return
    if (text !== scanned?.code) await show({ text, scanned: undefined })
    else await show()
  }

  /** Other searches would hide the goods that somebody holds in his hand. */
  async function scan(text: string): Promise<void> {
    const { isCut, goodsStart, goodsEnd, quantityStart, quantityEnd } = companySettings().barcode
    const scanned = isCut
      ? cutScannedCode(text, { goodsStart, goodsEnd, quantityStart, quantityEnd })
      : { code: text, quantity: 0 }
    if (!scanned.code) {
      void showToast(t('未识别到内容'))
      searchText.value = list.filter.scanned?.code ?? list.filter.text
      return
    }
    searchText.value = scanned.code
    scans.value += 1
    await show({ scanned, text: '', fields: emptyGoodsFilter })
  }

  async function filterBy(fields: GoodsFilter): Promise<void> {
    if (list.filter.scanned) searchText.value = ''
    await show({ fields, scanned: undefined })
  }

  /**
   * The number of the last scan, where it has found one item: its quantity is what comes next. A code that may hold the
   * quantity has opened the line instead.
   */
  const found = computed(() => {
    const isFound = list.filter.scanned && !list.loading && list.rows.length === 1
    return isFound && !companySettings().barcode.isCut ? scans.value : undefined
  })

  return { list, searchText, found, show, search, scan, filterBy }
}
