/*
 * Drives the order screens in a browser, from the list and its filters to the detail screen and
 * the demands behind an order. Tests and service share one world in memory: a test picks an order
 * there, changes its fields before a screen asks for it, and looks at the same object again once
 * the screen has shown a result. A sign-in comes first, except in the test where a shared link
 * brings its own token.
 */
import type { Page } from '@playwright/test'
import { api } from '@/kw/api/urls'
import { demands } from '@/service/demands'
import type { Order, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, scan, top } from './steps'

const PURCHASES = '/pageA/order/purchaseList/purchaseList'
const SALES = '/pageA/order/saleList/saleList'
const DETAIL = '/pageA/orderDetails/orderDetails'
const DEMAND = '/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail'

/**
 * A locator looks again at every use, so the same call finds a card or proves it gone. The number
 * is matched as a part of the card's text.
 */
const card = (page: Page, { orderindex }: Order) => top(page).locator('.document-card', { hasText: orderindex })
/**
 * Returns the order object itself, so what the service does to it shows in the test. The direction
 * is 0 for purchases and 1 for sales. With no open order of status 0 the result is undefined
 * despite the exclamation mark, and the test stops at the first field it reads.
 */
const waiting = (world: World, dirc: 0 | 1) => world.orders.find((order) => order.dirc === dirc && order.status === 0 && !order.isclose)!

test('an order is audited from the list; chips, card and detail agree, also when it is revoked', async ({
  page, service, signIn, open,
}) => {
  const order = waiting(service.world, 0)
  await signIn()
  await open(`${PURCHASES}?currentStatus=0&msl=3`)
  await expect(button(page, '待审核')).toHaveAttribute('aria-pressed', 'true')
  await expect(button(page, '待执行')).toHaveCount(0)
  await card(page, order).getByRole('button', { name: '审核' }).click()
  await top(page).getByPlaceholder('请输入审核意见').fill('价格无误')
  await button(page, '确定').click()
  await expect(page.getByText('审核成功')).toBeVisible()
  await expect(card(page, order)).toHaveCount(0)
  // A plain value is compared once, without waiting, so this has to follow the message that
  // reports success. The status goes from 0 straight to 2; 1 is the rejected state that the next
  // test sets.
  expect([order.status, order.shyj]).toEqual([2, '价格无误'])

  await button(page, '执行中').click()
  await button(page, '待执行').click()
  await expect(card(page, order)).toContainText('待执行')
  await card(page, order).getByText('单据日期').click()
  await expect(top(page).locator('.step.current')).toHaveText('待执行')
  await expect(top(page)).toContainText('审核通过：价格无误')
  await button(page, '撤销').click()
  await answer(page, '是否撤销单据')
  await expect(top(page).locator('.step.current')).toHaveText('待审核')
  await expect(button(page, '修改')).toBeVisible()
  await button(page, '返回').click()
  // The list still has 待执行 chosen and the revoked order is back at 待审核, so the card returns once
  // that chip is pressed.
  await expect(card(page, order)).toHaveCount(0)
  await button(page, '待审核').click()
  await expect(card(page, order)).toBeVisible()

  await card(page, order).getByText('单据日期').click()
  await button(page, '删除').click()
  await answer(page, '是否删除单据，删除后数据不可恢复')
  await expect(top(page).getByRole('heading', { name: '采购单列表' })).toBeVisible()
  await expect(card(page, order)).toHaveCount(0)
  expect(service.world.orders).not.toContain(order)
})

test('a rejected order that is submitted again stays in sight among all orders', async ({ page, service, signIn, open }) => {
  const { orders, users } = service.world
  const order = waiting(service.world, 0)
  Object.assign(order, { status: 1, lrrid: users.find(({ userid }) => userid === 'admin')!.id, sqdt: orders[0]!.sqdt.replace(/^\d+/, '2999') })
  await signIn()
  await open(`${PURCHASES}?currentStatus=1&msl=1`)
  await card(page, order).getByRole('button', { name: '重新提交' }).click()
  await answer(page, '是否重新提交订单？')
  // The list was opened for status 1, which the order has just left. Had that filter stayed, the
  // card would have vanished, so the screen is expected to change to 全部.
  await expect(button(page, '全部')).toHaveAttribute('aria-pressed', 'true')
  await expect(card(page, order)).toContainText('待审核')
})

test('purchases are found by a text chosen on another screen, or by the code of their goods', async ({
  page, service, signIn, open,
}) => {
  const order = waiting(service.world, 0)
  const goods = service.world.goods.find(({ id }) => id === order.lines[0]!.hpid)!
  await signIn()
  await open(PURCHASES)
  await top(page).getByRole('searchbox').click()
  await top(page).getByRole('searchbox').fill(order.orderindex)
  await button(page, '查询').click()
  await expect(top(page).locator('.document-card')).toHaveCount(1)
  await expect(top(page).getByRole('searchbox')).toHaveValue(order.orderindex)
  await scan(page, '扫一扫', goods.hptm)
  await expect(top(page).getByRole('searchbox')).toHaveValue(goods.hptm)
  await expect(card(page, order)).toBeVisible()
  // The newest purchase request in the log must carry the scanned code in its own field and an
  // empty complexfiled; the order number typed before would otherwise still narrow the search.
  const sent = service.log.filter(({ operation }) => operation === 'purchase').at(-1)!.body
  expect(sent).toMatchObject({ complexfiled: '', orderIndexAnHpbmComplex: goods.hptm, dirc: 0, pagesize: 20 })

  const year = new Date().getFullYear()
  // In 2025 the order gets the date 2026-01-01, outside the current year. To show under the filter
  // it needs an end date in the next year, which the keys below have to set.
  order.sqdt = `${year + 1}-01-01`
  await button(page, '筛选').click()
  await top(page).getByRole('button', { name: '开始日期' }).first().click()
  const wheels = page.getByRole('dialog', { name: /^(开始|截止)日期$/ })
  await wheels.getByText(String(year), { exact: true }).click()
  await wheels.getByRole('button', { name: '确定' }).click()
  await expect(wheels).toBeHidden()
  // Without a finger.
  await top(page).getByRole('button', { name: '截止日期' }).first().press('Enter')
  await expect(wheels.getByText(String(year), { exact: true })).toBeVisible()
  // The keys follow the order of focus inside the dialog: three tabs to the wheel that is moved,
  // four more to the button that closes it. A new element that takes focus there shifts both
  // targets.
  for (const key of ['Tab', 'Tab', 'Tab', 'ArrowDown', 'Tab', 'Tab', 'Tab', 'Tab', 'Enter']) await page.keyboard.press(key)
  await expect(wheels).toBeHidden()
  await page.getByRole('dialog', { name: '筛选' }).getByRole('button', { name: '确定' }).click()
  await expect(card(page, order)).toBeVisible()
})

test('who may see his own sales orders only sees these, without prices, and may do nothing', async ({ page, service, signIn, open }) => {
  const { world } = service
  const keeper = world.users.find(({ userid }) => userid === 'keeper')!
  // Sets the character at index 81, the 82nd, to 1 and keeps the others, so the length stays the
  // same for a text of at least 82 characters.
  keeper.rights = keeper.rights.slice(0, 81) + '1' + keeper.rights.slice(82)
  const order = waiting(world, 1)
  Object.assign(order, { lrrid: keeper.id, ckid: world.warehouses[0]!.id })
  await signIn('keeper')
  await open(`${SALES}?onlyApply=true`)
  await expect(top(page).locator('.document-card')).toHaveCount(1)
  await expect(card(page, order)).toContainText('金额含税 ****')
  await expect(card(page, order)).not.toContainText('付款进度')
  await card(page, order).getByRole('button', { name: '审核' }).click()
  await answer(page, '当前账号无此权限')
  await card(page, order).getByText('单据日期').click()
  await expect(top(page)).toContainText('****')
  await button(page, '删除').click()
  await answer(page, '当前账号无此权限')
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(top(page).locator('.line-card').first()).toContainText('****')
  expect(world.orders).toContain(order)
})

test('an order opened from the stock document of a sale is a sale, with its rights', async ({ page, service, signIn, open }) => {
  const { world } = service
  const movement = world.stockDocuments.find(({ orderid, direction }) => orderid && direction === 2)!
  const order = world.orders.find(({ id }) => id === movement.orderid)!
  order.isclose = false
  await signIn()
  // The names of the company's own fields are no reason to keep an order back.
  await page.route(`**${api.configQuery}*`, (route) => route.abort())
  // The link says cg, the type of a purchase, though the order is a sale. The screen must go by
  // the order: it names a customer and leads on to execute with type=xs.
  await open(`${DETAIL}?type=cg&orderIndex=${order.orderindex}&from=contactOrder`)
  await expect(top(page)).toContainText('客户名称')
  await expect(button(page, '复制')).toHaveCount(0)
  await button(page, '执行').click()
  await expect(page).toHaveURL(/execute\?type=xs/)
  await button(page, '返回').first().click()
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  const line = top(page).locator('.line-card').first()
  await expect(line).toContainText('总价含税')
  await top(page).locator('.totals').getByText('总金额').click()
  await expect(line).not.toContainText('含税')
  await top(page).getByRole('tab', { name: '单据信息' }).click()
  await top(page).getByText(movement.mvdh).click()
  await expect(page).toHaveURL(/contactOrder/)
})

test('a shared link shows an order, and what is opened from it, read-only', async ({ page, service, baseURL }) => {
  const { world, cloud } = service
  configure(world, { 税率: '1' })
  const order = waiting(world, 1)
  const { token } = cloud.openSession(world.users.find(({ userid }) => userid === 'viewer')!, world)
  const link = new URLSearchParams({ type: 'xs', orderIndex: order.orderindex, token, url: `${baseURL}/` })
  await page.goto(`/kw/#${DETAIL}?${link}`)
  await expect(top(page)).toContainText(order.orderindex)
  await expect(top(page)).toContainText('****')
  await expect(top(page).locator('.step.current')).toHaveText('待审核')
  // A count of 0 is also true of a page that has not loaded yet, so the checks for text above have
  // to come first.
  for (const action of ['审核', '复制', '删除', '修改']) await expect(button(page, action)).toHaveCount(0)
  // A change after the # alone does not load the page again. The added ?priced makes it another
  // address, so the app starts afresh and reads isShowJe.
  await page.goto(`/kw/?priced#${DETAIL}?${link}&isShowJe=true`)
  await expect(top(page)).toContainText('总金额')
  await expect(top(page)).not.toContainText('****')
})

test('a demand opened out of a shared order can be read, without prices, and nothing else', async ({ page, service, signIn, open, baseURL }) => {
  const { world, cloud } = service
  const demand = demands(world).find(({ conversions }) => conversions.length)!
  const order = world.orders.find(({ id }) => id === demand.conversions[0]!.docid)!
  // The token belongs to admin while viewer is signed in on the page, so two identities meet; the
  // link must leave the stored login exactly as it was.
  const { token } = cloud.openSession(world.users.find(({ userid }) => userid === 'admin')!, world)
  await signIn('viewer')
  const session = () => page.evaluate(() => localStorage.getItem('loginInfo'))
  const own = await session()
  await page.goto(`/kw/#${DETAIL}?${new URLSearchParams({ type: 'cg', orderIndex: order.orderindex, token, url: `${baseURL}/` })}`)
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await top(page).locator('.line-card').first().click()
  await top(page).getByRole('button', { name: demand.orderIndex }).click()
  await expect(top(page).getByRole('heading', { name: '采购需求单详情' })).toBeVisible()
  await expect(top(page)).toContainText(demand.orderIndex)
  await expect(top(page)).not.toContainText('总金额')
  await expect(top(page).locator('.action-bar')).toHaveCount(0)
  expect(await session()).toBe(own)

  const link = `#${DEMAND}?${new URLSearchParams({ mid: String(demand.id), token, url: `${baseURL}/` })}`
  for (const [address, isPriced] of [[link, false], [`${link}&isShowJe=true`, true]] as const) {
    await open(address)
    await expect(top(page)).toContainText(isPriced ? /总金额\d/ : '总金额****')
    if (isPriced) await expect(top(page)).not.toContainText('****')
  }
})
