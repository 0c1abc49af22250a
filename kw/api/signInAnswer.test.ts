/*
 * Checks which sign-in replies yield a session, whose waiting work a new session finds on the
 * device, and which text explains a refusal.
 */
import { describe, expect, it, test } from 'vitest'
import { store } from '@/platform/storage'
import { personIn, type UserProfile } from './session'
import { refusalText, sessionIn } from './signInAnswer'

const session = { access: 'a', token: 't', WebUrl: '', profile: { name: '管理员' } }

describe('sessionIn', () => {
  it.each([
    ['a whole session', 200, session, true],
    ['another HTTP status', 500, session, false],
    ['no access token', 200, { ...session, access: '' }, false],
    ['no request token', 200, { ...session, token: undefined }, false],
    ['no profile', 200, { access: 'a', token: 't' }, false],
    ['a refusal without data', 200, undefined, false],
  ])('with %s', (_, statusCode, resData, isSession) => {
    // `status` is true in each row, so the outcome hangs on the HTTP status and the parts of
    // `resData` alone.
    expect(sessionIn({ statusCode, data: { status: true, resData } }) !== undefined).toBe(isSession)
  })
})

test('what waits on the device is found by its owner, also under a new name, and by nobody else', () => {
  const known = { companyName: '示例仓储', id: 7, userid: '张三' }
  // Stores the profile as a real sign-in would, because the next call compares its answer with the
  // stored one.
  const signIn = (profile: UserProfile) => {
    const found = sessionIn({ statusCode: 200, data: { status: true, resData: { ...session, profile } } })!.profile
    store('profile', found)
    return personIn(found)
  }
  // The order matters: 老张 gets `knownAs` 张三, and 张工 inherits it from that stored profile. A
  // different `isPublic` or `id` breaks the chain, so 李四 counts under his own name.
  for (const [profile, isOwner] of [
    [known, true], [{ ...known, userid: '老张' }, true], [{ ...known, userid: '张工' }, true],
    [{ ...known, userid: '李四', isPublic: true }, false], [{ ...known, userid: '李四', id: 8 }, false],
  ] as const) expect(signIn(profile) === '["示例仓储","张三"]').toBe(isOwner)
})

describe('refusalText', () => {
  // The message inside `resData` goes before the outer `errorMsg`, then `msg`; an empty one is
  // passed over. Status 500 hides the server's own text.
  it.each([
    [200, { errorMsg: '密码错误', msg: '其他' }, '密码错误'],
    [200, { errorMsg: '', msg: '账号已停用' }, '账号已停用'],
    [200, { resData: { errorMsg: '用户已停用' }, errorMsg: '其他' }, '用户已停用'],
    [200, {}, '登录失败，请检查网络或联系管理员'],
    [500, { errorMsg: 'NullReference' }, '服务器报错，请联系管理员,statusCode:500'],
  ])('HTTP %i with %j', (statusCode, texts, shown) => {
    expect(refusalText({ statusCode, data: { status: false, resData: undefined, ...texts } })).toBe(shown)
  })
})
