import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.mjs'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  // `npm test` starts as many as pay on the machine.
  workers: 2,
  // A browser that starves on a busy machine is told as flaky, not as a fault of the client.
  retries: process.env.CI ? 1 : 0,
  // Only a fault reaches these limits, however busy the machine is.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    hasTouch: true,
    // What nobody can tap is told by its own name, and not by the limit of the test.
    actionTimeout: 30_000,
    launchOptions: { executablePath: findBrowser(), args: ['--no-sandbox'] },
    screenshot: 'only-on-failure',
    trace: process.env.CI ? 'on-first-retry' : 'off',
  },
})
