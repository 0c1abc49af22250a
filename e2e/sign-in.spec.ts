/*
 * Drives the ways into the client through a browser: account and password, a confirmed phone
 * number, registration, the trial company, an invitation and a switch of account sets. The tests
 * act on the page as a person would, then look for the result in the browser's localStorage, where
 * the session lies under loginInfo, or in the service's own world and log, which the test process
 * reads directly. Outcomes that must not sign anybody in are checked by the absence of that key,
 * or by its being unchanged.
 */
import type { Page } from '@playwright/test'
import { invitations } from '@/service/invitations'
import { smsCodes } from '@/service/operations/signIn'
import { expect, test } from './fixtures'
import { answer, dropPage, fillAccount, loseAnswer, top } from './steps'

/**
 * Has no end anchor, so the home route also matches when something follows it in the address.
 */
const HOME = /#\/pages\/index\/index/

/**
 * Needs the permission dialog to be open already. Nothing is awaited after the click, so callers
 * wait for the screen they expect next.
 */
async function confirmPhone(page: Page, phone: string): Promise<void> {
  const dialog = page.getByRole('dialog', { name: '授权手机号' })
  await dialog.getByRole('textbox').fill(phone)
  await dialog.getByRole('button', { name: '允许' }).click()
}

/**
 * Yields null for a key that was never written or has been removed, which is how the tests
 * recognise that there is no session.
 */
function stored(page: Page, key: string): Promise<string | null> {
  return page.evaluate((name) => localStorage.getItem(name), key)
}

/**
 * The session is stored as URI-encoded JSON, so it is decoded before it is parsed. Without a
 * session the empty text makes JSON.parse throw, so callers first wait for something that shows
 * the sign-in is done.
 */
async function companyOfSession(page: Page): Promise<string> {
  return JSON.parse(decodeURI(await stored(page, 'loginInfo') ?? '')).profile.companyName
}

test.describe('account', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/kw/')
    await page.getByText('账号登录').click()
  })

  test('asks for the first missing field, keeps the form after a wrong password, then signs in', async ({ page }) => {
    const signIn = page.getByRole('button', { name: '登录', exact: true })
    // The form is still empty here, yet only the company name is asked for. The user name has its
    // turn once the company is filled in: one missing field at a time, from the top.
    await signIn.click()
    await answer(page, '请输入公司名称')
    await page.getByPlaceholder('输入公司名称').fill('示例仓储')
    await signIn.click()
    await answer(page, '请输入用户名')

    // The spaces around the company name stay in the form for the rest of the test. The sign-in at
    // the end changes the password alone and still succeeds, so they must not count as part of the
    // name.
    await fillAccount(page, ' 示例仓储 ', 'admin', 'wrong')
    await signIn.click()
    await answer(page, '公司名称、用户名或密码错误')
    // A refusal keeps what was typed and writes no session.
    await expect(page.getByPlaceholder('输入密码')).toHaveValue('wrong')
    expect(await stored(page, 'loginInfo')).toBeNull()

    await page.getByPlaceholder('输入密码').fill('quillstock')
    await page.getByRole('button', { name: '显示密码' }).click()
    await expect(page.getByPlaceholder('输入密码')).toHaveAttribute('type', 'text')
    // Submits by the Enter key where the steps above used the button, so both ways are covered,
    // and it does so while the password is shown as plain text.
    await page.getByPlaceholder('输入密码').press('Enter')
    await expect(page).toHaveURL(HOME)
    expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('quillstock"')
  })

  test('leaves no session of a refused account', async ({ page }) => {
    await fillAccount(page, '示例仓储', 'refused', 'quillstock')
    await page.getByRole('button', { name: '登录', exact: true }).click()
    await answer(page, '当前账号无使用权限，请联系管理员')
    // Both keys are checked, since a profile left behind without its session would be a remnant of
    // the refused account too.
    expect([await stored(page, 'loginInfo'), await stored(page, 'profile')]).toEqual([null, null])
  })

  test('tells of an answer without a token', async ({ page }) => {
    // The reply claims success with status true but carries no token, so the client may not rely
    // on the status alone. The route is set before the click, or the real service would answer.
    await page.route('**/gettoken_3_0', (route) => route.fulfill({ json: { status: true, resData: { access: 'a' } } }))
    await fillAccount(page, '示例仓储', 'admin', 'quillstock')
    await page.getByRole('button', { name: '登录', exact: true }).click()
    await answer(page, '登录失败')
    expect(await stored(page, 'loginInfo')).toBeNull()
  })
})

test.describe('phone', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/kw/')
    await page.getByRole('button', { name: '授权手机号登录' }).click()
  })

  test('refused by the person', async ({ page, service }) => {
    await page.getByRole('button', { name: '拒绝' }).click()
    await expect(page.getByText('手机号获取失败')).toBeVisible()
    // The log holds what reached the service. No phonelogin in it means that the refusal was
    // settled in the client, without a question to the service.
    expect(service.log.filter(({ operation }) => operation === 'phonelogin')).toHaveLength(0)
  })

  test('of users in several organisations leads to the chosen one, on a cleared device', async ({ page }) => {
    // Plants a leftover of earlier use. Signing in has to clear it, which the last expectation of
    // this test checks.
    await page.evaluate(() => localStorage.setItem('isShowTips', '1'))
    await confirmPhone(page, '13700000001')
    // This number belongs to users in more than one organisation, so a choice comes between the
    // confirmation and the home page. The session must then name the chosen company.
    await top(page).getByText('示例贸易').click()
    await expect(page).toHaveURL(HOME)
    expect(await companyOfSession(page)).toBe('示例贸易')
    expect(await stored(page, 'isShowTips')).toBeNull()
  })

  test('confirmed signs in nobody who comes later', async ({ page }) => {
    await confirmPhone(page, '13700000001')
    await expect(top(page).getByText('示例贸易')).toBeVisible()
    // The list of organisations was on screen, but a reload must not bring it back. Whoever opens
    // the page next is sent to sign in again instead of choosing from somebody else's
    // organisations.
    await page.reload()
    await expect(top(page).getByText('请返回重新登录')).toBeVisible()
  })

  test('of nobody can be bound to an account, and opens it from then on', async ({ page, service }) => {
    await confirmPhone(page, '13900000007')
    await top(page).getByText('加入组织/账套').click()
    // Submitted empty on purpose: the first missing field is named before anything can be bound.
    await top(page).getByRole('button', { name: '提交' }).click()
    await expect(page.getByText('请输入单位名', { exact: true })).toBeVisible()
    await top(page).getByLabel('单位名').fill('示例仓储')
    await top(page).getByLabel('用户名').fill('viewer')
    await top(page).getByLabel('密码').fill('quillstock')
    await top(page).getByRole('button', { name: '提交' }).click()
    await expect(page).toHaveURL(HOME)
    // Looks at the user's record in the service, because the home page alone would not show that
    // the number was attached to viewer.
    expect(service.world.users.find(({ userid }) => userid === 'viewer')?.phoneNo).toBe('13900000007')
  })
})

test('registers a company with an SMS code and signs its administrator in', async ({ page, service }) => {
  await page.goto('/kw/')
  await page.getByText('立即注册').click()
  await page.getByText('其他手机号注册').click()
  const form = top(page)
  // Typed with spaces around it. The last expectation finds the name in the session without them.
  await form.getByLabel('公司名').fill(' 新芽商贸 ')
  await form.getByLabel('联系人').fill('张三')
  // Has the eleven digits of a mobile number and is refused all the same, so the check looks at
  // more than the length. No code is sent until the number is corrected below.
  await form.getByLabel('手机号').fill('12800000000')
  await form.getByText('获取验证码').click()
  await expect(page.getByText('手机号码格式错误')).toBeVisible()
  await form.getByLabel('手机号').fill('13900000008')
  await form.getByText('获取验证码').click()
  await expect(page.getByText('发送成功')).toBeVisible()
  await expect(form.getByText('s后重试')).toBeVisible()

  // The code is read in another app.
  await dropPage(page)
  // Only the code is filled in after the page was dropped. Company, contact and phone number must
  // have outlived that, or the registration below could not succeed.
  await form.getByLabel('验证码', { exact: true }).fill('000000')
  await form.getByRole('button', { name: '注册' }).click()
  await answer(page, '验证码错误')
  // Takes the code that the service issued for this number from its memory, as no message is
  // really delivered. The lookup has a result only because the code was requested above, and it
  // must use the same number.
  await form.getByLabel('验证码', { exact: true }).fill(smsCodes(service.world).get('13900000008')!)
  await form.getByRole('button', { name: '注册' }).click()
  await page.getByRole('button', { name: '立即登录' }).click()
  await expect(page).toHaveURL(HOME)
  expect(await companyOfSession(page)).toBe('新芽商贸')
})

test('registers a confirmed phone number without an SMS code', async ({ page }) => {
  await page.goto('/kw/')
  await page.getByText('立即注册').click()
  await page.getByText('授权手机号一键注册').click()
  await confirmPhone(page, '13900000009')
  // A confirmed number is not asked for again, so the form has no field for it.
  await expect(top(page).getByLabel('手机号')).toHaveCount(0)
  // What the confirmation yielded is carried to the form without a key in the address, where it
  // would stay in the history.
  expect(page.url()).not.toContain('key')
  await top(page).getByLabel('公司名').fill('新叶商贸')
  await top(page).getByLabel('联系人').fill('李四')
  await top(page).getByRole('button', { name: '注册' }).click()
  await page.getByRole('button', { name: '立即登录' }).click()
  await expect(page).toHaveURL(HOME)
})

test('whoever does not hear that he is registered comes in by his phone number', async ({ page }) => {
  await page.goto('/kw/')
  await page.getByText('立即注册').click()
  await page.getByText('授权手机号一键注册').click()
  await confirmPhone(page, '13900000010')
  await top(page).getByLabel('公司名').fill('新枝商贸')
  await top(page).getByLabel('联系人').fill('王五')
  // Set up just before the registration, after the phone number was confirmed, so that only the
  // registration is affected.
  await loseAnswer(page, 'registeruser_1_1')
  await top(page).getByRole('button', { name: '注册' }).click()
  await answer(page, '请求失败')
  // The second attempt cannot simply repeat the first, which may have been carried out. The client
  // says that it may already be saved and leads back to the sign-in.
  await top(page).getByRole('button', { name: '注册' }).click()
  await answer(page, '可能已经保存成功', '查看')
  await page.getByText('授权手机号登录').click()
  await confirmPhone(page, '13900000010')
  await expect(page).toHaveURL(HOME)
  // The number now opens the new company, although the client was never told that the registration
  // had succeeded.
  expect(await companyOfSession(page)).toBe('新枝商贸')
})

test('enters the trial company, but not by closing the question', async ({ page, service }) => {
  await page.goto('/kw/')
  await page.getByText('立即体验').click()
  // Closing the question is not consent. The empty log shows that nothing was sent to the service
  // by then, neither when the page opened nor when the question was dismissed.
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(service.log).toEqual([])
  await page.getByText('立即体验').click()
  await page.getByRole('button', { name: '继续体验' }).click()
  await expect(page).toHaveURL(HOME)
  expect(await companyOfSession(page)).toBe('体验仓储')
})

test.describe('invitation', () => {
  // Made of characters that suffer in an address. Encoded once it becomes a%2Bb%252F%2F%3D%3D, and
  // decoding once restores it. A second decoding would turn its own %2F into a slash, and the
  // invitation would not be found.
  const code = 'a+b%2F/=='
  const link = `/kw/#/pages/empty/empty?jsondata=${encodeURIComponent(code)}`

  // Puts the invitation straight into the service's world, so it must run before the page asks for
  // it. The empty default for expires serves the invitation that is still accepted.
  function invite(world: Parameters<typeof invitations>[0], expires = ''): void {
    invitations(world).push({
      id: 1, jsondata: code, created: '', expires, isCancelled: false, joined: [],
      member: { groupId: 0, rights: '', ckids: 'all', isPublic: false, isLy: false },
    })
  }

  test('makes a new member, who only gives a name', async ({ page, service }) => {
    invite(service.world)
    await page.goto(link)
    await page.getByRole('button', { name: '授权手机号加入' }).click()
    await confirmPhone(page, '13900000010')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('请填写姓名')).toBeVisible()
    await page.getByPlaceholder('请输入姓名').fill('新同事')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByRole('heading', { name: '加入成功' })).toBeVisible()
    // The service has noted the new member under the invitation, with the typed name and the
    // confirmed number.
    expect(invitations(service.world)[0]!.joined).toMatchObject([{ name: '新同事', phoneno: '13900000010' }])
    await page.getByRole('button', { name: '进入系统' }).click()
    await expect(page).toHaveURL(HOME)
  })

  test('expired, or with a damaged card, says so and leaves the session alone', async ({ page, service, signIn }) => {
    await signIn()
    const session = await stored(page, 'loginInfo')
    invite(service.world, '2020-01-01 00:00:00')
    // The card in inviteinfo is damaged twice over: the lone % at its end is no valid escape, and
    // {bad is no JSON. The page must still open and get as far as the expired invitation.
    await page.goto(`/kw/#/pageC/login/login?jsondata=${encodeURIComponent(code)}&inviteinfo=%7Bbad%`)
    // Going to an address that differs only after the # loads no new document, so the reload makes
    // the client start from this link.
    await page.reload()
    await page.getByRole('button', { name: '授权手机号加入' }).click()
    await confirmPhone(page, '13900000010')
    await answer(page, '邀请已失效')
    // Compares the whole stored text, so a session merely rewritten with other contents would be
    // noticed.
    expect(await stored(page, 'loginInfo')).toBe(session)
  })
})

test.describe('account sets', () => {
  const CHOICE = '/pageC/selectSleeveLogin/selectSleeveLogin'

  test('switch the session, not only the name', async ({ page, signIn, open }) => {
    await signIn()
    await open(CHOICE)
    await top(page).getByText('示例分公司').click()
    // This choice must not leave its name behind. The key stays empty until a switch succeeds.
    expect(await stored(page, 'accountName')).toBeNull()

    await top(page).getByText('示例贸易').click()
    await expect(page).toHaveURL(HOME)
    expect(await companyOfSession(page)).toBe('示例贸易')
    // There was no set before the first switch, so accountNameLast is null. The second switch
    // below moves 示例贸易 there and puts 审核仓储 in its place.
    expect([await stored(page, 'accountName'), await stored(page, 'accountNameLast')]).toEqual(['示例贸易', null])

    await open(CHOICE)
    await top(page).getByText('审核仓储').click()
    // Polled because the session is replaced some time after the click. The names are read only
    // once it has changed.
    await expect.poll(() => companyOfSession(page)).toBe('审核仓储')
    expect([await stored(page, 'accountName'), await stored(page, 'accountNameLast')]).toEqual(['审核仓储', '示例贸易'])
  })

  test('that refuse ask for the password and leave the running session alone', async ({ page, service, signIn, open }) => {
    await signIn()
    // Stops the account in the other company's world, while the running session belongs to 示例仓储.
    service.cloud.world('示例贸易')!.users[0]!.stopped = true
    const sets = [{ id: 2, companyName: '示例贸易', accountName: '示例贸易', useStatus: 1 }]
    await open(`${CHOICE}?isStop=true&sleeveList=${encodeURIComponent(JSON.stringify(sets))}`)
    await expect(top(page).getByText('当前账套中账号被停用！')).toBeVisible()
    await top(page).getByText('示例贸易').click()
    await answer(page, '该用户已停用')
    // The sign-in form comes up with company and user filled in, leaving only the password to
    // type. Until a sign-in succeeds, the old session and the empty accountName stay as they were.
    await expect(page.getByPlaceholder('输入公司名称')).toHaveValue('示例贸易')
    await expect(page.getByPlaceholder('输入用户名')).toHaveValue('admin')
    expect([await companyOfSession(page), await stored(page, 'accountName')]).toEqual(['示例仓储', null])
    await page.getByPlaceholder('输入密码').fill('quillstock')
    await page.getByRole('button', { name: '登录', exact: true }).click()
    await answer(page, '该用户已停用')
  })
})

test('the first-run guide hands out roles: to typed accounts, in WeCom to picked people', async ({
  page, signIn, open, service,
}) => {
  await signIn()
  await open('/pageA/guid/guid')
  const addAdministrator = page.getByRole('button', { name: '添加系统管理员' })
  await addAdministrator.click()
  // The comma is the full-width one of Chinese keyboards. It has to separate two accounts, hence
  // the count of 2. Removing the first leaves wang.
  await page.getByPlaceholder('输入账号').fill('li，wang')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('已选2人')).toBeVisible()
  await page.getByRole('button', { name: '移除' }).first().click()

  // Installed only now, so the administrators above were typed, whereas from here on people come
  // from the picker. It answers at once with the same three people, identified by openUserId or by
  // id.
  await page.evaluate(() => {
    const people = [{ openUserId: 'wo1' }, { id: 'wo2' }, { openUserId: 'admin' }]
    Object.assign(window, {
      wx: { invoke: (_: string, __: object, answer: (reply: object) => void) => answer({ result: { userList: people } }) },
    })
  })
  await page.getByRole('button', { name: '添加仓库操作员' }).click()
  // Two of the three are taken: wo1 and wo2, but not admin.
  await expect(page.getByText('已选2人')).toBeVisible()
  // The picker offers the same people again, yet the count stays at 1: those who already hold the
  // other role are not added here. Only wang remains.
  await addAdministrator.click()
  await expect(page.getByText('已选1人')).toBeVisible()
  // The buttons run through both roles in page order. Index 0 belongs to wang and index 1 to wo1,
  // so wo2 is the one left in basicIds.
  await page.getByRole('button', { name: '移除' }).nth(1).click()
  await page.getByRole('button', { name: '进入Quillstock' }).click()
  await expect(page.getByText('欢迎登录Quillstock')).toBeVisible()
  expect(service.log.find(({ operation }) => operation === 'manageuserandgroup')?.body)
    .toEqual({ systemIds: ['wang'], basicIds: ['wo2'] })
})

test('initialising ends at the sign-in; an error shows its text as text', async ({ page }) => {
  // Has to precede the page load so that the client's timers run on the controlled clock. The
  // eleven seconds then pass without real waiting.
  await page.clock.install()
  await page.goto('/kw/#/pageC/initPage/initPage')
  await expect(page.getByRole('timer')).toBeVisible()
  await page.clock.runFor(11_000)
  await expect(page.getByText('欢迎登录Quillstock')).toBeVisible()

  // The text would turn bold if it were inserted as markup, and its % would break a second
  // decoding. Finding it with its tags visible rules out both.
  await page.goto(`/kw/#/pageC/errorPage/errorPage?msg=${encodeURIComponent('<b>100%</b>')}`)
  await expect(page.getByText('<b>100%</b>')).toBeVisible()
})
