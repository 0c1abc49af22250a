/*
 * Checks which actions an order offers in the list and on its detail, and how its progress is
 * drawn. Each case lays a few properties over a plain purchase order, builds the actions for a
 * place and compares the joined captions, so a changed sequence fails as well as a missing action.
 * The stored profile and global settings are shared by the whole run of cases.
 */
import { expect, it } from 'vitest'
import { offeredActions } from '@/kw/components/recordActions'
import type { Place } from '@/kw/documents/actions/action'
import { store } from '@/platform/storage'
import { type ActionOrder, orderActions } from './orderActions'
import type { OrderKind } from './orderKinds'
import { orderProgress } from './orderStatus'

// The name equals the default `creater` below, so a rejected order counts as the user's own unless
// a case says otherwise.
store('profile', { name: '王仓管', rights: '1'.repeat(200) })

const offered = (place: Place, order: Partial<ActionOrder>, options = {}, kind: OrderKind = 'cg') =>
  offeredActions(orderActions(kind, place, options), { id: 1, dirc: 0, status: 0, creater: '王仓管', ...order })
    .map(({ text }) => text).join(' ')

// An open order offers either 修改, up to status 1, or 撤销, above it. A closed one loses whatever
// would change it and can only be reopened from the list.
it.each<[string, Partial<ActionOrder>, list: string, detail: string]>([
  ['waits for its audit', { status: 0 }, '审核 复制单据 关闭', '审核 修改 复制 打印 删除'],
  ['own, rejected', { status: 1 }, '重新提交 复制单据 关闭', '修改 复制 打印 删除'],
  ['another one\'s, rejected', { status: 1, creater: '管理员' }, '复制单据 关闭', '修改 复制 打印 删除'],
  ['carried out', { status: 7 }, '执行 复制单据 关闭', '执行 复制 打印 撤销 删除'],
  ['in review', { status: 8 }, '复制单据 关闭', '复制 打印 撤销 删除'],
  ['finished', { status: 11 }, '复制单据 关闭', '复制 打印 撤销'],
  ['closed', { status: 2, isclose: true }, '开启 复制单据', '复制 打印'],
])('offers what the state of an order allows: %s', (_, order, list, detail) => {
  expect([offered('list', order), offered('detail', order)]).toEqual([list, detail])
})

// `isreturn` alone does not bring 还回: at 2 and 3 goods are still being handed out, and at 7 a
// requisition is open for neither.
it.each<[string, Partial<ActionOrder>, detail: string]>([
  ['is to be handed out', { status: 2, isreturn: true }, '执行 复制 打印 撤销 删除'],
  ['has been handed out in part', { status: 3, isreturn: true }, '执行 复制 打印 撤销 删除'],
  ['is not to come back', { status: 5 }, '执行 复制 打印 撤销 删除'],
  ['has been handed out', { status: 5, isreturn: true }, '还回 复制 打印 撤销 删除'],
  ['has come back in part', { status: 6, isreturn: true }, '还回 复制 打印 撤销 删除'],
  ['has come back', { status: 7, isreturn: true }, '复制 打印 撤销 删除'],
])('hands out what a requisition asks for, and takes it back: %s', (_, order, detail) => {
  expect(offered('detail', order, {}, 'ly')).toBe(detail)
  // Someone who may only ask for goods has just the handing over for approval, which needs status
  // 0.
  expect(offered('detail', order, { isRequisitioner: true }, 'ly')).toBe('')
})

it('copies no order that a stock document has opened', () => {
  // Being closed removes 修改, 撤销 and 删除, and `isPart` removes the copy, so printing is left.
  expect(offered('detail', { status: 2, isclose: true }, { isPart: true })).toBe('打印')
})

it('offers the approval of the work platform in place of the audit', () => {
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '钉钉审核', itemV: '1' }]))
  expect(offered('list', { status: 0 })).toBe('发起审核 复制单据 关闭')
  expect(offered('list', { status: 0 }, { isRequisitioner: true }, 'ly')).toBe('发起审核')
  // Put back, as the setting would otherwise reach the cases that follow.
  store('queryglobal', '[]')
})

// Status 8 is drawn like 0: its number is high, but the audit is not over, so no later step counts
// as reached.
it.each([
  [0, 'done current open open open'], [1, 'done done open open open'], [2, 'done done current open open'],
  [3, 'done done done open open'], [5, 'done done done done done'], [8, 'done current open open open'],
  [11, 'done done done done open'],
])('draws how far an order in state %i has come', (status, states) => {
  expect(orderProgress(status).map(({ state }) => state).join(' ')).toBe(states)
})
