/*
 * Drives the picker screens in a real browser and checks the value they hand back to the form that
 * opened them. Vite builds a small client into a temporary directory, a service is created over
 * that directory, and the page signs in before a test starts. From then on a test alternates
 * between two helpers: pick opens a screen from the form and returns once the form is covered, and
 * answer waits for the form to come back and reads what it shows. Tests also change the service's
 * world directly to set up stock, and read its log to see which questions the client asked.
 */
import type { Page } from '@playwright/test'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import { api } from '@/kw/api/urls'
import { createService } from '@/service/server'
import { expect, test as base } from './fixtures'
import { holdAnswers, settled, top } from './steps'

/**
 * Made while the module loads, because both the build and the service fixture need it. The build
 * writes into it and afterAll removes it.
 */
const files = mkdtempSync(join(tmpdir(), 'pickers-'))
/**
 * Resolves against the address of this module, so the paths hold whatever directory the tests are
 * started from.
 */
const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))
/**
 * The build copies this same file into its output, since publicDir points at the directory that
 * holds it. Service and client therefore start from equal settings.
 */
const settings = JSON.parse(readFileSync(path('../kw/public/settings.json'), 'utf8'))

/** Serves a form from which every picker can be opened. */
const test = base.extend({
  // Replaces the fixture of the same name. The service is stored on stage before use hands it to
  // the test, so whatever else reads stage.service finds this one.
  service: async ({ stage }, use) => {
    stage.service = createService({ settings, files })
    await use(stage.service)
  },
})

// Keeps the tests of this file in order in one worker even if the configuration asks for full
// parallelism. Otherwise several workers would each run beforeAll and build the client again.
test.describe.configure({ mode: 'default' })

// The output goes into kw below the directory given to the service, which matches the /kw/ address
// opened before each test.
test.beforeAll(async () => {
  await build({
    root: path('./pickers'),
    configFile: path('../vite.config.ts'),
    publicDir: path('../kw/public'),
    build: { outDir: join(files, 'kw'), minify: false },
    logLevel: 'error',
  })
})
// Without recursive, rmSync refuses to remove a directory.
test.afterAll(() => rmSync(files, { recursive: true }))

test.beforeEach(async ({ page }) => {
  await page.goto('/kw/')
  // The client sets this title as its last step, after mounting the form and logging in. Waiting
  // for it guarantees that window.pick exists and that requests have a session.
  await expect(page).toHaveTitle('signed in')
})

/**
 * These paths must equal entries in the screens table of pickers/main.ts, as this client registers
 * no others.
 */
const WAREHOUSES = '/pageB/componentPage/queryCK/queryCK'
const LOCATIONS = '/pageB/componentPage/queryKW/queryKW'
/**
 * One screen with two uses: opened as gethpKw it answers a single location, opened as multkw a
 * list of locations with quantities.
 */
const SPREAD = '/pageB/componentPage/selectKw/selectKw'
const TREE = '/pageB/componentPage/treePage/treePage'

/**
 * Opens a picker from the form and returns when the form is no longer on top. The first wait makes
 * sure that a previous picker is gone; without the last one, the next locator could still look at
 * the form.
 */
async function pick(page: Page, name: string, route: string, query: object = {}): Promise<void> {
  await expect(top(page).locator('output')).toBeVisible()
  await page.evaluate(([answer, address, given]) => {
    // The promise is deliberately not returned. page.evaluate would wait for it, and it settles
    // only when the picker is closed, which the test does later.
    void (window as unknown as { pick: (...all: unknown[]) => void }).pick(answer, address, given)
  }, [name, route, query] as const)
  await expect(top(page).locator('output')).toHaveCount(0)
}

/**
 * Reads the result from the form. textContent waits until an output element exists on the top
 * screen, so this also waits for the picker to close. If a picker stays open, for instance behind
 * an unexpected question, the test ends here with a timeout.
 */
async function answer(page: Page): Promise<unknown> {
  const text = await top(page).locator('output').textContent()
  // An answer is shown as JSON, so a string begins with a quotation mark and cannot be mistaken
  // for the plain text that reports leaving without one. That text becomes undefined, while an
  // empty string comes back as ''.
  return text?.startsWith('left') ? undefined : JSON.parse(text!)
}

/**
 * hasText matches any part of the row's text. A name contained in another one therefore finds both
 * rows, and a click then fails, so tests need names that are unique within the list shown.
 */
const row = (page: Page, text: string) => top(page).locator('.list-row', { hasText: text })

test('a picker answers the screen that opened it and no other', async ({ page }) => {
  // The second form lies over the first. Its setup replaces window.pick, so the answers that
  // follow belong to the second form.
  await page.evaluate(() => (window as unknown as { openForm: (name: string) => void }).openForm('second'))
  await expect(top(page).locator('h1')).toHaveText('second')

  await pick(page, 'getck', WAREHOUSES, { isReset: true })
  await row(page, 'A&B 仓#1').click()
  expect(await answer(page)).toMatchObject({ ckName: 'A&B 仓#1', inact: expect.any(String) })

  await pick(page, 'getck', WAREHOUSES, { isReset: true })
  await top(page).getByRole('button', { name: '重置' }).click()
  // Resetting is an answer of its own, the empty string. Going back, as tested below, gives no
  // answer at all, and openers can tell the two apart.
  expect(await answer(page)).toBe('')

  await pick(page, 'getck', WAREHOUSES)
  await expect(top(page).getByRole('button', { name: '重置' })).toHaveCount(0)
  await page.goBack()
  expect(await answer(page)).toBeUndefined()

  // Uncovers the first form, whose output must still have its initial text after three picks made
  // from the second.
  await page.goBack()
  await expect(top(page).locator('h1')).toHaveText('first')
  await expect(top(page).locator('output')).toHaveText('nothing yet')
})

test('the warehouse picker asks the right question for its opener', async ({ page, service }) => {
  // What the opener passes, the operation the client must call for it, and some of the values it
  // must send. The types count too: toMatchObject treats 'true' and true as different.
  const cases: [object, string, Record<string, unknown>][] = [
    [{ isshowstop: 'false' }, 'queryckrightcontrol', { isshowstop: 'false', isPublic: 'false' }],
    [{ id: 'dr', TransmType: 0 }, 'queryck2', { isNoCkRightControl: true, isshowstop: true, pageIndex: 1 }],
    [{ id: 'dc', TransmType: 0 }, 'queryckrightcontrol', { isshowstop: 'true' }],
    [{ id: 'dc', TransmType: 1 }, 'queryck2', { isNoCkRightControl: true }],
    [{ id: 'dc', TransmType: 1, source: 'InventoryQuery' }, 'queryckinstock', { isShowSelfCk: false, str: '' }],
  ]
  for (const [query, operation, sent] of cases) {
    await pick(page, 'getck', WAREHOUSES, query)
    // The row proves that the list has been answered, so the last entry of the log can be taken as
    // the picker's request.
    await expect(row(page, '广州分仓')).toBeVisible()
    const asked = service.log.at(-1)!
    expect(asked.operation).toBe(operation)
    // Merges query and body so that one expectation fits operations that take their values from
    // either. On equal names the body wins.
    expect({ ...asked.query, ...asked.body as object }).toMatchObject(sent)
    // Returns to the form, which the next round of the loop needs before it can pick again.
    await page.goBack()
  }
})

test('a long list arrives page by page; a page that fails is asked for again', async ({ page, service }) => {
  const { world } = service
  const ckid = world.warehouses[0]!.id
  // Forty-five names with the common prefix Z- make a list longer than one page, and the prefix
  // separates them from the locations that were there before.
  for (let place = 1; place <= 45; place += 1) {
    world.locations.push({ id: world.nextId(), ckid, name: `Z-${place} 二楼东侧重型货架靠近消防通道的那一排`, bz: '', stopped: false })
  }
  await pick(page, 'getkw', LOCATIONS, { ckid, kwName: 'Z-' })
  await expect(row(page, 'Z-9')).toBeVisible()

  // Reads scrollHeight anew on each call, because the area grows with the pages that arrive.
  const scrollToEnd = () => top(page).locator('[data-scroll-area]').evaluate((area) => area.scrollTo(0, area.scrollHeight))
  // Comes before the route is set, so that the single abort is spent on the request caused by
  // scrolling and not on one still under way.
  await settled(page)
  // With times set to 1 the route fails one request and then steps aside, so the repeated request
  // reaches the service.
  await page.route('**/Kw/query*', (route) => route.abort(), { times: 1 })
  await scrollToEnd()
  await top(page).getByText('重试').click()
  await expect(row(page, 'Z-21')).toBeAttached()
  // One scroll need not reach the end, since more rows may arrive after it. The block scrolls
  // again until the last row shows, and the short inner timeout keeps a failed attempt from using
  // up the whole time.
  await expect(async () => {
    await scrollToEnd()
    await expect(row(page, 'Z-45')).toBeVisible({ timeout: 500 })
  }).toPass()
  await row(page, 'Z-45').click()
  // The space after the number belongs to the expectation: the name goes on after it, so Z-45 has
  // to be the complete number.
  expect(await answer(page)).toMatchObject({ name: expect.stringContaining('Z-45 ') })

  await pick(page, 'getkw', LOCATIONS, { ckid })
  await top(page).getByRole('searchbox').fill('Z-45')
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(top(page).locator('.list-row')).toHaveCount(1)
  await top(page).getByRole('button', { name: '清空' }).click()
  // A-01 does not match the search for Z-45, so seeing it shows that clearing brought back the
  // unfiltered list.
  await expect(row(page, 'A-01')).toBeVisible()
})

test('locations for shelf work are sorted and narrowed by stock', async ({ page, service }) => {
  const { ckid, hpid } = spreadGoods(service)
  await pick(page, 'getkwsj', LOCATIONS, { ckid, hpid, pageName: 'sj' })
  await top(page).getByRole('button', { name: '仅显示有库存的库位' }).click()
  // Needs an exact match, because the name of the filter button tapped just before contains the
  // same word.
  await top(page).getByRole('button', { name: '库存', exact: true }).click()
  // Filter and sorting are set one after the other and may cause separate requests. Polling the
  // log waits for one that carries both, and pageindex 1 shows that the new order starts from the
  // first page.
  await expect.poll(() => service.log.map(({ query }) => query)).toContainEqual(expect.objectContaining({
    isInStock: 'true', sortfiled: 'kwMsl', sortrule: 'ascending', pageindex: '1',
  }))
  await top(page).locator('.list-row').first().click()
  // In ascending order the smallest stock comes first: S-01 holds 1 + 4 = 5.
  expect(await answer(page)).toMatchObject({ kwMsl: 5 })
})

test('the project picker starts with the stock of the goods and searches all projects', async ({ page, service }) => {
  const { world } = service
  const [held, other] = world.projects
  // Looks for goods with stock in the first project and none in the second. A missing entry and a
  // stock of 0 both count as none. If the world had no such goods, reading id would stop the test
  // right here.
  const hpid = world.goods.find(({ id }) => {
    const stock = world.ledger.stockBy('projectid', { hpid: id })
    return (stock.get(held!.id) ?? 0) > 0 && !stock.get(other!.id)
  })!.id
  await pick(page, 'getproject', '/pageB/project/project', { hpid, isprojectmanagement: true })
  await expect(row(page, held!.name)).toBeVisible()
  // Before a search the list is limited to projects that hold the goods, so the other project must
  // be absent and can later be found only by searching.
  await expect(row(page, other!.name)).toHaveCount(0)
  await top(page).getByRole('searchbox').fill(other!.code)
  await row(page, other!.name).click()
  expect(await answer(page)).toMatchObject({ id: other!.id })

  // Stays in force to the end of the test, so the stock list cannot recover. The search must still
  // work, which shows that it does not depend on that list.
  await page.route('**/queryprojectmsl*', (route) => route.abort())
  await pick(page, 'getproject', '/pageB/project/project', { hpid, isprojectmanagement: true })
  await expect(top(page).getByText('重试')).toBeVisible()
  await top(page).getByRole('searchbox').fill(other!.code)
  await expect(row(page, other!.name)).toBeVisible()
})

test('people are found while typing, without asking the server again', async ({ page, service }) => {
  await pick(page, 'getPeople', '/pageB/componentPage/queryList/queryList', { pageType: 'people' })
  const { name, id } = service.world.people[3]!
  await expect(row(page, name)).toBeVisible()
  // Counted after a row is visible, so the request that loads the list is already included and any
  // later increase would come from typing.
  const requests = service.log.length
  // Leaves out the first character, so the match has to work inside a name and not just at its
  // beginning.
  await top(page).getByRole('searchbox').fill(name.slice(1))
  await row(page, name).click()
  expect(await answer(page)).toMatchObject({ id, name })
  expect(service.log).toHaveLength(requests)
})

test('a tree is walked, chosen from and edited; what the server refuses changes nothing', async ({ page }) => {
  await pick(page, 'gethplx', TREE, { pageType: 'hplx' })
  // The button opens the level below, whereas tapping the row itself chooses it.
  await row(page, '五金工具').getByRole('button', { name: '下级' }).click()
  await row(page, '紧固件').click()
  await top(page).getByRole('button', { name: '确定' }).click()
  expect(await answer(page)).toMatchObject({ name: '紧固件', index: expect.any(String) })

  await pick(page, 'gethplx', TREE, { pageType: 'hplx' })
  await expect(row(page, '五金工具')).toBeVisible()
  await top(page).getByRole('button', { name: '确定' }).click()
  // Confirming without a choice answers the empty string, which is different from leaving the
  // screen.
  expect(await answer(page)).toBe('')

  // isSet opens the same tree for editing, with buttons to add, rename and delete.
  await pick(page, 'gethplx', TREE, { pageType: 'hplx', isSet: true })
  await row(page, '五金工具').getByRole('button', { name: '下级' }).click()
  await top(page).getByRole('button', { name: '删除' }).click()
  // Opening the level below 五金工具 did not choose it, so there is nothing to delete and the screen
  // asks for a choice.
  await expect(page.getByText('请先选择货品类型')).toBeVisible()

  // A locator is looked up at each use, so this one constant serves the dialogs that follow one
  // another below.
  const dialog = page.getByRole('dialog')
  await top(page).getByRole('button', { name: '添加本级' }).click()
  // Blanks count as empty. The dialog stays open after the refusal, which is why the next text can
  // be filled in straight away.
  await dialog.getByRole('textbox').fill('  ')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('输入框不能为空')).toBeVisible()
  await dialog.getByRole('textbox').fill('紧固件')
  await dialog.getByRole('button', { name: '确定' }).click()
  await page.getByText('名称已存在').waitFor()
  // The server's refusal is shown in a second dialog over the first, so there are two buttons of
  // this name. The last one belongs to the message, and closing it leaves the input open for
  // another name.
  await dialog.getByRole('button', { name: '确定' }).last().click()
  // The characters &, # and the space have a meaning in addresses, as do % and + in the name used
  // further down. A name sent without escaping would arrive cut off or changed.
  await dialog.getByRole('textbox').fill('A&B #1 紧固件')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(row(page, 'A&B #1 紧固件')).toBeVisible()

  // The full name is needed here, because 紧固件 alone would match two rows on this level.
  await row(page, 'A&B #1 紧固件').click()
  await top(page).getByRole('button', { name: '修改' }).click()
  await expect(dialog.getByRole('textbox')).toHaveValue('A&B #1 紧固件')
  await dialog.getByRole('textbox').fill('50% + 紧固件')
  await dialog.getByRole('button', { name: '确定' }).click()
  await row(page, '50% + 紧固件').click()
  await top(page).getByRole('button', { name: '删除' }).click()
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(row(page, '50% + 紧固件')).toHaveCount(0)
  // A neighbour on the same level is still shown, so deleting neither emptied the level nor moved
  // the tree elsewhere.
  await expect(row(page, '手动工具')).toBeVisible()
})

test('a quantity is spread over locations by hand and by proposal', async ({ page, service }) => {
  const place = spreadGoods(service)
  const question = { ...place, pageType: 'ck', pageTag: 'hpChoose', isExecute: true, HpDetailMsl: 6 }
  // Locations chosen earlier, with currNum as their stock and msls as the quantity taken. Together
  // they give 3 + 2 = 5, one less than the 6 asked for.
  const kws = [{ name: 'S-01', currNum: 5, msls: 3 }, { name: 'S-20', currNum: 24, msls: 2 }]
  const done = top(page).getByRole('button', { name: '添加完成' })
  const dialog = page.getByRole('dialog')

  await pick(page, 'multkw', SPREAD, { ...question, kws })
  await row(page, 'S-01').getByRole('button', { name: '-', exact: true }).click()
  await row(page, 'S-02').getByRole('textbox').fill('1.5')
  await done.click()
  // S-01 went from 3 to 2, S-20 keeps 2 and S-02 adds 1.5, which makes 5.5 instead of 6.
  // Cancelling returns to the quantities with nothing lost.
  await expect(dialog).toContainText('【5.5】')
  await dialog.getByRole('button', { name: '取消' }).click()
  await row(page, 'S-02').getByRole('textbox').fill('2')
  await done.click()
  // Now 2 + 2 + 2 = 6 and no question comes up. The locations that were passed in keep their
  // places, and the added one follows.
  expect(await answer(page)).toMatchObject([{ name: 'S-01', msls: 2 }, { name: 'S-20', msls: 2 }, { name: 'S-02', msls: 2 }])

  // The proposal reaches locations beyond the first page of the list.
  await pick(page, 'multkw', SPREAD, { ...question, HpDetailMsl: 250, isEditMsl: false, kws })
  await done.click()
  // The total is still 3 + 2 = 5 against 250. Confirming closes the message but does not answer,
  // as the next step goes on working in the picker.
  await expect(dialog).toContainText('已选库位中合计数量【5】，不等于调拨数量【250】!')
  await dialog.getByRole('button', { name: '确定' }).click()
  await top(page).getByRole('button', { name: '自动分析' }).click()
  // Set after the dialog is open and before the strategy is chosen, so that exactly the request
  // for the proposal is held back.
  const release = await holdAnswers(page, /querykwsautoanalyresult/)
  await dialog.getByText('优先腾空库位').click()
  // Tapped while the proposal is still on its way. The answer must nevertheless contain it, so
  // finishing has to wait for the proposal and not send the old quantities.
  await done.click()
  release()
  const spread = await answer(page) as { name: string, msls: number }[]
  expect(spread.reduce((sum, { msls }) => sum + msls, 0)).toBe(250)
  // The twenty locations hold 5 + 6 + … + 24 = 290, enough for 250. S-17 holds 17 + 4 = 21 and is
  // to be emptied completely.
  expect(spread).toContainEqual(expect.objectContaining({ name: 'S-17', currNum: 21, msls: 21 }))

  await pick(page, 'multkw', SPREAD, question)
  await top(page).getByRole('button', { name: '自动分析' }).click()
  const propose = await holdAnswers(page, /querykwsautoanalyresult/)
  await dialog.getByText('优先腾空库位').click()
  // A quantity typed while the proposal is pending takes precedence. When the proposal arrives
  // late it must not overwrite it, so the answer holds S-02 alone.
  await row(page, 'S-02').getByRole('textbox').fill('6')
  propose()
  // Gives the released answer time to take effect before finishing; otherwise the test could pass
  // without the late proposal having arrived.
  await settled(page)
  await done.click()
  expect(await answer(page)).toMatchObject([{ name: 'S-02', msls: 6 }])

  await pick(page, 'multkw', SPREAD, { ...question, HpDetailMsl: null })
  // Tapping the name must put the cursor into the quantity field, because the next line types at
  // whatever has the focus.
  await row(page, 'S-02').getByText('S-02').click()
  await page.keyboard.type('4')
  await done.click()
  // With no quantity to compare against, finishing asks once, and confirming here does lead to the
  // answer.
  await dialog.getByRole('button', { name: '确定' }).click()
  expect(await answer(page)).toMatchObject([{ name: 'S-02', msls: 4 }])
})

test('one location is chosen as the company allows', async ({ page, service }) => {
  const { world } = service
  const place = { ...spreadGoods(service), pageType: 'ck' }
  const dialog = page.getByRole('dialog')
  // No stock is booked for this location, so taking goods from it needs the user's consent.
  world.locations.push({ id: world.nextId(), ckid: place.ckid, name: 'S-空', bz: '', stopped: false })

  await pick(page, 'gethpKw', SPREAD, place)
  await expect(row(page, 'S-01')).toBeVisible()
  const inStock = top(page).getByRole('button', { name: '仅显示有库存库位' })
  // A search for blanks must leave the stock filter on, while clearing the search, two steps
  // further, turns it off.
  await top(page).getByRole('searchbox').fill('  ')
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(inStock).toHaveAttribute('aria-pressed', 'true')
  await top(page).getByRole('button', { name: '清空' }).click()
  await expect(inStock).toHaveAttribute('aria-pressed', 'false')
  // The same text is searched twice with an empty search between. Each round must change the list:
  // A-01 is hidden while a text is set and returns once for the empty one.
  for (const text of ['S-空', '', 'S-空']) {
    await top(page).getByRole('searchbox').fill(text)
    await top(page).getByRole('button', { name: '查询' }).click()
    await expect(row(page, 'A-01')).toHaveCount(text ? 0 : 1)
  }
  await row(page, 'S-空').click()
  // Cancelling neither answers nor remembers a decision, so the second tap on the same row asks
  // again.
  await dialog.getByRole('button', { name: '取消' }).click()
  await row(page, 'S-空').click()
  await expect(dialog).toContainText('当前库位库存不足,是否强制出库')
  await dialog.getByRole('button', { name: '确定' }).click()
  expect(await answer(page)).toMatchObject({ name: 'S-空', currNum: 0 })

  await pick(page, 'multkw', SPREAD, { ...place, pageTag: 'hpChoose', isExecute: true, HpDetailMsl: 2 })
  await top(page).getByRole('searchbox').fill('S-空')
  await top(page).getByRole('button', { name: '查询' }).click()
  const quantity = row(page, 'S-空').getByRole('textbox')
  // Sends single key strokes with pauses, as a person would, instead of setting the value at once.
  // The plus button must then count on from the typed 1 and reach 2.
  await quantity.pressSequentially('1', { delay: 50 })
  await row(page, 'S-空').getByRole('button', { name: '+', exact: true }).click()
  await expect(quantity).toHaveValue('2')
  // The order matters: cancelling keeps the picker open, so the next round can finish again, and
  // confirming closes it with the answer.
  for (const decision of ['取消', '确定']) {
    await top(page).getByRole('button', { name: '添加完成' }).click()
    await expect(dialog).toContainText('S-空：当前库位库存不足,是否强制出库')
    await dialog.getByRole('button', { name: decision }).click()
  }
  expect(await answer(page)).toMatchObject([{ name: 'S-空', msls: 2 }])

  // What was agreed on before is not asked again.
  await pick(page, 'multkw', SPREAD, { ...place, pageTag: 'hpChoose', isExecute: true, HpDetailMsl: 2, kws: [{ name: 'S-空', msls: 2, currNum: 0 }] })
  // No dialog is handled here. Should the question come up after all, the picker would stay open
  // and answer would run into its timeout.
  await top(page).getByRole('button', { name: '添加完成' }).click()
  expect(await answer(page)).toMatchObject([{ name: 'S-空', msls: 2 }])
})

test('searched texts come back, newest first, for their own kind of list', async ({ page }) => {
  const route = '/pageD/historySearch/historySearch'
  const chips = top(page).locator('.texts button')
  for (const text of ['螺栓', '轴承']) {
    // The passed text 旧 fills the search box but is never searched for, and so it must not appear
    // among the remembered texts later.
    await pick(page, 'getSearch', route, { type: 'cg', searchcont: '旧' })
    await expect(top(page).getByRole('searchbox')).toHaveValue('旧')
    await top(page).getByRole('searchbox').fill(text)
    await top(page).getByRole('button', { name: '查询' }).click()
    expect(await answer(page)).toEqual({ searchInfo: text, scanType: 2 })
  }
  await pick(page, 'getSearch', route, { type: 'xs' })
  // Another type keeps its own history, so the two searches made under cg must not show here.
  await expect(chips).toHaveCount(0)
  await page.goBack()
  await pick(page, 'getSearch', route, { type: 'cg' })
  await expect(chips).toHaveText(['轴承', '螺栓'])
  await top(page).getByRole('tab', { name: '按货品信息查询' }).click()
  // Tapping a remembered text answers at once, with no need for the search button. The last chip
  // is the older text, and scanType is now 1 because the tab was changed before.
  await chips.last().click()
  expect(await answer(page)).toEqual({ searchInfo: '螺栓', scanType: 1 })
})

test('partners are looked up by tab and search, and answer whole', async ({ page, service }) => {
  await pick(page, 'getDw', '/pageB/dw/dw', { pageType: 1, isIndex: false })
  const supplier = service.world.partners.find(({ dwHeadType }) => dwHeadType === 2)!
  await expect(top(page).getByRole('tab', { name: '供应商' })).toHaveAttribute('aria-selected', 'true')
  await top(page).getByRole('searchbox').fill(supplier.dwName)
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(top(page).locator('.info-card')).toHaveCount(1)
  await top(page).getByRole('button', { name: '清空' }).click()
  await expect(top(page).locator('.info-card')).not.toHaveCount(1)
  // Counted once the cleared list is back. Searching again with the box still empty changes
  // nothing and must send no request.
  const requests = service.log.length
  await top(page).getByRole('button', { name: '查询' }).click()
  expect(service.log).toHaveLength(requests)
  await top(page).getByRole('searchbox').fill(supplier.dwName)
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(top(page).locator('.info-card')).toHaveCount(1)
  // Both events share the finger and the height, so the movement is purely horizontal: from 100 to
  // 300, that is 200 to the right, which leads to the tab on the left.
  const middle = { identifier: 0, clientY: 400 }
  await top(page).locator('main').dispatchEvent('touchstart', { touches: [{ ...middle, clientX: 100 }] })
  await top(page).locator('main').dispatchEvent('touchend', { changedTouches: [{ ...middle, clientX: 300 }] })
  await expect(top(page).getByRole('tab', { name: '客户' })).toHaveAttribute('aria-selected', 'true')
  // The search text survives the change of tab, and no customer has the supplier's name, so the
  // list is empty.
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await top(page).getByRole('tab', { name: '供应商' }).click()
  await top(page).getByText(supplier.dwName).click()
  // The opener gets the whole record, including fields such as yh and zh, and not just an id and a
  // name.
  expect(await answer(page)).toMatchObject({ id: supplier.id, yh: supplier.yh, zh: supplier.zh, dwHeadType: 2 })
})

test('partners stay closed to those who may not see or add them', async ({ page }) => {
  await page.evaluate(() => {
    // Builds thirty rights, one character each, and switches off those at positions 20 and 26,
    // counted from 0. Together they cause the two refusals checked below.
    const rights = [...'1'.repeat(30)].map((right, place) => place === 20 || place === 26 ? '0' : right).join('')
    // Replaces the stored profile while the client is running. The picker is opened afterwards,
    // without a reload, and must go by the new rights.
    localStorage.setItem('profile', JSON.stringify({ rights }))
  })
  await pick(page, 'getDw', '/pageB/dw/dw')
  await expect(top(page).locator('.info-card').first()).toBeVisible()
  await top(page).getByRole('button', { name: '新增' }).click()
  await expect(page.getByText('无客户添加权限')).toBeVisible()
  await top(page).getByRole('tab', { name: '供应商' }).click()
  await expect(top(page).getByText('当前账号无此权限')).toBeVisible()
  await expect(top(page).locator('.info-card')).toHaveCount(0)
})

test('the form of an item finds its warehouse and its type', async ({ page }) => {
  const route = '/pageB/goods/filter/filter'
  await pick(page, 'warehouseData', route, { type: 'warehouse', pageName: 'add-goods', isshowstop: false })
  await top(page).getByRole('searchbox').fill('A&B')
  // Typing is enough to narrow this list; no search button is pressed.
  await expect(top(page).locator('.list-row')).toHaveCount(1)
  await row(page, 'A&B 仓#1').click()
  expect(await answer(page)).toMatchObject({ ckName: 'A&B 仓#1' })

  await pick(page, 'goodsData', route, { type: 'type', pageName: 'add-goods' })
  const done = top(page).getByRole('button', { name: '确定' })
  await done.click()
  // Unlike the tree picker, which answers an empty string, this screen insists on a choice and
  // stays open.
  await expect(page.getByText('请选择货品')).toBeVisible()
  // A tap on a row here both chooses the type and moves to the level below it. 紧固件 has nothing
  // below, so the screen says so.
  await row(page, '五金工具').click()
  await row(page, '紧固件').click()
  await expect(top(page)).toContainText('没有下级类型')
  await top(page).getByRole('button', { name: '顶层' }).click()
  await row(page, '食品饮料').click()
  await row(page, '粮油').click()
  await done.click()
  expect(await answer(page)).toMatchObject({ name: '粮油', id: expect.any(Number) })

  await pick(page, 'goodsData', route, { type: 'type', pageName: 'add-goods' })
  await top(page).getByRole('button', { name: '重置' }).click()
  expect(await answer(page)).toBe('')
})

test('goods that were only described are added, and go back to where they are wanted', async ({ page, service }) => {
  const { world } = service
  const count = world.goods.length
  const goods = { hpmc: '新品', ggxh: 'M5', jldw: '个', sccs: null }
  await pick(page, 'completeHp', '/pageB/goods/add-goods/add-goods', { goods, pageName: 'transPurchase' })
  await expect(top(page).getByRole('textbox', { name: '货品名称' })).toHaveValue('新品')
  const save = top(page).getByRole('button', { name: '保存' })
  const dialog = page.getByRole('dialog')
  // Spoils the first lookup that follows adding the goods. The goods are already stored by then,
  // and just the way back to the opener fails.
  await page.route(`**${api.HpSelectItem}`, (route) => route.fulfill({ json: { status: false, msg: '系统繁忙' } }), { times: 1 })
  await save.click()
  await expect(dialog).toContainText('添加货品成功')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(dialog).toContainText('系统繁忙')
  await dialog.getByRole('button', { name: '确定' }).click()
  // Saving again must not add the goods a second time but merely repeat the failed lookup. The
  // count at the end proves it.
  await save.click()
  await expect(dialog).toContainText('添加货品成功')
  await dialog.getByRole('button', { name: '确定' }).click()
  // The form took its values under lower-case names such as hpmc, yet the opener receives the
  // stored record with upper-case ones.
  expect(await answer(page)).toMatchObject({ id: world.goods.at(-1)!.id, HPMC: '新品', GGXH: 'M5', JLDW: '个' })
  expect(world.goods).toHaveLength(count + 1)
})

/** Goods of which 20 locations S-01 to S-20 hold 5, 6, 7 … 24. */
function spreadGoods({ world }: ReturnType<typeof createService>): { ckid: number, hpid: number } {
  const ckid = world.warehouses[0]!.id
  // A copy with its own id and name, so that stock already booked for the original does not mix
  // with the quantities below.
  const goods = { ...world.goods[0]!, id: world.nextId(), hpmc: '分散货品' }
  world.goods.push(goods)
  for (let place = 1; place <= 20; place += 1) {
    const kwid = world.nextId()
    // Two digits keep the names distinct for row: S-01 matches one location, whereas S-1 would
    // also match S-10 to S-19.
    world.locations.push({ id: kwid, ckid, name: `S-${String(place).padStart(2, '0')}`, bz: '', stopped: false })
    // Place 1 holds 5 and place 20 holds 24. Expectations in the tests above rely on these
    // numbers.
    world.ledger.book({ hpid: goods.id, ckid, kwid, msl: place + 4, date: '2024-03-01 08:00:00', kind: 'rk' })
  }
  return { ckid, hpid: goods.id }
}
