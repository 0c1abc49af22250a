/*
 * Checks how the operations of the API modules turn their arguments into a request: method,
 * address with query text, and body. `./http` is replaced by mocks that answer nothing, so each
 * test calls an operation and reads the arguments of the last recorded call. Further tests cover
 * which calls count as changes and which go out without a token or through `login`.
 */
import { expect, test, vi } from 'vitest'
import * as general from './generalApi'
import * as goods from './goodsApi'
import { httpRequest, login } from './http'
import * as orderDoc from './orderDocApi'
import * as reminders from './reminderApi'
import * as scrap from './scrapApi'
import * as shelf from './shelfApi'
import { api } from './urls'
import * as user from './userApi'

vi.mock('./http', () => ({ httpRequest: vi.fn(), login: vi.fn(), uploadFile: vi.fn() }))

// The columns are the call, the method, the address and the body. Query values are
// percent-encoded, so a space becomes `%20` and `&` becomes `%26`; a list repeats its key. Some
// operations add values of their own, such as page 1 with 1000 rows for project stock. The extra
// field `more` given to `orderinit` must not reach the address.
test.each<[string, () => unknown, string, string, unknown]>([
  ['a call without a body', () => general.getprintway(), 'GET', api.getprintway, undefined],
  ['a name with special characters', () => general.DepUpdate({ depid: 3, depname: '收发 A&B#1+%' }),
    'POST', `${api.DepUpdate}?depid=3&depname=%E6%94%B6%E5%8F%91%20A%26B%231%2B%25`, undefined],
  ['several captions', () => general.optionvalues(['颜色', 'A&B']),
    'GET', `${api.optionvalues}?keys=%E9%A2%9C%E8%89%B2&keys=A%26B`, undefined],
  ['project stock', () => general.queryprojectmsl({ hpid: 7 }),
    'GET', `${api.queryprojectmsl}?hpid=7&pageindex=1&pagesize=1000`, undefined],
  ['a document for the app', () => orderDoc.rkckbind({ mvdh: 'RK1', isapp: true }),
    'POST', `${api.rkckbind}?mvdh=RK1&isapp=true`, { mvdh: 'RK1', isapp: true }],
  ['a deletion', () => reminders.deleteTransactionProcess({ tpid: 4 }),
    'DELETE', `${api.deleteTransactionProcess}?tpid=4`, { tpid: 4 }],
  ['only the order id', () => orderDoc.orderinit(Object.assign({ orderid: 5 }, { more: 1 })),
    'GET', `${api.orderinit}?orderid=5`, undefined],
  ['paging outside the body', () => goods.hpDetailsQuery({ pageIndex: 1, pageSize: 20, data: { hpid: 7, isStop: 0 } }),
    'POST', `${api.hpDetailsQuery}?pageIndex=1&pageSize=20`, { hpid: 7, isStop: 0 }],
  ['a group of settings', () => goods.editConf('自定义字段', []),
    'POST', `${api.editConf}?gid=%E8%87%AA%E5%AE%9A%E4%B9%89%E5%AD%97%E6%AE%B5`, []],
  ['all warehouses', () => shelf.appbindck(), 'GET', `${api.appbindck}?isAll=true`, undefined],
  ['a JSON text in a body', () => user.deleteUser([1, 2]), 'POST', api.deleteUser, { jsondata: '[1,2]' }],
  ['a bare list', () => general.customconfshow(['apprk']), 'POST', api.customconfshow, ['apprk']],
])('%s', (_, call, method, url, data) => {
  call()
  // An undefined `data` in the table demands that no body is passed, and every operation has to
  // bring a function that judges refusals.
  expect(vi.mocked(httpRequest).mock.lastCall![0]).toMatchObject({ method, url, data, isHandedBack: expect.any(Function) })
})

test('what reads and what changes something do not go by the method', () => {
  // `purchase` only reads, although its name may suggest otherwise. The flag matters because
  // `httpRequest` tells of a missing answer, and leaves `resData` as it came, only for a change.
  const calls = [() => orderDoc.purchase({}), () => general.addrk({}), () => scrap.executescrap({ id: 1 }), () => general.bindproject()]
  expect(calls.map((call) => {
    call()
    return Boolean(vi.mocked(httpRequest).mock.lastCall![0].isChange)
  })).toEqual([false, true, true, false])
})

test('people without an account send no token, and a sign-in goes its own way', () => {
  general.checkwexincode({ code: '1', secret: '2' })
  // The second argument is `needAuth`; false sends the request without looking for a session.
  expect(vi.mocked(httpRequest).mock.lastCall![1]).toBe(false)
  general.phonelogin({ token: '1' })
  expect(login).toHaveBeenCalledWith({ url: api.phonelogin, data: { token: '1' } })
})
