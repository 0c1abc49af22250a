import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.mjs'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  // `npm test` starts as many as pay on the machine.
  workers: 2,
  // Only a fault reaches these limits, however busy the machine is.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    hasTouch: true,
    actionTimeout: 30_000,
    launchOptions: { executablePath: findBrowser(), args: ['--no-sandbox'] },
    screenshot: 'only-on-failure',
  },
})
