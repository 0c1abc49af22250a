/*
 * Tests of how lists ask for their rows and what becomes of rows that are out of date. Questions
 * are counted in the service's log or in the browser's own requests. To see a row while it is
 * grey, a test lets the change through but aborts the question that would refresh the list;
 * `tryAgain` then gets the same pattern, and the grey rows have to be gone.
 */
import type { Page } from '@playwright/test'
import { documentTabs } from '@/kw/documents/kinds'
import { processings } from '@/service/reminders'
import { expect, test } from './fixtures'
import { answer, button, findGoods, holdAnswers, save, settled, top, tryAgain } from './steps'

const LIST = '/pageC/docList/docList'

/** What is grey and takes no taps. */
const outdated = (page: Page) => top(page).locator('[data-place][inert], .record[inert]')

test('a list asks for what somebody comes to see, and once for each choice', async ({ page, service, signIn, open }) => {
  // Operations name the page either `pageindex` or `page`, and this reads whichever is there. The
  // numbers come in the order of asking, so a question that was asked twice shows as a repeated
  // number.
  const pagesOf = (operation: string) => service.log
    .filter((request) => request.operation === operation)
    .map(({ body }) => body as { page?: number, pageindex?: number }).map((asked) => asked.pageindex ?? asked.page)
  await signIn()
  await open('/pages/goods/goods')
  await expect(top(page).locator('.goods-card').first()).toBeVisible()
  // Counting waits until the page is quiet; otherwise a superfluous second question could still
  // come after the check.
  await settled(page)
  expect(pagesOf('HpSelectItem')).toEqual([1])
  await top(page).locator('.list-end').scrollIntoViewIfNeeded()
  await expect.poll(() => pagesOf('HpSelectItem')).toEqual([1, 2])

  await open('/pageC/CkGoodVolume/CkGoodVolume')
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await button(page, '仓库').click()
  await top(page).getByText('深圳中心仓').click()
  await expect(button(page, '深圳中心仓')).toBeVisible()
  await expect(top(page).locator('.list[inert]')).toHaveCount(0)
  await settled(page)
  // One first page for opening the list and one for the warehouse that was chosen. A choice that
  // asked twice would add a third 1.
  expect(pagesOf('hpsales')).toEqual([1, 1])
})

/**
 * The first entries are made from the document tabs, so a new tab is covered without a change
 * here. Other lists have to be added by hand.
 */
const LISTS = [
  ...documentTabs.map((_, tab) => `${LIST}?current=${tab}`),
  '/pages/goods/goods', '/pageA/publicGoods/publicGoods', '/pageB/goods/SelectGoods/SelectGoods', '/pageB/InventoryQuery/InventoryQuery',
  '/pageB/SerialNumQuery/SerialNumQuery', '/pageA/material/material', '/pageB/scrapList/scrapList', '/pageD/scrapGoods/scrapGoods',
  '/pageA/order/procurementDemandList/procurementDemandList', '/pageC/rejectedMessageList/rejectedMessageList', '/pageB/dw/dw',
  '/pageC/reminder/reminder', '/pageC/simpleAccount/simpleAccount', '/pageD/repurchase/chooseReplace/chooseReplace',
  '/pageB/componentPage/queryKW/queryKW', '/pageB/paramSetting/Location/Location', '/pageB/paramSetting/Staffmanagement/Staffmanagement',
  '/pageD/scrapckset/scrapckset', '/pageD/itemDefinition/itemDefinition', '/pageC/store/goodRank/goodRank',
  '/pageC/everyDayDetail/everyDayDetail', '/pageC/goodsType/goodsType', '/pageC/ranking/ranking', '/pageC/OutStatistics/OutStatistics',
  '/pageC/OutDate/OutDate', '/pageC/CkGoodVolume/CkGoodVolume', '/pageC/customVolume/customVolume', '/pageA/crkOrderInfo/crkOrderInfo',
]

test('lists go on with their second page', async ({ page, signIn, open }) => {
  // Triples the time limit, since one test walks through the whole array.
  test.slow()
  await signIn()
  let asked: string[] = []
  // The page number may be in the address or in the body, so both are joined for the search below.
  // The listener reads `asked` anew for each request and therefore follows the empty array that
  // every round of the loop assigns.
  page.on('request', (request) => asked.push(request.url() + request.postData()))
  await page.route('**/api/**', async (route) => {
    const response = await route.fetch()
    const json = await response.json() as Record<'resData' | 'ResData', { total?: number } | null | undefined>
    // The world may hold fewer rows than fill a page, so any total above zero is raised until a
    // second page seems to exist. The total stands under either spelling of the key, and lists
    // that are empty stay so.
    for (const answer of [json.resData, json.ResData]) if (answer?.total) answer.total = 5000
    await route.fulfill({ response, json })
  })
  for (const list of LISTS) {
    asked = []
    await open(list)
    await top(page).locator('.list-end').first().evaluate((end) => end.scrollIntoView())
    // Matches `page=2` as well as `"pageindex":2`, while the word boundary keeps page 20 out. The
    // route is passed as the message, so a failure names the list it belongs to.
    await expect.poll(() => asked.filter((question) => /page(index)?"?[=:]2\b/i.test(question)), list).not.toEqual([])
  }
  // Waits for handlers that are still fetching, which would otherwise go on after the test has
  // ended.
  await page.unrouteAll({ behavior: 'wait' })
})

test('a tap on a row leaves the list as it is; what was typed is in force with the chip that is tapped next', async ({ page, service, signIn, open }) => {
  await signIn()
  await open('/pageB/InventoryQuery/InventoryQuery')
  const first = top(page).locator('.goods-card').first()
  await expect(first).toBeVisible()
  const name = await first.locator('.name').innerText()
  await top(page).getByRole('searchbox').fill('卷尺')
  // The tap follows straight on the typing. It must fold the card that was under the finger, and
  // the typed text must not exchange the rows.
  await first.getByRole('button', { name: '收起' }).click()
  await expect(first).toContainText('展开')
  // Longer than a text waits where nothing was tapped.
  await page.waitForTimeout(400)
  await expect(first).toContainText(name)

  await button(page, '仅显示有库存').click()
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
  const wanted = { comlexserch: '卷尺', ishavestock: 'true' }
  // Both conditions have to be in one and the same request: the chip takes the typed text along.
  // Values in a query are text, hence 'true' in quotes.
  expect(service.log.map(({ query }) => query)).toContainEqual(expect.objectContaining(wanted))
})

test('a document that an action has changed is grey until fresh data have come', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world('审核仓储')!
  const document = world.stockDocuments.findLast(({ direction }) => direction === 1)!
  // Set in the world directly, before the list is opened, so that the document is among those with
  // status 3 and offers its confirmation.
  document.status = 3
  await signIn('admin', '审核仓储')
  await open(`${LIST}?cur=0&status=3`)
  const card = top(page).locator('.document-card', { hasText: document.mvdh })
  await expect(card).toBeVisible()
  // Set up only when the card is visible, so the first load succeeds and it is the refresh after
  // the action that fails.
  await page.route('**/apprkckhistoryquery_1_0', (route) => route.abort())
  await card.getByRole('button', { name: '确认入库' }).click()
  await answer(page, '是否已完成入库？')
  await expect(outdated(page)).toContainText(document.mvdh)
  // The server is already one step ahead, at status 4, while the screen still has the old card.
  // That is why the card must not take taps.
  expect(document.status).toBe(4)
  await tryAgain(page, '**/apprkckhistoryquery_1_0')
  // The list is opened for status 3 and the document now has 4, so fresh data no longer contain
  // it.
  await expect(card).toHaveCount(0)
})

test('the next document can be dealt with while the first one is on its way, and a colleague has been faster there', async ({
  page, service: { world }, signIn, open,
}) => {
  await signIn()
  await open('/pageA/order/purchaseList/purchaseList')
  const closures = button(page, '关闭')
  await expect(closures.nth(1)).toBeVisible()
  await settled(page)
  // The cards decide which orders are meant: their texts are read first, and the orders are then
  // looked up by the number that each text contains.
  const cards = await top(page).locator('.document-card').allInnerTexts()
  const [first, second] = [0, 1].map((place) => world.orders.find(({ orderindex }) => cards[place]!.includes(orderindex))!)
  // No answer gets through from here on, so the second closing is tapped and confirmed while the
  // first is still under way.
  const release = await holdAnswers(page, '**/api/**')
  for (const place of [0, 1]) {
    await closures.nth(place).click()
    await answer(page, '是否关闭单据？')
  }
  // Stands for the colleague: the first order loses a line after its closing was confirmed on the
  // screen, so the closing no longer fits the order and is refused. The second order is untouched
  // and closes all the same.
  first!.lines.pop()
  release()
  await answer(page, '单据刚刚有变动')
  await expect.poll(() => second!.isclose).toBe(true)
  expect(first!.isclose).toBe(false)
})

test('so is a record', async ({ page, service, signIn, open }) => {
  const { ioTypes } = service.world
  // A copy of an existing type under a name and an id of its own, put into the world before the
  // list is opened.
  ioTypes.push({ ...ioTypes.find(({ dirc }) => dirc === '入库')!, id: 9999, name: '样品入库', isDefault: false })
  await signIn()
  await open('/pageB/paramSetting/RK_CKsetting/RK_CKsetting')
  const removal = button(page, '删除 样品入库')
  await expect(removal).toBeVisible()
  // The list has loaded by now, so this catches only the question that follows the removal.
  await page.route('**/queryIotype*', (route) => route.abort())
  await removal.click()
  await answer(page, '确定删除该类型吗？')
  await expect(outdated(page)).toContainText('样品入库')
  await tryAgain(page, '**/queryIotype*')
  await expect(removal).toHaveCount(0)
})

test('so is whatever was changed over its list, or in a form of its own', async ({ page, service: { world }, signIn, open }) => {
  const partner = world.partners[0]!
  const processing = processings(world)[0]!
  processing.userId = world.users[0]!.id
  // For each entry, `change` is the request that alters the data, `list` is the one that fills the
  // list again, and `row` is the text that has to be found in grey. `make` goes the way of a user
  // up to the change; the loop below does the rest.
  const changes = [
    {
      change: 'companyedit', list: 'companyeditinit', row: partner.dwName,
      async make() {
        await open(`/pageB/dw/companyDetail/companyDetail?id=${partner.id}&tabIndex=0`)
        await button(page, '修改').click()
        await top(page).getByRole('textbox', { name: '单位地址' }).fill('新港路 8 号')
        await save(page)
        await answer(page, '修改单位成功')
      },
    },
    {
      change: 'addOrUpdateTransactionProcessAPP', list: 'getTransactionProcess', row: processing.note,
      async make() {
        await open(`/pageC/reminder/reminderDetail/reminderDetail?tid=${processing.reminder}&tab=records`)
        await button(page, '修改').click()
        await top(page).getByRole('textbox', { name: '处理备注' }).fill('换了滤芯')
        await save(page, '提交')
      },
    },
    {
      change: 'sethpckupperlimitandlowerlimit', list: 'gethpckupperandlowerinfo', row: '广州分仓',
      async make() {
        await open('/pages/goods/goods')
        await (await findGoods(page, '卷尺')).click()
        await button(page, '安全库存设置').click()
        await top(page).locator('.list-row', { hasText: '广州分仓' }).click()
        await top(page).getByRole('textbox', { name: '库存上限' }).fill('90')
        await save(page, '确定')
      },
    },
    {
      change: 'updateCK', list: 'queryCk', row: '广州分仓',
      async make() {
        await open('/pageB/paramSetting/CK_RK_CKsetting/CK_RK_CKsetting')
        await button(page, /^广州分仓/).click()
        await button(page, '修改').click()
        await top(page).getByRole('textbox', { name: '备注' }).fill('二楼')
        await save(page)
      },
    },
    {
      change: 'kwopreate', list: 'appkwoprateinit', row: '',
      async make() {
        await open('/pageA/undercarriage/undercarriage')
        await top(page).locator('.place:enabled').first().click()
        await save(page, '确定')
        await answer(page, '下架成功')
      },
    },
    {
      // His colleagues in the same group are not.
      change: 'deleteUser', list: 'getallappUser', row: /^访客\s*viewer/,
      async make() {
        await open('/pageA/userManage/userManage')
        await button(page, '访客 viewer').click()
        await save(page, '删除')
        await answer(page, '是否删除该用户？')
      },
    },
  ]
  await signIn()
  for (const { change, list, row, make } of changes) {
    // The list's question is cut off only when the change goes out, because `make` may have to
    // load that very list first. The route is awaited before the change continues, so the refresh
    // cannot slip through ahead of it.
    await page.route(`**/${change}`, async (route) => {
      await page.route(`**/${list}*`, (question) => question.abort())
      await route.continue()
    })
    await make()
    // `change` serves as the message, so that a failure tells which of the entries it was.
    await expect(outdated(page), change).toContainText(row)
    await tryAgain(page, `**/${list}*`)
    await expect(outdated(page), change).toHaveCount(0)
  }
})
