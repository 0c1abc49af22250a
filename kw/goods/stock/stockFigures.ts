import type { GoodsStockSummary, OrderedStock, WarehouseStockRow } from '@/kw/api/goodsApi'
import { readProfile } from '@/kw/api/session'
import { companySettings, decimalLimit } from '@/kw/company/company'
import { isRefused, isRequisitioner, seesStock } from '@/kw/company/rights'
import { accDiv, formatDecimal } from '@/platform/decimal'
import { boxPlaces } from '../unitConversions'

/** What the user may see of the stock, and what of it the company keeps. */
export interface StockView {
  isSimpleAccount: boolean
  seesQuantities: boolean
  seesAmounts: boolean
  hasAssets: boolean
  isQuantityOnly: boolean
  hasAvailableStock: boolean
  hasBatches: boolean
  /** Decimal places of quantities. */
  places: number
}

export function stockView(): StockView {
  const profile = readProfile()
  const { isQuantityOnly, hasAvailableStock, hasBatches } = companySettings()
  const isSimpleAccount = isRequisitioner(profile)
  return {
    isSimpleAccount,
    seesQuantities: seesStock(profile),
    seesAmounts: !isSimpleAccount && !isRefused('seeStockAmounts', profile),
    hasAssets: Number(profile.isLchgl) === 1,
    isQuantityOnly,
    hasAvailableStock,
    hasBatches,
    places: decimalLimit().msl,
  }
}

/** Captions are looked up where they are shown. */
export interface StockFigure {
  label: string
  value: string | number
  unit?: string
  /** A quantity that can be told in the second unit, too. */
  quantity?: Convertible
}

/** The quantities of a summary that people want to see in both units. */
export type Convertible = 'sumMsl' | 'kcsl' | 'usageKcsl'

const HIDDEN = '****'
const shown = (value: string | number | null | undefined, isSeen: boolean) => isSeen ? value || 0 : HIDDEN

export function canConvert({ jldw2, bignum }: GoodsStockSummary, { seesQuantities }: StockView): boolean {
  return Boolean(jldw2) && Number(bignum) > 0 && seesQuantities
}

/** What the server wants to be read in the second unit. */
export function convertedFirst({ isShowSumMsl2, isShowKcsl2, isShowUsageKcsl2 }: GoodsStockSummary): Set<Convertible> {
  return new Set([
    ...isShowSumMsl2 ? ['sumMsl'] as const : [], ...isShowKcsl2 ? ['kcsl'] as const : [],
    ...isShowUsageKcsl2 ? ['usageKcsl'] as const : [],
  ])
}

/** How much there is, and what it is worth. `converted` stand in the second unit. */
export function totalFigures(
  summary: GoodsStockSummary, view: StockView, converted: ReadonlySet<Convertible> = new Set(),
): StockFigure[] {
  const quantity = (label: string, field: Convertible): StockFigure => {
    const isConverted = converted.has(field) && canConvert(summary, view)
    const value = isConverted ? formatDecimal(accDiv(summary[field], summary.bignum), boxPlaces(view.places)) : summary[field]
    return { label, value: shown(value, view.seesQuantities), unit: (isConverted ? summary.jldw2 : summary.jldw) ?? '', quantity: field }
  }
  const amount = { value: shown(summary.kcje, view.seesAmounts) }
  if (!view.hasAssets) {
    return [quantity('库存合计', 'sumMsl'), ...view.isQuantityOnly ? [] : [{ label: '金额合计', ...amount }]]
  }
  return [
    quantity('总数', 'sumMsl'), quantity('在库库存', 'kcsl'), quantity('在用数', 'usageKcsl'),
    { label: view.seesAmounts ? '库存金额' : '', ...amount },
  ]
}

/** What else is known of the whole stock. The distribution leaves out limits of 0, the details show them. */
export function furtherFigures(
  summary: GoodsStockSummary & OrderedStock, view: StockView, hasZeroLimits: boolean,
): StockFigure[] {
  const { canUseKcsl, sumcgmsl, sumnosendmsl, upperLimit, lowerLimit, scrapKcsl, scrapKcje } = summary
  const hasScraps = view.hasAssets && Boolean(scrapKcsl)
  return [
    ...view.hasAvailableStock && canUseKcsl ? [{ label: '可用库存', value: shown(canUseKcsl, view.seesQuantities) }] : [],
    ...plannedFigures([sumcgmsl, sumnosendmsl], [upperLimit, lowerLimit], view, hasZeroLimits),
    ...hasScraps ? [{ label: '报废数', value: shown(scrapKcsl, view.seesQuantities) }] : [],
    ...hasScraps && !view.isQuantityOnly ? [{ label: '报废库金额', value: shown(scrapKcje, view.seesAmounts) }] : [],
  ]
}

/** The same of one warehouse. */
export function warehouseFigures(row: WarehouseStockRow, view: StockView, hasZeroLimits: boolean): StockFigure[] {
  return [
    ...view.hasAvailableStock ? [{ label: '可用库存', value: view.seesQuantities ? row.canUseKcsl ?? '' : HIDDEN }] : [],
    ...plannedFigures([row.ckcgkc, row.ckydkc], [row.ckkcsx, row.ckkcxx], view, hasZeroLimits),
  ]
}

type Pair = [first: number | null | undefined, second: number | null | undefined]

function plannedFigures([incoming, outgoing]: Pair, [upper, lower]: Pair, view: StockView, hasZeroLimits: boolean): StockFigure[] {
  const hasLimit = (limit: Pair[0]) => hasZeroLimits ? limit != null : Boolean(limit)
  return [
    ...incoming ? [{ label: '采购中', value: shown(incoming, !view.isSimpleAccount) }] : [],
    ...outgoing ? [{ label: '未发货', value: shown(outgoing, !view.isSimpleAccount) }] : [],
    ...hasLimit(upper) ? [{ label: '库存上限', value: shown(upper, view.seesQuantities) }] : [],
    ...hasLimit(lower) ? [{ label: '库存下限', value: shown(lower, view.seesQuantities) }] : [],
  ]
}

export function amountText(amount: number | null | undefined, { seesAmounts }: StockView): string | number {
  return shown(amount, seesAmounts)
}
