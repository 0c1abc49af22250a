/*
 * Browser tests of what happens when an address arrives from outside: typed routes, links to
 * orders and links to shared stock documents. Most of them leave something unfinished on a screen,
 * open a link over it and then walk back through the history to see that it is still there.
 * `service` holds the same world that the screens read from and write to, so a test picks its
 * documents there and afterwards looks there for what was stored. Links to shared documents come
 * from `sharedLink`; where only the hash is used, it is opened over the app that is already
 * running.
 */
import type { Page } from '@playwright/test'
import { sharedLink } from '@/service/sharedLink'
import { expect, test } from './fixtures'
import { answer, button, fillAccount, holdAnswers, save, settled, top } from './steps'

/**
 * Two routes count as home. The pattern is open at its end, so a query behind either of them
 * passes as well.
 */
const HOME = /#\/(pages\/index\/index|pageA\/public\/public)/

/** What somebody gets to see who types an address, or taps a link that others have sent him. */
for (const user of ['keeper', 'requisition']) {
  test(`a link shows ${user} no order of a kind that his entries hide, and a mistyped one leads home`, async ({
    page, service: { world }, signIn, open,
  }) => {
    const [bought, asked] = [0, 2].map((dirc) => world.orders.find((order) => order.dirc === dirc)!)
    // With both orders in the same warehouse, the warehouse cannot be what tells the order that
    // opens from the one that does not.
    for (const order of [bought!, asked!]) order.ckid = world.warehouses[0]!.id
    // The address says `ly` for both orders, although the order-change tests open those with
    // `dirc` 0 as `cg`. So a refusal has to come from the order itself and not from the type that
    // the link claims.
    const openOrder = (number: string) => open(`/pageA/orderDetails/orderDetails?type=ly&orderIndex=${number}`)
    await signIn(user)
    await openOrder(asked!.orderindex)
    await expect(top(page).getByText(asked!.orderindex).first()).toBeVisible()
    await open('/pageA/nowhere/nowhere')
    await expect(page).toHaveURL(HOME)
    await openOrder(bought!.orderindex)
    await settled(page)
    await expect(page).toHaveURL(HOME)
    // A `goto` that differs from the current address only in its hash does not load the page
    // again. The detour over a blank page makes the next address a real start of the app.
    await page.goto('about:blank')
    await page.goto('/kw/#/pageA/order/purchaseList/purchaseList')
    await expect(page).toHaveURL(HOME)
  })
}

test('a question stays with the screen that has asked it, and answers for nothing once a link has covered that', async ({
  page, service: { world }, signIn, open,
}) => {
  await signIn()
  await open('/pageB/dw/addCompany/addCompany?tabIndex=0')
  const name = top(page).getByRole('textbox', { name: '单位名称' })
  await name.fill('城东五金')
  // Only the first save is cut off, before it reaches the server. The second one brings up the
  // question about the lost answer, and that question is left open when the link covers the form.
  await page.route('**/companyadd*', (route) => route.abort(), { times: 1 })
  await save(page)
  await answer(page, '请求失败')
  await save(page)
  await expect(page.getByText('上次提交后没有收到答复')).toBeVisible()
  await open('/pageB/InventoryQuery/InventoryQuery')
  await expect(page).toHaveURL(/Inventory/)
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0)

  await page.goBack()
  await expect(name).toHaveValue('城东五金')
  // The question went away without an answer, so nothing may have been sent meanwhile, and saving
  // has to ask it once more.
  await save(page)
  await answer(page, '上次提交后没有收到答复', '继续提交')
  await settled(page)
  // One partner is the sum of three saves: the first never arrived, the second stopped at its
  // question, and the third was confirmed.
  expect(world.partners.filter(({ dwName }) => dwName === '城东五金')).toHaveLength(1)
})

/**
 * One screen that a shared document is opened over. `begin` runs when its address is open and
 * leaves something unfinished, and `find` runs after the way back. `begin` is handed `stopAnswers`
 * so that it can choose the moment itself: a screen needs answers until its fields are there.
 */
interface Work {
  address: string
  /** From some moment on, the own company does not answer any more. */
  begin: (page: Page, stopAnswers: () => Promise<unknown>) => Promise<void>
  find: (page: Page) => Promise<void>
}

const supplier = (page: Page) => top(page).getByRole('textbox', { name: '供应商' })
const customer = (page: Page) => top(page).getByRole('textbox', { name: '单位名称' })
/**
 * Locators look for their element anew with each use, so these serve before and after a reload
 * alike.
 */
const switches = (page: Page) => ['固定资产', '报废管理'].map((name) => top(page).getByRole('switch', { name }))

/** What a link to a shared document may come upon, and what there is of it for somebody who comes back. */
const work: Record<string, Work> = {
  'a half-filled order': {
    address: '/pageA/order/purchase/purchase',
    async begin(page, stopAnswers) {
      await supplier(page).waitFor()
      await settled(page)
      // Not before the form has settled, since it could not finish loading without answers.
      await stopAnswers()
      await supplier(page).fill('城东五金')
    },
    find: (page) => expect(supplier(page)).toHaveValue('城东五金'),
  },
  'switches on their way': {
    address: '/pageC/functionSwitch/functionSwitch',
    async begin(page, stopAnswers) {
      await switches(page)[0]!.waitFor()
      await settled(page)
      await stopAnswers()
      // The second switch is tapped while the answer to the first is still held back.
      for (const entry of switches(page)) await entry.click()
    },
    async find(page) {
      await switches(page)[0]!.waitFor()
      await settled(page)
      // The reload drops what the page had in memory, so the switches show what the server has
      // stored.
      await page.reload()
      for (const entry of switches(page)) await expect(entry).not.toBeChecked()
    },
  },
  'a new customer who is being stored': {
    address: '/pageB/dw/addCompany/addCompany?tabIndex=0',
    async begin(page, stopAnswers) {
      await customer(page).waitFor()
      await settled(page)
      await stopAnswers()
      await customer(page).fill('城东五金')
      // The wait has to be set up before the save, or a request that goes out during it would be
      // missed. Awaiting it afterwards makes sure that the link arrives while the customer is
      // being stored, and not before.
      const sent = page.waitForRequest('**/companyadd*')
      await save(page)
      await sent
    },
    async find(page) {
      await expect(customer(page)).toHaveValue('城东五金')
      // Nobody saw the answer to the first save, so a second one has to warn that the customer may
      // exist already.
      await save(page)
      await expect(page.getByText('可能已经保存成功')).toBeVisible()
    },
  },
  'a list that loads': {
    address: '/pageA/order/purchaseList/purchaseList',
    // Nothing is left to do here: for this entry the test holds the answers back before it opens
    // the address.
    begin: async () => {},
    find: (page) => expect(top(page).locator('.document-card').first()).toBeVisible(),
  },
}

for (const [name, { address, begin, find }] of Object.entries(work)) {
  test(`a shared document over ${name} asks its own server for itself, and back leads to all that was entered`, async ({
    page, service, signIn, open, baseURL,
  }) => {
    const document = service.world.stockDocuments.findLast(({ direction }) => direction === 1)!
    const asked = new Set<string>()
    // The partner's host exists only in this route. Requests to it are passed on to the test
    // server under the same path and query, and the last part of each path is noted, which shows
    // what was asked of the host named in the link.
    await page.route('http://partner.example/**', async (route) => {
      const { pathname, search } = new URL(route.request().url())
      asked.add(pathname.split('/').at(-1)!)
      await route.fulfill({ response: await route.fetch({ url: `${baseURL}${pathname}${search}` }) })
    })
    const link = new URL(sharedLink(service, document, baseURL!))
    await signIn()
    // The pattern is tied to the app's own origin. Requests to the partner's host do not match it,
    // so the shared document can load while the own company is silent.
    const stopAnswers = () => holdAnswers(page, new RegExp(`^${baseURL}/api/`))
    if (name === 'a list that loads') await stopAnswers()
    await open(address)
    await begin(page, stopAnswers)
    // Only the `url` parameter is exchanged; the rest of the link, its token included, stays as it
    // was made.
    await open(link.hash.replace(/url=[^&]+/, 'url=http://partner.example/'))
    await expect(top(page)).toContainText(document.mvdh)
    await settled(page)
    // This comes before the way back, because `find` needs a server that answers again.
    await page.unrouteAll()
    await page.goBack()
    await expect(page).toHaveURL(({ hash }) => hash.startsWith(`#${address}`))
    await find(page)
    // The set drops repetitions and sorting drops the order, so this compares just which
    // operations reached the partner. One that was meant for the own company would show up as a
    // fourth name.
    expect([...asked].sort()).toEqual(['configQuery', 'rkckbind', 'rkckmainquery'])
  })
}

test('back leads from one link to the next and to the form below, and an expired one closes only itself', async ({
  page, service, signIn, open, baseURL,
}) => {
  const { world } = service
  // The first document belongs to an order and so offers a button that leads there; the second has
  // none. That gives two links with a screen of the app in between.
  const first = world.stockDocuments.findLast(({ orderid }) => orderid)!
  const second = world.stockDocuments.findLast(({ orderid }) => !orderid)!
  const order = world.orders.find(({ id }) => id === first.orderid)!
  const share = (document: typeof first) => new URL(sharedLink(service, document, baseURL!)).hash
  const shows = (text: string) => expect(top(page)).toContainText(text)
  await signIn()
  await open('/pageA/order/purchase/purchase')
  await supplier(page).fill('城东五金')

  await open(share(first))
  await top(page).getByRole('button', { name: order.orderindex }).click()
  await expect(page).toHaveURL(/orderDetails/)
  await shows(order.orderindex)
  await page.reload()
  await shows(order.orderindex)
  // An order that was reached through a shared document is there to be read, without the bar of
  // actions.
  await expect(top(page).locator('.action-bar')).toHaveCount(0)
  await open(share(second))
  await shows(second.mvdh)
  await open('/pageB/InventoryQuery/InventoryQuery')
  await expect(top(page).getByRole('heading', { name: '库存查询' })).toBeVisible()

  await page.goBack()
  await shows(second.mvdh)
  await button(page, '返回').click()
  await shows(order.orderindex)
  await page.goForward()
  // The order is on the screen already, so the next check would pass at once. The pause gives a
  // document that wrongly returns the time to appear.
  await page.waitForTimeout(500)
  await shows(order.orderindex)
  await page.goBack()
  await shows(first.mvdh)
  // The link is intact but for its token. Refusing it must leave the document below in place, and
  // also what a reload of that brings up.
  await open(share(second).replace(/token=[^&]+/, 'token=expired'))
  await answer(page, '登录信息已失效')
  await shows(first.mvdh)
  await page.reload()
  await shows(first.mvdh)
  await page.goBack()
  await expect(supplier(page)).toHaveValue('城东五金')
  await open(share(second).replace(/token=[^&]+/, 'token=expired'))
  await answer(page, '登录信息已失效')
  await expect(supplier(page)).toHaveValue('城东五金')
  // A single step leads from the form to home, so the expired link has left no entry of its own in
  // the history.
  await page.goBack()
  await expect(page).toHaveURL(HOME)
})

for (const isLoading of [false, true]) {
  test(`somebody who goes back before a shared document ${isLoading ? 'has come' : 'begins to load'} finds his form`, async ({
    page, service, signIn, open, baseURL,
  }) => {
    await signIn()
    await open('/pageA/order/purchase/purchase')
    await supplier(page).fill('城东五金')
    // A mark on the living page that no reload would bring back. It shows later whether the page
    // was ever left.
    await page.evaluate(() => { document.body.title = 'as it was' })
    let release = () => {}
    const isHeld = new Promise<void>((hold) => {
      void page.route(/\/kw\/\??$/, async (route) => {
        // When `isLoading` is true, the navigation itself is held and other requests to this
        // address pass. When it is false it is the other way round, and what is held is a request
        // made before the page is left.
        if (route.request().isNavigationRequest() !== isLoading) return route.continue()
        hold()
        await new Promise<void>((resolve) => { release = resolve })
        await route.continue()
      })
    })
    // The step back is set on a timer inside the page before the link opens, so it happens while
    // the request is held. The 1300 ms below outlast its 1000 ms, and only then is the request
    // released.
    await page.evaluate(() => { setTimeout(() => window.history.back(), 1000) })
    await open(new URL(sharedLink(service, service.world.stockDocuments.at(-1)!, baseURL!)).hash)
    await isHeld
    await page.waitForTimeout(1300)
    release()
    await page.waitForTimeout(1000)
    await expect(supplier(page)).toHaveValue('城东五金')
    if (!isLoading) await expect(page.locator('body')).toHaveAttribute('title', 'as it was')
    await page.goBack()
    await expect(page).toHaveURL(HOME)
  })
}

test('without a network, a shared document and the way back from it can be tried again, and the form below is still there', async ({
  page, context, service, signIn, open, baseURL, consoleErrors,
}) => {
  const document = service.world.stockDocuments.at(-1)!
  const { hash } = new URL(sharedLink(service, document, baseURL!))
  await signIn()
  await open('/pageA/order/purchase/purchase')
  await supplier(page).fill('城东五金')
  await context.setOffline(true)
  await open(hash)
  await expect(top(page)).toContainText('页面加载失败')
  await button(page, '返回').click()
  await expect(supplier(page)).toHaveValue('城东五金')
  await context.setOffline(false)
  await open(hash)
  await expect(top(page)).toContainText(document.mvdh)
  // The document is loaded by now, but the way back to the form needs the network as well, so this
  // step fails in its turn and has to offer another try.
  await context.setOffline(true)
  await page.goBack()
  await expect(top(page)).toContainText('页面加载失败')
  await context.setOffline(false)
  await button(page, '重试').click()
  await expect(supplier(page)).toHaveValue('城东五金')
  // One message for each of the two attempts without a network, opening the document and going
  // back. `splice(0)` also empties the list while reading it.
  expect(consoleErrors.splice(0)).toEqual([1, 2].map(() => expect.stringContaining('Failed to fetch')))
})

test('a shared document that somebody without a session has opened leads to the sign-in, and stays out of it', async ({ page, service, baseURL }) => {
  const document = service.world.stockDocuments.at(-1)!
  // The whole link is opened here and not just its hash, as there is no running app that it could
  // cover.
  await page.goto(sharedLink(service, document, baseURL!))
  await expect(top(page)).toContainText(document.mvdh)
  await button(page, '返回').click()
  await expect(page.getByText('账号登录')).toBeVisible()
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', 'admin')
  await button(page, '登录').click()
  // Signing in leads to the home screen and not back to the document that was open before.
  await expect(page).toHaveURL(HOME)
  await expect(top(page).getByRole('heading', { name: '首页' })).toBeVisible()
})
