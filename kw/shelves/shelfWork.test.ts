/*
 * Checks the pure functions behind putting goods away, taking them down and moving them. A task is
 * made by `taskFor`, changed by `withSource`, `withTarget` and `withStock`, tested by `missingIn`
 * and finally turned into a request by `taskBody`. The last test covers the arithmetic of
 * quantities.
 */
import { describe, expect, it, test } from 'vitest'
import type { ShelfGoods } from '@/kw/api/shelfApi'
import {
  canStartAt, taskBody, taskFor, missingIn, oneLess, oneMore, placesOf, shelfWorks, typedQuantity,
  withSource, withStock, withTarget,
} from './shelfWork'

const { putAway, takeDown, move } = shelfWorks
const warehouse = { id: 1, ckName: '中心仓' }
const everyWarehouse = { id: 0, ckName: '所有仓库' }
const shelf = { name: 'A-01', msl: 5, kwid: 11 }
/**
 * Of the 8 pieces only 5 lie on the shelf, so the tests can tell the stock of a place from the
 * total.
 */
const goods: ShelfGoods = { hpid: 7, hpmc: '卷尺', msl: 8, details: [shelf] }

describe('a task', () => {
  it('starts where the user has tapped, with all that is there', () => {
    expect(taskFor(goods, warehouse, shelf)).toMatchObject({ source: { id: 11, name: 'A-01' }, available: 5, quantity: 5 })
    expect(taskFor(goods, warehouse)).toMatchObject({ warehouse, available: 8 })
    // Among all warehouses a place can be a warehouse itself: its `ckid` becomes the task's
    // warehouse, and no source is set.
    const inBranch = taskFor(goods, everyWarehouse, { name: '分仓', msl: 3, ckid: 2 })
    expect(inBranch).toMatchObject({ warehouse: { id: 2, ckName: '分仓' }, quantity: 3 })
    expect(inBranch.source).toBeUndefined()
    expect([placesOf(putAway, goods, warehouse), placesOf(putAway, goods, everyWarehouse)]).toEqual([[], [shelf]])
  })

  it('starts at an overdrawn place only where goods are put away', () => {
    expect([putAway, takeDown, move].map((work) => canStartAt(work, { name: '', msl: -1 }))).toEqual([true, false, false])
  })

  it('takes over what lies on another source, and all there is without one', () => {
    // Nobody has entered a quantity yet, so it follows the new source from 5 down to 3.
    const task = withSource(taskFor(goods, warehouse, shelf), { kwId: 12, kwName: 'A-02', kwMsl: 3 })
    expect(task).toMatchObject({ source: { id: 12 }, available: 3, quantity: 3 })
    expect(withSource(task, '')).toMatchObject({ source: undefined, available: 8, quantity: 8 })
  })

  it('keeps what somebody has entered, whatever source he chooses, and all of it with the same one', () => {
    const entered = { ...taskFor(goods, warehouse, shelf), quantity: 2, isEntered: true }
    expect(withSource(entered, { kwId: 12, kwName: 'A-02', kwMsl: 3 })).toMatchObject({ source: { id: 12 }, available: 3, quantity: 2 })
    // `toBe` demands the very same object: choosing the same source again changes nothing, even
    // though its stock is now given as 9.
    expect(withSource(entered, { kwId: 11, kwName: 'A-01', kwMsl: 9 })).toBe(entered)
  })

  it('learns what a colleague has left there', () => {
    const found = [{ ...goods, msl: 6, details: [{ ...shelf, msl: 2 }] }]
    // Fresh stock changes what is available, from 5 to 2, but leaves the quantity at 5. Goods no
    // longer found count as 0.
    expect(withStock(taskFor(goods, warehouse, shelf), found)).toMatchObject({ available: 2, quantity: 5 })
    expect(withStock(taskFor(goods, warehouse), found).available).toBe(6)
    expect(withStock(taskFor(goods, warehouse), []).available).toBe(0)
  })

  it('names what is missing, in the order of the form', () => {
    // A negative quantity counts as not entered, but a missing place is reported before it.
    const empty = { ...taskFor(goods, warehouse), quantity: -2 }
    const withPlaces = withTarget(withSource(empty, { kwId: 1, kwName: 'A', kwMsl: -2 }), { kwId: 2, kwName: 'B' })
    expect([putAway, takeDown, move].map((work) => missingIn(work, empty)))
      .toEqual(['请选择上架库位', '请选择下架库位', '请选择下架库位'])
    expect([putAway, takeDown, move].map((work) => missingIn(work, withPlaces)))
      .toEqual(['请输入上架数量', '请输入下架数量', '请输入上架数量'])
    expect(missingIn(move, { ...withPlaces, quantity: 0.5 })).toBeUndefined()
  })

  it('travels in the form of the server', () => {
    const task = withTarget(taskFor(goods, warehouse, shelf), { kwId: 12, kwName: 'A-02' })
    const common = { ckid: 1, hpid: 7, isallowzero: false, msl: 5, nomsl: 5, notes: '' }
    // Putting away sends the target as `kwid`, taking down sends the source. Moving needs both,
    // the target then going as `movekwid`.
    expect(taskBody(putAway, task)).toEqual({ ...common, kwid: 12, opratetype: 1 })
    expect(taskBody(takeDown, task)).toEqual({ ...common, kwid: 11, opratetype: 2 })
    // Compared as text, so the order of the keys matters as well.
    expect(JSON.stringify(taskBody(move, task))).toBe(
      '{"ckid":1,"hpid":7,"isallowzero":false,"kwid":11,"movekwid":12,"msl":5,"nomsl":5,"notes":"","opratetype":3}',
    )
  })
})

test('quantities step through whole pieces and are exact', () => {
  // Where a step would end at zero or below, the result is 1, as for 0.5 and 1; only 0 stays 0.
  // Plain subtraction would turn 1.1 into slightly more than 0.1.
  expect([0, 0.5, 1, 1.1, 3.3].map(oneLess)).toEqual([0, 1, 1, 0.1, 2.3])
  expect(oneMore(0.1)).toBe(1.1)
  // The second argument is the number of decimals kept. With 0 the text is rounded, so 2.5 gives
  // 3, and text without digits gives 0.
  expect(['', '.', '0', '1.25', '2.5'].map((text) => typedQuantity(text, 0))).toEqual([0, 0, 0, 1, 3])
  expect(typedQuantity('1.2345', 8)).toBe(1.2345)
})
