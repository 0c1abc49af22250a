/*
 * Drives `useAttempt` with promises that the test settles by hand, so that overlapping attempts
 * can be answered in a chosen order.
 */
import { expect, test } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { useAttempt } from './useAttempt'

test('only the latest attempt counts, in whatever order answers arrive, and earlier ones end with it', async () => {
  const asked: { resolve: (figure: number) => void, reject: (error: Error) => void }[] = []
  const { answer, hasFailed, refusal, attempt } = useAttempt(() => new Promise<number>((resolve, reject) => {
    asked.push({ resolve, reject })
  }))
  // Reads the answer at the moment each attempt ends; one that ended early would see undefined or
  // 2 instead of 3.
  const seen = [attempt(), attempt(), attempt()].map((end) => end.then(() => answer.value))
  asked[0]!.reject(new RequestEnded({ refusal: '无权限' }))
  asked[1]!.resolve(2)
  setTimeout(() => asked[2]!.resolve(3))
  expect(await Promise.all(seen)).toEqual([3, 3, 3])
  expect(hasFailed.value).toBe(false)

  // The latest attempt rejects towards its caller, too, hence the `catch`.
  const again = attempt().catch(() => undefined)
  asked[3]!.reject(new RequestEnded({ refusal: '无权限' }))
  await again
  expect([hasFailed.value, refusal.value]).toEqual([true, '无权限'])
})
