/*
 * Takes an audited purchase demand through the browser into an order and a transfer, and compares
 * the outcome with the service's world. wantedGoods rewrites one stored demand before any page is
 * opened; the tests then tap through the pages and read world.orders, world.transfers and statusOf
 * to see what was booked. Test and service share that world, so setup has to precede the page that
 * reads it. Here statusOf gives 2 for an untouched demand, 4 once part of it is converted and 5
 * when nothing is left.
 */
import type { Locator, Page } from '@playwright/test'
import { type Demand, demands, statusOf } from '@/service/demands'
import type { Goods, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, dropPage, field, findGoods, goBackLater, goodsCard, holdAnswers, save, top } from './steps'

const LIST = '/pageA/order/procurementDemandList/procurementDemandList'
const TO_DOS = '/pageD/wait/wait'

const row = (page: Page, name: string): Locator => top(page).locator('.conversion-row', { hasText: name })
const quantity = (page: Page): Locator => top(page).getByRole('textbox', { name: '数量' })
const demandCard = (page: Page, { orderIndex }: Demand): Locator => top(page).locator('.document-card', { hasText: orderIndex })

/** An audited demand of two goods and a ladder that the company has never had. */
function wantedGoods(world: World): { demand: Demand, goods: Goods[] } {
  const [first, from] = world.warehouses
  // The tests enter bare quantities, so batch, serial-numbered and stopped goods are left out.
  // More than 10 must lie in the second warehouse, from which a transfer later takes 5. Callers
  // cast the result to three goods, so at least three have to pass.
  const goods = world.goods.filter(({ id, isStartBatch, isNeedSerialNo, stopped, cklimitmsl }) =>
    !isStartBatch && !isNeedSerialNo && !stopped && cklimitmsl === null && world.ledger.stockOf({ hpid: id, ckid: from!.id }) > 10)
  const demand = demands(world).find((other) => statusOf(world, other) === 2)!
  const line = { dj: 10, zj: 100, msl: 10, projectid: 0, bz: '急用 5%' }
  // Overwrites the stored demand itself, so that the pages and statusOf see these lines. In each
  // line zj is msl times dj: 10 x 10 = 100, 4 x 10 = 40, 2 x 10 = 20. The third has hpid 0 and
  // carries its goods as a description.
  Object.assign(demand, {
    ckid: first!.id,
    lines: [
      { ...line, id: world.nextId(), hpid: goods[0]!.id, projectid: world.projects[0]!.id },
      { ...line, id: world.nextId(), hpid: goods[1]!.id, msl: 4, zj: 40, bz: '' },
      { ...line, id: world.nextId(), hpid: 0, msl: 2, zj: 20, described: { hpmc: '折叠梯 "3米"', ggxh: '3 米', jldw: '把', sccs: '' } },
    ],
  })
  return { demand, goods }
}

test('a demand becomes an order, with other goods and new ones, and a transfer', async ({
  page, service: { world }, signIn, open,
}) => {
  test.slow()
  const { demand, goods: [screw, driver, paper] } = wantedGoods(world) as { demand: Demand, goods: [Goods, Goods, Goods] }
  const card = demandCard(page, demand)
  const { projectid } = demand.lines[0]!
  world.ledger.book({ hpid: screw.id, ckid: demand.ckid, kwid: 0, projectid, msl: 7, date: '2024-03-01 08:00:00', kind: 'rk' })
  await signIn()
  await open(`${LIST}?status=2`)
  await card.getByRole('button', { name: '转采购' }).click()
  await expect(top(page)).toContainText(world.warehouses[0]!.ckName)

  await button(page, '选择货品').click()
  await row(page, screw.hpmc).getByRole('button', { name: '+' }).click()
  await expect(quantity(page)).toHaveValue('10')
  await expect(field(page, '项目库存')).toContainText('7')
  await page.getByRole('dialog').getByText('本仓库库存').click()
  await expect(top(page).getByRole('heading', { name: '货品详情' })).toBeVisible()
  await page.goBack()
  // Coming back from the goods details must leave the quantity focused and ready to be
  // overwritten: typing 5 over 10 has to give 5, which the order confirms below, and not 105.
  await expect(quantity(page)).toBeFocused()
  await page.keyboard.type('5')
  await button(page, '确定').click()
  await row(page, driver.hpmc).click()
  await page.getByRole('dialog').getByRole('button', { name: '替换' }).click()
  await (await findGoods(page, paper.hpmc)).getByRole('button', { name: '替换' }).click()
  await expect(page.getByRole('dialog')).toContainText(`替换为新货品取消${paper.hpmc}`)
  await expect(quantity(page)).toBeFocused()
  // What somebody corrects of it on the way holds, whatever becomes of the line.
  await page.getByRole('dialog').getByText(paper.hpmc, { exact: true }).click()
  await button(page, '编辑').click()
  await field(page, '货品名称').getByRole('textbox').fill('再生复印纸')
  await save(page)
  await answer(page, '修改货品成功')
  await goBackLater(page)
  await button(page, '取消').click()
  await row(page, '再生复印纸').click()
  await button(page, '确定').click()
  // The ladder has no goods record yet. 补全 opens the form for new goods, and saving it leads on to
  // the quantity entry with the 2 from the demand.
  await row(page, '折叠梯').getByRole('button', { name: '补全' }).click()
  await expect(top(page)).toContainText('添加货品')
  await save(page)
  await answer(page, '添加货品成功')
  await expect(quantity(page)).toHaveValue('2')
  await button(page, '确定').click()
  await expect(row(page, '折叠梯')).toContainText('补全')

  await button(page, '已选货品').click()
  await expect(top(page).locator('.line-totals')).toContainText('3条')
  // Cart and list share one quantity: taking one off in the cart turns 4 into 3, the list must
  // show that 3 after going back, and + restores the 4 that the order is checked for.
  await row(page, paper.hpmc).getByRole('button', { name: '-' }).click()
  await page.goBack()
  await expect(row(page, paper.hpmc).locator('output')).toHaveText('3')
  await row(page, paper.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await save(page)
  await answer(page, '成功添加订单', '返回首页')

  const order = world.orders.at(-1)!
  const ladder = world.goods.at(-1)!
  const linesOf = () => order.lines.map(({ hpid, sl, dj, zj, taxzj, bz }) => [hpid, sl, dj, zj, taxzj, bz])
  expect(ladder).toMatchObject({ hpmc: '折叠梯 "3米"', jldw: '把' })
  // The taxed amounts are 13 percent higher: 50 becomes 56.5, 40 becomes 45.2 and 20 becomes 22.6.
  // Remarks pass from demand to order with their percent sign intact, and the replaced line keeps
  // its empty one.
  expect(linesOf()).toEqual([
    [screw.id, 5, 10, 50, 56.5, '急用 5%'], [paper.id, 4, 10, 40, 45.2, ''], [ladder.id, 2, 10, 20, 22.6, '急用 5%'],
  ])
  expect(statusOf(world, demand)).toBe(4)

  await open(`${LIST}?status=4`)
  await card.getByRole('button', { name: '转调拨' }).click()
  await button(page, '选择货品').click()
  // Without a warehouse to take from, no goods can be chosen; the message leads to that choice
  // first.
  await answer(page, '请选择调出仓库')
  await top(page).getByText(world.warehouses[1]!.ckName, { exact: true }).click()
  // Paper and ladder were ordered in full, so one row is left: the screws, with 10 - 5 = 5 still
  // to come.
  await expect(top(page).locator('.conversion-row')).toHaveCount(1)
  await expect(row(page, screw.hpmc)).toContainText(String(world.ledger.stockOf({ hpid: screw.id, ckid: world.warehouses[1]!.id })))
  await row(page, screw.hpmc).click()
  await expect(quantity(page)).toHaveValue('5')
  await expect(page.getByRole('dialog')).not.toContainText('单价')
  await page.getByRole('dialog').getByRole('button', { name: screw.hpmc, exact: true }).click()
  await expect(page).toHaveURL(/goods-details/)
  await page.goBack()
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await save(page)
  await answer(page, '成功添加调拨单')
  const transfer = world.transfers.at(-1)!
  expect(transfer).toMatchObject({ outckid: world.warehouses[1]!.id, inckid: demand.ckid, lines: [{ hpid: screw.id, msl: 5 }] })
  expect(statusOf(world, demand)).toBe(5)

  await open(`${LIST}?status=5`)
  await card.click()
  await expect(top(page)).toContainText('全部转单')
  await top(page).getByText('货品明细').click()
  await top(page).locator('.line-card').first().click()
  // The screw line went half into the order and half into the transfer, so it must offer both
  // documents.
  await expect(button(page, transfer.mvdh)).toBeVisible()
  await button(page, order.orderindex).click()
  await expect(top(page)).toContainText('本笔单据由采购需求转采购生成')
})

test('goods that are being added for a demand are still there when the phone has dropped the page', async ({
  page, service: { world }, signIn, open,
}) => {
  const { demand } = wantedGoods(world)
  await signIn()
  await open(`/pageD/repurchase/repurchase?mid=${demand.id}`)
  await button(page, '选择货品').click()
  await row(page, '折叠梯').getByRole('button', { name: '补全' }).click()
  await field(page, '货品编码').getByRole('textbox').fill('LADDER-3')
  // The code is typed but not saved when the page is dropped, so it has to come back without the
  // service ever having received it.
  await dropPage(page)
  await expect(field(page, '货品编码').getByRole('textbox')).toHaveValue('LADDER-3')
  await save(page)
  await answer(page, '添加货品成功')
  const added = row(page, '折叠梯').locator('.goods-card', { hasText: '补全' }).last()
  await expect(added.getByRole('button', { name: '+' })).toBeVisible()
  // Dropped again after the goods were saved but before a quantity was confirmed: the completed
  // line must still be there and offer its 2.
  await dropPage(page)
  await added.click()
  await expect(quantity(page)).toHaveValue('2')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await save(page)
  await answer(page, '成功添加订单', '返回首页')
  const ladder = world.goods.at(-1)!
  expect(ladder).toMatchObject({ hpbm: 'LADDER-3', jldw: '把' })
  // The other two lines of the demand were not touched, so they must not slip into the order.
  expect(world.orders.at(-1)!.lines.map(({ hpid, sl }) => [hpid, sl])).toEqual([[ladder.id, 2]])
})

test('a question decides whether there is an order; it can be changed, and gives back what it took when it is deleted', async ({
  page, service: { world }, signIn, open,
}) => {
  test.slow()
  const { demand, goods: [screw, driver, paper] } = wantedGoods(world) as { demand: Demand, goods: [Goods, Goods, Goods] }
  const limit = world.settings.find(({ gid, itemID }) => gid === '采购订单设置' && itemID === '下单限制')!
  limit.itemV = '1'
  // With the limit switched on, an hpsx of 1 makes the 10 screws of the demand exceed it, which
  // brings up the question on saving. Both are set before the pages load.
  screw.hpsx = 1
  await signIn()
  await open(`${LIST}?status=2`)
  await demandCard(page, demand).getByRole('button', { name: '转采购' }).click()
  await button(page, '选择货品').click()
  await row(page, screw.hpmc).click()
  await button(page, '确定').click()
  await row(page, driver.hpmc).click()
  await page.getByRole('dialog').getByRole('button', { name: '替换' }).click()
  await (await findGoods(page, paper.hpmc)).getByRole('button', { name: '替换' }).click()
  await button(page, '确定').click()
  await button(page, '添加完成').click()

  const before = world.orders.length
  await save(page)
  // The last argument names the button to press. Declining must leave the number of orders and
  // status 2 as they were, and the same form must then be savable again.
  await answer(page, '超出库存上限', '取消')
  expect([world.orders.length, statusOf(world, demand)]).toEqual([before, 2])
  await save(page)
  await answer(page, '超出库存上限')
  await answer(page, '成功添加订单', '返回首页')
  expect([world.orders.length, statusOf(world, demand)]).toEqual([before + 1, 4])

  await open(TO_DOS)
  // The ladder is still unordered, yet a partly converted demand with status 4 does not count as
  // something to do.
  await expect(button(page, '采购需求 0')).toBeVisible()

  // Switched off again so that saving the changed order goes through without the stock question.
  limit.itemV = '0'
  const order = world.orders.at(-1)!
  // Nobody is asked for a rate where none can be entered.
  Object.assign(order.lines[1]!, { taxrate: 0, taxdj: 10, taxzj: 40 })
  await open(`/pageA/orderDetails/orderDetails?type=cg&orderId=${order.id}&orderIndex=${order.orderindex}`)
  await button(page, '修改').click()
  await top(page).getByText('货品明细').click()
  await row(page, screw.hpmc).getByRole('button', { name: '-' }).click()
  await row(page, paper.hpmc).click()
  // Undoing the replacement puts the driver back on the line with its quantity of 4, while - has
  // taken the screws from 10 to 9.
  await button(page, '取消替换').click()
  await answer(page, '确认取消补全或替换货品吗？')
  await button(page, '确定').click()
  await save(page)
  await answer(page, '修改成功')
  expect(order.lines.map(({ hpid, sl }) => [hpid, sl])).toEqual([[screw.id, 9], [driver.id, 4]])
  expect(statusOf(world, demand)).toBe(4)

  await button(page, '删除').click()
  await answer(page, '是否删除单据，删除后数据不可恢复')
  // The deletion may reach the world after the dialog is answered, so this polls. With the order
  // gone nothing of the demand is converted, and its status falls back to 2.
  await expect.poll(() => world.orders.includes(order)).toBe(false)
  expect(statusOf(world, demand)).toBe(2)
})

test('goods that are ordered for another warehouse show no stock before that of the new one has come', async ({
  page, service: { world }, signIn, open,
}) => {
  const { demand, goods: [screw, , paper] } = wantedGoods(world) as { demand: Demand, goods: [Goods, Goods, Goods] }
  const second = world.warehouses[1]!
  await signIn()
  await open(`/pageD/repurchase/repurchase?mid=${demand.id}`)
  await button(page, '选择货品').click()
  await row(page, screw.hpmc).click()
  await page.getByRole('dialog').getByRole('button', { name: '替换' }).click()
  await (await findGoods(page, paper.hpmc)).getByRole('button', { name: '替换' }).click()
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  // Has to be in place before the warehouse changes, or the stock could arrive before the dash is
  // checked. The two goods cover a wanted line and a replaced one.
  const answerAll = await holdAnswers(page, /currentstockquery/)
  await button(page, /^仓库/).click()
  await top(page).getByText(second.ckName, { exact: true }).click()
  await button(page, '已选货品').click()
  for (const { hpmc } of [screw, paper]) await expect(goodsCard(page, hpmc)).toContainText('库存 - ')
  answerAll()
  for (const { id: hpid, hpmc } of [screw, paper]) {
    // The space after the number closes it: a stock of 12 must not be satisfied by 120.
    await expect(goodsCard(page, hpmc)).toContainText(`库存 ${world.ledger.stockOf({ hpid, ckid: second.id })} `)
  }
})
