import type { LocationStockRow } from '@/kw/pickers'

/**
 * One goods line of a document while it is being entered. It keeps every field of the goods query row it was made
 * from, so that each document screen finds there what its request needs. Screens hand lines over as copies.
 */
export interface DocumentLine {
  hpid: number
  /** Always in the base unit. Nothing entered is null, which on a stock count differs from 0, counted nothing. */
  msl: number | null
  dj?: Figure
  zj?: Figure
  taxRate?: Rate
  taxdj?: Figure
  taxzj?: Figure
  /** The unit the quantity was entered in. */
  currentDw?: string
  /** Name of the storage location; of several the first one and "等库位". */
  kws?: string
  kwArr?: LocationStockRow[]
  /** The chosen locations in words, for the cart. */
  kwStr?: string
  /** Stock at the chosen locations. */
  kwkcsl?: number
  /** On a stock count: the book quantity at the location. */
  kwNumber?: number
  /** The stock; on a stock count the book quantity. */
  kcsl?: number | null
  bckkc?: number | null
  isbckkc?: boolean
  batchcode?: string
  /** Stock of that batch. */
  batchStock?: number
  serialNos?: string[]
  isNeedSerialNo?: boolean | number
  isStartBatch?: boolean | number
  projectid?: number | ''
  projectName?: string
  projectMsl?: number | ''
  bz?: string
  /** "0" and the goods id on the first line of a goods, "1" and the goods id on a further one. */
  repeatIndex?: string
  JLDW?: string
  JLDW2?: string
  /** Base units in one second unit. */
  BigNum?: number | string
  imageUrlComp?: string
  [field: string]: unknown
}

/** A price or an amount; empty when the line has none. */
export type Figure = number | '' | null

/** In percent. What somebody typed stays a text: "0" is a rate, the number 0 stands for none. */
export type Rate = number | string | null

/** A row of the goods query, or a line made from one. */
export type GoodsFields = Record<string, unknown> & Pick<DocumentLine, 'imageUrlComp' | 'isStartBatch'>

/**
 * A goods field of the line. Lines of the goods query spell them in upper case, those of stored documents in lower.
 */
export function goodsField(line: GoodsFields, name: string): string | number | undefined {
  const value = [line[name], line[name.toLowerCase()]].find((candidate) => candidate != null && candidate !== '')
  return value as string | number | undefined
}

/** The tax rate; lines of stored documents spell it in lower case. */
export function rateOf(line: DocumentLine): Rate | undefined {
  return line.taxRate ?? line.taxrate as Rate | undefined
}

export function goodsName(line: GoodsFields): string {
  return String(goodsField(line, 'HPMC') ?? '')
}

export function baseUnit(line: GoodsFields): string {
  return String(goodsField(line, 'JLDW') ?? '')
}

/** Up to three fields of the goods that the company shows in lists, such as "颜色:蓝色". */
export function shownFields(goods: GoodsFields): string[] {
  return [1, 2, 3].flatMap((place) => {
    const [caption, value] = [goods[`hpres${place}Name`], goods[`hpres${place}`]]
    return caption && value ? [`${caption}:${value}`] : []
  })
}
