/*
 * Checks whose session the client works with when accounts change, links are shared, answers come
 * late or a host app supplies the login. The session lives in localStorage under loginInfo, which
 * pages of one browser context share. Two of the tests collect the authorization headers a page
 * sends and compare them with the stored token, so that a request signed for somebody else shows
 * up.
 */
import type { Page } from '@playwright/test'
import { sharedLink } from '@/service/sharedLink'
import { expect, test } from './fixtures'
import { answer, button, fillAccount, holdAnswers, settled, top } from './steps'

/** What requests are signed with from now on. */
function credentialsOf(page: Page): Set<string> {
  // The set is returned while the listener goes on filling it, so a poll sees later requests.
  // Requests without the header are left out, and repeated credentials count once.
  const credentials = new Set<string>()
  page.on('request', (request) => {
    const credential = request.headers().authorization
    if (credential) credentials.add(credential)
  })
  return credentials
}

/**
 * The entry is URI-encoded JSON. With nobody signed in this throws, as there is no token to read.
 */
async function storedToken(page: Page): Promise<string> {
  return (JSON.parse(await page.evaluate(() => decodeURI(localStorage.getItem('loginInfo')!))) as { token: string }).token
}

async function signInAgain(page: Page, company: string): Promise<void> {
  await page.goto('/kw/')
  await page.getByText('账号登录').click()
  await fillAccount(page, company, 'admin')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/#\/pages\/index/)
}

test('another account in a second tab: the first says so and starts anew', async ({ page, context, signIn, open }) => {
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await expect(button(page, /其他信息/)).toBeVisible()
  // Requests still under way from the old session must be over before listening begins.
  await settled(page)
  const sent = credentialsOf(page)

  const second = await context.newPage()
  await signInAgain(second, '示例仓储')
  // Signing in to the same company again must not disturb the first tab; the other company must.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await signInAgain(second, '示例贸易')

  await answer(page, '账号已在其他页面切换')
  await expect(page).toHaveURL(/#\/pages\/index/)
  // Nothing is ever removed from the set, so a single request with the old token would make this
  // fail for good.
  await expect.poll(() => [...sent]).toEqual([`Bearer ${await storedToken(page)}`])
})

test('a form opened by its address above a shared link belongs to the reader', async ({ page, service, signIn, open, baseURL }) => {
  const document = service.world.stockDocuments.findLast(({ direction }) => direction === 1)!
  await signIn('admin', '示例贸易')
  // The hash alone is opened, so the link's route runs in the client where the reader is signed
  // in.
  await open(new URL(sharedLink(service, document, baseURL!)).hash)
  await expect(top(page)).toContainText(document.mvdh)
  await settled(page)
  const sent = credentialsOf(page)
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await expect(button(page, /其他信息/)).toBeVisible()
  await expect.poll(() => [...sent]).toEqual([`Bearer ${await storedToken(page)}`])
})

test('the answer to a sign-in whose screen has been left changes nothing', async ({ page }) => {
  await page.goto('/kw/')
  const send = await holdAnswers(page, /phonelogin/)
  await page.getByRole('button', { name: '授权手机号登录' }).click()
  const dialog = page.getByRole('dialog', { name: '授权手机号' })
  await dialog.getByRole('textbox').fill('13700000003')
  // The wait is set up before the click, otherwise a quick request could be missed.
  const sent = page.waitForRequest('**/phonelogin')
  await dialog.getByRole('button', { name: '允许' }).click()
  await sent
  await page.evaluate(() => { window.location.hash = '/pageC/register/register' })
  await expect(top(page).getByLabel('公司名')).toBeVisible()
  const answered = page.waitForResponse('**/phonelogin')
  send()
  await answered
  // There is no event for something that does not happen, so a late redirect gets 300 ms to
  // appear.
  await page.waitForTimeout(300)
  await expect(top(page).getByLabel('公司名')).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('loginInfo'))).toBeNull()
})

test('a host app may hand its session in before the client is there', async ({ page, signIn }) => {
  await signIn()
  const session = await page.evaluate(() => {
    const text = decodeURI(localStorage.getItem('loginInfo')!)
    localStorage.removeItem('loginInfo')
    return text
  })
  // One timer shared by all scripts: they are released together a second from now, not each a
  // second after its own request.
  const scripts = new Promise<void>((resolve) => { setTimeout(resolve, 1000) })
  await page.route('**/*.js', async (route) => {
    await scripts
    await route.continue()
  })
  await page.goto('/kw/#/pageC/functionSwitch/functionSwitch')
  await page.evaluate((text) => { window.userInfo!(text) }, session)
  await expect(top(page).getByText('订单管理')).toBeVisible()
})

test('an invitation opened in a running client is followed, and forgotten once it has been', async ({ page, signIn, open }) => {
  await signIn()
  // The %2B is an encoded plus sign, which a query parser could take for a space if it stood there
  // bare.
  await open('/pages/empty/empty?jsondata=a%2Bb')
  await expect(page.getByRole('button', { name: '授权手机号加入' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: '授权手机号加入' })).toBeVisible()
  await open('/pages/empty/empty')
  await expect(page.getByText('账号登录')).toBeVisible()
})
