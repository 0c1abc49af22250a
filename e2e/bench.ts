/** How fast the built client is on a slow phone: one run, one table. */
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type Browser, type CDPSession, chromium, type Page } from '@playwright/test'
import type { Settings } from '@/kw/api/settings'
import { findBrowser } from '@/scripts/browser.mjs'
import { createService } from '@/service/server'
import { configure, fillAccount } from './steps'

/**
 * Given to the browser as its throttling rate: 4 means that scripts take about four times as long.
 */
const SLOWDOWN = 4
/**
 * An odd count has a true middle value: of 5 sorted results the one at index 2 is taken.
 */
const RUNS = 5
const PAINTS = 25
/**
 * Also the page size that openCatalogue asks for, so that one answer brings the complete list.
 */
const CATALOGUE = 10_000

/**
 * One line of the table. A value equal to its limit still passes.
 */
interface Row { what: string, measured: number, limit: number, unit: string }

/**
 * Found relative to this module, so the run does not depend on the directory it is started from.
 */
const settings = JSON.parse(readFileSync(new URL('../kw/public/settings.json', import.meta.url), 'utf8')) as Settings
const service = createService({ settings, goods: CATALOGUE, files: process.env.DIST })
// Steppers stand in the list where an item has one line and nothing else must be asked.
configure(service.world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
/**
 * Answers the empty page itself and leaves the rest to the service. Both come from the same
 * server, so their comparison is about the pages and not about the connection.
 */
const server = createServer((req, res) => {
  if (req.url !== '/empty/') return service.handle(req, res)
  res.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end('<!doctype html><title>Empty</title><p>.</p>')
})
// Port 0 lets the system choose a free one. It can be read from the server once it listens, hence
// the wait before the address is built.
await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready))
const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
const browser = await chromium.launch({ executablePath: findBrowser(), args: ['--no-sandbox'] })

/** What somebody sees for the first time in his client, on a warehouse's network. `isHurried` has only just signed in. */
const firstVisits: { what: string, limit: number, entry: string, isHurried?: boolean, card?: string, ready: string }[] = [
  { what: 'home to documents', limit: 1600, entry: '单据列表', ready: '.document-card' },
  { what: 'a list to a detail', limit: 1600, entry: '单据列表', card: '.document-card .title button', ready: 'dl, .info-line' },
  { what: 'home to 上架', limit: 1600, entry: '上架', ready: '.warehouse-bar .name:enabled' },
  { what: 'sign-in to 入库', limit: 1600, entry: '入库', isHurried: true, ready: '.form-row' },
  { what: 'sign-in to a list', limit: 2500, entry: '单据列表', isHurried: true, ready: '.document-card' },
]

/**
 * Filled strictly one measurement after the other: two at a time would slow each other down and
 * spoil both results.
 */
const rows: Row[] = []
/**
 * The first path is the yardstick, the others are compared with it. Their order must match that of
 * the labels below.
 */
const [empty, ...paints] = await firstPaints(['/empty/', '/kw/', '/stock/', '/Datadisplay/'])
for (const [place, what] of ['First paint, against an empty page', 'The same of stock', 'The same of Datadisplay'].entries()) {
  // A ratio, not a time: 140 ms against 100 ms for the empty page gives 1.4, which is within 1.5.
  rows.push({ what, measured: paints[place]! / empty!, limit: 1.5, unit: '×' })
}
rows.push({ what: 'Script until sign-in works', measured: await scriptSize(), limit: 90, unit: 'KB' })
rows.push({ what: 'Heap left by 40 screens', measured: await heapLeft(), limit: 10, unit: 'MB' })
rows.push({ what: 'Slowest frame, scrolling 10,000 goods', measured: await medianOf(slowestFrame), limit: 50, unit: 'ms' })
rows.push({ what: 'A tap on "+" among 10,000 goods', measured: await medianOf(tapOnPlus), limit: 60, unit: 'ms' })
rows.push({ what: 'Tap on 入库 to its form, slow network', measured: await medianOf(stockInForm), limit: 500, unit: 'ms' })
// The label and the limit stay here; what is left of the entry describes the visit itself.
for (const { what, limit, ...visit } of firstVisits) {
  rows.push({ what: `First visit, ${what}`, measured: await medianOf(() => firstVisit(visit)), limit, unit: 'ms' })
}
/**
 * One run gives both numbers, the screens and the heap.
 */
const repeated = await repeatDocument()
rows.push({ what: 'Living screens after 100 documents', measured: repeated.screens, limit: 12, unit: '' })
rows.push({ what: 'Heap left by 100 documents', measured: repeated.heap, limit: 10, unit: 'MB' })
rows.push({ what: 'Figures of an analysis, slow network', measured: await medianOf(analysis), limit: 1500, unit: 'ms' })

await browser.close()
// Connections that are kept open would hold up the closing of the server, and with it the end of
// the process.
server.closeAllConnections()
server.close()

console.log(`\nCPU slowed ${SLOWDOWN} times, medians of ${RUNS}\n`)
for (const { what, measured, limit, unit } of rows) {
  const verdict = measured <= limit ? 'ok' : 'TOO MUCH'
  console.log(`${what.padEnd(42)}${measured.toFixed(1).padStart(8)} ${unit.padEnd(3)} of ${limit} ${unit.padEnd(3)} ${verdict}`)
}
// Setting the code instead of leaving at once lets the table be written completely. One value over
// its limit is enough for a failure.
process.exitCode = rows.every(({ measured, limit }) => measured <= limit) ? 0 : 1

async function medianOf(measure: () => Promise<number>): Promise<number> {
  const results: number[] = []
  // Each run is awaited before the next one starts, so that the runs do not compete for the
  // processor.
  for (let count = 0; count < RUNS; count += 1) results.push(await measure())
  return median(results)
}

function median(results: number[]): number {
  // Sorts the given array in place, so callers hand over one they no longer need in its order. The
  // comparison is needed because a plain sort compares numbers as texts and would put 100 before
  // 20.
  return results.sort((a, b) => a - b)[Math.floor(results.length / 2)]!
}

/**
 * A frame more or less is a third of what is measured here, and other work on the machine costs several: the pages take
 * turns, so that it meets all of them alike, and often.
 */
async function firstPaints(paths: string[]): Promise<number[]> {
  // One list of results for each path, in the order of the paths; the medians come back in the
  // same order.
  const results = paths.map((): number[] => [])
  for (let count = 0; count < PAINTS; count += 1) {
    for (const [place, path] of paths.entries()) results[place]!.push(await firstPaint(path))
  }
  return results.map(median)
}

/**
 * Runs an action in a context of its own, without cache, storage or sign-in from earlier runs, so
 * each one starts like a first visit. The processor is slowed before the action opens its page,
 * which makes loading count as well. What the action returns is awaited before the context closes.
 */
async function onSlowPhone<T>(action: (page: Page, session: CDPSession) => Promise<T>, from: Browser = browser): Promise<T> {
  const context = await from.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' })
  const page = await context.newPage()
  // The runner marks functions with a helper that does not exist in the page.
  await page.addInitScript('window.__name = (given) => given')
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  const result = await action(page, session)
  await context.close()
  return result
}

function firstPaint(path: string): Promise<number> {
  return onSlowPhone(async (page) => {
    await page.goto(address + path)
    // The paint may be over before the observer exists. With buffered set, entries from before are
    // delivered too. The start time counts from the beginning of the navigation.
    return page.evaluate(() => new Promise<number>((resolve) => {
      new PerformanceObserver((list) => {
        const paint = list.getEntriesByName('first-contentful-paint')[0]
        if (paint) resolve(paint.startTime)
      }).observe({ type: 'paint', buffered: true })
    }))
  })
}

function scriptSize(): Promise<number> {
  return onSlowPhone(async (page) => {
    // Keyed by address. The promise is put in at once, so a second request for the same script is
    // skipped even while the first size is still being found out.
    const sizes = new Map<string, Promise<number>>()
    page.on('requestfinished', (request) => {
      // Scripts are fetched ahead: the second time they come from the browser's cache.
      if (!request.url().endsWith('.js') || sizes.has(request.url())) return
      sizes.set(request.url(), request.sizes().then(({ responseBodySize }) => responseBodySize))
    })
    await page.goto(`${address}/kw/`)
    await page.getByText('账号登录').waitFor()
    // Adds up the bodies as they were transferred, in units of 1024 bytes. Scripts that finish
    // after the sign-in page has appeared and this line has run are not in the sum.
    return (await Promise.all(sizes.values())).reduce((sum, size) => sum + size, 0) / 1024
  })
}

/**
 * Signs in through the form like a user and returns once the address is that of the home screen.
 * Its data and the scripts fetched ahead may still be loading then.
 */
async function enter(page: Page): Promise<void> {
  await page.goto(`${address}/kw/`)
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', 'admin')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await page.waitForURL(/#\/pages\/index/)
}

/**
 * Opens up to 40 screens one by one, returning home each time, and compares the heap before and
 * after.
 */
function heapLeft(): Promise<number> {
  return onSlowPhone(async (page, session) => {
    await enter(page)
    // What the client fetches ahead must have arrived before the first reading, otherwise it would
    // be counted as left behind by the screens.
    await page.waitForLoadState('networkidle')
    const before = await heapSize(session)
    for (const path of innerScreens().slice(0, 40)) {
      // Setting the hash adds an entry to the history, which is what the step back below needs to
      // come home again.
      await page.evaluate((hash) => { window.location.hash = hash }, path)
      await page.waitForTimeout(150)
      await page.goBack()
    }
    await page.waitForLoadState('networkidle')
    return await heapSize(session) - before
  })
}

async function heapSize(session: CDPSession): Promise<number> {
  // Without a collection first, garbage that is merely waiting would be counted as memory in use.
  await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
}

/** One document after the other, as people enter them all day: from the save result to the next form. */
function repeatDocument(): Promise<{ screens: number, heap: number }> {
  const { id } = service.world.stockDocuments.findLast(({ direction }) => direction === 1)!
  return onSlowPhone(async (page, session) => {
    // What is counted here does not depend on speed.
    await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await enter(page)
    await page.waitForLoadState('networkidle')
    const before = await heapSize(session)
    // Screens beneath the one in front stay in the page but are inert, so this finds the one that
    // can be used.
    const top = page.locator('.screen:not([inert])')
    for (let count = 0; count < 100; count += 1) {
      // The count in the address makes it differ each time; an unchanged hash would not navigate
      // at all.
      await page.evaluate((hash) => { window.location.hash = hash }, `/pageC/complete/complete?pageType=rk&id=${id}&time=${count}`)
      // A finger would have to wait until nothing can be meant for the screen before.
      await top.getByRole('button', { name: '再来一单', disabled: false }).press('Enter')
      // Filling waits for the form to appear, so the next round cannot start before this one has
      // got there.
      await top.getByRole('textbox', { name: '供应商' }).fill(`第${count}家`)
    }
    // The screens are counted while the last form is open. If old ones were never removed, their
    // number would grow with the documents.
    return { screens: await page.locator('.screen').count(), heap: await heapSize(session) - before }
  })
}

/** The route table cannot be imported outside a build: it names components. */
function innerScreens(): string[] {
  // Picks quoted paths of pageA to pageD out of the text of the file, in the order in which they
  // stand there.
  const table = readFileSync(new URL('../kw/routes.ts', import.meta.url), 'utf8')
  return [...table.matchAll(/'(\/page[A-D]\/[^']+)'/g)].map(([, path]) => path)
}

/** The goods selection with the whole catalogue in its list. */
async function openCatalogue(page: Page): Promise<void> {
  // Rewrites the request on its way to the service: page 1 with 10,000 entries instead of the size
  // the client asks for.
  await page.route('**/HpSelectItem', async (route) => {
    const body = { ...route.request().postDataJSON() as object, page: 1, pagesize: CATALOGUE }
    await route.continue({ postData: JSON.stringify(body) })
  })
  await enter(page)
  // Reaching the home screen does not mean that this entry has been stored already, so the list is
  // held back until it is.
  await page.waitForFunction(() => localStorage.getItem('queryglobal') !== null)
  await page.evaluate(() => { window.location.hash = '/pageB/goods/SelectGoods/SelectGoods?pageType=rk&ckid=0' })
  await page.getByRole('button', { name: '+', exact: true }).first().waitFor()
}

function slowestFrame(): Promise<number> {
  return onSlowPhone(async (page) => {
    await openCatalogue(page)
    // Scrolls 60 pixels per frame over 240 frames and keeps the longest gap between two of them.
    // The first gaps are left out, since they still contain the start of the measurement itself.
    return page.evaluate(() => new Promise<number>((resolve) => {
      const area = document.querySelector('.screen:not([inert]) [data-scroll-area]')!
      let slowest = 0
      let last = performance.now()
      let frames = 0
      requestAnimationFrame(function step(now) {
        if (frames > 5) slowest = Math.max(slowest, now - last)
        last = now
        frames += 1
        area.scrollTop += 60
        if (frames < 240) requestAnimationFrame(step)
        else resolve(slowest)
      })
    }))
  })
}

async function slowNetwork(session: CDPSession): Promise<void> {
  // Throughput is given in bytes per second: 500,000 bits divided by 8 are 62,500 bytes. On top
  // come 400 ms of delay.
  await session.send('Network.emulateNetworkConditions', {
    offline: false, latency: 400, downloadThroughput: 500_000 / 8, uploadThroughput: 500_000 / 8,
  })
}

/** Until the form takes input, for somebody who has looked at the home screen first. */
function stockInForm(): Promise<number> {
  return onSlowPhone(async (page, session) => {
    // The client fetches the form ahead, and this after it.
    const isFetched = page.waitForResponse(/WarehousePicker.*js$/)
    await enter(page)
    await isFetched
    const entry = page.getByRole('button', { name: '入库', exact: true })
    await entry.waitFor()
    // Fetching ahead finishes at full speed, so the slow network affects what the tap itself sets
    // off.
    await page.waitForLoadState('networkidle')
    await slowNetwork(session)
    const start = Date.now()
    await entry.tap()
    await page.getByRole('button', { name: /^仓库/ }).waitFor()
    return Date.now() - start
  })
}

/** From a tap to what the user came for. */
function firstVisit({ entry, isHurried, card, ready }: Omit<typeof firstVisits[number], 'what' | 'limit'>): Promise<number> {
  // With a card, the list is opened first and the clock starts at the tap on the card; without one
  // it starts at the tap on the home screen.
  return onSlowPhone(async (page, session) => {
    const top = page.locator('.screen:not([inert])')
    const way = top.getByRole('button', { name: entry, exact: true })
    // Somebody in a hurry has the slow network from the very start, so whatever is fetched ahead
    // is still under way when he taps.
    if (isHurried) await slowNetwork(session)
    await enter(page)
    await way.waitFor()
    // Somebody who looks at the home screen for a moment.
    if (!isHurried) {
      await slowNetwork(session)
      await page.waitForTimeout(6000)
    }
    if (card) {
      await way.tap()
      await top.locator(card).first().waitFor()
    }
    const start = Date.now()
    await (card ? top.locator(card).first() : way).tap()
    await top.locator(ready).first().waitFor()
    return Date.now() - start
  })
}

/** From the tap on its card. */
function analysis(): Promise<number> {
  return onSlowPhone(async (page, session) => {
    await enter(page)
    await page.evaluate(() => { window.location.hash = '/pages/Statistics/Statistics' })
    const card = page.getByRole('button', { name: /^入库 今日/ })
    await card.waitFor()
    await page.waitForLoadState('networkidle')
    await slowNetwork(session)
    const start = Date.now()
    await card.tap()
    // The row of captions carries the same class and is left out, so that it cannot end the
    // measurement before there are figures.
    await page.locator('.figure-row:not(.captions)').first().waitFor()
    return Date.now() - start
  })
}

/** Beyond what a tap takes where there is nothing else: other work on the machine meets both alike. */
async function tapOnPlus(): Promise<number> {
  // Three bare buttons give the cost of a tap as such. If that is 40 ms and the slowest in the
  // list takes 88, the result is 48.
  const floor = await slowestTap((page) => page.setContent('<button onclick="this.nextSibling.data += 1">+</button> '.repeat(3)))
  return await slowestTap(openCatalogue) - floor
}

function slowestTap(open: (page: Page) => Promise<unknown>): Promise<number> {
  return onSlowPhone(async (page) => {
    await open(page)
    // The observer starts after the screen is open, so the taps of the sign-in do not count.
    // Events under 16 ms are not reported; if there are none above, the result is 0.
    await page.evaluate(() => {
      new PerformanceObserver((list) => {
        for (const entry of list.getEntries()) {
          const known = (window as { slowestTap?: number }).slowestTap ?? 0
          Object.assign(window, { slowestTap: Math.max(known, entry.duration) })
        }
      }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
    })
    const plus = page.getByRole('button', { name: '+', exact: true })
    // The first item is tapped again at the end, so both a first piece and a further one are
    // measured.
    for (const place of [0, 1, 2, 0]) await plus.nth(place).tap()
    // Entries are delivered after the frame has been painted, so the last tap needs a moment
    // before the result is read.
    await page.waitForTimeout(300)
    return page.evaluate(() => (window as { slowestTap?: number }).slowestTap ?? 0)
  })
}
