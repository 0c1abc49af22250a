/** What a demand becomes: a purchase order or a transfer. */
export type ConversionKind = 'cg' | 'db'

interface LineRules {
  /** Lines have prices, amounts and tax. */
  isPriced: boolean
  /** Goods that somebody has only described can be added to the company's. A transfer moves what is there already. */
  mayAddGoods: boolean
}

export const conversionKinds: Record<ConversionKind, LineRules> = {
  cg: { isPriced: true, mayAddGoods: true },
  db: { isPriced: false, mayAddGoods: false },
}

export function conversionKindOf(pageType: string): ConversionKind {
  return pageType === 'db' ? 'db' : 'cg'
}
