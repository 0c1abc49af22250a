/*
 * Runs the two front ends made for a host app, mostly inside a page that plays the host, and
 * checks which requests they send and which figures they show. The host hands over the session,
 * shows the title and offers its own lists and back button, while the screens live in a frame.
 * Tests read the service's log for the requests; in the first two, looking at it also empties it,
 * so each look covers the steps since the last. Other tests compare the figures with those of the
 * full client or let sessions, answers and the network fail.
 */
import type { Locator } from '@playwright/test'
import { callOperation } from '@/service/callOperation'
import { today } from '@/service/lookups'
import type { LogEntry } from '@/service/server'
import { expect, test } from './fixtures'
import { host, openInHost, shown, title, top } from './hostApp'
import { settled } from './steps'

/** What has been asked since the last look, without its group. */
function asked(log: LogEntry[]): string[] {
  // Taking the entries out of the log itself makes the next look start from nothing. Sorting makes
  // the result independent of the order of arrival, while repeated names stay: a path ending in
  // /App/appckinfohprank gives appckinfohprank.
  return log.splice(0).map(({ path }) => path.split('/').at(-1)!).sort()
}

/**
 * Written in sorted order to match what asked returns. The name that appears twice stands for two
 * requests.
 */
const overview = ['appckinfoanalyse', 'appckinfohprank', 'appdailyandmonthdetail', 'appdailyandmonthdetail']
const stockIn = ['appdailyandmonthdetail', 'apprkckdactypeanalyse', 'apprkckhprank', 'apprkckinfotendencyanalyse']

/**
 * The front ends reach the same operations by different paths. A path under /api/App/ does not fit
 * the second pattern, because \w+ stops at a slash.
 */
const hosts = [
  { frontEnd: 'Datadisplay', system: 'android', group: /^\/api\/App\/\w+$/ },
  { frontEnd: 'stock', system: 'ios', group: /^\/api\/\w+$/ },
] as const

for (const { frontEnd, system, group } of hosts) {
  test(`${frontEnd} in an ${system} host: a choice reaches the screen on top, and the one below when it has closed`, async ({ page, service }) => {
    const { log, world } = service
    const [first, second] = world.warehouses
    // The choice crosses the frame twice: the button lies in the screen, the list belongs to the
    // host's own page, and the result must show on the button again.
    const choose = async (from: string, name: string) => {
      await top(page).getByRole('button', { name: from, exact: true }).click()
      await host(page, name).click()
      await expect(top(page).getByRole('button', { name, exact: true })).toBeVisible()
    }

    await openInHost(page, { frontEnd, system })
    await expect(title(page)).toHaveText('仓库概况')
    await expect(top(page)).toContainText('总数量')
    // Counts requests with the right path prefix; the comparison after it takes the whole log, so
    // a request beside these four would fail the test.
    await expect.poll(() => log.filter(({ path }) => group.test(path)).length).toBe(4)
    expect(asked(log)).toEqual(overview)
    await choose('所有仓库', first!.ckName)
    await expect.poll(() => log.length).toBe(4)
    // One front end may send the warehouse in the address, another in the body. Both are merged,
    // and the value is made a number because an address carries text.
    expect(log.every(({ query, body }) => Number({ ...query, ...body as object }.ckid) === first!.id)).toBe(true)
    expect(asked(log)).toEqual(overview)

    await top(page).getByRole('button', { name: /每日详情 入库/ }).click()
    await expect(title(page)).toHaveText('入库分析')
    await expect.poll(() => log.length).toBe(4)
    expect(asked(log)).toEqual(stockIn)
    await top(page).getByRole('button', { name: /入库排行/ }).click()
    await expect(title(page)).toHaveText('入库排行')
    await choose(first!.ckName, second!.ckName)
    // The log was last emptied before the ranking opened, so the two are one request for opening
    // it and one for the new warehouse.
    await expect.poll(() => log.length).toBe(2)
    expect(asked(log)).toEqual(['apprkckhprank', 'apprkckhprank'])

    // Another tap on what is chosen brings the latest.
    await top(page).getByRole('tab', { name: '货品', exact: true }).click()
    await expect.poll(() => log.length).toBe(1)
    await top(page).getByRole('tab', { name: '类型', exact: true }).click()
    await expect.poll(() => log.length).toBe(2)
    // Leaves time for a third request, which the comparison would then reveal.
    await page.waitForTimeout(300)
    expect(asked(log)).toEqual(['apprkckhprank', 'apprkckhprank'])

    // Nothing that lies below has moved, and nothing is asked for on the way back.
    await host(page, '返回键').click()
    await expect(title(page)).toHaveText('入库分析')
    // Still the first warehouse, although the second was chosen on the screen above: a choice
    // belongs to the screen on which it was made.
    await expect(top(page).getByRole('button', { name: first!.ckName, exact: true })).toBeVisible()
    expect(asked(log)).toEqual([])
    await choose(first!.ckName, '所有仓库')
    await expect.poll(() => log.length).toBe(4)
    // All warehouses are asked for with the number 0, not with a missing value.
    expect(log.every(({ body }) => (body as { ckid: unknown }).ckid === 0)).toBe(true)
    expect(asked(log)).toEqual(stockIn)
    await host(page, '返回键').click()
    await expect(title(page)).toHaveText('仓库概况')
    await host(page, '返回键').click()
    await expect(page.getByText('网页视图已关闭')).toBeVisible()
  })
}

/** The names that the host may use, and when something is asked, are known to other people's apps. */
test('nothing is asked before the host has said for whom', async ({ page, service }) => {
  const { log } = service
  // There is no host page in this test. The page itself is given an Android bridge with nothing
  // but setTitle, and the test calls the functions that the front end puts on window.
  await page.addInitScript(() => {
    Object.defineProperty(navigator, 'userAgent', { get: () => 'Android' })
    Object.assign(window, { mobile: { setTitle: () => undefined } })
  })
  const call = (name: string, value: unknown) => page.evaluate(
    ([name, value]) => (window as unknown as Record<string, (value: unknown) => void>)[name as string]!(value), [name, value] as const,
  )
  // The page must already be on the site when this is called, since WebUrl is taken from its
  // address. The flag is passed on unchanged, so that the text "false" and the value false remain
  // different in the JSON.
  const session = (IsManageMsl: unknown) => JSON.stringify({
    WebUrl: `${new URL(page.url()).origin}/`, token: service.cloud.openSession(service.world.users[0]!, service.world).token, IsManageMsl,
  })

  await page.goto('/Datadisplay/#/pages/sale/sale')
  await expect(page.getByText('整体趋势')).toBeVisible()
  await page.waitForTimeout(500)
  expect(asked(log)).toEqual([])
  await call('userInfo', session('false'))
  await expect(page.getByText('今日销售额(元)')).toBeVisible()
  await settled(page)
  expect(asked(log)).toEqual(['appdailyandmonthdetail', 'appsaleinfotendecncyanalyse', 'salehprank', 'saleprofit'])
  await page.getByRole('region', { name: '整体趋势' }).getByRole('button', { name: '单据数' }).click()
  // Amounts are chosen on purpose, so that the next session, which may not see them, meets a
  // choice it has to drop.
  await page.getByRole('button', { name: '金额', exact: true }).click()
  // Only the text "false" lets amounts show. What somebody has chosen before goes with them.
  await call('userInfo', session(false))
  await expect(page.getByText('今日销售额(元)')).toHaveCount(0)
  await expect(page.locator('.screen')).not.toContainText(/金额|元\)/)
  const kept = await page.evaluate(() => localStorage.getItem('userInfo'))
  expect(JSON.parse(kept!)).toMatchObject({ IsManageMsl: false })

  // Handed in while the screen's code is still on its way.
  await page.route('**/AnalysisScreen*.js', async (route) => {
    await new Promise((done) => setTimeout(done, 800))
    await route.continue()
  })
  await settled(page)
  // Emptied after the page has come to rest and before it reloads, so that the four requests
  // counted below stem from the early session.
  log.length = 0
  await page.reload()
  await page.waitForFunction(() => 'userInfo' in window)
  await call('userInfo', session('false'))
  await expect(page.getByText('今日销售额(元)')).toBeVisible()
  await expect.poll(() => log.length).toBe(4)

  // Handed in again after a reload, while another screen lies above.
  await page.getByRole('button', { name: /销售排行/ }).click()
  await expect(page).toHaveURL(/ranking/)
  await page.reload()
  await call('userInfo', session('false'))
  await expect(page.getByRole('heading', { name: '销售排行' })).toBeAttached()
  // After the reload the lower screen is built only now, and it must find the session that was
  // given while the ranking was on top.
  await page.goBack()
  await expect(page.getByText('今日销售额(元)')).toBeVisible()

  // Kept also by a page that the host leaves before its scripts are there.
  await page.route('**/assets/*.js', (route) => route.abort())
  await page.reload()
  // Differs from the session stored before, so the comparison cannot succeed on the old value. As
  // the scripts under assets are cut off, storing it cannot depend on them.
  const last = session('true')
  await call('userInfo', last)
  expect(await page.evaluate(() => localStorage.getItem('userInfo'))).toBe(last)
})

test('the figures are those of the full client', async ({ page, signIn, open }) => {
  // Waits for a first row, because reading all texts does not wait and would return an empty list
  // on a screen still loading. Caption rows are left out.
  const figures = async (area: Locator) => {
    await expect(area.locator('.figure-row:not(.captions)').first()).toBeVisible()
    return area.locator('.figure-row:not(.captions)').allInnerTexts()
  }
  await signIn()
  for (const [route, screen] of [
    ['/pageC/store/goodRank/goodRank', '/pages/store/goodRank/goodRank'],
    ['/pageC/goodsType/goodsType', '/pages/goodsType/goodsType'],
    ['/pageC/everyDayDetail/everyDayDetail', '/pages/everyDayDetail/everyDayDetail'],
  ] as const) {
    await page.goto('/kw/')
    await open(route)
    const expected = await figures(page.locator('.screen:not([inert])'))
    await openInHost(page, { frontEnd: 'Datadisplay', system: 'ios', screen })
    // Eight rows at most are compared, so the clients may differ in how many they have loaded. The
    // screen is named in the message to tell which round failed.
    expect((await figures(top(page))).slice(0, 8), screen).toEqual(expected.slice(0, 8))
  }
})

test('today has earned the same, whoever looks', async ({ page, service, signIn, open }) => {
  const { world } = service
  // Needs goods without serial numbers and with more than 2 in stock, as the sale below takes 2
  // out and names no serials.
  const { id: hpid } = world.goods.find(({ id, isNeedSerialNo }) => !isNeedSerialNo && world.ledger.stockOf({ hpid: id }) > 2)!
  const sale = { mvdt: today(world), ckid: world.warehouses[0]!.id, acttype: '销售出库', isconfirm: true, isLimitDocComfirm: true }
  // Two pieces at 1234.56 make 2469.12. The sale is booked before the profit is asked for, so the
  // expected figure includes it.
  callOperation(service, world, 'addck', { ...sale, crklist: [{ hpid, msl: 2, dj: 1234.56, zj: 2469.12 }] })
  const { todayprofit } = callOperation(service, world, 'appckprofitanalyse', {}).resData
  await signIn()
  await open('/pageC/goOut/goOut')
  await expect(page.locator('.today-panel')).toContainText(String(todayprofit))
  for (const frontEnd of ['stock', 'Datadisplay'] as const) {
    await openInHost(page, { frontEnd, system: 'ios', screen: '/pages/goOut/goOut' })
    await expect(top(page).locator('.today-panel'), frontEnd).toContainText(String(todayprofit))
  }
})

test('an expired session, a refusal and a lost network are told, and the screen works on', async ({ page }) => {
  await openInHost(page, { frontEnd: 'Datadisplay', system: 'android', screen: '/pages/entry/entry' })
  // Changes what kind of session the host holds, then hands it to the page that is already open;
  // the screen is not loaded anew.
  const hand = async (state: string) => {
    await page.getByLabel('状态').selectOption(state)
    await host(page, '再次交给页面').click()
  }
  const retries = top(page).getByRole('button', { name: /重试/ })
  await expect(top(page).locator('.figure-row:not(.captions)').first()).toBeVisible()
  await hand('expired')
  await expect(shown(page).getByText('登录信息已失效，请重新登录')).toBeVisible()
  await hand('offline')
  // The four parts of the screen fail separately and each offers its own retry. A valid session
  // must clear all four without a tap on any.
  await expect(retries).toHaveCount(4)
  await hand('valid')
  await expect(retries).toHaveCount(0)

  await page.route('**/apprkckhprank', (route) => route.fulfill({ json: { status: false, msg: '统计服务维护中' } }))
  await top(page).getByRole('tab', { name: '往来单位' }).click()
  await expect(shown(page).getByText('统计服务维护中').first()).toBeVisible()
  await page.unroute('**/apprkckhprank')
  // With the refusal lifted, another tab must load and take the old message away.
  await top(page).getByRole('tab', { name: '类型', exact: true }).click()
  await expect(top(page).getByText('统计服务维护中')).toHaveCount(0)
  await expect(top(page).getByRole('article').first()).toBeVisible()
})
