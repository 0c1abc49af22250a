import type { Right } from '@/kw/company/rights'

/** The documents that take goods lines. */
export type DocumentKind = 'rk' | 'ck' | 'pd' | 'db' | 'cg' | 'xs' | 'ly'

/** What differs between them when goods are chosen and lines are entered. */
export interface KindRules {
  /** Code of the kind in goods queries. */
  direc: number
  /** The goods list starts with goods in stock only. */
  startsInStock: boolean
  /** Which stock limit and which reference price matter. */
  limit: 'upper' | 'lower' | undefined
  referencePrice: 'in' | 'out' | undefined
  /** Lines have prices and amounts. */
  priced: boolean
  /** Code of the kind when the server is asked who may see and change prices. */
  djtype: number | undefined
  /** Right to see prices and amounts of stored documents. */
  priceRight: Right | undefined
  location: 'required' | 'optional' | undefined
  /** Lines name the batch of goods that are managed by batches. */
  batches: boolean
  /** New batches can be made while the line is entered. */
  newBatches: boolean
  /** The direction for which the company may ask for serial numbers. */
  serialNumbers: 'in' | 'out' | undefined
  /** Lines show the stock that their project holds. */
  projectStock: boolean
  /** Group of the company's custom fields of a line, and what their keys begin with. */
  customFields: { group: string, prefix: 'Res' | 'movedRes' } | undefined
}

export const documentKinds: Record<DocumentKind, KindRules> = {
  rk: {
    direc: 1, startsInStock: false, limit: 'upper', referencePrice: 'in',
    priced: true, djtype: 1, priceRight: 'seeStockInPrices', location: 'optional',
    batches: true, newBatches: true, serialNumbers: 'in', projectStock: true,
    customFields: { group: '明细自定义字段', prefix: 'Res' },
  },
  ck: {
    direc: 2, startsInStock: true, limit: 'lower', referencePrice: 'out',
    priced: true, djtype: 2, priceRight: 'seeStockOutPrices', location: 'required',
    batches: true, newBatches: false, serialNumbers: 'out', projectStock: true,
    customFields: { group: '明细自定义字段', prefix: 'Res' },
  },
  pd: {
    direc: 3, startsInStock: false, limit: undefined, referencePrice: undefined,
    priced: false, djtype: undefined, priceRight: undefined, location: 'required',
    batches: true, newBatches: false, serialNumbers: undefined, projectStock: false,
    customFields: undefined,
  },
  db: {
    direc: 4, startsInStock: false, limit: undefined, referencePrice: undefined,
    priced: false, djtype: undefined, priceRight: undefined, location: undefined,
    batches: true, newBatches: false, serialNumbers: undefined, projectStock: false,
    customFields: { group: '调拨明细自定义字段', prefix: 'movedRes' },
  },
  cg: {
    direc: 5, startsInStock: false, limit: 'upper', referencePrice: 'in',
    priced: true, djtype: 3, priceRight: undefined, location: undefined,
    batches: false, newBatches: false, serialNumbers: undefined, projectStock: true,
    customFields: { group: '采购订单明细自定义字段', prefix: 'Res' },
  },
  xs: {
    direc: 6, startsInStock: true, limit: 'lower', referencePrice: 'out',
    priced: true, djtype: 4, priceRight: undefined, location: undefined,
    batches: false, newBatches: false, serialNumbers: undefined, projectStock: true,
    customFields: { group: '销售订单明细自定义字段', prefix: 'Res' },
  },
  ly: {
    direc: 8, startsInStock: true, limit: 'lower', referencePrice: undefined,
    priced: false, djtype: undefined, priceRight: undefined, location: undefined,
    batches: false, newBatches: false, serialNumbers: undefined, projectStock: true,
    customFields: { group: '领用申请明细自定义字段', prefix: 'Res' },
  },
}

/** The kind that an address names; stock-in where it names none. */
export function documentKindOf(text: string): DocumentKind {
  return isDocumentKind(text) ? text : 'rk'
}

export function isDocumentKind(text: string): text is DocumentKind {
  return Object.hasOwn(documentKinds, text)
}
