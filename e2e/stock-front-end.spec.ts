/*
 * Runs the stock screens mostly as the host application does, in an iframe of a host page that
 * supplies the session, scans codes and has its own back key. The local helpers look in the screen
 * on top or in the frame, while `page` itself stands for the host. Tests act through both, then
 * compare the screen with the service's world and with the requests in its log. The test of
 * expired sessions does without the host page and hands in the session itself.
 */
import type { Page } from '@playwright/test'
import { userGroups } from '@/service/userGroups'
import { expect, test } from './fixtures'
import { host, openInHost, shown, top } from './hostApp'
import { loseAnswer } from './steps'

/**
 * `exact` has an effect on texts alone. A regular expression is matched as it is written.
 */
const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true })
/**
 * `hasText` finds parts of a text, so a short name can match several rows, and `/./` matches
 * whatever row has text.
 */
const row = (page: Page, name: string | RegExp) => top(page).locator('.list-row', { hasText: name })
const heading = (page: Page, name: string) => top(page).getByRole('heading', { name, exact: true })
const search = (page: Page) => top(page).getByRole('searchbox')
/**
 * A text can stand in more than one place at a time, and `first` keeps Playwright from refusing an
 * ambiguous match.
 */
const told = (page: Page, text: string) => expect(shown(page).getByText(text).first()).toBeVisible()
/**
 * The text is looked for in the host page, not in the frame, since it is the host that reports the
 * closed view.
 */
const closed = (page: Page) => expect(page.getByText('网页视图已关闭')).toBeVisible()

async function answer(page: Page, question: string, name = '确定'): Promise<void> {
  // Dialogs can lie over one another, and the last one in the document is taken as the one to
  // answer.
  const dialog = shown(page).locator('[aria-modal=true]').last()
  await expect(dialog).toContainText(question)
  await dialog.getByRole('button', { name, exact: true }).click()
}

/** The host offers codes of goods and locations, each with what it stands on. */
async function scan(page: Page, label: string): Promise<void> {
  await button(page, '扫一扫').click()
  // The label becomes a pattern, so part of the host's entry is enough, but characters with a
  // meaning in regular expressions would not stand for themselves.
  await host(page, new RegExp(label)).click()
}

test('the stock is looked up by scan, warehouse, location and filter; the host hears whose details are wanted', async ({ page, service }) => {
  const { log, world } = service
  const [warehouse] = world.warehouses
  // The item needs a code, a type and stock in the first warehouse. Its type serves for the filter
  // further down.
  const item = world.goods.find(({ id, hptm, lbid }) => hptm && lbid && world.ledger.stockOf({ hpid: id, ckid: warehouse!.id }) > 0)!
  // Returns the query of the latest stock request at the time of the call, so it must follow a
  // sign on the screen or be polled.
  const ask = () => log.filter(({ path }) => path === '/api/Kw/appstockquery').at(-1)!.query

  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/inventoryQuery/inventoryQuery' })
  await expect(top(page).locator('.goods-card')).not.toHaveCount(0)
  // Opening the screen must cause exactly these four requests. They are sorted because their order
  // of arrival is not fixed.
  await expect.poll(() => log.map(({ path }) => path.split('/').at(-1)).sort())
    .toEqual(['appstockquery', 'appstockquery', 'queryckconf', 'queryckinstock'])
  // Compares the names of the parameters and their order, including those that are sent empty.
  expect(Object.keys(ask()).join()).toBe('comlexserch,ckid,kwid,ishavestock,hplbindex,pageindex,pagesize,'
    + 'hpmc,hpbm,ggxh,hptm,sccs,res1,res2,res3,res4,res5,res6,resd1,resd2,isShowSelfCk')

  await scan(page, '矿泉水')
  const code = await search(page).inputValue()
  const found = world.goods.find(({ hptm }) => hptm === code)!
  const card = top(page).locator('.goods-card')
  await expect(card).toHaveCount(1)
  await expect(card.locator('.stock')).toContainText('总库存')
  // Removes separators before comparing, so that 1,234 becomes 1234. This suits whole quantities,
  // as a decimal point or a minus sign would vanish too.
  expect((await card.locator('.stock b').innerText()).replace(/\D/g, '')).toBe(String(world.ledger.stockOf({ hpid: found.id })))
  await card.getByRole('button', { name: found.hpmc }).click()
  await expect(page.getByText(`货品 ${found.id}`)).toBeVisible()
  await host(page, '返回键').click()

  await button(page, '所有仓库').click()
  await row(page, warehouse!.ckName).click()
  await expect(card.locator('.stock')).toContainText('仓库库存')
  await button(page, '选择库位').click()
  await scan(page, 'A-02')
  await expect(row(page, 'A-02')).toHaveCount(1)
  await row(page, 'A-02').click()
  // The code scanned earlier must still be part of the query after warehouse and location have
  // been added.
  expect(ask()).toMatchObject({ ckid: String(warehouse!.id), comlexserch: code })
  await button(page, '清空 A-02').click()

  // The picker has closed: the host reaches this screen again.
  await scan(page, '矿泉水')
  await expect(search(page)).toHaveValue(code)
  await search(page).fill('')
  await button(page, '查询').click()

  const drawer = top(page).getByRole('dialog')
  const type = world.trees.hplx.find(({ id }) => id === item.lbid)!
  // The tree of types belongs to the host: the drawer opens it, and the choice is made outside the
  // frame.
  const chooseType = async () => {
    await button(page, '筛选').click()
    await drawer.getByRole('button', { name: /^货品类型/ }).click()
    await host(page, type.name).click()
  }
  await chooseType()
  // The cancelled choice must have no effect: exactly one request follows, and it carries no type.
  // Without the count, the check could read a query from before the filter was opened.
  const asked = log.length
  await drawer.getByRole('button', { name: '取消' }).click()
  await button(page, '查询').click()
  await expect.poll(() => log.length).toBe(asked + 1)
  expect(ask()).toMatchObject({ hplbindex: '' })
  await chooseType()
  await drawer.getByRole('button', { name: '确定' }).click()
  // Confirming the drawer sends the query by itself, without a tap on 查询, so the log is polled.
  await expect.poll(() => ask().hplbindex).toBe(type.index)
  await expect(button(page, `清空 ${type.name}`)).toBeVisible()
  await button(page, '返回').click()
  await closed(page)
})

test('locations are looked up, set up and renamed, and a refusal loses nothing', async ({ page, service }) => {
  const { world } = service
  // The second warehouse is skipped. The first has the locations that are looked up, the third
  // takes the new one at the end.
  const [full, , bare] = world.warehouses
  // A list of its own, so its length stays the number from before the test adds a location.
  const ofFull = world.locations.filter(({ ckid }) => ckid === full!.id)
  await openInHost(page, { frontEnd: 'stock', system: 'ios', screen: '/pages/browse/browse' })
  await expect(top(page).getByText(`/${ofFull.length}`)).toBeVisible()
  await scan(page, 'A-02')
  await expect(row(page, /./)).toHaveCount(1)

  await button(page, '编辑').click()
  await expect(heading(page, '库位管理')).toBeVisible()
  await expect(top(page).getByText(`共计 ${ofFull.length} 个库位`)).toBeVisible()
  await button(page, '新增库位').click()
  const sheet = top(page).getByRole('dialog')
  await sheet.getByRole('textbox', { name: '库位名称' }).fill('A-02')
  await sheet.getByRole('button', { name: '确定' }).click()
  await told(page, '库位名称已存在')
  // After a refusal the sheet stays open with the entry, which can be corrected instead of typed
  // again.
  await expect(sheet.getByRole('textbox', { name: '库位名称' })).toHaveValue('A-02')
  await sheet.getByRole('textbox', { name: '库位名称' }).fill('新-1')
  await sheet.getByRole('textbox', { name: '备注' }).fill('门边')
  // The double click stands for two quick taps, and the count below shows that a single location
  // was created.
  await sheet.getByRole('button', { name: '确定' }).dblclick()
  await told(page, '新增库位成功')
  await expect(top(page).getByText(`共计 ${ofFull.length + 1} 个库位`)).toBeVisible()
  expect(world.locations.filter(({ name }) => name === '新-1')).toHaveLength(1)

  await button(page, '删除 A-02').click()
  await answer(page, '确定要删除吗？')
  await told(page, '库位上还有货品，不能删除')
  await search(page).fill('新-1')
  await button(page, '查询').click()
  await button(page, '修改 新-1').click()
  await expect(sheet.getByRole('textbox', { name: '备注' })).toHaveValue('门边')
  await sheet.getByRole('textbox', { name: '备注' }).fill('靠窗')
  await sheet.getByRole('button', { name: '确定' }).click()
  await told(page, '修改库位成功')
  expect(world.locations.find(({ name }) => name === '新-1')?.bz).toBe('靠窗')
  await button(page, '删除 新-1').click()
  await answer(page, '确定要删除吗？')
  // The total follows the search: nothing is left that matches 新-1, though the warehouse still has
  // its other locations.
  await expect(top(page).getByText('共计 0 个库位')).toBeVisible()
  await button(page, '返回').click()

  await expect(heading(page, '库位一览')).toBeVisible()
  await button(page, full!.ckName).click()
  await row(page, bare!.ckName).click()
  await search(page).fill('首')
  await button(page, '查询').click()
  // The list is inert while the search is under way. The new location should meet a list that is
  // already filtered.
  await expect(top(page).locator('.list[inert]')).toHaveCount(0)
  await button(page, '新增库位').click()
  // The name begins with the text searched for, so the new location appears in the filtered list.
  await sheet.getByRole('textbox', { name: '库位名称' }).fill('首位')
  await sheet.getByRole('button', { name: '确定' }).click()
  await row(page, '首位').click()
  await button(page, '修改库位').click()
  // Hash and per cent sign would change the meaning of a URL if they were passed on unencoded. The
  // heading and the list must show the name as typed.
  await sheet.getByRole('textbox', { name: '库位名称' }).fill('首位#1 50%')
  await sheet.getByRole('button', { name: '确定' }).click()
  await told(page, '修改库位成功')
  await expect(heading(page, '首位#1 50%')).toBeVisible()
  await host(page, '返回键').click()
  await expect(row(page, '首位#1 50%')).toContainText('空闲')
  expect(world.locations.find(({ name }) => name === '首位#1 50%')?.ckid).toBe(bare!.id)
  await button(page, '返回').click()
  await closed(page)
})

test('a renewed session leaves the chosen warehouse', async ({ page, service }) => {
  const { log, world } = service
  const bare = world.warehouses[2]!
  // Somebody is faster than the locations of the first warehouse.
  await page.route('**/appkwinfoquery*', async (route) => {
    await new Promise((resolve) => { setTimeout(resolve, 1500) })
    await route.continue()
  }, { times: 1 })
  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/location/location' })
  await button(page, world.warehouses[0]!.ckName).click()
  await row(page, bare.ckName).click()
  await expect(top(page).getByText('共计 0 个库位')).toBeVisible()

  const { userInfo } = await (await page.request.get('/host/company.json?user=admin')).json()
  await page.locator('iframe').evaluate((frame, text) => {
    // Calls the function on the window of the frame, as the host would when it renews the session.
    const view = (frame as HTMLIFrameElement).contentWindow as unknown as { userInfo2: (text: string) => void }
    view.userInfo2(text)
  }, JSON.stringify(userInfo))
  // The second request for warehouses shows that the new session has been taken up. Before that,
  // the rest of the test would prove nothing.
  await expect.poll(() => log.filter(({ path }) => path.endsWith('/appbindck')).length).toBe(2)
  await button(page, '新增库位').click()
  await top(page).getByRole('dialog').getByRole('textbox', { name: '库位名称' }).fill('续-1')
  await button(page, '确定').click()
  await expect(top(page).getByText('共计 1 个库位')).toBeVisible()
  // The location must go to the warehouse chosen by hand, not to the first one that a fresh start
  // would select.
  expect(world.locations.find(({ name }) => name === '续-1')?.ckid).toBe(bare.id)
})

test('a session that has expired meanwhile is followed by the next one on every screen', async ({ page, service }) => {
  const { userInfo } = await (await page.request.get('/host/company.json?user=admin')).json()
  // The page is the front end itself here, so the session goes to its own window and not to that
  // of a frame.
  const handIn = (session: object) => page.evaluate((text) => {
    (window as unknown as { userInfo2: (text: string) => void }).userInfo2(text)
  }, JSON.stringify(session))
  const screen = page.locator('.screen')
  // The detail screen needs a location that has stock, and entries without a location have a
  // `kwid` that counts as false.
  const { kwid } = service.world.ledger.balances({}).find(({ kwid, msl }) => kwid && msl > 0)!
  for (const path of [
    '/pages/ranking/ranking?type=1', '/pages/browse/browse', `/pages/browse/detail/detail?kwid=${kwid}`, '/pages/queryCk/queryCk?pageName=browse',
    `/pages/userGroups/alter/alter?groupid=${userGroups(service.world)[0]!.id}`,
  ]) {
    await page.goto('/stock/')
    await handIn({ ...userInfo, token: 'expired' })
    // Going from `/stock/` straight to `/stock/#...` would change the hash without loading the
    // page. The detour forces a fresh start with the expired session that was handed in before.
    await page.goto('about:blank')
    await page.goto(`/stock/#${path}`)
    await expect(screen.getByRole('button', { name: /重试/ }), path).toBeVisible()
    await handIn(userInfo)
    // The new session alone must bring the contents, since nobody taps the retry button.
    await expect(screen.locator('[data-place], .form-row').first(), path).toBeVisible()
    await expect(screen.getByRole('button', { name: /重试/ }), path).toHaveCount(0)
  }
})

test('brought back to the front, the figures are those of now', async ({ page, service }) => {
  const { world } = service
  const { id: hpid, hpmc } = world.goods.find(({ id, hptm }) => hptm && world.ledger.stockOf({ hpid: id }) > 0)!
  const [place] = world.locations.filter(({ ckid }) => ckid === world.warehouses[0]!.id)
  // Changes the world behind the screen's back, then reports a change of visibility. Quantity and
  // number of locations grow with each call, so the old text cannot be right by chance.
  const bringBack = async () => {
    world.ledger.book({ hpid, ckid: place!.ckid, kwid: place!.id, msl: 12345, date: '2024-03-01 08:00:00', kind: 'rk' })
    world.locations.push({ ...place!, id: world.nextId(), name: `新-${world.locations.length}` })
    await shown(page).locator('body').evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  }
  await openInHost(page, { frontEnd: 'stock', system: 'ios', screen: '/pages/inventoryQuery/inventoryQuery' })
  await search(page).fill(hpmc)
  await button(page, '查询').click()
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
  await bringBack()
  await expect(top(page).locator('.goods-card .stock')).toContainText(String(world.ledger.stockOf({ hpid })))

  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/browse/browse' })
  const location = row(page, place!.name).first()
  const before = await location.innerText()
  await bringBack()
  // `innerText` was read before, so it has to be compared again. The default `textContent` may
  // differ in white space, and the check could pass without any change.
  await expect(location).not.toHaveText(before, { useInnerText: true })

  await button(page, '编辑').click()
  const total = top(page).getByText(/共计 \d+ 个库位/)
  const count = await total.innerText()
  await bringBack()
  await expect(total).not.toHaveText(count)
})

test('the form of a new user group closes once it is stored, whether the server says so by true or by 1', async ({ page, service }) => {
  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/addUserGroups/addUserGroups' })
  await top(page).getByRole('textbox', { name: '用户组名称' }).fill('夜班')
  await page.route('**/addappusergroup', async (route) => {
    const response = await route.fetch()
    // Keeps the real answer and replaces its status by 1, so that success is written as a number.
    await route.fulfill({ json: { ...await response.json(), status: 1 } })
  })
  await button(page, '保存').click()
  await answer(page, '确定新增吗?')
  await told(page, '新增成功')
  await closed(page)
  expect(userGroups(service.world).at(-1)).toMatchObject({ gname: '夜班' })
})

test('a new user group whose answer was lost is looked up before it is saved once more', async ({ page, service }) => {
  const count = userGroups(service.world).length
  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/addUserGroups/addUserGroups' })
  await top(page).getByRole('textbox', { name: '用户组名称' }).fill('夜班')
  await loseAnswer(page, 'addappusergroup')
  await button(page, '保存').click()
  await answer(page, '确定新增吗?')
  await told(page, '请求失败，请检查网络或联系管理员')
  await button(page, '保存').click()
  // The group was stored although its answer was lost. Looking it up closes the form instead of
  // saving a second one, hence `count + 1`.
  await answer(page, '没有收到答复', '查看')
  await closed(page)
  expect(userGroups(service.world)).toHaveLength(count + 1)
})

test('a user group is changed, kept from being left by mistake, and deleted', async ({ page, service }) => {
  // This is the live list, and its entries are live as well: changes made through the screen show
  // in `keepers` and `groups` without another call.
  const groups = userGroups(service.world)
  const [, keepers, buyers] = groups
  const sent = (path: string) => service.log.filter((entry) => entry.path === `/api/User/${path}`)
  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/userGroups/userGroups' })
  await expect(top(page).getByText('系统管理')).toHaveCount(0)
  await expect(top(page).getByText('查看库存')).toBeVisible()
  await button(page, '编辑').click()
  const name = top(page).getByRole('textbox', { name: '用户组名称' })
  await expect(name).toHaveValue(keepers!.gname)

  await host(page, '返回键').click()
  await answer(page, '当前页面内容未保存，是否退出？', '取消')
  // The first press opens the question again and the second closes it, without leaving the form.
  await host(page, '返回键').click()
  await host(page, '返回键').click()
  await expect(shown(page).getByText('是否退出')).toHaveCount(0)

  // The upper box checks both rights beneath it, shown as 2/2. Taking one away leaves 1/2, and the
  // upper box no longer counts as checked.
  await top(page).getByRole('checkbox', { name: '系统管理' }).check()
  await expect(button(page, /系统管理/)).toContainText('2/2')
  await top(page).getByRole('checkbox', { name: '参数设置' }).uncheck()
  await expect(top(page).getByRole('checkbox', { name: '系统管理' })).not.toBeChecked()
  await name.fill(buyers!.gname)
  await button(page, '修改').click()
  await answer(page, '确定修改吗?')
  await told(page, '用户组名称已存在')
  // The refusal concerned the name, and the changed rights must still be there for the next
  // attempt.
  await expect(button(page, /系统管理/)).toContainText('1/2')
  await name.fill('仓库主管')
  await button(page, '修改').click()
  await answer(page, '确定修改吗?')
  await told(page, '修改成功')
  await expect(heading(page, '用户组/角色')).toBeVisible()
  // The first two characters of `rights` stand for the two rights beneath 系统管理: one kept, one
  // taken away, hence 10.
  expect([keepers!.gname, keepers!.rights.slice(0, 2)]).toEqual(['仓库主管', '10'])
  expect(Object.keys(sent('editappusergroup')[0]!.body as object)).toEqual(['groupid', 'groupname', 'describle', 'rightinfos'])

  // Used for a group that still has users, which is refused, and for one that can go.
  const remove = async () => {
    await button(page, '编辑').click()
    await button(page, '删除').click()
    await answer(page, '确定要删除吗?')
  }
  await remove()
  await told(page, '用户组下还有用户，不能删除')
  await button(page, '取消').click()
  await answer(page, '当前页面内容未保存，是否退出？')
  // The host names another group.
  await page.locator('iframe').evaluate((frame, id) => {
    const view = (frame as HTMLIFrameElement).contentWindow as unknown as { getUserGroupsId: (id: number) => void }
    view.getUserGroupsId(id)
  }, buyers!.id)
  await expect(top(page).getByRole('textbox', { name: '用户组名称' })).toHaveValue(buyers!.gname)
  await remove()
  await closed(page)
  // The body is a list with the id as text, even for a single group.
  expect(sent('delusergroup').at(-1)).toMatchObject({ method: 'DELETE', body: [String(buyers!.id)] })
  expect(groups).not.toContain(buyers)

  await openInHost(page, { frontEnd: 'stock', system: 'ios', screen: '/pages/addUserGroups/addUserGroups' })
  // A name of blanks alone counts as empty and is refused before the question is asked.
  await top(page).getByRole('textbox', { name: '用户组名称' }).fill('   ')
  await button(page, '保存').click()
  await told(page, '用户组名称不能为空')
  await top(page).getByRole('textbox', { name: '用户组名称' }).fill('质检')
  await top(page).getByRole('checkbox', { name: '出库' }).check()
  await button(page, '保存').click()
  await answer(page, '确定新增吗?')
  await closed(page)
  // 出库 belongs to index 40 of the text: forty zeros come first, then the 1. This also shows that
  // no earlier right was set along with it.
  expect(groups.at(-1)).toMatchObject({ gname: '质检', rights: expect.stringMatching(/^0{40}1/) })
})
