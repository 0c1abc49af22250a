/*
 * Builds documents line by line on the selection screen and in the cart, by tap, by typing and by
 * scan, and checks that quantity, location, batch and price land in the line they were meant for.
 * Tests set the company's options first, then sign in and open a screen: by address, or with
 * ready-made lines through `openWith`. A recurring pattern holds back the server's answers, lets
 * the user go on, and releases them, because a scan takes effect only when its answer is there
 * while typing does not wait for it.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { answer, button, configure, dropPage, field, findGoods, goBackLater, goodsCard, holdAnswers, plainGoods, scan, scanAndGoOn, settled, top } from './steps'

const SELECTION = '/pageB/goods/SelectGoods/SelectGoods'
const CART = '/pageB/goods/SelectGoods/goodCar/goodCar'

/** One line per goods, stepped in the list. */
const simple = { 批次: '0', 禁止明细货品重复: '0', 启用可用库存: '0', 是否启用序列号: '0' }

/**
 * Writes objects as JSON and everything else as plain text, then escapes the value: { pageType:
 * 'cg', ckid: 0 } becomes ?pageType=cg&ckid=0.
 */
function address(path: string, query: Record<string, unknown>): string {
  const texts = Object.entries(query).map(([key, value]) => {
    return `${key}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : String(value))}`
  })
  return `${path}?${texts.join('&')}`
}

/** No link can bring lines to a screen: they come from another one, and a reload finds them in the history. */
async function openWith(page: Page, values: Record<string, object[]>, screen: string): Promise<void> {
  // Adds the lines to the current history entry and keeps the router's other state. `replaceState`
  // alone tells the client nothing; the reload afterwards makes it start on this screen and read
  // them.
  await page.evaluate(([lines, hash]) => {
    window.history.replaceState({ ...window.history.state, key: 'lines', values: lines }, '', hash)
  }, [values, `#${screen}`] as const)
  await page.reload()
}

function openCart(page: Page, query: Record<string, unknown>, result: object[]): Promise<void> {
  return openWith(page, { result }, address(CART, query))
}

async function enterQuantity(page: Page, quantity: string): Promise<void> {
  await top(page).getByRole('textbox', { name: '数量' }).fill(quantity)
}

/**
 * More than one 确定 can be on the screen; the last in the document is taken.
 */
const confirm = (page: Page) => top(page).getByRole('button', { name: '确定' }).last().click()

test('the same goods in two lines: each can go without the other, and takes the quantity that is typed after its scan', async ({ page, service, signIn, open }) => {
  // With 禁止明细货品重复 at '1' the same item can be chosen again for a line of its own, which the cards
  // offer as 再次选择.
  configure(service.world, { ...simple, 禁止明细货品重复: '1', 匹配方式: '1' })
  const [tape, hammer] = ['卷尺', '羊角锤'].map((name) => service.world.goods.find(({ hpmc }) => hpmc === name)!.hptm) as [string, string]
  const quantity = top(page).getByRole('dialog').getByRole('textbox', { name: '数量' })
  await signIn()
  await open(address(SELECTION, { pageType: 'cg', ckid: 0 }))
  await scan(page, '扫一扫', tape)
  // No field is tapped before this: the digits have to land in the quantity of the sheet that the
  // scan opened.
  await page.keyboard.type('2', { delay: 120 })
  await expect(quantity).toHaveValue('2')
  await confirm(page)
  await goodsCard(page, '卷尺').getByRole('button', { name: '再次选择' }).click()
  await enterQuantity(page, '3.5')
  await confirm(page)
  // Two lines of 2 and 3.5 are shown as one sum on the card.
  await expect(goodsCard(page, '卷尺')).toContainText('再次选择×5.5')
  await expect(quantity).toBeHidden()

  // What was typed before the answers: a sheet opens for the last scan only.
  const release = await holdAnswers(page, /HpSelectItem/)
  // Both codes and their quantities go in while no answer is there. On release only 卷尺, the last
  // one, opens its sheet, and 4 stays with 羊角锤 as a waiting row, which 添加完成 then names.
  await scanAndType(page, hammer, '4')
  await scanAndType(page, tape, '1')
  release()
  await expect(quantity).toHaveValue('1')
  await button(page, '取消').click()
  await button(page, '添加完成').click()
  await answer(page, `${hammer} × 4`)
  await awaited(page, hammer).getByRole('button', { name: '删除' }).click()

  await top(page).getByRole('button', { name: '已选货品' }).click()
  await expect(goodsCard(page, '卷尺')).toHaveCount(2)
  await goodsCard(page, '卷尺').nth(1).getByRole('button', { name: '删除' }).click()
  // The `$` keeps a quantity such as ×20 from passing for ×2.
  await expect(goodsCard(page, '卷尺')).toHaveText(/×2$/)
  await page.goBack()
  await expect(goodsCard(page, '卷尺')).toContainText('×2')
})

test('a document that came with an item twice can be corrected, though it must not repeat any more', async ({ page, service, signIn }) => {
  configure(service.world, { ...simple, 批次: '1' })
  const [plain, batched] = ['卷尺', '矿泉水'].map((name) => service.world.goods.find(({ hpmc }) => hpmc.includes(name))!)
  // Yields two lines for one item, with 2 and 3 pieces; `fields` goes into both, which gives them
  // the same batch where one is passed.
  const twice = ({ id, hpmc }: typeof plain, fields = {}) => [2, 3].map((msl) => ({ hpid: id, hpmc, msl, ...fields }))
  await signIn()
  await openWith(page, { MxResult: twice(plain) }, address(SELECTION, { pageType: 'cg', ckid: 0 }))
  await findGoods(page, '卷尺')
  await goodsCard(page, '卷尺').click()
  await top(page).locator('.info-card', { hasText: '数量3' }).click()
  await enterQuantity(page, '4')
  await confirm(page)
  // The second line went from 3 to 4 and the first kept 2, so the sum is 6.
  await expect(top(page).locator('.figures').first()).toContainText('6')

  await openCart(page, { pageType: 'rk', ckid: 0 }, twice(batched, { isStartBatch: true, batchcode: '20240301001' }))
  await goodsCard(page, '矿泉水').first().click()
  await enterQuantity(page, '5')
  await confirm(page)
  // Here the first line went from 2 to 5: 5 + 3 = 8. A check that refused every repeat, even one
  // the document came with, would have left the total at 5.
  await expect(top(page).locator('.line-totals')).toContainText('数量8')
})

test('two goods with the same batch number stand on one document', async ({ page, service, signIn, open }) => {
  configure(service.world, { ...simple, 批次: '1' })
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: service.world.warehouses[0]!.id }))
  for (const name of ['矿泉水', '纯牛奶']) {
    await findGoods(page, name)
    await goodsCard(page, name).click()
    await enterQuantity(page, '1')
    // Confirmed without a batch on purpose: the sheet asks for one and stays open.
    await confirm(page)
    await expect(page.getByText('请选择批次')).toBeVisible()
    await top(page).getByRole('button', { name: '新增批次', exact: true }).click()
    await top(page).getByRole('textbox', { name: '批次号' }).fill('20240301001')
    await top(page).getByRole('button', { name: '解析' }).click()
    await top(page).getByRole('dialog').filter({ hasText: '生产日期' }).last().getByRole('button', { name: '确定' }).click()
    await expect(field(page, '批次').first()).toContainText('20240301001')
    await confirm(page)
    await expect(goodsCard(page, name)).toContainText('×1')
  }
  // Now goods and batch both repeat, and that pair is refused, whereas the number alone was
  // accepted for two different goods.
  await goodsCard(page, '纯牛奶').getByRole('button', { name: '再次选择' }).click()
  await enterQuantity(page, '1')
  await scan(page, '扫描批次', '20240301001')
  await confirm(page)
  await expect(page.getByText('批次已被选择，请选择其他批次')).toBeVisible()
})

test('a line spread over two locations moves to a third', async ({ page, service, signIn }) => {
  configure(service.world, simple)
  const goods = service.world.goods.find(({ hpmc }) => hpmc === '膨胀螺栓')!
  const ckid = service.world.warehouses[0]!.id
  const names = service.world.locations.filter((location) => location.ckid === ckid).map(({ name }) => name)
  // The split has to add up to the quantity of the line: 5 + 7 = 12.
  const kwArr = [{ name: names[0], currNum: 30, msls: 5 }, { name: names[1], currNum: 20, msls: 7 }]
  await signIn()
  await openCart(page, { pageType: 'rk', ckid, isExecute: true, isMultkw: true }, [
    { hpid: goods.id, hpmc: goods.hpmc, jldw: goods.jldw, msl: 12, dj: 2, kwArr, kws: `${names[0]}等库位`, locationsIn: ckid },
  ])
  await goodsCard(page, '膨胀螺栓').click()
  // With two locations a step up does not say where the piece goes, so the choice of locations
  // opens instead of the number changing.
  await top(page).getByRole('button', { name: '+', exact: true }).last().click()
  await expect(top(page).getByRole('heading')).toHaveText('选择库位')
  await page.goBack()

  // One scanned location replaces the whole split; all 12 pieces lie on the third afterwards.
  await scan(page, '扫描库位', names[2]!)
  await expect(field(page, '库位')).toContainText(names[2]!)
  await confirm(page)
  await expect(goodsCard(page, '膨胀螺栓')).toContainText(`库位：${names[2]}`)
  await goodsCard(page, '膨胀螺栓').getByText(names[2]!).click()
  await expect(top(page).getByText('×12')).toBeVisible()
})

test('one serial number more than lies on the locations of a line asks where the piece is', async ({ page, service, signIn }) => {
  const { world } = service
  configure(world, { ...simple, 是否启用序列号: '1' })
  const [goods] = plainGoods(world)
  const ckid = world.warehouses[0]!.id
  const names = world.locations.filter((location) => location.ckid === ckid).map(({ name }) => name)
  const kwArr = names.slice(0, 2).map((name) => ({ name, currNum: 9, msls: 1 }))
  await signIn()
  await openCart(page, { pageType: 'rk', ckid, isExecute: true, isMultkw: true }, [
    { hpid: goods!.id, hpmc: goods!.hpmc, isNeedSerialNo: true, msl: 2, kwArr, kws: `${names[0]}等库位`, locationsIn: ckid, serialNos: ['S1', 'S2'] },
  ])
  await goodsCard(page, goods!.hpmc).click()
  // S3 raises the line to 3 pieces while the locations hold 1 + 1, hence 2 / 3. The step on the
  // second location places the missing one.
  await scan(page, '扫描序列号', 'S3')
  await expect(top(page)).toContainText('已选总数量 2 / 3')
  await top(page).locator('.list-row', { hasText: names[1]! }).getByRole('button', { name: '+' }).click()
  await button(page, '添加完成').click()
  await confirm(page)
  await expect(goodsCard(page, goods!.hpmc)).toContainText('×3')
})

test('a count of 0 is a result, no count is none', async ({ page, service, signIn, open }) => {
  configure(service.world, simple)
  service.world.features.isstratkw = false
  await signIn()
  await open(address(SELECTION, { pageType: 'pd', ckid: service.world.warehouses[0]!.id }))
  await findGoods(page, '卷尺')
  // The first word of the stock text is the number. A step up in a count starts from this stock
  // and not from 1, so the card must show the same figure.
  const stock = await goodsCard(page, '卷尺').locator('.stock b').innerText()
  await goodsCard(page, '卷尺').getByRole('button', { name: '+' }).click()
  await expect(goodsCard(page, '卷尺').getByRole('status')).toHaveText(stock.split(' ')[0]!)

  await goodsCard(page, '卷尺').click()
  await enterQuantity(page, '')
  await confirm(page)
  await expect(page.getByText('请填写数量')).toBeVisible()
  // An empty quantity is refused as no count, but 0 is kept as a line: the cart button shows 1.
  // Stepping down from 0 takes the line away again.
  await enterQuantity(page, '0')
  await confirm(page)
  await expect(goodsCard(page, '卷尺').getByRole('status')).toHaveText('0')
  await expect(top(page).getByRole('button', { name: '已选货品' })).toHaveText('1')
  await goodsCard(page, '卷尺').getByRole('button', { name: '-' }).click()
  await expect(top(page).getByRole('button', { name: '已选货品' })).toBeHidden()
})

test('cart and selection agree after a deletion', async ({ page, service, signIn, open }) => {
  configure(service.world, simple)
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: 0 }))
  // 安全帽 comes up twice with another item between, which leaves two lines, with 2 and 1 pieces.
  // After its deletion a step on 反光背心 must still find the right line and make 2 of it.
  for (const name of ['安全帽', '反光背心', '安全帽']) await goodsCard(page, name).getByRole('button', { name: '+' }).click()
  await top(page).getByRole('button', { name: '已选货品' }).click()
  await goodsCard(page, '安全帽').getByRole('button', { name: '删除' }).click()
  await page.goBack()
  await expect(goodsCard(page, '安全帽').getByRole('status')).toBeHidden()
  await goodsCard(page, '反光背心').getByRole('button', { name: '+' }).click()
  await expect(goodsCard(page, '反光背心').getByRole('status')).toHaveText('2')
  await expect(top(page).getByRole('button', { name: '已选货品' })).toHaveText('1')
})

test('a name full of special signs survives selection, sheet and cart', async ({ page, service, signIn, open }) => {
  configure(service.world, simple)
  await signIn()
  await open(address(SELECTION, { pageType: 'xs', ckid: 0 }))
  // %, & and # would cut or garble the name if it went into an address unescaped.
  const name = '棉布100%&#1'
  await findGoods(page, name)
  await goodsCard(page, name).click()
  await expect(top(page).getByRole('dialog').getByRole('button', { name, exact: true })).toBeVisible()
  await enterQuantity(page, '2')
  await top(page).getByRole('radio', { name: '卷(100米)' }).click()
  // Two rolls of 100 米 make 200, and the line carries this figure in the small unit.
  await expect(top(page).getByText('= 200 米')).toBeVisible()
  await confirm(page)
  await top(page).getByRole('button', { name: '已选货品' }).click()
  await top(page).getByRole('searchbox').fill('100%&#')
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(goodsCard(page, name).getByRole('status')).toHaveText('200')
  await page.reload()
  await expect(goodsCard(page, name)).toBeVisible()
})

test('a scanned code that holds goods and quantity opens the line', async ({ page, service, signIn, open }) => {
  // Both ranges count from 1 and include their ends: characters 1 to 13 are the goods, 14 to 17
  // the quantity. 0036 after the barcode is therefore read as 36.
  configure(service.world, { ...simple, 匹配方式: '2', 货品开始: '1', 货品截止: '13', 数量开始: '14', 数量截止: '17' })
  const goods = service.world.goods.find(({ hpmc }) => hpmc === '卷尺')!
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: 0 }))
  // The second scan sets the quantity to 25 instead of adding to 36.
  for (const quantity of ['36', '25']) {
    await scan(page, '扫一扫', `${goods.hptm}00${quantity}`)
    await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue(quantity)
    await expect(top(page).getByRole('textbox', { name: '数量' })).toBeFocused()
    await confirm(page)
    await expect(goodsCard(page, '卷尺').getByRole('status')).toHaveText(quantity)
  }

  // Its sheet waits for a tap where somebody has scanned on.
  const release = await holdAnswers(page, /HpSelectItem/)
  await scanAndGoOn(page, '扫一扫', `${goods.hptm}0047`)
  // Characters 1 to 13 give 6999999999990, which is not found, and the rest gives 2. Because this
  // scan follows, the sheet for 47 doesn't open by itself.
  await scanAndGoOn(page, '扫一扫', '69999999999900002')
  release()
  await expect(awaited(page, '6999999999990')).toContainText('未找到货品')
  await awaited(page, goods.hptm).getByText(goods.hptm).click()
  await expect(top(page).getByRole('dialog').getByRole('textbox', { name: '数量' })).toHaveValue('47')
  await confirm(page)
  await expect(goodsCard(page, '卷尺').getByRole('status')).toHaveText('47')

  await top(page).getByRole('button', { name: '扫一扫' }).click()
  // Closing the scanner gives no code; that must not open a line or block the search after it.
  await page.getByRole('dialog', { name: '扫一扫' }).getByRole('button', { name: '关闭' }).click()
  await expect(page.getByText('未识别到内容')).toBeVisible()
  await expect(top(page).getByRole('textbox', { name: '数量' })).toBeHidden()
  await findGoods(page, '羊角锤')
})

test('an order of 200 lines', async ({ page, service, signIn }) => {
  configure(service.world, simple)
  await signIn()
  const result = Array.from({ length: 200 }, (_, place) => ({ hpid: place + 1, hpmc: `货品${place + 1}`, msl: 1, dj: 0.1, zj: 0.1 }))
  await openCart(page, { pageType: 'cg', ckid: 0 }, result)
  await expect(top(page).getByText('200条')).toBeVisible()
  await top(page).getByRole('searchbox').fill('货品200')
  await top(page).getByRole('button', { name: '查询' }).click()
  await goodsCard(page, '货品200').getByRole('button', { name: '+' }).click()
  // The search leaves one card to step, but the totals still cover the full list: 200 + 1 pieces,
  // and 201 × 0.1 = 20.1.
  await expect(top(page).locator('.line-totals')).toContainText('数量201')
  await expect(top(page).locator('.line-totals')).toContainText('金额20.1')
  await expect(top(page).locator('.line-totals')).toContainText('200条')
})

test('who may not see prices finds none in the sheet and in the cart', async ({ page, service, signIn, open }) => {
  configure(service.world, simple)
  await signIn('keeper')
  await open(address(SELECTION, { pageType: 'rk', ckid: service.world.warehouses[0]!.id }))
  await goodsCard(page, '安全帽').getByRole('button', { name: '+' }).click()
  // Waited for before the absence of prices is checked, as they are also missing while this answer
  // is outstanding. The wait is set up before the tap so that a quick answer isn't missed.
  const answer = page.waitForResponse(/djiswhowedit/)
  await top(page).getByRole('button', { name: '已选货品' }).click()
  await answer
  await goodsCard(page, '安全帽').click()
  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('1')
  await expect(top(page).getByText('单价')).toHaveCount(0)
  await expect(top(page).locator('.line-totals')).toContainText('数量1')
  await expect(top(page).locator('.line-totals')).not.toContainText('金额')
})

test('a line opens before slow answers; each is shown when it comes, and only in its own line', async ({ page, service, signIn, open }) => {
  configure(service.world, { ...simple, 批次: '1' })
  const [location] = service.world.locations
  const held: Record<string, () => void> = {}
  for (const operation of ['djiswhowedit', 'querykwinfo']) {
    await page.route((url) => url.pathname.endsWith(operation), async (route) => {
      // The release function is put into `held` only when the request arrives, so an entry also
      // tells that the question is on its way.
      await new Promise<void>((release) => { held[operation] = release })
      await route.continue()
    })
  }
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: location!.ckid }))
  await goodsCard(page, '安全帽').click()
  await enterQuantity(page, '2')
  await expect(top(page).getByText('单价')).toHaveCount(0)
  held.djiswhowedit!()
  await expect(top(page).getByText('单价', { exact: true })).toBeVisible()
  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('2')

  // Not awaited, so that the test can go on while the answer is held. The line is cancelled and
  // another opened meanwhile, and the late location must not appear in that one.
  const scanned = scan(page, '扫描库位', location!.name)
  await expect.poll(() => held.querykwinfo).toBeDefined()
  await top(page).getByRole('button', { name: '取消' }).last().click()
  await goodsCard(page, '反光背心').click()
  const answer = page.waitForResponse(/querykwinfo/)
  held.querykwinfo!()
  await answer
  await scanned
  await expect(field(page, '库位')).not.toContainText(location!.name)
})

test('scan and confirm: a line has the location that was scanned for it, however late the answer, and stays open without one', async ({ page, service, signIn, open }) => {
  configure(service.world, simple)
  const [first, second] = service.world.locations
  const scanAndConfirm = async (name: string) => {
    await scanAndGoOn(page, '扫描库位', name)
    await confirm(page)
  }
  const sheet = top(page).getByRole('dialog')
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: first!.ckid }))
  await goodsCard(page, '安全帽').click()
  await enterQuantity(page, '2')
  const release = await holdAnswers(page, /querykwinfo/)
  await scanAndConfirm(first!.name)
  // Confirming doesn't drop the open question: the button turns busy and the sheet closes once the
  // location is known.
  await expect(sheet.getByRole('button', { name: '确定' })).toHaveAttribute('aria-busy', 'true')
  release()
  await expect(sheet).toBeHidden()

  await goodsCard(page, '安全帽').click()
  await expect(field(page, '库位')).toContainText(first!.name)
  await page.route('**/querykwinfo', async (route) => {
    // The delay gives `confirm` time to be tapped while the question is still open; the failure
    // then keeps the sheet open with the earlier location. `times: 1` lets the next try through.
    await page.waitForTimeout(600)
    await route.abort()
  }, { times: 1 })
  await scanAndConfirm(second!.name)
  await answer(page, '请求失败，请检查网络或联系管理员')
  await expect(field(page, '库位')).toContainText(first!.name)
  await scanAndConfirm(second!.name)
  await expect(sheet).toBeHidden()
  await goodsCard(page, '安全帽').click()
  await expect(field(page, '库位')).toContainText(second!.name)
})

test('of two places or batches, a line has the one that was scanned or picked last, in whichever order the answers come', async ({ page, service: { world }, signIn, open }) => {
  configure(world, { ...simple, 批次: '1' })
  const goods = world.goods.find(({ hpmc }) => hpmc === '矿泉水')!
  const ckid = world.warehouses[0]!.id
  const places = world.locations.filter((location) => location.ckid === ckid).map(({ name }) => name)
  const batches = ['CH-1', 'CH-2']
  for (const batchCode of batches) world.batches.push({ hpid: goods.id, batchCode, productTime: '2024-01-01', expiredTime: '2099-01-01' })
  const pick = async (name: string) => {
    await button(page, /^库位/).click()
    await top(page).getByText(name, { exact: true }).click()
  }
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid }))
  await (await findGoods(page, goods.hpmc)).click()
  // Each round asks for a first value by scan and then a second, by scan or from the list. The two
  // location rounds use different places, so that the later one can't pass on what the earlier
  // left in the field.
  for (const [caption, question, [first, last], choose] of [
    ['库位', '**/querykwinfo', places, (name: string) => scanAndGoOn(page, '扫描库位', name)],
    ['库位', '**/querykwinfo', places.slice(2), pick],
    ['批次', '**/queryhpbatchinfo*', batches, (name: string) => scanAndGoOn(page, '扫描批次', name)],
  ] as const) {
    let release = () => {}
    // Holds only the first question; the second is answered at once and shown. The late answer
    // released afterwards must not replace it.
    await page.route(question, (route) => new Promise<void>((answer) => { release = answer }).then(() => route.continue()), { times: 1 })
    await scanAndGoOn(page, `扫描${caption}`, first!)
    await choose(last!)
    await expect(field(page, caption)).toContainText(last!)
    release()
    await settled(page)
    await expect(field(page, caption)).toContainText(last!)
  }
})

test('a tap into any figure of a line lets the next digit take its place', async ({ page, service, signIn, open }) => {
  configure(service.world, simple)
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: 0 }))
  await goodsCard(page, '安全帽').click()
  for (const name of ['数量', '单价', '总价']) {
    const figure = top(page).getByRole('textbox', { name, exact: true })
    await figure.fill('2')
    // Moves the focus away, so that the next tap enters the field afresh. The result is 2.5; if
    // the old digit stayed, it would read 22.5 or 2.52.
    await top(page).getByRole('textbox', { name: '备注' }).click()
    await figure.click()
    await page.keyboard.type('2.5', { delay: 50 })
    await expect(figure).toHaveValue('2.5')
  }
})

/** The row of a scan that is no line yet. */
const awaited = (page: Page, code: string) => top(page).locator('.awaited-goods', { hasText: code })

/**
 * Waits for the focus on the quantity but not for the goods, so it also works while answers are
 * held or the network is off.
 */
async function scanAndType(page: Page, code: string, quantity: string): Promise<void> {
  await scanAndGoOn(page, '扫一扫', code)
  await expect(top(page).getByRole('textbox', { name: '数量' })).toBeFocused()
  await page.keyboard.type(quantity, { delay: 50 })
}

test('scan and type: a quantity belongs to what was scanned before it, however late the answer, and an unknown code interrupts nobody', async ({ page, service, signIn, open }) => {
  configure(service.world, { ...simple, 匹配方式: '1' })
  const unknown = '6999999999990'
  const [tape, hammer] = ['卷尺', '羊角锤'].map((name) => service.world.goods.find(({ hpmc }) => hpmc === name)!.hptm) as [string, string]
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: 0 }))
  await expect(goodsCard(page, '安全帽')).toBeVisible()
  const release = await holdAnswers(page, /HpSelectItem/)
  await scanAndType(page, tape, '12')
  await scanAndType(page, unknown, '5')
  // Stops after the point. The row for 羊角锤 replaces the waiting one at the release and has to take
  // over the unfinished 7. with the focus, so that the 5 makes 7.5.
  await scanAndType(page, hammer, '7.')
  release()
  await expect(goodsCard(page, '羊角锤').getByRole('textbox', { name: '数量' })).toHaveValue('7.')
  await page.keyboard.type('5')
  await expect(goodsCard(page, '羊角锤').getByRole('textbox', { name: '数量' })).toHaveValue('7.5')

  // Whoever is in doubt scans once more, and types after the answer. A tap into the quantity lets the next digit take its place.
  await scan(page, '扫一扫', unknown)
  await expect(awaited(page, unknown)).toContainText('未找到货品')
  const quantity = top(page).getByRole('textbox', { name: '数量' })
  await expect(quantity).toHaveValue('5')
  await page.keyboard.type('7')
  await top(page).getByRole('searchbox').click()
  await quantity.click()
  await page.keyboard.type('6')
  // A second scan of 卷尺 without a number leaves its 12 in place.
  await scan(page, '扫一扫', tape)
  await button(page, '添加完成').click()
  await answer(page, `${unknown} × 6`)
  await awaited(page, unknown).getByRole('button', { name: '删除' }).click()
  await button(page, '已选货品').click()
  for (const [name, quantity] of [['卷尺', '12'], ['羊角锤', '7.5']] as const) {
    await expect(goodsCard(page, name).getByRole('status')).toHaveText(quantity)
  }
})

test('what is scanned without a network becomes a line once there is one, also after the phone has dropped the page', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { ...simple, 匹配方式: '1' })
  const codes = ['安全帽', '反光背心', '订书机', '卷尺'].map((name) => world.goods.find(({ hpmc }) => hpmc === name)!.hptm)
  await signIn()
  // Begins at the document and not at the selection, because the lines are to be saved at the end.
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /^仓库/).click()
  await top(page).getByText(world.warehouses[0]!.ckName).first().click()
  await button(page, '选择货品').click()
  await expect(goodsCard(page, '安全帽')).toBeVisible()
  await page.context().setOffline(true)
  await scanAndType(page, codes[0]!, '3')
  await scanAndType(page, codes[1]!, '4')
  await expect(awaited(page, codes[0]!)).toContainText('等待网络')
  await page.context().setOffline(false)
  await scanAndType(page, codes[2]!, '5')
  await expect(awaited(page, codes[0]!)).toBeHidden()

  await page.context().setOffline(true)
  await scanAndType(page, codes[3]!, '6')
  await button(page, '添加完成').click()
  await answer(page, `${codes[3]} × 6`)
  await page.context().setOffline(false)
  // The waiting scan has to outlive the loss of the page. With the network back it becomes a line,
  // and 添加完成 goes through without the question it raised before.
  await dropPage(page)
  await button(page, '添加完成').click()
  await button(page, '保存').click()
  await expect(button(page, '再来一单')).toBeVisible()
  // Sorted, since the order in which the waiting scans turn into lines is not what counts here.
  expect(world.stockDocuments.at(-1)!.lines.map(({ msl }) => msl).sort()).toEqual([3, 4, 5, 6])
})

for (const [what, 匹配方式] of [['row', '1'], ['sheet', '2']] as const) {
  test(`whoever types a code by hand stays there when the ${what} of the last item opens`, async ({ page, service, signIn, open }) => {
    configure(service.world, { ...simple, 匹配方式 })
    const [first, second] = ['卷尺', '羊角锤'].map((name) => service.world.goods.find(({ hpmc }) => hpmc === name)!)
    await signIn()
    await open(address(SELECTION, { pageType: 'rk', ckid: 0 }))
    await expect(goodsCard(page, '安全帽')).toBeVisible()
    const release = await holdAnswers(page, /HpSelectItem/)
    await scanAndGoOn(page, '扫一扫', first!.hptm)
    await button(page, '扫一扫').click()
    // Only the first four digits, so the answer for the earlier item arrives in the middle of
    // typing. If the new row or sheet took the focus, the rest would be lost to the barcode field.
    await page.keyboard.type(second!.hptm.slice(0, 4), { delay: 50 })
    release()
    await expect(what === 'row' ? goodsCard(page, '卷尺').getByRole('textbox') : top(page).getByRole('dialog')).toBeVisible()
    await settled(page)
    await page.keyboard.type(second!.hptm.slice(4), { delay: 50 })
    await expect(page.getByPlaceholder('请输入条码')).toHaveValue(second!.hptm)
  })
}

test('scan, quantity, next: each scanned item takes the number that is typed, whatever the list was narrowed to', async ({ page, service, signIn, open }) => {
  configure(service.world, { ...simple, 匹配方式: '1' })
  await signIn()
  await open(address(SELECTION, { pageType: 'rk', ckid: 0 }))
  // Narrows the list to an item that isn't scanned below; the rows of the scanned goods must show
  // up all the same.
  await findGoods(page, '安全帽')
  for (const [name, quantity] of [['卷尺', '12'], ['羊角锤', '7']] as const) {
    await scan(page, '扫一扫', service.world.goods.find(({ hpmc }) => hpmc === name)!.hptm)
    await expect(goodsCard(page, name).getByRole('textbox', { name: '数量' })).toBeFocused()
    await page.keyboard.type(quantity, { delay: 50 })
  }
  // Some phones show their keys only after a tap.
  await scan(page, '扫一扫', service.world.goods.find(({ hpmc }) => hpmc === '卷尺')!.hptm)
  const field = goodsCard(page, '卷尺').getByRole('textbox', { name: '数量' })
  await expect(field).toBeFocused()
  // Tapping a field that has the focus already must keep its content ready to be replaced: 15, not
  // 1215.
  await field.click()
  await page.keyboard.type('15', { delay: 50 })
  await top(page).getByRole('button', { name: '已选货品' }).click()
  await expect(goodsCard(page, '卷尺').getByRole('status')).toHaveText('15')
  await expect(goodsCard(page, '羊角锤').getByRole('status')).toHaveText('7')
})

test('goods that are corrected on the way are booked as they are by now, in the line under change and in those before it', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { ...simple, 禁止明细货品重复: '1' })
  const [goods] = plainGoods(world)
  // Gives a second unit with 12 瓶 to a 箱, so the first line starts out as 2 × 12 = 24.
  Object.assign(goods!, { jldw: '瓶', jldw2: '箱', bigNum: 12 })
  const typeBoxes = async () => {
    await top(page).getByRole('radio', { name: /箱/ }).click()
    await enterQuantity(page, '2')
  }
  await signIn()
  await open(address(SELECTION, { pageType: 'cg', ckid: 0 }))
  await (await findGoods(page, goods!.hpmc)).click()
  await typeBoxes()
  await confirm(page)
  await button(page, '再次选择').click()
  await typeBoxes()
  await top(page).getByRole('dialog').getByRole('button', { name: goods!.hpmc, exact: true }).click()
  await button(page, '编辑').click()
  await field(page, '规格型号').getByRole('textbox').fill('特大')
  await button(page, /^其他信息/).click()
  await field(page, '换算比例').getByRole('textbox').fill('10')
  await button(page, '保存').click()
  await answer(page, '修改货品成功')
  await expect(top(page).getByRole('heading', { name: '货品详情' })).toBeVisible()
  await goBackLater(page)
  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('2')
  await expect(top(page).getByText('= 20 瓶')).toBeVisible()
  await confirm(page)
  // Both lines follow the new ratio: 2 × 10 + 2 × 10 = 40. Had the earlier line kept its 24, the
  // card would show 44.
  await expect(goodsCard(page, goods!.hpmc)).toContainText('×40')
  await top(page).getByRole('button', { name: '已选货品' }).click()
  await expect(goodsCard(page, goods!.hpmc).getByText('规格型号:特大')).toHaveCount(2)
})
