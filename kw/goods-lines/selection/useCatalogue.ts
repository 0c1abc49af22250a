import { computed, markRaw, onBeforeUnmount, reactive, ref } from 'vue'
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
import { showToast } from '@/platform/feedback'
import { useUncovered } from '@/platform/navigation'
import { typingEnded } from '@/platform/scanner/typedCodes'
import { type CatalogueFilter, goodsQuery, heldGoodsQuery, lineFromGoods, scannedQuantity, type Scan } from './catalogue'
import { lineRules } from '../lineRules'
import type { DocumentLine } from '../documentLine'
import { goodsScreens } from '../goodsScreens'
import { cutScannedCode } from './scannedCode'

/** Nobody has to think of what he has scanned without a network. */
const REPEAT_MS = 3000

interface Origin {
  /** 0 without a warehouse. */
  warehouse?: number
  /** Where the kind leaves that open: 1 what the `holder` has, 2 the goods of the warehouse, 3 any goods. */
  source?: ScrapSource
  holder?: string
}

/**
 * The goods that a document can take, each as the line it would start with. Where a quantity can follow a scan, `onFound` hears of each
 * item that a code names alone, also when somebody has scanned the next one by then. It says whether the scan is done with.
 */
export function useCatalogue(
  kind: Kind,
  { warehouse, source, holder = '' }: Origin,
  onFound?: (goods: DocumentLine, scan: Scan) => boolean,
) {
  const { startsInStock, isApplication: isSimple = false } = lineRules[kind]
  const filter: CatalogueFilter = {
    text: '', fields: emptyGoodsFilter, goodsType: '', isInStock: startsInStock, isInWarehouse: false,
  }
  const { canScan, pageSize } = goodsScreens(kind)
  const list = usePagedList(load, { filter, rowKey: source === 1 ? 'movedId' : 'hpid', pageSize })
  /** What stands in the search box. */
  const searchText = ref('')
  /** What was scanned and is no line yet, the latest first. */
  const scans = ref<Scan[]>([])
  /** The last one, which the list is about. */
  const current = computed(() => scans.value.find((scan) => scan === list.filter.scanned))
  /** Those whose goods the document lacks. Who has scanned without a quantity has only looked. */
  const missing = computed({
    get: () => scans.value.filter((scan) => scannedQuantity(scan) || companySettings().barcode.isCut),
    // A page that was dropped has heard of no answer.
    set: (kept) => { scans.value = kept.map((scan) => ({ ...scan, state: 'unanswered' })) },
  })
  let repeated: Promise<void> | undefined
  const isUncovered = useUncovered()
  // The cart shows lines that must not change below it.
  const timer = setInterval(() => { if (isUncovered()) void repeat() }, REPEAT_MS)
  onBeforeUnmount(() => clearInterval(timer))

  async function load({ page, pageSize, filter: asked }: PageRequest<CatalogueFilter>) {
    const { data } = await (source === 1
      ? getlyhpinfo(heldGoodsQuery(asked, page, pageSize, holder))
      : HpSelectItem(goodsQuery(asked, page, pageSize, {
        warehouse, isSimple, canScan, direc: source === 3 ? kinds.rk.goodsCode : kinds[kind].goodsCode, profile: readProfile(),
        isRequisitioner: isRequisitioner(),
      })))
    const { rows, total } = data.resData
    const goods = rows.map((row) => markRaw(lineFromGoods(row, warehouse)))
    if (asked.scanned && page === 1) await take(asked.scanned, goods)
    return { total, rows: goods }
  }

  /** It is taken once, however often the list is brought up to date. */
  async function take(scan: Scan, goods: DocumentLine[]): Promise<void> {
    // The list takes the focus from where the quantity is being typed.
    await typingEnded()
    if (!scans.value.includes(scan)) return
    if (goods.length === 1 && onFound!(goods[0]!, scan)) forget(scan)
    else scan.state = goods.length ? 'undecided' : 'missing'
  }

  function forget(scan: Scan): void {
    scans.value = scans.value.filter((other) => other !== scan)
  }

  async function remove(scan: Scan): Promise<void> {
    forget(scan)
    if (scan !== list.filter.scanned) return
    searchText.value = ''
    await search('')
  }

  /** Of several items with the code that was scanned, somebody wants this one. False where no quantity waits for it. */
  function choose(goods: DocumentLine): boolean {
    const scan = missing.value.find((other) => other === current.value)
    if (scan) void take(scan, [goods])
    return scan !== undefined
  }

  async function search(text: string): Promise<void> {
    const { scanned, text: searched } = list.filter
    if (text === '' ? !scanned && !searched : !text.trim()) return
    await (text === scanned?.code ? list.narrow({}) : leaveScan({ text }))
  }

  function leaveScan(change: Partial<CatalogueFilter>): Promise<void> {
    scans.value = missing.value
    return list.narrow({ ...change, scanned: undefined })
  }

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
    // Each pack that says how much it holds counts for itself.
    const former = quantity ? undefined : scans.value.find((other) => other.code === code)
    await find(former ?? { code, quantity: String(quantity || '') })
  }

  /** Puts it on top, where its quantity can be typed. Other searches would hide the goods that somebody holds in his hand. */
  async function find(scan: Pick<Scan, 'code' | 'quantity' | 'typed'>): Promise<void> {
    const { code } = scan
    const scanned: Scan = reactive({ code, quantity: scannedQuantity(scan), number: Date.now(), state: 'asked' })
    searchText.value = code
    if (onFound) scans.value = [scanned, ...missing.value.filter((other) => other !== scan)]
    await isAnswered(scanned, list.narrow({ scanned, text: '', fields: emptyGoodsFilter }))
  }

  /** Asks again for what got no answer, in the order in which it was scanned; the list stays as it is. */
  function repeat(): Promise<void> {
    repeated ??= repeatAll().finally(() => { repeated = undefined })
    return repeated
  }

  async function repeatAll(): Promise<void> {
    for (const scanned of scans.value.filter(({ state }) => state === 'unanswered').reverse()) {
      const filter = { ...list.filter, scanned, text: '', fields: emptyGoodsFilter }
      const question = scanned === list.filter.scanned ? list.reload() : load({ page: 1, pageSize, filter })
      if (!await isAnswered(scanned, question)) return
    }
  }

  /** Nobody needs to be told where there is no answer: it stands beside the scan. */
  async function isAnswered(scan: Scan, question: Promise<unknown>): Promise<boolean> {
    try {
      await question
      return true
    } catch (error) {
      if (!(error instanceof RequestEnded)) throw error
      scan.state = error.isTold ? 'refused' : 'unanswered'
      return false
    }
  }

  async function filterBy(fields: GoodsFilter): Promise<void> {
    if (list.filter.scanned) searchText.value = ''
    await leaveScan({ fields })
  }

  /** The last scan, where it has found one item: its quantity is what comes next. Where a code may hold it, the line has opened. */
  const shown = computed(() => {
    const isAlone = !list.loading && list.rows.length === 1
    return isAlone && !companySettings().barcode.isCut ? list.filter.scanned : undefined
  })

  return { list, searchText, scans, missing, current, shown, search, scan, find, repeat, remove, choose, filterBy }
}
