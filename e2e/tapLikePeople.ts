import type { Locator, Page } from '@playwright/test'

type Taps = Locator & { isPatient?: boolean }

/**
 * Tests tap before anybody could have seen what lies there. Where the client lets such a tap count for nothing, people see that
 * nothing has come of it, and tap again. Holds for all pages of the worker.
 */
export function tapLikePeople(page: Page): void {
  const taps = Object.getPrototypeOf(page.locator('body')) as Taps
  if (taps.isPatient) return
  taps.isPatient = true
  for (const way of ['click', 'dblclick'] as const) {
    const tap = taps[way]
    taps[way] = async function (options) {
      const wasLost = await followTap(this.page())
      await tap.call(this, options)
      if (!await wasLost()) return
      await this.page().waitForTimeout(600)
      await this[way](options)
    }
  }
}

/** Tells, later, whether a finger was there and the client has heard of no tap, in a web view neither. */
async function followTap(page: Page): Promise<() => Promise<boolean>> {
  const inFrames = <Result>(look: () => Result) => (
    Promise.all(page.frames().map((frame) => frame.evaluate(look).catch(() => undefined)))
  )
  await inFrames(() => {
    const note = (isLost: boolean) => { Object.assign(window, { isLost }) }
    note(false)
    window.addEventListener('pointerup', () => {
      note(true)
      document.addEventListener('click', () => note(false), { capture: true, once: true })
    }, { capture: true, once: true })
  })
  return async () => (await inFrames(() => (window as { isLost?: boolean }).isLost)).includes(true)
}
