/*
 * Checks the ready-made actions by calling `run` directly with a small document and a hand-made
 * `Scene`. Requests and dialogs are mocked, and questions are answered with yes unless a test says
 * otherwise. Most cases turn on what `reread` reports: whether the document still looks as it did,
 * or still waits for the action.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { store } from '@/platform/storage'
import type { Scene } from './action'
import type { AuditRequest } from './AuditDialog.vue'
import { audit, confirmGoods, remove, resubmit, revoke } from './readyMade'

interface Document { id: number, status: number }

/**
 * `vi.mock` is moved above the imports, so its factories can only use what `vi.hoisted` has made
 * by then.
 */
const requests = vi.hoisted(() => ({ resubmitdoc: vi.fn(), verifydingdingchecksend: vi.fn() }))
const dialogs = vi.hoisted(() => ({ ask: vi.fn(), tell: vi.fn() }))
vi.mock('@/kw/api/orderDocApi', () => requests)
vi.mock('@/kw/api/docHistoryApi', () => requests)
vi.mock('@/kw/locale/dialogs', () => dialogs)

const waiting: Document = { id: 7, status: 3 }
const isOffered = ({ status }: Document) => status === 3

// The answer to `ask` and the rights are set again before each test; `audit` refuses at once when
// the right is lacking.
beforeEach(() => {
  vi.clearAllMocks()
  dialogs.ask.mockResolvedValue(true)
  store('profile', { rights: '1'.repeat(300) })
})

it('has changed a document that was submitted again, also when the work platform did not take it', async () => {
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '钉钉审核', itemV: '1' }]))
  requests.resubmitdoc.mockResolvedValue({ data: { status: true } })
  requests.verifydingdingchecksend.mockRejectedValue(new RequestEnded())
  const { run } = resubmit<Document>('rk', { id: ({ id }) => id, isOffered: () => true })
  expect(await run(waiting, {} as Scene<Document>)).toBe(true)
  // The same error now comes from the submission itself, which lies outside the `try` of
  // `handOver`, and so it must reach the caller.
  requests.resubmitdoc.mockRejectedValue(new RequestEnded())
  await expect(run(waiting, {} as Scene<Document>)).rejects.toThrow(RequestEnded)
})

it('ends with the answer of the server, not with the message about it', async () => {
  // Nobody moves the fake clock on, so a `run` that waited for a timer of its message would never
  // end.
  vi.useFakeTimers()
  const { run } = remove<Document>({ isOffered, send: async () => undefined, done: '删除成功' })
  expect(await run(waiting, {} as Scene<Document>)).toBe(true)
  vi.useRealTimers()
})

it('takes nothing back that a colleague has changed while the question was open', async () => {
  const send = vi.fn()
  const { run } = revoke<Document>({ isOffered, send })
  const scene = (isAsSeen: boolean) => ({ reread: async () => ({ isAsSeen }) }) as unknown as Scene<Document>
  expect(await run(waiting, scene(false))).toBe(false)
  expect(send).not.toHaveBeenCalled()
  expect(dialogs.tell).toHaveBeenCalledWith('单据刚刚有变动，请核对后再操作')
  expect(await run(waiting, scene(true))).toBe(true)
})

it('sends a verdict only about what the auditor has seen', async () => {
  const send = vi.fn()
  const lines = vi.fn().mockResolvedValue([{ hpid: 1, msl: 5, kcsl: 9 }])
  const { run } = audit<Document>('rk', { isOffered, send, lines })
  const verdict = { hasPassed: true, remark: '' }
  const openDetail = vi.fn()
  const scene = (isAsSeen: boolean) => ({
    audit: (request: AuditRequest) => request.send(verdict), reread: async () => ({ document: waiting, isAsSeen }), openDetail,
  }) as unknown as Scene<Document>
  // The document itself looks different, so the user sees the change on the spot and is not led to
  // the detail.
  expect(await run(waiting, scene(false))).toBe(false)
  expect(openDetail).not.toHaveBeenCalled()

  // `run` reads the lines twice, first at its start and again with the verdict. The single answer
  // serves the first reading, so `hpid` 2 turns into 1. Cards do not show that, and the detail is
  // opened.
  lines.mockResolvedValueOnce([{ hpid: 2, msl: 5, kcsl: 9 }])
  expect(await run(waiting, scene(true))).toBe(false)
  expect(openDetail).toHaveBeenCalledOnce()
  expect(send).not.toHaveBeenCalled()
  expect(dialogs.tell).toHaveBeenCalledTimes(2)

  // Only the stock differs, 4 and then 9, and `linesInWords` leaves it out, so the verdict is
  // sent.
  lines.mockResolvedValueOnce([{ hpid: 1, msl: 5, kcsl: 4 }])
  expect(await run(waiting, scene(true))).toBe(true)
  expect(send).toHaveBeenCalledWith(waiting, verdict)
})

describe('confirming that goods have gone', () => {
  const send = vi.fn()
  const { run } = confirmGoods<Document>({ caption: '确认出库', question: '是否已完成出库？', isOffered, send })
  // `isAsSeen` can stay false, as `confirmGoods` looks at nothing but the `document`.
  const scene = (document?: Document) => ({ reread: async () => ({ document, isAsSeen: false }) }) as unknown as Scene<Document>

  beforeEach(() => {
    // Each test starts with one refusal, and every later request succeeds.
    send.mockReset()
    send.mockResolvedValueOnce({ data: { status: false, errorMsg: '库存不足' } }).mockResolvedValue({ data: { status: true } })
  })

  it('asks again after a refusal', async () => {
    expect(await run(waiting, scene(waiting))).toBe(true)
    // The second question is the reason the server gave for refusing.
    expect(dialogs.ask.mock.calls).toEqual([['是否已完成出库？'], ['库存不足']])
  })

  // Either the document is gone, or its status 4 is no longer the 3 that `isOffered` wants. The
  // reason is then told, not asked, and nothing is sent again.
  it.each([undefined, { ...waiting, status: 4 }])('ends where the document waits for it no more: %j', async (now) => {
    expect(await run(waiting, scene(now))).toBe(false)
    expect(send).toHaveBeenCalledOnce()
    expect(dialogs.tell).toHaveBeenCalledWith('库存不足')
  })
})
