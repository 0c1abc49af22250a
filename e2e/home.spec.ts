/*
 * Drives the client in a browser and checks its home screen: which entries a user gets, how they
 * vanish and return, and where they lead. Most tests sign in first and then act on the screen on
 * top, which the entry locators search. Where the outcome lies on the server side, a test reads or
 * changes the service's world directly. Slow, lost and refused answers are made by routing
 * requests, and such a route has to stand before the tap or sign-in that sends the request. The
 * last tests run the client, and other front ends, inside pages that imitate a host app.
 */
import type { Page } from '@playwright/test'
import { shipments } from '@/service/shipments'
import { expect, test } from './fixtures'
import { answer, button, fillAccount, holdAnswers, settled, top } from './steps'

/**
 * Without a section this takes the buttons of every region on the top screen, so a count of zero
 * means that no section shows an entry at all.
 */
const entries = (page: Page, section?: string) =>
  top(page).getByRole('region', section ? { name: section } : undefined).getByRole('button')

/**
 * The exact match matters because some names contain others: "采购" must not also find "采购单列表".
 */
const entry = (page: Page, name: string) => entries(page).getByText(name, { exact: true })

// A list is compared as a whole, so a missing, additional or reordered entry fails. The empty list
// for viewer demands that 订单管理 has no button.
for (const [user, shown] of Object.entries({
  admin: {
    订单管理: ['采购', '采购单列表', '销售', '销售单列表', '领用申请', '领用单列表', '采购需求', '采购需求列表'],
    客户管理: ['客户', '供应商', '拜访记录', '添加'],
    设置: ['用户管理', '参数设置', '系统设置', '功能开关', '官方客服'],
  },
  keeper: { 订单管理: ['采购单列表', '领用申请', '领用单列表'], 客户管理: ['客户', '拜访记录'], 设置: ['官方客服'] },
  viewer: { 订单管理: [], 客户管理: ['拜访记录'], 设置: ['官方客服'] },
})) {
  test(`${user} sees what he may open`, async ({ page, signIn }) => {
    await signIn(user)
    for (const [section, names] of Object.entries(shown)) await expect(entries(page, section)).toHaveText(names)
    // The anchored pattern picks four names out of 库存管理 and leaves its other entries unchecked.
    // Viewer must have none of the four, the others all of them.
    await expect(entries(page, '库存管理').filter({ hasText: /^(入库|出库|盘点|调拨)$/ })).toHaveCount(user === 'viewer' ? 0 : 4)
  })
}

test('counters and settings arrive before the grid, whichever comes first', async ({ page, signIn }) => {
  const answerCounters = await holdAnswers(page, /indexsummmarymsl/)
  const settings = page.waitForResponse('**/queryglobal')
  // Sign-in is awaited only after the counters have been released, so that the screen can be
  // looked at in between. The hold and the wait for the settings are set up before it, or the
  // answers could slip past.
  const signedIn = signIn()
  await (await settings).finished()
  // At this moment the settings have arrived in full and the counters are still held, which is the
  // state in which an early grid would show.
  await expect(entries(page)).toHaveCount(0)
  answerCounters()
  await signedIn
  await expect(entry(page, '入库')).toBeVisible()
  // A first digit from 1 to 9 rules out a counter that is drawn as 0 for lack of its answer.
  await expect(top(page).getByRole('button', { name: /^待办事项 [1-9]/ })).toBeVisible()
})

test('what a server leaves out because there is none counts as none', async ({ page, service, signIn, open }) => {
  // These operations now report success and carry no data field. The routes stand before sign-in
  // because the home screen is among the screens tested with them.
  for (const operation of ['indexsummmarymsl', 'getprintway', 'HpSelectItem', 'appbindck', 'companylxr', 'queryproject']) {
    await page.route(`**/${operation}*`, (route) => route.fulfill({ json: { status: true } }))
  }
  await signIn()
  await expect(button(page, /^待办事项/)).toHaveText(/0$/)
  await expect(entry(page, '入库')).toBeVisible()
  await button(page, '货品').click()
  await expect(top(page).getByText('无货品，请先添加货品')).toBeVisible()
  await open('/pageA/KWBrowse/KWBrowse')
  await expect(top(page).getByText('未设置库位')).toBeVisible()
  await open(`/pageB/dw/companyDetail/companyDetail?id=${service.world.partners[0]!.id}`)
  await expect(top(page).getByText('联系人 共 0 人')).toBeVisible()
  await open('/pageD/itemDefinition/itemDefinition')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
})

test('an entry is taken off the home screen and put back', async ({ page, signIn }) => {
  await signIn()
  // Runs one round of editing: open the management, tap the entry, leave by the given button. 扫一扫
  // serves as the sign that the entries are there again, since a check for a hidden entry would
  // also pass on a blank screen.
  const change = async (name: string, confirm: string) => {
    await top(page).getByRole('button', { name: '管理常用应用' }).click()
    await entry(page, name).click()
    await top(page).getByRole('button', { name: confirm }).click()
    await expect(entry(page, '扫一扫')).toBeVisible()
  }
  // The same tap is made three times: cancelled it changes nothing, confirmed it removes the
  // entry, confirmed again it restores it.
  await change('盘点', '取消')
  await expect(entry(page, '盘点')).toBeVisible()
  await change('盘点', '确定')
  await expect(entry(page, '盘点')).toBeHidden()
  await change('盘点', '确定')
  await expect(entry(page, '盘点')).toBeVisible()
})

test('purchase orders are switched off once none is open, and are gone from the home screen', async ({ page, signIn, service }) => {
  await signIn()
  await entry(page, '功能开关').click()
  const purchase = top(page).getByRole('switch', { name: '采购订单' })
  // Orders are still open in the world here, so the tap must end in the message and leave the
  // switch on.
  await purchase.click()
  await expect(page.getByText(/还有\d+张采购订单未完成/)).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(purchase).toBeChecked()

  // With all calls to the service failing, the switch has to return to on. The route is taken away
  // again below, as the next attempts need an answer.
  await page.route('**/api/**', (route) => route.abort())
  await purchase.click()
  await answer(page, '请求失败，请检查网络或联系管理员')
  await expect(purchase).toBeChecked()
  await page.unroute('**/api/**')

  // Not every server gives its reason in the same field.
  const refusal = { status: false, errorCode: '-100', errorMsg: null, msg: '正在盘点' }
  // Limited to one use, so that the last attempt further down reaches the service itself.
  await page.route('**/addfunctionasync', (route) => route.fulfill({ json: refusal }), { times: 1 })
  await purchase.click()
  await answer(page, refusal.msg)
  await expect(purchase).toBeChecked()

  // Closing the orders in the world removes the reason for the refusal seen at the first tap.
  for (const order of service.world.orders) order.isclose = true
  await purchase.click()
  await expect(purchase).not.toBeChecked()
  await settled(page)
  await page.goBack()
  // Of the eight entries that admin has in this section, 采购 and 采购单列表 are gone and the other six
  // keep their order.
  await expect(entries(page, '订单管理')).toHaveText(['销售', '销售单列表', '领用申请', '领用单列表', '采购需求', '采购需求列表'])
})

test('functions switched off within a second are all stored, and gone from the home screen', async ({ page, signIn, service }) => {
  await signIn()
  await entry(page, '功能开关').click()
  let sent = 0
  let answerAll = () => {}
  const allTapped = new Promise<void>((resolve) => { answerAll = resolve })
  // Every request waits until all four switches have been tapped. The count is read after that
  // wait, so the first request is treated as number 1 only if the client has not sent the second
  // by then: the changes have to go out one after another.
  await page.route('**/addfunctionasync', async (route) => {
    sent += 1
    await allTapped
    // Fetching before aborting lets the service store the change while the client sees a lost
    // connection. That is why 采购需求 must end up switched off despite the error message.
    if (sent === 1) await route.fetch()
    if (sent === 1) await route.abort()
    else if (sent === 2) await route.fulfill({ json: { status: false, errorCode: '1', msg: '正在盘点' } })
    else await route.continue()
  })
  const names = ['采购需求', '税率', '固定资产', '报废管理']
  for (const name of names) await top(page).getByRole('switch', { name }).click()
  // A timeout of one millisecond leaves no room for waiting: the switches must have turned before
  // any answer was given.
  for (const name of names) await expect(top(page).getByRole('switch', { name })).not.toBeChecked({ timeout: 1 })
  answerAll()
  // The messages come in the order of the requests: the first was cut off, the second, for 税率, was
  // refused. Only 税率 therefore goes back to on.
  await answer(page, '请求失败，请检查网络或联系管理员')
  await answer(page, '正在盘点')
  await expect(top(page).getByRole('switch', { name: '税率' })).toBeChecked()
  await button(page, '返回').click()
  // Seen first, because the checks for hidden entries would pass as well on a home screen that has
  // not been drawn yet.
  await expect(entry(page, '报损')).toBeVisible()
  for (const name of ['采购需求', '固定资产', '报废']) await expect(entry(page, name)).toBeHidden()
  expect(service.world.features).toMatchObject({ isStartPurRequrie: false, isLchgl: false })
})

test('a function switched off is gone from the home screen, also for whoever is back there before the client has heard of it', async ({
  page, signIn,
}) => {
  await signIn()
  await entry(page, '功能开关').click()
  let asked = 0
  let answerAll = () => {}
  const isAskedAgain = new Promise<void>((resolve) => { answerAll = resolve })
  // The first token request is held until a second one arrives, and then both go on. Going back to
  // the home screen thus happens while the client still lacks the answer to the first.
  await page.route('**/*gettoken_3_0', async (route) => {
    asked += 1
    if (asked === 2) answerAll()
    await isAskedAgain
    await route.continue()
  })
  await top(page).getByRole('switch', { name: '固定资产' }).click()
  // Leaving any earlier could make the request of the home screen the first one, and the case
  // would not be tested.
  await expect.poll(() => asked).toBe(1)
  await page.goBack()
  await expect(entry(page, '报损')).toBeVisible()
  await expect(entry(page, '固定资产')).toBeHidden()
})

test('a link that comes while somebody waits to leave the functions stays open', async ({ page, signIn, open }) => {
  await signIn()
  await entry(page, '功能开关').click()
  // While this answer is held, the way back cannot complete, and the link is opened in that gap.
  const release = await holdAnswers(page, /addfunctionasync/)
  await top(page).getByRole('switch', { name: '固定资产' }).click()
  await page.goBack()
  await open('/pageA/userManage/userManage')
  await expect(top(page)).toContainText('邀请同事')
  release()
  // Polled because the history may still change after the release. The user screen has to sit at
  // position 1 with home directly beneath it, which the step back at the end confirms.
  await expect.poll(() => page.evaluate(() => window.history.state.position)).toBe(1)
  await expect(top(page)).toContainText('邀请同事')
  await page.goBack()
  await expect(entry(page, '功能开关')).toBeVisible()
})

test('further settings are saved as a whole or not at all', async ({ page, signIn, service, open }) => {
  await signIn()
  await open('/pageC/functionSwitch/functionSwitch')
  // Reads the world anew at each call and gives undefined as long as no row exists for the item.
  const value = (itemID: string) => service.world.settings.find((row) => row.gid === '批次号规则' && row.itemID === itemID)?.itemV
  const change = async (button: string) => {
    await top(page).locator('.function', { hasText: '批次管理' }).getByText('更多设置').click()
    // On the second round this also proves that cancelling has discarded the number typed in the
    // first.
    await expect(top(page).getByLabel('序号位数')).toHaveValue('000')
    // The field takes zeros as placeholders: of 1000020 the 1 and the 2 are dropped, and the five
    // zeros are stored as 00000.
    await top(page).getByLabel('序号位数').fill('1000020')
    await top(page).getByText('日期组成规则').click()
    await page.getByText('yyMMdd', { exact: true }).click()
    await top(page).getByRole('button', { name: button }).click()
    await expect(top(page).getByLabel('序号位数')).toBeHidden()
  }
  await change('取消')
  expect(value('序号')).toBeUndefined()
  await change('立即生效')
  await expect.poll(() => [value('序号'), value('日期组成')]).toEqual(['00000', 'yyMMdd'])
})

test('a scanned code is searched among the goods, that of a delivery note opens it', async ({ page, signIn, service }) => {
  // Set before sign-in, so that the code scanned last belongs to exactly one of the goods.
  service.world.goods.find(({ hpmc }) => hpmc === '封箱胶带')!.hptm = '6901234567892'
  await signIn()
  const scan = async (code: string) => {
    await entry(page, '扫一扫').click()
    await page.getByPlaceholder('请输入条码').fill(code)
    await page.getByPlaceholder('请输入条码').press('Enter')
  }
  // A code other than 01 opens nothing, even with a document named, and the home screen stays.
  await scan('{"code":"02","doc":"FH-1"}')
  await expect(entry(page, '扫一扫')).toBeVisible()
  const { shipmentNo } = shipments(service.world)[0]!
  await scan(`{"code":"01","doc":"${shipmentNo}"}`)
  await expect(page).toHaveURL(/takeGoods/)
  await expect(top(page)).toContainText(shipmentNo)
  await page.goBack()
  await scan('6901234567892')
  await expect(top(page).getByRole('heading', { level: 3 })).toHaveText(['封箱胶带'])
})

test('the assistant makes room at a tap and gets the session', async ({ page, signIn }) => {
  await signIn()
  const card = top(page).getByRole('button', { name: /AI助手 有问题/ })
  await entry(page, '入库').waitFor()
  await top(page).getByRole('heading', { name: '首页' }).click()
  await expect(card).not.toBeInViewport()
  // The exact name tells the small button from the card, whose own name also starts with AI助手.
  await top(page).getByRole('button', { name: 'AI助手', exact: true }).click()
  await card.click()
  await expect(top(page).frameLocator('iframe').getByText('收到：company、T')).toBeVisible()
})

test('a host app hands its session to the function switches and closes them, but no form below a picker', async ({ browser, baseURL, page, signIn }) => {
  await signIn()
  const session = await page.evaluate(() => decodeURI(localStorage.getItem('loginInfo')!))
  const context = await browser.newContext({ userAgent: 'iPhone' })
  const hosted = await context.newPage()
  // Runs at each page load, so the list of calls starts empty with every new document. It plays
  // the host's side of the bridge and notes each request to close the page.
  await hosted.addInitScript(() => {
    const calls: string[] = []
    Object.assign(window, { calls, webkit: { messageHandlers: { finishPage: { postMessage: () => calls.push('finishPage') } } } })
  })
  // What the last visit has left counts no longer.
  await hosted.goto(baseURL!)
  // The token is altered so that the session left in storage differs from the one handed over
  // later.
  await hosted.evaluate((text) => localStorage.setItem('loginInfo', encodeURI(text.replace(/"token":"/, '"token":"old'))), session)
  // Passing through a blank page makes the next address a full load, even if it would differ from
  // the last one in its hash alone.
  await hosted.goto('about:blank')
  await hosted.goto(`${baseURL}/kw/#/pageC/functionSwitch/functionSwitch`)
  await expect(hosted.getByText('联系顾问')).toBeVisible()
  // A check for nothing succeeds at once. The pause gives switches drawn from the leftover session
  // time to appear.
  await hosted.waitForTimeout(500)
  await expect(hosted.getByRole('switch')).toHaveCount(0)
  await hosted.evaluate((text) => window.userInfo!(text), session)
  await expect(hosted.getByRole('switch', { name: '税率' })).toBeChecked()
  await expect(hosted.getByRole('dialog')).toHaveCount(0)
  await button(hosted, '返回').click()
  const calls = () => hosted.evaluate(() => (window as unknown as { calls: string[] }).calls)
  expect(await calls()).toEqual(['finishPage'])

  // Changing the hash keeps the document and with it the list of calls. The last check can
  // therefore still expect the single finishPage from before: going back from the picker must lead
  // to the form and not close the page.
  await hosted.evaluate(() => { window.location.hash = '/pageA/userManage/addUser/addUser' })
  await top(hosted).getByRole('textbox', { name: '用户名' }).fill('新同事')
  await button(hosted, /^管辖货品类型/).click()
  await expect(top(hosted).getByRole('heading', { name: '货品类型' })).toBeVisible()
  await button(hosted, '返回').click()
  await expect(top(hosted).getByRole('textbox', { name: '用户名' })).toHaveValue('新同事')
  expect(await calls()).toEqual(['finishPage'])
  await context.close()
})

for (const device of ['Android', 'iPhone']) {
  test(`in somebody else's ${device} app, way back and scanner are the client's own`, async ({ browser, baseURL }) => {
    const context = await browser.newContext({ userAgent: device })
    const page = await context.newPage()
    // Both kinds of bridge exist here but offer nothing except share, so finding a bridge is no
    // proof that it can scan or close.
    await page.addInitScript(() => Object.assign(window, {
      mobile: { share: () => undefined }, webkit: { messageHandlers: { share: { postMessage: () => undefined } } },
    }))
    await page.goto(`${baseURL}/kw/`)
    await page.getByText('账号登录').click()
    await fillAccount(page, '示例仓储', 'admin')
    await page.getByRole('button', { name: '登录', exact: true }).click()
    await entry(page, '上架').click()
    await button(page, '扫一扫').click()
    // The field for typing a code appears only if the client falls back on its own scanner.
    await page.getByPlaceholder('请输入条码').press('Escape')
    await button(page, '返回').click()
    await expect(entry(page, '上架')).toBeVisible()
    for (const frontEnd of ['stock', 'Datadisplay']) {
      await page.goto(`${baseURL}/${frontEnd}/#/pages/sale/sale`)
      await expect(page.getByText('请在应用中打开')).toBeVisible()
    }
    await context.close()
  })
}
