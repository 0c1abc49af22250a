/*
 * Checks how the lines of a demand are chosen, priced, stepped, sent and read back. `proposed` is
 * handed its amount rule, while `stepped` gets it from `listAmountRule`, so the step test depends
 * on what is in the store.
 */
import { beforeEach, expect, test } from 'vitest'
import type { DocumentLine } from '@/kw/goods-lines'
import { store } from '@/platform/storage'
import { choose, conversionBody, mentions, proposed, readConverted, stepped } from './conversionLines'

const screw: DocumentLine = { requiredetailid: 1, hpid: 5, hpmc: '螺丝 3/4"', msl: null, remainmsl: 4, dj: 10 }
/**
 * Same `hpid` as `screw`, another `requiredetailid`: comparing by goods would merge the two.
 */
const again: DocumentLine = { ...screw, requiredetailid: 2 }
const places = { msl: 2, dj: 2, zj: 2 }

beforeEach(() => {
  store('queryglobal', JSON.stringify([
    { gid: '财务信息', itemID: '单价小数位数', itemV: '2' }, { gid: '财务信息', itemID: '小数位数', itemV: '2' },
    { gid: '全局设置', itemID: '税率', itemV: '1' },
  ]))
  // Set before each test because the step test turns it on halfway.
  store('isTaxInclusive', false)
})

test('lines of one item are chosen, changed and left out each for itself', () => {
  let chosen = choose([], { ...screw, msl: 1 })
  chosen = choose(chosen, { ...again, msl: 2 })
  chosen = choose(chosen, { ...screw, msl: 3 })
  expect(chosen.map(({ requiredetailid, msl }) => [requiredetailid, msl])).toEqual([[1, 3], [2, 2]])
  expect(choose(chosen, { ...screw, msl: 0 })).toEqual([chosen[1]])
  expect(mentions(screw, '3/4"')).toBe(true)
  expect(mentions({ ...screw, substitute: { hpid: 6, hpmc: '钉子', way: 'replace' } }, ' 钉 ')).toBe(true)
  expect(mentions(screw, 'hpid')).toBe(false)
})

test('a line begins with what is open and what it costs; one that was entered keeps its amount', () => {
  const rule = { places, taxInclusive: false, hasTax: true, hasAmounts: true, defaultRate: 13 }
  // Nothing entered, so all 4 open pieces count: 4 × 10 = 40, and at the default rate 10 × 1.13 =
  // 11.3 and 40 × 1.13 = 45.2.
  expect(proposed(screw, rule)).toMatchObject({ msl: 4, zj: 40, taxRate: 13, taxdj: 11.3, taxzj: 45.2 })
  expect(proposed({ ...screw, zj: 100, taxdj: 0, taxzj: 0 }, rule)).toMatchObject({ zj: 40, taxdj: 11.3, taxzj: 45.2 })
  // 4 / 1000 is 0.004, which two places round to 0. The amount of 4 therefore has to survive
  // beside a price of 0, and the tax comes from it: 4 × 1.13 = 4.52.
  expect(proposed({ ...screw, remainmsl: 1000, dj: 0, zj: 4 }, { ...rule, taxInclusive: true }))
    .toMatchObject({ msl: 1000, zj: 4, taxzj: 4.52 })
  // More was ordered than wanted: -1 is lifted to 0, and an unknown price stays null.
  expect(proposed({ ...screw, remainmsl: -1, dj: null }, rule)).toMatchObject({ msl: 0, dj: null })
  const entered = { ...screw, msl: 3, dj: 33.33, zj: 100, taxRate: 13, taxdj: 37.66, taxzj: 113 }
  // 3 × 33.33 would be 99.99; the entered 100 must not be recalculated.
  expect(proposed(entered, rule)).toEqual(entered)
})

test('amounts follow a step', () => {
  const line = { ...screw, msl: 0.5, taxRate: 13 }
  expect(stepped(line, 1, { least: 1, isPriced: true })).toMatchObject({ msl: 1.5, zj: 15, taxzj: 16.95, taxdj: 11.3 })
  // 0.5 - 1 is lifted to `least`, and without prices the other fields stay untouched.
  expect(stepped(line, -1, { least: 0, isPriced: false })).toEqual({ ...line, msl: 0 })
  expect(stepped(line, -1, { least: 1, isPriced: false }).msl).toBe(1)
  store('isTaxInclusive', true)
  const taxed = { ...screw, msl: 1, dj: 100, zj: 100, taxRate: 13, taxdj: 113, taxzj: 113 }
  // With tax included the taxed price leads: 2 × 113 = 226, and 226 / 1.13 = 200.
  expect(stepped(taxed, 1, { least: 1, isPriced: true })).toMatchObject({ msl: 2, taxzj: 226, dj: 100, zj: 200 })
})

test('the goods that takes the place of the wanted one is ordered in its name', () => {
  const body = conversionBody({ ...screw, msl: 2, zj: 20, bz: '急', substitute: { hpid: 6, hpmc: '钉子', way: 'replace' } }, 'XQ-1')
  expect(body).toMatchObject({ hpid: 6, hpmc: '钉子', docppratetype: 2, requiredetailId: 1, msl: 2, dj: 10, bz: '急', requireNo: 'XQ-1', taxrate: 0 })
  expect(conversionBody(screw, 'XQ-1')).not.toHaveProperty('docppratetype')
})

test('a stored order tells what was wanted and what was ordered for it', () => {
  const wanted = { requireDetailid: 7, hpid: '', hpmc: '梯子', jldw: '把', msl: 2, remainmsl: 0, note: '旧' }
  const ordered = { requireDetailid: 0, relatedetailid: 7, hpid: 9, hpmc: '折叠梯', isComplete: true, msl: 3, dj: 120, zj: 360, note: '带轮' }
  // The third row points at 8, which no wanted row has, so it yields no line.
  const [line, ...others] = readConverted([wanted, ordered, { ...ordered, relatedetailid: 8 }])
  expect(others).toEqual([])
  expect(line).toMatchObject({
    requiredetailid: 7, hpid: 0, hpmc: '梯子', msl: 3, dj: 120, bz: '带轮', substitute: { hpid: 9, hpmc: '折叠梯', way: 'complete' },
  })
})
