import type { Page } from '@playwright/test'
import { changeSetting } from '@/service/functionSwitches'
import type { StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, settled, signInElsewhere, top } from './steps'

/** Several people of one company at work with the same things, each on a phone of his own. */

const AUDITED = '审核仓储'

const card = (page: Page, { mvdh }: StockDocument) => top(page).locator('.document-card', { hasText: mvdh })

/** A stock-in with one line of 5 pieces, which waits for its audit. */
function waitingStockIn(world: World): StockDocument {
  const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 0)!
  document.lines = [{ ...document.lines[0]!, msl: 5 }]
  return document
}

async function giveVerdict(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^(确定|确认)$/ }).last().click()
}

for (const place of ['card', 'detail']) {
  test(`what a colleague has changed is shown before it is approved, on the ${place}`, async ({ page, service, signIn, open }) => {
    const world = service.cloud.world(AUDITED)!
    configure(world, { 入库单据确认: '0' })
    const document = waitingStockIn(world)
    const [line] = document.lines
    const stock = () => world.ledger.stockOf({ hpid: line!.hpid, ckid: document.ckid })
    const before = stock()
    await signIn('admin', AUDITED)
    await open('/pageC/docList/docList?cur=0&status=0')
    if (place === 'detail') await card(page, document).click()
    await settled(page)
    await (place === 'card' ? card(page, document).getByRole('button', { name: '审核' }) : button(page, '审核')).click()
    await page.getByPlaceholder('请输入审核意见').fill('数量已核对')
    line!.msl = 500
    await giveVerdict(page)
    await answer(page, '单据刚刚有变动，请核对后再审核')
    if (place === 'detail') await top(page).getByRole('tab', { name: /货品/ }).click()
    await expect(top(page)).toContainText('500')
    expect([document.status, stock()]).toEqual([0, before])

    await (place === 'card' ? card(page, document).getByRole('button', { name: '审核' }) : button(page, '审核')).click()
    await expect(page.getByPlaceholder('请输入审核意见')).toHaveValue('数量已核对')
    await giveVerdict(page)
    await expect(page.getByText('审核成功')).toBeVisible()
    expect([document.status, document.shyj, stock()]).toEqual([4, '数量已核对', before + 500])
  })
}

test('a screen that was refused something shows why', async ({ page, browser, baseURL, service, signIn }) => {
  const world = service.cloud.world(AUDITED)!
  const document = world.stockDocuments.findLast(({ direction, status, ckid }) =>
    direction === 2 && status === 3 && ckid === world.warehouses[0]!.id)!
  await signIn('admin', AUDITED)
  const other = await signInElsewhere(browser, baseURL!, AUDITED, 'keeper')
  await expect(other).toHaveURL(/pages\/index/)
  for (const phone of [page, other]) {
    await phone.evaluate((hash) => { window.location.hash = hash }, '/pageC/docList/docList?cur=1&status=3')
    await card(phone, document).getByRole('button', { name: '确认出库' }).click()
  }
  await answer(other, '是否已完成出库？')
  await expect(card(other, document)).toHaveCount(0)
  await answer(page, '是否已完成出库？')
  await answer(page, '不是待确认状态')
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0)
  await expect(card(page, document)).toHaveCount(0)
})

test('documents wait for an audit as soon as the company wants one', async ({ page, service: { world }, signIn, open }) => {
  await signIn()
  for (const itemID of ['单据审核', '入库单据审核']) changeSetting(world, '全局参数', itemID, '1')
  world.features.isstratkw = false
  const document = world.stockDocuments.findLast(({ direction }) => direction === 1)!
  document.status = 0
  await open('/pageC/docList/docList?cur=0')
  await page.goBack()
  await expect(top(page).getByText('库位一览')).toHaveCount(0)
  await open('/pageC/docList/docList?cur=0')
  await button(page, /^待审核/).click()
  await expect(card(page, document)).toBeVisible()
})
