// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { toast } from './feedback/toast'
import { openAppManagement, pickPeople, shareToWeChat } from './workPlatforms'

const host = window as unknown as Record<string, unknown>

afterEach(() => {
  // The module looks up wx at each call, so one left behind would make the next test run as if
  // inside WeCom.
  delete host.wx
  vi.unstubAllGlobals()
})

it('asks WeCom for people and takes its answer as text or record; a cancelled choice gives nothing', async () => {
  const userList = [{ openUserId: 'wo1' }]
  // One reply for each call, in order: the list as JSON text, the list as a record, and a
  // cancellation without any result.
  const replies = [{ result: JSON.stringify({ userList }) }, { result: { userList } }, { err_msg: 'x:cancel' }]
  const invoke = vi.fn((_name: string, _request: object, answer: (reply: object) => void) => answer(replies.shift()!))
  host.wx = { invoke }
  expect(await pickPeople(['wo2'])).toEqual(userList)
  expect(await pickPeople([])).toEqual(userList)
  expect(await pickPeople([])).toBeUndefined()
  expect(invoke.mock.calls[0]![1]).toMatchObject({ fromDepartmentId: 0, mode: 'multi', selectedOpenUserIds: ['wo2'] })
})

it('tells why WeCom did not open the app management', async () => {
  // Without wx there is nothing to ask, and the failure is made up on the spot.
  expect(await openAppManagement()).toEqual({ errCode: '-1' })
  const replies = [{ err_msg: 'openAppManage:ok' }, { err_msg: 'openAppManage:fail', errCode: -1 }]
  host.wx = { invoke: (_: string, __: object, answer: (reply: object) => void) => answer(replies.shift()!) }
  expect(await openAppManagement()).toBeUndefined()
  // The numeric -1 of the reply comes back as text, so callers compare one type.
  expect(await openAppManagement()).toMatchObject({ errCode: '-1' })
})

it('shares the address of a screen, or copies it where nothing can share', async () => {
  // Rejects as a closed share list does; sharing must still resolve.
  const share = vi.fn(() => Promise.reject(new DOMException('closed', 'AbortError')))
  const writeText = vi.fn(() => Promise.resolve())
  // The path is already encoded: %2B must arrive as it is, neither decoded nor encoded again.
  const url = `${window.location.href.split('#')[0]}#/pages/empty/empty?jsondata=a%2Bb`
  vi.stubGlobal('navigator', { share, clipboard: { writeText } })
  await shareToWeChat({ title: '邀请', path: '/pages/empty/empty?jsondata=a%2Bb' })
  expect(share).toHaveBeenCalledWith({ title: '邀请', url })

  vi.useFakeTimers()
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  // Not awaited yet, because sharing ends only after its toast: advancing by 0 lets the copy
  // finish and the toast show, and running the timers lets it go.
  const shared = shareToWeChat({ title: '邀请', path: '/pages/empty/empty?jsondata=a%2Bb' })
  await vi.advanceTimersByTimeAsync(0)
  expect(writeText).toHaveBeenCalledWith(`邀请\n${url}`)
  expect(toast.value?.text).toContain('已复制')
  await vi.runAllTimersAsync()
  await shared
  vi.useRealTimers()
})
