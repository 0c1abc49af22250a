// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick, type Ref, ref } from 'vue'
import { type Environment, question, type Warehouse } from '@/statistics/environment'
import { chooseFrontEnd } from '../frontEnd'
import { keepUserInfo } from '../hostUserInfo'
import { useHostedEnvironment } from './environment'
import type { HostedScreen } from './habits'

/**
 * Steers the mocked query: with 'screen' it claims to have whatever key is asked for, among them
 * the `condition` by which the analysis knows that another screen has opened it.
 */
const opened = { by: 'host' }

vi.mock('../HostedPage.vue', () => ({ default: {} }))
// `onShow` calls back at once here, so a screen that begins by itself reads the user info twice
// during setup.
vi.mock('@/platform/navigation', () => ({
  onShow: (show: () => void) => show(), useQuery: () => ({ has: () => opened.by === 'screen' }), rememberStack: () => () => false,
}))

/**
 * What is published to the host ends up on `window` by name, so the tests call it there as a host
 * would.
 */
const host = window as unknown as Record<string, (value: unknown) => void>

beforeEach(() => {
  localStorage.clear()
  opened.by = 'host'
  chooseFrontEnd('stock')
})

/**
 * Attends inside the setup of a small mounted component, because the environment registers its
 * watchers there. The warehouse starts as 7, so a 7 in an expectation means that no choice has
 * replaced it.
 */
function open(screen: HostedScreen) {
  const warehouse: Ref<Warehouse> = ref({ ckid: 7, ckName: '一号仓' })
  const load = vi.fn()
  const takeGoodsType = vi.fn()
  let environment!: Environment
  createApp({
    setup() {
      environment = useHostedEnvironment(screen)
      environment.attend({ load, warehouse })
      environment.attendGoodsType(takeGoodsType)
      return () => null
    },
  }).mount(document.createElement('div'))
  // Loads during setup are counted apart and then cleared, so that later counts hold only what
  // came after the opening.
  const loadsAtOnce = load.mock.calls.length
  load.mockClear()
  return { warehouse, load, takeGoodsType, loadsAtOnce, showsAmounts: environment.showsAmounts, ask: environment.ask }
}

// An empty name drops the id 12 for the screen's own value for all warehouses. Type 2 is no
// warehouse for `goodsRanking`, which does not even load. `documentTypes` keeps its 7 on Android
// but loads all the same, and on iOS takes the 12 without looking at the type.
test.each<[HostedScreen, object, number | string, number | string, loads: number]>([
  ['overview', { type: '1', id: '12', name: '二号仓' }, '12', '12', 1],
  ['analysis', { type: '1', id: '12', name: '二号仓' }, 12, 12, 1],
  ['periods', { type: '1', id: '12', name: '二号仓' }, '12', 12, 1],
  ['ranking', { type: '1', id: '12', name: '' }, 0, 0, 1],
  ['goodsRanking', { type: '1', id: '12', name: '' }, '', '', 1],
  ['goodsRanking', { type: '2', id: '12', name: '文具' }, 7, 7, 0],
  ['documentTypes', { type: '2', id: '12', name: '二号仓' }, 7, '12', 1],
])('%s takes %j as warehouse %j from Android, %j from iOS', (screen, choice, android, ios, loads) => {
  for (const [call, value, expected] of [['getType', choice, android], ['getTypeIos', JSON.stringify(choice), ios]] as const) {
    const { warehouse, load } = open(screen)
    host[call]!(value)
    expect(warehouse.value.ckid).toBe(expected)
    expect(load).toHaveBeenCalledTimes(loads)
    // Text that breaks off is no choice, so the count must stay where it was.
    host.getTypeIos!('{"name":')
    expect(load).toHaveBeenCalledTimes(loads)
  }
})

// Stored user info alone does not start an analysis that the host has opened. An empty object
// already counts as word from the host: with it `documentTypes` hides the amounts that it shows
// without any.
test.each<[HostedScreen, by: string, stored: string | undefined, loads: number, showsAmounts: boolean]>([
  ['analysis', 'host', '{"IsManageMsl":"true"}', 0, true],
  ['analysis', 'screen', '{"IsManageMsl":"true"}', 1, false],
  ['analysis', 'screen', undefined, 1, true],
  ['documentTypes', 'screen', undefined, 1, true],
  ['documentTypes', 'screen', '{}', 1, false],
  ['periods', 'screen', undefined, 1, false],
  ['periods', 'screen', '{"IsManageMsl":"false"}', 1, true],
])('%s, opened by a %s after %s: loads %i times, shows amounts: %s', (screen, by, stored, loads, showsAmounts) => {
  opened.by = by
  if (stored) localStorage.setItem('userInfo', stored)
  const opening = open(screen)
  expect(opening.loadsAtOnce).toBe(loads)
  expect(opening.showsAmounts()).toBe(showsAmounts)
})

test('the host says when amounts show, and the text "false" alone does it', () => {
  const overview = open('overview')
  // No user info is stored at this point, so the amounts, shown until now, go away with the first
  // warehouse.
  host.postCK!('{"id":3,"name":"三号仓"}')
  expect(overview.warehouse.value).toEqual({ ckid: 3, ckName: '三号仓' })
  expect(overview.showsAmounts()).toBe(false)

  const analysis = open('analysis')
  for (const [value, shown] of [['"false"', true], ['false', false], ['"true"', false]] as const) {
    const text = `{ "IsManageMsl": ${value} }`
    host.userInfo!(text)
    expect(analysis.showsAmounts()).toBe(shown)
    expect(localStorage.getItem('userInfo')).toBe(text)
  }
  // Each of the three readable texts has loaded once; this one must not add a fourth.
  host.userInfo!('nonsense{')
  expect(analysis.load).toHaveBeenCalledTimes(3)
})

test('a goods type counts whenever the host names one, also the same again', () => {
  const { warehouse, load, takeGoodsType } = open('goodsTypes')
  for (const name of ['文具', '文具', '']) host.getType!({ type: '2', id: 5, name })
  expect(takeGoodsType.mock.calls).toEqual([['文具'], ['文具'], ['']])
  expect(load).toHaveBeenCalledTimes(3)
  expect(warehouse.value.ckid).toBe(7)
})

test('what was due is asked again with each new session, and the first one brings the amounts', async () => {
  const session = async (token: string, IsManageMsl: string) => {
    keepUserInfo('userInfo2', JSON.stringify({ WebUrl: '/', token }))
    keepUserInfo('userInfo', JSON.stringify({ IsManageMsl }))
    await nextTick()
  }
  const { load, showsAmounts } = open('ranking')
  expect(showsAmounts()).toBe(false)
  await session('1', 'false')
  expect([load.mock.calls.length, showsAmounts()]).toEqual([1, true])
  // The same token again loads nothing. The amounts stay although the text now says "true",
  // because the watcher follows only whether there is user info, not what it says.
  await session('1', 'true')
  await session('2', 'true')
  expect([load.mock.calls.length, showsAmounts()]).toEqual([2, true])
})

test('an answer without anything in it is an empty one', async () => {
  localStorage.setItem('userInfo2', '{"WebUrl":"https://one.example/"}')
  // `ask` merely unpacks `resData`, so the empty rows must already be in what `request` gives.
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('{"status":true,"resData":null}')))
  await expect(open('overview').ask(question('appckinfoanalyse', { ckid: 0 }))).resolves.toHaveProperty('rows', [])
})
