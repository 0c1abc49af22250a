/*
 * Exercises the list of stock documents in the browser: auditing and booking on the card, filters,
 * rights, swipes, and loading further rows while the data changes. Where a test needs particular
 * documents, it writes them into the service's world before signing in and derives the expected
 * counts and stock from that same data. The documents are live objects, so a test can read a
 * booked status from them or change them behind an open page, as a colleague would.
 */
import type { Page } from '@playwright/test'
import type { StockDocument, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, settled, top } from './steps'

const AUDITED = '审核仓储'
const LIST = '/pageC/docList/docList'

const card = (page: Page, { mvdh }: StockDocument) => top(page).locator('.document-card', { hasText: mvdh })
/**
 * Matches the beginning of the name, because the chip's text goes on with a count, as in 待审核(27).
 */
const chip = (page: Page, name: string) => top(page).locator('.chips').getByRole('button', { name: new RegExp(`^${name}`) })

/**
 * Looks at the first line alone, in the document's own warehouse, which is enough to see whether a
 * booking has moved stock. The document needs at least one line.
 */
function stockOf(world: World, { ckid, lines: [line] }: StockDocument): number {
  return world.ledger.stockOf({ hpid: line!.hpid, ckid })
}

test('a document audited on its card moves to the next status, there and in the counts', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  const waiting = world.stockDocuments.filter(({ direction, status }) => direction === 1 && status === 0)
  const document = waiting.at(-1)!
  const before = stockOf(world, document)
  await signIn('admin', AUDITED)
  await open(`${LIST}?cur=0&status=0`)
  await expect(chip(page, '待审核')).toHaveText(`待审核(${waiting.length})`)
  await card(page, document).getByRole('button', { name: '审核', exact: true }).click()
  await top(page).locator('.audit textarea').fill('数量已核对')
  await button(page, '确定').click()
  await expect(page.getByText('审核成功')).toBeVisible()
  await expect(card(page, document)).toHaveCount(0)
  await expect(chip(page, '待审核')).toHaveText(`待审核(${waiting.length - 1})`)
  // The audit moves the document to 3 and leaves the stock alone. Goods arrive with 确认入库, at
  // status 4, and 撤销 takes status and stock back to where they began.
  expect([document.status, stockOf(world, document)]).toEqual([3, before])

  await chip(page, '待入库').click()
  await expect(card(page, document)).toContainText('数量已核对')
  await card(page, document).getByRole('button', { name: '确认入库' }).click()
  await answer(page, '是否已完成入库？')
  await expect(card(page, document)).toHaveCount(0)
  expect(document.status).toBe(4)
  expect(stockOf(world, document)).toBeGreaterThan(before)

  await chip(page, '已完成').click()
  await card(page, document).getByRole('button', { name: '撤销' }).click()
  await answer(page, '是否撤销单据？')
  await expect(card(page, document)).toHaveCount(0)
  expect([document.status, stockOf(world, document)]).toEqual([0, before])
})

test('a narrowed list stands where it stood, with the changed document up to date', async ({ page, service, signIn, open }) => {
  const { world } = service
  const found = world.stockDocuments.filter(({ direction, status }) => direction === 2 && status === 4).slice(-40)
  const [department, elsewhere] = world.trees.dep
  for (const document of found) {
    Object.assign(document, { tel: '0755-1234', jbr: '王仓管', bz: '加急', ckid: world.warehouses[0]!.id, depid: department!.id })
  }
  // Takes one document out of found and moves it to another department, so the count proves that
  // the department narrows the list: of 40 documents 39 must remain.
  found.shift()!.depid = elsewhere!.id
  await signIn()
  await open(`${LIST}?current=1`)
  await button(page, '筛选').click()
  const drawer = page.getByRole('dialog', { name: '筛选' })
  for (const [name, text] of [['联系电话', '0755-1234'], ['经办人', '王仓管'], ['备注', '加急']] as const) {
    await drawer.getByLabel(name).fill(text)
  }
  await drawer.getByRole('button', { name: '部门' }).click()
  await top(page).getByText(department!.name).click()
  await button(page, '确定').click()
  await drawer.getByRole('button', { name: '确定' }).click()
  await expect(chip(page, '已完成')).toHaveText(`已完成(${found.length})`)
  await button(page, '选择仓库').click()
  await top(page).getByText(world.warehouses[0]!.ckName, { exact: true }).first().click()
  await expect(top(page).locator('.filters')).toContainText('0755-1234')

  // The ninth oldest lies far down a list that runs from new to old. More rows appear while
  // scrolling, so the block below scrolls and looks again until the card is there.
  const oldest = found.toSorted((one, other) => one.mvdt < other.mvdt ? -1 : 1)[8]!
  await expect(async () => {
    await top(page).locator('.document-list > .rows').evaluate((rows) => rows.scrollBy(0, 2000))
    await expect(card(page, oldest)).toBeVisible({ timeout: 300 })
  }).toPass()
  await card(page, oldest).getByText('单据日期').click()
  await expect(page).toHaveURL(/contactOrder/)
  await expect(top(page)).toContainText(oldest.mvdh)
  // Changed while its details are open: going back must refresh the card and still leave it in
  // view.
  oldest.dwName = '新客户'
  await page.goBack()
  await expect(card(page, oldest)).toContainText('新客户')
  await expect(card(page, oldest)).toBeInViewport()
})

test('what narrows a list is marked among its choices', async ({ page, signIn, open }) => {
  await signIn()
  await open(LIST)
  await button(page, '选择类型').click()
  const choices = page.getByRole('dialog', { name: '请选择' })
  await choices.getByRole('button', { name: '采购入库' }).click()
  await button(page, '采购入库').click()
  await expect(choices.getByRole('button', { pressed: true })).toHaveText('采购入库')
})

test('of two filters with long names each can be cleared', async ({ page, service: { world }, signIn, open }) => {
  const [warehouse, type] = [world.warehouses[0]!, world.ioTypes.find(({ dirc }) => dirc === '入库')!]
  warehouse.ckName = '深圳宝安国际机场保税物流中心一号立体仓库'
  type.name = '采购入库及委外加工入库'
  await signIn()
  await open(LIST)
  for (const [invitation, name] of [['选择仓库', warehouse.ckName], ['选择类型', type.name]] as const) {
    await button(page, invitation).click()
    await page.getByRole('button', { name }).click()
    await expect(button(page, `清空 ${name}`)).toBeVisible()
  }
  // Playwright's click fails when another element covers the target, so clearing both proves that
  // neither long name puts a button out of reach.
  await button(page, `清空 ${warehouse.ckName}`).click()
  await button(page, `清空 ${type.name}`).click()
  await expect(button(page, '选择类型')).toBeVisible()
})

test('people see what concerns them: their own documents, and no amounts without the right', async ({ page, service, signIn, open }) => {
  const { world } = service
  const own = world.users.find(({ name }) => name === 'keeper') ?? world.users[1]!
  const mine = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  const others = world.stockDocuments.filter(({ direction, lrrid }) => direction === 1 && lrrid === own.id)
  for (const document of others) document.lrrid = world.users[0]!.id
  // Has to come after the loop, which may just have given this very document away with the others.
  // It is then the one document of direction 1 with the keeper's id, hence a single card.
  Object.assign(mine, { lrrid: own.id, ckid: world.warehouses[0]!.id })
  await signIn('keeper')
  await open(`${LIST}?current=0&ismydoc=true`)
  await expect(top(page).locator('.document-card')).toHaveCount(1)
  await expect(card(page, mine)).toContainText('金额不含税 ****')
})

test('a swipe turns to the next kind, unless something else takes it', async ({ page, signIn, open }) => {
  await signIn('admin', AUDITED)
  await open(LIST)
  // Plays a finger moving 200 pixels to the left. At touchend the finger is gone from touches, so
  // its last place is given in changedTouches.
  const swipe = async (selector: string) => {
    const place = top(page).locator(selector).filter({ visible: true }).first()
    await place.dispatchEvent('touchstart', { touches: [{ identifier: 1, clientX: 300, clientY: 300 }] })
    await place.dispatchEvent('touchend', { changedTouches: [{ identifier: 1, clientX: 100, clientY: 300 }] })
  }
  const chosen = top(page).getByRole('tab', { selected: true })
  await swipe('.document-card')
  await expect(chosen).toHaveText('出库单')
  // With their counts they reach beyond the edge.
  await settled(page)
  await swipe('.chips button')
  await button(page, '筛选').click()
  await swipe('[role=dialog]')
  // The row of chips and the open dialog keep the swipe to themselves, so the tab is still the one
  // reached by the first swipe.
  await expect(chosen).toHaveText('出库单')
})

test('nobody misses a document that a colleague pushes up while he reads', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world(AUDITED)!
  const documents = world.stockDocuments.filter(({ direction }) => direction === 1)
  for (const document of documents) document.status = 3
  // With the others set to 3, the 27 newest are the waiting ones, sorted from new to old.
  const waiting = documents.toSorted((one, other) => one.mvdt < other.mvdt ? 1 : -1).slice(0, 27)
  for (const document of waiting) document.status = 0
  await signIn('admin', AUDITED)
  await open(`${LIST}?cur=0&status=0`)
  await expect(chip(page, '待审核')).toHaveText('待审核(27)')
  await settled(page)

  const rows = top(page).locator('.document-list > .rows')
  const read = new Set<string>()
  // One step of reading: it notes the numbers of the cards wholly inside the window, scrolls 300
  // pixels and waits for the page to settle. It returns true when scrolling no longer moved the
  // list, which is why scrollTop is read before and after.
  const readOn = async () => {
    const numbers = await rows.locator('.document-card').evaluateAll((cards) => cards
      .filter((shown) => shown.getBoundingClientRect().top > 0 && shown.getBoundingClientRect().bottom < window.innerHeight)
      .map((shown) => shown.querySelector('.title, h3, h2')?.textContent?.trim() ?? ''))
    for (const number of numbers) read.add(number)
    const isAtEnd = await rows.evaluate((area) => {
      const { scrollTop } = area
      area.scrollBy(0, 300)
      return area.scrollTop === scrollTop
    })
    await settled(page)
    return isAtEnd
  }
  for (let step = 0; step < 4; step += 1) await readOn()
  // The 8 newest leave the status, and what stood at place 21 moves up to 13. Rows fetched by
  // position alone would now skip 8 documents.
  for (const document of waiting.slice(0, 8)) document.status = 3
  while (!await readOn());
  await expect(top(page).getByText('已加载全部')).toBeInViewport()
  // The 8 that left are excused; the other 19 must have been in view at some time. Comparing
  // numbers with an empty list makes a failure name the missed ones.
  expect(waiting.slice(8).filter(({ mvdh }) => !read.has(mvdh)).map(({ mvdh }) => mvdh)).toEqual([])
})
