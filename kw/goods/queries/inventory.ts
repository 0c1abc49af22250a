import { appstockquery, type GoodsStockRow } from '@/kw/api/shelfApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { emptyGoodsFilter, type Goods, type GoodsFilter } from '@/kw/goods-lines'
import type { LocationRow, TreeNode, WarehouseRow } from '@/kw/pickers'

export interface InventoryFilter {
  text: string
  isInStock: boolean
  warehouse?: WarehouseRow
  /** One of the warehouse. */
  location?: LocationRow
  goodsType?: TreeNode
  fields: GoodsFilter
}

export const wholeInventory: Readonly<InventoryFilter> = { text: '', isInStock: false, fields: emptyGoodsFilter }

/** What the figure of a row tells, and how it is split up. */
export type Scope = 'everywhere' | 'warehouse' | 'location'

export function scopeOf({ warehouse, location }: InventoryFilter): Scope {
  return location ? 'location' : warehouse ? 'warehouse' : 'everywhere'
}

export async function loadInventory({ page, pageSize, filter }: PageRequest<InventoryFilter>): Promise<Page<GoodsStockRow>> {
  const { data } = await appstockquery({
    comlexserch: filter.text,
    ckid: filter.warehouse?.id ?? 0,
    kwid: filter.location?.id ?? '',
    ishavestock: filter.isInStock,
    hplbindex: filter.goodsType?.index ?? '',
    pageindex: page,
    pagesize: pageSize,
    isapp: true,
    ...filter.fields,
    ...page === 1 ? { isShowSelfCk: false } : {},
  })
  return data.resData
}

/** For the card that all lists of goods share. */
export function goodsOf(row: GoodsStockRow): Goods {
  const fields = [[row.hpres1Name, row.hpres1], [row.hpres2Name, row.hpres2], [row.hpres3Name, row.hpres3]]
  return {
    hpid: row.hpid,
    hpmc: row.hpmc ?? '',
    imageUrl: row.compressurl?.replaceAll('\\', '/'),
    shownFields: fields.flatMap(([caption, value]) => caption && value ? [value] : []),
  }
}

export function limitsOf({ hpsx, hpxx }: GoodsStockRow): { label: string, value: number }[] {
  return [...hpsx ? [{ label: '库存上限', value: hpsx }] : [], ...hpxx ? [{ label: '库存下限', value: hpxx }] : []]
}
