// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { loadingWhile, showModal, showWaiting } from '@/platform/feedback'
import { closePage, relaunch } from '@/platform/navigation'
import { askAhead } from './askAhead'
import * as history from './docHistoryApi'
import * as general from './generalApi'
import * as goods from './goodsApi'
import { behindScreens, httpRequest, login, uploadFile } from './http'
import { insistOnAnswer } from './insistOnAnswer'
import { RequestEnded } from './requestEnded'
import * as orders from './orderDocApi'
import { type LoginInfo, readSession, removeSession, storeHostSession, storeSession } from './session'
import { settings } from './settings'
import type { SharedView } from './sharedView'
import { addPd } from './stockCountApi'
import type { HttpReply } from './types'

// Texts pass through untranslated, so the assertions can compare with the Chinese wording as the
// code writes it.
vi.mock('@/kw/locale', () => ({ t: (text: string) => text }))
// Both waiting helpers hand the work straight back, and a dialog counts as read at once. Tests
// that need a slow reader replace `showModal` for one call.
vi.mock('@/platform/feedback', () => ({
  loadingWhile: vi.fn((_title: string, work: unknown) => work),
  showWaiting: vi.fn((work: unknown) => work),
  showModal: vi.fn(() => Promise.resolve(true)),
}))
// `vi.mock` is hoisted above the declaration of `page`. That works because `page.session` is read
// only when `pageSession` is called, long after the module has been set up.
vi.mock('@/platform/navigation', () => ({ closePage: vi.fn(), relaunch: vi.fn(), setAside: vi.fn(), pageSession: () => page.session }))
// Any path but `blob:chosen` stands for a picture that can no longer be found.
vi.mock('@/platform/pictures/pictureFiles', () => ({
  pictureFile: (path: string) => path === 'blob:chosen' ? new File(['picture'], 'shelf.jpg') : undefined,
}))

/**
 * `token` and `access` differ so that a test can tell which of them went out, and the slash at the
 * end of `WebUrl` has to be gone before a path is appended.
 */
const session = { token: 'token-1', access: 'access-1', WebUrl: 'https://company.example/' } as LoginInfo
const expired = '登录信息已失效，请重新登录'

const page: { session?: SharedView } = {}

function openLink(url = ''): void {
  page.session = { token: 'link', url }
}

const fetched = vi.fn<typeof fetch>()

/**
 * Each call gets a `Response` of its own, because a body can be read only once. A string goes out
 * as it is, which lets tests send HTML or JSON that breaks off; all else is serialized.
 */
function answer(body: unknown, status = 200): void {
  const text = typeof body === 'string' ? body : JSON.stringify(body)
  fetched.mockImplementation(() => Promise.resolve(new Response(text, { status })))
}

/** The address and the credential of the last request. */
function sent(): (string | null)[] {
  const [address, init] = fetched.mock.lastCall!
  // `Headers.get` gives null for a missing header, which is what the tables expect of a request
  // without a credential.
  return [String(address), new Headers(init?.headers).get('Authorization')]
}

const shown = () => vi.mocked(showModal).mock.calls.map(([dialog]) => dialog.content)

beforeEach(() => {
  vi.useFakeTimers()
  // This drops the recorded calls but keeps the implementations given in the mocks above.
  vi.clearAllMocks()
  vi.stubGlobal('fetch', fetched)
  // `settings` is one object shared by all tests, so it is filled anew here; a host list set by
  // one test would otherwise restrict the shared links of the next.
  Object.assign(settings, { baseUrl: 'https://central.example', sharedViewHosts: [] })
  storeSession(session)
  answer({ status: true })
})

afterEach(() => {
  page.session = undefined
  removeSession()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('what a request goes out with', () => {
  test.each<[string, () => void, boolean, string, string | null]>([
    ['a session', () => {}, true, 'https://company.example', 'Bearer token-1'],
    ['a session, as a guest', () => {}, false, 'https://company.example', null],
    ['nothing, as a guest', removeSession, false, 'https://central.example', null],
    ['a shared view', () => openLink('https://other.example'), true, 'https://other.example', 'Bearer link'],
    ['a shared view without an address', () => openLink(), true, 'https://central.example', 'Bearer link'],
    ['a shared view with a script for an address', () => openLink('javascript:1'), true, 'https://central.example', 'Bearer link'],
    ['a shared view as a guest, whose data no link may lead away', () => {
      // With the session gone, only the link could name a server. Without `needAuth` the page's
      // credential is not looked up, so the central address remains.
      removeSession()
      openLink('https://other.example')
    }, false, 'https://central.example', null],
  ])('%s', async (_, prepare, needAuth, baseUrl, credential) => {
    prepare()
    await httpRequest({ url: '/api/Conf/queryglobal', method: 'GET' }, needAuth)
    expect(sent()).toEqual([`${baseUrl}/api/Conf/queryglobal`, credential])
  })

  test('what goes on behind a shared view belongs to the reader', async () => {
    openLink('https://other.example')
    // `behindScreens` sets its flag only while `ask` runs synchronously. That is enough, since
    // `httpRequest` chooses where to find its credential before its first `await`, and it keeps
    // that choice for judging an expiry, as the 401 below shows.
    const ask = () => behindScreens(() => httpRequest({ url: '/api/Item/gethpimg', method: 'GET' }))
    await ask()
    expect(sent()).toEqual(['https://company.example/api/Item/gethpimg', 'Bearer token-1'])
    answer('', 401)
    await expect(ask()).rejects.toThrow(RequestEnded)
    expect(shown()).toEqual([expired])
  })

  test('a shared link names one of the listed servers only', () => {
    settings.sharedViewHosts = ['example.com']
    // A listed host admits its subdomains, but the match has to begin at a dot: `badexample.com`
    // ends with the same letters as `example.com` and is still turned away to the central address.
    for (const [url, address] of [
      ['https://a.example.com/', 'https://a.example.com/api/x'],
      ['https://badexample.com/', 'https://central.example/api/x'],
    ] as const) {
      openLink(url)
      // Nothing is awaited here, so the request has to reach `fetch` within the same synchronous
      // run for the next line to see it.
      void httpRequest({ url: '/api/x', method: 'GET' })
      expect(sent()[0]).toBe(address)
    }
  })

  test('without a session nothing is sent, and the user signs in again', async () => {
    // This replaces the stored session with a text that cannot be read, after which there is no
    // credential at all.
    storeHostSession('{%E4')
    await expect(httpRequest({ url: '/api/x', method: 'GET' })).rejects.toThrow(RequestEnded)
    // `httpRequest` throws without waiting for the dialog, so the relaunch that follows the
    // reading has to be given time.
    await vi.runAllTimersAsync()
    expect(fetched).not.toHaveBeenCalled()
    expect(showWaiting).not.toHaveBeenCalled()
    expect(shown()).toEqual([expired])
    expect(relaunch).toHaveBeenCalledWith('/pages/empty/empty')
  })
})

describe('how an answer is judged', () => {
  const html = '<html>…</html>'
  const fallback = '请求失败，请检查网络或联系管理员,errCode:'
  const operations = { ...goods, ...history, ...orders, ...general, addPd }
  // The operations are called by name with an empty body, since only the answer matters here. What
  // differs between them is which refusals each one hands back to its caller.
  const call = (key: keyof typeof operations) => (operations[key] as (body: object) => Promise<HttpReply>)({})

  // A truthy status wins over HTTP 500, and `Status` counts as `status`. The other rows are
  // refusals that the operation leaves to its caller, by an error code given as a number or as
  // text, or by rows that came along, as with `addPd`.
  test.each<[keyof typeof operations, unknown, number]>([
    ['queryglobal', { status: true }, 200],
    ['queryglobal', { status: 1 }, 500],
    ['getappcustomclumn', { Status: 1, ResData: 5 }, 200],
    ['addrk', { status: false, errorCode: 2 }, 200],
    ['executeIntoRk', { status: false, errorCode: '-2' }, 200],
    ['requireorderpuredit', { status: false, errorCode: '4' }, 200],
    ['addPd', { status: false, resData: { rows: [{ hpid: 1 }] } }, 200],
    ['rkckcomfirm', { status: false, errorCode: 'any' }, 200],
  ])('%s %j comes back', async (key, body, status) => {
    answer(body, status)
    const reply = await call(key)
    expect(reply).toMatchObject({ statusCode: status, data: body as object })
    expect(showModal).not.toHaveBeenCalled()
  })

  // `msg` goes before `errorMsg`, and without either the fallback ends with the HTTP status.
  // `answered` is false where the reply does not count as the server's own, since the work may
  // have been done all the same; 401 and 403 are the exception, because a token that was not taken
  // means nothing happened.
  test.each<[keyof typeof operations, unknown, number, string, boolean?]>([
    ['addrk', { status: false, errorCode: '3', errorMsg: '单据日期有误' }, 200, '单据日期有误'],
    ['addrk', { status: false, msg: '仓库已停用', errorMsg: '…' }, 200, '仓库已停用'],
    ['addPd', { status: false, resData: { rows: [] } }, 200, `${fallback}200`],
    ['purrequireordereditinit', { status: false, errorCode: '0' }, 200, `${fallback}200`],
    ['HplbUpdate', { status: false, errorCode: '0' }, 200, `${fallback}200`],
    ['addrk', html, 404, `${fallback}404`, false],
    ['addrk', 'null', 200, `${fallback}200`, false],
    ['addrk', '{"status":true,"resDa', 200, `${fallback}200`, false],
    ['addrk', { errorCode: '0', msg: '网关超时' }, 200, '网关超时', false],
    ['queryglobal', { status: false, msg: '稍后再试' }, 503, '稍后再试'],
    ['rkckcomfirm', html, 502, '服务器错误！请联系管理员处理', false],
    ['rkckcomfirm', { status: 502, error: 'Bad Gateway' }, 502, '服务器错误！请联系管理员处理', false],
    ['rkckcomfirm', html, 200, `${fallback}200`, false],
    ['queryglobal', '', 403, expired],
    ['queryglobal', { Message: 'Authorization has been denied for this request.' }, 401, expired],
  ])('%s %j with HTTP %i is shown and ends the request', async (key, body, status, text, answered = true) => {
    answer(body, status)
    // `insistOnAnswer` speaks up only for errors that nobody has told yet. Wrapping the call shows
    // that it adds no second dialog to the one from `httpRequest`.
    await expect(insistOnAnswer(call(key))).rejects.toMatchObject({ name: 'RequestEnded', answered })
    expect(shown()).toEqual([text])
  })

  test('the field "resData" also holds what came with capitals', async () => {
    answer({ Status: 1, ResData: { total: 3 } })
    const { data } = await httpRequest({ url: '/api/x', method: 'GET' })
    expect(data).toMatchObject({ status: 1, resData: { total: 3 } })
  })

  // `rows` can be read as an empty list yet must not show up in `JSON.stringify`, or a form that
  // sends the object back would send a field the server never gave.
  test.each([undefined, null, {}, { rows: null }])('%j is an empty list', async (resData) => {
    answer({ status: true, resData })
    const { data } = await general.bindproject()
    expect(data.resData.rows).toEqual([])
    expect(JSON.stringify(data.resData), 'as a form would send it back').toBe('{}')
  })

  // `optionvalues` is marked as bare, so null becomes a list itself and not an object with `rows`.
  // For a change nothing is filled in: `null ?? undefined` in `parseReply` leaves `resData`
  // undefined.
  test('a bare list is empty as one, and a change may be answered with nothing', async () => {
    answer({ status: true, resData: null })
    expect((await general.optionvalues(['颜色'])).data.resData).toEqual([])
    expect((await general.addrk({})).data.resData).toBeUndefined()
  })
})

test('a refusal is told once, also where the last of the questions that went out together comes back when it has been read', async () => {
  let late = 100
  // The first request is answered after 100 ms, the second after 900 and the third after 1700. The
  // first refusal is read at 100, later than the second question was asked at 0, so the second
  // stays silent. The third is asked at 1000, after the reading, and is told again.
  fetched.mockImplementation(() => new Promise((resolve) => {
    setTimeout(() => resolve(new Response('{"status":false,"msg":"发货单不存在"}')), late)
    late += 800
  }))
  const ask = () => orders.shipment_detail({ shipmentId: 1 }).catch(() => undefined)
  void ask()
  void ask()
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toEqual(['发货单不存在'])
  void ask()
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toHaveLength(2)
})

describe('an expired session', () => {
  const request = () => httpRequest({ url: '/api/x', method: 'GET' }).catch(() => {})

  test('is told once for all requests, removed, and leads to the entry screen', async () => {
    answer('', 401)
    // While the dialog is open, `tellOnce` returns false to the other two requests, so only the
    // one that spoke goes on to end the session and relaunch.
    await Promise.all([request(), request(), request()])
    await vi.runAllTimersAsync()
    expect(shown()).toEqual([expired])
    expect(readSession()).toBeUndefined()
    expect(relaunch).toHaveBeenCalledOnce()
  })

  test('that a host app renews while the user reads of it stays', async () => {
    answer('', 401)
    // The new token arrives while the dialog is open. `tellExpired` compares tokens again after
    // the reading and stops before it would remove `token-2`.
    vi.mocked(showModal).mockImplementationOnce(async () => {
      storeSession({ ...session, token: 'token-2' })
      return true
    })
    await request()
    await vi.runAllTimersAsync()
    expect(readSession()).toMatchObject({ token: 'token-2' })
    expect(relaunch).not.toHaveBeenCalled()
  })

  // The credential of a shared view expires by closing the page, whereas one's own removes the
  // session.
  test('of a shared view leaves the reader signed in', async () => {
    openLink()
    answer('', 401)
    await request()
    await vi.runAllTimersAsync()
    expect(closePage).toHaveBeenCalledOnce()
    expect(readSession()).toEqual(session)
  })

  test.each([['', 401], [{ status: true }, 200], [{ status: false, msg: '无权限' }, 200]])(
    'of an account that has been left: its answer %j with HTTP %i concerns nobody', async (body, status) => {
      // Another company in the profile makes this a different account while the request is under
      // way. `httpRequest` checks that before it looks at the reply, so even a success is dropped,
      // and it counts as told so that `insistOnAnswer` stays silent too.
      fetched.mockImplementation(async () => {
        storeSession({ ...session, profile: { companyName: '乙' } })
        return new Response(JSON.stringify(body), { status })
      })
      await expect(insistOnAnswer(httpRequest({ url: '/api/x', method: 'GET' }))).rejects.toThrow(RequestEnded)
      expect(showModal).not.toHaveBeenCalled()
    })

  test('that has been renewed meanwhile stays', async () => {
    // Only the token changes here, not the account. The refused `token-1` is no longer in use when
    // the 401 is judged, so no dialog opens at all.
    fetched.mockImplementation(async () => {
      storeSession({ ...session, token: 'token-2' })
      return new Response('', { status: 401 })
    })
    await request()
    await vi.runAllTimersAsync()
    expect(showModal).not.toHaveBeenCalled()
    expect(readSession()?.token).toBe('token-2')
  })
})

describe('without an answer', () => {
  beforeEach(() => {
    // This `fetch` never answers and fails only when its signal is aborted, so a request ends by
    // its time limit or by being given up.
    fetched.mockImplementation((_, init) => new Promise((_resolve, reject) => {
      init!.signal!.addEventListener('abort', () => reject(new Error('aborted')))
    }))
  })

  test('a request ends after a minute, and nothing is shown', async () => {
    // The expectation is attached before the clock moves; otherwise the rejection would come while
    // nobody handles it.
    const ended = expect(httpRequest({ url: '/api/x', method: 'GET' })).rejects.toMatchObject({ answered: false })
    await vi.advanceTimersByTimeAsync(60_000)
    await ended
    expect(loadingWhile).not.toHaveBeenCalled()
    expect(showModal).not.toHaveBeenCalled()
  })

  test('only what changes something holds the screens, until it has ended or is given up, and says so', async () => {
    const ended = expect(httpRequest({ url: '/api/x', method: 'POST', isChange: true })).rejects.toMatchObject({ answered: false })
    // The third argument of `loadingWhile` is the callback by which the user gives up waiting.
    const [, , giveUp] = vi.mocked(loadingWhile).mock.lastCall!
    giveUp!()
    await ended
    expect(shown()).toEqual(['请求失败，请检查网络或联系管理员'])
  })

  test('a sign-in says so', async () => {
    const ended = expect(login({ url: '/api/x' })).rejects.toThrow(RequestEnded)
    await vi.advanceTimersByTimeAsync(60_000)
    await ended
    expect(shown()).toEqual(['登录失败，请检查网络或联系管理员'])
  })

  // An upload reports failure by a reply without `status`, the copy by an error with `isTold`
  // false. Two calls of `fetch` mean one for each, with no second try.
  test('what is stored behind the screens has failed: it goes out once, and its sender says so', async () => {
    const upload = uploadFile({ url: '/api/x', path: 'blob:chosen' })
    const copy = expect(general.copydocimagedelandord({})).rejects.toMatchObject({ answered: false, isTold: false })
    await vi.advanceTimersByTimeAsync(60_000)
    expect((await upload).status).toBeFalsy()
    await copy
    expect(fetched).toHaveBeenCalledTimes(2)
    expect(showModal).not.toHaveBeenCalled()
  })

  test('several that fail while somebody still reads of the first say nothing more', async () => {
    // The reader takes 90 seconds, so both requests fail at 60 while the dialog is still open.
    vi.mocked(showModal).mockImplementationOnce(() => new Promise((read) => { setTimeout(read, 90_000, true) }))
    const ended = Promise.allSettled([1, 2].map(() => insistOnAnswer(goods.addfunctionasync({ functions: [] }))))
    await vi.advanceTimersByTimeAsync(60_000)
    await ended
    expect(shown()).toEqual(['请求失败，请检查网络或联系管理员'])
    // `http.ts` keeps the time of reading for the whole run of the tests. Without closing the
    // dialog here, the text would stay marked as being read and later tests could not see it
    // shown.
    await vi.runAllTimersAsync()
  })
})

describe('what was asked ahead', () => {
  const ask = () => goods.hpckinfo({ hpid: 7, pageindex: 1, pagesize: 9 })
  // The early question swallows its own failure; whoever asks the same later has to hear of it.
  const ahead = () => askAhead(() => ask().catch(() => {}))

  test('goes out at once, and its answer is taken over once', async () => {
    answer({ status: true, resData: 'first' })
    ahead()
    expect(fetched).toHaveBeenCalledOnce()
    // The early request already holds its answer, so this one reaches only a request that goes out
    // afterwards.
    answer({ status: true, resData: 'second' })
    expect([await ask(), await ask()].map(({ data }) => data.resData)).toEqual(['first', 'second'])
    expect(fetched).toHaveBeenCalledTimes(2)
  })

  test('is refused to the one who takes it over, and to nobody else', async () => {
    answer({ status: false, msg: '无权限' })
    ahead()
    await vi.advanceTimersByTimeAsync(1000)
    expect(shown()).toEqual([])
    await expect(ask()).rejects.toMatchObject({ refusal: '无权限' })
    expect(shown()).toEqual(['无权限'])
    expect(fetched).toHaveBeenCalledOnce()
  })

  // Each event receives the function returned by `askAhead`, which drops the early answer; only
  // the closing screen uses it.
  test.each<[string, (forget: () => void) => unknown]>([
    ['a change', () => general.addrk({})],
    ['a picture', () => uploadFile({ url: '/api/x' })],
    ['its screen has closed', (forget) => forget()],
    ['half a minute', () => vi.advanceTimersByTimeAsync(30_000)],
    ['another session', () => storeSession({ ...session, token: 'token-2' })],
  ])('is asked anew after %s', async (_, happens) => {
    await happens(ahead())
    // The early request and whatever the event sent are taken off the count, so the one call
    // expected below is that of `ask`.
    fetched.mockClear()
    await ask()
    expect(fetched).toHaveBeenCalledOnce()
  })

  test('is asked anew where no answer came', async () => {
    fetched.mockRejectedValueOnce(new Error('offline'))
    ahead()
    await vi.advanceTimersByTimeAsync(1000)
    answer({ status: true, resData: 'there' })
    expect((await ask()).data.resData).toBe('there')
  })

  test('is nothing without a session, and no change', async () => {
    // The session is still there at this point, so the change is held back for being a change and
    // not for want of a credential.
    askAhead(() => general.addrk({}).catch(() => {}))
    removeSession()
    ahead()
    await vi.runAllTimersAsync()
    expect(fetched).not.toHaveBeenCalled()
    expect(shown()).toEqual([])
  })
})

// The caller gets even an unreadable HTTP 500. A stored session is ignored unless `isSignedIn` is
// set, and then `access` goes out instead of `token`.
test('a sign-in gets every answer, from the central address', async () => {
  answer('<html>', 500)
  expect(await login({ url: '/api/x', data: { a: 1 } })).toMatchObject({ statusCode: 500, data: {} })
  expect(sent()).toEqual(['https://central.example/api/x', null])
  await login({ url: '/api/x' }, true)
  expect(sent(), 'of somebody who is signed in').toEqual(['https://central.example/api/x', 'Bearer access-1'])
})

test('an upload carries the picture, its fields and the token for uploads', async () => {
  answer({ status: 1 })
  const reply = await uploadFile({ url: '/api/x', path: 'blob:chosen', formData: { ord: '1' } })
  expect(reply.status).toBe(1)
  expect(sent()).toEqual(['https://central.example/api/x', 'Bearer access-1'])
  const form = fetched.mock.lastCall![1]!.body as FormData
  expect(form.get('ord')).toBe('1')
  expect((form.get('file') as File).name).toBe('shelf.jpg')

  removeSession()
  // A path whose picture is gone ends before anything is sent, so the count stays at the one
  // upload above.
  expect((await uploadFile({ url: '/api/x', path: 'blob:lost' })).status).toBeFalsy()
  expect(fetched).toHaveBeenCalledOnce()
})
