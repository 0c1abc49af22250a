import type { UserProfile } from '@/kw/api/session'
import type { GoodsFilter, GoodsOrder } from '@/kw/components/goodsFilter'
import type { DocumentLine, ServerRow } from '../documentLine'
import { readGoods } from '../serverLines'
import type { ScannedGoods } from './scannedCode'

/** What somebody has scanned, and the quantity that he has typed before it was found. */
export interface Scan extends ScannedGoods {
  /** Tells it from a further scan of the same code. */
  number: number
  typed?: string
  /** The same once it has been taken: he may go on. */
  begun?: string
  /** Several items have the code. */
  isAmbiguous?: boolean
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
