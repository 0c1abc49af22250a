/*
 * Drives `takeTypeOf` for stock-outs with both type queries and the toast mocked, and checks the
 * type left in the header and what the user is told. A type is first looked up among the offered
 * ones, then in the full list.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useMovementTypes } from './useMovementTypes'

/**
 * `vi.mock` is hoisted above the constants, so its factories can only use mocks that are hoisted
 * as well.
 */
const { movemaddinit, queryIotype, showToast } = vi.hoisted(() => ({ movemaddinit: vi.fn(), queryIotype: vi.fn(), showToast: vi.fn() }))
vi.mock('@/kw/api/generalApi', async (original) => ({ ...await original<object>(), movemaddinit }))
vi.mock('@/kw/api/ioTypeApi', () => ({ queryIotype }))
vi.mock('@/platform/feedback', async (original) => ({ ...await original<object>(), showToast }))

const offered = [{ name: '销售出库' }, { name: '其他出库' }, { name: '资产领用', isLyManagement: true }]
const bringing = (outact?: string) => ({ id: 1, ckName: '主仓', outact })

// The reset clears `lastCall`, otherwise a case that expects no message would see the one before.
beforeEach(() => {
  showToast.mockReset()
  movemaddinit.mockResolvedValue({ data: { resData: { iotypedata: offered } } })
  // 旧类型 exists only for 入库, so a stock-out treats it as deleted.
  queryIotype.mockResolvedValue({ data: { resData: { rows: [{ name: '盘亏出库', dirc: '出库' }, { name: '旧类型', dirc: '入库' }] } } })
})

test.each([
  ['the usual type', '', '销售出库', '销售出库', undefined],
  ['another one than was chosen by hand', '资产领用', '销售出库', '销售出库', '类型已改为销售出库'],
  ['the same as was chosen by hand', '销售出库', '销售出库', '销售出库', undefined],
  ['one that is hidden from those who choose', '', '盘亏出库', '盘亏出库', undefined],
  ['one that was deleted', '资产领用', '旧类型', '', undefined],
  ['none', '资产领用', undefined, '', undefined],
])('a warehouse brings %s', async (_, former, brought, expected, message) => {
  const header = ref({ type: former })
  await useMovementTypes('ck', header).takeTypeOf(bringing(brought))
  expect(header.value.type).toBe(expected)
  expect(showToast.mock.lastCall?.[0]).toBe(message)
})

test('the type of the warehouse that was chosen last counts, whichever answer comes first, and nobody hears of what he never chose', async () => {
  let answerFirst = () => {}
  // Only the first load hangs. The second call finds no types yet, loads for itself and finishes
  // first.
  movemaddinit.mockReturnValueOnce(new Promise((resolve) => {
    answerFirst = () => resolve({ data: { resData: { iotypedata: offered } } })
  }))
  const header = ref({ type: '' })
  const { takeTypeOf } = useMovementTypes('ck', header)
  const first = takeTypeOf(bringing('其他出库'))
  await takeTypeOf(bringing('销售出库'))
  answerFirst()
  await first
  expect(header.value.type).toBe('销售出库')
  expect(showToast).not.toHaveBeenCalled()
})

test('what is handed out goes by a type that keeps account of who has it', async () => {
  const header = ref({ type: '' })
  const { takeTypeOf } = useMovementTypes('ck', header, { isForHolders: true })
  // This type is offered but lacks `isLyManagement`, so the header stays empty.
  await takeTypeOf(bringing('销售出库'))
  expect(header.value.type).toBe('')
  await takeTypeOf(bringing('资产领用'))
  expect(header.value.type).toBe('资产领用')
})
