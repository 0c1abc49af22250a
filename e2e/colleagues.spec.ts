/*
 * Checks what happens when the data behind an open screen changes before the user acts on it. The
 * colleague is usually played by the test itself, which alters the world of the service or calls
 * an operation at a chosen moment; some tests sign in on a second phone instead. The order is the
 * point in each of them: the screen loads, the change happens behind it, then the user confirms.
 * Afterwards the tests look at the page as well as at the world, because a refusal must be visible
 * and must have left the data alone. Where answers are held back, the change falls between a tap
 * and its data.
 */
import type { Page } from '@playwright/test'
import { callOperation } from '@/service/callOperation'
import { demands, statusOf } from '@/service/demands'
import { changeSetting, functionSwitches } from '@/service/functionSwitches'
import { today } from '@/service/lookups'
import { processings } from '@/service/reminders'
import { shipments } from '@/service/shipments'
import type { Goods, StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, field, findGoods, goodsCard, holdAnswers, newOrder, plainGoods, save, scan, settled, signInElsewhere, top } from './steps'

/** Several people of one company at work with the same things, each on a phone of his own. */

const AUDITED = '审核仓储'

/**
 * Finds a card by the number of its document, since the order of the list may change during a
 * test.
 */
const card = (page: Page, { mvdh }: StockDocument) => top(page).locator('.document-card', { hasText: mvdh })

/** A stock-in with one line of 5 pieces, which waits for its audit. */
function waitingStockIn(world: World): StockDocument {
  // Takes the last stock-in of status 0 and cuts it down to one line. The line is a new object
  // inside the world, so a test that changes it later changes what the service will answer.
  const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 0)!
  document.lines = [{ ...document.lines[0]!, msl: 5 }]
  return document
}

/** Opens a screen on any phone. */
async function openOn(phone: Page, route: string): Promise<void> {
  // Works on a phone other than that of the test, which the open fixture is not given.
  await phone.evaluate((hash) => { window.location.hash = hash }, route)
}

/** Goods have neither batches nor places in this company. */
function countOnly(world: World): void {
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  world.features.isstratkw = false
}

async function giveVerdict(page: Page): Promise<void> {
  // The pattern takes the whole label, so buttons such as 确认出库 do not match. The last match is the
  // one in the dialog, whichever of the two wordings it has.
  await page.getByRole('button', { name: /^(确定|确认)$/ }).last().click()
}

// The same check runs for both places where a document can be audited, from its card in the list
// and from its detail.
for (const place of ['card', 'detail']) {
  test(`what a colleague has changed is shown before it is approved, on the ${place}`, async ({ page, service, signIn, open }) => {
    // These tests work in a second company, whose world is separate from service.world.
    const world = service.cloud.world(AUDITED)!
    configure(world, { 入库单据确认: '0' })
    const document = waitingStockIn(world)
    const [line] = document.lines
    // Read anew at each call, because the check needs the stock before and after.
    const stock = () => world.ledger.stockOf({ hpid: line!.hpid, ckid: document.ckid })
    const before = stock()
    await signIn('admin', AUDITED)
    await open('/pageC/docList/docList?cur=0&status=0')
    if (place === 'detail') await card(page, document).click()
    await settled(page)
    const audit = () => (place === 'card' ? card(page, document).getByRole('button', { name: '审核' }) : button(page, '审核')).click()
    // A refusal that was given up is forgotten.
    await audit()
    // Refusal is chosen and then cancelled. The dialog opened next must start with approval again,
    // otherwise the verdict at the end would refuse the document.
    await button(page, '未通过').click()
    await button(page, '取消').click()
    await audit()
    await page.getByPlaceholder('请输入审核意见').fill('数量已核对')
    // The change comes while the dialog is open: the user has seen 5 pieces and is about to
    // approve 500.
    line!.msl = 500
    await giveVerdict(page)
    await answer(page, '单据刚刚有变动，请核对后再审核')
    if (place === 'detail') await top(page).getByRole('tab', { name: /货品/ }).click()
    await expect(top(page)).toContainText('500')
    // The refused verdict has neither moved the status nor booked any stock.
    expect([document.status, stock()]).toEqual([0, before])

    await audit()
    // The opinion that was typed before the refusal is still there and need not be written again.
    await expect(page.getByPlaceholder('请输入审核意见')).toHaveValue('数量已核对')
    await giveVerdict(page)
    await expect(page.getByText('审核成功')).toBeVisible()
    // On the second attempt the user has seen the new quantity, so the approval goes through and
    // books 500 pieces, not 5.
    expect([document.status, document.shyj, stock()]).toEqual([4, '数量已核对', before + 500])
  })
}

/** An audited stock-in with one line of 259 pieces, all of which are still there. */
function storedStockIn(world: World): StockDocument {
  // Takes the last stock-in of status 4 and replaces its lines by a single one with a number that
  // is easy to find on the screen.
  const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  document.lines = [{ ...document.lines[0]!, msl: 259 }]
  return document
}

for (const place of ['card', 'detail']) {
  test(`what arrives after a tap is not what somebody has read, on the ${place}`, async ({ page, service, signIn, open }) => {
    const world = service.cloud.world(AUDITED)!
    const document = storedStockIn(world)
    await signIn('admin', AUDITED)
    await open('/pageC/docList/docList?cur=0&status=4')
    if (place === 'detail') await card(page, document).click()
    await expect(top(page)).toContainText('259')
    await settled(page)
    // Leaves for another list, so that coming back makes the screen ask for its data again.
    await open('/pageC/docList/docList?cur=1')
    await settled(page)
    document.lines[0]!.msl = 1259
    // The answers are held before going back, so the screen still shows 259 when the button is
    // tapped. The 1259 arrive after the tap.
    const release = await holdAnswers(page, /\/api\//)
    await page.goBack()
    await (place === 'card' ? card(page, document) : top(page)).getByRole('button', { name: '撤销' }).click()
    release()
    // The new quantity is already on the screen when the question is answered. It still counts as
    // news, because the tap was made on the old one.
    await expect(top(page)).toContainText('1259')
    await answer(page, '是否撤销单据？')
    await answer(page, '单据刚刚有变动，请核对后再操作')
    expect(document.status).toBe(4)
  })
}

for (const place of ['card', 'detail']) {
  test(`what somebody has just changed himself is no news to him, on the ${place}`, async ({ page, service, signIn, open }) => {
    const world = service.cloud.world(AUDITED)!
    configure(world, { 入库单据确认: '0' })
    const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 0)!
    const action = (name: string) => (place === 'card' ? card(page, document) : top(page)).getByRole('button', { name })
    await signIn('admin', AUDITED)
    await open('/pageC/docList/docList?cur=0&status=0')
    if (place === 'detail') await card(page, document).click()
    // The user changes the document himself: a new supplier and one line fewer. The change
    // therefore comes from this very phone.
    await action('修改').click()
    await settled(page)
    await top(page).getByRole('textbox', { name: '供应商' }).fill('城东五金')
    await button(page, '已选货品').click()
    await button(page, '删除').first().click()
    await page.goBack()
    await save(page)
    // The save must be finished before answers are held, otherwise it would be caught as well.
    await expect(page.locator('[aria-modal=true]')).toContainText('修改成功')
    const release = await holdAnswers(page, '**/api/**')
    // A hold of its own for the lines, set after the general one, so that they can be let through
    // later than the other answers.
    const releaseLines = await holdAnswers(page, /rkckbind/)
    await answer(page, '修改成功')
    // Not awaited here, since the click may have to wait for something that is still being held.
    // It is awaited once both holds are released.
    const tap = action('审核').click()
    // Leaves time for the tap to meet a screen without fresh data; the second pause does the same
    // while the lines alone are missing.
    await page.waitForTimeout(500)
    release()
    await page.waitForTimeout(500)
    releaseLines()
    await tap
    // No message about a change may come in between: the difference is the user's own work, and
    // the audit goes through.
    await giveVerdict(page)
    await expect(page.getByText('审核成功')).toBeVisible()
    expect(document.status).toBe(4)
  })
}

test('what arrives for the first time after a tap has not been changed by a colleague', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  const document = storedStockIn(world)
  await signIn('admin', AUDITED)
  // The lines cannot be loaded at first, so the detail opens with its buttons but without goods.
  await page.route('**/rkckbind*', (route) => route.abort())
  await open(`/pageA/contactOrder/contactOrder?type=rk&mvdh=${document.mvdh}`)
  await expect(button(page, '撤销')).toBeVisible()
  const again = button(page, /重试/).first()
  await expect(again).toBeVisible()
  // Takes over from the abort above, so the second attempt does get its lines, but not before the
  // button has been tapped.
  const release = await holdAnswers(page, /rkckbind/)
  await again.click()
  await button(page, '撤销').click()
  release()
  // There was nothing on the screen that the lines could differ from, so the question leads
  // straight to the result.
  await answer(page, '是否撤销单据？')
  await expect(page.getByText('成功反审核单据')).toBeVisible()
  expect(document.status).not.toBe(4)
})

/** Puts pieces on a new storage location, Z-01, and gives what books more. */
function fillShelf(world: World, { id: hpid }: Goods, pieces: number): (msl: number) => void {
  // Uses the first warehouse, and the returned function books into the same place: a positive
  // number adds pieces, a negative one takes them away, as a colleague would.
  const ckid = world.warehouses[0]!.id
  const kwid = world.nextId()
  world.locations.push({ id: kwid, ckid, name: 'Z-01', bz: '', stopped: false })
  const book = (msl: number) => { world.ledger.book({ hpid, ckid, kwid, msl, date: '2024-03-01 08:00:00', kind: 'rk' }) }
  book(pieces)
  return book
}

test('a screen that was refused something shows why', async ({ page, browser, baseURL, service, signIn }) => {
  const world = service.cloud.world(AUDITED)!
  // Needs a stock-out of status 3 in the first warehouse, one that both the admin and the keeper
  // find in their lists.
  const document = world.stockDocuments.findLast(({ direction, status, ckid }) =>
    direction === 2 && status === 3 && ckid === world.warehouses[0]!.id)!
  await signIn('admin', AUDITED)
  const other = await signInElsewhere(browser, baseURL!, AUDITED, 'keeper')
  await expect(other).toHaveURL(/pages\/index/)
  // Both phones have the question open before either of them answers it.
  for (const phone of [page, other]) {
    await openOn(phone, '/pageC/docList/docList?cur=1&status=3')
    await card(phone, document).getByRole('button', { name: '确认出库' }).click()
  }
  // The keeper confirms first. His card leaves the list, which shows that the service has done it.
  await answer(other, '是否已完成出库？')
  await expect(card(other, document)).toHaveCount(0)
  await answer(page, '是否已完成出库？')
  // The admin is told the reason, and then his list is brought up to date: no dialog remains and
  // the card is gone.
  await answer(page, '不是待确认状态')
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0)
  await expect(card(page, document)).toHaveCount(0)
})

test('a transfer that has left while somebody was asked whether to delete it is on its way', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  const transfer = world.transfers.find(({ actStatus }) => actStatus === 0)!
  await signIn('admin', AUDITED)
  await open(`/pageC/docList/DBDetail/DBDetail?id=${transfer.id}`)
  await button(page, '删除').click()
  // Plays the colleague without a second phone: the operation runs directly on the service while
  // the question is still open.
  callOperation(service, world, 'verifyTransm', { mid: transfer.id, ischeck: true, isconfirm: true })
  await answer(page, '是否删除该单据？')
  await answer(page, '单据刚刚有变动，请核对后再操作')
  // The screen now offers the next step of the transfer, and the transfer itself has not been
  // deleted.
  await expect(button(page, '确认调出')).toBeVisible()
  expect(world.transfers).toContain(transfer)
})

test('nothing stays open over what a colleague has deleted or done already', async ({ page, service, signIn, open }) => {
  const { world } = service
  // This must be the list that the service itself uses, since the note is taken out of it below.
  const notes = shipments(world)
  const note = notes.find(({ shipmentStatus }) => shipmentStatus === 2)!
  const transfer = world.transfers.find(({ actStatus }) => actStatus === 4)!
  await signIn()
  await scan(page, '扫一扫', JSON.stringify({ code: '01', doc: note.shipmentNo }))
  await button(page, '确认收货').click()
  // The note disappears while the sheet for its receipt is open and not filled in yet.
  notes.splice(notes.indexOf(note), 1)
  const sheet = page.getByRole('dialog', { name: '确认收货' })
  await sheet.getByRole('textbox', { name: '签收人电话' }).fill('13700000009')
  await sheet.getByRole('button', { name: '确认收货' }).click()
  await answer(page, '发货单不存在')
  // The sheet closes and its button goes as well, because there is nothing left to confirm.
  await expect(sheet).toHaveCount(0)
  await expect(button(page, '确认收货')).toHaveCount(0)

  await open(`/pageC/docList/DBDetail/DBDetail?id=${transfer.id}`)
  await button(page, '确认调入').click()
  await expect(top(page).getByRole('heading', { name: '确认调入' })).toBeVisible()
  // Status 1 is set after the screen for the receipt has opened, so the confirmation comes too
  // late.
  transfer.actStatus = 1
  await button(page, '确认调入').click()
  // The question about missing locations comes first and is passed; the refusal comes from the
  // server after that.
  await answer(page, /等货品未选择库位/, '继续提交')
  await answer(page, `${transfer.mvdh}不是待入库状态`)
  await expect(top(page).locator('.step').last()).toHaveText('已完成')
  await expect(button(page, '确认调入')).toHaveCount(0)
})

test('documents wait for an audit as soon as the company wants one', async ({ page, service: { world }, signIn, open }) => {
  await signIn()
  for (const itemID of ['单据审核', '入库单据审核']) changeSetting(world, '全局参数', itemID, '1')
  Object.assign(world.features, { isstratkw: false, isStartPurRequrie: false })
  // Makes the first token request fail and lets later ones through, so the client has to try
  // again.
  await page.route('**/*gettoken_3_0', (route) => route.abort(), { times: 1 })
  const document = world.stockDocuments.findLast(({ direction }) => direction === 1)!
  // The document is set to status 0 by hand, as one that was entered after the company began to
  // want audits.
  document.status = 0
  // Opening the list and going back brings the client to notice the new settings; after that the
  // entry 库位一览 has gone from the home screen.
  await open('/pageC/docList/docList?cur=0')
  await page.goBack()
  await expect(top(page).getByText('库位一览')).toHaveCount(0)
  await settled(page)
  await open('/pageC/docList/docList?cur=0')
  await button(page, /^待审核/).click()
  await expect(card(page, document)).toBeVisible()
  // What only a sign-in tells is asked for until there is an answer.
  await page.goBack()
  await expect(top(page).getByText('采购需求列表')).toHaveCount(0)
})

test('what the company switches on reaches a phone that rests on the first screen, and the next document', async ({
  page, service: { world }, signIn, open,
}) => {
  countOnly(world)
  const [goods] = plainGoods(world)
  // The item itself works with batches, but the company setting is still 0. The batch row can
  // therefore appear only after the setting changes below.
  goods!.isStartBatch = true
  await signIn()
  await expect(top(page).getByText('库位一览')).toHaveCount(0)
  world.features.isstratkw = true
  // Stands for the phone being taken up again. The user has neither navigated nor tapped anything.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(top(page).getByText('库位一览')).toBeVisible()

  // This change is not followed by such an event: opening a new document must be enough to pick it
  // up.
  configure(world, { 批次: '1' })
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await settled(page)
  await button(page, '选择货品').click()
  await answer(page, '请选择仓库')
  await top(page).getByText(world.warehouses[0]!.ckName).click()
  await (await findGoods(page, goods!.hpbm)).click()
  await expect(button(page, /^批次/)).toBeVisible()
})

test('two people order the same demand: the second one hears what is left', async ({ page, browser, baseURL, service: { world }, signIn }) => {
  const [goods] = plainGoods(world)
  const demand = demands(world).find((other) => statusOf(world, other) === 2)!
  // Two lines of the same item with 10 and 1 pieces. Both people take the first one, so the 10 are
  // ordered twice while the 1 stays free.
  demand.lines = [10, 1].map((msl) => ({ id: world.nextId(), hpid: goods!.id, msl, dj: 1, zj: msl, projectid: 0, bz: '' }))
  const before = world.orders.length
  await signIn()
  const phones = [page, await signInElsewhere(browser, baseURL!, '示例仓储', 'admin')] as const
  const wanted = (phone: Page) => top(phone).locator('.conversion-row')
  // Both phones get as far as the finished draft before either of them saves.
  for (const phone of phones) {
    await expect(phone).toHaveURL(/pages\/index/)
    await openOn(phone, '/pageA/order/procurementDemandList/procurementDemandList?status=2')
    await top(phone).locator('.document-card', { hasText: demand.orderIndex }).getByRole('button', { name: '转采购' }).click()
    await button(phone, '选择货品').click()
    await wanted(phone).first().click()
    await button(phone, '确定').click()
    await button(phone, '添加完成').click()
  }
  // The second phone saves first and uses up the 10 pieces. The first then hears that 0 are left,
  // and no second order is made.
  await save(phones[1])
  await answer(phones[1], '成功添加订单', '返回首页')
  await save(page)
  await answer(page, `${goods!.hpmc}：剩余需求量 0`, '取消')
  expect(world.orders).toHaveLength(before + 1)
  await button(page, '选择货品').click()
  // The list of the demand has been renewed by the refusal: the used line is gone, the other one
  // still offers its piece.
  await expect(wanted(page)).toHaveCount(1)
  await expect(wanted(page)).toContainText('剩余需求量 1')
})

test('a shelf that a colleague has emptied shows what it holds now', async ({ page, service, signIn, open }) => {
  const { world } = service
  const ckid = world.warehouses[0]!.id
  const [goods] = plainGoods(world)
  // A name and a code of its own make sure that the search finds this item.
  Object.assign(goods!, { hpmc: '手推车轮', hpbm: 'WHEEL-1' })
  const book = fillShelf(world, goods!, 52)
  await signIn()
  await open('/pageA/undercarriage/undercarriage')
  await top(page).getByRole('searchbox').fill('WHEEL-1')
  await button(page, '查询').click()
  await button(page, /Z-01/).click()
  // 52 pieces less 50 leave 2, while the open sheet still offers the old quantity.
  book(-50)
  await button(page, '确定').click()
  await answer(page, '下架数量不能大于库位库存')
  // The sheet stays open after the refusal and shows the 2 that are there now.
  await expect(top(page).getByRole('dialog')).toContainText('库位库存：2')

  // Makes a transfer of exactly these 2 pieces through the service; as the newest one it is the
  // last in the list.
  callOperation(service, world, 'addTransm', {
    mvdt: today(world), outckid: ckid, inckid: world.warehouses[1]!.id, transdetail: [{ hpid: goods!.id, msl: 2 }],
  })
  const transfer = world.transfers.at(-1)!
  await open('/pageC/docList/docList?cur=3')
  await top(page).locator('.document-card', { hasText: transfer.mvdh }).getByRole('button', { name: '确认出库' }).click()
  const rows = top(page).locator('.list-row')
  await rows.click()
  await rows.filter({ hasText: 'Z-01' }).click()
  await button(page, '添加完成').click()
  // The location was chosen for the transfer while it held 2 pieces, and now it holds none.
  book(-2)
  await rows.click()
  await page.getByRole('dialog').getByRole('button', { name: '修改' }).click()
  await expect(rows.filter({ hasText: 'Z-01' })).toContainText('0')
})

test('two people change one contact: each keeps his own, and who changes the same is asked', async ({ page, service: { world }, signIn, open }) => {
  const partner = world.partners.find(({ contacts }) => contacts.length > 0)!
  const [contact] = partner.contacts
  // Known starting values, so that it is clear below which side has changed which field.
  Object.assign(contact!, { name: '王经理', duty: '采购', mobile: '13800000000' })
  await signIn()
  await open(`/pageB/dw/companyDetail/companyDetail?id=${partner.id}`)
  await top(page).getByText('王经理').first().click()
  await page.getByRole('dialog').getByRole('button', { name: '修改' }).click()
  await field(page, '手机').getByRole('textbox').fill('13911111111')
  await field(page, '备注').getByRole('textbox').fill('周一休息')
  // The colleague changes the duty and the mobile, the user the mobile and the remark. They clash
  // in the mobile alone, and so the question names that field.
  Object.assign(contact!, { duty: '采购总监', mobile: '13922222222' })
  await save(page)
  await answer(page, /其他人刚刚也修改了\s*手机：13922222222/, '采用对方的')
  await answer(page, '修改联系人成功')
  // The duty comes from the colleague, the mobile from the answer to the question, the remark from
  // the user.
  expect(contact).toMatchObject({ duty: '采购总监', mobile: '13922222222', bz: '周一休息' })
})

test('a limit of the stock that a colleague has changed meanwhile stays his', async ({ page, service: { world }, signIn, open }) => {
  const [goods, warehouse] = [plainGoods(world)[0]!, world.warehouses[0]!]
  const limit = { hpid: goods.id, ckid: warehouse.id, lowerLimit: 1, upperLimit: 100 }
  // Put in front, so that it is found before any other limit for the same item and warehouse.
  world.limits.unshift(limit)
  await signIn()
  await open(`/pageB/goods/goods-details/goods-details?goods=${encodeURIComponent(JSON.stringify({ id: goods.id }))}`)
  await button(page, '安全库存设置').click()
  await button(page, warehouse.ckName).click()
  await page.getByRole('textbox', { name: '库存下限' }).fill('5')
  // The user touches the lower limit alone. Saving must not write back the 100 that his dialog
  // loaded, but keep the 80.
  limit.upperLimit = 80
  await button(page, '确定').click()
  await expect(page.getByText('设置成功')).toBeVisible()
  expect(limit).toMatchObject({ lowerLimit: 5, upperLimit: 80 })
})

test('what a dialog does not show stays as a colleague has left it', async ({ page, service: { world }, signIn, open }) => {
  const type = world.ioTypes.find(({ name }) => name === '资产领用')!
  await signIn()
  await open('/pageB/paramSetting/RK_CKsetting/RK_CKsetting?page=ck')
  await button(page, `修改 ${type.name}`).click()
  await page.getByRole('textbox', { name: '前缀' }).fill('ZC-')
  // The two flags are turned round and the description is replaced while the dialog is open; the
  // user edits nothing but the prefix.
  Object.assign(type, { isshow: !type.isshow, isLyManagement: !type.isLyManagement, describle: '仅限电脑' })
  // A copy taken before saving: the colleague's values plus the new prefix. Comparing the complete
  // record afterwards shows any field that was overwritten.
  const changed = { ...type, dhPrev: 'ZC-' }
  await button(page, '确定').click()
  await expect(page.getByText('修改出入库类型成功')).toBeVisible()
  expect(type).toEqual(changed)
})

test('goods that were exchanged behind the same card are shown before it is approved', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  const document = waitingStockIn(world)
  const [line] = document.lines
  const other = plainGoods(world).find(({ id }) => id !== line!.hpid)!
  await signIn('admin', AUDITED)
  await open('/pageC/docList/docList?cur=0&status=0')
  await card(page, document).getByRole('button', { name: '审核' }).click()
  await settled(page)
  // The quantity stays at 5 and just the item is exchanged, so comparing numbers would not notice
  // it.
  line!.hpid = other.id
  await giveVerdict(page)
  await answer(page, '单据刚刚有变动，请核对后再审核')
  await top(page).getByRole('tab', { name: /货品/ }).click()
  // After the refusal the detail shows the other item, and the document is still waiting.
  await expect(top(page)).toContainText(other.hpmc)
  expect(document.status).toBe(0)
})

test('a form shows what lies at its locations once the server has refused it', async ({ page, service: { world }, signIn, open }) => {
  const [goods] = plainGoods(world)
  const book = fillShelf(world, goods!, 52)
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=ck')
  await button(page, '选择货品').click()
  await answer(page, '请选择仓库', '确定')
  await top(page).getByText(world.warehouses[0]!.ckName).click()
  await (await findGoods(page, goods!.hpbm)).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('10')
  await scan(page, '扫描库位', 'Z-01')
  // The form has read the 52 pieces of the location, and the 10 that are entered fit in.
  await expect(top(page)).toContainText(/库位库存\D*52/)
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  // 2 pieces remain, fewer than the 10 in the form, so the server refuses the document.
  book(-50)
  await save(page)
  await answer(page, '库存不足', '取消')
  await settled(page)
  await button(page, '已选货品').click()
  await top(page).locator('.goods-card').click()
  // No digit may stand between the label and the 2, so the old number 52 would not match.
  await expect(top(page)).toContainText(/库位库存\D*2/)
})

// Runs once with the customer left as the order gave it, and once with one that the keeper typed
// in himself.
for (const whose of ['of the order', 'of the keeper']) {
  test(`goods leave for the partner ${whose}, whom a colleague has corrected meanwhile`, async ({ page, service: { world }, signIn, open }) => {
    countOnly(world)
    const [goods] = plainGoods(world)
    const [former, present] = world.partners.filter(({ dwHeadType }) => dwHeadType === 1)
    const order = newOrder(world, 1, [[goods!, 2]], { dwName: former!.dwName, dwid: former!.id, lxr: '王经理', tel: '13800000001' })
    await signIn()
    await open('/pageA/order/saleList/saleList')
    await top(page).locator('.document-card', { hasText: order.orderindex }).getByRole('button', { name: '执行' }).click()
    await expect(button(page, /^类型/)).toContainText('出库')
    // From here on the customer is the keeper's own entry and no longer follows the order.
    if (whose === 'of the keeper') await top(page).getByRole('textbox', { name: '客户' }).fill('城西五金')
    await button(page, '选择货品').click()
    await goodsCard(page, goods!.hpmc).getByRole('button', { name: '+' }).click()
    await button(page, '添加完成').click()
    // The order gets another partner, recipient and telephone while the form is open.
    Object.assign(order, { dwName: present!.dwName, dwid: present!.id, lxr: '赵经理', tel: '13800000002' })
    await save(page)
    // Values taken over from the order have become outdated, so the user is shown the new ones and
    // has to agree. With a customer of his own there is no such question.
    if (whose === 'of the order') await answer(page, `客户：${present!.dwName}\n收货人：赵经理\n联系电话：13800000002`, '继续提交')
    await expect(top(page).getByRole('heading', { name: '销售单列表' })).toBeVisible()
    // In the first case the document carries the corrected partner throughout. In the second it
    // keeps the typed name, with the recipient and telephone the form was opened with.
    expect(world.stockDocuments.find(({ orderid }) => orderid === order.id)).toMatchObject(
      whose === 'of the order'
        ? { dwName: present!.dwName, dwid: present!.id, lyr: '赵经理', tel: '13800000002' }
        : { dwName: '城西五金', lyr: '王经理', tel: '13800000001' },
    )
  })
}

test('goods that a colleague has taken out of an order leave its execution once the server has refused them', async ({
  page, service: { world }, signIn, open,
}) => {
  countOnly(world)
  const [first, second] = plainGoods(world)
  const order = newOrder(world, 1, [[first!, 2], [second!, 3]])
  await signIn()
  await open('/pageA/order/saleList/saleList')
  await top(page).locator('.document-card', { hasText: order.orderindex }).getByRole('button', { name: '执行' }).click()
  await expect(button(page, /^类型/)).toContainText('出库')
  await button(page, '选择货品').click()
  // One tap for each item is enough here: the second one ends up with the 3 pieces of its order
  // line.
  for (const goods of [first!, second!]) await goodsCard(page, goods.hpmc).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  // The first line disappears from the order, while the form still holds goods for both.
  order.lines.shift()
  await save(page)
  await answer(page, '明细已变更')
  await settled(page)
  await button(page, '已选货品').click()
  // The refusal has removed the item that is no longer ordered, and the one still on the order
  // stays chosen.
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
  await page.goBack()
  await save(page)
  await expect(top(page).getByRole('heading', { name: '销售单列表' })).toBeVisible()
  // Saving again works without entering anything anew, and the document holds just the remaining
  // line.
  expect(world.stockDocuments.find(({ orderid }) => orderid === order.id)?.lines).toMatchObject([{ hpid: second!.id, msl: 3 }])
})

test('what colleagues set up and attach beside what somebody changes stays', async ({ page, service: { world }, signIn, open }) => {
  // The first two switches in the first group below the entry order0. Their places read and write
  // the setting in the world, which lets the test act for both people.
  const [exceeding, editing] = functionSwitches.find(({ key }) => key === 'order0')!.childs![0]!.map(({ place }) => place!)
  await signIn()
  await open('/pageC/functionSwitch/functionSwitch')
  await top(page).locator('.function', { hasText: '采购' }).first().getByRole('button', { name: '更多设置' }).click()
  // The opposite of the present value, so that a change by the colleague is sure to be one.
  const isWanted = !editing!.read(world)
  await top(page).getByRole('radiogroup', { name: '超过订单数量执行' }).getByRole('radio', { name: '不允许' }).click()
  // Written after the user has opened the settings and chosen his own. His save must send what he
  // changed and not the complete page.
  editing!.write(world, isWanted)
  await button(page, '立即生效').click()
  // Asked repeatedly, because the save is still on its way when the click returns.
  await expect.poll(() => [exceeding!.read(world), editing!.read(world)]).toEqual([false, isWanted])

  const record = processings(world).find(({ userId }) => userId === world.users[0]!.id)!
  // Counts anew at each call, so that the number before and after the save can be compared.
  const attached = () => world.pictures.filter(({ type, hpid }) => type === 'process' && hpid === record.id)
  // Some servers write ids as texts.
  await page.route('**/getTransactionProcess?*', async (route) => {
    const response = await route.fetch()
    // Turns the number into a text, for example "tpid":12 into "tpid":"12". The record and its
    // pictures must be matched in spite of that.
    await route.fulfill({ response, body: (await response.text()).replace(/"tpid":(\d+)/g, '"tpid":"$1"') })
  })
  await open(`/pageC/reminder/reminderDetail/reminderDetail?tid=${record.reminder}`)
  await top(page).getByRole('tab', { name: '处理记录' }).click()
  await button(page, '修改').first().click()
  await field(page, '处理备注').getByRole('textbox').fill('已更换')
  // The colleague moves the day and attaches a picture while the user writes his note. Both have
  // to survive the save.
  record.day = '2026-12-01'
  world.pictures.push({ ...world.pictures[0]!, id: world.nextId(), type: 'process', hpid: record.id, fileName: 'b.jpg' })
  const before = attached().length
  await button(page, '提交').click()
  await expect(page.getByText('成功修改处理记录')).toBeVisible()
  expect([record.note, record.day, attached().length]).toEqual(['已更换', '2026-12-01', before])
})

test('a form whose record was deleted meanwhile says so, and keeps what was entered', async ({ page, service, signIn, open }) => {
  const { world } = service
  const [stockIn, order, demand] = [
    world.stockDocuments.find(({ direction }) => direction === 1)!, world.orders.find(({ dirc }) => dirc === 0)!, demands(world)[0]!,
  ]
  await signIn()
  // One row for each form: the operation that loads its record, the one that saves it, its
  // address, and the field that is filled in.
  for (const [question, change, address, name] of [
    ['rkckbind', 'rkedit', `/pageC/addCkRk/addCkRk?pageType=rk&edit=true&mvdh=${stockIn.mvdh}`, '备注'],
    ['orderinit', 'orderedit', `/pageB/orderModify/orderModify?pageType=cg&orderid=${order.id}`, '备注'],
    ['editrequireorderinit', 'editrequireorder', `/pageA/order/modifiedDemandOrder/modifiedDemandOrder?mid=${demand.id}`, '备注'],
    ['edituserinit', 'edituser_1_2', `/pageA/userManage/addUser/addUser?userid=${world.users[1]!.id}`, '用户名'],
  ] as const) {
    await open(address)
    await expect(button(page, '保存')).toBeEnabled()
    // The form loads normally first. The record vanishes later, once something has been entered.
    await settled(page)
    // The field may lie in a part that is folded up; not each of the forms has one.
    const fold = top(page).getByText('其他信息')
    if (await fold.count()) await fold.click()
    await top(page).getByRole('textbox', { name }).fill('急用')
    // From now on the loading operation answers successfully but without a record, as if it had
    // been deleted. The slash in front keeps orderinit from matching editrequireorderinit.
    await page.route(new RegExp(`/${question}\\b`), (route) => route.fulfill({ json: { status: true, resData: null } }))
    await save(page)
    await answer(page, '不存在')
    // The entry is still in its field after the message. The name of the operation is passed along
    // so that a failure tells which form it was.
    await expect(top(page).getByRole('textbox', { name }), question).toHaveValue('急用')
    // The service has not received the saving operation at all: the form noticed the missing
    // record beforehand.
    expect(service.log.filter(({ operation }) => operation === change)).toEqual([])
  }
})
