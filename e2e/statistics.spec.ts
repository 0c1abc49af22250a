/*
 * Compares the statistics screens with figures worked out from the service's ledger. Documents are
 * booked straight into the world, before a screen opens or behind its back, and the expected sums
 * are computed afresh from the same ledger, so they follow each booking. Several tests also delay,
 * abort or count requests, to show which answer a screen ends up with and when it asks again. The
 * others take away a user's right to see amounts or prices and look for what remains visible.
 */
import type { Page } from '@playwright/test'
import { asAmount } from '@/service/amounts'
import { bookStockDocument } from '@/service/booking'
import { exact } from '@/service/ledger'
import { today } from '@/service/lookups'
import type { StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { button, goBackLater, settled, top } from './steps'

const section = (page: Page, name: string) => top(page).getByRole('region', { name, exact: true })
/**
 * Looks inside the open dialog only, as a button behind it may bear the same name.
 */
const choose = (page: Page, name: string) => page.locator('[aria-modal=true]').getByRole('button', { name, exact: true }).click()

/** Brings goods in, or takes them out, today. */
function book(world: World, direction: 1 | 2, msl: number, changes: Partial<StockDocument> = {}): StockDocument {
  // Copies the latest document of this direction that has status 4, so one must exist. The copy
  // has a single line at price 2, so a quantity of 77 comes to 154. The changes are spread last
  // and win over all of this.
  const sample = world.stockDocuments.findLast((document) => document.direction === direction && document.status === 4)!
  const document = {
    ...sample, id: world.nextId(), mvdh: `${sample.mvdh}0`, mvdt: today(world), lrsj: `${today(world)} 00:00:01`,
    lines: [{ ...sample.lines[0]!, msl, dj: 2, zj: 2 * msl }], ...changes,
  }
  world.stockDocuments.push(document)
  // Adding the document to the list is not enough: the figures come from the ledger, which gets
  // its movements by this booking.
  bookStockDocument(world, document)
  return document
}

function broughtInToday({ ledger }: World, day: string, ckid?: number): string {
  // Without a warehouse all movements of the day count.
  const movements = ledger.movements({ kind: 'rk', from: day, to: day }).filter((entry) => !ckid || entry.ckid === ckid)
  return String(movements.reduce((sum, { msl }) => sum + msl, 0))
}

test('an analysis says what the ledger says, also after another document and for one warehouse', async ({ page, service, signIn, open }) => {
  const { world } = service
  const day = today(world)
  // Gives today a movement of a type that the distribution must then name.
  book(world, 1, 1, { actType: '样品入库' })
  await signIn()
  await open('/pageC/entry/entry')
  const row = top(page).locator('.figure-row', { hasText: day })
  await expect(row).toContainText(broughtInToday(world, day))
  await expect(section(page, '单据类型分布')).toContainText('样品入库')

  await section(page, '入库排行').getByRole('button', { name: '查看详情' }).click()
  await expect(button(page, '按 数量')).toBeVisible()
  await settled(page)
  // Booked while the details are open, so the screen beneath holds old figures and has to fetch
  // new ones on return. The quantity is large enough to put these goods first in the ranking.
  const { ckid, lines: [line] } = book(world, 1, 12_345)
  // Goes to a different warehouse, so that the total and the figure of the one warehouse differ.
  // Otherwise the check that the total is gone could not hold.
  book(world, 1, 100, { ckid: world.warehouses.find(({ id }) => id !== ckid)!.id })
  await page.goBack()
  await expect(row).toContainText(broughtInToday(world, day))
  const goods = world.goods.find(({ id }) => id === line!.hpid)!
  await expect(section(page, '入库排行').getByRole('article').first()).toContainText(goods.hpmc)

  const { ckName } = world.warehouses.find(({ id }) => id === ckid)!
  await button(page, '所有仓库').click()
  await top(page).getByText(ckName).click()
  await expect(button(page, ckName)).toBeVisible()
  await expect(row).toContainText(broughtInToday(world, day, ckid))
  await expect(row).not.toContainText(broughtInToday(world, day))
  await button(page, '查看更多').click()
  // The chosen warehouse goes along to the fuller screen, label and figures alike.
  await expect(button(page, ckName)).toBeVisible()
  await expect(row).toContainText(broughtInToday(world, day, ckid))
  await goBackLater(page)

  await button(page, ckName).click()
  await button(page, '重置').click()
  await expect(button(page, '所有仓库')).toBeVisible()
  await expect(row).toContainText(broughtInToday(world, day))
})

/** What today's sales brought in, less what their goods had cost; and what all is worth that has left today. */
function earnedToday(world: World, day: string): number[] {
  const rows = world.ledger.movements({ kind: 'ck', from: day, to: day }).map((entry) => {
    const cost = asAmount(world, world.ledger.costOf(entry))
    // Goods that left other than by sale count at cost, so they add nothing to the earnings. A
    // sale of 10 that cost 6 and a loss that cost 4 give an amount of 14 and a cost of 10, hence
    // [4, 14].
    return { cost, amount: entry.dactype === '销售出库' ? world.ledger.amountOf(entry) : cost }
  })
  const amount = rows.reduce((sum, row) => sum + row.amount, 0)
  return [amount - rows.reduce((sum, { cost }) => sum + cost, 0), amount]
}

test('quick choices end with the figures of the last one, and a failed one can be tried again', async ({ page, service, signIn, open }) => {
  const { world } = service
  await signIn()
  book(world, 2, 1)
  await open('/pageC/goOut/goOut')
  const earnings = top(page).locator('.today-panel .figure')
  for (const [place, figure] of earnedToday(world, today(world)).entries()) {
    await expect(earnings.nth(place)).toHaveText(String(exact(figure)))
  }
  const ranking = section(page, '出库排行')
  const names = ranking.getByRole('heading', { level: 3 })
  await expect(names.first()).toBeVisible()

  // The answer to the first choice comes last.
  await page.route('**/apprkckhprank', async (route) => {
    // Holds back one kind of ranking by 1.5 seconds, so its answer arrives after that of the later
    // choice.
    if (route.request().postDataJSON().statisticstype === 2) await new Promise((done) => setTimeout(done, 1_500))
    await route.continue()
  })
  await ranking.getByRole('tab', { name: '往来单位' }).click()
  await ranking.getByRole('tab', { name: '类型' }).click()
  await expect(names).toHaveText([/出库/])
  // Waits beyond the delay. The late answer has come by then and must not have replaced the names.
  await page.waitForTimeout(2_000)
  await expect(names).toHaveText([/出库/])

  await page.unroute('**/apprkckhprank')
  await page.route('**/apprkckhprank', (route) => route.abort())
  await ranking.getByRole('button', { name: '今日' }).click()
  await choose(page, '今年')
  await expect(ranking.getByRole('button', { name: '重试' })).toBeVisible()
  // A failed request leaves the previous ranking in place beside the offer to try again.
  await expect(names).toHaveText([/出库/])
  await page.unroute('**/apprkckhprank')
  await ranking.getByRole('button', { name: '重试' }).click()
  await expect(ranking.getByRole('button', { name: '重试' })).toHaveCount(0)
  await expect(names.first()).toBeVisible()
})

test('back from the types without a choice, the analysis asks for no goods again', async ({ page, service, signIn, open }) => {
  await signIn()
  await open('/pageC/OutDate/OutDate')
  const heading = top(page).getByRole('heading', { name: '有效期明细' })
  await expect(heading).toBeVisible()
  await settled(page)
  const questions = () => service.log.filter(({ operation }) => operation === 'queryvalidityhp').length
  const before = questions()
  await button(page, '类型').click()
  // Makes sure that the types really cover the analysis. Otherwise going back would prove nothing.
  await expect(heading).toBeHidden()
  await settled(page)
  await page.goBack()
  await expect(heading).toBeVisible()
  await settled(page)
  // The count was taken once the first load had settled, so a repeated question on return would
  // raise it.
  expect(questions()).toBe(before)
})

test('who sees no amounts finds none on any screen', async ({ page, service, signIn, open }) => {
  test.slow()
  const keeper = service.world.users.find(({ userid }) => userid === 'keeper')!
  // Rights are a text with one character per position. This sets position 170 and keeps everything
  // before and after it where it was.
  keeper.rights = `${keeper.rights.slice(0, 170)}1${keeper.rights.slice(171)}`
  await signIn('keeper')
  for (const route of [
    '/pageC/entry/entry', '/pageC/goOut/goOut', '/pageC/sale/sale', '/pageC/store/store', '/pageC/store/goodRank/goodRank',
    '/pageC/everyDayDetail/everyDayDetail', '/pageC/goodsType/goodsType', '/pageC/orderType/orderType',
    '/pageC/ranking/ranking?type=2', '/pageC/CkGoodVolume/CkGoodVolume', '/pageC/customVolume/customVolume?pageType=ck',
    '/pageC/chartSummary/chartSummary?pageType=ck',
  ]) {
    // Emptied for each route, so that the poll below proves a question from this screen and not
    // from the one before.
    service.log.length = 0
    await open(route)
    await expect.poll(() => service.log.length, route).toBeGreaterThan(0)
    // Comes before the negative check, which an empty screen would pass as well.
    await expect(top(page), route).toContainText('数量')
    await expect(top(page), route).not.toContainText(/金额|元\)/)
  }
})

test('the report of lines finds what its filter asks for and hides the prices that the user may not see', async ({ page, service, signIn, open }) => {
  const { world } = service
  const { mvdh, jbr, lines } = book(world, 1, 77)
  const goods = world.goods.find(({ id }) => id === lines[0]!.hpid)!
  // Thirteen digits, long enough to test the width of the column further down.
  goods.hpbm = '6901234567892'
  // Clears position 124 for the user who signs in. The incoming lines still show their amount of
  // 154, while the outgoing ones at the end of the test are masked.
  world.users[0]!.rights = world.users[0]!.rights.slice(0, 124) + '0' + world.users[0]!.rights.slice(125)
  await signIn()
  // The answer to the filter with which the report opens comes last.
  let answerFirst = () => {}
  const held = new Promise<void>((resolve) => { answerFirst = resolve })
  // Holds the opening question only. With times set to 1, the question sent by the filter passes
  // straight through and is answered first.
  await page.route('**/appmovedinfoquery', (route) => held.then(() => route.continue()), { times: 1 })
  await open('/pageA/crkOrderInfo/crkOrderInfo')
  await button(page, '筛选').click()
  await button(page, '入库明细').click()
  await top(page).getByLabel('单据编号').fill(mvdh)
  await button(page, '确定').click()
  await expect(top(page)).toContainText('单据入库明细')
  await expect(top(page).locator('.sums')).toContainText('数量77金额154')
  expect(service.log.findLast(({ operation }) => operation === 'appmovedinfoquery')!.body).toMatchObject({
    docTypes: [1], mvdh, startTime: today(world), endTime: today(world), pageindex: 1, pagesize: 20, ckid: '',
  })
  // The waiting starts before the release, or the answer could slip by unnoticed. Once its body
  // has arrived, the sums must still be those of the filter.
  const late = page.waitForResponse('**/appmovedinfoquery')
  answerFirst()
  await (await late).finished()
  await expect(top(page).locator('.sums')).toContainText('数量77金额154')
  const line = top(page).locator('.line', { hasText: mvdh }).first()
  const code = line.locator('> span', { hasText: goods.hpbm })
  // Content wider than its box makes scrollWidth exceed clientWidth, so 0 means that nothing
  // spills over.
  expect(await code.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth), 'a long code stays in its column').toBe(0)
  await top(page).locator('.table').evaluate((table) => { table.scrollLeft = table.scrollWidth })
  await expect(line.getByText(jbr)).toBeInViewport()
  // The last columns are in view after scrolling to the far right, and the document number is too,
  // so its column must stay put.
  await expect(line.getByText(mvdh)).toBeInViewport()
  await button(page, '筛选').click()
  await top(page).getByRole('textbox', { name: '单据编号' }).fill('0000')
  await button(page, '确定').click()
  // Checked for being in view, not merely present, since the table was scrolled sideways before.
  await expect(top(page).getByText('暂无数据')).toBeInViewport()

  await button(page, '筛选').click()
  // Clears the number that matched nothing; otherwise the outgoing lines would be empty too.
  await button(page, '重置').click()
  await button(page, '出库明细').click()
  await button(page, '确定').click()
  await expect(top(page).getByText('****').first()).toBeAttached()
  // A total would give away what the masked prices hide, so the sums leave the amount out
  // altogether.
  await expect(top(page).locator('.sums')).not.toContainText('金额')
})
