/*
 * Checks which kinds of document get steppers, several lines per item, repeated batches, serial
 * numbers and amounts. Each check filters the whole list of kinds by one rule and compares the
 * codes that remain, joined by spaces, so one string shows both who is in and who is out.
 */
import { expect, test } from 'vitest'
import { isKind, type Kind } from '@/kw/documents/kinds'
import {
  hasAmounts, hasCartSteppers, hasSeveralLines, hasSteppers, mayRepeatBatch, needsSerialNumbers,
} from './listPolicy'

/** A further kind is a line of its own in the table of rules, and changes nothing here. */
const kinds: Kind[] = ['rk', 'ck', 'pd', 'db', 'cg', 'xs', 'ly', 'cgxq', 'df', 'ds']
const plain = { hasBatches: false, mayRepeatGoods: false, serialNumbers: { in: false, out: false } }

const withSerialNumbers = (serialNumbers: { in: boolean, out: boolean }) => ({ ...plain, serialNumbers })

function kindsWhere(condition: (kind: Kind) => boolean): string {
  return kinds.filter(condition).join(' ')
}

test('kinds are known by their code', () => {
  expect(isKind('cg')).toBe(true)
  // A property name that plain objects inherit must not pass as a kind.
  expect(isKind('toString')).toBe(false)
})

// With storage locations, `ck` and `pd` lose their steppers in the list, because both require a
// location, but in the cart only `pd` does. Batches stop the list steppers even for `cg`, which
// names none; the cart ignores them. Applications (`cgxq df ds`) keep cart steppers throughout.
test.each([
  ['nothing special', plain, {}, 'rk ck pd db cg xs ly cgxq df ds', 'rk ck pd db cg xs ly cgxq df ds', ''],
  ['storage locations', plain, { isstratkw: true }, 'rk db cg xs ly cgxq df ds', 'rk ck db cg xs ly cgxq df ds', 'pd'],
  ['serial numbers in', withSerialNumbers({ in: true, out: false }), {}, 'ck pd db cg xs ly cgxq df ds', 'ck pd db cg xs ly cgxq df ds', ''],
  ['serial numbers out', withSerialNumbers({ in: false, out: true }), {}, 'rk pd db cg xs ly cgxq df ds', 'rk pd db cg xs ly cgxq df ds', ''],
  ['batches', { ...plain, hasBatches: true }, {}, 'cgxq df ds', 'rk ck pd db cg xs ly cgxq df ds', 'rk ck pd db'],
  ['repeated goods', { ...plain, mayRepeatGoods: true }, {}, '', 'cgxq df ds', 'rk ck db cg xs ly cgxq df ds'],
])('%s: where quantities step, and where an item has several lines', (_name, company, profile, inList, inCart, several) => {
  expect(kindsWhere((kind) => hasSteppers(kind, company, profile))).toBe(inList)
  expect(kindsWhere((kind) => hasCartSteppers(kind, company, profile))).toBe(inCart)
  // The item starts batches in every row, yet this counts only where the company has batches. `pd`
  // ignores repeated goods and looks at `isstratkw` alone.
  expect(kindsWhere((kind) => hasSeveralLines({ hpid: 1, isStartBatch: true }, kind, company, profile))).toBe(several)
})

test('only goods with batches have several lines because of them', () => {
  const company = { ...plain, hasBatches: true }
  expect(kindsWhere((kind) => hasSeveralLines({ hpid: 1 }, kind, company, {}))).toBe('')
})

test('a batch stands once where the company repeats no goods and lines name batches', () => {
  const company = { ...plain, hasBatches: true }
  expect(kindsWhere((kind) => !mayRepeatBatch(kind, company))).toBe('rk ck pd db')
  expect(kindsWhere((kind) => !mayRepeatBatch(kind, { ...company, mayRepeatGoods: true }))).toBe('')
  // Both switches are on, but only `rk` and `ck` have a `way`.
  expect(kindsWhere((kind) => needsSerialNumbers(kind, { serialNumbers: { in: true, out: true } }))).toBe('rk ck')
})

// Cost price removes only `ck`, the one kind whose `way` is `out`; `xs` stays. `cgxq` is priced
// but missing, since applications also depend on `seesPrices`.
test.each([
  ['prices everywhere', {}, false, 'rk ck cg xs'],
  ['stock leaves at cost price', { isOutAtCostPrice: true }, false, 'rk cg xs'],
  ['costing by quantity', { isQuantityOnly: true }, false, ''],
  ['a requisition is carried out', {}, true, ''],
])('%s: which documents have amounts', (_name, settings, isRequisition, expected) => {
  const company = { isQuantityOnly: false, isOutAtCostPrice: false, ...settings }
  expect(kindsWhere((kind) => hasAmounts(kind, company, isRequisition))).toBe(expected)
})
