/*
 * Opens single stock documents on the phone and audits, confirms, revokes, deletes, copies and
 * shares them, comparing what the screen says with the world behind the service. The tests pick a
 * document by its state, often reshape it, and only then sign in and open it. The object they hold
 * is the one the service works on, so its status and date can be read again after a tap. Stock is
 * noted before an action and compared afterwards, always for the goods of the first line. Failures
 * are staged by answering or aborting requests in the browser, so the service never sees those.
 */
import type { Page } from '@playwright/test'
import { entryId } from '@/service/documentStates'
import type { Service } from '@/service/server'
import { sharedLink } from '@/service/sharedLink'
import { shipments } from '@/service/shipments'
import type { StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, settled, top } from './steps'

/**
 * The company whose stock documents go through an audit. The same name picks its world and signs
 * in to it.
 */
const AUDITED = '审核仓储'

const audit = (page: Page) => top(page).locator('.audit')

/**
 * Gives the object in the world itself, not a copy, so changes made to it reach the service.
 * Values are compared with ===, which suits numbers and strings but not lists. The tests rely on a
 * match: without one the result is undefined in spite of its type.
 */
function lastDocument(world: World, wanted: Partial<StockDocument>): StockDocument {
  const keys = Object.keys(wanted) as (keyof StockDocument)[]
  return world.stockDocuments.findLast((document) => keys.every((key) => document[key] === wanted[key]))!
}

/**
 * Looks only at the goods of the first line, in the warehouse of the document. After a deletion it
 * still works, as the document object itself remains in the test's hands.
 */
function stockOf(world: World, { ckid, lines: [line] }: StockDocument): number {
  return world.ledger.stockOf({ hpid: line!.hpid, ckid })
}

/**
 * The counterpart of stockOf: what the document moves of the goods in its first line. Lines of
 * goods 7, 8 and 7 with 5, 3 and 2 pieces give 5 + 2 = 7, because the line of goods 8 does not
 * touch that stock.
 */
function quantityOf({ lines: [first, ...others] }: StockDocument): number {
  return others.reduce((sum, { hpid, msl }) => hpid === first!.hpid ? sum + msl : sum, first!.msl)
}

/**
 * The bodies of the requests the service has logged for this operation, in the order of the log.
 * Requests answered by a route in the browser do not get there.
 */
function sent(service: Service, operation: string) {
  return service.log.filter((entry) => entry.operation === operation).map(({ body }) => body as Record<string, unknown>)
}

/**
 * The kind in the address follows the direction: 1 is a stock-in, the others are opened as
 * stock-outs. Returns once the number is on the screen, which does not mean that the lines have
 * arrived.
 */
async function openDocument(page: Page, open: (route: string) => Promise<void>, { mvdh, direction }: StockDocument): Promise<void> {
  await open(`/pageA/contactOrder/contactOrder?mvdh=${encodeURIComponent(mvdh)}&type=${direction === 1 ? 'rk' : 'ck'}`)
  await expect(top(page)).toContainText(mvdh)
}

test('a document without a date gets it, and moves stock, only when it is audited', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  // With this at 0 the audit itself completes the document, from status 0 straight to 4, without a
  // separate confirmation of the arrival.
  configure(world, { 入库单据确认: '0' })
  const document = lastDocument(world, { direction: 1, status: 0 })
  document.mvdt = ''
  const before = stockOf(world, document)
  await signIn('admin', AUDITED)
  await openDocument(page, open, document)
  await expect(top(page)).toContainText('<审核时间为准>')
  // Opening shows a placeholder for the date, and must neither fill in the date nor move stock.
  expect([document.mvdt, stockOf(world, document)]).toEqual(['', before])

  await button(page, '审核').click()
  await audit(page).getByRole('textbox').fill('数量已核对')
  await audit(page).getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('审核成功')).toBeVisible()
  await expect(page).toHaveURL(/pages\/index/)
  expect(document).toMatchObject({ status: 4, shyj: '数量已核对', mvdt: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) })
  expect(stockOf(world, document)).toBe(before + quantityOf(document))
  // Lists have to match in length as well, so this also proves that the audit was sent exactly
  // once. The document is named by the negative of its entry id.
  expect(sent(service, 'rkverify')).toMatchObject([{ checkstatus: true, mids: [-entryId(document.id)] }])

  await openDocument(page, open, document)
  await expect(top(page)).toContainText(document.mvdt)
  await button(page, '撤销').click()
  await answer(page, '是否撤销单据？', '确定')
  await expect(page).toHaveURL(/pages\/index/)
  // Revoking undoes both effects of the audit: the date is empty again and the stock is back where
  // it was.
  expect([document.mvdt, stockOf(world, document)]).toEqual(['', before])
})

test('a stock-out above the stock is audited only by force', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  configure(world, { 出库单据确认: '0' })
  const document = lastDocument(world, { direction: 2, status: 3 })
  // Put back before its audit. At status 3 its goods have not left yet, so the stock needs no
  // correction.
  document.status = 0
  // A single line, so that the stock must fall by exactly this quantity if the document is forced
  // through.
  document.lines = [{ ...document.lines[0]!, msl: 99999 }]
  const before = stockOf(world, document)
  await signIn('admin', AUDITED)
  await openDocument(page, open, document)
  await button(page, '审核').click()
  await audit(page).getByRole('button', { name: '确认' }).click()
  await answer(page, '库存不足', '取消')
  // Cancelling the warning returns to the open audit with nothing booked, so the user can confirm
  // again from there.
  await expect(audit(page)).toBeVisible()
  expect([document.status, stockOf(world, document)]).toEqual([0, before])

  await audit(page).getByRole('button', { name: '确认' }).click()
  await answer(page, '库存不足', '强制出库')
  await expect(page).toHaveURL(/pages\/index/)
  // Forced, the full quantity is booked although the stock does not cover it.
  expect([document.status, stockOf(world, document)]).toEqual([4, before - 99999])
})

test('the departure of the goods is confirmed; a refusal can be answered by trying again', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  const document = lastDocument(world, { direction: 2, status: 3 })
  const before = stockOf(world, document)
  await signIn('admin', AUDITED)
  await openDocument(page, open, document)
  // Only the first confirmation is refused, and it does not reach the service. The next one does.
  await page.route('**/rkckcomfirm', (route) => route.fulfill({ json: { status: false, errorMsg: '仓库正在盘点' } }), { times: 1 })
  await button(page, '确认出库').click()
  await answer(page, '是否已完成出库？', '确定')
  // The button on the refusal sends the confirmation again, so 确认出库 is not tapped a second time.
  // The stock must go down once, not twice.
  await answer(page, '仓库正在盘点', '确定')
  await expect(page).toHaveURL(/pages\/index/)
  expect([document.status, stockOf(world, document)]).toEqual([4, before - quantityOf(document)])
})

test('a rejected document goes back to its audit on the work platform', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  configure(world, { 钉钉审核: '1' })
  const document = lastDocument(world, { status: -1 })
  await signIn('admin', AUDITED)
  await openDocument(page, open, document)
  await button(page, '重新提交').click()
  await answer(page, '是否重新提交单据并发起审核？', '确定')
  await answer(page, '成功推送', '确定')
  await expect(page).toHaveURL(/pages\/index/)
  // Resubmitting takes the document from rejected, -1, to 2, where it waits for its audit again.
  expect(document.status).toBe(2)
})

test('a document is deleted, or refused to those without the right', async ({ page, service, signIn, open }) => {
  const { world } = service
  const document = lastDocument(world, { direction: 1, status: 4, ckid: world.warehouses[0]!.id })
  const before = stockOf(world, document)
  await signIn('keeper')
  await openDocument(page, open, document)
  // This user sees masked amounts. The deletion is offered all the same, and the refusal comes
  // after the question.
  await expect(top(page)).toContainText('****')
  await button(page, '删除').click()
  await answer(page, '是否删除单据', '确定')
  await expect(page.getByText('无入库单删除权限!')).toBeVisible()

  await signIn()
  // Puts a screen below the document, so that going back has somewhere to land and one step too
  // many would show in the address.
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await openDocument(page, open, document)
  await button(page, '删除').click()
  await answer(page, '是否删除单据', '确定')
  await expect(page.getByText('删除成功')).toBeVisible()
  // Who goes back before the message has gone does not lose the screen below, too.
  await page.goBack()
  await expect(page.getByText('删除成功')).toHaveCount(0)
  await expect(page).toHaveURL(/addCkRk/)
  expect(world.stockDocuments).not.toContain(document)
  // The stock-in was completed, so deleting it takes its quantity out of the stock again.
  expect(stockOf(world, document)).toBe(before - quantityOf(document))

  const audited = service.cloud.world(AUDITED)!
  // A document that has not been audited can be deleted as well.
  const waiting = lastDocument(audited, { direction: 1, status: 0 })
  await signIn('admin', AUDITED)
  await openDocument(page, open, waiting)
  await button(page, '删除').click()
  await answer(page, '是否删除单据', '确定')
  await expect(page.getByText('删除成功')).toBeVisible()
  expect(audited.stockDocuments).not.toContain(waiting)
})

test('a document whose lines were refused for a moment is not taken for a deleted one', async ({ page, service, signIn, open }) => {
  const document = lastDocument(service.world, { direction: 1, status: 4 })
  await signIn()
  await openDocument(page, open, document)
  // The refusal below is good for one request only, so no request of the first visit may still be
  // under way to use it up.
  await settled(page)
  await open('/pageC/docList/docList')
  await settled(page)
  await page.route('**/rkckbind*', (route) => route.fulfill({ json: { status: false, msg: '稍后再试' } }), { times: 1 })
  // Coming back makes the document ask for its lines again, and that request meets the refusal.
  await page.goBack()
  await answer(page, '稍后再试')
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await button(page, /^稍后再试/).last().click()
  // The deletion still has to be on offer: a document taken for deleted would have lost its
  // buttons.
  await button(page, '删除').click()
  await answer(page, '是否删除单据')
  await expect(page.getByText('删除成功')).toBeVisible()
})

test('200 lines can be searched and looked into', async ({ page, service, signIn, open }) => {
  const { world } = service
  const document = lastDocument(world, { direction: 1, status: 4 })
  const tape = world.goods.find(({ hpmc }) => hpmc === '卷尺')!
  const water = world.goods.find(({ hpmc }) => hpmc === '矿泉水')!
  // 199 lines of one kind of goods and a single other one at place 150, far below what the first
  // screen shows. Each line has 1.1 pieces, so the totals must say 200 lines and 200 × 1.1 = 220.
  document.lines = Array.from({ length: 200 }, (_, place) => ({
    ...document.lines[0]!, id: world.nextId(), hpid: place === 150 ? tape.id : water.id, msl: 1.1,
    serialNos: place === 150 ? ['SN1', 'SN2'] : [],
  }))
  await signIn()
  await openDocument(page, open, document)
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(top(page).locator('.totals')).toContainText('200')
  await expect(top(page).locator('.totals')).toContainText('220')
  // Only part of the lines may be in the document at a time. The count does not wait, so it comes
  // after the totals, which show that the lines have arrived.
  expect(await top(page).locator('.line-card').count()).toBeLessThan(60)
  // Finds the line at place 150 among all lines, whether or not its card has been drawn.
  await top(page).getByRole('searchbox').fill('卷尺')
  await button(page, '查询').click()
  await expect(top(page).locator('.line-card')).toHaveCount(1)
  await top(page).locator('.line-card').click()
  await expect(top(page)).toContainText('SN1 等2个序列号')
  await button(page, '查看').click()
  await expect(page).toHaveURL(/addSerialNum\?pageName=crkDetail/)
})

test('a copy begins with what the user wants to take over', async ({ page, service, signIn, open }) => {
  const document = lastDocument(service.world, { direction: 2, status: 4 })
  await signIn()
  await openDocument(page, open, document)
  await button(page, '复制').click()
  await top(page).getByText('同时复制金额').click()
  await button(page, '入库单').click()
  await button(page, '确认').click()
  // copyMoney=1 comes from the option tapped above, while copyPic stays at 2 as nothing was tapped
  // for it. The kind is the one chosen for the copy, not that of the original.
  await expect(page).toHaveURL(new RegExp(`addCkRk\\?copyPic=2&copyMoney=1&pageType=rk&mvdh=${document.mvdh}`))
  // The sum runs over all lines whatever their goods, unlike quantityOf.
  await expect(button(page, '已选货品')).toContainText(String(document.lines.reduce((sum, { msl }) => sum + msl, 0)))
  // The type of a stock-out is none for a stock-in.
  await expect(top(page).getByRole('button', { name: /^类型/ })).toContainText('点击选择')
})

test('a document says itself whether its goods come or go, whatever it was opened from', async ({ page, service, signIn, open }) => {
  const { world } = service
  const admin = world.users[0]!
  const SALES_PRICES = 124
  // Rights are a string with one character for each right. The one at index 124 becomes 0 and the
  // others keep their places, so the length stays the same.
  admin.rights = `${admin.rights.slice(0, SALES_PRICES)}0${admin.rights.slice(SALES_PRICES + 1)}`
  configure(world, { 收发货功能: '1' })
  // A document whose goods have been shipped, so that the screen has a shipment to show and the
  // deletion has something to refuse.
  const delivered = lastDocument(world, { mvdh: shipments(world).find(({ shipmentStatus }) => shipmentStatus === 2)!.relatedDocNo })
  await signIn()
  // Neither address calls it a stock-out, and the first even claims the opposite. The titles and
  // the masked total must follow the document itself.
  for (const type of ['rk', 'xs']) {
    await open(`/pageA/contactOrder/contactOrder?mvdh=${delivered.mvdh}&type=${type}`)
    await expect(top(page)).toContainText('发货情况')
    await expect(top(page)).toContainText('出库单明细')
    await expect(top(page)).toContainText('总金额(不含税)****')
  }
  await button(page, '删除').click()
  await answer(page, '是否删除单据')
  await answer(page, '已发货，请先删除发货单')
  // The direction sent along is that of the document, 2, and not one derived from the address.
  expect(sent(service, 'deleteCKRK')).toMatchObject([{ rkcktype: 2 }])
})

test('a shared link opens read-only and leaves the reader\'s own session alone', async ({ page, service, signIn, open, baseURL }) => {
  const { world } = service
  // It needs an order behind it, because the reader goes on from the document to that order.
  const document = world.stockDocuments.findLast(({ direction, orderid }) => direction === 2 && orderid)!
  const link = new URL(sharedLink(service, document, baseURL!))
  // The listener writes into this one list for the whole test. It is emptied by its length between
  // the parts, so the listener keeps writing to the same list.
  const tokens: string[] = []
  page.on('request', (request) => {
    if (request.url().includes('/api/')) tokens.push(request.headers().authorization ?? '')
  })
  // The route and its query stand behind the # of the link, so the token has to be cut out of the
  // hash and is not among the search parameters of the URL.
  const view = `Bearer ${new URLSearchParams(link.hash.split('?')[1]).get('token')}`
  await signIn('admin', '示例贸易')
  // What is stored for the reader's own session. It has to be there unchanged at the end, after a
  // working link and an expired one.
  const session = await page.evaluate(() => localStorage.getItem('loginInfo'))
  const own = tokens.at(-1)!

  tokens.length = 0
  await open(link.hash)
  await expect(top(page)).toContainText(document.mvdh)
  await expect(top(page)).toContainText('****')
  await expect(top(page).locator('.foot')).toHaveCount(0)
  await top(page).getByRole('button', { name: /^XS-/ }).click()
  await expect(page).toHaveURL(/orderDetails/)
  await page.goBack()
  await expect(top(page)).toContainText(document.mvdh)
  // Late requests have to be in the list too before it is compared.
  await settled(page)
  // As sets, the number of requests does not matter: a single one with the reader's own token
  // would fail.
  expect(new Set(tokens)).toEqual(new Set([view]))

  tokens.length = 0
  await page.goBack()
  await expect(page).toHaveURL(/pages\/index/)
  // The start screen sends its requests after it appears, so the check is repeated until they are
  // there.
  await expect.poll(() => new Set(tokens)).toEqual(new Set([own]))

  // The refused token belongs to the link, so the message must not cost the reader his own
  // session.
  await open(link.hash.replace(/token=[^&]+/, 'token=expired'))
  await answer(page, '登录信息已失效，请重新登录', '确定')
  await expect(page).toHaveURL(/pages\/index/)
  // The client has loaded anew by now, or does so in this moment.
  await page.waitForFunction((own) => localStorage.getItem('loginInfo') === own, session)
})

test('a document that did not arrive can be asked for again, to be read and to be edited', async ({ page, service, signIn, open }) => {
  const { mvdh } = lastDocument(service.world, { direction: 1, status: 4 })
  await signIn()
  // The address of a screen and the name of what shows that the lines have arrived. The addresses
  // already have a query, so the number can be added with &. The digit from 1 to 9 rules out a tab
  // that counts no lines.
  const screens = {
    '/pageA/contactOrder/contactOrder?type=rk': /^货品明细 [1-9]/,
    '/pageC/addCkRk/addCkRk?pageType=rk&edit=true': '已选货品',
  }
  for (const [screen, arrived] of Object.entries(screens)) {
    await page.route('**/rkckbind**', (route) => route.abort())
    await open(`${screen}&mvdh=${mvdh}`)
    const again = button(page, /重试$/).first()
    await expect(again).toBeVisible()
    // The way has to be clear before the tap, or the second attempt would be aborted too.
    await page.unroute('**/rkckbind**')
    await again.click()
    // One screen shows its lines on a tab, the other on a button, so either role will do.
    await expect(top(page).getByRole('button', { name: arrived }).or(top(page).getByRole('tab', { name: arrived }))).toBeVisible()
    await expect(again).toBeHidden()
  }
})

test('a document that was deleted is none, also where the server has nothing to say about it', async ({ page, signIn, open }) => {
  await signIn()
  // The operation that fetches the main part of a document, and a screen that depends on it.
  for (const [operation, address] of [
    ['rkckmainquery', '/pageA/contactOrder/contactOrder?mvdh=X&type=rk'],
    ['apporderdocinfoquery', '/pageA/orderDetails/orderDetails?orderIndex=X&type=cg'],
    ['apptransmmaininfoquery', '/pageC/docList/DBDetail/DBDetail?id=1'],
    ['apprequireorderdcoinfoquery', '/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail?mid=1'],
    ['getscrapmain', '/pageB/scrapList/scrapDetail/scrapDetail?orderIndex=X&pageSource=1'],
    ['shipment_detail', '/pageD/sendGoodDetail/sendGoodDetail?shipmentId=1'],
  ]) {
    // A success without data, not an error. The word boundary keeps the pattern from catching
    // operations whose names merely begin the same way.
    await page.route(new RegExp(`/${operation}\\b`), (route) => route.fulfill({ json: { status: true, resData: null } }))
    await open(address!)
    // The operation is passed along as the message, so a failure tells which screen of the loop it
    // was.
    await expect(top(page).locator('.list-end', { hasText: '不存在' }).first(), operation).toBeVisible()
    // Without a document there is nothing to act on, so the bar with the buttons has to be absent
    // altogether.
    await expect(top(page).locator('.action-bar')).toHaveCount(0)
  }
})
