/*
 * Checks the steps by which a quantity is spread over locations: plus, minus, typing, tapping and
 * taking over a proposal. Each step takes a spread and returns the next one, so a case is a
 * function, a starting spread and the expected names with quantities.
 */
import { expect, test } from 'vitest'
import { oneLess, oneMore, proposedSpread, quantityAt, type Spread, total, withQuantity, withRest } from './spread'

const a = { name: 'A-01', currNum: 30 }
const b = { name: 'B-02', currNum: 0.5 }

function figures(spread: Spread) {
  return spread.map(({ name, msls }) => [name, msls])
}

// With 7 to spread and 2 at B-02, 5 are left for A-01. In the last case A-01 already holds 5 and
// could take 7; the stock of 3 caps that, but what it holds is the lower bound, so 5 stays. Minus
// at 0.4 would give -0.6, which takes the location out.
test.each<[string, (spread: Spread) => Spread, Spread, unknown[]]>([
  ['plus takes a location in', (spread) => oneMore(spread, a), [], [['A-01', 1]]],
  ['plus adds exactly', (spread) => oneMore(spread, a), [{ ...a, msls: 0.2 }], [['A-01', 1.2]]],
  ['minus at 1 takes it out', (spread) => oneLess(spread, a), [{ ...a, msls: 1 }], []],
  ['minus stops at 0', (spread) => oneLess(spread, a), [{ ...a, msls: 0.4 }, { ...b, msls: 2 }], [['B-02', 2]]],
  ['minus on nothing does nothing', (spread) => oneLess(spread, a), [], []],
  ['typing keeps the order', (spread) => withQuantity(spread, a, '7.5'), [{ ...a, msls: 1 }, { ...b, msls: 2 }], [['A-01', 7.5], ['B-02', 2]]],
  ['an emptied field takes it out', (spread) => withQuantity(spread, a, ''), [{ ...a, msls: 1 }], []],
  ['a typed 0 takes it out', (spread) => withQuantity(spread, a, '0'), [{ ...a, msls: 1 }], []],
  ['a negative quantity is none', (spread) => withQuantity(spread, a, '-5'), [{ ...b, msls: 10 }], [['B-02', 10]]],
  ['a tapped location takes the rest', (spread) => withRest(spread, a, 7), [{ ...b, msls: 2 }], [['B-02', 2], ['A-01', 5]]],
  ['but no more than it has', (spread) => withRest(spread, b, 7, 0.5), [], [['B-02', 0.5]]],
  ['nor less than it did', (spread) => withRest(spread, a, 7, 3), [{ ...a, msls: 5 }], [['A-01', 5]]],
])('%s', (_, change, spread, expected) => {
  expect(figures(change(spread))).toEqual(expected)
})

// Plain addition of 0.1 and 0.2 gives 0.30000000000000004. C-03 has no `msls` and adds nothing.
test('sums without rounding errors and counts an empty quantity as 0', () => {
  expect(total([{ ...a, msls: 0.1 }, { ...b, msls: 0.2 }, { ...a, name: 'C-03' }])).toBe(0.3)
})

// The result follows the order of the locations, not of the proposals. B-02 is proposed twice and
// ends with 4; "gone" matches no location and is dropped.
test('a proposal replaces the spread and keeps what is known of each location', () => {
  const proposals = [{ kwname: 'B-02', msl: 3 }, { kwname: 'A-01', msl: 2 }, { kwname: 'B-02', msl: 4 }, { kwname: 'gone', msl: 1 }]
  const spread = proposedSpread(proposals, [a, b])
  expect(spread).toEqual([{ ...a, msls: 2 }, { ...b, msls: 4 }])
  expect(quantityAt(spread, a)).toBe(2)
})
