import { describe, expect, it } from 'vitest'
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
    expect(sessionIn({ statusCode, data: { status: true, resData } }) !== undefined).toBe(isSession)
  })
})

describe('refusalText', () => {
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
