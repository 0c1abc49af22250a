/*
 * Extends Playwright's `test` with a server for each worker and fresh company data for each test.
 * The HTTP server stays up at one address while the `service` fixture swaps what stands behind it,
 * so `baseURL` holds for the worker's whole life. Around each test, `page` gets its helpers before
 * use, console errors are collected and must be none at the end, and other browser contexts are
 * closed.
 */
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { test as base, expect, type Page } from '@playwright/test'
import type { Settings } from '@/kw/api/settings'
import { createService, type Service } from '@/service/server'
import { fillAccount, followRequests, settled } from './steps'
import { tapLikePeople } from './tapLikePeople'

interface Fixtures {
  /** A company's server of this test's own: its data may be read and changed. */
  service: Service
  /** Opens the client, signs in and waits for the first screen, which brings the company's settings. */
  signIn: (user?: string, company?: string) => Promise<void>
  /** Opens a screen by its route, as a link or a host app would. */
  open: (route: string) => Promise<void>
  consoleErrors: string[]
  /** Closes the phones of others after the test. */
  othersLeave: void
}

interface Stage {
  address: string
  service?: Service
}

const settings = JSON.parse(readFileSync(new URL('../kw/public/settings.json', import.meta.url), 'utf8')) as Settings

export const test = base.extend<Fixtures, { stage: Stage }>({
  stage: [async ({}, use) => {
    const stage: Stage = { address: '' }
    // Looks up `stage.service` on each request, which is what lets the next test put its own
    // service behind the same port.
    const server = createServer((req, res) => stage.service?.handle(req, res))
    // Port 0 lets the system choose a free one, so that workers running side by side don't
    // collide.
    await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready))
    stage.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
    await use(stage)
    // Connections kept alive by a browser would hold up the closing of the server.
    server.closeAllConnections()
    server.close()
  }, { scope: 'worker' }],
  service: [async ({ stage }, use) => {
    stage.service = createService({ settings, files: process.env.DIST })
    await use(stage.service)
  }, { auto: true }],
  baseURL: async ({ stage }, use) => use(stage.address),
  page: async ({ page }, use) => {
    followRequests(page)
    tapLikePeople(page)
    await use(page)
  },
  consoleErrors: [async ({ page }, use) => {
    const errors: string[] = []
    page.on('console', (message) => {
      // Tests cut requests off on purpose, and the browser reports those as failed loads; they are
      // not counted.
      if (message.type() === 'error' && !message.text().startsWith('Failed to load resource')) errors.push(message.text())
    })
    page.on('pageerror', (error) => errors.push(String(error)))
    await use(errors)
    expect(errors, 'errors on the console').toEqual([])
  }, { auto: true }],
  othersLeave: [async ({ browser, context }, use) => {
    await use()
    await Promise.all(browser.contexts().map((other) => other === context ? undefined : other.close()))
  }, { auto: true }],
  signIn: async ({ page }, use) => use((user = 'admin', company = '示例仓储') => signIn(page, user, company)),
  open: async ({ page }, use) => use(async (route) => {
    // Changes only the hash, so the running client moves to the screen without a reload and keeps
    // its state.
    await page.evaluate((hash) => { window.location.hash = hash }, route)
  }),
})

export { expect }

async function signIn(page: Page, user: string, company: string): Promise<void> {
  await page.goto('/kw/')
  await page.getByText('账号登录').click()
  await fillAccount(page, company, user)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/#\/(pages\/index|pageA\/public)/)
  await page.waitForFunction(() => localStorage.getItem('queryglobal'))
  await settled(page)
}
