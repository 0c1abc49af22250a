import { expect, it, vi } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { store } from '@/platform/storage'
import type { Scene } from './action'
import { resubmit } from './readyMade'

const requests = vi.hoisted(() => ({ resubmitdoc: vi.fn(), verifydingdingchecksend: vi.fn() }))
vi.mock('@/kw/api/docHistoryApi', () => requests)
vi.mock('@/kw/locale/dialogs', () => ({ ask: async () => true, tell: async () => undefined }))

it('has changed a document that was submitted again, also when the work platform did not take it', async () => {
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '钉钉审核', itemV: '1' }]))
  requests.resubmitdoc.mockResolvedValue({ data: { status: true } })
  requests.verifydingdingchecksend.mockRejectedValue(new RequestEnded(true))
  const { run } = resubmit<{ id: number }>('rk', { id: ({ id }) => id, isOffered: () => true })
  expect(await run({ id: 7 }, {} as Scene)).toBe(true)
  requests.resubmitdoc.mockRejectedValue(new RequestEnded(true))
  await expect(run({ id: 7 }, {} as Scene)).rejects.toThrow(RequestEnded)
})
