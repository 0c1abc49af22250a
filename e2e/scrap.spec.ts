/*
 * Plays the scrap and loss screens through the browser and checks each result twice, in what the
 * page shows and in the world object behind the service. A request is filled in on the form,
 * judged through audit, and in the case of scrap also executed. The tests reach into the same
 * world the service works on, both to read records and stock and to alter data while a form is
 * open. Steps build on each other within a test, so the figures expected late in a test depend on
 * the quantities entered early.
 */
import type { Locator, Page } from '@playwright/test'
import type { World } from '@/service/world'
import { assetsOf, scrapStock, scrapWarehouses, writeOffs } from '@/service/writeOffs'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, configure, field, findGoods, goodsCard, loseAnswer, plainGoods, save, top } from './steps'

const LIST = '/pageB/scrapList/scrapList'
const FORM = '/pageB/scrapList/scrap/scrap'

const card = (page: Page, text: string): Locator => top(page).locator('.document-card', { hasText: text })
/**
 * Returns the ids in the order assetsOf gives them, leaving out assets whose lymsl has dropped to
 * 0. That order lets a test name the first and second asset and later expect the rest unchanged.
 */
const held = (world: World, name: string) =>
  assetsOf(world).filter(({ lyMan, lymsl }) => lyMan === name && lymsl > 0).map(({ movedId }) => movedId)

/**
 * Expects the document to be opened already. The count of one matters because a click on a locator
 * that matches several buttons fails in Playwright. It returns once the success message shows, so
 * callers can read the new state right after it.
 */
async function audit(page: Page, verdict: string, remark = ''): Promise<void> {
  // Those of the list go with it.
  await expect(button(page, '审核')).toHaveCount(1)
  await button(page, '审核').click()
  await page.getByRole('button', { name: verdict, exact: true }).click()
  await page.getByPlaceholder('请输入审核意见').fill(remark)
  await page.getByRole('button', { name: /^(确定|确认)$/ }).last().click()
  await expect(page.getByText('审核成功')).toBeVisible()
}

/**
 * The name is matched as a part of the button's text, so a choice whose name is contained in
 * another one's would be ambiguous.
 */
async function pick(page: Page, label: string, name: string): Promise<void> {
  await field(page, label).click()
  await page.locator('[aria-modal=true]').getByRole('button', { name }).click()
}

test('goods of a warehouse are refused, changed, approved, scrapped once, and come back', async ({
  page, service: { world }, signIn, open,
}) => {
  configure(world, { 禁止明细货品重复: '0' })
  const warehouse = world.warehouses[0]!
  const tape = world.goods.find(({ hpmc }) => hpmc === '卷尺')!
  // A function, so that each call reads both numbers afresh: first the ledger's stock of the goods
  // in this warehouse, then its scrap stock, which counts as 0 while there is no entry.
  const figures = () => [world.ledger.stockOf({ hpid: tape.id, ckid: warehouse.id }), scrapStock(world).get(tape.id)?.msl ?? 0]
  const [stock, scrapped] = figures() as [number, number]

  await signIn()
  await open(`${LIST}?pageSource=1`)
  await button(page, '添加报废申请').click()
  await button(page, '选择货品').click()
  await answer(page, '请选择来源仓库')
  await top(page).getByText(warehouse.ckName).click()
  const found = await findGoods(page, '卷尺')
  // Three clicks on the plus make the quantity 3, the number that the saved line and both stock
  // figures are measured against below.
  for (let step = 0; step < 3; step += 1) await found.getByRole('button', { name: '+' }).click()
  await found.click()
  await field(page, '备注').getByRole('textbox').fill('刻度磨损 100%')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  // Saved too early on purpose: the missing scrap warehouse has to be reported, and the goods
  // already chosen have to remain for the second save.
  await save(page)
  await expect(page.getByText('请选择报废仓库')).toBeVisible()
  await pick(page, '报废仓库', '报废品仓')
  await pick(page, '报废原因', '损坏')
  await choosePhotos(page, [{ name: 'a.jpg' }, { name: 'b.jpg' }])
  await save(page)
  await answer(page, '成功添加报废申请')

  // The newest record is last. The object is kept and read again after the edit, so these checks
  // rely on the service changing the record in place.
  const record = writeOffs(world).at(-1)!
  // A picture points to its document through hpid, which holds the record's id here and not that
  // of goods. The type keeps apart pictures of goods that happen to have the same number.
  const pictures = () => world.pictures.filter(({ type, hpid }) => type === 13 && hpid === record.id).map(({ id }) => id)
  // Polled because the photos may reach the world after the form has reported success.
  await expect.poll(pictures).toHaveLength(2)
  const [line] = record.lines
  const attached = pictures()
  expect([line!.msl, line!.note, record.reason]).toEqual([3, '刻度磨损 100%', '损坏'])

  await card(page, record.orderIndex).click()
  await audit(page, '未通过', '先修一修')
  await expect(card(page, record.orderIndex)).toContainText('先修一修')
  await card(page, record.orderIndex).click()
  await button(page, '修改').click()
  await top(page).getByText('其他信息').click()
  await field(page, '备注').getByRole('textbox').fill('修不了')
  await save(page)
  await answer(page, '成功修改报废申请')
  await expect(top(page).getByText('修不了')).toBeVisible()
  // Editing only the note must leave the line and the picture ids as they were. The status has to
  // read 1 again, which is what makes the second audit possible.
  expect([record.lines, pictures(), record.status, record.note]).toEqual([[line], attached, 1, '修不了'])

  await audit(page, '通过')
  // Approval moves nothing yet; the stock changes with the execution that follows.
  expect(figures()).toEqual([stock, scrapped])
  await card(page, record.orderIndex).getByRole('button', { name: '执行' }).click()
  // The double click tries to execute twice. Both figures may move by 3 once: with 20 in stock and
  // 5 scrapped, 17 and 8 are right, while 14 and 11 would mean two executions.
  await page.getByRole('button', { name: '确认', exact: true }).dblclick()
  await expect(page.getByText('执行成功')).toBeVisible()
  await expect(card(page, record.orderIndex)).toContainText('已完成')
  expect(figures()).toEqual([stock - 3, scrapped + 3])

  await button(page, '报废台账').click()
  await expect(goodsCard(page, '卷尺')).toContainText(String(scrapped + 3))
  await page.goBack()
  await card(page, record.orderIndex).click()
  // Executing has written a stock document, the newest in the world, and the request links to it
  // by its number.
  await top(page).getByText(world.stockDocuments.at(-1)!.mvdh).click()
  await expect(top(page).getByText('报废出库').first()).toBeVisible()
  await page.goBack()
  await button(page, '撤销').click()
  await answer(page, '是否撤销单据？')
  await expect(card(page, record.orderIndex)).toContainText('待审核')
  // Undoing the request gives the 3 pieces back on both sides and returns the document to the
  // state before its approval.
  expect(figures()).toEqual([stock, scrapped])
})

test('of two assets of the same kind the second one is scrapped, and the other reported as lost', async ({
  page, service: { world }, signIn, open,
}) => {
  configure(world, { 禁止明细货品重复: '0' })
  // Needs at least two assets with this holder. The second one is scrapped so that code which
  // simply takes the first of a kind would be caught.
  const [first, second, ...others] = held(world, '领用员')
  await signIn()
  await open(`${FORM}?pageSource=1`)
  await button(page, '个人物资').click()
  await pick(page, '使用人', '管理员')
  await button(page, '选择货品').click()
  // Something of the administrator's has to be in the cart, since the question about clearing it
  // is expected at the next change of user.
  await top(page).locator('.goods-card').first().getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await pick(page, '使用人', '领用员')
  await answer(page, '切换使用人将自动清空已选择货品，是否仍要切换?')
  await pick(page, '报废仓库', '报废品仓')
  await button(page, '选择货品').click()
  const drill = goodsCard(page, `ZC-${second}`)
  await drill.getByRole('button', { name: '+' }).click()
  await expect(drill.locator('output')).toHaveText('1')
  // Both assets are of the same kind, so the count has to belong to the single asset. A count kept
  // per goods would show up on the first card too.
  await expect(goodsCard(page, `ZC-${first}`).locator('output')).toHaveCount(0)
  await button(page, '添加完成').click()
  // Clearing the field must not empty the cart by itself. Choosing another user then asks, the
  // refusal keeps the goods, and going back to their holder raises no question.
  await button(page, '清空 使用人').click()
  await pick(page, '使用人', '管理员')
  await answer(page, '切换使用人将自动清空已选择货品，是否仍要切换?', '取消')
  await pick(page, '使用人', '领用员')
  await save(page)
  await answer(page, '成功添加报废申请')
  const { orderIndex, lines } = writeOffs(world).at(-1)!
  expect(lines).toHaveLength(1)
  await open(`${LIST}?pageSource=1`)
  await card(page, orderIndex).click()
  await audit(page, '通过')
  await card(page, orderIndex).getByRole('button', { name: '执行' }).click()
  // The first execution is refused with a made-up answer that never reaches the service, so the
  // document stays executable. The route ends after one request and leaves the next one alone.
  await page.route('**/executescrap*', (route) => route.fulfill({ json: { status: false, msg: '货品尚未入库' } }), { times: 1 })
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await answer(page, '货品尚未入库')
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0)
  // This time the execution takes effect although its answer is lost. The client has to find out
  // that the document has changed and show it as finished instead of offering it again.
  await loseAnswer(page, 'executescrap*')
  await card(page, orderIndex).getByRole('button', { name: '执行' }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await answer(page, '请求失败')
  await answer(page, '单据刚刚有变动')
  await expect(card(page, orderIndex)).toContainText('已完成')
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0)
  expect(held(world, '领用员')).toEqual([first, ...others])

  await signIn('requisition')
  await top(page).getByText('报损申请').click()
  await expect(field(page, '使用人')).toContainText('领用员')
  await button(page, '选择货品').click()
  await goodsCard(page, `ZC-${first}`).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await save(page)
  await answer(page, '成功添加报损申请')
  await signIn()
  await open(`${LIST}?pageSource=2`)
  await card(page, writeOffs(world).at(-1)!.orderIndex).click()
  await audit(page, '通过')
  // A loss takes the asset from its holder on approval, without the separate execution that scrap
  // needs.
  expect(held(world, '领用员')).toEqual(others)
  await open('/pageA/material/material')
  await expect(top(page).locator('.goods-card').first()).toContainText('管理员')
  await button(page, '筛选').click()
  await field(page, '使用人').getByRole('textbox').fill('王')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).locator('.goods-card').first()).toContainText('王仓管')
  await button(page, '所有固定资产').click()
  await page.getByText('我的物资').last().click()
  // Switching the view there and back has dropped the filter, so neither its button nor its result
  // may remain.
  await expect(top(page).locator('.goods-card').first()).toContainText('管理员')
  await expect(button(page, '王')).toHaveCount(0)
})

test('a reported loss shows by its goods what there is of them', async ({ page, service: { world }, signIn, open }) => {
  const [goods] = plainGoods(world)
  const asset = assetsOf(world).find(({ lymsl }) => lymsl > 0)!
  const [loss] = writeOffs(world).filter(({ kind }) => kind === 'loss')
  const lines = (hpid: number, movedId: number) => [{ id: world.nextId(), hpid, movedId, msl: 1, dj: 0, zj: 0, note: '' }]
  await signIn()
  // The same loss document is rewritten for each case: first goods from the warehouse with movedId
  // 0, then an asset in someone's hands. The first has to show the stock, the second what the
  // holder has.
  for (const [orgin, lyMan, hpid, movedId, stock] of [
    [3, '', goods!.id, 0, `库存 ${world.ledger.stockOf({ hpid: goods!.id })} `],
    [1, asset.lyMan, asset.hpid, asset.movedId, `持有 ${asset.lymsl} `],
  ] as const) {
    Object.assign(loss!, { status: 1, orgin, ckid: 0, lyMan, lines: lines(hpid, movedId) })
    await open(`/pageB/scrapList/scrapDetail/scrapDetail?pageSource=2&orderIndex=${loss!.orderIndex}`)
    // The cart is opened before the form has heard what there is.
    await page.route(/currentstockquery|getlyhpinfo/, () => undefined, { times: 1 })
    await button(page, '修改').click()
    await button(page, '已选货品').click()
    await expect(top(page).locator('.goods-card')).toContainText(stock)
  }
})

test('a scrap warehouse is changed by two people, and goes only when it is empty', async ({ page, service: { world }, signIn, open }) => {
  await signIn()
  await open('/pageD/scrapckset/scrapckset')
  await button(page, '删除').click()
  await answer(page, '确认删除该仓库吗？')
  await answer(page, '报废品仓还有报废货品，不能删除')

  const [store] = scrapWarehouses(world)
  await button(page, '修改').click()
  await field(page, '备注').getByRole('textbox').fill('周五处理')
  // Stands for the second person: the phone number changes while the form is open with the old
  // one. Saving the note must keep the new number, so untouched fields may not be written back.
  store!.tel = '13900000000'
  await button(page, '确认').click()
  await expect(top(page).getByText('13900000000')).toBeVisible()
  expect(store).toMatchObject({ tel: '13900000000', bz: '周五处理' })

  await button(page, '新增仓库').click()
  await button(page, '确认').click()
  await expect(page.getByText('请输入仓库名称').last()).toBeVisible()
  await field(page, '仓库名称').getByRole('textbox').fill('临时报废点')
  await button(page, '确认').click()
  await top(page).getByText('临时报废点').click()
  await button(page, '删除').last().click()
  await answer(page, '确认删除该仓库吗？')
  await expect(top(page).getByText('临时报废点')).toHaveCount(0)
  expect(scrapWarehouses(world)).toHaveLength(2)
})
