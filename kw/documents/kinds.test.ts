/*
 * Holds the rights named in `kinds` against a table of their places, written out by hand so that a
 * wrong name or a shifted place shows. The table is typed by `Kind`, so a new kind needs a row
 * here, too.
 */
import { expect, test } from 'vitest'
import { rights } from '@/kw/company/rights'
import { type Kind, type KindFacts, kinds } from './kinds'

/** The places in the text of rights, as every client of the service counts them: what may be done, and who sees prices. */
const places: Record<Kind, [deeds: Record<string, number>, prices?: number]> = {
  rk: [{ add: 31, edit: 32, remove: 33, audit: 34 }, 122],
  ck: [{ add: 41, edit: 42, remove: 43, audit: 44 }, 124],
  pd: [{ add: 51, remove: 53 }],
  db: [{ add: 61, remove: 63, audit: 64 }, 122],
  cg: [{ add: 70, audit: 75, remove: 77, execute: 78, revoke: 166 }, 160],
  xs: [{ add: 80, audit: 85, remove: 87, execute: 88, revoke: 167 }, 162],
  ly: [{ add: 90, audit: 95, remove: 97, execute: 97, revoke: 168 }],
  cgxq: [{ add: 187, edit: 188, remove: 189, audit: 190 }, 160],
  df: [{ add: 211, audit: 213, execute: 214, edit: 225, remove: 226, revoke: 227 }],
  ds: [{ add: 215, audit: 217, edit: 228, remove: 229, revoke: 230 }],
}

test.each(Object.keys(places) as Kind[])('who may do what with documents of the kind "%s"', (kind) => {
  const { rights: deeds, priceRight }: KindFacts = kinds[kind]
  const [expected, prices] = places[kind]
  // Turns names into places, as `addStockIns` into 31 for `rk`. Whole objects are compared, so a
  // deed added to or dropped from a kind fails as well.
  expect(Object.fromEntries(Object.entries(deeds).map(([deed, right]) => [deed, rights[right]]))).toEqual(expected)
  // A kind without a price right gives undefined on both sides, as `pd` does.
  expect(priceRight && rights[priceRight]).toBe(prices)
})
