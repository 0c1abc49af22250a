import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useSaveLock } from './saving'

vi.mock('./navigation', () => ({ useBackKey: vi.fn() }))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

it('locks a form until its save has ended and it had time to close', async () => {
  const { saving, save } = useSaveLock()
  let answer!: () => void
  const action = vi.fn(() => new Promise<void>((resolve) => {
    answer = resolve
  }))
  save(action)
  vi.advanceTimersByTime(10_000)
  await save(action)
  expect(action).toHaveBeenCalledTimes(1)

  answer()
  await vi.advanceTimersByTimeAsync(100)
  await save(action)
  expect(action).toHaveBeenCalledTimes(1)

  await vi.advanceTimersByTimeAsync(500)
  expect(saving.value).toBe(false)
  save(action)
  expect(action).toHaveBeenCalledTimes(2)
})

it('opens the lock at once when the server refuses, or when nothing closes', async () => {
  const { saving, save } = useSaveLock()
  await save(async () => false)
  vi.advanceTimersByTime(0)
  expect(saving.value).toBe(false)
  await expect(save(() => Promise.reject(new Error('refused')))).rejects.toThrow('refused')
  expect(saving.value).toBe(false)
})
