/*
 * Drives the stock-in and stock-out form in a browser against a service whose `World` the tests
 * read and change in the same process. A test prepares the world, signs in, opens the form by its
 * route and fills it in through the helpers. After a save it compares the screen with
 * `world.stockDocuments`, the ledger or the request bodies in the service's log. Documents and
 * goods taken from the world are live objects, so figures needed for comparison are read before
 * the save that moves them. Several tests abort, hold or repeat requests by routes, which have to
 * be registered before the click that sends the request.
 */
import type { Page } from '@playwright/test'
import { api } from '@/kw/api/urls'
import { parseTime } from '@/platform/dates'
import { callOperation } from '@/service/callOperation'
import type { Service } from '@/service/server'
import type { Goods, StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, configure, dropPage, findGoods, goodsCard, loseAnswer, plainGoods, save, scan, top, tryAgain } from './steps'

type Open = (route: string) => Promise<void>

/**
 * Its visibility is how the tests recognise a save that went through. It can be visible and still
 * disabled, as when the header of the saved document has not been loaded.
 */
const saved = (page: Page) => button(page, '再来一单')

/**
 * Takes the first item of that name. A name that the world lacks gives undefined despite the `!`,
 * and the test then fails where it reads a property.
 */
const goodsNamed = (world: World, name: string) => world.goods.find(({ hpmc }) => hpmc === name)!

/** In the warehouse of the documents. */
function stockOf(world: World, name: string): number {
  // No `kwid` is given, so the figure covers the locations together. The stock-out test relies on
  // this when it takes from two of them.
  return world.ledger.stockOf({ hpid: goodsNamed(world, name).id, ckid: world.warehouses[0]!.id })
}

/** What the client has sent to save documents. */
function saves({ log }: Service): Record<string, unknown>[] {
  // Attempts that the server answered with a question are in the log as well, in the order of
  // sending, so a test can compare a whole sequence of attempts.
  return log
    .filter(({ operation }) => ['addrk', 'addck', 'rkedit', 'ckedit'].includes(operation))
    .map(({ body }) => body as Record<string, unknown>)
}

async function openForm(page: Page, open: Open, query: string): Promise<void> {
  await open(`/pageC/addCkRk/addCkRk?${query}`)
  // Waiting here keeps a later check for something absent from passing merely because the form has
  // not been drawn yet.
  await expect(button(page, /其他信息/)).toBeVisible()
}

/** Adds one item to a form that has a warehouse. `enter` fills in what the line needs beside its quantity. */
async function addGoods(page: Page, name: string, quantity: number, enter?: () => Promise<void>): Promise<void> {
  await button(page, '选择货品').click()
  await takeGoods(page, name, quantity, enter)
}

/**
 * Starts in the goods picker that is already open. `addGoods` gets there by its button, the first
 * test by way of the question for a warehouse. `enter` runs between quantity and confirmation,
 * while the entry of the line is still open.
 */
async function takeGoods(page: Page, name: string, quantity: number, enter?: () => Promise<void>): Promise<void> {
  const goods = await findGoods(page, name)
  const again = button(page, '再次选择')
  // `isVisible` answers at once instead of waiting, so the result of `findGoods` has to be on the
  // screen by now. The other button matters for goods that are chosen a second time, like the two
  // lines of 卷尺 in the stock-out test.
  await (await again.isVisible() ? again : goods).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill(String(quantity))
  await enter?.()
  await button(page, '确定').click()
  await button(page, '添加完成').click()
}

async function chooseWarehouse(page: Page, name = '深圳中心仓'): Promise<void> {
  await button(page, /^仓库/).click()
  await top(page).getByText(name).click()
  // What follows depends on the warehouse, so the helper returns once the form has taken it over,
  // not right after the tap.
  await expect(button(page, /^仓库/)).toContainText(name)
}

test.beforeEach(({ service }) => {
  // Lines then need no entry for `hpsx` and meet no limit. This reaches `service.world` alone:
  // tests that sign in to 审核仓储 clear `hpsx` in that world themselves, and the stock-out test sets
  // its own limit afterwards.
  for (const goods of service.world.goods) Object.assign(goods, { hpsx: null, cklimitmsl: null })
})

test('a stock-in moves the stock, and one more document begins with its header', async ({ page, service, signIn, open }) => {
  const { world } = service
  const before = { water: stockOf(world, '矿泉水'), tape: stockOf(world, '卷尺') }
  const batch = world.batches.find(({ hpid }) => hpid === goodsNamed(world, '矿泉水').id)!.batchCode
  await signIn()
  await openForm(page, open, 'pageType=rk')

  await button(page, '选择货品').click()
  // Goods cannot be picked before a warehouse is known. Once it is chosen, the picker opens
  // without another tap, which is why `takeGoods` follows and not `addGoods`.
  await answer(page, '请选择仓库', '确定')
  await top(page).getByText('深圳中心仓').click()
  await takeGoods(page, '矿泉水', 24, () => scan(page, '扫描批次', batch))
  await button(page, '选择货品').click()
  // The second item is found by its code instead of by name, so the steps of `takeGoods` are
  // written out here.
  await scan(page, '扫一扫', goodsNamed(world, '卷尺').hptm)
  await goodsCard(page, '卷尺').click()
  await top(page).getByRole('dialog').getByRole('textbox', { name: '数量' }).fill('6')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  // The two lines add up: 24 + 6 = 30.
  await expect(button(page, '已选货品')).toContainText('30')

  await top(page).getByRole('textbox', { name: '供应商' }).fill('路过的供应商')
  // Fails the first query for the header of the saved document. With `times: 1` the route is used
  // up after that, so the retry below reaches the server.
  await page.route('**/rkckmainquery*', (route) => route.abort(), { times: 1 })
  await save(page)
  await expect(saved(page)).toBeVisible()
  // The next document takes its header from this one, so the button has to wait for it. The save
  // itself succeeded, and the screen must say so without speaking of a failure.
  await expect(button(page, '再来一单')).toBeDisabled()
  await expect(top(page)).toContainText('已保存')
  await expect(top(page)).not.toContainText('失败')
  await button(page, /重试$/).click()
  const document = world.stockDocuments.at(-1)!
  await expect(top(page)).toContainText(document.mvdh)
  await expect(top(page)).toContainText('路过的供应商')
  expect({ water: stockOf(world, '矿泉水'), tape: stockOf(world, '卷尺') })
    .toEqual({ water: before.water + 24, tape: before.tape + 6 })
  // Lines keep the order in which they were entered, and the one without a scanned batch is stored
  // with an empty text.
  expect(document.lines.map(({ batchcode }) => batchcode)).toEqual([batch, ''])

  await button(page, '查看单据详情').click()
  await expect(top(page)).toContainText(document.mvdh)
  await top(page).getByText('货品明细').click()
  await expect(top(page)).toContainText('矿泉水')
  await expect(top(page).locator('footer')).toContainText('30')
  await page.goBack()
  await button(page, '再来一单').click()
  await expect(top(page).getByRole('textbox', { name: '供应商' })).toHaveValue('路过的供应商')
  await expect(button(page, /^仓库/)).toContainText('深圳中心仓')
  // The header has come over, but no goods have, and the form does not offer to save yet.
  await expect(button(page, '保存')).toHaveCount(0)
  await page.goBack()

  await button(page, '完成').click()
  await button(page, '货品').click()
  await top(page).getByRole('searchbox').fill('卷尺')
  await button(page, '查询').click()
  // Without a `ckid` this is the stock in the warehouses together, while the statistics below are
  // compared with the warehouse of the document.
  await expect(top(page)).toContainText(`库存 ${world.ledger.stockOf({ hpid: goodsNamed(world, '卷尺').id })}`)
  await button(page, '统计').click()
  await expect(top(page)).toContainText(String(world.ledger.stockOf({ ckid: document.ckid })))
})

test('a stock-out above the stock asks, is saved once, and asks again the next time', async ({ page, service, signIn, open }) => {
  const { world } = service
  const [first, second] = placesOf(world, '卷尺')
  // Zero counts as a limit, unlike the null set before the test, so whatever quantity goes out
  // exceeds it and brings up the second question.
  goodsNamed(world, '卷尺').cklimitmsl = 0
  const before = stockOf(world, '卷尺')
  const count = world.stockDocuments.length
  await signIn()
  await openForm(page, open, 'pageType=ck')
  await chooseWarehouse(page)
  // Five more than lie on that location, which brings up the question about missing stock. If 10
  // lie there, 15 are asked for.
  await addGoods(page, '卷尺', first!.msl + 5, () => scan(page, '扫描库位', first!.name))
  await addGoods(page, '卷尺', 1, () => scan(page, '扫描库位', second!.name))

  await save(page)
  await answer(page, /库存不足.*是否强制出库/, '确定')
  await answer(page, '超出出库限额', '确定')
  await expect(saved(page)).toBeVisible()
  expect(world.stockDocuments).toHaveLength(count + 1)
  // The lines took `msl + 5` and 1, together `msl + 6`. With 10 on the first location the stock
  // falls by 16, though the document was sent three times.
  expect(stockOf(world, '卷尺')).toBe(before - first!.msl - 6)

  await page.goBack()
  await save(page)
  await answer(page, '是否强制出库', '取消')
  // Three attempts belong to the first save: plain, with the first consent, then with both. The
  // fourth is plain again, because consent given for one save must not carry over to the next. It
  // is cancelled, so the number of documents stays.
  expect(saves(service).map(({ isconfirm, isLimitDocComfirm }) => [isconfirm, isLimitDocComfirm]))
    .toEqual([[undefined, undefined], [true, undefined], [true, true], [undefined, undefined]])
  expect(world.stockDocuments).toHaveLength(count + 1)
})

/** Locations of the first warehouse on which the goods lie. */
function placesOf(world: World, name: string): { name: string, msl: number }[] {
  const hpid = goodsNamed(world, name).id
  // Maps the id of a location to the quantity of these goods on it, within the first warehouse.
  const stock = world.ledger.stockBy('kwid', { hpid, ckid: world.warehouses[0]!.id })
  // A location missing from the map counts as 0 and drops out, which is what makes the `!` after
  // it valid. The result follows the order of `world.locations`, not the quantities.
  return world.locations.filter(({ id }) => (stock.get(id) ?? 0) > 0).map(({ id, name }) => ({ name, msl: stock.get(id)! }))
}

test('goods chosen for one document stay out of another that is still open', async ({ page, signIn, open }) => {
  await signIn()
  await openForm(page, open, 'pageType=rk')
  await chooseWarehouse(page)
  await addGoods(page, '卷尺', 6)
  // The extra parameter makes this route differ from the first one, which stays open beneath it.
  await open('/pageC/addCkRk/addCkRk?pageType=rk&other=true')
  await chooseWarehouse(page)
  await addGoods(page, '反光背心', 200)
  await expect(button(page, '已选货品')).toContainText('200')
  await page.goBack()
  // The first form must show its own 6, neither the 200 of the other form nor a sum of 206.
  await expect(button(page, '已选货品')).toContainText('数量6')
})

// Takes one form through three saves: one refused for its number, one whose answer gets lost, and
// one that succeeds. The entries must survive the first two unchanged.
test('what the server refuses or never answers stays in the form, and two taps save once', async ({ page, service, signIn, open }) => {
  const { world } = service
  const count = world.stockDocuments.length
  await signIn()
  await openForm(page, open, 'pageType=rk')
  await chooseWarehouse(page)
  await addGoods(page, '卷尺', 6)
  const supplier = world.partners.find(({ dwHeadType }) => dwHeadType === 2)!
  await button(page, '点击选择 供应商').click()
  await top(page).getByRole('searchbox').fill(supplier.dwName)
  await button(page, '查询').click()
  await top(page).getByText(supplier.dwName).click()
  await button(page, /其他信息/).click()
  // A locator is looked up anew at each use, so this one still serves after the refusal below.
  const number = top(page).getByRole('textbox', { name: '单据编号' })
  await number.fill(world.stockDocuments[0]!.mvdh)
  // Per cent sign, ampersand and, further down, the hash have a meaning in URLs. The text must
  // come back unchanged in the form and in the stored document.
  await top(page).getByRole('textbox', { name: '备注' }).fill('轻放 100% & 易碎')

  await save(page)
  await answer(page, '已存在', '确定')
  await number.fill('A&B #1')

  let lose!: () => void
  // The executor runs at once, so `lose` is assigned before it is called. The request hangs until
  // then, which gives the test time to go back while the save is under way.
  const loss = new Promise<void>((resolve) => { lose = resolve })
  await page.route('**/api/RKCk/addrk', (route) => loss.then(() => route.abort()))
  await save(page)
  await page.goBack()
  lose()
  await answer(page, '请求失败，请检查网络或联系管理员', '确定')
  // Going back during the save must not have closed the form: it is still on top with its
  // contents.
  await expect(top(page).getByRole('textbox', { name: '备注' })).toHaveValue('轻放 100% & 易碎')
  await expect(button(page, '已选货品')).toContainText('6')
  await page.unroute('**/api/RKCk/addrk')

  await save(page)
  // The aborted request never reached the server, but the client cannot tell this from a lost
  // answer, so it asks before it sends again. Looking at the list first leaves the question open
  // for the next attempt.
  await answer(page, '可能已经保存成功', '查看')
  await expect(top(page).locator('.document-list')).toBeVisible()
  await page.goBack()
  // Two quick taps must lead to one question and one document, which the count below confirms.
  await button(page, '保存').dblclick()
  await answer(page, '可能已经保存成功', '继续提交')
  await expect(saved(page)).toBeVisible()
  expect(world.stockDocuments).toHaveLength(count + 1)
  const { lines: [line], ...document } = world.stockDocuments.at(-1)!
  // The form was given neither date nor type: the date is the day of the world's clock, the type
  // the `inact` of the warehouse. Contact and telephone come from the chosen supplier, and
  // references left empty are stored as 0.
  expect(document).toMatchObject({
    direction: 1, status: 4, mvdh: 'A&B #1', mvdt: parseTime(world.now(), '{y}-{m}-{d}'), bz: '轻放 100% & 易碎',
    ckid: world.warehouses[0]!.id, actType: world.warehouses[0]!.inact, depid: 0, projectid: 0, orderid: 0,
    dwid: supplier.id, dwName: supplier.dwName, lyr: supplier.lxr, tel: supplier.tel, jbr: '',
  })
  // The amount follows from quantity and price: at a `dj` of 2.5, six pieces give a `zj` of 15.
  expect(line).toMatchObject({ hpid: goodsNamed(world, '卷尺').id, msl: 6, zj: 6 * line!.dj })
})

test('a copy takes pictures over, and its source keeps all of its own', async ({ page, service, signIn, open }) => {
  const { world } = service
  const source = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  // Pictures of stock-ins are those of type 1 whose `hpid` is the id of the document. `filter`
  // returns a new array, so sorting it leaves the world's own order alone.
  const namesOf = ({ id }: Pick<StockDocument, 'id'>) => world.pictures
    .filter(({ type, hpid }) => type === 1 && hpid === id)
    .sort((a, b) => a.ord - b.ord)
    .map(({ fileName }) => fileName)
  for (const [place, fileName] of ['one.svg', 'two.svg', 'note.pdf'].entries()) {
    // An existing picture serves as template. `entries` counts from 0, so the three get `ord` 1, 2
    // and 3.
    world.pictures.push({ ...world.pictures[0]!, id: world.nextId(), type: 1, hpid: source.id, fileName, ord: place + 1 })
  }
  await signIn()
  // A document number without `edit=true` opens a copy. The last two parameters ask for amounts
  // and pictures to come along.
  await openForm(page, open, `pageType=rk&mvdh=${source.mvdh}&copyMoney=1&copyPic=1`)
  await expect(top(page)).toContainText('note.pdf')
  await button(page, '删除 1').click()
  // Listening starts before the click, as the event could otherwise pass unnoticed. The same order
  // is kept for the upload in the edit test.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加图片').click()
  await (await chooser).setFiles({ name: 'new.png', mimeType: 'image/png', buffer: Buffer.from(pixel, 'base64') })
  await expect(button(page, '图片 2')).toBeVisible()

  let release!: () => void
  const isHeldUp = new Promise<void>((resolve) => { release = resolve })
  // Holds the upload of the new picture until `release` is called, while the next route fails the
  // first request that copies the old ones.
  await page.route(`**${api.edithpimg_2_0}*`, (route) => isHeldUp.then(() => route.continue()))
  await page.route(`**${api.copydocimagedelandord}`, (route) => route.abort(), { times: 1 })
  await save(page)
  // The two are `two.svg` and `note.pdf`, which were to be copied. `new.png` is still held up and
  // does not count as failed. The second try succeeds because the failing route was good for one
  // request.
  await answer(page, '2张图片未能保存', '重新上传')
  await expect(saved(page)).toBeEnabled()
  const copy = world.stockDocuments.at(-1)!
  // Uploads that take long let taps through.
  await saved(page).dispatchEvent('click')
  await expect(button(page, /其他信息/)).toBeVisible()
  release()
  // `namesOf` reads the world once and does not poll, so the screen has to show the second picture
  // before the comparison.
  await expect(button(page, '图片 2')).toBeVisible()
  // The new picture stands behind the remaining image and before the document file, and has become
  // a JPEG. Removing `one.svg` from the form must not have touched the source.
  expect(namesOf(copy)).toEqual(['two.svg', 'new.jpg', 'note.pdf'])
  expect(namesOf(source)).toEqual(['one.svg', 'two.svg', 'note.pdf'])
  const { ckid, actType, depid, dwid, dwName, lyr, jbr, tel, projectid, bz, custom } = source
  expect(copy).toMatchObject({ ckid, actType, depid, dwid, dwName, lyr, jbr, tel, projectid, bz, custom, orderid: 0 })
  expect(copy.lines.map(({ hpid, msl, zj }) => [hpid, msl, zj])).toEqual(source.lines.map(({ hpid, msl, zj }) => [hpid, msl, zj]))
})

/**
 * The test above can use this constant although it is declared later, since test bodies run after
 * the module has been evaluated.
 */
const pixel = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

test('an audited company gives date and stock with the audit', async ({ page, service, signIn, open }) => {
  const world = service.cloud.worlds.find(({ companyName }) => companyName === '审核仓储')!
  // Under these settings a saved stock-in has status 0 and no date, and leaves the stock as it
  // was. The audit at the end supplies all three.
  configure(world, { 入库单据确认: '0', 钉钉审核: '0' })
  const before = stockOf(world, '矿泉水')
  for (const goods of world.goods) goods.hpsx = null
  await signIn('admin', '审核仓储')
  await openForm(page, open, 'pageType=rk')
  await expect(button(page, /^单据日期/)).toContainText('未选择以审核时间为准')
  await chooseWarehouse(page, '主仓')
  const batch = world.batches.find(({ hpid }) => hpid === goodsNamed(world, '矿泉水').id)!.batchCode
  await addGoods(page, '矿泉水', 24, () => scan(page, '扫描批次', batch))
  await save(page)
  await expect(saved(page)).toBeVisible()
  const document = world.stockDocuments.at(-1)!
  expect([document.mvdt, document.status, stockOf(world, '矿泉水')]).toEqual(['', 0, before])

  await button(page, '查看单据详情').click()
  await button(page, '审核').click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('审核成功')).toBeVisible()
  // `document` is the object in the world, so it shows the effect of the audit without being
  // fetched again. The date is checked by its form alone.
  expect([document.mvdt, document.status, stockOf(world, '矿泉水')])
    .toEqual([expect.stringMatching(/^\d{4}-\d\d-\d\d$/), 4, before + 24])
})

test('an edit keeps what identifies the document and offers the approval', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 钉钉审核: '1' })
  const document = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  // An empty remark together with a required field makes the first save fail on validation, before
  // the form is filled in properly.
  document.bz = ''
  for (const row of world.fieldDisplay) {
    if (row.tablename === 'apprk' && row.clumnname === 'bz') row.isrequired = true
  }
  await signIn()
  // Without `times` the route keeps failing, so the document cannot be loaded until `tryAgain` is
  // given the same pattern.
  await page.route(`**${api.rkckbind}*`, (route) => route.abort())
  await open(`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${document.mvdh}&edit=true`)
  // An edit without its document must offer nothing to fill in, as it could otherwise overwrite
  // data that the user has not seen.
  await expect(button(page, '选择货品')).toBeDisabled()
  await expect(top(page).getByRole('textbox')).toHaveCount(0)
  await tryAgain(page, `**${api.rkckbind}*`)
  await expect(top(page).getByRole('textbox', { name: '单据编号' })).toBeDisabled()
  await save(page)
  await expect(page.getByText('备注不能为空')).toBeVisible()
  await top(page).getByRole('textbox', { name: '备注' }).fill('改过了')
  await choosePhotos(page, [{ name: 'new.jpg' }])
  const upload = page.waitForRequest(`**${api.edithpimg_2_0}*`)
  await save(page)
  await answer(page, '修改成功', '确定')
  // The server tells pictures of a change by the sign of their document's id.
  const { searchParams } = new URL((await upload).url())
  // For a document with id 57, the upload has to carry `hpid` -57.
  expect(JSON.parse(searchParams.get('jsondata')!)).toMatchObject({ hpid: -document.id, type: 1 })
  await answer(page, '是否发起钉钉审核?', '取消')
  await expect(page).toHaveURL(/pages\/index/)
  expect(document).toMatchObject({ bz: '改过了', status: 4 })
})

test('who may not see prices copies quantities, and moves the goods to a warehouse without their old locations', async ({ page, service, signIn, open }) => {
  const { world } = service
  const [from, to] = world.warehouses
  // The copy moves from one warehouse to the other, so this user needs access to both.
  world.users.find(({ userid }) => userid === 'keeper')!.ckids = [from!.id, to!.id]
  // Documents with serial numbers are passed over, and the source has to lie in the warehouse that
  // the copy leaves.
  const source = world.stockDocuments.findLast(({ direction, status, ckid, lines }) =>
    direction === 1 && status === 4 && ckid === from!.id && lines.every(({ serialNos }) => !serialNos.length))!
  await signIn('keeper')
  await openForm(page, open, `pageType=rk&mvdh=${source.mvdh}&copyMoney=2`)
  await expect(button(page, '已选货品')).toContainText('数量')
  await expect(button(page, '已选货品')).not.toContainText('金额')
  await expect(button(page, '设置')).toHaveCount(0)

  await chooseWarehouse(page, to!.ckName)
  await save(page)
  await expect(saved(page)).toBeVisible()
  const copy = world.stockDocuments.at(-1)!
  expect(copy.ckid).toBe(to!.id)
  // Locations belong to a warehouse, so those of the source mean nothing in the new one and are
  // reset to 0.
  expect(copy.lines).toMatchObject(source.lines.map(({ hpid, msl }) => ({ hpid, msl, kwid: 0 })))
  const { crklist } = service.log.findLast(({ operation }) => operation === 'addrk')!.body as { crklist: Record<string, unknown>[] }
  // `Number` accepts 0 and '0' alike, while a field that was not sent becomes NaN and fails the
  // comparison. The tax rate is kept, the prices and amounts go out as 0.
  expect(crklist.map(({ dj, zj, taxrate, taxdj, taxzj }) => [dj, zj, taxrate, taxdj, taxzj].map(Number)))
    .toEqual(source.lines.map((line) => [0, 0, line.taxrate, 0, 0]))
})

test('what a colleague has saved meanwhile stays, and no item stands there twice', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0', 入库单据审核: '1', 单据审核: '1' })
  const [one, two, three] = plainGoods(world) as [Goods, Goods, Goods]
  // Both calls by the colleague use this body, with a fixed first line and a variable quantity in
  // the second.
  const body = (msl: number) => ({
    mvdt: '2024-03-05', ckid: world.warehouses[0]!.id, acttype: '采购入库', crklist: [{ hpid: one.id, msl: 3 }, { hpid: two.id, msl }],
  })
  const { resData: mid } = callOperation(service, world, 'addrk', body(1))
  const document = world.stockDocuments.find(({ id }) => id === mid)!
  await signIn()
  await openForm(page, open, `pageType=rk&edit=true&mvdh=${document.mvdh}`)
  await button(page, /已选/).click()
  // Raises the first item from 3 to 4, the only change to an existing line in this form.
  await goodsCard(page, one.hpmc).getByRole('button', { name: '+' }).click()
  await page.goBack()
  await addGoods(page, three.hpbm, 7)

  // The colleague saves while the form is open: the second item now has 20, though the form was
  // loaded with 1.
  callOperation(service, world, 'rkedit', { ...body(20), mid, mvdh: document.mvdh })
  await page.route(`**${api.rkedit}*`, async (route) => {
    // The server carries out the change, and only then does the client see a failure. The second
    // save therefore meets a document that already has its changes.
    await route.fetch()
    await route.abort()
  }, { times: 1 })
  await save(page)
  await answer(page, '请求失败')
  await save(page)
  await answer(page, '修改成功')
  // The 4 comes from the form, and the 20 from the colleague, because the form never touched that
  // line. The added item appears once with 7, although it was sent twice.
  expect(document.lines).toMatchObject([{ hpid: one.id, msl: 4 }, { hpid: two.id, msl: 20 }, { hpid: three.id, msl: 7 }])
})

test('a form whose page goes in the moment of its save knows that an answer is missing', async ({ page, service, signIn, open }) => {
  const count = service.world.stockDocuments.length
  await signIn()
  await openForm(page, open, 'pageType=rk')
  await chooseWarehouse(page)
  await addGoods(page, '卷尺', 3)
  await page.route('**/api/RKCk/addrk', async (route) => {
    await route.fetch()
    // The save has been carried out, but its answer is not passed on before the page goes. The
    // reload is not awaited, so the handler can end.
    void page.reload()
  }, { times: 1 })
  await save(page)
  // Nothing on the screen tells when the server is done, so the count is polled.
  await expect.poll(() => service.world.stockDocuments.length).toBe(count + 1)
  await expect(button(page, '已选货品')).toContainText('3')
  await save(page)
  await answer(page, '可能已经保存成功', '查看')
  await expect(top(page).locator('.document-list')).toBeVisible()
})

test('a document whose answer was lost is found where it stands, and the next form asks, too', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world('审核仓储')!
  for (const goods of world.goods) goods.hpsx = null
  const count = world.stockDocuments.length
  await signIn('admin', '审核仓储')
  // Used for two forms with the same warehouse and goods. The second must ask about the lost
  // answer of the first.
  const enter = async () => {
    await openForm(page, open, 'pageType=rk')
    await chooseWarehouse(page, '主仓')
    await addGoods(page, '卷尺', 3)
  }
  await enter()
  await button(page, /^单据日期/).click()
  // A date far back puts the document outside the current year. The list opened by 查看 must still
  // show it, and as its first card.
  const lastYear = String(new Date().getFullYear() - 1)
  await page.getByRole('dialog').getByText(lastYear, { exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(button(page, /^单据日期/)).toContainText(lastYear)
  await loseAnswer(page, 'api/RKCk/addrk')
  await save(page)
  await answer(page, '请求失败')
  // The answer was lost, not the request: the document is already in the world.
  const document = world.stockDocuments.at(-1)!
  await save(page)
  await answer(page, '可能已经保存成功', '查看')
  await expect(top(page).locator('.document-card').first()).toContainText(document.mvdh)
  await page.goBack()
  // This time the request itself is stopped, so no second document comes into being here.
  await page.route('**/api/RKCk/addrk', (route) => route.abort(), { times: 1 })
  await save(page)
  await answer(page, '可能已经保存成功', '继续提交')
  await answer(page, '请求失败')
  await page.goBack()

  await enter()
  await dropPage(page)
  await save(page)
  await answer(page, '可能已经保存成功', '继续提交')
  await expect(saved(page)).toBeVisible()
  // The first save, whose answer was lost, and the last one make two. The aborted attempt between
  // them adds none.
  expect(world.stockDocuments).toHaveLength(count + 2)
})

test('a form that is open while the client is updated still has its pickers, and the result of its save', async ({ page, service, signIn, open }) => {
  const count = service.world.stockDocuments.length
  await signIn()
  await openForm(page, open, 'pageType=rk')
  // Without the home screen, which fetches much of the client, too.
  const hasAll = page.waitForResponse(/DateColumns.*js$/)
  await page.reload()
  await hasAll
  // From here on a script that is requested late gets a 404, so the pickers and the result screen
  // must work with what has been loaded.
  await page.route('**/assets/**', (route) => route.fulfill({ status: 404 }))
  await chooseWarehouse(page)
  await addGoods(page, '卷尺', 3, async () => {
    await button(page, /^库位/).click()
    await top(page).getByText('A-01').click()
  })
  await save(page)
  await expect(saved(page)).toBeVisible()
  expect(service.world.stockDocuments).toHaveLength(count + 1)
})

test('a form and its goods outlive that the phone drops the page while its camera is open', async ({ page, service, signIn, open }) => {
  await signIn()
  await openForm(page, open, 'pageType=rk')
  await chooseWarehouse(page)
  await addGoods(page, '卷尺', 3)
  await button(page, '选择货品').click()
  await findGoods(page, '卷尺')
  // The event is sent by hand before the reload, which then discards what the page held in memory.
  // Form and open picker have to come back from what was stored.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.reload()
  await expect(top(page).locator('.goods-card').first()).toBeVisible()
  await button(page, '添加完成').click()
  await expect(button(page, /^仓库/)).toContainText('深圳中心仓')
  await save(page)
  await expect(saved(page)).toBeVisible()
  expect(saves(service).at(-1)).toMatchObject({ crklist: [{ hpmc: '卷尺', msl: 3 }] })
})

test('the warehouse that is chosen again changes nothing, and another one names the type that it brings', async ({
  page, service: { world }, signIn, open,
}) => {
  const [first, second] = world.warehouses
  second!.outact = '其他出库'
  const goods = plainGoods(world)[0]!
  // Two pieces are going to be taken, so a shelf with more than 2 is needed to avoid the question
  // about missing stock.
  const shelf = world.locations.find(({ id }) => world.ledger.stockOf({ hpid: goods.id, ckid: first!.id, kwid: id }) > 2)!
  // Some servers write ids as texts, here and there.
  let isText = false
  await page.route('**/queryckrightcontrol*', async (route) => {
    const response = await route.fetch()
    const text = await response.text()
    // The first answer passes unchanged and later ones turn `"id":12` into `"id":"12"`. The
    // warehouse chosen again thus has the same id in another type, and a strict comparison would
    // take it for a different one.
    await route.fulfill({ response, body: isText ? text.replace(/"id":(\d+)/g, '"id":"$1"') : text })
    isText = true
  })
  await signIn()
  await openForm(page, open, 'pageType=ck')
  await chooseWarehouse(page)
  await addGoods(page, goods.hpbm, 2, () => scan(page, '扫描库位', shelf.name))
  await button(page, /^类型/).click()
  await page.getByRole('dialog').getByText('资产领用').click()
  await chooseWarehouse(page)
  // Type and location were entered by hand and would be lost if the same warehouse were treated as
  // a change.
  await expect(button(page, /^类型/)).toContainText('资产领用')
  await button(page, '已选货品').click()
  await expect(goodsCard(page, goods.hpmc)).toContainText(shelf.name)
  await page.goBack()
  await chooseWarehouse(page, second!.ckName)
  await expect(page.getByText('类型已改为其他出库')).toBeVisible()
})

test('a form that stays open over midnight is dated on the day of its save, and can be turned to it', async ({
  page, service, signIn, open,
}) => {
  const goods = plainGoods(service.world)[0]!
  const now = new Date()
  // The constructor of `Date` carries over the ends of months: on 1 March an offset of -1 asks for
  // day 0, which is the last day of February.
  const days = [-1, 0].map((offset) => parseTime(new Date(now.getFullYear(), now.getMonth(), now.getDate() + offset), '{y}-{m}-{d}')!)
  const [yesterday, today] = days as [string, string]
  await page.clock.setSystemTime(`${yesterday}T23:59:00`)
  await signIn()
  await openForm(page, open, 'pageType=rk')
  await chooseWarehouse(page)
  // The first round begins with a form opened by its route, the second with one made from the
  // saved document. The label tells in a failure which round it was.
  for (const form of ['new', 'one more']) {
    await expect(button(page, /^单据日期/), form).toContainText(yesterday)
    await page.clock.setSystemTime(now)
    await addGoods(page, goods.hpbm, 2)
    await save(page)
    await expect(saved(page)).toBeVisible()
    // The form showed yesterday when it was opened, and nobody chose that date, so the save sends
    // the current day.
    expect(saves(service).at(-1), form).toMatchObject({ mvdt: today })

    // The clock goes back before the next form is opened, so that this one, too, starts on the eve
    // of its save.
    await page.clock.setSystemTime(`${yesterday}T23:59:00`)
    await button(page, '再来一单').click()
  }
  await expect(button(page, /^单据日期/)).toContainText(yesterday)
  await page.clock.setSystemTime(now)
  await button(page, /^单据日期/).click()
  await page.getByRole('button', { name: '今天' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(button(page, /^单据日期/)).toContainText(today)
})
