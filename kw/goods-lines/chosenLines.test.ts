import { describe, expect, test } from 'vitest'
import { addLine, hasBatch, putLine, quantityOf, replaceGoods } from './chosenLines'
import type { DocumentLine } from './documentLine'

function line(hpid: number, msl: number | null, fields: Partial<DocumentLine> = {}): DocumentLine {
  return { hpid, msl, ...fields }
}

const rule = { isStockCount: false, allowsSameBatch: true, amountPlaces: 2 }
const count = { ...rule, isStockCount: true }

describe('several lines of a goods', () => {
  test('a further line is marked and its amount settled', () => {
    const once = addLine([], line(7, 2, { dj: 1.13, zj: '' }), rule)!
    const twice = addLine(once, line(7, 3, { dj: 2, zj: 5.005 }), rule)!
    expect(twice.map(({ repeatIndex, zj }) => [repeatIndex, zj])).toEqual([['07', 2.26], ['17', 5.01]])
    expect(quantityOf(twice, 7)).toBe(5)
    expect(quantityOf(twice, 8)).toBeNull()
  })

  test('batch numbers belong to their goods', () => {
    const chosen = [line(1, 1, { batchcode: '20240301001' })]
    const oncePerBatch = { ...rule, allowsSameBatch: false }
    expect(addLine(chosen, line(1, 1, { batchcode: '20240301001' }), oncePerBatch)).toBeUndefined()
    expect(addLine(chosen, line(1, 1, { batchcode: '20240301001' }), rule)).toHaveLength(2)
    expect(addLine(chosen, line(2, 1, { batchcode: '20240301001' }), oncePerBatch)).toHaveLength(2)
    expect(hasBatch([line(1, 1), line(1, 2)], 1, undefined)).toBe(false)
  })

  test('a stock count takes 0, not nothing, and each location once', () => {
    const counted = addLine([], line(1, 0, { kws: 'A-01' }), count)!
    expect(counted).toHaveLength(1)
    expect(addLine(counted, line(1, 5, { kws: 'A-01' }), count)).toBe(counted)
    expect(addLine(counted, line(1, 5, { kws: 'A-02' }), count)).toHaveLength(2)
    expect(addLine(counted, line(2, null), count)).toBe(counted)
    expect(addLine([], line(1, 0), rule)).toEqual([])
  })
})

test('one line per goods keeps its place until its quantity is gone', () => {
  const lines = [line(1, 1), line(2, 1), line(3, 1)]
  expect(putLine(lines, line(2, 5), false).map(({ hpid, msl }) => [hpid, msl])).toEqual([[1, 1], [2, 5], [3, 1]])
  expect(putLine(lines, line(2, 0), false).map(({ hpid }) => hpid)).toEqual([1, 3])
  expect(putLine(lines, line(2, 0), true)).toHaveLength(3)
  expect(putLine(lines, line(2, null), true)).toHaveLength(2)
})

test('the lines of a goods change among those of others', () => {
  const lines = [line(1, 1), line(2, 1), line(1, 2), line(3, 1)]
  const order = (changed: DocumentLine[]) => changed.map(({ hpid, msl }) => `${hpid}x${msl}`).join(' ')
  expect(order(replaceGoods(lines, 1, [line(1, 8), line(1, 9)]))).toBe('1x8 1x9 2x1 3x1')
  expect(order(replaceGoods(lines, 2, []))).toBe('1x1 1x2 3x1')
  expect(order(replaceGoods(lines, 4, [line(4, 1)]))).toBe('1x1 2x1 1x2 3x1 4x1')
})
