/*
 * Covers requisitions from both sides: a simple account that asks for goods, and a keeper who
 * approves and issues them. The tests set up the world's settings, goods and orders first, act
 * through the screens, and then read the same world to see what was saved. The last two tests deal
 * with where the simple account may go, including after a reload or by typing an address.
 */
import type { Page } from '@playwright/test'
import { toBuffer } from 'qrcode'
import type { Order } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, findGoods, goodsCard, plainGoods, save, top } from './steps'

const LIST = '/pageA/order/claimList/claimList'
const FORM = '/pageA/order/claim/claim'
/**
 * The $ matters: with anything after hiden=true the address doesn't count as this home.
 */
const OWN_HOME = /#\/pageA\/public\/public\?hiden=true$/

const card = (page: Page, { orderindex }: Order) => top(page).locator('.document-card', { hasText: orderindex })
/**
 * Exact, since some entries begin with the name of another, such as 采购需求 and 采购需求记录.
 */
const entry = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })

/**
 * Starts from an open form and ends on it again, with the item added; the warehouse is chosen
 * before in the test that uses it.
 */
async function addGoods(page: Page, name: string, quantity: number): Promise<void> {
  await button(page, '选择货品').click()
  await (await findGoods(page, name)).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill(String(quantity))
  await button(page, '确定').click()
  await button(page, '添加完成').click()
}

test('a simple account borrows goods, the keeper approves and hands them out, and each sees what the other has done', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  world.features.isstratkw = false
  const [goods, warehouse] = [plainGoods(world)[0]!, world.warehouses[0]!]
  // Read before the order exists; the test later expects exactly 3 less.
  const stock = world.ledger.stockOf({ hpid: goods.id, ckid: warehouse.id })
  await signIn('requisition')
  await entry(page, '领用申请').click()
  await expect(button(page, /历史单据|设置/)).toHaveCount(0)
  await button(page, /^仓库/).click()
  await top(page).getByText(warehouse.ckName).click()
  await addGoods(page, goods.hpmc, 3)
  // Marking the goods as borrowed makes a return time compulsory, which the refused save shows.
  await button(page, '是').click()
  await button(page, '保存').click()
  await expect(page.getByText('还回时间不能为空')).toBeVisible()
  await button(page, /^还回时间/).click()
  await button(page, '确定').click()
  await save(page)
  await answer(page, '成功添加订单')
  await expect(page).toHaveURL(OWN_HOME)
  const order = world.orders.at(-1)!
  expect(order).toMatchObject({ dirc: 2, status: 0, isreturn: true, lines: [{ hpid: goods.id, sl: 3 }] })
  expect(order.returntime).not.toBe('')

  await entry(page, '领用记录').click()
  // The account sees only what it entered itself, so the number of cards is compared with the
  // orders bearing the same lrrid.
  const own = world.orders.filter(({ dirc, lrrid }) => dirc === 2 && lrrid === order.lrrid)
  await expect(top(page).locator('.document-card')).toHaveCount(own.length)
  await expect(card(page, order)).toContainText('待审核')
  await expect(card(page, order).getByRole('button')).toHaveCount(1)

  await signIn('keeper')
  await open(`${LIST}?currentStatus=0&msl=1`)
  await card(page, order).getByRole('button', { name: '审核' }).click()
  await button(page, '确定').click()
  // Once approved, the order leaves the list for status 0 and turns up under 领用中, still waiting to
  // be issued.
  await expect(card(page, order)).toHaveCount(0)
  await button(page, '领用中').click()
  await expect(card(page, order)).toContainText('待领用')
  await card(page, order).getByRole('button', { name: '执行' }).click()
  await button(page, /^类型/).click()
  await page.getByRole('dialog').getByText('领用出库', { exact: true }).click()
  await button(page, '选择货品').click()
  // A single tap has to bring in the whole outstanding quantity: nothing else is entered, and the
  // stock falls by 3.
  await goodsCard(page, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await button(page, '保存').click()
  await expect(button(page, '领用中')).toBeVisible()
  await expect(card(page, order)).toHaveCount(0)
  expect(world.ledger.stockOf({ hpid: goods.id, ckid: warehouse.id })).toBe(stock - 3)

  await signIn('requisition')
  await entry(page, '领用记录').click()
  await expect(card(page, order)).toContainText('全部领用')
  await card(page, order).getByText('单据日期').click()
  await expect(top(page)).toContainText('审核通过')
  await expect(button(page, /还回|复制|撤销|删除/)).toHaveCount(0)
  await top(page).getByText('货品明细').click()
  // Asked for 3, received 3, returned 0, so 3 are still to be returned.
  await expect(top(page).locator('.line-card')).toContainText(/申请数\s*3.*已领数\s*3.*已还回\s*0.*需还回\s*3/)
})

test('a copy takes pictures and goods along, and asks once where an item is limited', async ({ page, service, signIn, open }) => {
  const { world } = service
  const source = world.orders.find(({ dirc, status }) => dirc === 2 && status === 5)!
  const goods = plainGoods(world)[0]!
  // The limit of 1 is below the copied quantity of 2, so saving has to raise the question.
  goods.cklimitmsl = 1
  source.lines = [{ ...source.lines[0]!, hpid: goods.id, sl: 2 }]
  configure(world, { 下单限制: '1' })
  // The name ends in .png while the type is image/gif; the copy must take the picture along
  // regardless.
  world.pictures.push({
    id: world.nextId(), type: 6, hpid: source.id, fileName: '签字单.gif.png', path: 'uploads/signed', mime: 'image/gif', ord: 1,
    data: Buffer.from('R0lGODlhAQABAIAAAP+YAP///yH5BAAAAAAALAAAAAABAAEAAAICRAEAOw==', 'base64'),
  })
  await signIn()
  await open(LIST)
  await card(page, source).getByRole('button', { name: '复制单据' }).click()
  await expect(button(page, '领用申请')).toHaveAttribute('aria-pressed', 'true')
  await expect(top(page).getByText('同时复制金额')).toHaveCount(0)
  await top(page).getByText('同时复制单据图片、附件').click()
  await button(page, '确定').click()
  await expect(button(page, '是')).toHaveAttribute('aria-pressed', 'true')
  await button(page, '保存').click()
  // Cancelling keeps the form open. The order is then changed to not borrowed and saved again, so
  // the question has to come up for the new attempt as well.
  await answer(page, '超出出库限额，是否继续下单？', '取消')
  await button(page, '否').click()
  await button(page, '保存').click()
  await answer(page, '超出出库限额，是否继续下单？')
  await answer(page, '成功添加订单')
  await expect(page).toHaveURL(new RegExp(LIST))
  const copy = world.orders.at(-1)!
  expect(copy).toMatchObject({ dirc: 2, status: 0, ckid: source.ckid, lines: [{ hpid: goods.id, sl: 2 }] })
  const notLent = { isreturn: false, returntime: '', expirewarntime: '' }
  // Three requests are expected: the one cancelled, the one after switching to 否, and its
  // confirmed repeat. From the second on, the return and warning times copied from the source must
  // be empty.
  expect(service.log.filter(({ operation }) => operation === 'orderadd').map(({ body }) => body))
    .toMatchObject([{ isreturn: true, returntime: source.returntime }, notLent, notLent])
  // Polled, because the picture may arrive after the order has been saved.
  await expect.poll(() => world.pictures.filter(({ type, hpid }) => type === 6 && hpid === copy.id).length).toBe(1)
})

test('an account for requisitions has a home of its own, and back ends there, after a reload too', async ({
  page, service, signIn, open,
}) => {
  const goods = plainGoods(service.world)[0]!
  await signIn('requisition')
  await expect(page).toHaveURL(OWN_HOME)
  // An array demands these entries in this order and no others.
  await expect(top(page).locator('.list-row')).toHaveText([
    '货品信息', '领用申请', '领用记录', '采购需求', '采购需求记录', '报废申请', '报废记录', '报损申请', '报损记录', '我的物资',
  ])
  await expect(button(page, '切换至全功能页面')).toHaveCount(0)

  await entry(page, '货品信息').click()
  // The wait begins before the tap that opens the chooser, as an event that fires earlier would be
  // missed. It is awaited only once there is a file to set.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '扫一扫').click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  // The picture is a QR code made from the item's own hptm, so the search must end up with that
  // text and a single hit.
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: await toBuffer(goods.hptm, { width: 300 }) })
  await expect(top(page).getByRole('searchbox')).toHaveValue(goods.hptm)
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
  await goodsCard(page, goods.hpmc).click()
  await expect(page).toHaveURL(/goods-details.*isLy=true/)

  // The reload must not cost the way back: the first step leads from the details to the goods, the
  // second home.
  await page.reload()
  await button(page, '返回').click()
  await button(page, '返回').click()
  await expect(page).toHaveURL(OWN_HOME)

  await open(FORM)
  // The form was opened directly, with no list before it, and back must still lead home after the
  // reload.
  await page.reload()
  await button(page, '返回').click()
  await expect(page).toHaveURL(OWN_HOME)
})

test('whatever the address says, such an account gets no further than its own screens', async ({ page, signIn, open }) => {
  await signIn('requisition')
  for (const route of [
    '/pages/goods/goods', '/pages/goods/goods?token=none', '/pageD/warning/warning', '/pageA/KWBrowse/KWBrowse', '/pageA/crkOrderInfo/crkOrderInfo', '/pageB/InventoryQuery/InventoryQuery',
  ]) {
    await open(route)
    await expect(page, route).toHaveURL(OWN_HOME)
    // Going straight to an address that differs only after the # wouldn't load the page anew. The
    // blank page in between forces a fresh start, whereas open tests the same route first.
    await page.goto('about:blank')
    await page.goto(`/kw/#${route}`)
    await expect(page, route).toHaveURL(OWN_HOME)
  }
  await open(`${LIST}?isLy=false`)
  // A card has to be visible first, or the missing button would also be "proved" by a list that is
  // still loading.
  await expect(top(page).locator('.document-card').first()).toBeVisible()
  await expect(button(page, '复制单据')).toHaveCount(0)
})
