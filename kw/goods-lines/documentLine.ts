import type { Id } from '@/kw/api/types'
import type { LocationStockRow } from '@/kw/pickers'

/** What lists and lines know of an item, whichever operation told it. */
export interface Goods {
  /** 0 for goods that somebody has only described. */
  hpid: number
  /** A piece that a person holds, which tells it from others of the same goods. */
  movedId?: number
  hpmc?: string
  hpbm?: string
  ggxh?: string
  /** Manufacturer. */
  sccs?: string
  /** Bar code. */
  txm?: string
  /** Name of its category. */
  hplb?: string
  jldw?: string
  jldw2?: string
  /** Base units in one second unit. */
  bigNum?: number | string | null
  /** The stock; on a stock count the book quantity; of a piece that a person holds, what he has of it. */
  kcsl?: number | null
  /** Stock that is not yet promised to another document. */
  canUseKcsl?: number | null
  /** Upper and lower limit of the stock. */
  hpsx?: number | string | null
  hpxx?: number | string | null
  /** Reference prices of stock-in and stock-out. */
  rkckj?: number | string | null
  ckckj?: number | string | null
  /** What may leave in a year, and what is left of it. */
  cklimitmsl?: number | string | null
  remaincklimit?: number | string | null
  isStartBatch?: boolean | number
  isNeedSerialNo?: boolean | number
  imageUrl?: string
  /** A small version of it. */
  thumbnailUrl?: string
  /** Up to three fields that the company shows in lists, such as "颜色:蓝色". */
  shownFields?: string[]
  /** Fields that the company has added to its goods: `res1` to `res6`, `resd1`, `resd2`. */
  goodsCustom?: CustomValues
}

/** One goods line of a document while it is being entered. Screens hand lines over as copies. */
export interface DocumentLine extends Goods {
  /** Always in the base unit. Nothing entered is null, which on a stock count differs from 0, counted nothing. */
  msl: number | null
  dj?: Figure
  zj?: Figure
  taxRate?: Rate
  taxdj?: Figure
  taxzj?: Figure
  /** The unit the quantity was entered in. */
  currentDw?: string
  /** The quantity once more, where it was entered in the second unit. */
  msl2?: number | null
  /** Name of the storage location; of several the first one and "等库位". */
  kws?: string
  kwArr?: LocationStockRow[]
  /** The warehouse that they belong to. */
  locationsIn?: Id
  /** The chosen locations in words, for the cart. */
  kwStr?: string
  /** Stock at the chosen locations. */
  kwkcsl?: number
  /** On a stock count: the book quantity at the location. */
  kwNumber?: number
  /** On a stock count: the book quantity when it was counted, where the server has named another one since. */
  formerStock?: number
  /** On a stock count: the server has told the book quantity of just this place and batch. */
  isReviewed?: boolean
  /** Stock in the document's whole warehouse, and whether the document has one. */
  bckkc?: number | null
  isbckkc?: boolean
  batchcode?: string
  /** Stock of that batch. */
  batchStock?: number
  serialNos?: string[]
  projectid?: number | ''
  projectName?: string
  /** Stock of that project. */
  projectMsl?: number | ''
  /** What it had of these three when its document, which had left the choice to its lines, took one project for all. */
  ownProject?: Pick<DocumentLine, 'projectid' | 'projectName' | 'projectMsl'>
  bz?: string
  /** Fields that the company has added to its lines: `res1` to `res8`, `resf1`, `resf2`. */
  custom?: CustomValues
  /** "0" and the goods id on the first line of an item, "1" and the goods id on a further one. */
  repeatIndex?: string
  /** Id of the stored line that it was read from, and what the books said that its goods cost. */
  hpd_id?: number
  cost?: number
  /** Place of the order line that it carries out, and what is left of that. */
  currentIndex?: number
  dzxsl?: number
  /** What was agreed for that, as long as nobody enters another price: a part of it costs its share. */
  agreed?: Agreed
  /** In a document that is made from a demand: the line there, and how much of that is still open. */
  requiredetailid?: number
  remainmsl?: number
  /** The item that takes the place of the wanted one. */
  substitute?: Substitute
  /** What the server had told when the line was made: orders send it back whole. */
  record?: ServerRow
}

/** What an order's line costs, or what is left of it. */
export type Agreed = Pick<DocumentLine, 'msl' | 'dj' | 'zj' | 'taxdj' | 'taxzj'>

/** Another item than the one that was wanted, or the one that somebody has only described. */
export interface Substitute extends Goods {
  way: 'replace' | 'complete'
  record?: ServerRow
}

/** A price or an amount. 0 is one; null is none. */
export type Figure = number | null

/** A tax rate in percent. 0 is one, too; null where none was ever given. */
export type Rate = number | null

export type CustomValues = Record<string, string | number>

/** A row as the server spells it. */
export type ServerRow = Record<string, unknown>
