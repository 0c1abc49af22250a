import type { GoodsStockRow } from '@/kw/api/shelfApi'
import { emptyGoodsFilter, type GoodsFilter } from '@/kw/components/goodsFilter'
import { shownFields } from '../shownFields'

export interface GoodsType {
  name: string
  /** Its place in their tree. */
  index: string
}

export interface InventoryFilter {
  text: string
  isInStock: boolean
  warehouse?: { id: number | string, ckName: string }
  /** One of the warehouse. */
  location?: { id?: number, name?: string }
  goodsType?: GoodsType
  fields: GoodsFilter
}

export const wholeInventory: Readonly<InventoryFilter> = { text: '', isInStock: false, fields: emptyGoodsFilter }

/** What the figure of a row tells, and how it is split up. */
export type Scope = 'everywhere' | 'warehouse' | 'location'

/** Each row keeps the scope that it was asked for: it stays in sight until those of another one have come. */
export type InventoryRow = GoodsStockRow & { scope: Scope }

export function scopeOf({ warehouse, location }: InventoryFilter): Scope {
  return location ? 'location' : warehouse ? 'warehouse' : 'everywhere'
}

/** For the card that all lists of goods share. */
export function goodsOf(row: GoodsStockRow) {
  return { hpmc: row.hpmc ?? '', imageUrl: row.compressurl ?? '', shownFields: shownFields(row) }
}

export function limitsOf({ hpsx, hpxx }: GoodsStockRow): { label: string, value: number }[] {
  const limits = [{ label: '库存上限', value: hpsx ?? 0 }, { label: '库存下限', value: hpxx ?? 0 }]
  return limits.filter(({ value }) => value)
}
