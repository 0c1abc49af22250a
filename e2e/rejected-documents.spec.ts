/*
 * Checks the list of rejected documents from the user's side and in the data of the service. The
 * test prepares documents of six kinds, adds copies that belong to a colleague, and then
 * resubmits, closes and copies its way through the kinds. The objects it holds on to are those of
 * the world, so their status can be read directly after a step in the browser.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { answer, button, top } from './steps'

const AUDITED = '审核仓储'
const cards = (page: Page) => top(page).locator('.document-card')
const kinds = (page: Page) => top(page).locator('.kinds').getByRole('button')
const chosen = (page: Page) => top(page).locator('.kinds [aria-pressed=true]')

test('rejected documents of every kind come back to their auditors, and the next kind follows', async ({
  page, service, signIn, open,
}) => {
  const world = service.cloud.world(AUDITED)!
  const [admin, colleague] = world.users
  // Other rejected stock documents would spoil the count of 1 expected for 出库单.
  world.stockDocuments = world.stockDocuments.filter(({ status }) => status !== -1)
  const document = world.stockDocuments.findLast(({ direction }) => direction === 2)!
  Object.assign(document, { status: -1, lrrid: admin!.id, shyj: '数量不符', shr: '王经理' })
  const transfer = world.transfers.find(({ actStatus }) => actStatus === -1)!
  const orders = world.orders.filter(({ status }) => status === 1)
  // Paid equals the sum of the lines, for example 30 + 20 = 50, which makes the card say 已付全款.
  orders[0]!.yfje = orders[0]!.lines.reduce((sum, { taxzj }) => sum + taxzj, 0)
  // What a colleague has to mend is no business of the user.
  const notOwn = { id: world.nextId(), lrrid: colleague!.id }
  world.stockDocuments.push({ ...document, ...notOwn })
  world.transfers.push({ ...transfer, ...notOwn })
  // The copies are objects of their own, and the counts below must stay the same in spite of them.
  world.orders.push(...orders.map((order) => ({ ...order, ...notOwn })))
  await signIn('admin', AUDITED)
  await open('/pageC/rejectedMessageList/rejectedMessageList')
  await expect(kinds(page)).toHaveText(['1 出库单', '1 调拨单', '1 采购单', '1 销售单', '1 领用申请', '2 采购需求'])

  // Resubmitting the only document of a kind empties it, so the next round expects the following
  // kind to be chosen without a tap.
  for (const [kind, question] of [
    ['1 出库单', '是否重新提交单据？'], ['1 调拨单', '是否重新提交单据？'], ['1 采购单', '是否重新提交订单？'],
  ] as const) {
    await expect(chosen(page)).toHaveText(kind)
    await expect(cards(page)).toHaveCount(1)
    if (kind === '1 采购单') await expect(cards(page)).toContainText(/金额不含税.*已付全款/)
    await cards(page).getByRole('button', { name: '重新提交' }).click()
    await answer(page, question)
  }
  await expect(chosen(page)).toHaveText('1 销售单')
  expect([document.status, transfer.actStatus, orders[0]!.status]).toEqual([0, 0, 0])

  await cards(page).getByRole('button', { name: '关闭' }).click()
  await answer(page, '是否关闭单据？')
  await expect(cards(page).getByRole('button')).toHaveText([/^XS-/, '开启', '复制单据'])
  expect(orders[1]!.isclose).toBe(true)

  await kinds(page).last().click()
  await cards(page).first().getByRole('button', { name: '关闭' }).click()
  await answer(page, '关闭')
  await expect(cards(page).first()).toContainText('已关闭')
  // A closed document stays in the list and in the count, so the number is still 2.
  await expect(chosen(page)).toHaveText('2 采购需求')
  await cards(page).first().getByText('单据日期').click()
  await page.goBack()
  // Coming back from a document, the list starts at the first kind that has something, not at the
  // one left.
  await expect(chosen(page)).toHaveText('1 销售单')
  await cards(page).getByRole('button', { name: '复制单据' }).click()
  await top(page).getByText('同时复制单据图片、附件').click()
  // The tick is set in a dialog that is cancelled, and the second dialog is confirmed without
  // touching it; pic in the address below shows what that leads to.
  await button(page, '取消').click()
  await cards(page).getByRole('button', { name: '复制单据' }).click()
  await top(page).getByRole('button', { name: '领用申请', exact: true }).click()
  await expect(top(page).getByText('同时复制金额')).toBeHidden()
  await button(page, '确定').click()
  await expect(page).toHaveURL(new RegExp(`claim/claim\\?type=lyCopy&orderId=${orders[1]!.id}&dirc=1&copyMoney=2&pic=2`))
})
