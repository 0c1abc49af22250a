/*
 * Follows a line through `overLocations` and `atLocation`, checking that its quantity, stock and
 * location texts stay in step.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from './documentLine'
import { atLocation, isSpread, locationShares, overLocations } from './locations'

/**
 * Stock of 99 matches no location, so it shows whether `kcsl` was replaced.
 */
const line: DocumentLine = { hpid: 1, msl: 4, kcsl: 99 }

test('a line spread over two locations and then moved to a third', () => {
  const spread = overLocations(line, [{ name: 'A-01', currNum: 30, msls: 5 }, { name: 'A-02', currNum: 20, msls: 7 }])
  expect(spread).toMatchObject({ kws: 'A-01等库位', kwStr: 'A-01等2个库位', msl: 12, kwkcsl: 50, kcsl: 50 })
  expect(isSpread(spread)).toBe(true)

  // Moving keeps the summed quantity of 12. The new location brings no `msls`, so `locationShares`
  // fills it from `msl`.
  const moved = atLocation(spread, { name: 'A-03', currNum: 8 }, false)
  expect(moved).toMatchObject({ kws: 'A-03', kwStr: 'A-03', msl: 12, kwkcsl: 8 })
  expect(isSpread(moved)).toBe(false)
  expect(locationShares(moved)).toEqual([{ name: 'A-03', currNum: 8, msls: 12 }])
})

test('a location taken off, and one of a stock count', () => {
  // Without locations the quantity falls to 0, but `kcsl` keeps its 99.
  expect(overLocations({ ...line, kws: 'A-01', kwStr: 'A-01' }, [])).toMatchObject({ kws: '', kwArr: [], kwStr: '', msl: 0, kcsl: 99 })
  expect(atLocation(line, { name: 'B-01', currNum: 20 }, true)).toMatchObject({ kcsl: 20, kwNumber: 20 })
})
