/*
 * Checks which actions a transfer offers in each state, and which tag it carries, for combinations
 * of the company's switches. `signIn` writes the profile and the switches to the storage, from
 * which the code under test reads them, so it has to run before `offeredAt` or `transferTag`.
 */
import { expect, it, test } from 'vitest'
import { store } from '@/platform/storage'
import { type ActionTransfer, transferActions } from './transferActions'
import { confirmableSides, transferSteps, transferTag } from './transferSteps'

/**
 * The table of tags lists its words in this order, so a state added or moved here changes each of
 * its rows.
 */
const STATES = [0, 2, -1, 3, 4, 1]

/** `steps` names those that are on: A for audits, D for direct transfers, P for audits on the work platform. */
function signIn(steps: string, rights = '1'.repeat(200)): void {
  store('profile', { name: '王仓管', rights })
  store('queryglobal', JSON.stringify([
    { gid: '全局参数', itemID: '调拨单审核', itemV: steps.includes('A') ? '1' : '0' },
    { gid: '全局参数', itemID: '调拨单直接出入库', itemV: steps.includes('D') ? '1' : '0' },
    { gid: '全局参数', itemID: '钉钉审核', itemV: steps.includes('P') ? '1' : '0' },
  ]))
}

/**
 * The signed-in user also entered the transfer, without which `resubmit` would not show at -1.
 * With "A" at state 3 the goods can leave and the transfer can be taken back, which gives "send
 * revoke".
 */
function offeredAt(actStatus: number): string {
  const { isDirect } = transferSteps()
  const transfer: ActionTransfer = {
    id: 1, actStatus, lrr: '王仓管', sckid: 1, dckid: 2, isDirect, ...confirmableSides(actStatus, transferSteps()),
  }
  // `remove` is offered on the detail screen whatever the state, so it would only repeat itself in
  // the table.
  return Object.entries(transferActions('detail'))
    .filter(([name, { isOffered }]) => name !== 'remove' && isOffered(transfer)).map(([name]) => name).join(' ')
}

it.each<[steps: string, offered: Record<number, string>]>([
  ['', { 0: 'send', 3: 'send', 4: 'receive revoke', 1: 'revoke' }],
  ['P', {}],
  ['D', {}],
  ['DP', {}],
  ['AD', { 0: 'audit', [-1]: 'resubmit', 1: 'revoke' }],
  ['ADP', { 0: 'push', [-1]: 'resubmit', 1: 'revoke', 2: 'revoke' }],
  ['A', { 0: 'audit', [-1]: 'resubmit', 3: 'send revoke', 4: 'receive revoke', 1: 'revoke' }],
  ['AP', { 0: 'push', [-1]: 'resubmit', 2: 'revoke', 3: 'send revoke', 4: 'receive revoke', 1: 'revoke' }],
])('the steps "%s" of a company lead to what can be done at each state', (steps, offered) => {
  signIn(steps)
  // A state that a row leaves out is expected to offer nothing, so the gaps are checked as well.
  expect(Object.fromEntries(STATES.map((status) => [status, offeredAt(status)])))
    .toEqual(Object.fromEntries(STATES.map((status) => [status, offered[status] ?? ''])))
})

it('confirms a side only with its right', () => {
  // Only the 170th digit is on, which lets the user confirm arrival but not departure. `revoke` at
  // 4 stays, as its offer depends on no right.
  signIn('', '0'.repeat(169) + '1')
  expect([offeredAt(3), offeredAt(4)]).toEqual(['', 'receive revoke'])
})

test.each([
  ['D', '- - - - - 已完成'],
  ['AD', '待审核 审核中 被驳回 - - 已完成'],
  ['AP', '待审核 审核中 被驳回 待出库 待入库 已完成'],
  ['A', '待审核 - 被驳回 待出库 待入库 已完成'],
  ['', '待出库 - - 待出库 待入库 已完成'],
])('the steps "%s" name its states', (steps, expected) => {
  signIn(steps)
  expect(STATES.map((status) => transferTag(status, transferSteps())?.text ?? '-').join(' ')).toBe(expected)
})
