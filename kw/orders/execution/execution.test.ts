/*
 * Tests how lines of an order become lines of a stock document, from the first proposed quantity
 * to the body that is sent. Most cases build order lines from one sample row, feed them through
 * startOf and take or through step, and compare the result as short texts. They hold the code to
 * two rules above all: parts of a line cost together exactly what was agreed, and lines follow a
 * changed order by id, not by place. The last group builds one execution that its tests share and
 * only read.
 */
import { describe, expect, it } from 'vitest'
import { type DocumentLine, documentTotals, overLocations, useLineEntry, withQuantity } from '@/kw/goods-lines'
import { store } from '@/platform/storage'
import { Query } from '@/platform/navigation/query'
import { atOrderPrices, beyondOrder, changedPrices, executedQuantities, linesFor, replaceFor, startOf, step, take, withOpenOrder } from './executedLines'
import { newExecution, orderLine, takeHeader } from './execution'
import { executionBody } from './executionBody'
import { type ExecutionKind, executionKindOf } from './executionKinds'

// Must stand at the top level: newExecution reads the profile for the handler while the describe
// block below is being collected, before any hook would run.
store('profile', { name: '王仓管' })

const rule = { places: { msl: 2, dj: 2, zj: 2 }, taxInclusive: false, hasTax: true }
/**
 * The amounts fit each other, 5 × 2 = 10 and 5 × 2.26 = 11.3, so cases that change one of them
 * have to change the others with it.
 */
const row = { id: 71, orderdetailid: 71, hpid: 7, hpmc: '卷尺', msl: 5, dj: 2, zj: 10, taxrate: 13, taxdj: 2.26, taxzj: 11.3, res1: '原箱' }
/** Both lines of the order have the same goods. */
const orderOf = (goods: object = {}) =>
  [row, { ...row, id: 72, orderdetailid: 72, msl: 0 }].map((line, place) => orderLine({ ...line, ...goods }, place))

/**
 * Writes each line as place:quantity=amount, so 1:2=4 is 2 pieces for 4 on the order's first line.
 */
const inWords = (lines: DocumentLine[]) => lines.map(({ currentIndex, msl, zj }) => `${currentIndex}:${msl}=${zj}`).join(' ')

// Where only one line is allowed, the second entry starts at the 2 already there and replaces
// them. Otherwise it starts at the remaining 5 - 2 = 3 and is added. Batches count only if both
// the company and the item have them.
describe('what one line of the order becomes when 2 and then 1 are entered', () => {
  it.each([
    // Batches, repeated goods, an item with batches: the quantity that is proposed at first and then, the lines.
    [false, false, false, '5 2', '1:1=2'],
    [false, false, true, '5 2', '1:1=2'],
    [false, true, false, '5 3', '1:2=4 1:1=2'],
    [false, true, true, '5 3', '1:2=4 1:1=2'],
    [true, false, false, '5 2', '1:1=2'],
    [true, false, true, '5 3', '1:2=4 1:1=2'],
    [true, true, false, '5 3', '1:2=4 1:1=2'],
    [true, true, true, '5 3', '1:2=4 1:1=2'],
  ])('batches %s, repeated goods %s, an item with batches %s', (hasBatches, mayRepeatGoods, isStartBatch, proposed, expected) => {
    const company = { hasBatches, mayRepeatGoods }
    const [line, other] = orderOf({ isStartBatch }) as [DocumentLine, DocumentLine]
    const first = startOf(line, [], company, rule)
    let lines = take([], { ...first, msl: 2, zj: 4 }, company)
    const second = startOf(line, lines, company, rule)
    lines = take(lines, { ...second, msl: 1, zj: 2 }, company)
    expect([first.msl, second.msl].join(' ')).toBe(proposed)
    expect(inWords(lines)).toBe(expected)

    // The second line of the order waits for 0, yet 9 are taken: take sets no limit. The same
    // goods stay apart because the lines differ in currentIndex.
    lines = take(lines, { ...startOf(other, lines, company, rule), msl: 9, zj: 18 }, company)
    expect(inWords(lines)).toBe(`${expected} 2:9=18`)
    expect(executedQuantities(lines).get(2)).toBe(9)
    expect(inWords(replaceFor(lines, line, []))).toBe('2:9=18')
  })
})

// Multiplying the rounded price would miss the total: 6 × 16.67 is 100.02, not 100, and 1000 ×
// 0.33 is 330, not 332.9.
it.each([
  ['a typed total', { msl: 6, dj: 16.67, zj: 100, taxdj: 18.83, taxzj: 113 }, [1, 1, 1, 1, 1, 1], [100, 113]],
  ['an order without tax', { msl: 6, dj: 16.67, zj: 100, taxrate: '', taxdj: '', taxzj: '' }, [1, 1, 1, 1, 1, 1], [100, 100]],
  ['what costs less than a cent', { msl: 1000, dj: 0, zj: 4, taxdj: 0, taxzj: 4.52 }, [333, 333, 334], [4, 4.52]],
  ['a rounded price', { msl: 1000, dj: 0.33, zj: 332.9, taxdj: 0.38, taxzj: 376.18 }, [500, 500], [332.9, 376.18]],
])('batches of one line cost together what was agreed: %s', (_name, agreed, quantities, totals) => {
  const company = { hasBatches: true, mayRepeatGoods: true }
  const ordered = orderLine({ ...row, ...agreed }, 0)
  // Each start has to see the batches made before it, since the rest is worked out beside them.
  const lines = quantities.reduce<DocumentLine[]>((made, msl) =>
    take(made, withQuantity(startOf(ordered, made, company, rule), msl, rule), company), [])
  const { zj, taxzj } = documentTotals(lines)
  expect([zj, taxzj]).toEqual(totals)
})

it('another price that was entered for one batch leaves the others theirs', () => {
  const company = { hasBatches: true, mayRepeatGoods: true }
  const whole = { ...rule, places: { msl: 0, dj: 0, zj: 0 } }
  const ordered = orderLine({ ...row, msl: 2, dj: 3, zj: 6, taxdj: 3, taxzj: 7 }, 0)
  const entry = useLineEntry()
  // The promise isn't awaited, so the test relies on start having set the line by the time it
  // returns.
  void entry.start(startOf(ordered, [], company, whole), whole)
  entry.enterQuantity('1')
  expect(entry.line.value).toMatchObject({ zj: 3 })
  entry.enterAmount('zj', '6')
  // The second piece still costs 3, although the first was typed as 6 and has used up the whole
  // agreed amount.
  expect(startOf(ordered, take([], entry.result(), company), company, whole)).toMatchObject({ msl: 1, zj: 3 })
})

it('lines follow those of their order, which others carry out and change, too', () => {
  const [line, other] = orderOf() as [DocumentLine, DocumentLine]
  const lines = [{ ...line, msl: 3 }, { ...line, msl: 1 }, { ...other, msl: 2 }]
  // Detail 71 moves from the first place to the second and now waits for 2; detail 72 is gone, so
  // its line loses its place and waits for 0.
  const now = withOpenOrder(lines, [orderLine({ ...row, orderdetailid: 73 }, 0), orderLine({ ...row, msl: 2 }, 1)])
  expect(now.map(({ currentIndex, dzxsl }) => [currentIndex, dzxsl])).toEqual([[2, 2], [2, 2], [undefined, 0]])
  // The two lines of detail 71 are added up, 3 + 1 against 2, and reported once.
  expect(beyondOrder(now)).toBe('卷尺：待执行数量 2\n卷尺：待执行数量 0')
  expect(beyondOrder(withOpenOrder(lines.slice(0, 2), orderOf()))).toBe('')
})

it('lines follow the price of their order, but for those that somebody has priced himself', () => {
  const [line] = orderOf() as [DocumentLine]
  const lines = step([], line, 1, rule)
  const dearer = [orderLine({ ...row, dj: 99, zj: 495, taxdj: 111.87, taxzj: 559.35 }, 0)]
  const followed = atOrderPrices(lines, dearer, rule)
  expect(followed).toMatchObject([{ msl: 5, dj: 99, zj: 495, taxdj: 111.87, taxzj: 559.35 }])
  expect(withQuantity(followed[0]!, 4, rule)).toMatchObject({ dj: 99, zj: 396 })
  expect(changedPrices(lines, followed)).toBe('卷尺：单价 99')
  expect(changedPrices(lines, atOrderPrices(lines, orderOf(), rule))).toBe('')
  // Only the tax has changed here, dj is still 2, so the message names the price with tax.
  expect(changedPrices(lines, atOrderPrices(lines, [orderLine({ ...row, taxrate: 9, taxdj: 2.18, taxzj: 10.9 }, 0)], rule))).toBe('卷尺：含税单价 2.18')
  // A line without agreed but with a price counts as priced by hand and stays as it is, even if
  // just its total or its tax was altered.
  for (const figures of [{ dj: 3, zj: 15 }, { zj: 10.01 }, { taxRate: 9, taxdj: 2.18, taxzj: 10.9 }]) {
    const own = [{ ...lines[0]!, agreed: undefined, ...figures }]
    expect(atOrderPrices(own, dearer, rule)).toEqual(own)
  }
})

it('batches of one line cost together what its order asks by now', () => {
  const company = { hasBatches: true, mayRepeatGoods: true }
  const ordered = orderLine({ ...row, msl: 3, zj: 6, taxzj: 6.78 }, 0)
  const lines = [1, 1, 1].reduce<DocumentLine[]>((made, msl) =>
    take(made, withQuantity(startOf(ordered, made, company, rule), msl, rule), company), [])
  // Three times 6.67 would be 20.01; each batch is priced beside those already done, so that the
  // sum is 20.
  const now = atOrderPrices(lines, [orderLine({ ...row, msl: 3, dj: 6.67, zj: 20, taxdj: 7.53, taxzj: 22.6 }, 0)], rule)
  expect(documentTotals(now)).toMatchObject({ zj: 20, taxzj: 22.6 })
})

it('steps begin with all that is awaited, and the lines keep the order of the order', () => {
  const [line, other] = orderOf() as [DocumentLine, DocumentLine]
  // The other line waits for 0, so its first step takes 1 instead. Going down to 0 removes the
  // line, and a further step down changes nothing.
  const steps: [DocumentLine, 1 | -1, string][] = [
    [other, 1, '2:1=2'], [line, 1, '1:5=10 2:1=2'], [line, 1, '1:6=12 2:1=2'], [other, -1, '1:6=12'], [other, -1, '1:6=12'],
  ]
  let lines: DocumentLine[] = []
  for (const [stepped, by, expected] of steps) {
    lines = step(lines, stepped, by, rule)
    expect(inWords(lines)).toBe(expected)
  }
  expect(linesFor(lines, line)).toMatchObject([{ taxzj: 13.56 }])
})

// Only a requisition looks at the second value, and there 1 doesn't mean a return as true does.
it.each<[string, string, ExecutionKind]>([
  ['cg', 'true', 'purchase'], ['xs', 'false', 'sale'], ['ly', 'true', 'return'], ['ly', '1', 'drawing'], ['', '', 'purchase'],
])('an address with "%s" and "%s" means a %s', (type, isreturn, kind) => {
  expect(executionKindOf(type, isreturn)).toBe(kind)
})

describe('the stock document', () => {
  // The text null in the address counts as nothing entered, which is why jhr is expected to be
  // empty below.
  const execution = newExecution(new Query({ ckid: '3', ckName: '主仓', lxr: 'null' }, {}))
  takeHeader(execution.header, {
    movem: { orderindex: 'CG-1', depid: 5, depname: '仓储部', dwid: 4, dwname: '新客户', projectid: -1, tel: '139', bz: '急', res1: '月结' },
    moveds: [],
  })
  const [line] = orderOf() as [DocumentLine]
  const kwArr = [{ name: 'A-01', currNum: 9, msls: 3 }, { name: 'B-01', currNum: 9, msls: 2 }]
  const company = { hasBatches: false, mayRepeatGoods: false }
  // One line is spread over two locations, 3 + 2 = 5; the body then has a row for each of them.
  const lines = take([], overLocations(startOf(line, [], company, rule), kwArr), company)

  it('names what the form holds under both sets of names, and its lines with all that the order told', () => {
    // The round trip through JSON drops undefined keys, so the checks see what would be sent.
    const { crklist, ...header } = JSON.parse(JSON.stringify(executionBody({ ...execution, lines }, 'purchase', true)))
    expect(header).toMatchObject({
      warehouse: '主仓', warehouseId: '3', ckid: 3, ckname: '主仓', orderCode: 'CG-1', orderindex: 'CG-1', mvdt: '', dirc: 0,
      projectid: -1, projectName: '多项目管理', companyId: 4, dwid: 4, jhr: '', jbr: '王仓管', tel: '139', bz: '急', res1: '月结', isTempRk: false,
    })
    // The order line's 原箱 is not taken over: orderLine empties the custom fields, as those of
    // stock documents are others.
    const same = { orderdetailid: 71, hpid: 7, dzxsl: 5, currentIndex: 1, dj: 2, zj: 10, taxrate: 13, taxzj: 11.3, res1: '', Res1: '', kwStr: 'A-01等2个库位' }
    expect(crklist).toMatchObject([{ ...same, kws: 'A-01', msl: 3 }, { ...same, kws: 'B-01', msl: 2 }])
    expect(crklist[0]).not.toHaveProperty('id')
    expect(crklist[0]).not.toHaveProperty('agreed')
  })

  // Cost price removes the amount from a sale or a drawing only; a return brings goods in and
  // keeps its 10.
  it.each<[ExecutionKind, boolean, string]>([
    ['sale', true, 'none'], ['drawing', true, 'none'], ['return', true, '10'], ['sale', false, '10'],
  ])('of a %s, at cost price %s, has the amount %s', (kind, isOutAtCostPrice, expected) => {
    const body = JSON.parse(JSON.stringify(executionBody({ ...execution, lines }, kind, isOutAtCostPrice)))
    expect(String(body.crklist[0].zj ?? 'none')).toBe(expected)
    expect(body).not.toHaveProperty('isTempRk')
  })
})
