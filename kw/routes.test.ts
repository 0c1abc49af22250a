// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { storeSession, type UserProfile } from '@/kw/api/session'
import { clearStored, store } from '@/platform/storage'
import { knowScreens, mayBeLinked } from './access'
import { routes } from './routes'

/**
 * Gives 240 characters, a 1 at each granted place and a 0 elsewhere, counted from 0:
 * `rightsText(9, 25)` has its ones at indexes 9 and 25, and without arguments there are only
 * zeros.
 */
const rightsText = (...granted: number[]) => Array.from({ length: 240 }, (_, place) => Number(granted.includes(place))).join('')

const users = {
  'without any right': { rights: rightsText() },
  'who works in the warehouse': { rights: rightsText(9, 25, 30, 31, 40, 41, 81, 90, 92, 110) },
  'who may only ask for things': { rights: rightsText(90, 187), isPublic: true },
} satisfies Record<string, UserProfile>

// `mayBeLinked` gets nothing but an address, so the table has to be known before the first case
// runs.
knowScreens(routes)
// Keeps the profile of one user from reaching into the case of the next.
beforeEach(() => clearStored())

/**
 * Stands below with and without `?onlyApply=true`, since the query alone can decide whether the
 * address is open.
 */
const purchases = '#/pageA/order/purchaseList/purchaseList'

it.each<[user: keyof typeof users, open: string[], closed: string[]]>([
  ['without any right', ['', '#/pages/goods/goods', `${purchases}?onlyApply=true`, '#/pageC/docList/DBDetail/DBDetail?token=a'], [
    purchases, '#/pageA/order/purchase/purchase', '#/pageC/docList/docList', '#/pageC/docList/docList?current=0&ismydoc=true',
    '#/pageC/addCkRk/addCkRk?pageType=rk', '#/pageB/dw/dw?pageType=1&isIndex=true', '#/pageB/dw/companyDetail/companyDetail?id=1',
    '#/pageB/paramSetting/Staffmanagement/Staffmanagement', '#/pageB/paramSetting/CK_RK_CKsetting/AddCK/AddCK',
    '#/pageA/userManage/addUser/addUser', '#/pageC/entry/entry', '#/pageC/OutDate/OutDate', '#/pageA/nowhere/nowhere',
  ]],
  ['who works in the warehouse', [
    '#/pageC/docList/docList', '#/pageC/addCkRk/addCkRk?pageType=ck', '#/pageA/order/claimList/claimList', '#/pageC/OutDate/OutDate',
    '#/pageA/order/saleList/saleList?onlyApply=true', '#/pageB/dw/dw?pageType=0&isIndex=true', '#/pageC/docList/DBDetail/DBDetail?id=1',
    '#/pageC/docList/PDDetail/PDDetail?id=1', '#/pageA/contactOrder/contactOrder?type=ck&mvdh=1',
  ], [purchases, '#/pageA/order/saleList/saleList', '#/pageB/dw/dw?pageType=1&isIndex=true', '#/pageC/entry/entry']],
  ['who may only ask for things', [
    '#/pageA/order/claim/claim', '#/pageA/order/claimList/claimList', '#/pageA/order/procurementDemandList/procurementDemandList',
  ], [
    `${purchases}?onlyApply=true`, '#/pageC/docList/docList', '#/pageB/scrapList/scrapList?pageSource=2', '#/pages/goods/goods?token=a',
    '#/pageA/nowhere/nowhere',
  ]],
])('links lead somebody %s only where his entries do', (user, open, closed) => {
  const profile = users[user]
  store('profile', profile)
  storeSession({ token: 't', access: 'a', WebUrl: '', profile })
  // Comparing the addresses left over with an empty list, rather than one boolean at a time, makes
  // a failure name each address that was judged wrongly.
  expect(open.filter((address) => !mayBeLinked(address))).toEqual([])
  expect(closed.filter(mayBeLinked)).toEqual([])
})
