/*
 * Walks through executing purchase, sale and requisition orders in a browser, and compares what
 * the pages show with the documents, order lines and stock that the service ends up holding. A
 * test first shapes the service's world through direct changes to goods, settings and orders, then
 * signs in and reaches the execution form from a list or an order's detail. From there the usual
 * path is type, goods, quantities and save. The world is read again after a visible sign that
 * saving is over, such as the list's heading, because reading it earlier would race with the
 * request.
 */
import type { Page } from '@playwright/test'
import type { Service } from '@/service/server'
import type { Goods, Order, StockDocument } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, configure, dropPage, goBackLater, goodsCard, holdAnswers, newOrder, plainGoods, scan, top } from './steps'

/**
 * The index is an order's dirc: 0 leads to purchases, 1 to sales, 2 to claims. openFromList relies
 * on this order, so a new list has to take the place of its dirc.
 */
const LISTS = ['purchaseList/purchaseList', 'saleList/saleList', 'claimList/claimList'].map((list) => `/pageA/order/${list}`)

/** A company that only counts. */
const simple = { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' }

/**
 * Gives an empty array while nothing has been saved, which is how the tests show that a cancelled
 * question left no document behind.
 */
function madeFor({ world }: Service, { id }: Order): StockDocument[] {
  return world.stockDocuments.filter(({ orderid }) => orderid === id)
}

/**
 * Puts the status first and then a pair for each line, the quantity carried out and the quantity
 * returned. Lines of 3 and 2 that are fully carried out read [5, [3, 0], [2, 0]].
 */
const account = ({ status, lines }: Order) => [status, ...lines.map(({ zxsl, returnnum }) => [zxsl, returnnum])]

/**
 * Finds the card by the order number in its text, so it works wherever the order stands in the
 * list.
 */
const card = (page: Page, { orderindex }: Order) => top(page).locator('.document-card', { hasText: orderindex })

/**
 * Takes the way of opening a route as a parameter, because a second tab has to be moved by its own
 * means. The page is the one that is looked at, and open has to act on that same page.
 */
async function openFromList(page: Page, open: (route: string) => Promise<void>, order: Order): Promise<void> {
  await open(LISTS[order.dirc]!)
  await card(page, order).getByRole('button', { name: '执行' }).click()
  // The order number appears once the form has its order. Without this wait a caller could press
  // buttons of a form that is still empty.
  await expect(top(page).getByRole('textbox', { name: '订单号' })).toHaveValue(order.orderindex)
}

async function chooseType(page: Page, type: string): Promise<void> {
  // The pattern is anchored at the start because the button also carries the chosen type, so its
  // whole name changes.
  await button(page, /^类型/).click()
  await page.getByRole('dialog').getByText(type, { exact: true }).click()
}

/** Gives each storage location its part of the quantity. */
async function spread(page: Page, shares: Record<string, number>): Promise<void> {
  // Each name gets a search of its own, so shares typed under an earlier search have to survive
  // the next one. The shares should add up to the quantity of the line, as 2 and 1 do for 3.
  for (const [name, share] of Object.entries(shares)) {
    await top(page).getByRole('searchbox').fill(name)
    await button(page, '查询').click()
    await top(page).locator('.list-row', { hasText: name }).getByRole('textbox').fill(String(share))
  }
  await button(page, '添加完成').click()
}

/** Where the goods of a line lie. */
const locations = (page: Page) => top(page).getByRole('dialog', { name: '库位' })
const quantity = (page: Page) => top(page).getByRole('textbox', { name: '数量' })

// Covers the fullest case: one item on two order lines, with batches, serial numbers and a line
// that is split between two locations. The split line has to become two document lines, each with
// the serial numbers that lie in its location.
test('two lines of one item, a batch each, one from two locations, with serial numbers', async ({ page, service, signIn, open }) => {
  const { world } = service
  const ckid = world.warehouses[0]!.id
  const [goods] = plainGoods(world)
  // With cklimitmsl at null no question about the outbound limit comes between saving and the
  // list.
  Object.assign(goods!, { isStartBatch: true, isNeedSerialNo: true, hpsx: null, cklimitmsl: null })
  const shelves = world.locations.filter((location) => location.ckid === ckid)
  // The position of an entry picks its shelf and batch, not its key: the first two go to shelves 0
  // and 1 as CH-1, the third to shelf 2 as CH-2. That makes 3 pieces of the one batch and 2 of the
  // other, just what the two order lines ask for.
  const stock = { A: ['A1', 'A2'], B: ['B1'], C: ['C1', 'C2'] }
  Object.values(stock).forEach((serialNos, place) => {
    world.ledger.book({
      hpid: goods!.id, ckid, kwid: shelves[place]!.id, batchcode: place < 2 ? 'CH-1' : 'CH-2', serialNos, msl: serialNos.length,
      date: '2024-03-05 08:00:00', kind: 'rk',
    })
  })
  // The ledger booking names the batch codes, and the batches themselves are entered here with
  // their dates. The expiry lies far ahead so that the test doesn't start to fail with time.
  for (const batchCode of ['CH-1', 'CH-2']) world.batches.push({ hpid: goods!.id, batchCode, productTime: '2024-03-01', expiredTime: '2034-03-01' })
  const order = newOrder(world, 1, [[goods!, 3], [goods!, 2]])
  // Has to be read after the bookings above, since the final check expects exactly 5 pieces less
  // than this.
  const before = world.ledger.stockOf({ hpid: goods!.id, ckid })

  await signIn()
  await openFromList(page, open, order)
  await chooseType(page, '销售出库')
  await button(page, '选择货品').click()
  // Both order lines are of the same item, so this finds two cards: the first is the line of 3,
  // the last the line of 2. A locator is evaluated anew at each use, which lets it serve on the
  // page of chosen goods too.
  const cards = goodsCard(page, goods!.hpmc)
  await cards.first().getByRole('heading').click()
  // The entry proposes the open quantity, so nothing has to be typed for a line that is carried
  // out in full.
  await expect(quantity(page)).toHaveValue('3')
  // The piece from the second shelf is scanned first on purpose. The document must still list A1
  // and A2 under shelf 0 and B1 under shelf 1, whatever the order of scanning.
  for (const serialNo of ['B1', 'A1', 'A2']) await scan(page, '扫描序列号', serialNo)
  await scan(page, '扫描批次', 'CH-1')
  await button(page, /^库位/).click()
  await spread(page, { [shelves[0]!.name]: 2, [shelves[1]!.name]: 1 })
  await button(page, '确定').click()
  await expect(cards.first()).toContainText('×3')
  await cards.last().getByRole('heading').click()
  for (const serialNo of ['C1', 'C2']) await scan(page, '扫描序列号', serialNo)
  await scan(page, '扫描批次', 'CH-2')
  await scan(page, '扫描库位', shelves[2]!.name)
  await button(page, '确定').click()

  // The other line of the order has this piece.
  await cards.last().getByRole('heading').click()
  // A line that has been entered already opens on its entries, and another one is started from
  // there. B1 must be refused although it was scanned for the other line, so the check has to
  // reach across lines.
  await button(page, '再次选择').click()
  await scan(page, '扫描序列号', 'B1')
  await expect(page.getByText('序列号已存在')).toBeVisible()
  await button(page, '取消').click()
  await page.goBack()

  await button(page, '已选货品').click()
  // An array makes the expectation cover the number of cards and their order as well. A split line
  // shows its first location and the count, here A-01 and 2.
  await expect(cards).toHaveText([/A-01等2个库位.*CH-1/, /CH-2/])
  await cards.last().getByRole('heading').click()
  // This remark goes to the second line and another to the first further down. The document has to
  // keep them apart although both lines are of one item.
  await top(page).getByRole('textbox', { name: '备注' }).fill('轻放')
  await button(page, '确定').click()
  await page.goBack()
  await expect(cards).toHaveText([/×3/, /×2/])
  await button(page, '添加完成').click()
  await button(page, '已选货品').click()
  await top(page).getByText('A-01等2个库位').click()
  await expect(locations(page)).toContainText('×2')
  await locations(page).getByRole('button', { name: '关闭' }).last().click()
  await cards.first().getByText(goods!.hpmc).click()
  await top(page).getByRole('textbox', { name: '备注' }).fill('加急')
  await button(page, '确定').click()
  await page.goBack()
  await button(page, '保存').click()
  await expect(top(page).getByRole('heading', { name: '销售单列表' })).toBeVisible()

  const [document, ...others] = madeFor(service, order)
  expect(others).toEqual([])
  // The 3 pieces of the first order line come out as 2 and 1, and the amount is split along with
  // them into 20 and 10. Both parts carry the remark of the line they come from.
  expect(document!.lines.map(({ kwid, batchcode, msl, serialNos, bz, zj }) => [kwid, batchcode, msl, serialNos, bz, zj])).toEqual([
    [shelves[0]!.id, 'CH-1', 2, ['A1', 'A2'], '加急', 20], [shelves[1]!.id, 'CH-1', 1, ['B1'], '加急', 10],
    [shelves[2]!.id, 'CH-2', 2, ['C1', 'C2'], '轻放', 20],
  ])
  // The two document lines of the first order line count together again: 2 and 1 make the 3
  // carried out.
  expect(account(order)).toEqual([5, [3, 0], [2, 0]])
  expect(world.ledger.stockOf({ hpid: goods!.id, ckid })).toBe(before - 5)
})

// Checks that rounding doesn't lose a cent when one order line is entered in several pieces.
test('whatever is added beside the first line of an item costs what is left of the order\'s amount', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { ...simple, 禁止明细货品重复: '1', 税率: '0' })
  world.features.isstratkw = false
  const goods = plainGoods(world)[0]!
  Object.assign(goods, { hpsx: null })
  const order = newOrder(world, 0, [[goods, 3]])
  // 3 times 33.33 is 99.99, yet the line costs 100. Pricing three single pieces at 33.33 would
  // therefore show one cent too little.
  Object.assign(order.lines[0]!, { dj: 33.33, zj: 100, taxdj: 33.33, taxzj: 100 })
  await signIn()
  await openFromList(page, open, order)
  await button(page, '选择货品').click()
  await goodsCard(page, goods.hpmc).getByRole('heading').click()
  await quantity(page).fill('1')
  await button(page, '确定').click()
  await goodsCard(page, goods.hpmc).getByRole('heading').click()
  // place is the number of entries expected after the round. Waiting for it keeps the next entry
  // from starting before the last one is in.
  for (const place of [2, 3]) {
    await button(page, '再次选择').click()
    await quantity(page).fill('1')
    await button(page, '确定').click()
    await expect(top(page)).toContainText(`共 ${place} 条`)
  }
  // The end anchor makes the figure exactly 100, so 100.01 would fail as well as 99.99.
  await expect(top(page).locator('.figure', { hasText: '金额' })).toHaveText(/金额\s*100$/)
})

// The same batch is allowed on two order lines of one item, but not twice within one line. Both
// halves of that rule are checked here.
test('a free piece comes from the same batch as those that are paid', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { ...simple, 批次: '1' })
  world.features.isstratkw = false
  const [goods] = plainGoods(world)
  Object.assign(goods!, { isStartBatch: true, hpsx: null })
  world.batches.push({ hpid: goods!.id, batchCode: 'CH-1', productTime: '2024-03-01', expiredTime: '2034-03-01' })
  const order = newOrder(world, 0, [[goods!, 10], [goods!, 1]])
  await signIn()
  await openFromList(page, open, order)
  await button(page, '选择货品').click()
  const cards = goodsCard(page, goods!.hpmc)
  for (const place of [0, 1]) {
    await cards.nth(place).getByRole('heading').click()
    await scan(page, '扫描批次', 'CH-1')
    await button(page, '确定').click()
    // The quantity sign shows that the entry has been taken, before the next card is opened.
    await expect(cards.nth(place)).toContainText('×')
  }
  // The last line already has CH-1, so a second entry with that batch has to be turned down.
  await button(page, '再次选择').last().click()
  await quantity(page).fill('1')
  await scan(page, '扫描批次', 'CH-1')
  await button(page, '确定').click()
  await expect(page.getByText('批次已被选择，请选择其他批次')).toBeVisible()
  await button(page, '取消').click()
  await button(page, '添加完成').click()
  await button(page, '保存').click()
  await expect(top(page).getByRole('heading', { name: '采购单列表' })).toBeVisible()
  // The arrays have to be equally long to match, so this also proves that the refused entry left
  // no third line.
  expect(madeFor(service, order)).toMatchObject([{ lines: [{ batchcode: 'CH-1', msl: 10 }, { batchcode: 'CH-1', msl: 1 }] }])
})

test('the barcode of goods finds them in their order, typed, scanned, and from a scanner that types; then keys mean the quantity', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { ...simple, 批次: '1' })
  world.features.isstratkw = false
  const [first, second, third] = plainGoods(world).filter(({ hptm }) => hptm)
  // Together with the batch setting above this makes the first item need a batch. Typing a
  // quantity for it opens the dialog, whereas the other two take theirs directly on the card.
  first!.isStartBatch = true
  await signIn()
  await openFromList(page, open, newOrder(world, 1, [[first!, 20], [second!, 30], [third!, 50]]))
  await button(page, '选择货品').click()
  // The count comes first because the wanted card may have been visible before the search as well.
  // One card left shows that the filter has worked.
  const only = async ({ hpmc }: Goods) => {
    await expect(top(page).locator('.goods-card')).toHaveCount(1)
    await expect(goodsCard(page, hpmc)).toBeVisible()
  }
  await top(page).getByRole('searchbox').fill(first!.hptm)
  await button(page, '查询').click()
  await only(first!)
  await scan(page, '扫一扫', first!.hptm)
  // More than the quantity has to be entered of it.
  await page.keyboard.type('12', { delay: 120 })
  await expect(top(page).getByRole('dialog').getByRole('textbox', { name: '数量' })).toHaveValue('12')
  await button(page, '取消').click()
  // Keys without a pause and an Enter at the end count as a scanner. The delays of 120 and 50 ms
  // are what make 12, 25 and 40 quantities, so they mustn't be dropped to speed up the test.
  await page.keyboard.type(second!.hptm)
  await page.keyboard.press('Enter')
  await only(second!)
  await page.keyboard.type('25', { delay: 50 })
  // The scan follows right after the 25, which still has to go to the second item and not to the
  // one being searched for.
  await scan(page, '扫一扫', third!.hptm)
  await only(third!)
  await page.keyboard.type('40', { delay: 50 })
  // No key confirms the 40, so leaving the page has to keep it too.
  await button(page, '已选货品').click()
  for (const [{ hpmc }, msl] of [[second!, '25'], [third!, '40']] as const) {
    await expect(goodsCard(page, hpmc).getByRole('status')).toHaveText(msl)
  }
})

test('three questions, each asked once, make one document; what was typed survives another warehouse', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, simple)
  world.features.isstratkw = false
  const [goods, other] = plainGoods(world)
  // One item is limited to a single piece and the other has no limit, so the question about the
  // limit can come from the first item alone.
  Object.assign(goods!, { cklimitmsl: 1 })
  Object.assign(other!, { cklimitmsl: null })
  const ckid = world.warehouses[1]!.id
  const stock = world.ledger.stockOf({ hpid: goods!.id, ckid })
  // The ordered quantity equals the stock of the other warehouse. One piece more then exceeds the
  // order, the stock and the limit at the same time.
  const order = newOrder(world, 1, [[goods!, stock], [other!, 1]])

  await signIn()
  await openFromList(page, open, order)
  await button(page, /其他信息/).click()
  await top(page).getByRole('textbox', { name: '备注' }).fill('门口自提')
  await top(page).getByRole('textbox', { name: '联系电话' }).fill('13900000000')
  await button(page, /^仓库/).click()
  // Once for the choice of the warehouse, once for the goods.
  await page.route(/orderexcutebind/, (route) => route.abort(), { times: 2 })
  await top(page).getByText(world.warehouses[1]!.ckName).click()
  // The type follows the chosen warehouse, even though the request for the goods has just failed.
  await expect(button(page, /^类型/)).toContainText(world.warehouses[1]!.outact)
  await button(page, '选择货品').click()
  await answer(page, '请求失败，请检查网络')
  await button(page, '选择货品').click()
  const counted = goodsCard(page, goods!.hpmc)
  await expect(counted.locator('.stock')).toContainText(String(stock))
  // The first press fills in the whole open quantity, the second adds one piece. That gives stock
  // + 1.
  await counted.getByRole('button', { name: '+' }).click()
  await counted.getByRole('button', { name: '+' }).click()
  await expect(counted.getByRole('status')).toHaveText(String(stock + 1))
  // The filter leaves goods that still have something open. The counted item is past its quantity
  // and disappears, while the untouched one stays.
  await button(page, /^未全部执行/).click()
  await expect(counted).toHaveCount(0)
  await expect(goodsCard(page, other!.hpmc)).toBeVisible()
  await button(page, '添加完成').click()
  await expect(top(page).getByRole('textbox', { name: '备注' })).toHaveValue('门口自提')

  await button(page, '保存').click()
  // The questions come in a fixed order: ordered quantity, stock, limit. Cancelling the second
  // must save nothing, and the next attempt starts again at the first.
  await answer(page, '执行数量超出订单数量')
  await answer(page, '库存不足', '取消')
  expect(madeFor(service, order)).toEqual([])
  await button(page, '保存').click()
  await answer(page, '执行数量超出订单数量')
  await answer(page, '库存不足')
  await answer(page, '超出出库限额')
  await expect(top(page).getByRole('heading', { name: '销售单列表' })).toBeVisible()
  expect(madeFor(service, order)).toMatchObject([{ bz: '门口自提', tel: '13900000000', ckid, lines: [{ msl: stock + 1 }] }])
  // Going over on one line doesn't make up for the other: with 0 carried out there, the status is
  // 3 and not the 5 of a finished order.
  expect(account(order)).toEqual([3, [stock + 1, 0], [0, 0]])
  expect(world.ledger.stockOf({ hpid: goods!.id, ckid })).toBe(-1)
})

test('a purchase arrives from its detail, which closes with it', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { ...simple, 税率: '0' })
  const [goods] = plainGoods(world)
  Object.assign(goods!, { hpsx: null })
  const order = newOrder(world, 0, [[goods!, 5], [goods!, 4]])
  const shelves = world.locations.filter((location) => location.ckid === order.ckid)
  // Some servers write ids as texts.
  await page.route('**/queryckrightcontrol*', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace(/"id":(\d+)/g, '"id":"$1"') })
  })

  await signIn()
  await open(LISTS[0]!)
  await card(page, order).getByText('单据日期').click()
  await button(page, '执行').click()
  await expect(button(page, /^类型/)).toContainText(world.warehouses.find(({ id }) => id === order.ckid)!.inact)
  await choosePhotos(page, [{ name: '到货.jpg' }])
  await button(page, '选择货品').click()
  const cards = goodsCard(page, goods!.hpmc)
  // Executes the second line and leaves the first alone. Both are of the same item, so the
  // quantity must not end up on the wrong one.
  await cards.last().getByRole('button', { name: '+' }).click()
  await button(page, /^库位/).click()
  // 1 and 3 make the 4 pieces of the line, and each share becomes a document line of its own.
  await spread(page, { [shelves[3]!.name]: 1, [shelves[4]!.name]: 3 })
  await button(page, '确定').click()
  await expect(cards.last()).toContainText('等2个库位')
  await cards.last().getByText('等2个库位').click()
  await expect(locations(page)).toContainText('×3')
  await locations(page).getByRole('button', { name: '关闭' }).last().click()
  await button(page, '添加完成').click()
  await button(page, '保存').click()
  await expect(top(page).getByRole('heading', { name: '采购单列表' })).toBeVisible()
  expect(account(order)).toEqual([3, [0, 0], [4, 0]])
  const [document] = madeFor(service, order)
  expect(document!.lines.map(({ kwid, msl }) => [kwid, msl])).toEqual([[shelves[3]!.id, 1], [shelves[4]!.id, 3]])
  // Nothing before this waits for the photo, hence the polling. In a picture of type 1, hpid holds
  // the id of the stock document.
  await expect.poll(() => world.pictures.filter(({ type, hpid }) => type === 1 && hpid === document!.id).length).toBe(1)
})

// Follows a requisition through both directions on the same order: all 6 pieces go out, then 3
// come back.
test('a keeper hands out a requisition, and takes half of it back', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, simple)
  world.features.isstratkw = false
  const [goods, other] = plainGoods(world)
  for (const item of [goods!, other!]) Object.assign(item, { hpsx: null, cklimitmsl: null })
  const order = newOrder(world, 2, [[goods!, 4], [other!, 2]], { isreturn: true, dwName: '', dwid: 0 })
  const ckid = order.ckid
  // The keeper has to change between two warehouses further down, so he is given all of them
  // before he signs in.
  world.users.find(({ userid }) => userid === 'keeper')!.ckids = 'all'
  // A function, because the stock is compared at three moments: before, after handing out and
  // after the return.
  const stocks = () => [goods!, other!].map(({ id: hpid }) => world.ledger.stockOf({ hpid, ckid }))
  const [first, second] = stocks() as [number, number]

  await signIn('keeper')
  await openFromList(page, open, order)
  await expect(top(page).getByRole('textbox', { name: '客户' })).toHaveCount(0)
  await button(page, '选择货品').click()
  // No type is preset for a requisition, so the press on 选择货品 asks for one first. Once it is
  // chosen the goods open by themselves, without a second press.
  await answer(page, '请选择类型')
  await page.getByRole('dialog').getByText('领用出库', { exact: true }).click()
  for (const item of [goods!, other!]) await goodsCard(page, item.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await expect(button(page, '已选货品')).not.toContainText('金额')
  await button(page, '保存').click()
  await expect(card(page, order)).toContainText('全部领用')
  expect(account(order)).toEqual([5, [4, 0], [2, 0]])
  expect(stocks()).toEqual([first - 4, second - 2])

  await card(page, order).getByRole('button', { name: '还回' }).click()
  await expect(top(page).getByRole('heading', { name: '还回入库' })).toBeVisible()
  // Each warehouse asks anew what is to come back.
  for (const { ckName } of [world.warehouses[1]!, world.warehouses[0]!]) {
    await button(page, /^仓库/).click()
    await top(page).getByText(ckName, { exact: true }).click()
    await expect(button(page, /^仓库/)).toContainText(ckName)
  }
  // The usual types of the warehouses are for goods that are bought and sold.
  await expect(button(page, /^类型/)).toContainText('选择类型')
  await chooseType(page, '退货入库')
  await button(page, '选择货品').click()
  // On the way back the open quantity is what was handed out, not what is left of the order, which
  // would be 0.
  await expect(goodsCard(page, goods!.hpmc)).toContainText('待执行数量 4')
  await goodsCard(page, goods!.hpmc).click()
  await quantity(page).fill('3')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await button(page, '保存').click()
  await expect(card(page, order)).toContainText('部分还回')
  // The return is counted beside the quantity carried out and doesn't reduce it: 4 stays and 3 is
  // added. The stock ends 1 below its start, 4 out and 3 in.
  expect(account(order)).toEqual([6, [4, 3], [2, 0]])
  expect(stocks()).toEqual([first - 1, second - 2])
})

test('two tabs carry out an order each, with its own goods', async ({ page, context, service, signIn, open }) => {
  const { world } = service
  configure(world, simple)
  world.features.isstratkw = false
  const [goods, other] = plainGoods(world) as [Goods, Goods]
  const [order, otherOrder] = [newOrder(world, 0, [[goods, 4]]), newOrder(world, 0, [[other, 5]])]
  await signIn()
  await openFromList(page, open, order)
  // Pages of one context share their cookies and local storage, so this tab needs no sign-in. It
  // is also what could let one tab pick up the order of the other.
  const second = await context.newPage()
  await second.goto('/kw/#/pages/index/index')
  // The open fixture moves the first page, so the second tab gets there by changing its own hash.
  await openFromList(second, (route) => second.evaluate((hash) => { window.location.hash = hash }, route), otherOrder)
  await button(second, '选择货品').click()
  await expect(goodsCard(second, other.hpmc)).toBeVisible()

  await chooseType(page, '采购入库')
  await button(page, '选择货品').click()
  // The other tab has loaded its goods in the meantime. Exactly one card, that of the first order,
  // shows that they haven't mixed.
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
  await goodsCard(page, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await button(page, '保存').click()
  await expect(top(page).getByRole('heading', { name: '采购单列表' })).toBeVisible()
  expect(madeFor(service, order).flatMap(({ lines }) => lines.map(({ hpid }) => hpid))).toEqual([goods.id])
})

test('an execution opens before the type of its document is known, and nobody is asked for what is about to be filled in', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, simple)
  const order = newOrder(world, 0, [[plainGoods(world)[0]!, 4]])
  await signIn()
  // The answers stay back until the returned function is called, which keeps the form in the state
  // before its type is known.
  const answerAll = await holdAnswers(page, /queryckrightcontrol/)
  await openFromList(page, open, order)
  await expect(button(page, /^类型/)).toContainText('选择类型')
  await button(page, '选择货品').click()
  // The press is remembered under a mask instead of raising the question about the type. As soon
  // as the answer arrives, the goods open without another press.
  await expect(page.locator('.mask.holding')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  answerAll()
  await expect(top(page).getByRole('heading', { name: '选择货品' })).toBeVisible()
  await page.goBack()
  await expect(button(page, /^类型/)).toContainText('采购入库')

  // So it is where the phone drops the page meanwhile.
  await goBackLater(page)
  const answerLater = await holdAnswers(page, /queryckrightcontrol/)
  await openFromList(page, open, order)
  // The page is dropped while the answer is still held, so the form has to come back without a
  // type and fill it in later.
  await dropPage(page)
  await expect(button(page, /^类型/)).toContainText('选择类型')
  answerLater()
  await expect(button(page, /^类型/)).toContainText('采购入库')

  // Who doesn't want to wait any longer chooses himself.
  await goBackLater(page)
  // These answers are never released, so the way out has to be the button that ends the waiting.
  // After it the type is asked for as usual, and choosing one leads on to the goods.
  await holdAnswers(page, /queryckrightcontrol/)
  await openFromList(page, open, order)
  await button(page, '选择货品').click()
  await page.getByRole('button', { name: '不再等待' }).click()
  await answer(page, '请选择类型')
  await page.getByRole('dialog').getByText('退货入库', { exact: true }).click()
  await expect(top(page).getByRole('heading', { name: '选择货品' })).toBeVisible()
})

test('goods that are carried out elsewhere show no stock before that of the other warehouse has come', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, simple)
  world.features.isstratkw = false
  const [first, second] = world.warehouses
  // More than 9 pieces in the first warehouse make sure that there is a real figure which could
  // wrongly stay on the card.
  const goods = plainGoods(world).find(({ id: hpid }) => world.ledger.stockOf({ hpid, ckid: first!.id }) > 9)!
  await signIn()
  await openFromList(page, open, newOrder(world, 0, [[goods, 4]]))
  await button(page, '选择货品').click()
  await goodsCard(page, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  // Both requests are held so that the card has to stand without a stock figure after the change
  // of warehouse, showing a dash rather than the old number.
  const answerAll = await holdAnswers(page, /orderexcutebind|currentstockquery/)
  await button(page, /^仓库/).click()
  await top(page).getByText(second!.ckName, { exact: true }).click()
  await button(page, '已选货品').click()
  await expect(goodsCard(page, goods.hpmc)).toContainText('库存 - ')
  answerAll()
  await expect(goodsCard(page, goods.hpmc)).toContainText(`库存 ${world.ledger.stockOf({ hpid: goods.id, ckid: second!.id })} `)
})

test('a price that a colleague has changed is asked about together with the quantity that is still open', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { ...simple, 税率: '0' })
  world.features.isstratkw = false
  const goods = plainGoods(world)[0]!
  Object.assign(goods, { hpsx: null })
  const order = newOrder(world, 0, [[goods, 4]])
  await signIn()
  await openFromList(page, open, order)
  await button(page, '选择货品').click()
  await goodsCard(page, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  // Changes the order behind the back of the open form, which already holds an entry of 4 pieces
  // at the old price. The amounts fit the new quantity: 3 times 99 is 297.
  Object.assign(order.lines[0]!, { sl: 3, dj: 99, zj: 297, taxdj: 99, taxzj: 297 })
  await button(page, '选择货品').click()
  await expect(goodsCard(page, goods.hpmc)).toContainText('待执行数量 3')
  await goBackLater(page)
  await button(page, '保存').click()
  await answer(page, /订单刚刚有变动.*单价 99.*待执行数量 3/s, '取消')
  expect(madeFor(service, order)).toEqual([])
  // Cancelling saves nothing, but the form now counts with the new price: 4 times 99 is 396.
  await expect(button(page, '已选货品')).toContainText('396')
  // A second change of price after the cancelled attempt has to be asked about again, as agreeing
  // to 99 would not cover 90.
  order.lines[0]!.dj = order.lines[0]!.taxdj = 90
  order.lines[0]!.zj = order.lines[0]!.taxzj = 270
  await button(page, '保存').click()
  await answer(page, /单价 90/, '继续提交')
  await expect(top(page).getByRole('heading', { name: '采购单列表' })).toBeVisible()
  // Going on keeps the 4 pieces although 3 are open, and takes the latest price: 4 times 90 is
  // 360.
  expect(madeFor(service, order)).toMatchObject([{ lines: [{ msl: 4, dj: 90, zj: 360 }] }])
})
