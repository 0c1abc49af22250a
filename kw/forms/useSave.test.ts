/*
 * Checks when save of useSave really sends: once for hurried taps, and after a lost answer to a
 * new record only once the user has been asked. Navigation, dialogs and watermarks are mocked, so
 * the counts of `send`, `lookUp` and `showChoice` tell which way a save went.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { showChoice } from '@/platform/feedback'
import { useSave } from './useSave'

const close = vi.hoisted(() => vi.fn())
vi.mock('@/platform/navigation', () => ({ useClose: () => close, useDraft: vi.fn(), useSaved: () => vi.fn(), storeDrafts: vi.fn(), useBackKey: vi.fn() }))
vi.mock('@/platform/feedback', () => ({ showChoice: vi.fn() }))
vi.mock('@/kw/locale/dialogs', () => ({ tell: async () => undefined }))
vi.mock('@/kw/pictures', () => ({ areWatermarked: async () => true }))

beforeEach(() => vi.clearAllMocks())

const lost = new RequestEnded({ answered: false })
const refused = new RequestEnded({ refusal: 'no' })

it('sends once for two taps, also while it still checks what is missing', async () => {
  let complete!: (isComplete: boolean) => void
  const send = vi.fn(async () => 7)
  const { save } = useSave({ isComplete: () => new Promise((resolve) => { complete = resolve }), send, done: 'done', lookUp: vi.fn() })
  // The first call reaches isComplete before it returns, so `complete` is set by now, and the
  // second call finds the check still running.
  const saves = [save(), save()]
  complete(true)
  await Promise.all(saves)
  // This one must return at once: another check would wait for a promise that nobody resolves.
  await save()
  expect(send).toHaveBeenCalledTimes(1)
  expect(close).toHaveBeenCalledTimes(1)
})

it.each([
  { name: 'a lost answer to a new record', error: lost, isNew: true, asks: true },
  { name: 'a refusal', error: refused, isNew: true, asks: false },
  { name: 'a lost answer to a change', error: lost, isNew: false, asks: false },
])('asks before it sends again after $name: $asks', async ({ error, isNew, asks }) => {
  const send = vi.fn().mockRejectedValueOnce(error)
  const lookUp = vi.fn()
  const renew = vi.fn()
  const { save } = useSave({ send, renew, lookUp: isNew ? lookUp : undefined })
  await expect(save()).rejects.toBe(error)
  expect(renew).toHaveBeenCalledTimes(error === refused ? 1 : 0)
  // False is the answer that opens the list instead of sending.
  vi.mocked(showChoice).mockResolvedValue(false)
  await save()
  expect(lookUp).toHaveBeenCalledTimes(asks ? 1 : 0)
  expect(send).toHaveBeenCalledTimes(asks ? 1 : 2)
  // Having looked, the user is not asked again, and `send` goes from 1 to 2. In the other rows it
  // already stands at 2 and must stay there.
  await save()
  expect(showChoice).toHaveBeenCalledTimes(asks ? 1 : 0)
  expect(send).toHaveBeenCalledTimes(2)
})
