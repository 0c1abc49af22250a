/*
 * Drives the goods, statistics and warnings screens in a browser while the test reads and changes
 * the world behind the service. Expected figures come from that world, its ledger or the warning
 * functions, so they follow the data instead of being written down. A test that changes data
 * midway leaves the screen and comes back before it looks again, since the return is what brings
 * the screen up to date. Requests are read from service.log, which is emptied first, or made to
 * fail through page.route to see what stays on the screen.
 */
import type { Page } from '@playwright/test'
import QRCode from 'qrcode'
import { today } from '@/service/lookups'
import { expiryWarnings, stockWarnings } from '@/service/operations/warnings'
import { expect, test } from './fixtures'
import { answer, button, configure, dropPage, scan, settled, top } from './steps'

/**
 * Searches only the navigation of the top screen, because a button elsewhere may contain the same
 * words. It returns the promise of the tap, so callers have to await it.
 */
const tab = (page: Page, name: string) => top(page).getByRole('navigation').getByRole('button', { name }).click()
/**
 * A locator is looked up anew at each use, so this follows the list as it changes. Compared with
 * an array, toHaveText also checks the number and the order of the rows: one name in the array
 * means exactly one row.
 */
const names = (page: Page) => top(page).getByRole('heading', { level: 3 })

async function scanPicture(page: Page, code: string): Promise<void> {
  // Listening starts before the tap and is not awaited yet. If it started afterwards, the chooser
  // could open unheard and the test would wait in vain.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '从相册选择' }).click()
  // The picture is a QR code drawn in memory from the given text, so no image file has to be kept
  // in step with the goods.
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: await QRCode.toBuffer(code) })
}

test('goods are found by the code in a picture, and by their name afterwards', async ({ page, service, signIn }) => {
  const { world } = service
  const goods = world.goods.find(({ hpmc }) => hpmc === '封箱胶带')!
  // This code contains Chinese characters, so it also has to survive being written into the
  // picture and read out of it again.
  goods.hptm = '条码-箱-88'
  await signIn()
  await tab(page, '货品')
  await top(page).getByRole('button', { name: '扫一扫' }).click()
  await scanPicture(page, '条码-箱-88')
  await expect(names(page)).toHaveText(['封箱胶带'])
  await expect(top(page).getByRole('searchbox')).toHaveValue('条码-箱-88')

  // The blanks around the name must not keep the goods from being found.
  await top(page).getByRole('searchbox').fill(' 矿泉水 ')
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(names(page)).toHaveText(['矿泉水'])
  // Names match by part unless exact is set, and a button such as "清空 矿泉水", which clears a single
  // filter, would match too.
  await top(page).getByRole('button', { name: '清空', exact: true }).click()
  await expect(top(page).getByText(`共 ${world.goods.filter(({ stopped }) => !stopped).length} 种`)).toBeVisible()
})

test('every link to the goods brings its search along, which is gone once somebody has cleared it', async ({ page, signIn, open }) => {
  await signIn()
  await tab(page, '货品')
  // Two links in a row show that the second search replaces the first instead of being ignored by
  // a list that is already open.
  for (const name of ['矿泉水', '封箱胶带']) {
    await open(`/pages/goods/goods?searchCondition=${name}`)
    await expect(names(page)).toHaveText([name])
    await expect(top(page).getByRole('searchbox')).toHaveValue(name)
  }
  // The tab itself carries no search, so what is found here was kept by the client, across the
  // change of tab and then across a reload.
  await tab(page, '我的')
  await tab(page, '货品')
  await expect(names(page)).toHaveText(['封箱胶带'])
  await page.reload()
  await expect(names(page)).toHaveText(['封箱胶带'])

  await button(page, '清空').click()
  // This only waits until the single row is no longer alone, and an empty list would pass as well.
  // The check for a second row further down is the one that asks for a filled list.
  await expect(names(page)).not.toHaveCount(1)
  await dropPage(page)
  await expect(names(page).nth(1)).toBeVisible()
  await expect(top(page).getByRole('searchbox')).toHaveValue('')
})

test('a search that finds nothing says so, and a code that is too short leaves the list as it is', async ({ page, service, signIn }) => {
  // The part of a code that names the goods is set to run from 5 to 9. The scanned 690 has three
  // characters and ends before that part begins.
  configure(service.world, { 匹配方式: '2', 货品开始: '5', 货品截止: '9' })
  await signIn()
  await tab(page, '货品')
  // The list is emptied by a search first, so that a scan which wrongly started a search of its
  // own would show in the field.
  await top(page).getByRole('searchbox').fill('没有这种货')
  await button(page, '查询').click()
  await expect(top(page)).toContainText('无相关内容')
  await scan(page, '扫一扫', '690')
  await expect(page.getByText('未识别到内容')).toBeVisible()
  await expect(top(page).getByRole('searchbox')).toHaveValue('没有这种货')
  await expect(top(page)).toContainText('无相关内容')
})

test('a scanner that did not arrive says so, and works once the network is back', async ({ page, service, signIn, consoleErrors }) => {
  const goods = service.world.goods.find(({ hpmc }) => hpmc === '封箱胶带')!
  // The init script runs before the scripts of the page and puts a canvas in place of the camera,
  // so the scanner gets a picture without any device.
  await page.addInitScript(() => {
    const camera = document.createElement('canvas')
    const view = camera.getContext('2d')!
    // A captured canvas gives a new frame only when something is drawn on it. The repeated drawing
    // keeps the stream alive, and a plain rectangle holds no code.
    setInterval(() => view.fillRect(0, 0, 9, 9), 100)
    navigator.mediaDevices.getUserMedia = async () => camera.captureStream()
  })
  await signIn()
  await tab(page, '货品')
  await page.route('**/readCodes*', (route) => {
    // Some browsers keep an import that has failed, and never try again.
    expect(route.request().resourceType()).toBe('fetch')
    return route.abort()
  })
  // The same failure is met in two ways: the live view asks for the code to be typed, while a
  // chosen picture ends in a message that has to be answered.
  await top(page).getByRole('button', { name: '扫一扫' }).click()
  await expect(page.getByText('暂时无法识别，请输入条码')).toBeVisible()
  await scanPicture(page, goods.hptm)
  await answer(page, '请求失败，请检查网络或联系管理员')
  await page.unroute('**/readCodes*')

  // Now readCodes arrives but the WebAssembly it needs does not. This second failure must not be
  // remembered either, so the last picture is read without a reload.
  await page.route('**/*.wasm', (route) => route.abort())
  await scanPicture(page, goods.hptm)
  await answer(page, '请求失败，请检查网络或联系管理员')
  await page.unroute('**/*.wasm')
  await scanPicture(page, goods.hptm)
  await expect(names(page)).toHaveText(['封箱胶带'])
  // The aborted requests were caused on purpose and leave errors in the console. The array is
  // emptied in place because the fixture holds the same one.
  consoleErrors.length = 0
})

test('goods are filtered and ordered; details refresh only their own row', async ({ page, service, signIn }) => {
  const { world } = service
  const stockOf = (hpid: number) => world.ledger.stockOf({ hpid })
  // Goods without a lower limit are never short, and stock equal to the limit is not short either:
  // with a limit of 5, a stock of 4 counts and 5 does not.
  const low = world.goods.filter(({ id, hpxx, stopped }) => !stopped && hpxx !== null && stockOf(id) < hpxx)
  await signIn()
  await tab(page, '货品')
  await top(page).getByRole('button', { name: '库存不足' }).click()
  await top(page).getByRole('button', { name: '编码' }).click()
  const byCode = low.toSorted((a, b) => (a.hpbm < b.hpbm ? -1 : 1))
  await expect(names(page)).toHaveText(byCode.map(({ hpmc }) => hpmc))
  // The caption tells the order in force, so tapping the button that says ascending turns the list
  // to descending.
  await top(page).getByRole('button', { name: '编码正序' }).click()
  await expect(names(page)).toHaveText(byCode.toReversed().map(({ hpmc }) => hpmc))

  // The list is reversed by now, so the last goods by code stands in the first row, which is the
  // one opened below.
  const goods = byCode.at(-1)!
  // The units change after the list was loaded, so the row can show them only if it has been
  // fetched again.
  Object.assign(goods, { bigNum: 12, jldw: '个', jldw2: '箱' })
  const before = stockOf(goods.id)
  await names(page).first().click()
  await expect(top(page).getByRole('heading', { name: '货品详情' })).toBeVisible()
  // Late requests of the details would otherwise land in the log that is emptied below and be
  // taken for those of the return.
  await settled(page)
  // The ledger takes a difference, not a new total. A stock of 3 gets 22 booked and one of 30 gets
  // -5, so it ends at 25 either way.
  world.ledger.book({
    hpid: goods.id, ckid: world.warehouses[0]!.id, msl: 25 - before, date: `${today(world)} 00:00:00`, kind: 'pd',
  })
  service.log.length = 0
  await page.goBack()
  // The blank after the word keeps the filter button "库存不足" from matching.
  const stock = top(page).getByRole('button', { name: /^库存 / }).first()
  await expect(stock).toHaveText(/25 个$/)
  // Exactly these two requests, in this order, may follow the return.
  expect(service.log.map(({ operation }) => operation)).toEqual(['hpDetailsQuery', 'HpSelectItem'])
  // Many goods may have the name of this one in theirs.
  expect(service.log.at(-1)!.body).toMatchObject({ hpmc: goods.hpmc, hpbm: goods.hpbm })
  // Each tap shows the stock in another way. With 12 to a box, 25 makes 2 boxes and 1 left over,
  // or 25 / 12 = 2.08 boxes, and the third tap leads back to the plain number.
  for (const shown of ['2箱余1个=25 个', '2.08箱=25 个', '库存 25 个']) {
    await stock.click()
    await expect(stock).toContainText(shown)
  }
})

test('a list stays where it was scrolled to, with its rows, also when it cannot be brought up to date', async ({ page, service, signIn }) => {
  const { world } = service
  await signIn()
  await tab(page, '货品')
  const area = top(page).locator('[data-scroll-area]')
  const oldest = names(page).filter({ hasText: world.goods.find(({ stopped }) => !stopped)!.hpmc })
  // Rows are added as the end comes near, so one scroll may not reach the last of them. The short
  // timeout makes each round fail quickly and scroll again.
  await expect(async () => {
    await area.evaluate((element) => element.scrollTo(0, element.scrollHeight))
    await expect(oldest).toBeInViewport({ timeout: 300 })
  }).toPass()

  await tab(page, '我的')
  service.log.length = 0
  await tab(page, '货品')
  // Waits until the list has asked the service again. Without this, the position could be checked
  // before the refresh had any chance to disturb it.
  await expect.poll(() => service.log.length).toBeGreaterThan(0)
  await expect(oldest).toBeInViewport()

  // This time the refresh fails, and the old rows have to stay in place together with the offer to
  // try again.
  await page.route('**/HpSelectItem', (route) => route.abort())
  await tab(page, '我的')
  await tab(page, '货品')
  await expect(top(page).getByText('重试')).toBeAttached()
  await expect(oldest).toBeInViewport()
  await page.unroute('**/HpSelectItem')
  await top(page).getByText('重试').click()
  await expect(top(page).getByText('重试')).toHaveCount(0)
  await expect(oldest).toBeInViewport()
})

test('what the drawer has added to the filter is seen, cleared alone, and gives way to a scan; what was cancelled is gone', async ({ page, service, signIn }) => {
  const { world } = service
  const goods = world.goods.find(({ hpmc }) => hpmc === '封箱胶带')!
  await signIn()
  await tab(page, '货品')
  const field = top(page).getByRole('textbox', { name: '货品名称', exact: true })
  const filter = async (name: string) => {
    await top(page).getByRole('button', { name: '筛选', exact: true }).click()
    // The drawer has to open empty each time. After the cancelled "大米" below, this line is what
    // proves that the typed text was dropped.
    await expect(field).toHaveValue('')
    await field.fill(name)
    await top(page).getByRole('button', { name: '确定' }).click()
    await expect(names(page)).toHaveText([name])
  }
  await filter('矿泉水')
  await top(page).getByRole('button', { name: '清空 矿泉水' }).click()
  await expect(names(page)).not.toHaveCount(1)

  await button(page, '筛选').click()
  await field.fill('大米')
  await button(page, '取消').click()
  await filter('矿泉水')
  await scan(page, '扫一扫', goods.hptm)
  await expect(names(page)).toHaveText(['封箱胶带'])
  // The filter must be gone from the screen as well, not merely overruled by the scanned code.
  await expect(top(page).getByRole('button', { name: /矿泉水/ })).toHaveCount(0)
  await top(page).getByRole('button', { name: '清空', exact: true }).click()
  await expect(names(page)).not.toHaveCount(1)
})

test('the list of one warehouse shows what lies there, also after an item was looked at', async ({ page, service, signIn }) => {
  const { world } = service
  const [warehouse, other] = world.warehouses
  await signIn()
  await tab(page, '货品')
  await top(page).getByText('选择仓库').click()
  await top(page).getByText(warehouse!.ckName).click()
  const type = world.trees.hplx.find(({ name }) => name === '五金工具')!
  await top(page).getByRole('button', { name: '选择类型' }).click()
  await top(page).getByText(type.name).click()
  await top(page).getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByRole('button', { name: type.name, exact: true })).toBeVisible()
  // Waits until goods that do not belong to the chosen type have left the list. Otherwise the
  // first name could be read from a row that is about to disappear.
  await expect(names(page).filter({ hasText: world.goods.findLast(({ stopped }) => !stopped)!.hpmc })).toHaveCount(0)
  const name = (await names(page).first().textContent())!
  const { id: hpid } = world.goods.find(({ hpmc }) => hpmc === name)!
  await names(page).first().click()
  await expect(page).toHaveURL(/goods-details/)
  // Both warehouses get a booking, but only the 5 may show. A list that forgot its warehouse on
  // the way back would add the 700 too.
  for (const [ckid, msl] of [[warehouse!.id, 5], [other!.id, 700]] as const) {
    world.ledger.book({ hpid, ckid, msl, date: `${today(world)} 00:00:00`, kind: 'pd' })
  }
  await page.goBack()
  const stock = top(page).getByRole('button', { name: /^库存 / }).first()
  // The blanks on both sides keep a number from matching inside a longer one, as 5 would in 705.
  await expect(stock).toContainText(` ${world.ledger.stockOf({ hpid, ckid: warehouse!.id })} `)
})

test('the statistics agree with the ledger', async ({ page, service, signIn }) => {
  const { world } = service
  const [warehouse, goods] = [world.warehouses[0]!, world.goods[0]!]
  // A function, because the movements have to be read again after the booking further down.
  const stockIn = () => world.ledger.movements({ kind: 'rk', from: today(world), to: today(world) })
  await signIn()
  await tab(page, '统计')
  const card = top(page).getByRole('button', { name: /^入库/ })
  const expectToday = async () => {
    // The sum is rounded to two decimals, as products of fractions can leave a tail. The booking
    // below adds 7 * 11.5 = 80.5 to it.
    const amount = stockIn().reduce((sum, { msl, dj }) => sum + msl * dj, 0)
    await expect(card.locator('b').first()).toHaveText(String(Math.round(amount * 100) / 100))
    // Movements that share a mid belong together and count once, so three lines of one document
    // add 1 and not 3.
    await expect(card.locator('b').nth(1)).toHaveText(String(new Set(stockIn().map(({ mid }) => mid)).size))
    const stock = world.ledger.stockOf({ ckid: warehouse.id })
    await expect(top(page).getByRole('button', { name: warehouse.ckName })).toContainText(String(stock))
  }
  await expectToday()
  world.ledger.book({
    hpid: goods.id, ckid: warehouse.id, msl: 7, dj: 11.5, date: `${today(world)} 00:00:01`, kind: 'rk', mid: 1,
  })
  await tab(page, '我的')
  await tab(page, '统计')
  await expectToday()
})

test('without the right to details and amounts the statistics show quantities only', async ({ page, signIn }) => {
  await signIn('keeper')
  await tab(page, '统计')
  const card = top(page).getByRole('button', { name: /^入库/ })
  await expect(card).toContainText('数量')
  await card.click()
  await expect(page.getByText('当前账号无此权限')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  // The refusal concerns the card alone; another analysis has to stay within reach of the same
  // user.
  await top(page).getByRole('tab', { name: '分析统计' }).click()
  await top(page).getByRole('button', { name: '滞留时长分析' }).click()
  await expect(page).toHaveURL(/OutStatistics/)
})

test('signing out leaves nothing of the user behind', async ({ page, signIn }) => {
  await signIn()
  await tab(page, '货品')
  await top(page).getByRole('searchbox').fill('矿泉水')
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(names(page)).toHaveText(['矿泉水'])
  await tab(page, '我的')
  await top(page).getByText('退出登录').click()
  // The entry and the button that confirms have the same caption, and the last one is the button
  // of the dialog.
  await page.getByRole('button', { name: '退出登录' }).last().click()
  await expect(page).toHaveURL(/pageC\/login/)
  // The whole storage is compared as one string, so the name is found under whatever key it was
  // kept.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('管理员')
  // The back key must not bring up a screen that still shows the user who has left.
  await page.goBack()
  await expect(page.getByText('管理员')).toHaveCount(0)

  await signIn('viewer')
  await tab(page, '货品')
  await expect(top(page).getByRole('searchbox')).toHaveValue('')
  await tab(page, '我的')
  await expect(top(page).getByText('访客')).toBeVisible()
  await top(page).getByRole('button', { name: '入库单' }).click()
  await expect(page.getByText('无权限')).toBeVisible()
})

test('warnings agree with the limits, on the home screen and in the list', async ({ page, service, signIn }) => {
  const { world } = service
  // Two goods without a code must not pass for one.
  const [first, second] = world.goods.filter(({ stopped }) => !stopped).slice(-2)
  // The limit is set one above the present stock, so both goods are short by exactly 1. This comes
  // before the warnings are computed, which therefore include them.
  for (const goods of [first!, second!]) Object.assign(goods, { hpbm: '', hpxx: world.ledger.stockOf({ hpid: goods.id }) + 1 })
  const warnings = stockWarnings(world, world.users[0]!)
  const low = warnings.filter(({ kcsl, kcxx }) => kcxx !== null && kcsl < kcxx)
  await signIn()
  await expect(top(page).getByRole('button', { name: /库存预警/ })).toContainText(String(warnings.length))
  await top(page).getByRole('button', { name: /库存预警/ }).click()
  const total = (count: number) => expect(top(page).getByText(`共 ${count} 条`)).toBeVisible()
  await total(warnings.length)
  await top(page).getByRole('button', { name: '库存过多' }).click()
  await total(low.length)
  await top(page).getByRole('button', { name: '库存不足' }).click()
  await total(low.length)

  const cards = top(page).getByRole('heading', { level: 2 })
  // The wheel turns whatever lies under the pointer, so the pointer has to be over the list first.
  await top(page).locator('[data-scroll-area]').hover()
  await page.mouse.wheel(0, 20_000)
  await expect(cards.filter({ hasText: first!.hpmc })).toHaveCount(1)
  await expect(cards.filter({ hasText: second!.hpmc })).toHaveCount(1)
})

test('batches that expire stand under no warehouse but their own', async ({ page, service, signIn, open }) => {
  const { world } = service
  const [admin] = world.users
  const [first, second] = world.warehouses
  // The goods need expiring batches in both warehouses; otherwise choosing one of them would leave
  // nothing out.
  const goods = world.goods.find(({ id }) => expiryWarnings(world, admin!, id, first!.id).length
    && expiryWarnings(world, admin!, id, second!.id).length)!
  const batches = top(page).locator('.expired, .expiring')
  await signIn()
  await open(`/pageD/warnInfo/warnInfo?hpid=${goods.id}&isbatch=1`)
  await expect(batches).toHaveCount(expiryWarnings(world, admin!, goods.id).length)

  // Only the next request fails, so the retry gets through without the route being removed.
  await page.route('**/validitywarning', (route) => route.abort(), { times: 1 })
  await button(page, '选择仓库').click()
  await button(page, first!.ckName).click()
  // While the answer for the chosen warehouse is missing, the batches of all warehouses must not
  // stand under its name.
  await expect(batches).toHaveCount(0)
  await top(page).getByText('重试').click()
  await expect(batches).toHaveCount(expiryWarnings(world, admin!, goods.id, first!.id).length)
})
