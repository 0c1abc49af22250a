/*
 * Checks the lock with work that the test ends itself.
 */
import { expect, it, vi } from 'vitest'
import { useSaveLock } from './saving'

vi.mock('./navigation', () => ({ useBackKey: vi.fn() }))

it('locks a form until its work has ended, well or badly, and lets the next one follow at once', async () => {
  const { saving, lockWhile } = useSaveLock()
  let answer!: () => void
  const work = vi.fn(() => new Promise<void>((resolve) => { answer = resolve }))
  const saved = lockWhile(work)
  // Returns at once: both calls lock the same record, undefined.
  await lockWhile(work)
  expect(work).toHaveBeenCalledTimes(1)
  expect(saving.value).toBe(true)
  answer()
  await saved
  // Success unlocks in a timeout, later than `saved` resolves; failure unlocks before the error is
  // passed on.
  await vi.waitFor(() => expect(saving.value).toBe(false))

  await expect(lockWhile(() => Promise.reject(new Error('refused')))).rejects.toThrow('refused')
  expect(saving.value).toBe(false)
  void lockWhile(work)
  expect(work).toHaveBeenCalledTimes(2)
})
