/*
 * Checks that the client starts, or recovers, under awkward conditions: served from another folder
 * and server, with files that fail to load, on browsers lacking newer functions, and across an
 * update. The failures are staged by intercepting requests, and lifting the interception lets a
 * retry succeed. The last test turns to what the browser must refuse: showing the front ends in a
 * foreign frame, and running inline script.
 */
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { createStaticFiles } from '@/service/staticFiles'
import { expect, test } from './fixtures'

const dist = process.env.DIST ?? fileURLToPath(new URL('../dist', import.meta.url))

test('the client runs from any folder of another server, given its settings', async ({ page, baseURL }) => {
  const serveFile = createStaticFiles(dist)
  const server = createServer((req, res) => void serveFile(req, res, req.url!.replace('/any/folder/', '/kw/')))
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready))
  // Only the addresses are replaced. The pages come from the new server, while baseUrl still
  // points at the service of the test run.
  await page.route('**/any/folder/settings.json', (route) => {
    const settings = JSON.parse(readFileSync(`${dist}/kw/settings.json`, 'utf8')) as object
    return route.fulfill({ json: { ...settings, baseUrl: `${baseURL}/`, imageUrl: `${baseURL}/pictures/` } })
  })
  await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/any/folder/`)
  await page.getByText('账号登录').click()
  await page.getByPlaceholder('输入公司名称').fill('示例仓储')
  await page.getByPlaceholder('输入用户名').fill('admin')
  await page.getByPlaceholder('输入密码').fill('quillstock')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('库存管理')).toBeVisible()
  // Browsers keep connections open for reuse, and close would wait for them to end.
  server.closeAllConnections()
  server.close()
})

for (const file of ['settings.json', '*.js', '*.css']) {
  test(`a ${file} that does not arrive can be asked for again`, async ({ page, consoleErrors }) => {
    await page.route(`**/${file}`, (route) => route.abort())
    await page.goto('/kw/')
    await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
    // Lifted before the retry, which would otherwise fail just as the first load did.
    await page.unroute(`**/${file}`)
    await page.getByRole('button', { name: '重试' }).click()
    await expect(page.getByText('账号登录')).toBeVisible()
    // The aborted load is expected to leave errors. Emptying the array in place also empties it
    // for the fixture that handed it out.
    consoleErrors.length = 0
  })
}

test('phones of 2020 bring less along, and get it', async ({ page, signIn }) => {
  // Takes the functions away before the client's first script runs, so the client must bring its
  // own replacements or do without.
  await page.addInitScript(() => {
    for (const name of ['at', 'findLast', 'findLastIndex']) delete (Array.prototype as unknown as Record<string, unknown>)[name]
    delete (Object as Partial<ObjectConstructor>).hasOwn
  })
  await signIn()
  await expect(page.getByText('库存管理')).toBeVisible()
})

test('a client that was open while it was updated finds its screens again', async ({ page, signIn, open, consoleErrors }) => {
  await signIn()
  // Turns true with the first request for a document after signing in. Until then the screen's
  // file answers 404, as if the update had removed it. Retrying can therefore succeed only by
  // loading the whole page again, not by asking for the same file once more.
  let isRestarted = false
  page.on('request', (request) => { isRestarted ||= request.isNavigationRequest() })
  await page.route('**/SearchHistory*', (route) => isRestarted ? route.continue() : route.fulfill({ status: 404 }))
  await open('/pageD/historySearch/historySearch')
  await page.getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('按单据信息查询')).toBeVisible()
  consoleErrors.length = 0
})

test('no other site can show the client in a frame, and no text runs as a script', async ({ browser, baseURL }) => {
  const page = await browser.newPage()
  for (const frontEnd of ['kw', 'stock', 'Datadisplay']) {
    // A page of a foreign origin, made up on the spot. Routes added later take precedence, so each
    // round frames its own front end.
    await page.route('http://stranger.example/', (route) => (
      route.fulfill({ contentType: 'text/html', body: `<iframe src="${baseURL}/${frontEnd}/"></iframe>` })
    ))
    await page.goto('http://stranger.example/')
    // Index 0 is the page itself and 1 the frame. Chromium shows its own error page in a frame
    // that it was not allowed to fill.
    await expect.poll(() => page.frames()[1]?.url()).toMatch(/^chrome-error:/)

    await page.goto(`${baseURL}/${frontEnd}/`)
    // Tries two ways in: an event handler inside inserted markup, and a script element. The latter
    // is built with createElement because script tags inserted as HTML do not run anyway. The 200
    // ms give the broken image time to raise its error.
    const hasRun = await page.evaluate(() => {
      document.body.insertAdjacentHTML('beforeend', '<img src="data:," onerror="window.hasRun = true">')
      document.body.append(Object.assign(document.createElement('script'), { textContent: 'window.hasRun = true' }))
      return new Promise((resolve) => { setTimeout(() => resolve('hasRun' in window), 200) })
    })
    expect(hasRun).toBe(false)
  }
  await page.close()
})
