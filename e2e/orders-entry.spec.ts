/*
 * Enters purchase and sale orders through their forms and compares the saved orders with what was
 * typed, chosen or copied. The tests prepare goods, settings and field rules in the service's
 * world before signing in, then read the new order from the end of its list once the success
 * message has been answered. One of them carries its order on through modification and execution,
 * so that amounts are checked across all three forms.
 */
import type { Page } from '@playwright/test'
import type { Service } from '@/service/server'
import type { Goods } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, configure, findGoods, plainGoods, save, top } from './steps'

const PURCHASE = '/pageA/order/purchase/purchase'
const SALE = '/pageA/order/sale/sale'

const partnerField = (page: Page, name: string) => top(page).getByRole('textbox', { name })

/**
 * Lists the bodies of the logged orderadd requests in order, including those answered with a
 * question instead of an order. Attempts can thus be counted apart from orders.
 */
function saves({ log }: Service): Record<string, unknown>[] {
  return log.filter(({ operation }) => operation === 'orderadd').map(({ body }) => body as Record<string, unknown>)
}

/**
 * Starts and ends on the order form. The unit price needs an exact name, since a plain one would
 * also match longer labels that contain it.
 */
async function addGoods(page: Page, name: string, quantity: number, price: string): Promise<void> {
  await button(page, '选择货品').click()
  await (await findGoods(page, name)).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill(String(quantity))
  await top(page).getByRole('textbox', { name: '单价', exact: true }).fill(price)
  await button(page, '确定').click()
  await button(page, '添加完成').click()
}

test('a sale above the limit of an item is saved once, when the user wants it so, and for the customer that he names', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  const [goods] = plainGoods(world) as [Goods]
  // 3 pieces are ordered below, so a limit of 1 is sure to raise the question.
  goods.cklimitmsl = 1
  configure(world, { 税率: '1' })
  // Makes the contact required for sales, which is why the emptied field is refused further down.
  world.fieldDisplay.find(({ tablename, clumnname }) => tablename === 'appsale' && clumnname === 'lxr')!.isrequired = true
  const before = world.orders.length
  await signIn()
  await open(SALE)
  await addGoods(page, goods.hpmc, 3, '10')
  await button(page, /^点击选择 客户/).click()
  const customer = world.partners.find(({ dwName }) => dwName && world.orders.some((order) => order.dirc === 1 && order.dwName === dwName))!
  await top(page).getByText(customer.dwName).first().click()
  await expect(partnerField(page, '客户')).toHaveValue(customer.dwName)
  // Typing over the name of a chosen customer cuts the tie to him: the order is saved with dwid 0
  // and the typed name.
  await partnerField(page, '客户').fill('门口的新客户')

  await partnerField(page, '联系人').fill('')
  await save(page)
  await expect(page.getByText('联系人不能为空')).toBeVisible()
  await expect(partnerField(page, '联系人')).toHaveAttribute('aria-invalid', 'true')
  await partnerField(page, '联系人').fill('陈小姐')
  await expect(partnerField(page, '联系人')).toHaveAttribute('aria-invalid', 'false')
  await button(page, '保存').click()
  await answer(page, '超出出库限额，是否继续下单？', '取消')
  expect(world.orders).toHaveLength(before)
  await expect(partnerField(page, '客户')).toHaveValue('门口的新客户')

  await save(page)
  await answer(page, '超出出库限额，是否继续下单？')
  await answer(page, '成功添加订单')
  await expect(page).toHaveURL(/pages\/index/)
  expect(world.orders).toHaveLength(before + 1)
  expect(world.orders.at(-1)).toMatchObject({
    dirc: 1, dwid: 0, dwName: '门口的新客户', lines: [{ hpid: goods.id, sl: 3, dj: 10, zj: 30 }],
  })
  // Three requests for one order: the cancelled attempt, the new attempt and its repetition with
  // the confirmation. The attempt without a contact sent none, and the earlier consent isn't
  // carried over to a new save.
  expect(saves(service).map(({ isLimitDocComfirm }) => isLimitDocComfirm)).toEqual([undefined, undefined, true])
})

test('a total that somebody has typed stays, from the first entry to the stock-in', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0', 税率: '1' })
  const [screws, other] = plainGoods(world) as [Goods, Goods]
  // 4 for 1000 pieces is 0.004 each, which is kept as a unit price of 0. Working the total out
  // again from that price would give 0, so the typed 4 has to be carried along as it is.
  const typed = { dj: 0, zj: 4, taxrate: 0, taxdj: 0, taxzj: 4 }
  const line = () => top(page).locator('.goods-card', { hasText: screws.hpmc })
  // Opens the line and confirms it without a change, since that is where a form could recalculate
  // the total. It runs in the entry, the modification and the execution.
  const confirmUnchanged = async () => {
    await line().click()
    await expect(top(page).getByRole('textbox', { name: '总价', exact: true })).toHaveValue('4')
    await button(page, '确定').click()
  }

  await signIn()
  await open(PURCHASE)
  await button(page, '选择货品').click()
  await (await findGoods(page, screws.hpmc)).click()
  await top(page).getByRole('textbox', { name: '税率(%)' }).fill('0')
  await top(page).getByRole('textbox', { name: '总价', exact: true }).fill('4')
  // The quantity is typed after the total, which has to stay at 4 and not grow with it.
  await top(page).getByRole('textbox', { name: '数量' }).fill('1000')
  await button(page, '确定').click()
  await (await findGoods(page, other.hpmc)).getByRole('button', { name: '+' }).click()
  await button(page, '已选货品').click()
  await confirmUnchanged()
  // Changing another line must leave the typed total of the first one alone.
  await top(page).locator('.goods-card', { hasText: other.hpmc }).getByRole('button', { name: '+' }).click()
  await page.goBack()
  await button(page, '添加完成').click()
  await button(page, /^仓库/).click()
  await top(page).getByText(world.warehouses[0]!.ckName).first().click()
  await save(page)
  await answer(page, '成功添加订单')
  const order = world.orders.at(-1)!
  expect(order.lines[0]).toMatchObject({ sl: 1000, ...typed })

  await open(`/pageB/orderModify/orderModify?pageType=cg&orderid=${order.id}`)
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await confirmUnchanged()
  await save(page)
  await answer(page, '修改成功')
  expect(order.lines[0]).toMatchObject({ sl: 1000, ...typed })

  // The status is set directly in the world, before the list is opened, so that the order can be
  // executed from there.
  order.status = 2
  await open('/pageA/order/purchaseList/purchaseList')
  await top(page).locator('.document-card', { hasText: order.orderindex }).getByRole('button', { name: '执行' }).click()
  await button(page, /^类型/).click()
  await page.getByRole('dialog').getByText('采购入库', { exact: true }).click()
  await button(page, '选择货品').click()
  await confirmUnchanged()
  await button(page, '添加完成').click()
  await save(page)
  await expect(top(page).getByRole('heading', { name: '采购单列表' })).toBeVisible()
  // One line is expected although the order has two, because the other item was never confirmed
  // for this document.
  expect(world.stockDocuments.at(-1)!.lines).toMatchObject([{ msl: 1000, ...typed }])
})

test('a purchase copied from a sale has its goods, its tax and its attachments, and a number of its own', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  const source = world.orders.find(({ dirc, lines }) => dirc === 1 && lines.length > 1)!
  // A custom value on the first line shows whether the copy takes such fields over too.
  source.lines[0]!.custom = { res1: '托盘' }
  // For the sale the attachment has type 5 and the order's id in hpid. The copy is a purchase, and
  // its attachments are looked up under type 4 below.
  world.pictures.push({
    id: world.nextId(), type: 5, hpid: source.id, fileName: '图纸.pdf', path: 'uploads/drawing.pdf', mime: 'application/pdf',
    data: Buffer.from('%PDF'), ord: 1,
  })
  await signIn()
  await open(`${PURCHASE}?type=cgCopy&orderId=${source.id}&dirc=1&copyMoney=1&pic=1`)
  await expect(partnerField(page, '供应商')).toHaveValue(source.dwName)
  await choosePhotos(page, [{ name: '合同.jpg' }])
  await save(page)
  await answer(page, '成功添加订单')
  const copy = world.orders.at(-1)!
  // The warehouse and department come from the source, whereas status, yfje and reqdate start
  // afresh at 0, 0 and empty.
  expect(copy).toMatchObject({ dirc: 0, status: 0, ckid: source.ckid, depid: source.depid, yfje: 0, reqdate: '' })
  expect(copy.orderindex).toMatch(/^CG-/)
  // The lines have to match in number and order, amounts and tax included, because copyMoney is 1.
  expect(copy.lines).toMatchObject(source.lines.map(({ hpid, sl, zj, taxrate, taxzj, custom }) => (
    { hpid, sl, zj, taxrate, taxzj, custom }
  )))
  const attachments = () => world.pictures.filter(({ type, hpid }) => type === 4 && hpid === copy.id).map(({ fileName }) => fileName)
  // One file comes from the source and one was added by hand. Polling is needed since the success
  // message doesn't show that both have arrived.
  await expect.poll(attachments).toEqual(expect.arrayContaining(['合同.jpg', '图纸.pdf']))

  await open(`${PURCHASE}?type=cgCopy&orderId=${source.id}&dirc=1&copyMoney=2&pic=2`)
  await save(page)
  await answer(page, '成功添加订单')
  // With copyMoney at 2 the lines come without amounts or tax. The sum checks three fields at
  // once, which holds as long as none of them is negative.
  expect(world.orders.at(-1)!.lines.every(({ zj, taxzj, taxrate }) => zj + taxzj + taxrate === 0)).toBe(true)
})
