/*
 * Checks what `gainOf` makes of a single line and how `countTotals` sorts many such results into
 * gains, losses and unknown lines.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from './documentLine'
import { countTotals, gainOf } from './stockCount'

/**
 * Only 20 of the 50 lie here, so a batch count on this shelf that falls short stays unknown.
 * Overriding `bckkc` with 20 makes both figures equal, and then 3 against 7 is a plain loss of 4.
 */
const shelf = { kws: 'A-01', kwNumber: 20, bckkc: 50 }

test.each<[string, Partial<DocumentLine>, number | undefined]>([
  ['at a location', { ...shelf, msl: 18, kcsl: 20 }, -2],
  ['of a batch in the warehouse', { batchcode: 'B1', msl: 8, kcsl: 7, bckkc: 50 }, 1],
  ['of a batch that may lie elsewhere, too', { ...shelf, batchcode: 'B1', msl: 3, kcsl: 7 }, undefined],
  ['of more than all of a batch', { ...shelf, batchcode: 'B1', msl: 1024, kcsl: 49 }, 975],
  ['of a batch where all goods lie in one place', { ...shelf, bckkc: 20, batchcode: 'B1', msl: 3, kcsl: 7 }, -4],
  ['whose books nobody has told yet', { msl: 3, kcsl: undefined }, undefined],
  ['that the server has looked at', { ...shelf, batchcode: 'B1', msl: 3, kcsl: 4, isReviewed: true }, -1],
])('the gain of a count %s', (_name, fields, gain) => {
  expect(gainOf({ hpid: 1, msl: null, ...fields })).toBe(gain)
})

test('gains and losses add up apart, and what nobody knows is neither', () => {
  // 5-3 and 0.3-0.1 give the gains 2 + 0.2 = 2.2, and 2-4 is a loss reported without its sign. 4-4
  // counts nowhere.
  const lines = [[5, 3], [2, 4], [4, 4], [0.3, 0.1]].map(([msl, kcsl]) => ({ hpid: 1, msl: msl!, kcsl }))
  const scattered = { hpid: 1, ...shelf, batchcode: 'B1', msl: 3, kcsl: 7 }
  expect(countTotals([...lines, scattered])).toEqual({ gains: { lines: 2, quantity: 2.2 }, losses: { lines: 1, quantity: 2 }, unknown: 1 })
})
