import type { UserProfile } from '@/kw/api/session'
import { type CompanySettings, companySettings } from '@/kw/company/company'
import { hasRight, seesStock } from '@/kw/company/rights'
import type { Kind } from '@/kw/documents/kinds'
import { lineRules } from './lineRules'
import type { DocumentLine, Goods } from './documentLine'

export interface LabelledFigure {
  /** Looked up in the dictionary where it is shown. */
  label: string
  value: string | number
}

const REFERENCE_PRICES = {
  in: { field: 'rkckj', right: 'seeReferencePriceIn' },
  out: { field: 'ckckj', right: 'seeReferencePriceOut' },
} as const

const LIMITS = {
  upper: { field: 'hpsx', label: '库存上限' },
  lower: { field: 'hpxx', label: '库存下限' },
} as const

/** Whether the user may know the price at which goods usually come in or go out, and the company has prices at all. */
export function seesReferencePrice(direction: 'in' | 'out', profile?: UserProfile): boolean {
  return !companySettings().isQuantityOnly && hasRight(REFERENCE_PRICES[direction].right, profile)
}

/** What people compare a price with; nothing where the user may not see it. `missing` stands for an unknown price. */
export function referencePrice(
  line: DocumentLine,
  kind: Kind,
  profile: UserProfile,
  missing?: number,
): LabelledFigure[] {
  const direction = lineRules[kind].referencePrice
  if (!direction || !seesReferencePrice(direction, profile)) return []
  const price = line[REFERENCE_PRICES[direction].field] || missing
  return price === undefined ? [] : [{ label: '参考价', value: price }]
}

/** The limit that a document of this kind may break. */
export function stockLimit(line: DocumentLine, kind: Kind): LabelledFigure[] {
  const { limit } = lineRules[kind]
  const value = limit && line[LIMITS[limit].field]
  return value ? [{ label: LIMITS[limit].label, value }] : []
}

/** What the company has budgeted for the goods; nothing left of it is worth knowing, too. */
export function budget(goods: Goods): LabelledFigure[] {
  const { cklimitmsl: limit, remaincklimit: rest } = goods
  if (!limit && !rest) return []
  return [
    ...limit == null ? [] : [{ label: '预算量', value: limit }],
    ...rest == null ? [] : [{ label: '剩余量', value: rest }],
  ]
}

/** What the user weighs while he enters an order; nothing of it matters to an application. */
export function weighedFigures(
  line: DocumentLine, kind: Kind, profile: UserProfile, missingPrice?: number,
): LabelledFigure[] {
  if (lineRules[kind].isApplication) return []
  return [...referencePrice(line, kind, profile, missingPrice), ...stockLimit(line, kind), ...budget(line)]
}

/** What tells an item from others of the same name. */
export function goodsMarks({ hpbm, ggxh, hplb }: Goods): LabelledFigure[] {
  return [{ label: '编码', value: hpbm }, { label: '规格', value: ggxh }, { label: '类型', value: hplb }]
    .flatMap(({ label, value }) => value ? [{ label, value }] : [])
}

/** The stock for those who may see it. Nobody may have told it yet. */
export function stockFigure(stock: number | null | undefined, isSeen = true): number | string {
  if (!isSeen) return '***'
  return stock == null ? '-' : Number(stock)
}

export function availableStock({ canUseKcsl }: Goods): number {
  return canUseKcsl || 0
}

/** In lists the available stock is shown only where it says something that the stock does not. */
export function availableBesideStock(
  line: Goods & Pick<DocumentLine, 'bckkc'>,
  kind: Kind,
  company: Pick<CompanySettings, 'hasAvailableStock'>,
  profile: UserProfile,
): number | undefined {
  if (kind === 'pd' || line.movedId || !company.hasAvailableStock || !seesStock(profile)) return undefined
  const available = availableStock(line)
  return available === Number(line.kcsl || line.bckkc || 0) ? undefined : available
}
