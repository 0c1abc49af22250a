// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { AppMethod, AppMethodValue, expectHostCalls, hostOffers, publishToHost } from './hostBridge'

/**
 * The bridge looks up `mobile` and `webkit` on the window at each call, so a test can add or
 * remove a host at any point.
 */
const host = window as unknown as Record<string, unknown>

// Names published outside a component stay on the window after a test, so each test that publishes
// uses a name of its own.
afterEach(() => {
  vi.restoreAllMocks()
  delete host.mobile
  delete host.webkit
})

function openIn(userAgent: string): void {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent)
}

it('calls the functions of an Android host as its own, and only those it has', () => {
  openIn('Mozilla/5.0 (Linux; android 14)')
  expect(hostOffers('finishPage')).toBe(false)
  AppMethod('finishPage')
  const calls: unknown[][] = []
  function called(this: unknown, ...values: unknown[]): void {
    // A function taken out of the host's object would run with another `this`: nothing would be
    // noted, and the comparison below would fail.
    if (this === host.mobile) calls.push(values)
  }
  host.mobile = { finishPage: called, hpInfoById: called }
  expect(['finishPage', 'scanCode'].map(hostOffers)).toEqual([true, false])
  AppMethod('finishPage')
  AppMethodValue('hpInfoById', 7)
  AppMethod('scanCode')
  expect(calls).toEqual([[], [7]])
})

it('posts to the handlers of an Apple host, and does nothing in a desktop browser', () => {
  const postMessage = vi.fn()
  host.webkit = { messageHandlers: { finishPage: { postMessage }, hpInfoById: { postMessage } } }
  openIn('Mozilla/5.0 (X11; Linux x86_64)')
  // The handlers are there, but this user agent is neither Android nor Apple, so nothing is posted
  // and the list below starts with the iPad's calls.
  AppMethod('finishPage')
  expect(hostOffers('finishPage')).toBe(false)
  openIn('Mozilla/5.0 (iPad; CPU OS 17_0)')
  AppMethod('finishPage')
  AppMethodValue('hpInfoById', 7)
  AppMethod('scanCode')
  // Without a value the bridge posts 1, hence `[1]` for `finishPage`.
  expect(postMessage.mock.calls).toEqual([[1], [7]])
  expect(['finishPage', 'scanCode'].map(hostOffers)).toEqual([true, false])
})

it('leads the host to the newest screen that is still open, in whatever order screens close', () => {
  const heard: string[] = []
  const open = (name: string) => {
    const app = createApp({
      setup() {
        publishToHost({ getType: (value) => heard.push(name + value) })
        return () => null
      },
    })
    app.mount(document.createElement('div'))
    return app
  }
  // Looks the function up anew each time, as closing a screen may put another in its place.
  const call = () => (host.getType as (value: string) => void)('1')
  const [first, second, third] = ['a', 'b', 'c'].map(open)
  call()
  // Closing b from the middle leaves a and c, so c stays in reach; once c closes too, the next
  // call gets to a and notes `a1`.
  second!.unmount()
  third!.unmount()
  call()
  first!.unmount()
  expect(heard).toEqual(['c1', 'a1'])
  expect('getType' in host).toBe(false)
})

it('gives a name back to the client when the screen that used it has closed', () => {
  const heard: string[] = []
  // Published outside a component, so no unmounting takes it away.
  publishToHost({ userInfo: () => heard.push('client') })
  const screen = createApp({
    setup() {
      publishToHost({ userInfo: () => heard.push('screen') })
      return () => null
    },
  })
  screen.mount(document.createElement('div'))
  const call = () => (host.userInfo as () => void)()
  call()
  screen.unmount()
  call()
  expect(heard).toEqual(['screen', 'client'])
})

it('keeps a call for the screen whose code is still on its way, once', () => {
  const heard: string[] = []
  const open = () => {
    const screen = createApp({
      setup() {
        publishToHost({ getHpid: (id) => heard.push(id) })
        return () => null
      },
    })
    screen.mount(document.createElement('div'))
    return screen
  }
  expectHostCalls(['getHpid'])
  const call = host.getHpid as (id: string) => void
  call('7')
  // Mounting takes '7' out of the waiting calls before answering, so the second screen finds none.
  open().unmount()
  open().unmount()
  expect(heard).toEqual(['7'])
})
