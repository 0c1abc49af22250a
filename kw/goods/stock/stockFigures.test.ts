/*
 * Pins down which stock figures appear, in which order and with which mask. Each case varies one
 * base view of a company and user, runs the same summary through the figure functions, and
 * compares the rows flattened to text, so an omitted row fails a case just as a wrong value does.
 */
import { describe, expect, it } from 'vitest'
import { convertedFirst, furtherFigures, type StockFigure, type StockView, totalFigures, warehouseFigures } from './stockFigures'

const view: StockView = {
  isSimpleAccount: false, seesQuantities: true, seesAmounts: true, hasAssets: false, isQuantityOnly: false,
  hasAvailableStock: true, hasBatches: true, places: 2,
}
const simple: StockView = { ...view, isSimpleAccount: true, seesQuantities: false, seesAmounts: false }
/**
 * The zeros matter: `sumnosendmsl` 0 gives no row in any case, while `lowerLimit` 0 gives one only
 * when zero limits are asked for.
 */
const summary = {
  jldw: '瓶', jldw2: '箱', bignum: 12, sumMsl: 30, kcsl: 24, usageKcsl: 6, kcje: 60, canUseKcsl: 20,
  upperLimit: 100, lowerLimit: 0, scrapKcsl: 2, scrapKcje: 4, sumcgmsl: 5, sumnosendmsl: 0,
}
/**
 * An empty label leaves its separating space, hence ' ****' where the worth is hidden.
 */
const texts = (figures: StockFigure[]) => figures.map(({ label, value, unit = '' }) => `${label} ${value}${unit}`)

describe('the whole stock', () => {
  it.each<[string, StockView, string[]]>([
    ['of a company that sells', view, ['库存合计 30瓶', '金额合计 60']],
    ['by quantity only', { ...view, isQuantityOnly: true }, ['库存合计 30瓶']],
    ['for a simple account', simple, ['库存合计 ****瓶', '金额合计 ****']],
    ['with fixed assets', { ...view, hasAssets: true, isQuantityOnly: true }, ['总数 30瓶', '在库库存 24瓶', '在用数 6瓶', '库存金额 60']],
    ['with fixed assets, whose worth is hidden', { ...view, hasAssets: true, seesAmounts: false },
      ['总数 30瓶', '在库库存 24瓶', '在用数 6瓶', ' ****']],
  ])('%s', (_, seen, expected) => {
    expect(texts(totalFigures(summary, seen))).toEqual(expected)
  })

  it('shows each quantity in the second unit, to the places that the company keeps', () => {
    const assets = { ...view, hasAssets: true }
    expect(texts(totalFigures(summary, assets, new Set(['sumMsl'])))).toEqual(['总数 2.50箱', '在库库存 24瓶', '在用数 6瓶', '库存金额 60'])
    // 5 ÷ 12 = 0.4166…, and `boxPlaces(0)` still gives 2 places, so 0.42.
    expect(texts(totalFigures({ ...summary, sumMsl: 5 }, { ...view, places: 0 }, new Set(['sumMsl'])))[0]).toBe('库存合计 0.42箱')
    // With `bignum` 0 `canConvert` refuses before any division, and the figure stays in the first
    // unit.
    expect(texts(totalFigures({ ...summary, bignum: 0 }, view, new Set(['sumMsl'])))[0]).toBe('库存合计 30瓶')
    expect(texts(totalFigures(summary, simple, new Set(['sumMsl'])))[0]).toBe('库存合计 ****瓶')
    expect(texts(totalFigures(summary, view, convertedFirst({ isShowSumMsl2: true })))[0]).toBe('库存合计 2.50箱')
  })
})

// The flag between view and expectation is `hasZeroLimits`. Orders are masked by
// `isSimpleAccount`, limits by `seesQuantities`, which the fourth case separates.
it.each<[string, StockView, boolean, string[]]>([
  ['in the details', view, true, ['可用库存 20', '采购中 5', '库存上限 100', '库存下限 0']],
  ['in the distribution', view, false, ['可用库存 20', '采购中 5', '库存上限 100']],
  ['for a simple account', simple, false, ['可用库存 ****', '采购中 ****', '库存上限 ****']],
  ['for one that may see stock', { ...simple, seesQuantities: true }, false, ['可用库存 20', '采购中 ****', '库存上限 100']],
  ['with fixed assets', { ...view, hasAssets: true }, false, ['可用库存 20', '采购中 5', '库存上限 100', '报废数 2', '报废库金额 4']],
])('further figures %s', (_, seen, hasZeroLimits, expected) => {
  expect(texts(furtherFigures(summary, seen, hasZeroLimits))).toEqual(expected)
})

it('tells the available stock of a warehouse also when there is none', () => {
  // `canUseKcsl` 0 is still listed, `ckcgkc` 0 is not, and the null upper limit stays out even
  // where zero limits are shown.
  const row = { ckid: 1, ckname: '主仓', kcsl: 3, canUseKcsl: 0, ckcgkc: 0, ckydkc: 4, ckkcsx: null, ckkcxx: 0 }
  expect(texts(warehouseFigures(row, view, true))).toEqual(['可用库存 0', '未发货 4', '库存下限 0'])
  expect(texts(warehouseFigures(row, { ...view, hasAvailableStock: false }, false))).toEqual(['未发货 4'])
})
