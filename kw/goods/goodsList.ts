import type { GoodsRecord } from '@/kw/api/goodsApi'
import type { PagedResult } from '@/kw/api/types'
import type { CompanySettings } from '@/kw/company/company'
import { emptyGoodsFilter } from '@/kw/components/goodsFilter'
import { type Goods, readGoods } from '@/kw/goods-lines'
import type { WarehouseRow } from '@/kw/pickers'
import { askForGoods, everyGoods, type GoodsListFilter } from './goodsQuery'

export type GoodsRow = Goods & { id: number }

export async function loadGoods(filter: GoodsListFilter, page: number, pageSize: number): Promise<PagedResult<GoodsRow>> {
  const { resData } = (await askForGoods(filter, page, pageSize)).data
  return { ...resData, rows: resData.rows.map((row) => ({ ...readGoods(row), id: row.id })) }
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
