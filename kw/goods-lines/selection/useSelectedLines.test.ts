// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import { type App, createApp } from 'vue'
import type { Kind } from '@/kw/documents/kinds'
import { announce, onAnnounced, startNavigation } from '@/platform/navigation'
import { screenKey } from '@/platform/navigation/lifeCycle'
import { current } from '@/platform/navigation/screen'
import { clearStored, store } from '@/platform/storage'
import '../answers'
import type { DocumentLine } from '../documentLine'
import { useSelectedLines } from './useSelectedLines'

/**
 * Kept outside the tests so that `afterEach` can unmount it, also after a failed one.
 */
let screen: App

beforeAll(() => startNavigation({
  routes: [{ path: '/', title: '', screen: () => Promise.reject(new Error('Never drawn')) }],
  firstScreen: () => '/pages/index/index',
}))
// A tax rate or setting stored by one test would otherwise change the prices in the next.
beforeEach(() => clearStored())
afterEach(() => screen.unmount())

/** What the opener of the selection holds, and the selection itself. */
function selectionOf(lines: DocumentLine[], kind: Kind = 'rk', hasSeveralLines = false, project = '') {
  // Filled by `setup`, which runs synchronously inside `mount`, so the return below can already
  // spread it.
  let selected!: ReturnType<typeof useSelectedLines>
  const opener = { lines }
  screen = createApp({
    setup() {
      onAnnounced('getHp', (changed) => { opener.lines = changed })
      onAnnounced('hpCar', (changed) => { opener.lines = changed })
      onAnnounced('getSelectGoods', (changed) => { opener.lines = changed })
      selected = useSelectedLines(lines, kind, () => hasSeveralLines, project)
      return () => null
    },
  })
  // Has to come before `mount`, because whatever `setup` injects must be provided by then.
  screen.provide(screenKey, current.screen!)
  screen.mount(document.createElement('div'))
  // Reads the opener's copy, not `lines`, so a change that is not announced shows up as a failure.
  return { ...selected, summary: () => opener.lines.map(({ hpid, msl, zj }) => `${hpid}x${msl}=${zj ?? ''}`).join(' ') }
}

/**
 * `record.dj` is the price that a new line starts from; `kcsl` is where a stock count starts.
 */
const goods: DocumentLine = { hpid: 7, msl: null, kcsl: 4, record: { dj: 10 } }

test('steps change the one line of an item, and the opener hears of it', () => {
  // Item 1 keeps its 25, though 3 times 10 is 30: only the stepped item is calculated anew.
  const { step, summary } = selectionOf([{ hpid: 1, msl: 3, dj: 10, zj: 25 }])
  step(goods, 1)
  step(goods, 1)
  expect(summary()).toBe('1x3=25 7x2=20')
  // From 2 to 1 to 0; outside a stock count a line at 0 leaves the list.
  step(goods, -1)
  step(goods, -1)
  expect(summary()).toBe('1x3=25')
})

// The text `5` arrives as a number, while `-1` and an empty project leave `projectid` unset.
test.each([['5', 5], ['-1', undefined], ['', undefined]])('under project "%s", new lines are for %s', (project, expected) => {
  const { step, lineFor, lines } = selectionOf([], 'cg', false, project)
  expect(lineFor(goods).projectid).toBe(expected)
  step(goods, 1)
  expect(lines.value[0]!.projectid).toBe(expected)
})

test('a typed quantity counts at once, and an emptied field takes nothing away', () => {
  const { enterQuantity, summary } = selectionOf([])
  // Each text replaces the quantity before it. The empty one gives no figure, so 12 times 10
  // stays.
  for (const text of ['1', '12', '']) enterQuantity(goods, text)
  expect(summary()).toBe('7x12=120')
  enterQuantity(goods, '0')
  expect(summary()).toBe('')
})

test('several lines of a stored document stay apart, also where goods have one', () => {
  // `hasSeveralLines` says no here, so the two stored lines alone make the item split: quantities
  // add up to 5, and an entry starts from a new line.
  const { isSplit, quantityOf, lineFor, take, summary } = selectionOf([{ hpid: 7, msl: 2, zj: 20 }, { hpid: 7, msl: 3, zj: 60 }])
  expect([isSplit(goods), quantityOf(goods), lineFor(goods).msl]).toEqual([true, 5, null])
  take({ ...goods, msl: 1, zj: 10 })
  expect(summary()).toBe('7x2=20 7x3=60 7x1=10')
})

test('a line that is confirmed takes the place of the one that was shown', () => {
  // 3 times 33.33 is 99.99, so the 100 shows that `take` keeps a confirmed amount as it is.
  const { lineFor, take, summary } = selectionOf([{ hpid: 7, msl: 3, dj: 33.33, zj: 100 }])
  take(lineFor(goods))
  expect(summary()).toBe('7x3=100')
  take({ ...lineFor(goods), msl: 4, zj: 133.32 })
  expect(summary()).toBe('7x4=133.32')
})

test('an item begins with the tax that was entered last, also in a list that was there before', () => {
  store('queryglobal', JSON.stringify([{ gid: '全局设置', itemID: '税率', itemV: '1' }, { itemID: '单价小数位数', itemV: '2' }]))
  store('taxRate', 13)
  // Taken once, before the rate changes: each call of `lineFor` has to read the stored rate again.
  const { lineFor } = selectionOf([])
  expect(lineFor(goods)).toMatchObject({ taxRate: 13, dj: 10, taxdj: 11.3 })
  store('taxRate', 6)
  expect(lineFor(goods)).toMatchObject({ taxRate: 6, dj: 10, taxdj: 10.6 })
  // Now 10 is the price with tax: 10 / 1.06 is 9.4339, cut to two decimals as 9.43.
  store('isTaxInclusive', true)
  expect(lineFor(goods)).toMatchObject({ taxRate: 6, dj: 9.43, taxdj: 10 })
})

test('a stock count starts from the books', () => {
  const { step, summary, lines } = selectionOf([], 'pd')
  step({ ...goods, record: {} }, 1)
  expect(summary()).toBe('7x4=')
  // Four steps lead from 4 to 0, which is a valid count and keeps its line; only the fifth removes
  // it.
  for (let count = 0; count < 4; count += 1) step(goods, -1)
  expect(summary()).toBe('7x0=')
  step(goods, -1)
  expect(summary()).toBe('')
  step({ hpid: 8, msl: null }, 1)
  expect(lines.value).toMatchObject([{ msl: 0, kcsl: 0 }])
})

test('the lines of one item come back from their own screen', () => {
  const { take, summary } = selectionOf([{ hpid: 1, msl: 1, zj: 1 }], 'rk', true)
  take({ ...goods, msl: 2, zj: 20 })
  take({ ...goods, msl: 3, zj: 25 })
  expect(summary()).toBe('1x1=1 7x2=20 7x3=25')
  // Both lines of item 7 give way to the one sent, and the selection passes the result on as
  // `hpCar`, which the opener hears.
  announce('hpCar1', goods, [{ ...goods, msl: 9, zj: 90 }])
  expect(summary()).toBe('1x1=1 7x9=90')
})

test('goods that are only described are never the same', () => {
  const { take, step, summary } = selectionOf([], 'cgxq')
  // Without an `hpid` each line is appended, with no search for one to replace.
  for (const msl of [2, 3]) take({ hpid: 0, hpmc: '梯子', msl })
  step(goods, 1)
  expect(summary()).toBe('0x2= 0x3= 7x1=')
})
