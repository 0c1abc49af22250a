/*
 * Follows delivery notes from a finished stock-out through sending, changing and signing, and
 * checks both the pages and the records behind them. Tests that need something to send take it
 * from `unsent`, which edits the shared world, so it runs before the page loads that document.
 * Notes read from `shipments` are kept and checked again after later steps, or edited to play a
 * colleague. Further browser contexts stand for a second phone and for a host app; each has its
 * own storage and so needs its own session.
 */
import type { Browser, Page } from '@playwright/test'
import { shipments } from '@/service/shipments'
import type { StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, fillAccount, followRequests, goBackLater, holdAnswers, scan, settled, top } from './steps'

const FORM = '/pageD/addSendGoods/addSendGoods'
const DETAIL = '/pageD/sendGoodDetail/sendGoodDetail'

/** A finished stock-out with 25 lines that nobody has sent yet. */
function unsent(world: World): StockDocument {
  // Stock-outs that already have a note are excluded by id, and the last one left in the list is
  // taken. The world must hold such a document, with at least one line to copy.
  const sent = shipments(world).map(({ docid }) => docid)
  const document = world.stockDocuments.findLast(({ id, direction, status, mType }) =>
    direction === 2 && status === 4 && mType === 2 && !sent.includes(id))!
  const [line] = document.lines
  // The first line is the pattern for all new ones, with fresh ids and quantities 1 to 25. They
  // add up to 25 × 26 / 2 = 325, the total expected on the detail page, and are enough to need
  // several pages of lines.
  document.lines = world.goods.slice(0, 25).map(({ id }, place) => ({ ...line!, id: world.nextId(), hpid: id, msl: place + 1 }))
  return document
}

/**
 * The exact name matters: a substring match for 收货人 would also find 收货人电话.
 */
const field = (page: Page, name: string) => top(page).getByRole('textbox', { name, exact: true })
const sheet = (page: Page) => page.getByRole('dialog', { name: '确认收货' })

test('goods are sent with a note, which is changed once and then signed for on another phone', async ({
  page, service, signIn, open, browser, baseURL,
}) => {
  const { world } = service
  const document = unsent(world)
  const customer = document.dwName
  const card = top(page).locator('.document-card', { hasText: document.mvdh })
  await signIn()
  await open('/pageC/docList/docList?cur=1')
  await expect(card).toContainText('未发货')
  await card.getByRole('button', { name: '发货', exact: true }).click()

  await expect(field(page, '客户名称')).toHaveValue(customer)
  await button(page, '清空 收货人').click()
  await button(page, '保存').click()
  await expect(page.getByText('请填写收货人', { exact: true })).toBeVisible()
  await field(page, '收货人').fill('陈收货')
  await button(page, '保存').click()
  await expect(top(page)).toContainText('发货成功')
  const note = shipments(world).at(-1)!
  expect(note).toMatchObject({
    relatedDocNo: document.mvdh, shipmentStatus: 2, customerID: document.dwid, customerName: customer, deliveryRecipient: '陈收货',
    DeliveryRecipientId: '', isRecipientDesignated: true,
  })
  await expect(top(page).getByRole('heading', { name: `发货单 ${note.shipmentNo}` })).toBeVisible()

  await button(page, '查看单据详情').click()
  await expect(top(page)).toContainText('已发货')
  await button(page, '修改').click()
  await field(page, '收货地址').fill('滨江路 8 号')
  // This name is typed and not picked from the customer list, so the note loses its link to a
  // customer and `customerID` becomes 0.
  await field(page, '客户名称').fill('临时客户')
  await field(page, '收货人').fill('陈收货')
  await field(page, '收货人电话').fill('13800000000')
  // The form is already open when the record gets this remark. Saving must send the user's changes
  // without putting the older, remembered remark back.
  note.remark = '同事：走后门'
  await button(page, '保存').click()
  await answer(page, '修改成功')
  await expect(top(page)).toContainText('滨江路 8 号')
  expect(note).toMatchObject({
    customerID: 0, customerName: '临时客户', deliveryAddress: '滨江路 8 号', relatedDocNo: document.mvdh, remark: '同事：走后门',
  })

  // A new context shares no storage with the first phone, so a different user can sign in there
  // while the first stays signed in.
  const other = await (await browser.newContext({ viewport: page.viewportSize() })).newPage()
  followRequests(other)
  await signInAsKeeper(other, baseURL!)
  await scan(other, '扫一扫', JSON.stringify({ code: '01', doc: note.shipmentNo }))
  await expect(top(other)).toContainText('滨江路 8 号')
  await expect(top(other).locator('.totals')).toContainText(/25条总数量\s*325/)
  // Lines are loaded as the list is scrolled, so each try scrolls to the current end again until
  // the 25th goods item is the last card.
  await expect.poll(async () => {
    await top(other).locator('[data-scroll-area]').evaluate((area) => area.scrollTo(0, area.scrollHeight))
    return top(other).locator('.line-card').last().innerText()
  }).toContain(world.goods[24]!.hpmc)
  const asked = service.log.filter(({ operation }) => operation === 'shipment_items_list').map(({ query }) => query.pageindex)
  // Requests without a page number are dropped first. The rest must be pages 1, 2 and 3, once each
  // and in order, so repeated scrolling may not ask for a page twice.
  expect(asked.filter(Boolean)).toEqual(['1', '2', '3'])

  await button(other, '确认收货').click()
  const signer = sheet(other).getByRole('textbox', { name: '签收人', exact: true })
  await expect(signer).toHaveValue('陈收货')
  // Three attempts follow: an empty name is stopped with a prompt, another person's name is turned
  // down because the note designates 陈收货, and the designated name is accepted.
  await signer.fill('')
  await sheet(other).getByRole('button', { name: '确认收货' }).click()
  await expect(other.getByText('请输入签收人姓名')).toBeVisible()
  await signer.fill('路人')
  await sheet(other).getByRole('textbox', { name: '签收人电话', exact: true }).fill('13700000009')
  await sheet(other).getByRole('button', { name: '确认收货' }).click()
  await answer(other, '该发货单只能由陈收货签收')
  await signer.fill('陈收货')
  await sheet(other).getByRole('button', { name: '确认收货' }).click()
  await answer(other, '收货成功')
  await expect(other).toHaveURL(/pages\/index/)
  await other.context().close()

  // The first phone has not heard of it yet.
  await button(page, '手动确认收货').click()
  await sheet(page).getByRole('button', { name: '确认收货' }).click()
  await answer(page, `${note.shipmentNo}已签收`)
  // The second attempt was made by hand, yet the method still says the note was signed by
  // scanning: the late attempt has not overwritten the first signature.
  expect(note).toMatchObject({ shipmentStatus: 3, signMethod: '扫码签收', signTime: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) })
  await expect(sheet(page)).toHaveCount(0)
  await expect(top(page)).toContainText(`签收时间${note.signTime}`)

  await button(page, '返回').click()
  await expect(card).toContainText('已签收')
  await card.getByText('单据日期').click()
  await expect(top(page)).toContainText(`发货情况已签收${note.shipmentNo}`)
  await top(page).getByText(note.shipmentNo).click()
  await expect(top(page)).toContainText('签收信息')
  await expect(button(page, '修改')).toHaveCount(0)
})

test('without receipts nobody is named, and a note that was deleted can be made again', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 发货签收: '0' })
  const document = unsent(world)
  await signIn()
  await open(`${FORM}?mvdh=${document.mvdh}`)
  await expect(field(page, '收货地址')).toBeVisible()
  await expect(top(page)).not.toContainText('是否指定收货人')
  // Wait until loading is over before typing, since a late answer could replace the customer name
  // entered next.
  await settled(page)
  await field(page, '客户名称').fill('路过的客户')
  await button(page, '保存').dblclick()
  await button(page, '查看单据详情').click()
  const notes = shipments(world).filter(({ docid }) => docid === document.id)
  // An array pattern also fixes the length, so the double click on save must have made exactly one
  // note.
  expect(notes).toMatchObject([{ isRecipientDesignated: false, deliveryRecipient: '', DeliveryRecipientId: '' }])
  await button(page, '删除').click()
  await answer(page, '确定删除当前发货单？')
  await expect(page).toHaveURL(/pages\/index/)
  expect(shipments(world)).not.toContain(notes[0])
})

test('goods go to the address of a customer who is chosen anew, unless somebody has typed one', async ({ page, service, signIn, open }) => {
  const { world } = service
  const document = unsent(world)
  const other = world.partners.find(({ id, dwHeadType, addr }) => dwHeadType === 1 && id !== document.dwid && addr)!
  await signIn()
  // The real reply is passed on with an address added, so the form starts with one filled in. The
  // handler stays for both rounds of the loop.
  await page.route('**/rkckmainquery*', async (route) => {
    const response = await route.fetch()
    const reply = await response.json() as { resData: { data: object } }
    Object.assign(reply.resData.data, { officeaddress: '客户的仓库' })
    await route.fulfill({ response, json: reply })
  })
  // In the first round nothing is typed, so the loaded address gives way to that of the new
  // customer. In the second, 工地东门 was typed and must survive the same choice.
  for (const [typed, expected] of [['', other.addr], ['工地东门', '工地东门']]) {
    await open(`${FORM}?mvdh=${document.mvdh}`)
    await expect(field(page, '收货地址')).toHaveValue(/./)
    await settled(page)
    if (typed) await field(page, '收货地址').fill(typed)
    await button(page, '点击选择 客户名称').click()
    await top(page).getByRole('searchbox').fill(other.dwName)
    await button(page, '查询').click()
    await top(page).getByText(other.dwName, { exact: true }).click()
    await expect(field(page, '客户名称')).toHaveValue(other.dwName)
    await expect(field(page, '收货地址')).toHaveValue(expected!)
  }
})

test('a link that comes while a note is sent, changed or signed for stays open, and nothing below it waits any more', async ({
  page, service, signIn, open,
}) => {
  const { world } = service
  const document = unsent(world)
  const sales = top(page).getByRole('heading', { name: '销售单列表' })
  // Holds back the answer to `operation`, starts the action, opens the sales list on top and only
  // then releases the answer. The answer thus arrives while its own screen is covered, and must
  // not close or replace the list.
  const opensLinkDuring = async (operation: string, act: () => Promise<void>) => {
    const release = await holdAnswers(page, new RegExp(operation))
    await act()
    await open('/pageA/order/saleList/saleList')
    await expect(sales).toBeVisible()
    release()
    await settled(page)
  }
  await signIn()
  await open(`${FORM}?mvdh=${document.mvdh}`)
  await expect(field(page, '收货人')).toHaveValue(/./)
  await opensLinkDuring('add_shipment', () => button(page, '保存').click())
  const note = shipments(world).at(-1)!
  expect(note.relatedDocNo).toBe(document.mvdh)
  await expect(sales).toBeVisible()
  await goBackLater(page)
  // The note was saved while the form lay covered, so going back skips the finished form and lands
  // on the index page.
  await expect(page).toHaveURL(/pages\/index/)

  await open(`${DETAIL}?shipmentId=${note.id}`)
  await button(page, '修改').click()
  await expect(field(page, '收货人')).toHaveValue(/./)
  await opensLinkDuring('add_shipment', () => button(page, '保存').click())
  await answer(page, '修改成功')
  await expect(sales).toBeVisible()
  await goBackLater(page)
  await expect(top(page).getByRole('heading', { name: '发货单详情' })).toBeVisible()

  await open(`/pageB/takeGoods/takeGoods?acceptDataFromdoc=${note.shipmentNo}`)
  await button(page, '确认收货').click()
  await opensLinkDuring('add_receipt', () => sheet(page).getByRole('button', { name: '确认收货' }).click())
  await goBackLater(page)
  await expect(top(page)).toContainText('已签收')
  await expect(button(page, '确认收货')).toHaveCount(0)
})

async function signInAsKeeper(page: Page, address: string): Promise<void> {
  await page.goto(`${address}/kw/`)
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', 'keeper')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/pages\/index/)
}

/** The client as a host app shows it: it knows nobody before the host hands its session in. */
async function openHosted(browser: Browser, userAgent: string, address: string) {
  const hosted = await (await browser.newContext({ userAgent, viewport: { width: 390, height: 844 } })).newPage()
  // Init scripts run before the page's own, so the bridge is there when the client starts. Both
  // the `mobile` and the `webkit` form record into the same list, which lets one check serve both
  // devices.
  await hosted.addInitScript(() => {
    const calls: string[] = []
    const finishPage = () => void calls.push('finishPage')
    Object.assign(window, {
      calls, mobile: { finishPage }, webkit: { messageHandlers: { finishPage: { postMessage: finishPage } } },
    })
  })
  await hosted.goto(address)
  return {
    hosted,
    // The function runs inside the page and sees no variables from here, so name and value are
    // passed in as one array. The client must already have put a function of that name on
    // `window`, otherwise the call throws.
    call: (name: string, value: string) => hosted.evaluate(([name, value]) => {
      (window as unknown as Record<string, (value: string) => void>)[name!]!(value!)
    }, [name, value]),
    calls: () => hosted.evaluate(() => (window as unknown as { calls: string[] }).calls),
  }
}

for (const device of ['Android', 'iPhone']) {
  test(`an ${device} app names the stock-out to be sent, and the note to be shown`, async ({ browser, baseURL, page, service, signIn }) => {
    const document = unsent(service.world)
    const note = shipments(service.world).find(({ shipmentStatus }) => shipmentStatus === 3)!
    await signIn()
    // The session is borrowed from an ordinary signed-in page, so `signIn` has to finish first. It
    // is decoded because the client stores it URI-encoded, while the host hands over the plain
    // text.
    const session = await page.evaluate(() => decodeURI(localStorage.getItem('loginInfo')!))

    const form = await openHosted(browser, device, `${baseURL}/kw/#${FORM}`)
    await form.call('userInfo', session)
    await expect(field(form.hosted, '客户名称')).toHaveValue('')
    await form.call('getMvdh', document.mvdh)
    await expect(field(form.hosted, '客户名称')).toHaveValue(document.dwName)
    await field(form.hosted, '收货地址').fill('仓库后门')
    // The host may name the same document twice. The second call must not load the form again and
    // wipe out the address typed in between.
    await form.call('getMvdh', document.mvdh)
    await expect(field(form.hosted, '收货地址')).toHaveValue('仓库后门')
    await button(form.hosted, '返回').click()
    // An exact list: going back asks the host to close the page once, and not a second time.
    expect(await form.calls()).toEqual(['finishPage'])

    const detail = await openHosted(browser, device, `${baseURL}/kw/#${DETAIL}`)
    await detail.call('userInfo', session)
    await detail.call('getShipmentId', String(note.id))
    await expect(top(detail.hosted)).toContainText(note.shipmentNo)
    await expect(top(detail.hosted)).toContainText('签收信息')
    await button(detail.hosted, '返回').click()
    expect(await detail.calls()).toEqual(['finishPage'])
  })
}
