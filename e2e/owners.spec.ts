/*
 * Follows half-filled forms through expired sessions, reloads, other tabs, links and changes of
 * account, and checks that they come back to the account that entered them and to no other. Pages
 * of one browser context share their storage, so a sign-in in one tab also concerns the other, and
 * a new tab can stand for a later run. Forms outlast their page in IndexedDB, which is written
 * asynchronously, so a test has to give a page time before it drops it.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { answer, button, configure, fillAccount, followRequests, goodsCard, holdAnswers, plainGoods, settled, top } from './steps'

/** What is being entered belongs to one account of one company, whoever holds the phone and whatever a link says. */

const PURCHASE = '/pageA/order/purchase/purchase'
const HOME = /#\/pages\/index/

const supplier = (page: Page) => top(page).getByRole('textbox', { name: '供应商' })

/** From the sign-in screen, as whoever holds the phone now. */
async function signInAs(page: Page, user: string): Promise<void> {
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', user)
  // Does not wait for the outcome, as that differs: the caller finds the home screen, his own form
  // or an error, and checks for it himself.
  await page.getByRole('button', { name: '登录', exact: true }).click()
}

async function signOut(page: Page): Promise<void> {
  await top(page).getByRole('button', { name: '我的', exact: true }).click()
  await top(page).getByText('退出登录').click()
  await answer(page, '退出登录', '退出登录')
}

/** Going back leads whoever holds the phone now to his own first screen. */
async function findNothing(page: Page): Promise<void> {
  await page.goBack()
  await expect(page).toHaveURL(HOME)
  await expect(top(page).getByRole('heading', { name: '首页' })).toBeVisible()
  // Counted in the whole page, not just the top screen, so a form left underneath would be noticed
  // as well. The heading comes first, because nothing is found on an empty page either.
  await expect(page.getByText('城东五金')).toHaveCount(0)
}

test('a form outlives its session, for the one who fills it in', async ({ page, service, signIn, open }) => {
  await signIn()
  await open(PURCHASE)
  await supplier(page).fill('城东五金')
  await settled(page)
  // Ends the session in the service; the page learns of it with its next request, which the button
  // for the warehouse sets off.
  service.cloud.endSessions()
  await button(page, /^仓库/).click()
  await answer(page, '登录信息已失效')
  await expect(page.getByText('账号登录')).toBeVisible()
  // Held back before the sign-in and released after a row is chosen, so the picker has to return
  // to the form while these answers are still out.
  const release = await holdAnswers(page, /queryglobal/)
  await signInAs(page, 'admin')
  await top(page).locator('.list-row').first().click()
  release()
  await expect(supplier(page), 'the picker answers the form that has opened it').toHaveValue('城东五金')
  await expect(button(page, /^仓库/)).not.toContainText('点击选择')

  await settled(page)
  service.cloud.endSessions()
  await button(page, '选择货品').click()
  await answer(page, '登录信息已失效')
  await page.goForward()
  await expect(page.getByText('账号登录')).toBeVisible()
  // The reload drops what the page had in memory, so the form that admin finds at the end must
  // have been kept elsewhere.
  await page.reload()
  await signInAs(page, 'keeper')
  await expect(page).toHaveURL(HOME)
  await page.goForward()
  await expect(page.getByText('城东五金')).toHaveCount(0)
  await signOut(page)
  // The first request fails and the next ones pass, so the sign-in has to be repeatable: the user
  // name stays, the password is entered again.
  await page.route('**/queryglobal*', (route) => route.abort(), { times: 1 })
  await signInAs(page, 'admin')
  await answer(page, '请求失败')
  await expect(page.getByPlaceholder('输入用户名')).toHaveValue('admin')
  await page.getByPlaceholder('输入密码').fill('quillstock')
  await button(page, '登录').click()
  await expect(top(page).getByRole('heading', { name: '选择货品' })).toBeVisible()
  await top(page).locator('.goods-card').first().click()
  await expect(top(page).getByRole('dialog'), 'the company still has taxes').toContainText('税率')
  await button(page, '取消').click()
  await page.goBack()
  await expect(supplier(page)).toHaveValue('城东五金')
})

test('nobody else finds the form, neither by the back key of a client opened anew nor in another tab', async ({
  page, context, service, signIn, open,
}) => {
  await signIn()
  await open(PURCHASE)
  await supplier(page).fill('城东五金')
  const second = await context.newPage()
  followRequests(second)
  await second.goto(page.url())
  await expect(supplier(second)).toHaveValue('')

  // Expired in one tab, and signed in there again: the other one has not noticed.
  await settled(page)
  await settled(second)
  service.cloud.endSessions()
  await button(second, /^仓库/).click()
  await answer(second, '登录信息已失效')
  await signInAs(second, 'admin')
  await expect(top(second).getByRole('heading', { name: '选择仓库' })).toBeVisible()
  // No sign-in is expected here: the one in the second tab is enough for both, and the form is
  // still in place.
  await button(page, /^仓库/).click()
  await top(page).locator('.list-row').first().click()
  await expect(supplier(page)).toHaveValue('城东五金')

  // Somebody else there: the form waits here.
  await second.goto('/kw/')
  await signInAs(second, 'keeper')
  await answer(page, '账号已在其他页面切换')
  await expect(page).toHaveURL(HOME)
  await page.goto('/kw/')
  await signInAs(page, 'keeper')
  await expect(page).toHaveURL(HOME)
  await findNothing(page)
  await signOut(page)
  await signInAs(page, 'admin')
  await expect(supplier(page)).toHaveValue('城东五金')

  // The same while the phone has dropped this page.
  await settled(page)
  // Leaves the app in this tab, so that the step back in findNothing loads it again, now with
  // keeper signed in through the other tab.
  await page.goto('about:blank')
  await second.goto('/kw/')
  await signInAs(second, 'keeper')
  await expect(second).toHaveURL(HOME)
  await findNothing(page)
})

test('a page that the browser brings back as it was shows a colleague nothing of the one who has left it', async ({ page, signIn, open }) => {
  await signIn()
  await open(PURCHASE)
  await supplier(page).fill('城东五金')
  await page.evaluate(() => {
    localStorage.removeItem('loginInfo')
    // A browser marks a page taken out of its back-forward cache with persisted. Such a page keeps
    // its scripts and memory, with the form in it, so this event is its occasion to notice that
    // the login has gone.
    window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  })
  await signInAs(page, 'keeper')
  await expect(page).toHaveURL(HOME)
  await expect(page.getByText('城东五金')).toHaveCount(0)
})

test('signing out clears away what somebody has left half-filled, in earlier runs too, and nothing of others', async ({
  page, context, service, signIn, open,
}) => {
  await signIn('keeper')
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /其他信息/).click()
  await top(page).getByRole('textbox', { name: '备注' }).fill('夜班')
  await settled(page)
  service.cloud.endSessions()
  await button(page, /^仓库/).click()
  await answer(page, '登录信息已失效')
  await signInAs(page, 'admin')
  await expect(page).toHaveURL(HOME)
  await open(PURCHASE)
  await supplier(page).fill('城东五金')
  // Saving is asynchronous; leaving the page earlier could lose the text, and the check further
  // down would then succeed without anything having been cleared.
  await expect.poll(() => keptTexts(page)).toContain('城东五金')
  await page.goto('about:blank')

  const next = await context.newPage()
  followRequests(next)
  await next.goto('/kw/#/pages/index/index')
  await signOut(next)
  await expect.poll(() => keptTexts(next)).not.toContain('城东五金')
  expect(await keptTexts(next)).toContain('夜班')
})

/** All that the browser keeps of half-filled forms. */
function keptTexts(page: Page): Promise<string> {
  return page.evaluate(() => new Promise<string>((resolve) => {
    // The database belongs to the origin, so the page must be on the app, not on about:blank.
    // Without a version the existing one is opened as it is.
    const opening = indexedDB.open('screens')
    opening.onsuccess = () => {
      const reading = opening.result.transaction('screens').objectStore('screens').getAll()
      reading.onsuccess = () => {
        opening.result.close()
        resolve(JSON.stringify(reading.result))
      }
    }
  }))
}

test('a page of another origin opens screens, but changes nothing that is being entered', async ({
  context, service, signIn, baseURL,
}) => {
  configure(service.world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  const goods = service.world.goods.find(({ hpmc }) => hpmc === '安全帽')!
  await context.route('http://stranger.example/', (route) => route.fulfill({ contentType: 'text/html', body: '<p>A page</p>' }))
  const stranger = await context.newPage()
  await stranger.goto('http://stranger.example/')
  await signIn()
  // The wait for the new page has to start before the window is opened, or its event could be
  // missed. The stranger keeps the window it has opened, which is what lets it steer the client
  // later.
  const [client] = await Promise.all([
    context.waitForEvent('page'),
    stranger.evaluate((address) => { Object.assign(window, { client: window.open(address) }) }, `${baseURL}/kw/#${PURCHASE}`),
  ])
  const follow = (route: string) => stranger.evaluate((address) => {
    // Another origin may not read the client, but may set its address. As just the part after the
    // # changes, the app stays loaded and meets the link with its form still open.
    (window as unknown as { client: Window }).client.location.href = address
  }, `${baseURL}/kw/#${route}`)

  await button(client, '选择货品').click()
  await goodsCard(client, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(client, '添加完成').click()
  await expect(button(client, '已选货品')).toContainText('1')

  // The link offers 999 pieces at a price of 1. The cart must show nothing of them, and the form
  // must still count 1 afterwards.
  const lines = encodeURIComponent(JSON.stringify([{ hpid: goods.id, hpmc: goods.hpmc, msl: 999, dj: 1, zj: 999 }]))
  await follow(`/pageB/goods/SelectGoods/goodCar/goodCar?pageType=cg&ckid=0&result=${lines}`)
  await expect(top(client)).toContainText('无货品')
  await client.goBack()
  await follow(`/pageB/goods/SelectGoods/SelectGoods?pageType=cg&ckid=0&MxResult=${lines}`)
  await goodsCard(client, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(client, '添加完成').click()
  await expect(button(client, '已选货品')).toContainText('1')

  // These routes would close the form, so the client asks first, and 取消 leaves it where it was.
  // The route after the loop opens without a question.
  for (const route of ['/pages/empty/empty?jsondata=a', '/pageC/login/login?jsondata=a', '/pages/index/index']) {
    await follow(route)
    await answer(client, '打开此链接会关闭正在填写的内容', '取消')
    await expect(client).toHaveURL(new RegExp(PURCHASE))
  }
  await follow('/pageA/public/public')
  await expect(button(client, '切换至全功能页面')).toBeVisible()
  await client.reload()
  await client.goBack()
  await expect(button(client, '已选货品')).toContainText('1')
  await follow('/pages/empty/empty')
  await answer(client, '打开此链接会关闭正在填写的内容', '打开')
  await expect(client.getByText('账号登录')).toBeVisible()
})

test('a link asks before it closes what somebody has changed, not what he has only read, or saved', async ({ page, service, signIn, open }) => {
  const { world } = service
  const { id } = world.orders.findLast(({ dirc, status }) => dirc === 0 && status === 0)!
  const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  document.lines = [{ ...document.lines[0]!, hpid: plainGoods(world)[0]!.id }]
  const form = `/pageB/orderModify/orderModify?type=cg&orderid=${id}`
  await signIn()
  for (const isChanged of [false, true]) {
    await open(form)
    await settled(page)
    await button(page, /其他信息/).click()
    if (isChanged) await top(page).getByRole('textbox', { name: '备注' }).fill('加急')
    await page.waitForTimeout(400)
    await open('/pages/index/index')
    if (isChanged) {
      await expect(page.getByText('打开此链接会关闭正在填写的内容')).toBeVisible()
      // The same link comes again while its question is open. One answer has to do for both, and
      // the check after it finds no dialog left over.
      await open('/pages/index/index')
      await answer(page, '打开此链接会关闭正在填写的内容', '打开')
    }
    await expect(top(page).getByRole('heading', { name: '首页' })).toBeVisible()
    await expect(page.locator('[aria-modal=true]')).toHaveCount(0)
  }

  await open(`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${document.mvdh}`)
  await settled(page)
  await button(page, /其他信息/).click()
  await top(page).getByRole('textbox', { name: '备注' }).fill('加急')
  await button(page, '保存').click()
  await expect(button(page, '查看单据详情')).toBeVisible()
  await page.waitForTimeout(400)
  await open('/pages/index/index')
  await expect(top(page).getByRole('heading', { name: '首页' })).toBeVisible()
})

test('who is done with one document is asked before another one closes that he has begun', async ({ page, service, signIn, open }) => {
  const { world } = service
  const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  document.lines = [{ ...document.lines[0]!, hpid: plainGoods(world)[0]!.id }]
  await signIn()
  // In the first round nothing unfinished lies beneath the saved document and 完成 leads home at
  // once. In the second something does, so 取消 must keep the screen for another try and 离开 lead
  // home.
  for (const hasBegun of [false, true]) {
    if (hasBegun) {
      await open('/pageC/addCkRk/addCkRk?pageType=rk')
      await button(page, /其他信息/).click()
      await top(page).getByRole('textbox', { name: '备注' }).fill('加急')
      await button(page, '历史单据').click()
      await settled(page)
    }
    await open(`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${document.mvdh}`)
    await button(page, /其他信息/).click()
    await top(page).getByRole('textbox', { name: '备注' }).fill('第二车')
    await button(page, '保存').click()
    await button(page, '完成').click()
    if (hasBegun) {
      await answer(page, '之前还有正在填写的内容', '取消')
      await button(page, '完成').click()
      await answer(page, '之前还有正在填写的内容', '离开')
    }
    await expect(top(page).getByRole('heading', { name: '首页' })).toBeVisible()
    await expect(page.locator('[aria-modal=true]')).toHaveCount(0)
  }
})
