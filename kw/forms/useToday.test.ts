/*
 * Checks that a date nobody has chosen moves on with the day, both while the form is open and when
 * it comes back from a draft, whereas a chosen or empty one stays.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type Ref, ref } from 'vue'
import { useToday } from './useToday'

const { drafts } = vi.hoisted(() => ({ drafts: { isDateChosen: false } }))
vi.mock('@/platform/navigation', () => ({
  onReturn: () => undefined,
  // Plays the stored draft by writing the flag straight into the ref it is given.
  useDraft: (_: string, isChosen: { value: boolean }) => { isChosen.value = drafts.isDateChosen },
}))

const followed = (date: Ref<string>, write?: () => string) => effectScope().run(() => useToday(date, write))!

beforeEach(() => {
  // Ten seconds before midnight, so the minute that is advanced below ends on the 3rd.
  vi.useFakeTimers({ now: new Date('2027-01-02T23:59:50') })
  drafts.isDateChosen = false
})
afterEach(() => vi.useRealTimers())

test.each([
  ['that nobody has touched', '2027-01-02', false, '2027-01-03'],
  ['that somebody has chosen', '2027-01-02', true, '2027-01-02'],
  ['that is left to the server', '', false, ''],
])('a date %s, after midnight', (_, start, isChosen, expected) => {
  const date = ref(start)
  const { choose } = followed(date)
  if (isChosen) choose()
  vi.advanceTimersByTime(60_000)
  expect(date.value).toBe(expected)
})

test('a form that comes back the next morning, as somebody has left it', () => {
  const [untouched, chosen] = [ref('2027-1-1'), ref('2027-1-1')]
  followed(untouched, () => '2027-1-2')
  // Has to stand between the two calls, since the mock reads the flag when useDraft is called.
  drafts.isDateChosen = true
  followed(chosen)
  expect([untouched.value, chosen.value]).toEqual(['2027-1-2', '2027-1-1'])
})
