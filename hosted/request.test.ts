// @vitest-environment happy-dom
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { toast } from '@/platform/feedback/toast'
import { chooseFrontEnd } from './frontEnd'
import { request } from './request'

/**
 * Stands in for the network in all tests. `mockReset` forgets calls and answers before each one
 * and returns the mock itself.
 */
const fetched = vi.fn<typeof fetch>()

function answer(body: unknown, status = 200): void {
  // Text goes out as it is, so "<html>" reaches the reader as no JSON. A body can be read only
  // once, so this serves one request for each test.
  fetched.mockResolvedValue(new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }))
}

beforeEach(() => {
  vi.stubGlobal('fetch', fetched.mockReset())
  toast.value = undefined
  chooseFrontEnd('stock')
  localStorage.clear()
  // Address and token differ between the two keys, so a request that reads the wrong one shows in
  // both.
  localStorage.setItem('userInfo', '{"WebUrl":"https://one.example/","token":"1"}')
  localStorage.setItem('userInfo2', '{"WebUrl":"https://two.example/sub/","token":"2"}')
})

test.each([
  ['Datadisplay', 'https://one.example/api/App/Ck/appbindck?isAll=true&ckname=', 'Bearer 1'],
  ['stock', 'https://two.example/sub/api/Ck/appbindck?isAll=true&ckname=', 'Bearer 2'],
] as const)('%s asks where its own session says', async (name, address, authorization) => {
  // The choice is a variable of the module and outlives a test, hence the reset to `stock` before
  // each.
  chooseFrontEnd(name)
  answer({ status: 1 })
  await request('GET', 'Ck/appbindck?isAll=true', { ckname: '' })
  expect(fetched).toHaveBeenCalledWith(address, expect.objectContaining({ headers: { Authorization: authorization } }))
})

describe('an answer', () => {
  // The status in the body decides, not that of HTTP: 1 with 500 is taken. The empty rows are
  // filled in because this is no change.
  test.each([[{ status: true }, 200], [{ status: 1 }, 500], [{ status: '1' }, 200]])('%j with HTTP status %i is taken', async (body, status) => {
    answer(body, status)
    await expect(request('POST', 'salehprank', {})).resolves.toHaveProperty('resData.rows', [])
  })

  // `msg` comes first, `errorMsg` when it is empty, and the general text when neither is there or
  // the body is unreadable.
  test.each([
    [{ status: false, msg: '无权限', errorMsg: '其他' }, '无权限'],
    [{ status: '0', msg: '', errorMsg: '库位已占用' }, '库位已占用'],
    [{}, '请求错误,请联系管理员'],
    ['<html>', '请求错误,请联系管理员'],
  ])('%j is shown as "%s", and ends the request', async (body, text) => {
    answer(body)
    await expect(request('POST', 'salehprank', {})).rejects.toBeInstanceOf(RequestEnded)
    expect(toast.value?.text).toBe(text)
  })
})

test('without a readable session nothing is sent, and without an answer nothing is said', async () => {
  fetched.mockRejectedValue(new TypeError('Failed to fetch'))
  await expect(request('GET', 'saleprofit')).rejects.toMatchObject({ answered: false })
  expect(toast.value).toBeUndefined()
  // Forgets the call made so far but keeps the failing answer, so the last line counts only what
  // follows the broken session.
  fetched.mockClear()
  localStorage.setItem('userInfo2', '{"WebUrl":')
  await expect(request('GET', 'saleprofit')).rejects.toMatchObject({ answered: true })
  expect(toast.value?.text).toBe('登录消息获取失败')
  expect(fetched).not.toHaveBeenCalled()
})

test('a question is asked again when the host hands in another session meanwhile, a change is not', async () => {
  const sent = () => fetched.mock.calls.map(([, init]) => (init!.headers as Record<string, string>).Authorization)
  // Each answer finds token 3 stored. The question sent with 2 is repeated with 3 and then ends,
  // as the token no longer differs. The change sent with 2 goes out once.
  fetched.mockImplementation(() => {
    localStorage.setItem('userInfo2', '{"WebUrl":"https://two.example/","token":"3"}')
    return Promise.resolve(new Response('{"status":1}'))
  })
  await request('GET', 'saleprofit')
  expect(sent()).toEqual(['Bearer 2', 'Bearer 3'])
  localStorage.setItem('userInfo2', '{"WebUrl":"https://two.example/","token":"2"}')
  await request('POST', 'Kw/add', {}, { isChange: true })
  expect(sent()).toEqual(['Bearer 2', 'Bearer 3', 'Bearer 2'])
})
