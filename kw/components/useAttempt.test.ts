import { expect, test } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { useAttempt } from './useAttempt'

test('only the latest attempt counts, in whatever order answers arrive', async () => {
  const asked: { resolve: (figure: number) => void, reject: (error: Error) => void }[] = []
  const { answer, hasFailed, refusal, attempt } = useAttempt(() => new Promise<number>((resolve, reject) => {
    asked.push({ resolve, reject })
  }))
  const refused = attempt().catch(() => undefined)
  const late = attempt()
  const last = attempt()
  asked[0]!.reject(new RequestEnded({ refusal: '无权限' }))
  asked[2]!.resolve(3)
  asked[1]!.resolve(2)
  await Promise.all([refused, late, last])
  expect([answer.value, hasFailed.value]).toEqual([3, false])

  const again = attempt().catch(() => undefined)
  asked[3]!.reject(new RequestEnded({ refusal: '无权限' }))
  await again
  expect([hasFailed.value, refusal.value]).toEqual([true, '无权限'])
})
