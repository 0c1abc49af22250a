/*
 * Runs the goods pages of the app in a browser and compares what they show with stock booked
 * directly into the service's world. Most tests call moveGoods for an item with known figures,
 * sign in, go to a page through open or openDetails, and then read cards, rows and figures inside
 * top(page). The world is an object the tests can reach, so they change it for their setup, take
 * expected values from its ledger and look in it for the effect of a tap. Bookings come before the
 * page that should show them is opened.
 */
import type { Locator, Page } from '@playwright/test'
import { api } from '@/kw/api/urls'
import { today } from '@/service/lookups'
import { bookStockDocument, bookTransfer } from '@/service/booking'
import type { StockDocument, Transfer, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, findGoods, goBackLater, loseAnswer, settled, top } from './steps'

const card = (page: Page, title: string) => top(page).locator('section', { has: page.getByRole('heading', { name: title }) })
/**
 * The title may be any part of a row's text, so a warehouse name, a batch code or a link caption
 * all find their row.
 */
const row = (page: Page, title: string) => top(page).locator('.list-row', { hasText: title })

/** Opens the details out of the inventory query. */
async function openDetails(page: Page, open: (route: string) => Promise<void>, name: string): Promise<void> {
  await open('/pageB/InventoryQuery/InventoryQuery')
  await (await findGoods(page, name)).getByRole('button', { name, exact: true }).click()
  // Both waits matter to callers: they go straight on to other cards, and checks that something is
  // absent would pass on a page that has not loaded yet.
  await expect(page).toHaveURL(/goods-details/)
  await expect(card(page, '库存信息')).toBeVisible()
}

/** An item of 12 to a box: 60 come in as a new batch, 24 of them go to a second warehouse, 6 are sold there. */
function moveGoods(world: World) {
  // At least two warehouses must be in use; with fewer, the ids read below would fail on
  // undefined.
  const [first, second] = world.warehouses.filter(({ stopped }) => !stopped)
  // A copy under its own id and name, so stock already in the world does not mix into the figures.
  // The remaining fields come from the first item.
  const goods = { ...world.goods[0]!, id: world.nextId(), hpmc: '试销果汁', hpbm: 'SX-1', jldw: '瓶', jldw2: '箱', bigNum: 12, isStartBatch: true }
  world.goods.push(goods)
  const batchcode = '20260101007'
  world.batches.push({ hpid: goods.id, batchCode: batchcode, productTime: '2026-01-01', expiredTime: '2036-01-01' })
  // With a tax rate of 0 the taxed price and amount equal the plain ones, so 60 at 2.5 gives 150
  // both ways. kwid 0 books the line to no location, which the last test relies on.
  const line = (msl: number, dj: number) => ({
    id: world.nextId(), hpid: goods.id, msl, dj, zj: msl * dj, taxrate: 0, taxdj: dj, taxzj: msl * dj, kwid: 0, batchcode,
    from: [], to: [], projectid: 0, serialNos: [], bz: '', custom: {},
  })
  // The first stock document supplies the fields not named here, and `more` is spread last so that
  // it wins. The transfer is built from the same template, hence its cast through unknown.
  const document = (mvdh: string, more: object) => ({
    ...world.stockDocuments[0]!, id: world.nextId(), mvdh, mvdt: today(world), lrsj: `${today(world)} 00:00:00`, ...more,
  })
  const stockIn = document('RK-试1', { direction: 1, actType: '采购入库', ckid: first!.id, lines: [line(60, 2.5)] }) as StockDocument
  const sale = document('CK-试1', { direction: 2, actType: '销售出库', ckid: second!.id, lines: [line(6, 4)] }) as StockDocument
  const transfer = document('DB-试1', { outckid: first!.id, inckid: second!.id, lines: [line(24, 2.5)] }) as unknown as Transfer
  world.stockDocuments.push(stockIn, sale)
  world.transfers.push(transfer)
  // The order follows the goods, so that nothing leaves a warehouse before it has arrived: 60 into
  // the first, 24 out of it (36 left), 24 into the second, 6 sold there (18 left).
  bookStockDocument(world, stockIn)
  bookTransfer(world, transfer, 'out')
  bookTransfer(world, transfer, 'in')
  bookStockDocument(world, sale)
  return { goods, first: first!, second: second!, batchcode }
}

async function expectFigure(place: Locator, caption: string, value: string): Promise<void> {
  // Caption and value match on part of the text, but the caption must fit a single figure within
  // the place, as Playwright refuses an assertion on several elements.
  await expect(place.locator('.figure', { hasText: caption })).toContainText(value)
}

test('details, distribution, batches, movements and cost tell the same of an item', async ({ page, service, signIn, open }) => {
  const { goods, first, second, batchcode } = moveGoods(service.world)
  await signIn()
  await openDetails(page, open, goods.hpmc)

  const stock = card(page, '库存信息')
  // 60 received less 6 sold; the transfer moves goods without changing the total.
  await expectFigure(stock, '总数', '54瓶')
  // A tap on the figure switches the total to boxes, 54 / 12 = 4.50, while the stock figure next
  // to it stays in bottles. Both read 54瓶 before the tap, so the first is picked.
  await stock.getByRole('button', { name: '54瓶' }).first().click()
  await expectFigure(stock, '总数', '4.50箱')
  await expectFigure(stock, '在库库存', '54瓶')
  // 54 bottles at a cost of 2.5 each.
  await expectFigure(stock, '库存金额', '135')
  await expect(row(page, first.ckName)).toContainText('36')
  await expect(row(page, second.ckName)).toContainText('18')
  await expect(row(page, batchcode)).toContainText('54')
  await expectFigure(card(page, '成本价分析'), '平均成本价', '2.5')
  // The transfer counts on both sides: 60 + 24 = 84 in and 24 + 6 = 30 out, which again leaves 54.
  await expectFigure(card(page, '出入库明细'), '入库总数', '84')
  await expectFigure(card(page, '出入库明细'), '出库总数', '30')
  await expect(card(page, 'CK-试1')).toContainText('-6')

  await row(page, '查看在库批次详情').click()
  // The text of the row runs together, so each quantity directly follows the name of its
  // warehouse.
  await expect(row(page, batchcode)).toContainText(`${first.ckName}36${second.ckName}18`)
  await page.goBack()

  // The answer about all days comes after that about the chosen one.
  let answerFirst = () => {}
  // The executor runs at once, so answerFirst already releases the promise by the time it is
  // called below.
  const held = new Promise<void>((resolve) => { answerFirst = resolve })
  // Only the first request is caught, and its answer carries totals of 999 that no booking could
  // give. Later requests pass this handler by.
  await page.route(`**${api.hpdocinfo}*`, (route) => held.then(() => (
    route.fulfill({ json: { status: true, resData: { rows: [], total: 0, rksummsl: 999, cksummsl: 999 } } })
  )), { times: 1 })
  await button(page, '更多明细').click()
  await button(page, '截止日期').click()
  await top(page).getByRole('dialog').getByRole('button', { name: '确定' }).click()
  // Receipt, transfer out, transfer in and sale make four. Seeing them proves that the second
  // request was answered while the first is still held.
  await expect(top(page).getByText('共 4 笔')).toBeVisible()
  // Listening has to start before the release, and awaiting it here would block for good, since
  // the response only comes after answerFirst.
  const late = page.waitForResponse(`**${api.hpdocinfo}*`)
  answerFirst()
  await (await late).finished()
  // Had the late answer replaced the newer one, 999 would stand here.
  await expect(top(page)).toContainText(/入库总数 84\s*出库总数 30/)
  await card(page, 'RK-试1').click()
  const sheet = page.getByRole('dialog', { name: '明细详情' })
  await expect(sheet).toContainText('采购入库')
  await expect(sheet.getByText('订单号')).toHaveCount(0)
  await sheet.getByRole('switch').click()
  await expect(sheet.getByText('订单号')).toBeVisible()
})

test('nothing costs anything once the company manages quantities only', async ({ page, service: { world }, signIn, open }) => {
  const { goods } = moveGoods(world)
  await signIn()
  configure(world, { 成本算法: '2' })
  await openDetails(page, open, goods.hpmc)
  // Waiting for a visible heading first gives the next check meaning: an empty page has no prices
  // either.
  await expect(top(page).getByText('出入库明细')).toBeVisible()
  await expect(top(page)).not.toContainText(/成本价|单价/)
  await open('/pageA/order/purchaseList/purchaseList')
  await expect(button(page, '部分执行')).toBeVisible()
  await expect(top(page)).not.toContainText(/付款|金额/)
})

test('details are complete without the latest settings of the company', async ({ page, service: { world }, signIn, open }) => {
  const { goods } = moveGoods(world)
  await signIn()
  await page.route(`**${api.queryglobal}`, (route) => route.fulfill({ status: 504 }), { times: 1 })
  // Set up before the page opens, because the failed answer may arrive while openDetails is still
  // running.
  const unanswered = page.waitForResponse(`**${api.queryglobal}`)
  await openDetails(page, open, goods.hpmc)
  await unanswered
  await expect(top(page).getByText('出入库明细')).toBeVisible()
  // A retry button could still appear after the heading, so its absence is checked only once the
  // page has settled.
  await settled(page)
  await expect(button(page, '重试')).toHaveCount(0)
})

test('the inventory by warehouse and location, with a filter that is always seen', async ({ page, service, signIn, open }) => {
  const { world } = service
  const warehouse = world.warehouses[0]!
  // A balance with a location and a positive quantity, so that the item survives the stock filter
  // and has a location to choose later.
  const place = world.ledger.balances({ ckid: warehouse.id }).find(({ kwid, msl }) => kwid && msl > 0)!
  const goods = world.goods.find(({ id }) => id === place.hpid)!
  const location = world.locations.find(({ id }) => id === place.kwid)!
  await signIn()
  await open('/pageB/InventoryQuery/InventoryQuery')
  await button(page, '仅显示有库存').click()
  await button(page, '所有仓库').click()
  await top(page).getByRole('button', { name: warehouse.ckName }).click()
  const found = await findGoods(page, goods.hpmc)
  // Expected quantities come from the ledger, as this test uses stock already in the world rather
  // than moveGoods.
  await expect(found).toContainText(`仓库库存 ${world.ledger.stockOf({ hpid: goods.id, ckid: warehouse.id })}`)
  await expect(found.getByRole('listitem').filter({ hasText: location.name }))
    .toContainText(String(world.ledger.stockOf({ hpid: goods.id, ckid: warehouse.id, kwid: location.id })))
  await expect(button(page, '仅显示有库存')).toHaveAttribute('aria-pressed', 'true')
  await expect(button(page, '仅显示有库存')).toBeInViewport({ ratio: 1 })

  await button(page, '选择库位').click()
  await top(page).getByRole('button', { name: location.name }).click()
  // Choosing a location changes the caption from warehouse stock to location stock; clearing it
  // below brings the warehouse caption back.
  await expect(top(page).locator('.goods-card')).toContainText(
    `库位库存 ${world.ledger.stockOf({ hpid: goods.id, ckid: warehouse.id, kwid: location.id })}`)

  // Emptied in place so that the log holds only what follows: a name typed and then cancelled must
  // not cause a request.
  service.log.length = 0
  await button(page, '筛选').click()
  await top(page).getByRole('textbox', { name: '货品名称' }).fill('没有这种货品')
  await button(page, '取消').click()
  expect(service.log).toEqual([])
  await button(page, `清空 ${location.name}`).click()
  await expect(top(page).locator('.goods-card')).toContainText('仓库库存')
  await button(page, '筛选').click()
  await top(page).getByRole('textbox', { name: '货品名称' }).fill('没有这种货品')
  await button(page, '确定').click()
  await expect(top(page).locator('.goods-card')).toHaveCount(0)
  await button(page, '清空 没有这种货品').click()
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
})

test('stock and prices stay hidden from a simple account, also one tap further', async ({ page, service, signIn, open }) => {
  const { goods, first, batchcode } = moveGoods(service.world)
  const user = service.world.users.find(({ userid }) => userid === 'requisition')!
  user.rights = '0'.repeat(200)
  // moveGoods books to no location, so this entry gives the warehouse a location row to open
  // below. The warehouse needs at least one location for it.
  service.world.ledger.book({
    hpid: goods.id, ckid: first.id, kwid: service.world.locations.find(({ ckid }) => ckid === first.id)!.id, msl: 77,
    date: `${today(service.world)} 00:00:00`, kind: 'qc',
  })
  await signIn('requisition')
  await open('/pageA/publicGoods/publicGoods')
  await (await findGoods(page, goods.hpmc)).click()
  await expectFigure(card(page, '库存信息'), '总数', '****')
  await expect(row(page, first.ckName)).toContainText('***')
  await expect(top(page).getByText(/成本价分析|预警信息|出入库明细|编辑/)).toHaveCount(0)

  // Each page further on shows the quantities anew, so the masking is checked there again, by
  // location and by batch.
  await row(page, first.ckName).click()
  await expect(top(page).getByText('库位库存详情')).toBeVisible()
  await expect(top(page).locator('.list-row').first()).toContainText('***')
  await page.goBack()
  await row(page, '查看在库批次详情').click()
  await expect(row(page, batchcode)).toContainText('***')
})

test('the list of goods has what was copied in the details of one of them', async ({ page, service, signIn, open }) => {
  const { goods } = moveGoods(service.world)
  await signIn()
  await open('/pages/goods/goods')
  await (await findGoods(page, goods.hpmc)).click()
  await button(page, '复制').click()
  await top(page).getByRole('textbox', { name: '货品名称' }).fill(`${goods.hpmc} 大瓶`)
  // The first tap opens the form with the copied data, the second one saves it under the new name.
  await button(page, '复制').click()
  await answer(page, '添加货品成功')
  await expect(button(page, '停用')).toBeVisible()
  await goBackLater(page)
  // The new name contains the old one, so a list still searched by the old name shows both.
  await expect(top(page).locator('.goods-card')).toHaveCount(2)
})

test('a stopped item leaves the list it was opened from', async ({ page, service, signIn, open }) => {
  const { goods } = moveGoods(service.world)
  await signIn()
  await openDetails(page, open, goods.hpmc)
  await button(page, '停用').click()
  await answer(page, `确认停用货品【${goods.hpmc}】？`, '确认停用')
  await expect(page).toHaveURL(/InventoryQuery/)
  await expect(top(page).locator('.goods-card')).toHaveCount(0)
  // moveGoods put this very object into the world, so the change made by the service can be read
  // from it directly.
  expect(goods.stopped).toBe(true)
})

test('an item says that it was stopped, also when the answer was lost', async ({ page, service, signIn, open }) => {
  const { goods } = moveGoods(service.world)
  await signIn()
  await openDetails(page, open, goods.hpmc)
  await loseAnswer(page, 'stophp')
  await button(page, '停用').click()
  await answer(page, `确认停用货品【${goods.hpmc}】？`, '确认停用')
  await answer(page, '请求失败')
  // A failed request leaves open whether the service carried it out. The page must end up showing
  // the item as stopped despite the error message.
  await expect(button(page, '停用')).toHaveCount(0)
})

test('a host app names the goods whose batches it wants to see, and scans for them', async ({ page, service, signIn, open }) => {
  const { goods, batchcode } = moveGoods(service.world)
  await signIn()
  await open('/pageD/batchDistribution/batchDistribution')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  // The function runs in the browser and cannot see variables of the test, and evaluate passes on
  // one argument only, so name and value travel in an array.
  const call = (name: string, value: unknown) =>
    page.evaluate(([name, value]) => (window as unknown as Record<string, (value: unknown) => void>)[name as string]!(value), [name, value])
  await call('getHpid', String(goods.id))
  await expect(row(page, batchcode)).toBeVisible()
  // The two scan functions take different forms, a JSON string here and a plain object below. A
  // code that fits no batch empties the list, and the next scan replaces it.
  await call('getTypeIos', JSON.stringify({ name: '99999' }))
  await expect(row(page, batchcode)).toHaveCount(0)
  await call('getType', { name: batchcode })
  await expect(row(page, batchcode)).toBeVisible()
})

test('a document that is being entered stays as it is while somebody looks at an item and its costs', async ({ page, service, signIn, open }) => {
  const [own, other] = service.world.warehouses
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /^仓库/).click()
  await top(page).getByText(own!.ckName).click()
  await button(page, '选择货品').click()
  await (await findGoods(page, '卷尺')).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('5')

  await top(page).getByRole('dialog').getByRole('button', { name: '卷尺' }).click()
  await button(page, '查看详情').click()
  await button(page, '所有仓库').click()
  // A different warehouse from that of the document, so that a choice leaking back into the
  // document would show at the end.
  await top(page).getByText(other!.ckName).click()
  await expect(button(page, other!.ckName)).toBeVisible()
  await page.goBack()
  await expect(card(page, '库存信息')).toBeVisible()
  // Two steps back: from the costs to the details, then from the details to the document with its
  // dialog still open.
  await page.goBack()

  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('5')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await expect(button(page, /^仓库/)).toContainText(own!.ckName)
  await expect(top(page)).toContainText('共1条数量5')
})

test('of many warehouses the details show the fullest, and the distribution finds the others', async ({ page, service, signIn, open }) => {
  const { world } = service
  const { goods, first } = moveGoods(world)
  // The copies have new ids and no bookings, so they hold nothing and rank behind the two stocked
  // warehouses.
  for (let place = 1; place <= 4; place += 1) world.warehouses.push({ ...first, id: world.nextId(), ckName: `外仓${place}` })
  await signIn()
  await openDetails(page, open, goods.hpmc)
  await expect(row(page, '外仓4')).toHaveCount(0)
  await row(page, '查看更多仓库').click()
  await expect(row(page, '外仓4')).toContainText('0')
  await expectFigure(card(page, '库存信息'), '总数', '54瓶')

  await button(page, '仅显示有库存仓库').click()
  // Only the warehouses with 36 and 18 remain. The filter is switched off again below, or the
  // empty 外仓4 could not be listed.
  await expect(top(page).locator('.list-row')).toHaveCount(2)
  await button(page, '仅显示有库存仓库').click()
  await button(page, '筛选仓库').click()
  await top(page).getByRole('button', { name: '外仓4' }).click()
  await expect(top(page).locator('.list-row')).toHaveCount(1)
  await button(page, '清空 外仓4').click()
  await expect(row(page, first.ckName)).toContainText('36')
  await row(page, first.ckName).click()
  // The 36 here were booked with kwid 0, so there is stock in the warehouse but none by location,
  // and a message appears instead of a list.
  await answer(page, '在此仓库无库位库存信息')
})
