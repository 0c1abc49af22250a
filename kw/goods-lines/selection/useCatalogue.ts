import { computed, markRaw, ref, shallowReactive } from 'vue'
import { HpSelectItem } from '@/kw/api/goodsApi'
import { getlyhpinfo, type ScrapSource } from '@/kw/api/scrapApi'
import { RequestEnded } from '@/kw/api/requestEnded'
import { readProfile } from '@/kw/api/session'
import { companySettings } from '@/kw/company/company'
import { isRequisitioner } from '@/kw/company/rights'
import { emptyGoodsFilter, type GoodsFilter } from '@/kw/components/goodsFilter'
import { type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import { type Kind, kinds } from '@/kw/documents/kinds'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { showToast } from '@/platform/feedback'
import { typingEnded } from '@/platform/scanner/typedCodes'
import { type CatalogueFilter, goodsQuery, heldGoodsQuery, lineFromGoods, type Scan } from './catalogue'
import { lineRules } from '../lineRules'
import type { DocumentLine } from '../documentLine'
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
 * The goods that a document can take, each as the line it would start with. `onFound` hears of each item that a scanned code names
 * alone, also when somebody has scanned the next one by then.
 */
export function useCatalogue(
  kind: Kind,
  { warehouse, source, holder = '' }: Origin,
  onFound: (goods: DocumentLine, scan: Scan) => void,
) {
  const { startsInStock, isApplication: isSimple = false } = lineRules[kind]
  const filter: CatalogueFilter = {
    text: '', fields: emptyGoodsFilter, goodsType: '', isInStock: startsInStock, isInWarehouse: false,
  }
  const { canScan, pageSize } = goodsScreens(kind)
  const list = usePagedList(load, { filter, rowKey: source === 1 ? 'movedId' : 'hpid', pageSize })
  /** What stands in the search box. */
  const searchText = ref('')
  let scans = 0
  /** What has named one item. It is taken once, however often the list is brought up to date. */
  const found = new WeakSet<CatalogueFilter>()

  async function load({ page, pageSize, filter: asked }: PageRequest<CatalogueFilter>) {
    const { data } = await (source === 1
      ? getlyhpinfo(heldGoodsQuery(asked, page, pageSize, holder))
      : HpSelectItem(goodsQuery(asked, page, pageSize, {
        warehouse, isSimple, canScan, direc: source === 3 ? kinds.rk.goodsCode : kinds[kind].goodsCode, profile: readProfile(),
        isRequisitioner: isRequisitioner(),
      })))
    const { rows, total } = data.resData
    const goods = rows.map((row) => markRaw(lineFromGoods(row, warehouse)))
    if (asked.scanned && page === 1 && !found.has(asked)) await take(asked, goods)
    return { total, rows: goods }
  }

  async function take(asked: CatalogueFilter, goods: DocumentLine[]): Promise<void> {
    // The list takes the focus from where the quantity is being typed.
    await typingEnded()
    asked.scanned!.isAmbiguous = goods.length > 1
    if (goods.length !== 1) return
    found.add(asked)
    onFound(goods[0]!, asked.scanned!)
  }

  async function search(text: string): Promise<void> {
    const { scanned, text: searched } = list.filter
    if (text === '' ? !scanned && !searched : !text.trim()) return
    await list.narrow(text === scanned?.code ? {} : { text, scanned: undefined })
  }

  /** Other searches would hide the goods that somebody holds in his hand. */
  async function scan(text: string): Promise<void> {
    const { isCut, goodsStart, goodsEnd, quantityStart, quantityEnd } = companySettings().barcode
    const { code, quantity } = isCut
      ? cutScannedCode(text, { goodsStart, goodsEnd, quantityStart, quantityEnd })
      : { code: text, quantity: 0 }
    if (!code) {
      void showToast(t('未识别到内容'))
      searchText.value = list.filter.scanned?.code ?? list.filter.text
      return
    }
    searchText.value = code
    scans += 1
    const scanned: Scan = shallowReactive({ code, quantity, number: scans })
    const answered = list.narrow({ scanned, text: '', fields: emptyGoodsFilter })
    const asked = list.filter
    const problem = await answered.then(
      () => scanned.isAmbiguous ? '请选择货品' : '无相关内容', () => '请求失败，请检查网络或联系管理员',
    )
    if (found.has(asked)) return
    // The list says so, too, but only of the last scan, and to somebody who looks.
    const isLast = list.filter.scanned === scanned
    if (scanned.typed || isCut && !isLast) await tell(`${code}${t('：')}${t(problem)}`)
    else if (!isLast) return
    throw new RequestEnded()
  }

  async function filterBy(fields: GoodsFilter): Promise<void> {
    if (list.filter.scanned) searchText.value = ''
    await list.narrow({ fields, scanned: undefined })
  }

  /** The last scan, until the server has answered. */
  const awaited = computed(() => list.loading === 'start' ? list.filter.scanned : undefined)

  /** The last scan, where it has found one item: its quantity is what comes next. Where a code may hold it, the line has opened. */
  const shown = computed(() => {
    const isAlone = !list.loading && list.rows.length === 1
    return isAlone && !companySettings().barcode.isCut ? list.filter.scanned : undefined
  })

  return { list, searchText, awaited, shown, search, scan, filterBy }
}
