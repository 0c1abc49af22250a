// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { printingObstacle } from './radio'

afterEach(() => vi.unstubAllGlobals())

// The iPhone gets the Chrome text even without https, because either a secure context or an Apple
// device is enough for that answer.
it.each([
  ['Android', true, /Chrome/],
  ['Android', false, /https/],
  ['iPhone', false, /Chrome/],
])('says why %s (over https: %s) cannot print', (userAgent, isSecureContext, reason) => {
  vi.stubGlobal('navigator', { userAgent })
  vi.stubGlobal('isSecureContext', isSecureContext)
  expect(printingObstacle()).toMatch(reason)
})
