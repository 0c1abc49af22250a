import type { UserProfile } from '@/kw/api/session'
import type { GoodsFilter, GoodsOrder } from '@/kw/components/goodsFilter'
import type { DocumentLine, ServerRow } from '../documentLine'
import { readGoods } from '../serverLines'

/**
 * What somebody has scanned, until it is a line or he deletes it. Where nobody has said how many, the next scan ends it, too.
 *
 * | state        | what has come of it                                         | what leads on                             |
 * |--------------|-------------------------------------------------------------|-------------------------------------------|
 * | `asked`      | nothing yet                                                 | the answer                                |
 * | `unanswered` | no answer, or the phone has dropped the page                | it is asked again by itself               |
 * | `refused`    | the server has said why                                     | a tap, or the same code scanned again     |
 * | `missing`    | no item has the code, as the list is filtered               | the same, or another filter               |
 * | `undecided`  | several have it, or its sheet waits behind a later scan     | a tap on one of them, or on the scan      |
 */
export interface Scan {
  code: string
  /** Tells it from a further scan of the same code. */
  number: number
  /** What the code holds, or was typed for it when it was scanned before. */
  quantity: string
  /** What has been typed since. */
  typed?: string
  state: 'asked' | 'unanswered' | 'refused' | 'missing' | 'undecided'
}

/** How many there are of what was scanned; empty where nobody has said so yet. */
export function scannedQuantity({ typed, quantity }: Pick<Scan, 'quantity' | 'typed'>): string {
  return typed ?? quantity
}

/** What the goods list of a document shows. */
export interface CatalogueFilter extends GoodsOrder {
  text: string
  /** Stands in for the typed text until another one is searched for. */
  scanned?: Scan
  fields: GoodsFilter
  /** Index of the goods type, with everything below it. */
  goodsType: string
  isInWarehouse: boolean
}

interface CatalogueContext {
  /** 0 without a warehouse. */
  warehouse: number | undefined
  /** Code of the document kind. */
  direc: number
  /** Leaves out what only the filter drawer sets. */
  isSimple: boolean
  canScan: boolean
  profile: UserProfile
  isRequisitioner: boolean
}

export function goodsQuery(filter: CatalogueFilter, page: number, pageSize: number, context: CatalogueContext): object {
  return {
    ...context.isSimple ? {} : { isOnlyShowSelectCkHp: filter.isInWarehouse, ...filter.fields },
    ckid: context.warehouse,
    ckkc: filter.isInStock ? 1 : '',
    lbIndex: filter.goodsType,
    orderfiled: filter.codeOrder ? 1 : 0,
    dirction: filter.codeOrder && (filter.codeOrder === 'descending' ? 2 : 1),
    querytype: 1,
    direc: context.direc,
    hpcompplex: filter.scanned ? '' : filter.text,
    ...context.canScan && { hptm: filter.scanned?.code ?? filter.fields.hptm },
    page,
    pagesize: pageSize,
    ckidrights: context.profile.ckidrights ?? '',
    isPublic: context.isRequisitioner,
  }
}

/** What somebody holds, narrowed in the same way. */
export function heldGoodsQuery({ text, scanned, goodsType }: CatalogueFilter, page: number, pageSize: number, holder: string): object {
  return {
    lyHpInfo: scanned ? '' : text, hptm: scanned?.code ?? '', lyMan: holder, category: goodsType, pageindex: page, pagesize: pageSize, isApp: true,
  }
}

/** An item as the list shows it, and as a line of it begins. Its price is settled only then: the last tax rate counts. */
export function lineFromGoods(row: ServerRow, warehouse: number | undefined): DocumentLine {
  return { kcsl: 0, ...readGoods(row), msl: null, bz: '', isbckkc: Boolean(warehouse), record: row }
}
