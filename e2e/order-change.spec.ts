/*
 * Tests of changing orders that exist already. Most orders are made by calling the service's
 * operations directly, which leaves the browser for the change itself. Each test then compares the
 * lines in the world with what was entered: a line has to keep its `id` and its executed quantity
 * `zxsl`, whatever happens around it. Refusals, lost answers and changes by others are brought
 * about by editing the world or by intercepting requests while a form is open.
 */
import type { Page } from '@playwright/test'
import { callOperation } from '@/service/callOperation'
import type { Goods, Order } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, configure, findGoods, loseAnswer, plainGoods, save, settled, top } from './steps'

/**
 * Places count from 1, as somebody reading the list would count them, while `nth` counts from 0.
 */
const card = (page: Page, place: number) => top(page).locator('.goods-card').nth(place - 1)
const tiles = (page: Page) => top(page).getByRole('button', { name: /^图片 \d/ })

test('a purchase that has partly come is revoked, changed and audited again: what has come stays with its line', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { 税率: '1' })
  const [goods, other] = plainGoods(world) as [Goods, Goods]
  const call = (...[operation, body]: [Parameters<typeof callOperation>[2], object]) => callOperation(service, world, operation, body)
  // Amounts follow from the quantity: at a price of 10 and 13 % tax the price with tax is 11.3, so
  // 10 pieces make 100 without and 113 with tax.
  const line = (msl: number) => ({ hpid: goods.id, msl, dj: 10, zj: 10 * msl, taxrate: 13, taxdj: 11.3, taxzj: 11.3 * msl })
  const ckid = world.warehouses[0]!.id
  const projectid = world.projects[0]!.id
  const { resData: id } = call('orderadd', {
    dirc: 0, sqdt: '2024-03-05', ckid, projectid, dwname: '老供应商', orderdetails: [line(10), line(5)],
  })
  const order = world.orders.find((entry) => entry.id === id)!
  const { orderindex } = order
  call('orderverify', { orderid: id, verfystatus: true, verifymsg: '' })
  const { moveds } = call('orderexcutebind', { orderid: id, isreturn: false }).resData as { moveds: object[] }
  // Receives 4 of the 10 pieces on the first line, which makes 40 without and 45.2 with tax. The
  // second line stays untouched, so the order is partly executed, with 4 and 0.
  call('addrk', { orderindex, ckid, acttype: '采购入库', mvdt: '2024-03-05', crklist: [{ ...moveds[0], msl: 4, zj: 40, taxzj: 45.2 }] })
  expect([order.status, ...order.lines.map(({ zxsl }) => zxsl)]).toEqual([3, 4, 0])

  await signIn()
  await open(`/pageA/orderDetails/orderDetails?type=cg&orderIndex=${orderindex}`)
  await button(page, '撤销').click()
  await answer(page, '是否撤销单据')
  await expect(top(page).locator('.step.current')).toHaveText('待审核')
  await button(page, '修改').click()
  await expect(top(page).getByRole('textbox', { name: '供应商' })).toHaveValue('老供应商')
  await top(page).getByText('其他信息').click()
  await top(page).getByRole('textbox', { name: '订单号' }).fill('CG-改')

  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(top(page).locator('.goods-card')).toHaveCount(2)
  await card(page, 1).getByRole('button', { name: '×10' }).click()
  await card(page, 1).getByRole('textbox', { name: '数量' }).fill('3')
  // 3 is less than the 4 that have come, so the save is refused and the form stays open for
  // another quantity.
  await save(page)
  await answer(page, '已执行4，数量不能更少')
  await card(page, 1).getByRole('textbox', { name: '数量' }).fill('12')
  // Nothing has come on this line, so it can go; a line with an executed quantity could not.
  await card(page, 2).getByRole('button', { name: '删除' }).click()
  await answer(page, '确认删除该货品吗？')
  await expect(top(page).locator('.goods-card')).toHaveCount(1)

  await button(page, '选择货品').click()
  await (await findGoods(page, other.hpmc)).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('3')
  await top(page).getByRole('textbox', { name: '单价', exact: true }).fill('20')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await expect(top(page).locator('.goods-card')).toHaveCount(2)
  // Two lines with 12 + 3 = 15 pieces, 120 + 60 = 180 without tax and 135.6 + 67.8 = 203.4 with
  // it. The price of 20 was entered without tax, and 13 % on 60 gives 67.8.
  await expect(top(page).locator('.line-totals')).toHaveText(/2\s*条.*15.*180.*203\.4/)
  await save(page)
  await answer(page, '修改成功')

  await expect(top(page)).toContainText('CG-改')
  await button(page, '审核').click()
  await button(page, '确认').click()
  await expect(top(page).locator('.step.current')).toHaveCount(0)
  await expect(top(page)).toContainText('部分执行')
  // After a reload the state and the totals come from the server and not from what the form had
  // left in memory.
  await page.reload()
  await expect(top(page)).toContainText('部分执行')
  await expect(top(page)).toContainText('203.4')
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(top(page).locator('.line-card').first()).toContainText(/订单数量\s*12.*已入库数\s*4/)
  await expect(top(page).locator('.line-card').last()).toContainText(/订单数量\s*3.*已入库数\s*0/)
  // The first line still has its 4 received pieces under the new quantity of 12, and the new item
  // starts with 0. The array has to match in length too, so the deleted line may not linger.
  expect(order).toMatchObject({
    orderindex: 'CG-改', projectid, status: 3, lines: [{ sl: 12, zxsl: 4, zj: 120, taxzj: 135.6 }, { hpid: other.id, sl: 3, zxsl: 0, taxzj: 67.8 }],
  })

  await button(page, '撤销').click()
  await answer(page, '是否撤销单据')
  await button(page, '修改').click()
  await top(page).getByText('其他信息').click()
  await top(page).getByRole('textbox', { name: '订单号' }).fill('CG-又改')
  // The change is to be stored although its answer gets lost, so the form cannot know that the
  // order already has a new number.
  await loseAnswer(page, 'orderedit')
  await save(page)
  await answer(page, '请求失败')
  await settled(page)
  // Fails just once: the first attempt to show the order again reports the error, and the retry
  // button gets a real answer.
  await page.route(/apporderdocinfoquery/, (route) => route.fulfill({ json: { status: false, errorMsg: '系统繁忙' } }), { times: 1 })
  await page.goBack()
  await answer(page, '系统繁忙')
  await top(page).getByRole('tab', { name: '单据信息' }).click()
  await button(page, '系统繁忙 重试').click()
  await expect(top(page)).toContainText('CG-又改')
  await expect(button(page, '审核')).toBeVisible()
})

test('an item of which some has come cannot be deleted, and stays the line that it was when it is chosen again', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  const [goods, other] = plainGoods(world) as [Goods, Goods]
  // Three lines, the first two with the same item. What has come is noted for the first alone, so
  // the lines must be told apart by more than their item.
  const orderdetails = [goods, goods, other].map(({ id: hpid }) => ({ hpid, msl: 2, dj: 10, zj: 20, taxdj: 10, taxzj: 20 }))
  const { resData: id } = callOperation(service, world, 'orderadd', { dirc: 0, sqdt: '2024-03-05', orderdetails })
  const order = world.orders.find((entry) => entry.id === id) as Order
  const first = order.lines[0]!
  first.zxsl = 1

  await signIn()
  await open(`/pageB/orderModify/orderModify?pageType=cg&orderid=${id}`)
  await settled(page)
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  const remove = async (place: number) => {
    await card(page, place).getByRole('button', { name: '删除' }).click()
    await answer(page, '确认删除该货品吗？')
  }
  await remove(1)
  await answer(page, `${goods.hpmc}：已执行数 1，不能删除`)
  // The refused line stays at place 1, so place 2 is deleted twice: from three cards to two and
  // then to one, where the loop ends.
  for (const left of [3, 2, 1]) {
    await expect(top(page).locator('.goods-card')).toHaveCount(left)
    if (left > 1) await remove(2)
  }

  await button(page, '选择货品').click()
  const found = await findGoods(page, goods.hpmc)
  // The quantity goes from 2 down to 0 and up to 1 again, so the item is dropped and chosen anew.
  for (const name of ['-', '-', '+']) await found.getByRole('button', { name, exact: true }).click()
  await button(page, '添加完成').click()
  await settled(page)
  await save(page)
  await answer(page, '修改成功')
  // The same `id` and the executed piece are still there: choosing the item again has taken up the
  // old line and not made a new one.
  expect(order.lines).toMatchObject([{ id: first.id, sl: 1, zxsl: 1 }])
})

test('goods on two lines of an order keep them when more is chosen, also where new orders have one', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0' })
  const [goods] = plainGoods(world) as [Goods]
  const orderdetails = [10, 5].map((msl) => ({ hpid: goods.id, msl, dj: 10, zj: 10 * msl, taxdj: 10, taxzj: 10 * msl }))
  const { resData: id } = callOperation(service, world, 'orderadd', { dirc: 0, sqdt: '2024-03-05', orderdetails })
  const order = world.orders.find((entry) => entry.id === id) as Order
  const [first, second] = order.lines

  await signIn()
  await open(`/pageB/orderModify/orderModify?pageType=cg&orderid=${id}`)
  await button(page, '选择货品').click()
  const found = await findGoods(page, goods.hpmc)
  // The item's card adds up both lines, 10 + 5. Treating that sum as one line would merge them,
  // which the test rules out.
  await expect(found).toContainText('×15')
  await found.click()
  // Asks for a further line of the same item and leaves the quantities of the existing ones alone.
  await button(page, '再次选择').click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('2')
  await button(page, '确定').click()
  await page.goBack()
  await button(page, '添加完成').click()
  await save(page)
  await answer(page, '修改成功')
  expect(order.lines).toMatchObject([{ id: first!.id, sl: 10 }, { id: second!.id, sl: 5 }, { sl: 2 }])
})

test('an order that has lost all its goods is not saved before others are chosen', async ({ page, service, signIn, open }) => {
  const { world } = service
  const order = world.orders.find(({ dirc, status, lines }) => dirc === 0 && status === 0 && lines.length > 0) as Order
  const count = order.lines.length
  await signIn()
  await open(`/pageB/orderModify/orderModify?pageType=cg&orderid=${order.id}`)
  await button(page, '已选货品').click()
  // Its page slides in.
  await expect(card(page, 1)).toBeInViewport({ ratio: 1 })
  // The cards below move up, so it is the first one that goes each time. Waiting for the count
  // keeps the next tap from hitting a card that is just being removed.
  for (let left = count; left > 0; left -= 1) {
    await expect(top(page).locator('.goods-card')).toHaveCount(left)
    await card(page, 1).getByRole('button', { name: '删除' }).click()
    await answer(page, '确认删除该货品吗？')
  }
  await save(page)
  await answer(page, '请选择货品')
  await expect(top(page).getByRole('heading', { name: '选择货品' })).toBeVisible()
  // The deletions existed only in the form, and the refused save has not touched the order.
  expect(order.lines).toHaveLength(count)
})

test('a sale is changed above the limit of an item, and its pictures with it, when the user wants it so', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  const [goods] = plainGoods(world) as [Goods]
  const line = { hpid: goods.id, msl: 1, dj: 10, zj: 10, taxdj: 10, taxzj: 10 }
  const { resData: id } = callOperation(service, world, 'orderadd', { dirc: 1, sqdt: '2024-03-05', orderdetails: [line] })
  const order = world.orders.find((entry) => entry.id === id) as Order
  // Set after the order was made, so the sale of 1 piece is just within the limit and 2 will be
  // above it.
  goods.cklimitmsl = 1
  const data = Buffer.from('R0lGODlhAQABAIAAAP+YAP///yH5BAAAAAAALAAAAAABAAEAAAICRAEAOw==', 'base64')
  for (const [place, fileName] of ['a.png', 'b.png', 'contract.pdf'].entries()) {
    world.pictures.push({ id: 9000 + place, type: 5, hpid: id, fileName, path: `uploads/${place}`, mime: 'image/gif', data, ord: place + 1 })
  }
  await signIn()
  await open(`/pageB/orderModify/orderModify?pageType=xs&orderid=${id}`)
  // Three files belong to the order, but the PDF is not shown as a picture.
  await expect(tiles(page)).toHaveCount(2)
  // The same name twice: once the first picture is gone, the second moves up and becomes number 1.
  for (const name of ['删除 1', '删除 1']) await button(page, name).click()
  await choosePhotos(page, [{ name: 'c.jpg' }])
  await button(page, '已选货品').click()
  await card(page, 1).getByRole('button', { name: '×1' }).click()
  await card(page, 1).getByRole('button', { name: '+' }).click()

  await save(page)
  await answer(page, '超出出库限额，是否继续下单？', '取消')
  expect(order.lines[0]!.sl).toBe(1)
  // Declining leaves the order at 1 piece, and the form keeps the 2 that was entered, so the user
  // can save again without typing.
  await expect(card(page, 1).getByRole('textbox', { name: '数量' })).toHaveValue('2')
  await save(page)
  await answer(page, '超出出库限额，是否继续下单？')
  await answer(page, '修改成功')
  expect(order.lines).toMatchObject([{ sl: 2, zj: 20, taxzj: 20 }])
  // The first save is sent and then declined; the second is sent, and sent once more after the
  // confirmation. That makes three.
  expect(service.log.filter(({ operation }) => operation === 'orderedit')).toHaveLength(3)
  const names = () => world.pictures.filter(({ type, hpid }) => type === 5 && hpid === id).map(({ fileName }) => fileName).sort()
  // Both old pictures are replaced by the new one, and the PDF, which the form did not show, is
  // kept. Polling allows for pictures that arrive after the success message.
  await expect.poll(names).toEqual(['c.jpg', 'contract.pdf'])
})

test('what a colleague has saved meanwhile stays, and where both have changed the same, the user decides', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  configure(world, { 税率: '0' })
  const [one, two] = plainGoods(world) as [Goods, Goods]
  const { resData: id } = callOperation(service, world, 'orderadd', {
    dirc: 0, sqdt: '2024-03-05', ckid: world.warehouses[0]!.id, projectid: world.projects[0]!.id, dwname: '老供应商',
    orderdetails: [one, two].map(({ id: hpid }) => ({ hpid, msl: 10, dj: 10, zj: 100 })),
  })
  const order = world.orders.find((entry) => entry.id === id)!
  await signIn()
  await open(`/pageA/orderDetails/orderDetails?type=cg&orderIndex=${order.orderindex}`)
  await button(page, '修改').click()
  await top(page).getByRole('textbox', { name: '供应商' }).fill('新供应商')
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await card(page, 1).getByRole('button', { name: '×10' }).click()
  await card(page, 1).getByRole('textbox', { name: '数量' }).fill('12')

  // These edits stand for the colleague and come after the form has loaded. They touch the other
  // line, the telephone number and, as the only clash with the user's own input, the supplier.
  Object.assign(order.lines[1]!, { sl: 20, zj: 200, taxzj: 200 })
  Object.assign(order, { tel: '13800000000', dwName: '别的供应商' })
  await save(page)
  await answer(page, /其他人刚刚也修改了\s*供应商：别的供应商/, '采用对方的')
  await answer(page, '修改成功')
  // Each change survives where just one side made it: 12 pieces from the user, the telephone
  // number and 20 pieces from the colleague. The supplier is the colleague's because that was the
  // answer chosen.
  expect(order).toMatchObject({ dwName: '别的供应商', tel: '13800000000', lines: [{ sl: 12 }, { sl: 20, zj: 200 }] })
})
