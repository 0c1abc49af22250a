import { markRaw, ref, shallowRef } from 'vue'
import { HpSelectItem } from '@/kw/api/goodsApi'
import { readProfile } from '@/kw/api/session'
import { startsFromRequisitions } from '@/kw/application'
import { companySettings } from '@/kw/company/company'
import { scanText } from '@/kw/components/scanText'
import { type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import { kinds } from '@/kw/documents/kinds'
import { type CatalogueFilter, goodsQuery, lineFromGoods } from './catalogue'
import { type DocumentKind, documentKinds } from '../documentKinds'
import type { DocumentLine } from '../documentLine'
import { emptyGoodsFilter, type GoodsFilter } from './goodsFilter'
import { listAmountRule } from '../listAmountRule'
import { cutScannedCode } from './scannedCode'

/**
 * The goods that a document can take, each as the line it would start with. `onFound` hears of a goods that a scanned
 * code names alone, with the quantity that the code holds: such a scan is as good as a tap.
 */
export function useCatalogue(
  kind: DocumentKind,
  warehouse: number,
  onFound: (goods: DocumentLine, quantity: number | null) => void,
) {
  const { startsInStock } = documentKinds[kind]
  const filter = shallowRef<CatalogueFilter>({
    text: '', fields: emptyGoodsFilter, goodsType: '', isInStock: startsInStock, isInWarehouse: false,
  })
  /** What stands in the search box. */
  const searchText = ref('')
  const list = usePagedList(load, { filter: filter.value, rowKey: 'hpid' })

  async function load({ page, pageSize, filter: asked }: PageRequest<CatalogueFilter>) {
    const context = { warehouse, direc: kinds[kind].goodsCode, profile: readProfile(), isPublicHome: startsFromRequisitions() }
    const { data } = await HpSelectItem(goodsQuery(asked, page, pageSize, context))
    const rule = listAmountRule()
    return {
      total: data.resData.total,
      rows: data.resData.rows.map((row) => markRaw(lineFromGoods(row, warehouse, rule))),
    }
  }

  async function show(change: Partial<CatalogueFilter> = {}): Promise<void> {
    const asked = { ...filter.value, ...change }
    filter.value = asked
    await list.reload(asked)
    const [goods] = list.rows
    if (!asked.scanned || !companySettings().barcode.isCut || !goods || list.rows.length > 1) return
    if (asked === filter.value) onFound(goods, asked.scanned.quantity || null)
  }

  async function search(text: string): Promise<void> {
    const { scanned, text: searched } = filter.value
    if (text === '' ? !scanned && !searched : !text.trim()) return
    if (text !== scanned?.code) await show({ text, scanned: undefined })
    else await show()
  }

  async function scan(): Promise<void> {
    const text = await scanText()
    if (!text) return
    const { isCut, goodsStart, goodsEnd, quantityStart, quantityEnd } = companySettings().barcode
    const scanned = isCut
      ? cutScannedCode(text, { goodsStart, goodsEnd, quantityStart, quantityEnd })
      : { code: text, quantity: 0 }
    searchText.value = scanned.code
    await show({ scanned, fields: emptyGoodsFilter })
  }

  async function filterBy(fields: GoodsFilter): Promise<void> {
    if (filter.value.scanned) searchText.value = filter.value.text
    await show({ fields, scanned: undefined })
  }

  return { list, filter, searchText, show, search, scan, filterBy }
}
