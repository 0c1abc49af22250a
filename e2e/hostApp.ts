import type { FrameLocator, Locator, Page } from '@playwright/test'

/** The page that plays a host app, and what it shows in its web view. */

export interface Opening { frontEnd: 'stock' | 'Datadisplay', system: 'android' | 'ios', screen?: string, user?: string }

export async function openInHost(page: Page, opening: Opening): Promise<void> {
  await page.goto(`/host/?${new URLSearchParams({ ...opening })}`)
}

export function shown(page: Page): FrameLocator {
  return page.frameLocator('iframe')
}

/** The screen on top. */
export function top(page: Page): Locator {
  return shown(page).locator('.screen:not([inert])')
}

/** The title that the host's own bar shows. */
export function title(page: Page): Locator {
  return page.locator('#title')
}

/** A button of the host itself. */
export function host(page: Page, name: string | RegExp): Locator {
  return page.getByRole('button', { name, exact: true })
}
