import { expect, test, vi } from 'vitest'
import { showOverlay } from '@/platform/feedback'
import { choose } from './choose'

vi.mock('@/platform/feedback', () => ({ showOverlay: vi.fn(() => Promise.resolve()) }))

test('entries that arrive late open no list over the next one', async () => {
  let resolve: (entries: string[]) => void = () => undefined
  const entries = new Promise<string[]>((done) => { resolve = done })
  const late = choose(() => entries)
  await choose(['at hand'])
  resolve(['late'])
  await late
  await choose(() => Promise.resolve(['fetched']))
  expect(vi.mocked(showOverlay).mock.calls.map(([, given]) => given)).toMatchObject([{ options: ['at hand'] }, { options: ['fetched'] }])
})
