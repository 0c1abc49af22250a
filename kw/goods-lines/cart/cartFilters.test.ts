/*
 * These tests check which stock conditions a kind of document offers, and which of them a given
 * line meets. Two helpers join the texts of the conditions into one string, so that an expectation
 * covers their choice and their order at once.
 */
import { expect, test } from 'vitest'
import type { Kind } from '@/kw/documents/kinds'
import { countResults, stockConditions } from './cartFilters'
import type { DocumentLine } from '../documentLine'

function texts(kind: Kind, hasAvailableStock = true): string {
  return stockConditions(kind, hasAvailableStock).map(({ text }) => text).join(' ')
}

function holding(kind: Kind, fields: Partial<DocumentLine>): string {
  // The quantity is 5 unless a case says otherwise; the figures below are compared with it.
  const line = { hpid: 1, msl: 5, ...fields }
  return stockConditions(kind, true).filter(({ holds }) => holds(line)).map(({ text }) => text).join(' ')
}

test('each kind has its own conditions', () => {
  expect(texts('rk')).toBe('库存超过上限 可用库存超过上限')
  expect(texts('cg', false)).toBe('库存超过上限')
  for (const kind of ['ck', 'db', 'xs', 'ly'] as const) {
    expect(texts(kind)).toBe('库存不足 可用库存不足 库存低于下限 可用库存低于下限')
  }
  expect(texts('pd')).toBe('')
})

// In the first case 5 is more than the stock of 4, and so is the lower limit of 6, while the
// available 9 covers both. Equal figures meet no condition, unknown ones neither, and an upper
// limit of 0 is none.
test.each([
  ['ck', { kcsl: 4, hpxx: 6, canUseKcsl: 9 }, '库存不足 库存低于下限'],
  ['ck', { kcsl: 9, hpxx: 6, canUseKcsl: 0 }, '可用库存不足 可用库存低于下限'],
  ['ck', { kcsl: 0, canUseKcsl: 5 }, '库存不足'],
  ['ck', {}, ''],
  ['rk', { kcsl: 9, hpsx: 8, canUseKcsl: 8 }, '库存超过上限'],
  ['rk', { kcsl: 9, hpsx: 0 }, ''],
] as [Kind, Partial<DocumentLine>, string][])('%s %o', (kind, fields, expected) => {
  expect(holding(kind, fields)).toBe(expected)
})

test('results of a stock count', () => {
  const lines = [{ hpid: 1, msl: 5, kcsl: 3 }, { hpid: 2, msl: 0, kcsl: 4 }, { hpid: 3, msl: 4, kcsl: 4 }]
  // The gains are 2, -4 and 0, so each line falls under one result besides the first, which takes
  // all.
  expect(countResults.map(({ holds }) => lines.filter(holds).map(({ hpid }) => hpid))).toEqual([[1, 2, 3], [1], [2], [3]])
})
