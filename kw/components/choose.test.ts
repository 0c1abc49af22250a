/*
 * Runs choose against a mocked showOverlay and navigation, and reads from the recorded calls which
 * lists were handed over. The test and the navigation mock share `screen.top`, which changes
 * midway.
 */
import { expect, test, vi } from 'vitest'
import { showOverlay } from '@/platform/feedback'
import { choose } from './choose'

const screen = vi.hoisted(() => ({ top: 'drawer' }))
vi.mock('@/platform/feedback', () => ({ showOverlay: vi.fn(() => Promise.resolve()) }))
// The top is copied at the call, so the returned check turns false once `screen.top` goes from
// 'drawer' to 'list'.
vi.mock('@/platform/navigation', () => ({
  rememberTop() {
    const { top } = screen
    return () => screen.top === top
  },
}))

test('entries that arrive late open no list over the next one, nor over what lay below the drawer', async () => {
  let resolve: (entries: string[]) => void = () => undefined
  const entries = new Promise<string[]>((done) => { resolve = done })
  const late = choose(() => entries)
  await choose(['at hand'])
  resolve(['late'])
  await late
  const left = choose(() => Promise.resolve(['from the drawer']))
  screen.top = 'list'
  await left
  await choose(() => Promise.resolve(['fetched']))
  expect(vi.mocked(showOverlay).mock.calls.map(([, given]) => given)).toMatchObject([{ options: ['at hand'] }, { options: ['fetched'] }])
})
