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

/** An item as the list has it by now: its master record knows neither its stock in one warehouse nor which fields lists show. */
export async function listedGoods(id: number, { hpmc, hpbm }: GoodsRecord, warehouse?: WarehouseRow): Promise<GoodsRow | undefined> {
  const fields = { ...emptyGoodsFilter, hpmc, hpbm: hpbm ?? '' }
  const { rows } = await loadGoods({ ...everyGoods, fields, warehouse }, 1, 99999)
  return rows.find((row) => row.id === id)
}

/**
 * The part of a scanned text that names the goods. The company counts positions from 1, both ends included; an end
 * that it left open stands for the beginning of the text. Without positions the whole text is the code.
 */
export function scannedGoodsCode(text: string, { isCut, goodsStart, goodsEnd }: CompanySettings['barcode']): string {
  return isCut && (goodsStart || goodsEnd) ? text.substring(Number(goodsStart) - 1, Number(goodsEnd)) : text
}
