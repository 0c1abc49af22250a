/*
 * Drives useSave through taps, failures and further tries, and counts how often it sends, asks and
 * closes. Screens, dialogs and session are mocked, while useLostAnswer and lostAnswers run for
 * real. The set of unanswered kinds in lostAnswers therefore outlives a single test, and a test
 * that leaves an entry behind can make a later one ask.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { showChoice } from '@/platform/feedback'
import { useSave } from './useSave'

const close = vi.hoisted(() => vi.fn())
vi.mock('@/platform/navigation', () => ({ useClose: () => close, useDraft: vi.fn(), useSaved: () => vi.fn(), storeDrafts: vi.fn(), useBackKey: vi.fn() }))
vi.mock('@/platform/feedback', () => ({ showChoice: vi.fn() }))
vi.mock('@/kw/locale/dialogs', () => ({ tell: async () => undefined }))
vi.mock('./roadsOfForms', () => ({ fetchRoadsOfForms: vi.fn() }))
vi.mock('@/kw/pictures', () => ({ areWatermarked: async () => true }))
/**
 * Part of the key in lostAnswers: kind `rk` is kept as `one rk` until a test changes the account.
 */
const session = vi.hoisted(() => ({ account: 'one' }))
vi.mock('@/kw/api/session', () => ({ readSession: () => session.account, accountOf: (account: string) => account }))

const phone = { onLine: true }
vi.stubGlobal('navigator', phone)

beforeEach(() => vi.resetAllMocks())

const lost = new RequestEnded({ answered: false })
const refused = new RequestEnded({ refusal: 'no' })

it('sends once for two taps, also while it still checks what is missing', async () => {
  let complete!: (isComplete: boolean) => void
  const send = vi.fn(async () => 7)
  const { save } = useSave({ isComplete: () => new Promise((resolve) => { complete = resolve }), send, done: 'done', lookUp: vi.fn(), kind: 'rk' })
  const saves = [save(), save()]
  complete(true)
  await Promise.all(saves)
  // By now `isChecking` is false again, so it is `saving` that must stop this call. Otherwise it
  // would wait for a second `complete` that nobody calls.
  await save()
  expect(send).toHaveBeenCalledTimes(1)
  expect(close).toHaveBeenCalledTimes(1)
})

it.each([
  { name: 'a lost answer to a new record', error: lost, isNew: true, asks: true },
  { name: 'a refusal', error: refused, isNew: true, asks: false },
  { name: 'a record that never left a phone without network', error: lost, isNew: true, onLine: false, asks: false },
  { name: 'a lost answer to a change', error: lost, isNew: false, asks: false },
])('asks before it sends again after $name: $asks', async ({ error, isNew, onLine = true, asks }) => {
  const send = vi.fn().mockRejectedValueOnce(error)
  const lookUp = vi.fn()
  const renew = vi.fn()
  const { save } = useSave({ send, renew, lookUp: isNew ? lookUp : undefined, kind: 'rk' })
  phone.onLine = onLine
  await expect(save()).rejects.toBe(error)
  // useLostAnswer reads `onLine` just before it sends, so the network may come back only after the
  // first try has ended.
  phone.onLine = true
  expect(renew).toHaveBeenCalledTimes(error === refused ? 1 : 0)
  vi.mocked(showChoice).mockResolvedValue(true)
  await save()
  expect(lookUp).toHaveBeenCalledTimes(asks ? 1 : 0)
  expect(send).toHaveBeenCalledTimes(asks ? 1 : 2)
})

it('asks again until a record is stored, whatever else somebody does', async () => {
  const send = vi.fn().mockRejectedValueOnce(lost).mockRejectedValueOnce(refused)
  const { save } = useSave({ send, lookUp: vi.fn(), kind: 'rk', goOn: vi.fn() })
  await expect(save()).rejects.toBe(lost)
  // The answer to the dialog, then the sends so far. Undefined, a dialog closed without a choice,
  // sends nothing, just as looking first does. The refusal at the second send settles that try
  // only: the first may still be stored, so the question comes again.
  const questions: [looksFirst: boolean | undefined, sent: number][] = [[true, 1], [undefined, 1], [false, 2], [true, 2], [false, 3]]
  for (const [looksFirst, sent] of questions) {
    vi.mocked(showChoice).mockResolvedValueOnce(looksFirst)
    await save().catch((error) => expect(error).toBe(refused))
    expect(send).toHaveBeenCalledTimes(sent)
  }
  expect(showChoice).toHaveBeenCalledTimes(questions.length)
})

it('leaves the question to the next form of the same kind and account, which asks it once', async () => {
  // Each call makes a new form, so the question can reach it only through lostAnswers.
  const save = (kind: string, { isNew = true, send = vi.fn() } = {}) =>
    useSave({ send, lookUp: isNew ? vi.fn() : undefined, kind: () => kind }).save()
  await expect(save('rk', { send: vi.fn().mockRejectedValue(lost) })).rejects.toBe(lost)
  await save('ck')
  await save('rk', { isNew: false })
  session.account = 'other'
  await save('rk')
  session.account = 'one'
  expect(showChoice).not.toHaveBeenCalled()
  // Asking takes `one rk` out of the set. The reset mock answers undefined, so this form sends
  // nothing, and the next one finds no entry and does not ask.
  await save('rk')
  await save('rk')
  expect(showChoice).toHaveBeenCalledOnce()
})
