/*
 * Drives a line entry as a user would, through typing, stepping, choosing units, locations and
 * batches, and reads the outcome from its line and result. The entry keeps state between calls, so
 * the order of calls is often the very thing under test. Amounts have to follow the quantity
 * without rounding drift, typed figures have to outlive later changes, and starting another line
 * has to cut off answers still under way.
 */
import { describe, expect, test } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import type { DocumentLine } from '../documentLine'
import { useLineEntry } from './useLineEntry'

const rule = { places: { msl: 2, dj: 2, zj: 2 }, hasTax: true, taxInclusive: false }

/**
 * Unless a test says otherwise, a piece costs 1.5, a box holds 12 pieces and no quantity is
 * entered; the worked numbers below rest on that.
 */
function entryOf(fields: Partial<DocumentLine> = {}, { isStockCount = false } = {}) {
  const entry = useLineEntry({ isStockCount })
  entry.start({ hpid: 1, msl: null, dj: 1.5, jldw: '个', jldw2: '箱', bigNum: 12, ...fields }, rule)
  return entry
}

// Choosing the box after typing 2 reads it as 2 boxes: 2 × 12 = 24 pieces, 24 × 1.5 = 36. One step
// adds a whole box, so 36 pieces cost 54, or 61.02 with 13% tax.
test('a quantity in the second unit is kept in base units, whatever is entered afterwards', () => {
  const entry = entryOf()
  entry.enterQuantity('2')
  entry.chooseUnit(true)
  expect(entry.line.value).toMatchObject({ msl: 24, zj: 36 })
  entry.setRate(13)
  entry.stepQuantity(1)
  expect(entry.quantity.value).toBe(3)
  expect(entry.result()).toMatchObject({ msl: 36, msl2: 36, currentDw: '箱', zj: 54, taxzj: 61.02 })
})

// A stored 0.5 lies below the least quantity of 1 but is left alone, as nobody typed it. The typed
// 0.4 is raised to 1, and the amount follows: 1 × 3 = 3.
test('what is less than the least quantity stays until another one is entered', () => {
  const entry = useLineEntry({ least: 1 })
  entry.start({ hpid: 1, msl: 0.5, dj: 3, zj: 1.5 }, rule)
  entry.keepLeast()
  expect(entry.result()).toMatchObject({ msl: 0.5, zj: 1.5 })
  entry.enterQuantity('0.4')
  entry.keepLeast()
  expect(entry.result()).toMatchObject({ msl: 1, zj: 3 })
})

// The substitute names no second unit, so the 2 boxes of 12 show as 24 base units.
test('another item in the place of a line is not counted in the boxes of the first one', () => {
  const entry = entryOf()
  entry.chooseUnit(true)
  entry.enterQuantity('2')
  entry.change({ substitute: { way: 'replace', hpid: 2, jldw: '袋' } })
  expect([entry.hasSecondUnit.value, entry.quantity.value]).toEqual([false, 24])
})

// The shares add up to 20 + 4 = 24, the same as the 2 boxes, so the amount stays 24 × 1.5 = 36
// while the unit goes back to the piece.
test('a line on several locations counts in base units, as they do', () => {
  const entry = entryOf()
  entry.enterQuantity('2')
  entry.chooseUnit(true)
  entry.takeShares([{ name: 'A-01', currNum: 30, msls: 20 }, { name: 'A-02', currNum: 4, msls: 4 }])
  expect([entry.hasSecondUnit.value, entry.quantity.value]).toEqual([false, 24])
  expect(entry.result()).toMatchObject({ msl: 24, currentDw: '个', zj: 36 })
})

describe('a stock count', () => {
  const shelf = { name: 'A-01', currNum: 20 }
  const batch = { batchCode: '20240301', stock: 7 }

  // An array merely runs several calls in one expression, from left to right. The quantity follows
  // the book quantity, 20 at the location and 7 for the batch, until somebody types, steps or
  // counts in boxes; kcsl goes on following even then.
  test.each<[string, (entry: ReturnType<typeof useLineEntry>) => void, Partial<DocumentLine>]>([
    ['is filled in from the location', (entry) => entry.takeLocation(shelf), { msl: 20, kcsl: 20 }],
    ['is not filled in from a batch alone', (entry) => entry.takeBatch(batch), { msl: null, kcsl: 7 }],
    ['follows from the location to the batch', (entry) => [entry.takeLocation(shelf), entry.takeBatch(batch)], { msl: 7, kcsl: 7 }],
    ['is that of the batch, whichever location it lies at', (entry) => [entry.takeBatch(batch), entry.takeLocation(shelf)], { msl: 7, kcsl: 7 }],
    ['stays once it was typed', (entry) => [entry.enterQuantity('9'), entry.takeLocation(shelf), entry.takeBatch(batch)], { msl: 9, kcsl: 7 }],
    ['is not taken for boxes', (entry) => [entry.takeLocation(shelf), entry.chooseUnit(true)], { msl: null }],
    ['is left to whoever counts in boxes', (entry) => [entry.chooseUnit(true), entry.takeLocation(shelf)], { msl: null, kcsl: 20, currentDw: '箱' }],
    ['stays when its own unit is chosen again', (entry) => [entry.takeLocation(shelf), entry.chooseUnit(false)], { msl: 20 }],
    ['stays once it was stepped', (entry) => [entry.takeLocation(shelf), entry.stepQuantity(-1), entry.takeBatch(batch)], { msl: 19, kcsl: 7 }],
  ])('%s', (_name, act, expected) => {
    // The 99 given as stock has to survive as bckkc, since kcsl is overwritten with the book
    // quantity of the chosen place or batch.
    const entry = entryOf({ kcsl: 99 }, { isStockCount: true })
    act(entry)
    expect(entry.line.value).toMatchObject({ ...expected, bckkc: 99 })
  })
})

test('the first rate of a line moves its taxed prices', () => {
  const entry = entryOf({ msl: 2, dj: 100, zj: 200 })
  entry.setRate(13)
  expect(entry.line.value).toMatchObject({ dj: 100, zj: 200, taxdj: 113, taxzj: 226 })
})

// The price gives way to the typed total: 100 / 12 shows as 8.33, though 12 × 8.33 would be 99.96.
// Neither an emptied quantity, a rate, the tax switch nor a step disturbs the total; only typing a
// price releases it, and then 12 × 8 = 96.
test('a typed total stays, whatever is typed for the quantity afterwards', () => {
  const entry = entryOf({ dj: 20, taxRate: 0 })
  entry.enterAmount('zj', '100')
  for (const text of ['1', '', '1', '12']) entry.enterQuantity(text)
  expect(entry.line.value).toMatchObject({ msl: 12, dj: 8.33, zj: 100 })
  entry.setRate(13)
  expect(entry.line.value).toMatchObject({ zj: 100, taxzj: 113 })
  entry.setTaxInclusive(true)
  entry.stepQuantity(-1)
  expect(entry.line.value).toMatchObject({ msl: 11, zj: 100 })
  entry.setTaxInclusive(false)
  entry.enterAmount('dj', '8')
  entry.stepQuantity(1)
  expect(entry.line.value).toMatchObject({ msl: 12, zj: 96 })
})

// The exact price is 15 / 1000 = 0.015, shown as 0.02. So 2000 cost 30 and not 40, and passing
// through a quantity of 1 must not leave a rounded price behind.
test('a stored total comes back with its quantity', () => {
  const entry = entryOf({ msl: 1000, dj: 0.02, zj: 15 })
  for (const text of ['1', '2000']) entry.enterQuantity(text)
  expect(entry.line.value).toMatchObject({ dj: 0.02, zj: 30 })
  entry.enterQuantity('1000')
  expect(entry.line.value).toMatchObject({ msl: 1000, zj: 15 })
})

test('a further line goes on with the exact price of the first one, whatever the item has cost before', () => {
  const entry = useLineEntry()
  const first = { hpid: 1, msl: 500, dj: 0.33, zj: 166.45, taxRate: 0 }
  const further = { hpid: 1, msl: null, dj: 9, zj: null, taxRate: 13, taxdj: 10.17 }
  entry.start(further, rule, first)
  expect(entry.line.value).toMatchObject({ msl: null, dj: 0.33, zj: null, taxRate: 0 })
  entry.enterQuantity('500')
  expect(entry.result()).toMatchObject({ msl: 500, dj: 0.33, zj: 166.45 })
  entry.start({ ...further, msl: 1000 }, rule, first)
  expect(entry.result()).toMatchObject({ msl: 1000, dj: 0.33, zj: 332.9 })
  // A first line without a price has nothing to pass on, so the further line keeps its own price
  // and rate.
  entry.start(further, rule, { hpid: 1, msl: 2 })
  expect(entry.result()).toMatchObject({ dj: 9, taxRate: 13 })
  // A rate that was never given does not displace the line's 13: 2 × 10 = 20, and 22.6 with tax.
  entry.start(further, rule, { hpid: 1, msl: 2, dj: 0, zj: 0, taxRate: null, taxdj: 0, taxzj: 0 })
  entry.enterAmount('dj', '10')
  entry.enterQuantity('2')
  expect(entry.result()).toMatchObject({ zj: 20, taxRate: 13, taxzj: 22.6 })
})

// Two boxes stay two boxes when a box turns out to hold 10 instead of 12, so 24 pieces become 20
// and cost 30.
test('goods that are corrected while their line is open keep what was typed, in whichever unit', () => {
  const entry = entryOf()
  const corrected = { hpid: 1, hpmc: '钉子', jldw: '个', jldw2: '箱', bigNum: 10 }
  entry.chooseUnit(true)
  entry.enterQuantity('2')
  entry.takeGoods(corrected)
  expect([entry.quantity.value, entry.result()]).toMatchObject([2, { hpmc: '钉子', msl: 20, zj: 30 }])
  // Reopened from stored figures, the line still knows its boxes by msl2: 24 / 12 = 2, then 2 × 10
  // = 20. The 7 typed after that are pieces, which a new box size leaves alone.
  entry.start({ ...entry.result(), bigNum: 12, msl: 24, msl2: 24, zj: 36 }, rule)
  entry.takeGoods(corrected)
  expect(entry.result()).toMatchObject({ msl: 20, zj: 30 })
  entry.enterQuantity('7')
  entry.takeGoods({ ...corrected, bigNum: 6 })
  expect(entry.result()).toMatchObject({ msl: 7, zj: 10.5 })
})

// Stepping down from 0.5 ends at 0 rather than below it. Stepping down from nothing stays null,
// because 0 would be an entry; stepping up from nothing gives 1.
test('an emptied quantity is none, and steps stop at 0', () => {
  const entry = entryOf({ msl: 0.5 })
  entry.stepQuantity(-1)
  expect(entry.line.value.msl).toBe(0)
  entry.enterQuantity('')
  entry.stepQuantity(-1)
  expect(entry.line.value.msl).toBeNull()
  entry.stepQuantity(1)
  expect(entry.line.value.msl).toBe(1)
})

// The promise is resolved already, but the second start comes before its answer is handled, so it
// is rejected instead of reaching goods 2. Answers awaited for the new line still arrive.
test('an answer that comes when the line is closed changes no other line', async () => {
  const entry = entryOf()
  const late = entry.whileOpen(Promise.resolve('A-01'))
  entry.start({ hpid: 2, msl: 1 }, rule)
  await expect(late).rejects.toBeInstanceOf(RequestEnded)
  await expect(entry.whileOpen(Promise.resolve('A-02'))).resolves.toBe('A-02')
})
