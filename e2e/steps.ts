import { type Browser, expect, type Locator, type Page, type Request } from '@playwright/test'
import type { Goods, Order, World } from '@/service/world'

/** What several stories do or look at, in the words of the person who holds the phone. */

/** The screen that lies on top: covered screens stay in the document. */
export function top(page: Page): Locator {
  return page.locator('.screen:not([inert])')
}

export function button(page: Page, name: string | RegExp): Locator {
  return top(page).getByRole('button', { name, exact: true })
}

const unanswered = new WeakMap<Page, Set<Request>>()

/** Begins to count what the client asks of its service, for `settled`. */
export function followRequests(page: Page): void {
  const requests = new Set<Request>()
  unanswered.set(page, requests)
  page.on('request', (request) => { if (request.url().includes('/api/')) requests.add(request) })
  page.on('requestfinished', (request) => requests.delete(request))
  page.on('requestfailed', (request) => requests.delete(request))
}

/** Waits until the client has heard all answers and shows what they say: nobody goes on before he has seen what came of it. */
export async function settled(page: Page): Promise<void> {
  const requests = unanswered.get(page)!
  do {
    await expect.poll(() => requests.size, { intervals: [20] }).toBe(0)
    await page.evaluate(() => new Promise((resolve) => { requestAnimationFrame(resolve) }))
    await page.waitForFunction(isIdle)
  } while (requests.size > 0)
}

/** Buttons are busy from the tap on, before anything is sent. What lies below an open question waits for its answer. */
function isIdle(): boolean {
  const inSight = [...document.querySelectorAll('[aria-busy=true], [aria-modal=true]')]
    .filter((element) => element.checkVisibility() && !element.closest('[inert]'))
  return inSight.at(-1)?.ariaBusy !== 'true'
}

/** From now on the answers to these questions wait until somebody calls the function that comes back. */
export async function holdAnswers(page: Page, questions: RegExp | string): Promise<() => void> {
  let release = () => {}
  const isReleased = new Promise<void>((resolve) => { release = resolve })
  await page.route(questions, async (route) => {
    await isReleased
    await route.continue()
  })
  return release
}

/** The network is back: what has failed while these questions were held off is asked for once more. */
export async function tryAgain(page: Page, questions: string): Promise<void> {
  const again = button(page, /重试/)
  await expect(again).toBeVisible()
  await page.unroute(questions)
  await again.click()
}

/** The server does what it is asked next under a path with this end, and nobody hears of it. */
export function loseAnswer(page: Page, path: string): Promise<unknown> {
  return page.route(`**/${path}`, (route) => route.fetch().then(() => route.abort()), { times: 1 })
}

/** The fields of an account on the sign-in screen. */
export async function fillAccount(page: Page, company: string, user: string, password = 'quillstock'): Promise<void> {
  await page.getByPlaceholder('输入公司名称').fill(company)
  await page.getByPlaceholder('输入用户名').fill(user)
  await page.getByPlaceholder('输入密码').fill(password)
}

/** Somebody signs in on a phone of his own. */
export async function signInElsewhere(
  browser: Browser, baseURL: string, company: string, user: string, password?: string,
): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage()
  followRequests(page)
  await page.goto('/kw/')
  await page.getByText('账号登录').click()
  await fillAccount(page, company, user, password)
  await button(page, '登录').click()
  return page
}

/** An item in a list, in a selection or in a cart. */
export function goodsCard(page: Page, name: string): Locator {
  return top(page).locator('.goods-card', { hasText: name })
}

/** Reads the dialog that lies over the screen and taps one of its buttons. */
export async function answer(page: Page, question: string | RegExp, name = '确定'): Promise<void> {
  const dialog = page.locator('[aria-modal=true]').last()
  await expect(dialog).toContainText(question)
  await dialog.getByRole('button', { name, exact: true }).click()
}

/** The row of a form with this caption. */
export function field(page: Page, label: string): Locator {
  return top(page).locator('.form-row', { hasText: label })
}

/** Phones hide a page and stop its timers before they drop it; it loads anew when somebody comes back. */
export async function dropPage(page: Page): Promise<void> {
  await page.evaluate(() => {
    for (let timer = window.setTimeout(() => {}); timer > 0; timer -= 1) window.clearTimeout(timer)
    document.dispatchEvent(new Event('visibilitychange'))
  })
  // What it has begun to store by then is stored.
  await page.waitForTimeout(300)
  await page.reload()
}

/** Goes back from the screen below one that has just closed by itself: earlier, the back key would be meant for that one. */
export async function goBackLater(page: Page): Promise<void> {
  await page.waitForTimeout(500)
  await page.goBack()
}

export function save(page: Page, name = '保存'): Promise<void> {
  return button(page, name).click()
}

/** Scans, where there is no camera: the code is typed. */
export async function scan(page: Page, buttonName: string, code: string): Promise<void> {
  await scanAndGoOn(page, buttonName, code)
  await settled(page)
}

/** The same without a look at what comes of it. */
export async function scanAndGoOn(page: Page, buttonName: string, code: string): Promise<void> {
  await button(page, buttonName).click()
  await page.getByPlaceholder('请输入条码').fill(code)
  await page.getByPlaceholder('请输入条码').press('Enter')
}

/** Searches a list of goods until one is left. */
export async function findGoods(page: Page, name: string): Promise<Locator> {
  await top(page).getByRole('searchbox').fill(name)
  await button(page, '查询').click()
  await settled(page)
  const found = top(page).locator('.goods-card')
  await expect(found).toHaveCount(1)
  return found
}

/** Goods of which there is plenty, and which come and go without any question. */
export function plainGoods(world: World): Goods[] {
  return world.goods.filter(({ id, isStartBatch, isNeedSerialNo, stopped, hpsx, cklimitmsl }) => !isStartBatch && !isNeedSerialNo
    && !stopped && hpsx === null && cklimitmsl === null && world.ledger.stockOf({ hpid: id }) > 50)
}

/** An approved order in the first warehouse, with one line for each quantity. */
export function newOrder(world: World, dirc: Order['dirc'], wanted: [Goods, number][], rest: Partial<Order> = {}): Order {
  const model = world.orders.find((order) => order.dirc === dirc)!
  const order: Order = {
    ...model, id: world.nextId(), orderindex: `T-${world.nextId()}`, sqdt: '2030-01-01', status: 2, isclose: false,
    ckid: world.warehouses[0]!.id, projectid: 0, log: [], ...rest,
    lines: wanted.map(([{ id: hpid }, sl]) => ({
      id: world.nextId(), hpid, sl, zxsl: 0, returnnum: 0, dj: 10, zj: 10 * sl, taxrate: 13, taxdj: 11.3, taxzj: 11.3 * sl,
      projectid: 0, bz: '', custom: {},
    })),
  }
  world.orders.push(order)
  return order
}

/** Changes settings of the company by their names. */
export function configure({ settings }: World, values: Record<string, string>): void {
  for (const row of settings) {
    // This one keeps its value where others have their name.
    if (row.gid === '是否启用序列号') row.itemID = values[row.gid] ?? row.itemID
    else row.itemV = values[row.itemID] ?? row.itemV
  }
}

/** From now on the page has the processor of an old phone. */
export async function slowDown(page: Page): Promise<void> {
  await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 6 })
}

interface Photo { name: string, width?: number, height?: number }

/** Photos as a phone takes them: real pictures of the given size, that say where they were taken. */
export async function choosePhotos(page: Page, photos: Photo[], opener = button(page, '添加图片')): Promise<void> {
  const contents = await page.evaluate((wanted) => wanted.map(({ name, width = 600, height = 400 }, place) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')!
    context.fillStyle = `hsl(${place * 70} 60% 60%)`
    context.fillRect(0, 0, width, height)
    context.fillStyle = '#fff'
    context.font = `${height / 4}px sans-serif`
    context.fillText(name, width / 8, height / 2)
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  }), photos)
  const chooser = page.waitForEvent('filechooser')
  await opener.click()
  await (await chooser).setFiles(photos.map(({ name }, place) => (
    { name, mimeType: 'image/jpeg', buffer: withPlace(Buffer.from(contents[place]!, 'base64')) }
  )))
}

export const PLACE = 'GPS 22.5431 N 114.0579 E'

/** Behind the first two bytes of a JPEG, cameras put what they know about the photo. */
function withPlace(photo: Buffer): Buffer {
  const notes = Buffer.from(`Exif\0\0${PLACE}`)
  return Buffer.concat([photo.subarray(0, 2), Buffer.from([0xff, 0xe1, 0, notes.length + 2]), notes, photo.subarray(2)])
}
