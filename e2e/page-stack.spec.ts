/*
 * Drives a small Vue application in the browser and checks, move by move, which screen is on top,
 * what the address says and where the browser history stands. One Vite server serves the
 * application to the tests, while each test has a page of its own. Tests move about with the
 * application's buttons, the browser's own back and forward, or functions the application has put
 * on window. Screens write what happens to them into a log there; reading it empties it, so a test
 * reads it once beforehand where older entries would blur the result.
 */
import { expect, type Page, test } from '@playwright/test'
import { fileURLToPath } from 'node:url'
import { createServer, type ViteDevServer } from 'vite'
import { dropPage, top } from './steps'
import { tapLikePeople } from './tapLikePeople'

/**
 * What main.ts puts on window, as the tests see it. Callbacks given to evaluate merely cast window
 * to this type, so a function that is renamed over there fails when a test runs, not when it is
 * compiled.
 */
interface Stage {
  log: string[]
  openScreen: (path: string, query?: object) => void
  redirectTo: (path: string, query?: object) => void
  relaunch: (path: string, query?: object) => void
  switchTab: (path: string) => void
  goBack: (steps?: number) => void
  announce: (name: string, lines: string[]) => void
}

/**
 * Both are filled in by beforeAll and may only be read inside a test or a later hook. Read while
 * the tests are being declared, they would still be unset.
 */
let server: ViteDevServer
let address = ''

// Serial mode keeps the tests in one worker, so beforeAll starts one server. Spread over several
// workers, each would start its own on the same cacheDir. The price is that a failing test skips
// those after it.
test.describe.configure({ mode: 'serial' })

// The root is the small application, but the config is the one from the directory above, because
// main.ts imports through the '@' prefix. The cacheDir of its own keeps prebundled dependencies
// apart from those of another Vite server. Port 0 lets the system pick a free port, and without
// hot updates no edited file swaps modules under a running test.
test.beforeAll(async () => {
  server = await createServer({
    root: fileURLToPath(new URL('./page-stack', import.meta.url)),
    configFile: fileURLToPath(new URL('../vite.config.ts', import.meta.url)),
    cacheDir: fileURLToPath(new URL('../node_modules/.vite-page-stack', import.meta.url)),
    logLevel: 'error',
    server: { port: 0, host: '127.0.0.1', hmr: false },
  })
  await server.listen()
  // Vite fills resolvedUrls only once the server listens, so this has to come after listen().
  address = server.resolvedUrls!.local[0]
})
test.afterAll(() => server.close())
test.beforeEach(({ page }) => tapLikePeople(page))

/**
 * A locator looks its element up anew at each use, so an expect on it keeps retrying and follows
 * whichever screen comes to the top.
 */
const heading = (page: Page) => top(page).locator('h1')

/**
 * Calls one of the window functions from the test. K leaves out 'log', which is no function, and
 * the arguments are checked against the signature in Stage.
 */
async function call<K extends keyof Omit<Stage, 'log'>>(page: Page, name: K, ...args: Parameters<Stage[K]>) {
  // The callback runs in the browser and sees no variable of the test, so name and arguments
  // travel as one serialised array. Only values that survive this can be passed: plain data, no
  // functions.
  await page.evaluate(([key, given]) => {
    // The result is dropped, so call() is done as soon as the function has returned, not when the
    // screen is drawn or the address has changed. Tests wait for a heading or an address
    // themselves.
    (window as unknown as Record<string, (...all: unknown[]) => void>)[key as string](...given as unknown[])
  }, [name, args] as const)
}

async function story(page: Page): Promise<string[]> {
  // splice(0) hands over the entries and empties the array in one step inside the page, so nothing
  // logged between reading and clearing can get lost. It does not retry: wait for the expected
  // screen first.
  return page.evaluate(() => (window as unknown as Stage).log.splice(0))
}

/** How many entries of the client lie below: the browser travels in its own time. */
const depth = (page: Page) => page.evaluate(() => (window.history.state as { position: number }).position)

// Both screens come from the same route and component, so the text and the scroll position of a
// survive only if b gets an instance of its own and a stays alive underneath.
test('the same route twice keeps two screens, with what was typed and where they were scrolled to', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await top(page).locator('input').fill('typed in a')
  await top(page).locator('[data-scroll-area]').evaluate((area) => { area.scrollTop = 700 })
  await call(page, 'openScreen', '/note', { name: 'b' })
  await expect(heading(page)).toHaveText('b')
  await expect(top(page).locator('input')).toHaveValue('')
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
  await expect(top(page).locator('input')).toHaveValue('typed in a')
  // A plain read without a retry: the position has to be back by the time the heading shows. The
  // 3000px block in each note makes 700 reachable.
  expect(await top(page).locator('[data-scroll-area]').evaluate((area) => area.scrollTop)).toBe(700)
  // The log was not read before, so this is the whole story since loading. The old screen hides
  // before the new one shows, and on the way back b closes before a shows.
  expect(await story(page)).toEqual(['show a', 'hide a', 'show b', 'close b', 'show a'])
})

// The stack grows to form, form+, picker, detail. Back from detail uncovers the picker again,
// which must still know that form+ has asked.
test('a picker answers only the screen that opened it, once', async ({ page }) => {
  await page.goto(`${address}#/note?name=form`)
  await top(page).getByText('same again').click()
  await top(page).getByText('pick').click()
  await top(page).getByText('detail').click()
  await page.goBack()
  // Throws away the entries up to here, so that the check below sees only what choosing sets off.
  await story(page)
  await top(page).getByText('choose').click()
  await expect(heading(page)).toHaveText('form+')
  await expect(top(page).locator('.answer')).toHaveText('A&B 100% for form+')
  expect(await story(page), 'first the answer, then the show').toEqual(['form+ gets its answer', 'show form+'])
  await top(page).getByText('pick').click()
  // Leaving the picker by the back key ends the question with undefined, which the note shows as
  // 'no answer'. The reset button below answers with an empty string instead, which must arrive as
  // a real answer and shows as 'cleared'.
  await page.goBack()
  await expect(top(page).locator('.answer')).toHaveText('no answer')
  await top(page).getByText('pick').click()
  await top(page).getByText('reset').click()
  await expect(top(page).locator('.answer')).toHaveText('cleared')
  await page.goBack()
  await expect(heading(page)).toHaveText('form')
  // The lower screen runs the same code and could have asked as well, but the answers above went
  // to form+, so its own line is untouched.
  await expect(top(page).locator('.answer')).toHaveText('')
})

test('a form hears what is chosen for it, however far somebody looks around before', async ({ page }) => {
  await page.goto(`${address}#/note?name=form&keeps=1`)
  await top(page).locator('input').fill('typed')
  await top(page).getByText('pick').click()
  // Ten notes go on top of the picker, which itself lies on form. The promise that form awaits has
  // to outlast them.
  for (let count = 1; count <= 10; count += 1) await call(page, 'openScreen', '/note', { name: String(count) })
  await expect(page).toHaveURL(/name=10/)
  // Ten steps in one call lead from note 10 straight to the picker. The click on 'choose' waits
  // until that button is on the top screen.
  await call(page, 'goBack', 10)
  await top(page).getByText('choose').click()
  await expect(top(page).locator('.answer')).toHaveText('A&B 100% for form')
})

test('an answer that comes after its picker was left closes nothing', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await top(page).getByText('pick').click()
  // The picker answers 600 ms after this click, and the test goes back before that. By then b has
  // been told 'no answer', and the late answer must neither change this nor close b.
  await top(page).getByText('answer late').click()
  await page.goBack()
  await expect(top(page).locator('.answer')).toHaveText('no answer')
  // The entry is logged right after the answer is given, so once it is there the answer has been
  // dealt with. Reading the log with story() before this would take the entry away and leave the
  // wait hanging.
  await page.waitForFunction(() => (window as unknown as Stage).log.includes('answered late'))
  await expect(heading(page)).toHaveText('b')
})

// Positions are a 0, b 1, picker 2, detail 3. The late answer removes the picker from the middle
// while detail is on show.
test('a screen whose work ends below another one is not there any more on the way back', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await top(page).getByText('pick').click()
  await top(page).getByText('answer late').click()
  await top(page).getByText('detail').click()
  await page.waitForFunction(() => (window as unknown as Stage).log.includes('answered late'))
  await expect(heading(page)).toHaveText('detail')
  // Without the picker, detail moves from position 3 to 2. This is polled because the browser
  // moves through its history after the answer has been given.
  await expect.poll(() => depth(page)).toBe(2)
  await expect(page).toHaveURL(/name=detail/)
  // One step back has to skip the place where the picker was and reach b, which received its
  // answer while it was covered.
  await page.goBack()
  await expect(heading(page)).toHaveText('b')
  await expect(top(page).locator('.answer')).toHaveText('late')
})

test('somebody who goes back just as a screen closes by itself does not lose the one below as well', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await top(page).getByText('pick').click()
  await top(page).getByText('answer late').click()
  // The wait runs inside the page, so that back() follows within a moment of the picker closing.
  // Waiting from the test would cost a round trip and might miss the overlap of the two moves.
  await page.evaluate(async () => {
    const { log } = window as unknown as Stage
    while (!log.includes('answered late')) await new Promise((resolve) => { setTimeout(resolve) })
    window.history.back()
  })
  await expect(page).toHaveURL(/name=b/)
  await expect(heading(page)).toHaveText('b')
  // Leaves time for a second, belated step back to show itself. If one came, b would already be
  // gone and the next goBack() would leave a instead of reaching it.
  await page.waitForTimeout(500)
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
})

// Both a and b listen, the picker above them does not. News look for a listener from the top
// downwards and stop at the first, unless it was registered with passesOn.
test('news reach the uppermost screen that listens, and the next one where they are passed on', async ({ page }) => {
  await page.goto(`${address}#/note?name=a&hears=1`)
  await call(page, 'openScreen', '/note', { name: 'b', hears: true })
  await expect(heading(page)).toHaveText('b')
  await call(page, 'openScreen', '/picker', { from: 'b' })
  await expect(heading(page)).toHaveText('picker of b')
  await story(page)
  await call(page, 'announce', 'testNews', ['x', 'y'])
  // The picker is passed over, and b counts the two lines. Nothing comes from a, because b does
  // not pass the news on.
  expect(await story(page)).toEqual(['b hears 2'])
  await call(page, 'openScreen', '/note', { name: 'c', hears: true, passesOn: true })
  await expect(heading(page)).toHaveText('c')
  await story(page)
  await call(page, 'announce', 'testNews', ['x'])
  // Here c passes the news on and b, the next listener, ends them, so a still hears nothing.
  expect(await story(page)).toEqual(['c hears 1', 'b hears 1'])
  await page.evaluate(() => { window.location.hash = '/note?name=linked' })
  await expect(heading(page)).toHaveText('linked')
  await story(page)
  await call(page, 'announce', 'testNews', ['x'])
  // The linked screen does not listen itself, and b and c below it stay silent although they do. A
  // screen that came through the address cuts the news off.
  expect(await story(page), 'a link has no say in what lies below').toEqual([])
})

test('after a relaunch nothing of the old stack comes back', async ({ page }) => {
  // Gives the history an entry before the application, so that the last goBack() has somewhere to
  // land and shows that no screen is left in between.
  await page.goto('about:blank')
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await call(page, 'openScreen', '/note', { name: 'c' })
  await expect(heading(page)).toHaveText('c')
  await call(page, 'relaunch', '/note', { name: 'fresh' })
  await expect(heading(page)).toHaveText('fresh')
  await expect(page).toHaveURL(/name=fresh/)
  await expect(page.locator('.screen')).toHaveCount(1)
  // A browser that has travelled back keeps the entries ahead until something new is pushed.
  // Forward may therefore still lead somewhere, and fresh has to stay in place with its address.
  await page.goForward()
  await expect(heading(page)).toHaveText('fresh')
  await expect(page).toHaveURL(/name=fresh/)
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a reload rebuilds the top screen with its lists, and back leads to those below, loaded anew', async ({ page }) => {
  // Five hundred strings with characters that have a meaning in an address or in JSON, and some
  // beyond ASCII. An encoding slip on the way through the reload would show in the exact
  // comparison below.
  const lines = Array.from({ length: 500 }, (_, place) => `棉布100%&#+"${place} 📦`)
  await page.goto('about:blank')
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b', lines: ['one'] })
  await call(page, 'openScreen', '/note', { name: '100%&#+"📦', lines })
  await expect(heading(page)).toHaveText('100%&#+"📦')
  await expect(page).not.toHaveURL(/name=b/)
  // The list alone is thousands of characters long, so an address under 200 shows that it is
  // carried elsewhere.
  expect(page.url().length).toBeLessThan(200)
  await page.reload()
  await expect(heading(page)).toHaveText('100%&#+"📦')
  await expect(top(page).locator('.lines')).toHaveText(JSON.stringify(lines))
  // Only the top screen is built again. The one for b appears on the way back, with the query it
  // was opened with.
  await expect(page.locator('.screen')).toHaveCount(1)
  await page.goBack()
  await expect(heading(page)).toHaveText('b')
  await expect(top(page).locator('.lines')).toHaveText('["one"]')
  await page.reload()
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('two pages of one tab have different addresses: WebKit takes the way back for a link where they have one', async ({ page }) => {
  const opened: string[] = []
  for (let count = 0; count < 3; count += 1) {
    await page.goto(address)
    // The bare address has no hash; the application adds one while it starts. Waiting for it makes
    // sure that the address recorded next is the final one.
    await expect(page).toHaveURL(/#/)
    opened.push(page.url())
  }
  // Only neighbours are compared: the second with the first, the third with the second. For the
  // first one, opened[-1] is undefined, so that round cannot fail.
  for (const [place, url] of opened.entries()) expect(url).not.toBe(opened[place - 1])
  await page.goBack()
  await expect(page).toHaveURL(opened[1]!)
})

test('what was entered survives a reload, in the screens below too, until its screen closes', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'form', keeps: true, hears: true })
  await top(page).locator('input').fill('thirty lines')
  await call(page, 'openScreen', '/note', { name: 'selection', keeps: true })
  await top(page).locator('input').fill('棉布')
  // The address follows the screen with a delay. Reloading before it names 'selection' would test
  // another case.
  await expect(page).toHaveURL(/selection/)
  // Phones hide a page before they drop it.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.reload()
  await expect(top(page).locator('input')).toHaveValue('棉布')
  // Here the lower screen is rebuilt together with the top one. It keeps a draft and listens,
  // whereas the lower screens in the reload test with the long lists do neither.
  await expect(page.locator('.screen h1')).toHaveText(['form', 'selection'])
  await page.goBack()
  await expect(top(page).locator('input')).toHaveValue('thirty lines')
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
  // Same path and same name as the screen just closed, yet its input is empty: a draft belongs to
  // one opened screen and ends with it, not to an address.
  await call(page, 'openScreen', '/note', { name: 'form', keeps: true })
  await expect(top(page).locator('input')).toHaveValue('')
})

test('a form of today is there after each reload also where the client has been open for a week', async ({ page }) => {
  // Has to come before goto, so that the page starts out with the clock that the test moves.
  await page.clock.install()
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'form', keeps: true })
  // Eight days, so the stack itself is older than a week when the text is typed. The draft must be
  // judged by its own age and not by that of the page.
  await page.clock.fastForward(8 * 24 * 3600 * 1000)
  await top(page).locator('input').fill('thirty lines')
  await page.clock.fastForward(1000)
  // One reload would not do: the first could still find a draft that is cleared away right after
  // it, and only the next would miss it.
  for (let count = 0; count < 3; count += 1) {
    await page.reload()
    await expect(top(page).locator('input')).toHaveValue('thirty lines')
    // What is old is cleared away behind the screens.
    await page.waitForTimeout(300)
  }
})

test('words typed just before a reload survive it, and the next one, and wait nowhere else', async ({ page }) => {
  await page.goto(`${address}#/note?name=form&keeps=1`)
  await top(page).locator('input').fill('thirty lines')
  // Gives the first text time to be stored, so that an old draft exists which the later words must
  // replace.
  await page.waitForTimeout(1000)
  // The wait is set up before the reload is set off. Started afterwards, it could miss the load
  // event and hang.
  const isBack = page.waitForEvent('load')
  // Text and event are produced inside the page, because the note copies the value only on
  // 'input'. The 20 ms let evaluate return before its page goes away, and still leave hardly any
  // time for saving.
  await top(page).locator('input').evaluate((input: HTMLInputElement) => {
    input.value += ', and one more'
    input.dispatchEvent(new Event('input'))
    setTimeout(() => window.location.reload(), 20)
  })
  await isBack
  for (let count = 0; count < 2; count += 1) {
    await expect(top(page).locator('input')).toHaveValue('thirty lines, and one more')
    // Neither storage may hold the words, neither after the reload they were rescued through nor
    // after the one that follows.
    expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage, ...localStorage }))).not.toContain('one more')
    await page.reload()
  }
})

test('a reload while a screen closes leads to the one below', async ({ page }) => {
  // Safari and Firefox are then still at the screen that has closed.
  for (const hasLeft of [true, false]) {
    await page.goto('about:blank')
    await page.goto(`${address}#/note?name=a`)
    await call(page, 'openScreen', '/note', { name: 'list', lines: ['x'] })
    await call(page, 'openScreen', '/note', { name: 'form', keeps: true })
    await expect(page).toHaveURL(/name=form/)
    const isBack = page.waitForEvent('load')
    await page.evaluate((goes) => {
      // In the second round history.go does nothing, so the screen closes while the browser stays
      // at the entry of form. goBack() and reload() follow each other in one task, so no travel
      // can finish between them.
      if (!goes) window.history.go = () => {}
      ;(window as unknown as Stage).goBack()
      window.location.reload()
    }, hasLeft)
    await isBack
    await expect(heading(page)).toHaveText('list')
    await expect(top(page).locator('.lines')).toHaveText('["x"]')
    await expect(page).toHaveURL(/name=list/)
    // One step must reach a. An entry left over from form would show up here as a step too many.
    await page.goBack()
    await expect(heading(page)).toHaveText('a')
  }
})

test('a reload ends what a picker was asked, and leads back to who has asked', async ({ page }) => {
  await page.goto('about:blank')
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'form' })
  await top(page).getByText('pick').click()
  await top(page).getByText('detail').click()
  await expect(page).toHaveURL(/detail/)
  await page.reload()
  await expect(heading(page)).toHaveText('detail')
  // The question lived in the old page, and nobody is waiting for the picker any more. Back from
  // detail therefore passes it by and lands on form.
  await page.goBack()
  await expect(heading(page)).toHaveText('form')
  // The page goes before the browser has stored the picker.
  await page.evaluate(() => { IDBObjectStore.prototype.put = () => { throw new Error('Too late') } })
  // From here until the reload nothing can be put into IndexedDB. The reloaded page, with an
  // untouched prototype, finds an address for a picker it knows nothing about and must fall back
  // to form.
  await top(page).getByText('pick').click()
  await expect(page).toHaveURL(/picker/)
  await page.reload()
  await expect(heading(page)).toHaveText('form')
  await expect(page).toHaveURL(/name=form/)
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('back closes one screen, however many came before, and only those near the top live on, to hear what others tell them', async ({ page }) => {
  await page.goto('about:blank')
  await page.goto(`${address}#/note?name=0`)
  for (let count = 1; count <= 55; count += 1) {
    await call(page, 'openScreen', '/note', { name: String(count), keeps: count === 5, hears: count === 3 })
    // Note 45 keeps no draft, so its text can only return if the screen itself has lived on. Note
    // 5 lies far deeper and has to get its text back from the draft.
    if (count === 45 || count === 5) await top(page).locator('input').fill(`typed in ${count}`)
  }
  await expect(page).toHaveURL(/name=55/)
  // Note 45 lies ten below 55, so with 45 to 55 alive there are eleven screens, just what the
  // bound allows.
  expect(await page.locator('.screen').count()).toBeLessThan(12)
  for (let count = 54; count >= 0; count -= 1) {
    await page.goBack()
    await expect(heading(page)).toHaveText(String(count))
    if (count === 45 || count === 5) await expect(top(page).locator('input')).toHaveValue(`typed in ${count}`)
    // The end of the pattern matters: without it, name=5 would also match the address of 54.
    await expect(page).toHaveURL(new RegExp(`name=${count}(&|$)`))
    if (count === 40 || count === 7) await dropPage(page)
    // The listeners are checked at 8 and again at 7, there directly after dropPage. Note 3 has to
    // be in the page both times, lowest of them, with 0 to 2 missing.
    if (count !== 8 && count !== 7) continue
    await expect(page.locator('.screen h1').first()).toHaveText('3')
    await story(page)
    await call(page, 'announce', 'testNews', ['x'])
    expect(await story(page)).toEqual(['3 hears 1'])
  }
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('tabs stay alive beside each other and close everything else', async ({ page }) => {
  await page.goto(`${address}#/left`)
  await top(page).locator('input').fill('typed left')
  await call(page, 'openScreen', '/note', { name: 'inner' })
  await call(page, 'switchTab', '/right')
  await expect(page).toHaveURL(/#\/right$/)
  // Two screens are left, one for each tab; inner was closed by the switch. The text typed on the
  // left shows that its tab was only covered and not built anew.
  await expect(page.locator('.screen')).toHaveCount(2)
  await call(page, 'switchTab', '/left')
  await expect(top(page).locator('input')).toHaveValue('typed left')
  await call(page, 'relaunch', '/note', { name: 'signed out' })
  // Unlike a switch, a relaunch closes the tabs as well.
  await expect(page.locator('.screen')).toHaveCount(1)
})

test('the back key closes an open sheet first, and a redirect leaves no trace of the screen it replaced', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await top(page).getByText('sheet').click()
  // With a sheet open, the back key is spent on the sheet: b stays, and so does its address.
  await page.goBack()
  await expect(heading(page)).toHaveText('b')
  await expect(top(page).getByText('a sheet')).toHaveCount(0)
  await expect(page).toHaveURL(/name=b/)
  // c takes the place of b instead of lying above it, so one step back leads to a.
  await call(page, 'redirectTo', '/note', { name: 'c' })
  await expect(page).toHaveURL(/name=c/)
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
})

test('the back key closes a sheet on the first screen, too, and leaves only after that', async ({ page }) => {
  const back = () => page.goBack()
  // The text of the open sheet, 'a sheet', matches too. first() picks the button, which comes
  // earlier in the note.
  const button = () => top(page).getByText('sheet').first().click()
  // Three rounds: closed by the back key, closed by its button, and both in turn, to catch an
  // opening that trips over what the closing before it left in the history.
  for (const closings of [[back], [button], [back, button, back]]) {
    await page.goto('about:blank')
    await page.goto(`${address}#/left`)
    for (const close of closings) {
      await top(page).getByText('sheet').first().click()
      await expect(top(page).getByText('a sheet')).toBeVisible()
      await close()
      await expect(top(page).getByText('a sheet')).toHaveCount(0)
    }
    // However the sheet was closed, the browser has to end up at the first entry, or the next
    // goBack() would not leave the application.
    await expect.poll(() => depth(page)).toBe(0)
    await page.goBack()
    await expect(page).toHaveURL('about:blank')
  }
})

test('a sheet on a screen that was reloaded leaves the way back alone', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await expect(page).toHaveURL(/name=b/)
  await page.reload()
  await top(page).getByText('sheet').click()
  await top(page).getByText('sheet').first().click()
  await expect(top(page).getByText('a sheet')).toHaveCount(0)
  expect(await depth(page)).toBe(1)
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
})

test('many steps at once end where the last one leads', async ({ page }) => {
  await page.goto('about:blank')
  await page.goto(`${address}#/note?name=a`)
  // The steps run in one task, so no popstate can arrive between them. From a they open b and c,
  // go back twice to a, open d and e, then put f in the place of e. That leaves a, d, f, which the
  // loop below walks down.
  await page.evaluate(() => {
    const { openScreen, redirectTo, goBack } = window as unknown as Stage
    openScreen('/note', { name: 'b' })
    openScreen('/note', { name: 'c' })
    goBack()
    goBack()
    openScreen('/note', { name: 'd' })
    openScreen('/note', { name: 'e' })
    redirectTo('/note', { name: 'f' })
  })
  await expect(page).toHaveURL(/name=f/)
  for (const name of ['d', 'a']) {
    await page.goBack()
    await expect(heading(page)).toHaveText(name)
    await expect(page).toHaveURL(new RegExp(`name=${name}`))
  }
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a browser that travels slowly gets there, and is not taken for the back key', async ({ page }) => {
  await page.clock.install()
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await call(page, 'openScreen', '/note', { name: 'c' })
  await expect(page).toHaveURL(/name=c/)
  await page.evaluate(() => {
    const { go } = window.history
    // The browser's travel is put off by 8000 ms of the faked clock. go is called with
    // window.history as its receiver, since the native method refuses to run without it.
    window.history.go = (steps) => { setTimeout(() => go.call(window.history, steps), 8000) }
  })
  await call(page, 'relaunch', '/note', { name: 'fresh' })
  // After 6000 ms the travel has not begun, which gives a timeout in the application the chance to
  // fire too early. The next 10 seconds carry the clock well past it.
  await page.clock.runFor(6000)
  await page.clock.runFor(10_000)
  await expect(page).toHaveURL(/name=fresh/)
  await expect(heading(page)).toHaveText('fresh')
  expect(await depth(page)).toBe(0)
})

test('an address set from outside opens a screen above the others', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  // Setting the hash adds an entry to the browser history by itself, without openScreen, just as a
  // clicked link would.
  await page.evaluate(() => { window.location.hash = '/note?name=linked' })
  await expect(heading(page)).toHaveText('linked')
  await page.goBack()
  await expect(heading(page)).toHaveText('a')
})

test('the back key closes a sheet also after a link has cut off where the browser was going', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/note', { name: 'b' })
  await expect(page).toHaveURL(/name=b/)
  await page.evaluate(() => {
    const { go } = window.history
    // Catches one call only: it starts the travel and at once sets a new hash, so that the link
    // arrives while the browser is still on its way.
    window.history.go = (steps) => {
      // Has to come first, otherwise the next line would call this very function again without
      // end.
      window.history.go = go
      window.history.go(steps)
      window.location.hash = '/note?name=linked'
    }
  })
  await top(page).getByText('sheet').click()
  await page.goBack()
  await expect(heading(page)).toHaveText('linked')
  // a is at 0, b at 1 and linked at 2: the entry of the closed sheet leaves no gap.
  await expect.poll(() => depth(page)).toBe(2)
  await top(page).getByText('sheet').click()
  await page.goBack()
  await expect(top(page).getByText('a sheet')).toHaveCount(0)
})

test('a link that comes while a screen closes shows under its own address', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  for (const name of ['b', 'c', 'd']) await call(page, 'openScreen', '/note', { name })
  await expect(page).toHaveURL(/name=d/)
  await page.evaluate(() => {
    const { go } = window.history
    window.history.go = (steps) => {
      // Only the first journey goes off at once. A further one would start 200 ms later, still
      // within the wait below, and would carry the browser away from the link.
      window.history.go = (more) => { setTimeout(() => go.call(window.history, more), 200) }
      go.call(window.history, steps)
      window.location.hash = '/note?name=linked'
    }
  })
  await call(page, 'goBack')
  // Longer than the browser takes, should it be sent twice.
  await page.waitForTimeout(500)
  await expect(heading(page)).toHaveText('linked')
  await expect(page).toHaveURL(/name=linked/)
  // d at position 3 has closed, c stays at 2, and linked takes the 3 that became free.
  expect(await depth(page)).toBe(3)
})

test('links that come at once hold up the browser for a moment only', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  for (const name of ['x', 'y', 'z']) await call(page, 'openScreen', '/note', { name })
  await expect(page).toHaveURL(/name=z/)
  await page.evaluate(async () => {
    const { openScreen, goBack } = window as unknown as Stage
    for (const name of ['b', 'c']) window.location.hash = `/note?name=${name}`
    // The short pauses place the next steps in the middle of the handling of the two links,
    // instead of in the same task.
    await new Promise((resolve) => { setTimeout(resolve, 15) })
    openScreen('/note', { name: 'd' })
    await new Promise((resolve) => { setTimeout(resolve, 4) })
    goBack()
  })
  // An entry made by setting the hash has a null state until the application writes its own. That
  // has to happen within three seconds, so the application may not wait for the browser endlessly.
  await expect.poll(() => page.evaluate(() => window.history.state !== null), { timeout: 3000 }).toBe(true)
})

test('a screen that cannot be drawn offers another try, and the way back', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  await call(page, 'openScreen', '/broken')
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect(heading(page)).toHaveText('a')
  await call(page, 'openScreen', '/broken')
  // The failure must be on show before repair() is called. Repaired earlier, the screen might be
  // drawn at the first attempt and offer no button for another try.
  await expect(top(page)).toContainText('页面加载失败')
  await page.evaluate(() => (window as unknown as { repair: () => void }).repair())
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(heading(page)).toHaveText('repaired')
})

test('a new screen begins with its heading for those who listen or type, and back leads to where they were', async ({ page }) => {
  await page.goto(`${address}#/note?name=a`)
  // press() puts the focus on the button and works it by keyboard, which gives the way back a
  // place to return to.
  await top(page).getByText('same again').press('Enter')
  await expect(heading(page)).toHaveText('a+')
  // The note gives its h1 no tabindex, so the stack itself has to make the heading focusable.
  await expect(heading(page)).toBeFocused()
  await page.goBack()
  await expect(top(page).getByText('same again')).toBeFocused()
})
