/*
 * Follows a purchase demand through the browser from entry and cart to audit, change, copy and
 * conversion, and checks it against what the service's world has stored. The tests also change
 * that world directly, to set company options before a page loads or to let something happen
 * behind an open page. linesOf turns stored lines into short strings, so that one comparison
 * covers name, quantity, price, project and remark. Some tests hold or swallow answers of the
 * service to reach moments that a fast reply would hide.
 */
import type { Locator, Page } from '@playwright/test'
import { type Demand, demands } from '@/service/demands'
import type { World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, dropPage, field, findGoods, goodsCard, plainGoods, save, top } from './steps'

const FORM = '/pageA/order/procurementDemand/procurementDemand'
const LIST = '/pageA/order/procurementDemandList/procurementDemandList'
const DETAIL = '/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail'
const CHANGE = '/pageA/order/modifiedDemandOrder/modifiedDemandOrder'

const quantity = (page: Page): Locator => top(page).getByRole('textbox', { name: '数量' })

/** What the company has stored, in short. */
function linesOf(world: World, { lines }: Demand): string[] {
  return lines.map(({ hpid, described, msl, dj, zj, projectid, bz }) => {
    // Goods typed by hand are named by their description and unit, others by looking up hpid. An
    // unset project and an empty remark vanish through the filter, which gives for instance 折叠梯
    // "3米"/把 15x120=1800 带轮子.
    const name = described ? `${described.hpmc}/${described.jldw}` : world.goods.find(({ id }) => id === hpid)!.hpmc
    return [name, `${msl}x${dj}=${zj}`, world.projects.find(({ id }) => id === projectid)?.name, bz].filter(Boolean).join(' ')
  })
}

async function chooseProject(page: Page, name: string): Promise<void> {
  await field(page, '归属项目').click()
  await top(page).getByText(name).first().click()
  await expect(field(page, '归属项目')).toContainText(name)
}

async function audit(page: Page, verdict: string, remark: string): Promise<void> {
  await button(page, '审核').click()
  // exact is needed because 通过 is also part of 未通过.
  await page.getByRole('button', { name: verdict, exact: true }).click()
  await page.getByPlaceholder('请输入审核意见').fill(remark)
  await page.getByRole('button', { name: /^(确定|确认)$/ }).last().click()
}

test('a demand keeps its lines from the entry through cart, refusal and change to its audit, and in a copy', async ({
  page, service: { world }, signIn, open,
}) => {
  // With 1 the same goods may stand on several lines, as this test expects, although the option's
  // name reads the other way; 0 is set by the tests where repeats are not wanted.
  configure(world, { 禁止明细货品重复: '1' })
  let showFields = () => {}
  // The executor runs at once, so from here on showFields is the promise's resolver and no longer
  // the empty function.
  const showsFields = new Promise<void>((resolve) => { showFields = resolve })
  const [office, works] = world.projects.filter(({ isStart }) => isStart).map(({ name }) => name) as [string, string]
  await signIn()
  // Left over from a purchase whose prices were typed with tax. A demand knows none.
  await page.evaluate(() => localStorage.setItem('isTaxInclusive', 'true'))
  await open(FORM)
  await top(page).getByText('其他信息').click()
  await field(page, '归属项目').click()
  // Projects are then chosen line by line, and the demand itself is stored with projectid -1.
  await page.getByText('多个项目').click()
  await field(page, '用途').getByRole('textbox').fill('年度盘点 & 维修 100%')

  await button(page, '选择货品').click()
  await (await findGoods(page, '卷尺')).click()
  await quantity(page).fill('2')
  await chooseProject(page, office)
  await field(page, '备注').getByRole('textbox').fill('5% 备用')
  await button(page, '确定').click()
  // Tapping goods that are already in the cart starts another line. The quantity is emptied and
  // typed key by key, so it passes through an empty field and a bare "5." that must not be
  // corrected on the way. The card then sums both lines: 2 + 5.5 = 7.5.
  await goodsCard(page, '卷尺').click()
  await quantity(page).fill('7')
  await quantity(page).fill('')
  await quantity(page).pressSequentially('5.5')
  await chooseProject(page, works)
  await button(page, '确定').click()
  await expect(goodsCard(page, '卷尺')).toContainText('×7.5')

  await button(page, '手动录入').click()
  await top(page).getByPlaceholder('请输入货品名称').fill('折叠梯 "3米"')
  // Confirming without a quantity must be refused with the entry still open, since the next steps
  // fill in the rest.
  await button(page, '确定').click()
  await expect(page.getByText('请输入货品数量')).toBeVisible()
  await quantity(page).fill('2')
  await top(page).getByPlaceholder('请输入计量单位').fill('把')
  await top(page).getByRole('textbox', { name: '单价' }).fill('120')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await expect(top(page).locator('.line-totals')).toContainText('3条')

  await button(page, '已选货品').click()
  await goodsCard(page, '折叠梯').click()
  await quantity(page).fill('')
  await quantity(page).pressSequentially('15')
  await field(page, '备注').getByRole('textbox').fill('带轮子')
  await button(page, '确定').click()
  await page.goBack()
  await save(page)
  await answer(page, '成功添加采购需求单')

  const stored = demands(world).at(-1)!
  const price = world.goods.find(({ hpmc }) => hpmc.includes('卷尺'))!.rkckj!
  const name = world.goods.find(({ hpmc }) => hpmc.includes('卷尺'))!.hpmc
  // Rounded to cents, because 5.5 times a price with an odd number of cents ends in half a cent.
  const first = `${name} 2x${price}=${Math.round(2 * price * 100) / 100} ${office} 5% 备用`
  const second = `${name} 5.5x${price}=${Math.round(5.5 * price * 100) / 100} ${works}`
  const ladder = '折叠梯 "3米"/把 15x120=1800 带轮子'
  expect(linesOf(world, stored)).toEqual([first, second, ladder])
  expect(stored).toMatchObject({ status: 1, projectid: -1, custom: { res1: '年度盘点 & 维修 100%' } })

  await open(LIST)
  await top(page).getByText(stored.orderIndex).click()
  await audit(page, '未通过', '太多了')
  await expect(top(page).getByText('太多了')).toBeVisible()
  expect(stored.status).toBe(-1)

  await top(page).getByText(stored.orderIndex).click()
  // Taken before the change, because stored is read again after it. The remaining lines must keep
  // their ids, hence the comparison with slice(1) once the first line is deleted.
  const ids = stored.lines.map(({ id }) => id)
  await button(page, '修改').click()
  await button(page, '已选货品').click()
  await goodsCard(page, '卷尺').first().getByRole('button', { name: '删除' }).click()
  await answer(page, '确认删除该货品吗？')
  await expect(goodsCard(page, '卷尺')).toHaveCount(1)
  await goodsCard(page, '折叠梯').getByRole('button', { name: '×15' }).click()
  await goodsCard(page, '折叠梯').getByRole('button', { name: '+' }).click()
  await save(page)
  await answer(page, '成功修改需求单')
  await expect(top(page).getByText('待审核').first()).toBeVisible()
  const moreLadders = '折叠梯 "3米"/把 16x120=1920 带轮子'
  expect(linesOf(world, stored)).toEqual([second, moreLadders])
  expect(stored.lines.map(({ id }) => id)).toEqual(ids.slice(1))
  // Changing a refused demand puts it back from -1 to 1, to be audited anew, and keeps what was
  // entered for it as a whole.
  expect(stored).toMatchObject({ status: 1, projectid: -1, custom: { res1: '年度盘点 & 维修 100%' } })

  await audit(page, '通过', '')
  await expect(top(page).locator('.document-card', { hasText: stored.orderIndex })).toContainText('待转单')
  // Holds back the answer about the added fields until showFields is called. 用途 has to appear on
  // the copy while that answer is outstanding, so the route must stand before the copy is opened.
  await page.route('**/customconfshow', (route) => showsFields.then(() => route.continue()))
  await top(page).locator('.document-card', { hasText: stored.orderIndex }).getByRole('button', { name: '复制单据' }).click()
  // What the company has added is there from the start, though a changed demand does not show it.
  await expect(top(page)).toContainText('用途')
  showFields()
  await save(page)
  await answer(page, '成功添加采购需求单')
  const copy = demands(world).at(-1)!
  expect(linesOf(world, copy)).toEqual([second, moreLadders])
  expect(copy).toMatchObject({ status: 1, ckid: stored.ckid, custom: {} })
})

test('the cart keeps one of everything, and a hurried thumb saves one demand', async ({ page, service, signIn, open }) => {
  configure(service.world, { 禁止明细货品重复: '0', 采购需求允许填写金额: '0', 采购需求允许手动录入新货品: '0' })
  await signIn()
  await open(FORM)
  await button(page, '选择货品').click()
  await expect(button(page, '手动录入')).toHaveCount(0)
  await button(page, '已选货品').click()
  await answer(page, '还未选择货品')
  const card = await findGoods(page, '卷尺')
  await card.getByRole('button', { name: '+' }).click()
  await card.getByRole('button', { name: '+' }).click()
  await button(page, '已选货品').click()
  // Two taps on + made 2. Three taps on - are more than it takes to empty the line, which has to
  // stop at 1.
  for (let step = 0; step < 3; step += 1) await goodsCard(page, '卷尺').getByRole('button', { name: '-' }).click()
  await expect(goodsCard(page, '卷尺').locator('output')).toHaveText('1')
  await goodsCard(page, '卷尺').click()
  await quantity(page).fill('0')
  // The 0 is judged when the field loses focus: a message appears and the 1 returns.
  await quantity(page).blur()
  await expect(page.getByText('该货品不能减少了')).toBeVisible()
  await expect(quantity(page)).toHaveValue('1')
  await button(page, '取消').click()
  await page.goBack()
  await button(page, '添加完成').click()

  const before = demands(service.world).length
  // The second click must not start another save, so exactly one demand may be added to the count
  // taken before.
  await button(page, '保存').dblclick()
  await answer(page, '成功添加采购需求单')
  expect(demands(service.world)).toHaveLength(before + 1)
})

test('a demand tells what has become of its lines', async ({ page, service: { world }, signIn, open }) => {
  await signIn()
  await open(`${LIST}?status=4`)
  await top(page).locator('.document-card').click()
  await top(page).getByText('货品明细').click()
  const lines = top(page).locator('.line-card')
  await expect(lines).toHaveCount(4)
  await expect(lines.nth(2)).toContainText('替换')
  await lines.nth(2).click()
  // The order is looked up through the last demand in the world, which therefore has to be the one
  // opened above.
  const order = world.orders.find(({ id }) => id === demands(world).at(-1)!.conversions[0]!.docid)!
  await top(page).getByText(order.orderindex).click()
  await expect(top(page).getByText('订单详情')).toBeVisible()

  // What is left of the demand when its order is gone.
  world.orders = world.orders.filter((other) => other !== order)
  // The order was removed and the demand itself left alone, so its status must be worked out from
  // the documents that still exist when the page shows again: it returns to 待转单.
  await page.goBack()
  await expect(top(page).getByText('待转单').first()).toBeVisible()
})

test('a demand that was audited meanwhile is not changed', async ({ page, service: { world }, signIn, open }) => {
  const waiting = demands(world).find(({ status }) => status === 1)!
  await signIn()
  await open(`${CHANGE}?mid=${waiting.id}`)
  await expect(top(page).locator('.line-totals')).toContainText('2条')
  // The audit happens after the form has loaded both lines; set earlier, it would test the opening
  // of the page and not the saving. The button must be usable again after the refusal.
  waiting.status = 2
  await save(page)
  await answer(page, '不是待审核状态')
  await expect(button(page, '保存')).toBeEnabled()
})

test('the types of purchases are set up beside the choice', async ({ page, service: { world }, signIn, open }) => {
  world.options['采购类型'] = ['日常采购', '紧急采购', '项目采购']
  await signIn()
  await open(FORM)
  await top(page).getByText('其他信息').click()
  await field(page, '采购类型').getByRole('button', { name: '设置' }).click()
  await button(page, '修改 紧急采购').click()
  await page.getByRole('dialog').getByRole('textbox').fill('加急')
  await answer(page, '修改采购类型')
  await expect(top(page)).toContainText('加急')
  await button(page, '新增采购类型').click()
  await answer(page, '新增采购类型')
  await answer(page, '请输入类型名称')
  await page.getByRole('dialog').getByRole('textbox').fill('样品')
  await answer(page, '新增采购类型')
  await expect(top(page)).toContainText('样品')
  await button(page, '删除 日常采购').click()
  await answer(page, '确定删除该类型吗？')
  await expect(top(page)).not.toContainText('日常采购')
  // A renamed type keeps its place in the order, and a new one goes to the end.
  expect(world.options['采购类型']).toEqual(['加急', '项目采购', '样品'])
  await page.goBack()
  await field(page, '采购类型').click()
  await page.getByRole('dialog').getByText('样品').click()
  await expect(field(page, '采购类型')).toContainText('样品')
})

test('an impatient second tap on copying a document does not save the copy', async ({ page, service: { world }, signIn, open }) => {
  const closed = demands(world).find(({ status }) => status === 2)!
  const count = demands(world).length
  // Must come before the pages load, so that their timers and dates run on the controlled clock.
  await page.clock.install()
  await signIn()
  await open(`${DETAIL}?mid=${closed.id}&isclose=true`)
  // Measured while the button is still there. Both taps go to this same point, where the second
  // may hit the save button of the form that has opened.
  const { x, y, width } = (await button(page, '复制').boundingBox())!
  let answerForm!: () => void
  const arrived = new Promise<void>((resolve) => { answerForm = resolve })
  await page.route('**/editrequireorderinit', async (route) => {
    await arrived
    await route.continue()
  })
  await page.mouse.click(x + width / 2, y + 24)
  await expect(button(page, '选择货品')).toBeDisabled()
  await page.clock.runFor(1000)
  // Stops the page's time one second after its own present, since pauseAt cannot go back. No page
  // time then passes between the form becoming ready and the second tap, the hardest case for a
  // guard that depends on time. The 2000 ms run afterwards let a delayed save show itself.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
  answerForm()
  await expect(button(page, '保存')).toBeEnabled()
  await page.mouse.click(x + width / 2, y + 24)
  await page.clock.runFor(2000)
  await expect(button(page, '保存')).toBeEnabled()
  expect(demands(world)).toHaveLength(count)
})

test('goods show what all warehouses hold, where a stored demand names none', async ({ page, service: { world }, signIn, open }) => {
  const demand = demands(world).find(({ status }) => status === 1)!
  const [goods] = plainGoods(world)
  Object.assign(demand, { ckid: 0, lines: [{ ...demand.lines[0], hpid: goods!.id }] })
  // Asked without a warehouse, to match the demand's ckid of 0. The closing space keeps a stock of
  // 12 from matching 120.
  const stock = `库存 ${world.ledger.stockOf({ hpid: goods!.id })} `
  await signIn()
  // The phone drops the page before it has heard of the stock.
  await page.route('**/currentstockquery*', () => undefined, { times: 1 })
  await open(`${CHANGE}?mid=${demand.id}`)
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(goodsCard(page, goods!.hpmc)).toBeVisible()
  // The first stock query got no answer, as its handler does nothing, and times: 1 lets the next
  // one through. The restored page therefore has to ask again.
  await dropPage(page)
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(goodsCard(page, goods!.hpmc)).toContainText(stock)
  // Nor has the form, when the cart is opened.
  await page.route('**/currentstockquery*', () => undefined, { times: 1 })
  await open(`${FORM}?mid=${demand.id}`)
  await button(page, '已选货品').click()
  await expect(goodsCard(page, goods!.hpmc)).toContainText(stock)
})

test('lines of one item stay apart also where the company no longer allows them', async ({ page, service: { world }, signIn, open }) => {
  configure(world, { 禁止明细货品重复: '0' })
  const { id, lines } = demands(world).find(({ status }) => status === 1)!
  const [first, second] = lines as [typeof lines[0], typeof lines[0]]
  Object.assign(second!, { ...first, id: second!.id, bz: '第二行' })
  const goods = world.goods.find((other) => other.id === first!.hpid)!
  await signIn()
  await open(`${CHANGE}?mid=${id}`)
  await button(page, '选择货品').click()
  await (await findGoods(page, goods.hpmc)).click()
  await quantity(page).fill('7')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await save(page)
  await answer(page, '成功修改需求单')
  const stored = demands(world).find((demand) => demand.id === id)!
  // The 7 must go to a third line of its own and not be merged into either of the first two, which
  // keep their quantities.
  expect(stored.lines.map((line) => [line.msl, line.bz])).toEqual([[first!.msl, ''], [first!.msl, '第二行'], [7, '']])
})
