import { expect, test } from 'vitest'
import { toDosOf } from './toDos'

const allModules = { purchase: true, sale: true, requisition: true }
const names = (...given: Parameters<typeof toDosOf>) => toDosOf(...given).map(({ name }) => name)

test('a kind shows where the company has this step, transfers always', () => {
  const profile = { isStartRkComfirm: true, isStartCkCheck: true }
  const modules = { purchase: false, sale: true, requisition: false }
  // Of the two profile flags, the check flag counts only for 出库单 here, and the confirm flag only
  // for 入库单 in the other group.
  expect(names('waitcheck', {}, profile, modules)).toEqual(['出库单', '销售订单', '调拨单'])
  expect(names('waitexecute', {}, profile, modules)).toEqual(['入库单', '销售订单', '调拨单'])
})

test('each leads to its list, filtered by what it waits for', () => {
  const everything = {
    isStartRkCheck: true, isStartCkCheck: true, isStartRkComfirm: true, isStartCkComfirm: true, isStartPurRequrie: true,
  }
  // Only three counters are given; the others must come out as 0 and keep their entry. Orders have
  // one counter for both groups, so the 5 appears twice.
  const found = (['waitcheck', 'waitexecute'] as const).map((group) =>
    toDosOf(group, { rkmsl: 4, waitconfirmrkmsl: 2, cgmsl: 5 }, everything, allModules)
      .map(({ name, count, query }) => [name, count, query]))
  expect(found).toEqual([
    [
      ['入库单', 4, { cur: 0, status: 0 }], ['出库单', 0, { cur: 1, status: 0 }],
      ['采购订单', 5, { currentStatus: 0, msl: 5 }], ['销售订单', 0, { currentStatus: 0, msl: 0 }],
      ['领用申请', 0, { currentStatus: 0, msl: 0 }], ['调拨单', 0, { cur: 3, status: 2 }], ['采购需求', 0, { status: 1 }],
    ],
    [
      ['入库单', 2, { cur: 0, status: 3 }], ['出库单', 0, { cur: 1, status: 3 }],
      ['采购订单', 5, { currentStatus: 9, msl: 5 }], ['销售订单', 0, { currentStatus: 9, msl: 0 }],
      ['领用申请', 0, { currentStatus: 9, msl: 0 }], ['调拨单', 0, { cur: 3, status: 6 }], ['采购需求', 0, { status: 2 }],
    ],
  ])
})
