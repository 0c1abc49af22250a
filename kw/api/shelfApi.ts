import { get, post } from './operation'
import type { Code, Id, PagedResult, Paging, Rows, WarehouseName } from './types'

/** The quantity of an item at one place: a storage location when one warehouse is asked for, otherwise a warehouse. */
export interface ShelfPlace {
  name: string
  msl: number
  kwid?: Id
  ckid?: Id
}

/** Up to three further values that the company shows with its goods; one without a caption is not in use. */
export interface ShownFields {
  hpres1?: string | null
  hpres2?: string | null
  hpres3?: string | null
  hpres1Name?: string | null
  hpres2Name?: string | null
  hpres3Name?: string | null
}

export interface ShelfGoods extends ShownFields {
  hpid: Id
  hpmc?: string | null
  hpbm?: string | null
  ggxh?: string | null
  compressurl?: string | null
  /** What can be put away, taken down or moved. */
  msl: number
  details: ShelfPlace[]
}

export const appkwoprateinit = get<PagedResult<ShelfGoods>, Paging & {
  comlexserch: string
  ckid: Id
  ishavestock: boolean
  /** 0 put away, 1 take down, 2 move: not the codes of `kwopreate`. */
  kwOprateType: 0 | 1 | 2
}>('appkwoprateinit')
export const kwopreate = post<unknown, {
  ckid: Id
  hpid: Id
  isallowzero: boolean
  kwid: Id
  /** Where the goods go when they move. */
  movekwid?: Id
  msl: Code
  nomsl: Code
  notes: string
  /** 1 put away, 2 take down, 3 move. */
  opratetype: 1 | 2 | 3
}>('kwopreate')
/** With several warehouses, led by the entry "所有仓库". */
export const appbindck = get<Rows<WarehouseName>, undefined>('appbindck', {
  form: () => ({ query: { isAll: true } }),
})
export const queryckconf = get<{
  /** Storage locations are in use. */
  isstartkw: boolean
  /** The user may use every warehouse. */
  isallckright: boolean
}>('queryckconf')

/** An item with its stock: in all warehouses, in one, or on one location, as was asked for. */
export interface GoodsStockRow {
  hpid: number
  hpmc?: string | null
  /** Up to three fields that the company shows in lists. */
  hpres1Name?: string | null
  hpres1?: string | null
  hpres2Name?: string | null
  hpres2?: string | null
  hpres3Name?: string | null
  hpres3?: string | null
  /** Upper and lower limit of the stock. */
  hpsx?: number | null
  hpxx?: number | null
  msl?: number | null
  canusekc?: number | null
  /** Address of its picture, as the server's file system spells it. */
  compressurl?: string | null
  /** By warehouse; in one warehouse by location. */
  details?: { name: string, msl?: number | null }[] | null
}

export const appstockquery = get<PagedResult<GoodsStockRow>>('appstockquery')
