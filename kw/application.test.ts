// @vitest-environment happy-dom
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { loginBehind } from '@/kw/api/generalApi'
import { launchState, readAuthInfo } from '@/kw/api/launchState'
import { changeProfile, readProfile, readSession, removeSession, type UserProfile } from '@/kw/api/session'
import { activeLanguage, setLanguage } from '@/kw/locale'
import { showModal } from '@/platform/feedback'
import { beginWork } from '@/platform/navigation'
import { clearStored, readStored, store } from '@/platform/storage'
import { launch, loginInit, renewProfile } from './application'

// The bare `hasWork` returns undefined, which counts as no waiting work. `relaunch` and
// `openScreen` are not offered, so a test that strays onto a path using them fails.
vi.mock('@/platform/navigation', () => ({ beginWork: vi.fn(), hasWork: vi.fn() }))
vi.mock('@/platform/feedback', () => ({ showModal: vi.fn() }))
vi.mock('@/kw/api/generalApi', () => ({ login: vi.fn(), loginBehind: vi.fn() }))
vi.mock('@/kw/pictures/savePictures', () => ({ resumePictures: vi.fn() }))

/**
 * The token is the same for everybody; the renewal test overrides it to see which session was
 * stored.
 */
const answerFor = (profile: UserProfile) => ({ access: 'a', token: 't', WebUrl: 'https://example.com/', profile })

// Nobody waits for what is fetched behind the screens.
afterAll(() => vi.dynamicImportSettled())

beforeEach(() => {
  clearStored()
  vi.clearAllMocks()
})

describe('the first screen', () => {
  const simple = { isPublic: true, isLy: true }

  // An invited colleague gets the guide, but a simple account goes to the requisitions even in
  // "share" mode. The last row passes without `isHavePulicCkRight`, since that right counts only
  // where `isPubLicUserSeting` is on.
  it.each([
    ['a colleague', {}, 'login', ['/pages/index/index']],
    ['who was invited', {}, 'share', ['/pageC/guideApp/guideApp']],
    ['a simple account', { ...simple, isHavePulicCkRight: true, isPubLicUserSeting: true }, 'share', ['/pageA/public/public?hiden=true']],
    ['a simple account, where nobody restricts them', simple, 'login', ['/pageA/public/public?hiden=true']],
  ] as const)('of %s', async (_, profile, mode, screen) => {
    await loginInit(answerFor(profile), { mode })
    expect(beginWork).toHaveBeenCalledExactlyOnceWith(...screen)
    expect(readSession()?.profile).toEqual(profile)
  })

  // Either reason is enough for `isRefused`: the first account has `isLy` but lacks the warehouse
  // right while the setting is on, the second lacks `isLy`.
  it.each([
    ['without warehouses', { ...simple, isPubLicUserSeting: true }],
    ['without requisitions', { isPublic: true }],
  ])('stays closed to simple accounts %s, and the device as it was', async (_, profile) => {
    // Somebody has to be signed in first, or there would be nothing for the refused account to
    // overwrite. This sign-in calls `beginWork` itself, hence the clearing of the mocks after it.
    await loginInit(answerFor({ companyName: '甲' }))
    vi.clearAllMocks()
    await loginInit(answerFor(profile), { mode: 'share', authInfo: { companyName: '乙', userName: '' } })
    expect(beginWork).not.toHaveBeenCalled()
    expect(showModal).toHaveBeenCalledOnce()
    // The first sign-in passed no `authInfo`, so an empty one shows that the refused account's
    // names were not stored.
    expect([readSession()?.profile.companyName, readAuthInfo()]).toEqual(['甲', {}])
  })
})

it('keeps the names of a chosen account set only for the company they belong to, and the home screen for the person', async () => {
  const names = () => ['companyName', 'accountName', 'companyNameLast', 'accountNameLast'].map((key) => readStored(key))
  const enter = (name: string) => loginInit(answerFor({ companyName: name }), {
    accountSet: { companyName: name, accountName: `${name}账套` },
  })
  await enter('乙')
  expect(names()).toEqual(['乙', '乙账套', undefined, undefined])
  store('stock', [true])
  // Another company with a chosen account set: the names of 乙 move to the `Last` keys, and `stock`
  // stays because it is among the keys of the person.
  await enter('丙')
  expect(readStored('stock')).toEqual([true])
  expect(names()).toEqual(['丙', '丙账套', '乙', '乙账套'])
  await loginInit(answerFor({ companyName: '丙' }))
  expect(names()[0]).toBe('丙')
  // Without an account set, a change of company keeps only the keys of the device, so all four
  // names and `stock` go.
  await loginInit(answerFor({ companyName: '丁' }))
  expect([...names(), readStored('stock')]).toEqual(Array(5).fill(undefined))
})

it.each([
  ['en', true, 'en_US', 'en_US'],
  ['en-US', true, 'en_US', 'en_US'],
  ['en', false, 'zh_CN', 'zh_CN'],
])('on a device in "%s", several languages %s', async (device, isStartMultilingual, stored, active) => {
  // The active language is carried over from row to row, and the last row expects the one that was
  // active before the sign-in.
  await setLanguage('zh_CN')
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(device)
  await loginInit(answerFor({ isStartMultilingual }))
  expect([readStored('language'), activeLanguage()]).toEqual([stored, active])
})

it('leaves the next user nothing of the former but what belongs to the phone, also after a new start', async () => {
  store('language', 'en_US')
  const signIn = (userid: string) => loginInit(answerFor({ companyName: '甲', userid }), { authInfo: { companyName: '甲', userName: userid } })
  await launch({ corpId: 'ww-9' })
  await signIn('admin')
  store('offsetNum', -2)
  store('historyObj', { cg: ['螺丝'] })
  // The same person again: nothing is cleared. With `keeper` the `userid` differs although the
  // company does not, and the history goes while `offsetNum` stays.
  await signIn('admin')
  expect(readStored('historyObj')).toEqual({ cg: ['螺丝'] })
  await signIn('keeper')
  expect([readStored('historyObj'), readStored('offsetNum')]).toEqual([undefined, -2])
  // Sets the active language apart from the stored one, so that English after the launch can only
  // have come from storage. That launch gets no `corpId` either and has to find the stored one.
  await setLanguage('zh_CN')
  await launch({})
  expect([activeLanguage(), readAuthInfo().corpId, launchState.corpId]).toEqual(['en_US', 'ww-9', 'ww-9'])
})

// Without a session `launch` ignores the stored language and sets Chinese. The profile has no
// `isStartMultilingual`, so `loginInit` then stores the active language over `en_US`.
it('begins in Chinese where nobody is signed in, whatever the last user has read', async () => {
  removeSession()
  store('language', 'en_US')
  await launch({})
  await loginInit(answerFor({}))
  expect([readStored('language'), activeLanguage()]).toEqual(['zh_CN', 'zh_CN'])
})

// Only a missing rate is replaced; a test for falsiness would turn a rate of 0 into 13.
it.each([[undefined, 13], [0, 0], [6, 6]])('starts with a tax rate: %j becomes %j', async (stored, kept) => {
  store('taxRate', stored)
  await launch({})
  expect(readStored('taxRate')).toBe(kept)
})

it('asks for a newer profile until there is an answer, and only once a sign-in where the user has to sign in himself', async () => {
  const profile = { companyName: '甲', userid: 'admin' }
  const answerBy = (statusCode: number, status?: true) => async () => {
    // A colleague goes on switching.
    if (status) changeProfile({ outdatedAt: 2 })
    return { statusCode, data: { status, resData: status && { ...answerFor(profile), token: 'next' } } }
  }
  await loginInit(answerFor(profile))
  changeProfile({ outdatedAt: 1 })
  const outcomes = []
  // The 502 brings no verdict, so the mark 1 stays. The 200 stores the new token, but the mark has
  // become 2 meanwhile, so the profile still counts as outdated. The first 401 clears the mark and
  // remembers the token `next` as refused; the fourth round returns false without asking.
  for (const answer of [answerBy(502), answerBy(200, true), answerBy(401), answerBy(401)]) {
    vi.mocked(loginBehind).mockImplementationOnce(answer)
    outcomes.push([await renewProfile(), readSession()?.token, readProfile().outdatedAt])
  }
  expect(outcomes).toEqual([[undefined, 't', 1], [undefined, 'next', 2], [false, 'next', undefined], [false, 'next', undefined]])
  expect(loginBehind).toHaveBeenCalledTimes(3)
  // The new sign-in brings back the token `t`, which is not the refused one, so the server is
  // asked again. That call uses up the 401 left over from the fourth round.
  await loginInit(answerFor(profile))
  await renewProfile()
  expect(loginBehind).toHaveBeenCalledTimes(4)
})
