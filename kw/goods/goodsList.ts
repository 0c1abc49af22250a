import { type GoodsRecord, HpSelectItem } from '@/kw/api/goodsApi'
import type { PagedResult } from '@/kw/api/types'
import type { CompanySettings } from '@/kw/company/company'
import { emptyGoodsFilter, type GoodsFilter, type GoodsOrder } from '@/kw/components/goodsFilter'
import { type Goods, readGoods } from '@/kw/goods-lines'
import type { TreeNode, WarehouseRow } from '@/kw/pickers'

export type GoodsRow = Goods & { id: number }

/** By the server's numbers. */
export const GoodsStatus = { changedToday: 1, tooLittle: 2, tooMuch: 3 } as const

export interface GoodsListFilter extends GoodsOrder {
  text: string
  /** Takes the place of a typed text and of the drawer's fields, and they that of it. */
  scanned: string
  fields: GoodsFilter
  warehouse?: WarehouseRow
  goodsType?: TreeNode
  status?: typeof GoodsStatus[keyof typeof GoodsStatus]
}

export const everyGoods: Readonly<GoodsListFilter> = { text: '', scanned: '', fields: emptyGoodsFilter, isInStock: false }

const BROWSING = 9

export async function loadGoods(filter: GoodsListFilter, page: number, pageSize: number): Promise<PagedResult<GoodsRow>> {
  const { codeOrder } = filter
  const { data } = await HpSelectItem({
    hpcompplex: filter.text,
    page,
    pagesize: pageSize,
    querytype: 1,
    orderfiled: codeOrder ? 1 : 0,
    ismatch: false,
    // What is not chosen is not sent at all.
    ckid: filter.warehouse?.id || undefined,
    lbIndex: filter.goodsType?.index || undefined,
    hpselecttype: filter.status,
    dirction: codeOrder && (codeOrder === 'ascending' ? 1 : 2),
    ckkc: filter.isInStock ? 1 : undefined,
    ...filter.fields,
    hptm: filter.scanned || filter.fields.hptm,
    direc: BROWSING,
  })
  const rows = data.resData?.rows ?? []
  return { rows: rows.map((row) => ({ ...readGoods(row), id: row.id })), total: data.resData?.total ?? rows.length }
}

/** A goods as the list of one warehouse has it: its master record knows only the whole stock. */
export async function goodsIn(warehouse: WarehouseRow, id: number, hpmc: string): Promise<GoodsRow | undefined> {
  const { rows } = await loadGoods({ ...everyGoods, fields: { ...emptyGoodsFilter, hpmc }, warehouse }, 1, 99999)
  return rows.find((row) => row.id === id)
}

/** What has changed of a goods in the list. */
export function refreshedGoods(record: GoodsRecord): Partial<GoodsRow> {
  return {
    imageUrl: (record.compressImageURL ?? '').replaceAll('\\', '/'),
    hpmc: record.hpmc,
    canUseKcsl: record.canUseCount,
    rkckj: record.rkckj,
    ckckj: record.ckckj,
    hpsx: record.kcsx,
    hpxx: record.kcxx,
    kcsl: record.bckkc,
    bigNum: record.bigNum,
    jldw: record.jldw,
    jldw2: record.jldW2,
  }
}

/**
 * The part of a scanned text that names the goods. The company counts positions from 1, both ends included; an end
 * that it left open stands for the beginning of the text.
 */
export function scannedGoodsCode(text: string, { isCut, goodsStart, goodsEnd }: CompanySettings['barcode']): string {
  return isCut ? text.substring(Number(goodsStart) - 1, Number(goodsEnd)) : text
}
