/*
 * Checks for each stored setting and stock both whether goods may leave and which dialog appears.
 * The setting goes through real storage; only the dialog is mocked.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/platform/storage'
import { mayTakeFrom } from './negativeStock'

/**
 * `vi.mock` is moved above the imports, so the mock it uses has to be created in `vi.hoisted`.
 */
const { showModal } = vi.hoisted(() => ({ showModal: vi.fn() }))
vi.mock('@/platform/feedback', () => ({ showModal }))

const question = { content: '当前库位库存不足,是否强制出库', showCancel: true }
const refusal = { content: '当前库位库存不足无法出库', showCancel: false }

beforeEach(() => showModal.mockReset())

test.each([
  { setting: '0', stock: 0, dialog: question, confirmed: true, allowed: true },
  { setting: '0', stock: -2, dialog: question, confirmed: false, allowed: false },
  { setting: undefined, stock: 0, dialog: question, confirmed: true, allowed: true },
  { setting: '1', stock: 0, dialog: refusal, confirmed: true, allowed: false },
  { setting: '1', stock: 0.5, allowed: true },
  { setting: '2', stock: -2, allowed: true },
])('setting $setting, stock $stock: $allowed', async ({ setting, stock, dialog, confirmed, allowed }) => {
  // Without a setting an empty list is stored, which has to lead to the question just as "0" does.
  store('queryglobal', JSON.stringify(setting ? [{ gid: '全局设置', itemID: '禁止负库存', itemV: setting }] : []))
  showModal.mockResolvedValue(confirmed)
  expect(await mayTakeFrom({ currNum: stock })).toBe(allowed)
  // A case without `dialog` demands that nothing was shown at all.
  expect(showModal.mock.calls).toEqual(dialog ? [[expect.objectContaining(dialog)]] : [])
})
