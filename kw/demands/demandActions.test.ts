/*
 * Pins which captions `demandActions` offers by status, place and role, and in which order. Rights
 * are all granted and the settings empty, so neither hides an action unless a test changes them.
 */
import { beforeEach, expect, test } from 'vitest'
import type { DemandStatus } from '@/kw/api/generalApi'
import { offeredActions } from '@/kw/components/recordActions'
import type { Place } from '@/kw/documents/actions/action'
import { store } from '@/platform/storage'
import { demandActions } from './demandActions'

const allRights = '1'.repeat(200)

beforeEach(() => {
  store('profile', { rights: allRights, RightsString: allRights })
  store('queryglobal', '[]')
})

/**
 * The captions are joined into one string, so a changed order fails as well as a missing action.
 */
const offered = (place: Place, status: DemandStatus, isclose = false, isRequisitioner = false) =>
  offeredActions(demandActions(place, isRequisitioner), { id: 1, status, isclose }).map(({ text }) => text).join(' ')

test.each<[DemandStatus, string, string]>([
  [1, '审核 复制单据 关闭', '审核 修改 复制 删除'],
  [-1, '审核 复制单据 关闭', '审核 修改 复制 撤销 删除'],
  [3, '复制单据 关闭', '复制 撤销 删除'],
  [2, '转采购 转调拨 复制单据 关闭', '转采购 复制 撤销 删除'],
  [4, '转采购 转调拨 复制单据 关闭', '转采购 复制'],
  [5, '复制单据 关闭', '复制'],
])('at status %i the list offers %s, the detail %s', (status, inList, inDetail) => {
  expect([offered('list', status), offered('detail', status)]).toEqual([inList, inDetail])
})

test('a closed demand can only be opened again or copied, and requisitioners decide nothing', () => {
  // Status 2 alone would offer conversion and revoking; `isclose` overrules it.
  expect([offered('list', 2, true), offered('detail', 2, true)]).toEqual(['开启 复制单据', '复制'])
  expect([offered('list', 1, false, true), offered('detail', 1, false, true)]).toEqual(['', ''])
})

test('where approvals are pushed, nobody audits here', () => {
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '钉钉审核', itemV: '1' }]))
  // The setting replaces the audit by the push under the same status condition.
  expect(offered('list', -1)).toBe('发起审核 复制单据 关闭')
  // `push` is not wrapped in `byOthers`, so a requisitioner still gets it.
  expect(offered('detail', 1, false, true)).toBe('发起审核')
})
