import { isKind, type Kind } from '@/kw/documents/kinds'

/** What differs between the kinds of document when goods are chosen and lines are entered. */
interface LineRules {
  /** The goods list starts with goods in stock only. */
  startsInStock: boolean
  /** Which stock limit and which reference price matter. */
  limit: 'upper' | 'lower' | undefined
  referencePrice: 'in' | 'out' | undefined
  /** Lines have prices and amounts. */
  priced: boolean
  /** Code of the kind when the server is asked who may see and change prices. */
  djtype: number | undefined
  location: 'required' | 'optional' | undefined
  /** Lines name the batch of goods that are managed by batches. */
  batches: boolean
  /** New batches can be made while the line is entered. */
  newBatches: boolean
  /** Which way its goods go. Only these documents know serial numbers, and quantities that lie on several locations. */
  way: 'in' | 'out' | undefined
  /** Lines show the stock that their project holds. */
  projectStock: boolean
  /**
   * Somebody applies for something: lines say how much of what, at most at what price. They know no tax and no batches, and
   * leave the document only when somebody deletes them.
   */
  isApplication?: true
  /** The company's switch for goods that somebody types because it has never had them. */
  typedGoodsSwitch?: string
}

/** Scrapped and lost goods: their amounts follow from what is known, and nobody enters them. */
const writtenOff: LineRules = {
  startsInStock: true, limit: undefined, referencePrice: undefined,
  priced: false, djtype: undefined, location: undefined,
  batches: false, newBatches: false, way: undefined, projectStock: false,
  isApplication: true,
}

export const lineRules: Record<Kind, LineRules> = {
  rk: {
    startsInStock: false, limit: 'upper', referencePrice: 'in',
    priced: true, djtype: 1, location: 'optional',
    batches: true, newBatches: true, way: 'in', projectStock: true,
  },
  ck: {
    startsInStock: true, limit: 'lower', referencePrice: 'out',
    priced: true, djtype: 2, location: 'required',
    batches: true, newBatches: false, way: 'out', projectStock: true,
  },
  pd: {
    startsInStock: false, limit: undefined, referencePrice: undefined,
    priced: false, djtype: undefined, location: 'required',
    batches: true, newBatches: false, way: undefined, projectStock: false,
  },
  db: {
    startsInStock: false, limit: undefined, referencePrice: undefined,
    priced: false, djtype: undefined, location: undefined,
    batches: true, newBatches: false, way: undefined, projectStock: false,
  },
  cg: {
    startsInStock: false, limit: 'upper', referencePrice: 'in',
    priced: true, djtype: 3, location: undefined,
    batches: false, newBatches: false, way: undefined, projectStock: true,
  },
  xs: {
    startsInStock: true, limit: 'lower', referencePrice: 'out',
    priced: true, djtype: 4, location: undefined,
    batches: false, newBatches: false, way: undefined, projectStock: true,
  },
  ly: {
    startsInStock: true, limit: 'lower', referencePrice: undefined,
    priced: false, djtype: undefined, location: undefined,
    batches: false, newBatches: false, way: undefined, projectStock: true,
  },
  cgxq: {
    startsInStock: false, limit: undefined, referencePrice: undefined,
    priced: true, djtype: undefined, location: undefined,
    batches: false, newBatches: false, way: undefined, projectStock: false,
    isApplication: true, typedGoodsSwitch: '采购需求允许手动录入新货品',
  },
  df: writtenOff,
  ds: writtenOff,
}

/** The kind that an address names; stock-in where it names none. */
export function documentKindOf(text: string): Kind {
  return isKind(text) ? text : 'rk'
}
