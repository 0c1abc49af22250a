import { HpSelectItem } from '@/kw/api/goodsApi'
import { emptyGoodsFilter, type GoodsFilter, type GoodsOrder } from '@/kw/components/goodsFilter'
import type { TreeNode, WarehouseRow } from '@/kw/pickers'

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

export function askForGoods(filter: GoodsListFilter, page: number, pageSize: number) {
  const { codeOrder } = filter
  return HpSelectItem({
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
}
