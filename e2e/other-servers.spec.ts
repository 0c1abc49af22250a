/*
 * Checks that the screens also read answers written the way another server might write them.
 * Answers are rewritten on their way out of the service, routes are taken from the source of the
 * route files, and one screen after another is opened, where needed with a query that gives it
 * something to show. Console errors and suspicious text are collected per screen and compared with
 * an empty list at the end, so a failure names the screens concerned. The rewriting must be in
 * place before the first page is opened.
 */
import { readFileSync } from 'node:fs'
import type { FrameLocator, Page } from '@playwright/test'
import { documentTabs } from '@/kw/documents/kinds'
import { demands } from '@/service/demands'
import { reminders } from '@/service/reminders'
import type { Service } from '@/service/server'
import { shipments } from '@/service/shipments'
import { permissionGroups } from '@/service/userGroups'
import type { World } from '@/service/world'
import { writeOffs } from '@/service/writeOffs'
import { expect, test } from './fixtures'
import { openInHost, shown } from './hostApp'
import { settled } from './steps'

const QUANTITY_OR_AMOUNT = /^(sum)?(msl|zj|sl)$|(kcsl|kc|ckj|sx|xx|dj|je|amount|stock|limit)$|p[yk]msl$/i

/** How other servers write the same answers. */
const writings = {
  'figures as texts, times with fractions, and more fields': (name: string, value: unknown) => {
    if (typeof value === 'number') {
      const hasRemains = value !== 0 && QUANTITY_OR_AMOUNT.test(name)
      // Imitates the remains of floating-point sums. 5 gets a point before the zeros and 2.5 has
      // one already, so both stay valid numbers close to the first; 0 is left as the text 0.
      return hasRemains ? `${value}${value % 1 ? '' : '.'}00000000000014` : String(value)
    }
    // 2024-05-06 07:08:09 becomes 2024-05-06T07:08:09.1234567, while a date without a time does
    // not fit and is returned as it is.
    if (typeof value === 'string') return value.replace(/^(\d{4}-\d\d-\d\d) (\d\d:\d\d:\d\d)$/, '$1T$2.1234567')
    // The rows of a trend are a record of days.
    const isRecord = value && typeof value === 'object' && !Array.isArray(value) && name !== 'rows'
    // A reviver handles inner values before the outer ones, so the added field is not visited
    // itself and its null remains.
    return isRecord ? { ...value, more: { rows: null } } : value
  },
  'nothing in the place of empty lists and texts': (name: string, value: unknown) => {
    const isSetting = (row: object) => 'itemV' in row
    if (name === 'rows' && Array.isArray(value) && !value.some(isSetting)) return undefined
    // The rows have been visited first and a result of undefined removes them, so { total: 0,
    // rows: [] } arrives here as { total: 0 } and leaves as {}.
    const isEmptyList = name === 'resData' && value && typeof value === 'object' && 'total' in value && !('rows' in value)
    if (isEmptyList) return {}
    return value === '' ? null : value
  },
}

function answerOtherwise(service: Service, writing: (name: string, value: unknown) => unknown): void {
  const { handle } = service
  service.handle = (req, res) => {
    const end = res.end.bind(res) as (body?: unknown) => typeof res
    const rewrite = (body?: unknown) => end(typeof body === 'string' && body.startsWith('{') ? JSON.stringify(JSON.parse(body, writing)) : body)
    // The end of the response is exchanged before the handler runs, since the handler is what
    // calls it. Text that does not begin with a brace, and bodies that are not text, go out
    // unchanged.
    if (req.url!.startsWith('/api/')) res.end = rewrite as typeof res.end
    handle(req, res)
  }
}

function routesIn(file: string): string[] {
  // Finds quoted paths that directly follow an opening bracket, as in add('/pageA/x'). Routes
  // written with double quotes or built from variables would be passed over silently. The file
  // name is relative to the directory the tests are run in.
  return [...readFileSync(file, 'utf8').matchAll(/\(\s*'(\/[^']*)'/g)].map(([, route]) => route!)
}

/** Screens show little without what they are opened with. */
function queries(world: World): Record<string, string[]> {
  const json = (value: unknown) => encodeURIComponent(JSON.stringify(value))
  const [bought, sold] = [1, 2].map((way) => world.stockDocuments.findLast(({ direction, status }) => direction === way && status === 4)!)
  // The place in the list doubles as the direction of the order: 0 for cg, 1 for xs, 2 for ly. A
  // missing order would leave only the type, and undefined in the address.
  const orders = ['cg', 'xs', 'ly'].map((type, kind) => ({ type, ...world.orders.findLast(({ dirc, status }) => dirc === kind && status === 2)! }))
  const [count, transfer, demand] = [world.stockCounts.at(-1)!, world.transfers.at(-1)!, demands(world).at(-1)!]
  const goods = world.goods.find(({ id, isStartBatch }) => isStartBatch && world.ledger.stockOf({ hpid: id }) > 0)!
  return {
    '/pageA/fieldDisplay/fieldDisplay': ['pageType=rk'],
    '/pageA/contactOrder/contactOrder': [`type=rk&mvdh=${bought!.mvdh}`, `type=ck&mvdh=${sold!.mvdh}`],
    '/pageA/orderDetails/orderDetails': orders.map(({ type, id, orderindex }) => `type=${type}&orderId=${id}&orderIndex=${orderindex}`),
    '/pageA/order/execute/execute': orders.map(({ type, id }) => `type=${type}&orderId=${id}`),
    '/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail': [`mid=${demand.id}`],
    '/pageA/order/modifiedDemandOrder/modifiedDemandOrder': [`mid=${demand.id}`],
    '/pageA/KWBrowse/KWDetail/KWDetail': [`kwid=${world.locations[0]!.id}`],
    '/pageA/userManage/addUser/addUser': [`userid=${world.users[1]!.id}`],
    '/pageB/orderModify/orderModify': orders.map(({ type, id }) => `pageType=${type}&orderid=${id}`),
    '/pageB/componentPage/queryList/queryList': ['pageType=people'],
    '/pageB/paramSetting/CustomFieldsSetting/CustomFieldsSetting': ['id=crk'],
    '/pageB/dw/companyDetail/companyDetail': [`id=${world.partners[0]!.id}`],
    '/pageB/goods/add-goods/add-goods': ['type=add', `type=edit&hpid=${goods.id}`],
    '/pageB/goods/goods-details/goods-details': [`goods=${json({ id: goods.id })}`],
    '/pageB/goods/crk-details/crk-details': [`hpid=${goods.id}`],
    '/pageB/goods/cost-analysis/cost-analysis': [`hpid=${goods.id}`],
    '/pageB/scrapList/scrapDetail/scrapDetail': [`pageSource=1&orderIndex=${writeOffs(world).find(({ kind }) => kind === 'scrap')!.orderIndex}`],
    '/pageB/takeGoods/takeGoods': [`acceptDataFromdoc=${shipments(world)[0]!.relatedDocNo}`],
    '/pageC/addCkRk/addCkRk': ['pageType=rk', `pageType=ck&edit=true&mvdh=${sold!.mvdh}`],
    '/pageC/complete/complete': [`pageType=rk&id=${bought!.id}`],
    '/pageC/docList/docList': documentTabs.map((_, tab) => `current=${tab}`),
    '/pageC/docList/DBDetail/DBDetail': [`id=${transfer.id}`],
    '/pageC/docList/PDDetail/PDDetail': [`item=${json({ id: count.id, mvdh: count.mvdh, itemcount: 1 })}`],
    '/pageC/OutDateDetail/OutDateDetail': [`goods=${json({ hpid: goods.id })}`],
    '/pageC/reminder/reminderDetail/reminderDetail': [`tid=${reminders(world)[0]!.id}`],
    '/pageC/simpleAccount/addPermission/addPermission': [`type=edit&id=${permissionGroups(world).at(-1)!.id}`],
    '/pageC/simpleAccount/addAccounts/addAccounts': [`id=${permissionGroups(world).at(-1)!.id}`],
    '/pageD/selectBatch/selectBatch': [`pageType=ck&hpid=${goods.id}`],
    '/pageD/repurchase/repurchase': [`mid=${demand.id}`],
    '/pageD/sendGoodDetail/sendGoodDetail': [`shipmentId=${shipments(world)[0]!.id}`],
    '/pageD/warnInfo/warnInfo': [`hpid=${goods.id}&isbatch=true`],
  }
}

/**
 * Catches values that were shown unread: a time with its T, as 06T07:, a figure with nine or more
 * decimals, or one in exponent form, as 1e-7.
 */
const FAULT = /undefined|NaN|\[object|请求失败|重试|\dT\d\d:|\d\.\d{9}|\de-\d/

/** What is wrong with the screen that has just been opened. */
async function faultsOf(page: Page, view: Page | FrameLocator, errors: string[]): Promise<string[]> {
  // Its code may still be on the way, before it asks anything.
  await expect(view.locator('.screen:not([inert])').last()).toHaveText(/\S/)
  await settled(page)
  const text = (await view.locator('body').innerText()).replace(/\s+/g, ' ')
  const place = text.search(FAULT)
  // Taking the errors out of the shared list charges them to this screen and leaves none for the
  // next. Text found at 100 is quoted from 40 to 140; near the start the cut begins at 0, since a
  // negative index would count from the end.
  return [...errors.splice(0), ...place < 0 ? [] : [text.slice(Math.max(0, place - 60), place + 40)]]
}

for (const [name, writing] of Object.entries(writings)) {
  test(`every screen reads answers with ${name}`, async ({ page, service, signIn, open, consoleErrors }) => {
    test.slow()
    answerOtherwise(service, writing)
    await signIn()
    const openedWith = queries(service.world)
    const found: Record<string, string[]> = {}
    for (const route of routesIn('kw/routes.ts')) {
      for (const query of openedWith[route] ?? ['']) {
        await open(query ? `${route}?${query}` : route)
        found[`${route}?${query}`] = await faultsOf(page, page, consoleErrors)
      }
    }
    expect(Object.entries(found).filter(([, faults]) => faults.length > 0)).toEqual([])
  })

  test(`every screen of a host app reads answers with ${name}`, async ({ page, service, consoleErrors }) => {
    test.slow()
    answerOtherwise(service, writing)
    const statistics = routesIn('hosted/statistics/routes.ts')
    const found: Record<string, string[]> = {}
    // Both front ends are tried with the statistics screens, and stock with its own besides, so
    // the front end belongs in the key to keep the two results apart.
    for (const [frontEnd, routes] of [['Datadisplay', statistics], ['stock', [...statistics, ...routesIn('stock/routes.ts')]]] as const) {
      for (const screen of routes) {
        await openInHost(page, { frontEnd, system: 'android', screen })
        found[frontEnd + screen] = await faultsOf(page, shown(page), consoleErrors)
      }
    }
    expect(Object.entries(found).filter(([, faults]) => faults.length > 0)).toEqual([])
  })
}
