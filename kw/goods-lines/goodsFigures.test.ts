/*
 * Checks which figures a user gets to see beside goods: reference price, stock limit, budget,
 * available stock and the stock line of the entry sheet. One fixed item goes through the functions
 * with different document kinds and two profiles, one with rights and one without. Labelled
 * figures are flattened to a string, so their order counts as much as their values. A company
 * setting is the one input that comes through storage instead of an argument.
 */
import { expect, test } from 'vitest'
import type { UserProfile } from '@/kw/api/session'
import type { Kind } from '@/kw/documents/kinds'
import { removeStored, store } from '@/platform/storage'
import type { DocumentLine } from './documentLine'
import { availableBesideStock, budget, type LabelledFigure, referencePrice, stockLimit } from './goodsFigures'
import { sheetFigures } from './entry/sheetFigures'

/**
 * Stock 8 and available 6 differ on purpose, since equal figures would hide the available one.
 */
const goods: DocumentLine = {
  hpid: 1, msl: null, kcsl: 8, canUseKcsl: 6, jldw: '盒', rkckj: 5, ckckj: 9, hpsx: 100, hpxx: 10, isbckkc: true,
}
const everything = { rights: '1'.repeat(200) } as UserProfile
const nothing = { rights: '', isPublic: true } as UserProfile
const company = { hasAvailableStock: true }

function inWords(figures: LabelledFigure[]): string {
  return figures.map(({ label, value }) => `${label}${value}`).join(' ')
}

// The incoming price is `rkckj`, the outgoing one `ckckj`; `ly` has a lower limit but no price.
test.each([
  ['rk', '参考价5 库存上限100'],
  ['cg', '参考价5 库存上限100'],
  ['ck', '参考价9 库存下限10'],
  ['xs', '参考价9 库存下限10'],
  ['ly', '库存下限10'],
  ['db', ''],
  ['pd', ''],
] as [Kind, string][])('%s shows the price and the limit that matter to it', (kind, expected) => {
  expect(inWords([...referencePrice(goods, kind, everything), ...stockLimit(goods, kind)])).toBe(expected)
  expect(referencePrice(goods, kind, nothing)).toEqual([])
})

test('a company that manages quantities only has no prices to compare with', () => {
  // Settings are read from storage, so this one has to go again before other tests look for
  // prices.
  store('queryglobal', JSON.stringify([{ gid: '财务信息', itemID: '成本算法', itemV: '2' }]))
  expect(referencePrice(goods, 'rk', everything)).toEqual([])
  removeStored('queryglobal')
})

test('the budget, also when nothing is left of it', () => {
  // A rest of 0 is still told, while an undefined one drops out.
  expect(inWords(budget({ ...goods, cklimitmsl: 20, remaincklimit: 0 }))).toBe('预算量20 剩余量0')
  expect(inWords(budget({ ...goods, cklimitmsl: 20, remaincklimit: undefined }))).toBe('预算量20')
  expect(budget({ ...goods, cklimitmsl: null, remaincklimit: null })).toEqual([])
})

test('lists name the available stock where it differs, to those who may see it', () => {
  expect(availableBesideStock(goods, 'ck', company, everything)).toBe(6)
  expect(availableBesideStock({ ...goods, kcsl: 6 }, 'ck', company, everything)).toBeUndefined()
  expect(availableBesideStock(goods, 'pd', company, everything)).toBeUndefined()
  expect(availableBesideStock(goods, 'ck', company, nothing)).toBeUndefined()
})

test.each([
  ['the warehouse holds none', 'ck', { bckkc: 0 }, {}, '本仓库库存0'],
  ['no warehouse', 'cg', { isbckkc: false }, {}, '总库存8 盒'],
  ['a location is chosen', 'ck', {}, { kws: 'A-01', kwkcsl: 3 }, '库位库存3'],
  ['a stock count', 'pd', {}, {}, '本仓库库存8 盒'],
  ['a stock count at a location', 'pd', {}, { kws: 'A-01', kwNumber: 2 }, '库位库存2'],
] as [string, Kind, Partial<DocumentLine>, Partial<DocumentLine>, string][])(
  'the stock in sight: %s', (_name, kind, fields, chosen, expected) => {
    // `fields` change the line as handed in, `chosen` only the line as it is now.
    const handedIn = { ...goods, ...fields }
    const figures = sheetFigures(handedIn, { ...handedIn, ...chosen }, kind, { profile: everything, hasAvailableStock: false })
    // Only the first figure is compared; what follows it does not matter here.
    expect(inWords(figures.slice(0, 1))).toBe(expected)
  },
)
