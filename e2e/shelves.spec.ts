/*
 * Plays putting away, moving and taking down goods on warehouse locations, in a plain browser and
 * inside simulated host apps. Most tests begin with newGoods, which adds ten unplaced pieces and
 * two empty locations to the world, and then compare its stock function with what the screens
 * report. Scans, typing and answers are deliberately put in awkward orders, with answers held,
 * delayed or lost, to show which input wins and that nothing is booked twice. The quantities carry
 * over from step to step within a test.
 */
import type { Browser, Page } from '@playwright/test'
import type { World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, holdAnswers, scan, scanAndGoOn, settled, top } from './steps'

const PUT_AWAY = '/pageA/ground/ground'
const TAKE_DOWN = '/pageA/undercarriage/undercarriage'
const MOVE = '/pageA/shiftPark/shiftPark'
const OVERVIEW = '/pageA/KWBrowse/KWBrowse'

/** Ten new pieces in the first warehouse that lie on no location yet, and two empty locations. */
function newGoods(world: World) {
  const ckid = world.warehouses[0]!.id
  const hpid = world.nextId()
  // A copy of the first goods with its own id, name and codes, so that a scan of WHEEL-1 or the
  // barcode finds this one.
  world.goods.push({ ...world.goods[0]!, id: hpid, hpmc: '手推车轮', hpbm: 'WHEEL-1', hptm: '6900000000017' })
  // Booked without a location, which the ledger counts under kwid 0.
  world.ledger.book({ hpid, ckid, msl: 10, date: '2024-03-01 08:00:00', kind: 'rk' })
  // The second name holds an ampersand, a space, a percent sign and a hash, each of which would
  // damage a request address if it were not encoded.
  const places = ['Z-01', 'A&1 50%#'].map((name) => {
    const location = { id: world.nextId(), ckid, name, bz: '', stopped: false }
    world.locations.push(location)
    return location.id
  })
  const stockOn = (kwid: number) => world.ledger.stockOf({ hpid, ckid, kwid })
  // Gives the pieces as unplaced, on Z-01 and on A&1 50%#, in that order. It starts at [10, 0, 0],
  // and after 6 are put away on Z-01 it reads [4, 6, 0].
  return { hpid, ckid, places, stock: () => [0, ...places].map(stockOn) }
}

const scanLocation = (page: Page, side: '上架库位' | '下架库位', code: string) => scan(page, `扫一扫 ${side}`, code)
/**
 * Anchored at the start because the scan button beside it, 扫一扫 上架库位, contains the same words.
 */
const location = (page: Page, side: string) => button(page, new RegExp(`^${side}`))

async function confirm(page: Page, success: string): Promise<void> {
  await button(page, '确定').click()
  await answer(page, success)
  await expect(top(page).getByRole('dialog')).toBeHidden()
}

/** What the screens say of a location. */
async function lookAt(page: Page, open: (route: string) => Promise<void>, name: string): Promise<{ tag: string, goods: string[] }> {
  await open(OVERVIEW)
  await top(page).getByRole('searchbox').fill(name)
  await button(page, '查询').click()
  const row = top(page).locator('.list-row')
  await expect(row).toHaveCount(1)
  // Read before the click, which leaves the list for the location's own screen.
  const tag = await row.locator('.status-tag').innerText()
  await row.click()
  await expect(top(page).getByRole('heading', { name })).toBeVisible()
  // allInnerTexts takes what is there without waiting, so a list still loading would pass for an
  // empty location.
  await expect(top(page).getByText('加载中')).toHaveCount(0)
  return { tag, goods: await top(page).locator('.list-row').allInnerTexts() }
}

test('goods are put away in part, moved on and taken down; every screen and the ledger agree', async ({ page, service, signIn, open }) => {
  const { stock } = newGoods(service.world)
  await signIn()

  await open(PUT_AWAY)
  await scan(page, '扫一扫', '6900000000017')
  await scanLocation(page, '上架库位', 'Z-01')
  await expect(location(page, '上架库位')).toHaveText('Z-01')
  await top(page).getByRole('textbox', { name: '数量' }).fill('6')
  await confirm(page, '上架成功')
  await expect(top(page).locator('.booked-note')).toContainText('手推车轮')
  await expect(top(page).locator('.list-row')).toContainText('4')
  // Of the ten pieces six went to Z-01 and four still lie nowhere, the same 4 that the row on the
  // screen shows.
  expect(stock()).toEqual([4, 6, 0])
  expect(await lookAt(page, open, 'Z-01')).toEqual({ tag: '占用', goods: [expect.stringMatching(/手推车轮[^]*6/)] })

  await open(MOVE)
  await scan(page, '扫一扫', 'WHEEL-1')
  // Z-01 is the one location that holds these goods, so it is proposed as the source without being
  // chosen.
  await expect(location(page, '下架库位')).toHaveText('Z-01')
  await scanLocation(page, '上架库位', 'A&1 50%#')
  // The move starts from all 6 pieces on Z-01; one click on the minus makes it 5 and leaves 1
  // behind.
  await button(page, '-').click()
  await confirm(page, '移库成功')
  expect(stock()).toEqual([4, 1, 5])
  await expect(top(page).locator('.place')).toHaveText([/A&1 50%#\s*5/, /Z-01\s*1/])

  await open(TAKE_DOWN)
  await scan(page, '扫一扫', 'WHEEL-1')
  await top(page).locator('.place', { hasText: 'A&1' }).click()
  await button(page, '详情').click()
  await top(page).locator('.list-row', { hasText: '深圳中心仓' }).click()
  await expect(top(page).locator('.list-row')).toHaveText([/未上架[^]*：4/, /Z-01[^]*：1/, /A&1 50%#[^]*：5/])
  // The details are two screens deep. After both steps back the chosen location and its 5 pieces
  // must still be set, because the confirmation books them without another entry: 4 + 5 gives 9
  // unplaced.
  await page.goBack()
  await expect(top(page).getByRole('heading', { name: '货品详情' })).toBeVisible()
  await page.goBack()
  await confirm(page, '下架成功')
  expect(stock()).toEqual([9, 1, 0])
  expect(await lookAt(page, open, 'A&1 50%#')).toEqual({ tag: '空闲', goods: [] })
})

test('a location that is scanned before the goods have come is theirs', async ({ page, service, signIn, open }) => {
  newGoods(service.world)
  await signIn()
  await open(PUT_AWAY)
  // Lets the screen's own first requests finish, so that the answers held from here on belong to
  // the scans.
  await settled(page)
  const release = await holdAnswers(page, /appkwoprateinit/)
  // The goods are scanned twice, as an impatient user would do. The repeat must not take the place
  // of the location, which has to wait until the goods are known.
  for (const code of ['6900000000017', '6900000000017', 'Z-01']) await scanAndGoOn(page, '扫一扫', code)
  release()
  await expect(top(page).getByRole('dialog')).toContainText('手推车轮')
  await expect(location(page, '上架库位')).toHaveText('Z-01')
})

test('what was typed and scanned counts, however late the answers are, and nothing is booked that was not in sight', async ({
  page, service: { world }, signIn, open,
}) => {
  const { hpid, ckid, places, stock } = newGoods(world)
  await signIn()
  // Every request to the service takes at least 600 ms, which leaves room for input between a
  // request and its answer.
  await page.route('**/api/**', async (route) => {
    await new Promise((resolve) => { setTimeout(resolve, 600) })
    await route.continue()
  })
  const sheet = top(page).getByRole('dialog')
  const quantity = sheet.getByRole('textbox', { name: '数量' })
  const begin = async (route: string) => {
    await open(route)
    await scan(page, '扫一扫', 'WHEEL-1')
    // With the focus in the quantity, the later keyboard.type calls land there without a click.
    await expect(quantity).toBeFocused()
  }
  const chooseTarget = async (name: string) => {
    await location(page, '上架库位').click()
    await top(page).getByRole('searchbox').fill(name)
    await button(page, '查询').click()
    await top(page).locator('.list-row', { hasText: name }).click()
    await expect(quantity).toBeFocused()
  }

  await begin(PUT_AWAY)
  // Holds the answers to location scans only, which carry isscan=true; the goods themselves still
  // load.
  let release = await holdAnswers(page, /isscan=true/)
  for (const label of ['A&1 50%#', 'Z-01']) await scanAndGoOn(page, '扫一扫 上架库位', label)
  await button(page, '取消').click()
  await scanAndGoOn(page, '扫一扫', 'WHEEL-1')
  await expect(quantity).toBeFocused()
  release()
  await settled(page)
  // Both answers belong to a sheet that was cancelled. The new sheet is for the same goods, so
  // comparing the goods would not be enough to tell them apart.
  await expect(location(page, '上架库位')).toHaveText('请选择')

  release = await holdAnswers(page, /isscan=true/)
  await scanAndGoOn(page, '扫一扫 上架库位', 'Z-01')
  await chooseTarget('A&1 50%#')
  release()
  await settled(page)
  // The location picked from the list came after the scan, so the scan's late answer must not
  // replace it.
  await expect(location(page, '上架库位')).toHaveText('A&1 50%#')
  await scanAndGoOn(page, '扫一扫 上架库位', 'Z-01')
  await expect(button(page, '确定')).toBeVisible()
  // Typed while the scan of Z-01 may still be unanswered. The 8 has to replace the 10 that was
  // filled in, and the booking has to wait for the scan: [2, 8, 0] shows both, as A&1 50%# got
  // nothing.
  await page.keyboard.type('8')
  await confirm(page, '上架成功')
  expect(stock()).toEqual([2, 8, 0])

  await begin(TAKE_DOWN)
  await page.keyboard.type('5')
  // The quantity is typed before the location is known. The scan must not reset it to all 8 pieces
  // lying there: 5 are taken down and 3 stay.
  await scanAndGoOn(page, '扫一扫 下架库位', 'Z-01')
  await confirm(page, '下架成功')
  expect(stock()).toEqual([7, 3, 0])

  // Puts 6 pieces straight onto A&1 50%#, making it [7, 3, 6], so that the two possible sources
  // differ in quantity.
  world.ledger.book({ hpid, ckid, kwid: places[1], msl: 6, date: '2024-03-01 08:00:00', kind: 'rk' })
  await open(MOVE)
  await scan(page, '扫一扫', 'WHEEL-1')
  await top(page).locator('.place', { hasText: 'Z-01' }).click()
  await chooseTarget('Z-01')
  release = await holdAnswers(page, /isscan=true/)
  await scanAndGoOn(page, '扫一扫 下架库位', 'A&1 50%#')
  // Confirmed while the sheet still names Z-01 as the source. The scan then changes source and
  // quantity to something the user had not seen, so this click must book nothing. A second
  // confirmation moves the 6, giving 3 + 6 = 9 on Z-01.
  await button(page, '确定').click()
  release()
  await expect(location(page, '下架库位')).toHaveText('A&1 50%#')
  await expect(quantity).toHaveValue('6')
  await settled(page)
  expect(stock()).toEqual([7, 3, 6])
  await confirm(page, '移库成功')
  expect(stock()).toEqual([7, 9, 0])
})

test('what cannot be booked is refused with its reason, and everything entered stays', async ({ page, service, signIn, open }) => {
  const { stock } = newGoods(service.world)
  // Exists, but in the second warehouse. For goods of the first it has to be refused just like a
  // name that is nowhere.
  const foreign = { id: service.world.nextId(), ckid: service.world.warehouses[1]!.id, name: '别处-1', bz: '', stopped: false }
  service.world.locations.push(foreign)
  await signIn()
  await open(PUT_AWAY)
  await scan(page, '扫一扫', 'WHEEL-1')

  await button(page, '确定').click()
  await expect(page.getByText('请选择上架库位')).toBeVisible()
  for (const unknown of ['没有-9', '别处-1']) {
    await scanLocation(page, '上架库位', unknown)
    await expect(top(page).getByText('库位不存在')).toBeVisible()
    await page.goBack()
  }
  await scanLocation(page, '上架库位', 'Z-01')
  // One above the 10 unplaced pieces. The refusal must leave the location and the 11 in place, so
  // that a single click on the minus corrects it.
  await button(page, '+').click()
  await button(page, '确定').click()
  await answer(page, '上架数量不能大于未上架数!')
  await expect(location(page, '上架库位')).toHaveText('Z-01')
  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('11')
  expect(stock()).toEqual([10, 0, 0])

  await button(page, '-').click()
  // Keeps the booking under way for 400 ms, so that the second click of the double click falls
  // into that time.
  await page.route('**/Kw/kwopreate', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 400))
    await route.continue()
  })
  await button(page, '确定').dblclick()
  await answer(page, '上架成功')
  expect(stock()).toEqual([0, 10, 0])
  // Two requests in all: the refused one with 11 pieces and the one that booked 10. A third would
  // mean the double click was sent twice.
  expect(service.log.filter(({ operation }) => operation === 'kwopreate')).toHaveLength(2)

  // What has been booked is not being entered any more: no link has to ask.
  await open('/pages/index/index')
  await expect(top(page).getByRole('heading', { name: '首页' })).toBeVisible()
})

/** The client as a host app shows it, and what the client asks of the host. */
async function openHosted(browser: Browser, device: 'Android' | 'iPhone', address: string) {
  // A context of its own shares no localStorage with the signed-in page, so the client starts here
  // without a session.
  const context = await browser.newContext({ userAgent: device, viewport: { width: 390, height: 844 } })
  const hosted = await context.newPage()
  // Init scripts run before the page's own, so the client finds the bridge from its first line on.
  // Android gets plain functions on window.mobile, the iPhone handlers with postMessage under
  // webkit; both record into the same list of calls.
  await hosted.addInitScript((isApple) => {
    const calls: unknown[][] = []
    const names = ['scanCode', 'finishPage', 'hpInfoById']
    const functions = names.map((name) => [name, (...values: unknown[]) => void calls.push([name, ...values])] as const)
    const handlers = functions.map(([name, postMessage]) => [name, { postMessage }] as const)
    Object.assign(window, { calls }, isApple
      ? { webkit: { messageHandlers: Object.fromEntries(handlers) } }
      : { mobile: Object.fromEntries(functions) })
  }, device === 'iPhone')
  await hosted.goto(address)
  await expect(button(hosted, '扫一扫')).toBeVisible()
  return {
    hosted,
    // splice(0) empties the list as it returns it, so each reading holds just the calls since the
    // one before.
    calls: () => hosted.evaluate(() => (window as unknown as { calls: unknown[][] }).calls.splice(0)),
    // Plays the host's reply to a scan. The iPhone entry point is given JSON text, the Android one
    // the object itself.
    hostScans: (name: string) => hosted.evaluate(([choice, isApple]) => {
      const { getType, getTypeIos } = window as unknown as Record<string, (choice: unknown) => void>
      if (isApple) getTypeIos!(JSON.stringify(choice))
      else getType!(choice)
    }, [{ name }, device === 'iPhone'] as const),
  }
}

test('after a lost answer, only the same goods are asked about', async ({ page, service: { world }, signIn, open }) => {
  const { ckid, stock } = newGoods(world)
  const other = { ...world.goods.at(-1)!, id: world.nextId(), hpmc: '手推车把', hpbm: 'GRIP-1', hptm: '6900000000024' }
  world.goods.push(other)
  world.ledger.book({ hpid: other.id, ckid, msl: 10, date: '2024-03-01 08:00:00', kind: 'rk' })
  await signIn()
  await open(PUT_AWAY)
  const putAway = async (code: string) => {
    await scan(page, '扫一扫', code)
    await scanLocation(page, '上架库位', 'Z-01')
    await top(page).getByRole('textbox', { name: '数量' }).fill('6')
  }
  // The request is cut off before it gets to the service. Nothing is booked, but the client cannot
  // tell this from a lost answer.
  await page.route('**/kwopreate*', (route) => route.abort(), { times: 1 })
  await putAway('6900000000017')
  await button(page, '确定').click()
  await answer(page, '请求失败')
  await button(page, '取消').click()
  await putAway(other.hptm)
  // Other goods go through without a question, although quantity and location equal those of the
  // failed attempt.
  await confirm(page, '上架成功')
  await putAway('6900000000017')
  await button(page, '确定').click()
  // Here goods, location and quantity repeat the unanswered attempt, so the client asks first.
  // Going on is right, as the first try never arrived: one booking leaves 4 of 10.
  await answer(page, '可能已经保存成功', '继续提交')
  await answer(page, '上架成功')
  expect([stock(), world.ledger.stockOf({ hpid: other.id, ckid, kwid: 0 })]).toEqual([[4, 6, 0], 4])
})

test('a host app hands in its session, answers scans and is asked to close', async ({ browser, baseURL, page, service, signIn }) => {
  const { stock } = newGoods(service.world)
  await signIn()
  const session = await page.evaluate(() => decodeURI(localStorage.getItem('loginInfo')!))

  await settled(page)
  // The log is shared by both pages, so its length now marks where the hosted client's requests
  // begin.
  const asked = service.log.length
  const { hosted, calls, hostScans } = await openHosted(browser, 'Android', `${baseURL}/kw/#${PUT_AWAY}`)
  await hostScans('WHEEL-1')
  // A scan that comes before the session must not send anything.
  expect(service.log).toHaveLength(asked)
  await hosted.evaluate((text) => window.userInfo!(text), session)
  await expect(top(hosted).locator('.list-row').first()).toBeVisible()
  // Sorted because the order in which these requests go out is of no interest; one too many or too
  // few would fail.
  expect(service.log.slice(asked).map(({ operation }) => operation).toSorted()).toEqual(['appbindck', 'appkwoprateinit', 'queryckconf'])

  await button(hosted, '扫一扫').click()
  expect(await calls()).toEqual([['scanCode']])
  await hostScans('WHEEL-1')
  await button(hosted, '详情').click()
  await button(hosted, '扫一扫 上架库位').click()
  expect(await calls()).toEqual([['hpInfoById', expect.any(Number)], ['scanCode']])
  await hostScans('A&1 50%#')
  await expect(location(hosted, '上架库位')).toHaveText('A&1 50%#')
  // The name has to arrive whole at the service, special characters included, and be marked as a
  // scan.
  expect(service.log.findLast(({ query }) => query.kwname)!.query).toMatchObject({ kwname: 'A&1 50%#', isscan: 'true' })
  await confirm(hosted, '上架成功')
  expect(stock()).toEqual([0, 0, 10])

  await button(hosted, '返回').click()
  expect(await calls()).toEqual([['finishPage']])
  // The context was opened by hand, so the test closes it itself.
  await hosted.context().close()
})

test('the scan key of a host names the location that is missing, and nothing while goods are booked', async ({ browser, baseURL, page, service, signIn }) => {
  const { hpid, ckid, stock, places } = newGoods(service.world)
  // Three pieces on each location besides the ten unplaced ones, [10, 3, 3], so there is a choice
  // of source.
  for (const kwid of places) service.world.ledger.book({ hpid, ckid, kwid, msl: 3, date: '2024-03-01 08:00:00', kind: 'rk' })
  await signIn()
  const session = await page.evaluate(() => decodeURI(localStorage.getItem('loginInfo')!))
  const { hosted, hostScans } = await openHosted(browser, 'iPhone', `${baseURL}/kw/#${MOVE}`)
  await hosted.evaluate((text) => window.userInfo!(text), session)

  await button(hosted, '扫一扫').click()
  await hostScans('WHEEL-1')
  await top(hosted).locator('.place', { hasText: 'A&1' }).click()
  await button(hosted, '扫一扫 下架库位').click()
  await hostScans('Z-01')
  await expect(location(hosted, '下架库位')).toHaveText('Z-01')
  // This scan comes without a button having been pressed for it. The source is set already, so the
  // code has to go to the missing target and leave Z-01 alone.
  await hostScans('A&1 50%#')
  await expect(location(hosted, '上架库位')).toHaveText('A&1 50%#')
  await expect(location(hosted, '下架库位')).toHaveText('Z-01')

  await button(hosted, '确定').click()
  await expect(hosted.getByText('移库成功')).toBeVisible()
  // Scanned while the success message is still open, where it must not start a new entry. The 3
  // pieces of Z-01 join those on A&1 50%#.
  await hostScans('WHEEL-1')
  await answer(hosted, '移库成功')
  await expect(top(hosted).locator('.booked-note')).toContainText('Z-01 → A&1 50%#')
  expect(stock()).toEqual([10, 0, 6])
  await hosted.context().close()
})

test('a location is added once, renamed, and counted', async ({ page, service, signIn, open }) => {
  const { world } = service
  await signIn()
  await open(OVERVIEW)
  const count = world.locations.filter(({ ckid }) => ckid === world.warehouses[0]!.id).length
  await expect(top(page).locator('.info-card')).toContainText(`/${count}`)

  await top(page).getByRole('searchbox').fill('新-1')
  await button(page, '查询').click()
  await button(page, '新增库位').click()
  // Blanks alone count as no name.
  await top(page).getByLabel('库位名称').fill('  ')
  await button(page, '确定').click()
  await expect(page.getByText('库位名不能为空')).toBeVisible()
  await top(page).getByLabel('库位名称').fill('新-1 & 50%')
  await top(page).getByLabel('备注').fill('门边')
  await button(page, '确定').dblclick()
  await expect(page.getByText('新增库位成功')).toBeVisible()
  // The search for 新-1 is still active, so the card counts the new location alone: none occupied
  // out of 1. The double click must not have made it 2.
  await expect(top(page).locator('.info-card')).toContainText('0/1')
  expect(world.locations.filter(({ name }) => name.startsWith('新-1'))).toHaveLength(1)

  await top(page).locator('.list-row').click()
  await button(page, '修改库位').click()
  await expect(top(page).getByLabel('库位名称')).toHaveValue('新-1 & 50%')
  await expect(top(page).getByLabel('备注')).toHaveValue('门边')
  // The new name still contains the search text, so the row stays in the list, where going back
  // has to show it renamed.
  await top(page).getByLabel('库位名称').fill('新-1 B')
  await top(page).getByLabel('备注').fill('靠窗')
  await button(page, '确定').click()
  await expect(top(page).getByRole('heading', { name: '新-1 B' })).toBeVisible()
  // Opened again to see that the form starts from the saved values and not from those it was first
  // loaded with.
  await button(page, '修改库位').click()
  await expect(top(page).getByLabel('备注')).toHaveValue('靠窗')
  await button(page, '取消').click()
  await page.goBack()
  await expect(top(page).locator('.list-row')).toContainText('新-1 B')
})
