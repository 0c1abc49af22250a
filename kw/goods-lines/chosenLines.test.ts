/*
 * These tests cover the rules by which lines enter, replace and leave a document, and which
 * batches and serial numbers they may have beside the others. The functions return lists instead
 * of changing the given one, so one starting list can serve several expectations.
 */
import { describe, expect, test } from 'vitest'
import { addLine, countedBefore, hasBatch, putLine, replaceGoods, takenSerialNos } from './chosenLines'
import type { DocumentLine } from './documentLine'

function line(hpid: number, msl: number | null, fields: Partial<DocumentLine> = {}): DocumentLine {
  return { hpid, msl, ...fields }
}

describe('several lines of an item', () => {
  test('a further line is marked, and both keep their amounts', () => {
    const once = addLine([], line(7, 2, { dj: 1.13, zj: 2 }), false)
    const twice = addLine(once, line(7, 3), false)
    // The digit before the goods number is 0 for the first line of an item and 1 for a further
    // one. No amount is worked out here: the second line came without `zj` and stays so.
    expect(twice.map(({ repeatIndex, msl, zj }) => [repeatIndex, msl, zj])).toEqual([['07', 2, 2], ['17', 3, undefined]])
  })

  test('a stock count takes 0, not nothing', () => {
    const counted = addLine([], line(1, 0), true)
    expect(counted).toHaveLength(1)
    // A line without a quantity is not added, and the very same list comes back, hence `toBe`.
    expect(addLine(counted, line(2, null), true)).toBe(counted)
    expect(addLine([], line(1, 0), false)).toEqual([])
  })

  // Place and batch must both agree for a line to count as counted before. The reason names the
  // batch only if the line has one.
  test.each<[string, Partial<DocumentLine>, string | undefined]>([
    ['the same location and batch', { kws: 'A-01', batchcode: 'B1' }, '此处该批次已盘点'],
    ['another batch at the location', { kws: 'A-01', batchcode: 'B2' }, undefined],
    ['the batch at another location', { kws: 'A-02', batchcode: 'B1' }, undefined],
    ['a location without batches', { kws: 'B-01' }, '该库位已盘点'],
    ['another item', { hpid: 2, kws: 'B-01' }, undefined],
  ])('counts once: %s', (_name, fields, reason) => {
    const counted = [line(1, 4, { kws: 'A-01', batchcode: 'B1' }), line(1, 4, { kws: 'B-01' })]
    expect(countedBefore(counted, line(1, 5, fields))).toBe(reason)
  })
})

test('batch numbers belong to their goods', () => {
  const chosen = [line(1, 1, { batchcode: '20240301001' }), line(1, 2)]
  expect(hasBatch(chosen, line(1, 1, { batchcode: '20240301001' }))).toBe(true)
  expect(hasBatch(chosen, line(2, 1, { batchcode: '20240301001' }))).toBe(false)
  // A line without a batch repeats none, even though another such line of its goods is there.
  expect(hasBatch(chosen, line(1, 1))).toBe(false)
})

// Own numbers are known by their value, so a copy of the first line keeps A and B. The line with B
// and C keeps both, though other lines hold them, and only A is taken.
test('a line cannot get the serial numbers of other lines of its goods, but keeps its own, repeated or not', () => {
  const first = line(1, 2, { serialNos: ['A', 'B'] })
  const chosen = [first, line(1, 1, { serialNos: ['C'] }), line(1, 1), line(2, 1, { serialNos: ['D'] })]
  for (const [entered, taken] of [
    [line(1, null), ['A', 'B', 'C']], [{ ...first }, ['C']], [line(1, 1, { serialNos: ['B', 'C'] }), ['A']], [line(3, 1), []],
  ] as const) expect(takenSerialNos(chosen, entered)).toEqual(taken)
})

test('one line per goods keeps its place until its quantity is gone', () => {
  const lines = [line(1, 1), line(2, 1), line(3, 1)]
  expect(putLine(lines, line(2, 5), false).map(({ hpid, msl }) => [hpid, msl])).toEqual([[1, 1], [2, 5], [3, 1]])
  // A quantity of 0 takes the item out, except on a stock count, where only a missing quantity
  // does.
  expect(putLine(lines, line(2, 0), false).map(({ hpid }) => hpid)).toEqual([1, 3])
  expect(putLine(lines, line(2, 0), true)).toHaveLength(3)
  expect(putLine(lines, line(2, null), true)).toHaveLength(2)
})

test('the lines of an item change among those of others', () => {
  const lines = [line(1, 1), line(2, 1), line(1, 2), line(3, 1)]
  const order = (changed: DocumentLine[]) => changed.map(({ hpid, msl }) => `${hpid}x${msl}`).join(' ')
  // Two lines for two take their places one by one, so the line of item 2 stays between them.
  expect(order(replaceGoods(lines, 1, [line(1, 8), line(1, 9)]))).toBe('1x8 2x1 1x9 3x1')
  // Three for two no longer fit the old places: all stand where the first stood, and item 2 moves
  // behind them.
  expect(order(replaceGoods(lines, 1, [line(1, 7), line(1, 8), line(1, 9)]))).toBe('1x7 1x8 1x9 2x1 3x1')
  expect(order(replaceGoods(lines, 2, []))).toBe('1x1 1x2 3x1')
  // An item that had no line yet is added at the end.
  expect(order(replaceGoods(lines, 4, [line(4, 1)]))).toBe('1x1 2x1 1x2 3x1 4x1')
})
