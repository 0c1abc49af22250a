/*
 * Follows permission groups for simple accounts from the administrator's screens to their effect
 * on a member's phone, on the service's records and inside a host app. The tests hold live objects
 * of the service's world, so a change made there acts like that of another administrator, and a
 * later read shows what a save has done. Phone and host app run in browser contexts of their own,
 * which keeps their sessions apart from the administrator's.
 */
import { permissionGroups } from '@/service/userGroups'
import { expect, test } from './fixtures'
import { answer, button, fillAccount, top } from './steps'

test('a simple account has what its group may do, as long as it is not on the blacklist', async ({ page, browser, baseURL, service, signIn, open }) => {
  const { world } = service
  const account = world.users.find(({ userid }) => userid === 'requisition')!
  // A page made by the browser itself has its own context, so signing in here does not replace the
  // administrator's session in page.
  const phone = await browser.newPage({ baseURL, hasTouch: true, viewport: { width: 390, height: 844 } })
  // Starts from nothing each time. The storage can be cleared only once a page of this origin is
  // open, and the client must be loaded again afterwards to notice. It waits for no outcome, since
  // one of the calls ends in a refusal.
  async function enter(): Promise<void> {
    await phone.goto('/kw/')
    await phone.evaluate(() => localStorage.clear())
    await phone.goto('/kw/')
    await phone.getByText('账号登录').click()
    await fillAccount(phone, '示例仓储', 'requisition')
    await phone.getByRole('button', { name: '登录', exact: true }).click()
  }

  await signIn()
  await open('/pageC/simpleAccount/simpleAccount')
  await button(page, '添加权限组').click()
  // &, # and % each have a meaning in an address. The name must arrive whole on the members'
  // screen, which is checked below.
  await top(page).getByPlaceholder('请输入权限组名称').fill('A&B #1 50%')
  await top(page).getByRole('checkbox', { name: '添加领用申请' }).check()
  await button(page, '指定仓库').click()
  // A group limited to certain warehouses cannot be saved while none is ticked.
  await button(page, '保存').click()
  await expect(page.getByText('请勾选仓库')).toBeVisible()
  await button(page, world.warehouses[0]!.ckName).click()
  // Saving twice in quick succession must create a single group, hence the count of exactly one
  // card.
  await button(page, '保存').dblclick({ delay: 20 })
  const card = top(page).locator('.info-card', { hasText: 'A&B #1 50%' })
  await expect(card).toHaveCount(1)
  await card.getByRole('button', { name: '人员/部门' }).click()
  await expect(top(page)).toContainText('A&B #1 50%')
  await button(page, '添加 按部门').click()
  // Picks the department, not the person. The account gets the group's warehouse through its
  // depid, as the check of account.ckids shows.
  await top(page).getByText(world.trees.dep.find(({ id }) => id === account.depid)!.name, { exact: true }).click()
  await button(page, '确定').click()
  await button(page, '保存').click()
  await expect(card).toBeVisible()
  expect(account.ckids).toEqual([world.warehouses[0]!.id])

  await enter()
  await expect(phone.getByRole('button', { name: /领用申请/ }).first()).toBeVisible()
  // The counterpart of the check above: a right that the group was not given leaves no entry on
  // the phone.
  await expect(phone.getByText('报废', { exact: true })).toHaveCount(0)

  await top(page).getByRole('tab', { name: '使用人' }).click()
  await top(page).locator('.list-row', { hasText: account.name }).getByRole('button', { name: '加入黑名单' }).click()
  await answer(page, '确认加入黑名单？', '确认')
  await expect(top(page).locator('.list-row', { hasText: account.name })).toHaveCount(0)
  // The phone was still signed in. Being blacklisted ends that session at the next load, and the
  // sign-in that follows is refused as well.
  await phone.reload()
  await expect(phone.getByText('登录信息已失效')).toBeVisible()
  await enter()
  await expect(phone.getByText('当前账号无使用权限，请联系管理员')).toBeVisible()

  await button(page, '黑名单').click()
  await top(page).locator('.list-row', { hasText: account.name }).getByRole('button', { name: '移除黑名单' }).click()
  await answer(page, '确认移出黑名单？', '确认')
  await expect(top(page).locator('.list-row', { hasText: account.name })).toHaveCount(0)
  // Off the blacklist, the account gets in again with the group it had. No right is granted anew
  // in between.
  await enter()
  await expect(phone).toHaveURL(/pageA\/public/)
  // Opened by hand, so it is closed by hand.
  await phone.close()
})

test('a group keeps what another administrator gives it meanwhile, and what is being entered outlives the page', async ({
  page, service, signIn, open,
}) => {
  const { people, warehouses } = service.world
  const group = permissionGroups(service.world)[1]!
  // Reads the group anew at each call, which the polling below depends on.
  const names = () => group.people.map(({ name }) => name)
  const [first, second, third] = people
  group.people = [{ id: first!.id, name: first!.name }]
  await signIn()
  // A link names the group alone: its members are there all the same.
  await open(`/pageC/simpleAccount/addAccounts/addAccounts?id=${group.id}`)
  await expect(top(page).getByText(first!.name)).toBeVisible()
  // Added behind the open page, which knows only the first member. Saving must add the third
  // without dropping the second: had the page's own list replaced the members, second would be
  // missing from the result.
  group.people.push({ id: second!.id, name: second!.name })
  await button(page, '添加 按人员').click()
  await top(page).getByText(third!.name, { exact: true }).click()
  await button(page, '保存').click()
  await expect.poll(names).toEqual([first!.name, third!.name, second!.name])

  await open(`/pageC/simpleAccount/addPermission/addPermission?type=detail&id=${group.id}`)
  await button(page, '修改').click()
  const name = top(page).getByPlaceholder('请输入权限组名称')
  await name.fill('改到一半')
  // Drafts are written with a short delay.
  await page.waitForTimeout(400)
  await page.reload()
  await expect(name).toHaveValue('改到一半')
  // Cancelling discards the draft as well, so the field returns to the saved name and not to the
  // half-typed one.
  await button(page, '取消').click()
  await expect(name).toHaveValue('车间领料')
  await button(page, '修改').click()
  await name.fill('车间')
  // Rights and warehouses change while the form is open with only the name edited. The save must
  // leave both as they are now; sending the whole form would bring back the old values.
  Object.assign(group, { rights: '', ckids: [warehouses[1]!.id] })
  await button(page, '保存').click()
  await expect.poll(() => group.groupName).toBe('车间')
  expect(group).toMatchObject({ rights: expect.not.stringContaining('1'), ckids: [warehouses[1]!.id] })
})

test('a host app names the group before the client is there, and its session afterwards', async ({ page, browser, baseURL, service, signIn }) => {
  const group = permissionGroups(service.world)[1]!
  await signIn()
  // Decoded here because the host hands the session over as plain JSON text, not in its stored
  // form.
  const session = await page.evaluate(() => decodeURI(localStorage.getItem('loginInfo')!))
  const context = await browser.newContext({ userAgent: 'Android', viewport: { width: 390, height: 844 } })
  const hosted = await context.newPage()
  // Runs before the page's own scripts. At interactive the document is parsed but deferred and
  // module scripts have not run, so getPermissionGroupsId must already exist by then and keep the
  // id until the client starts.
  await hosted.addInitScript((id) => {
    const calls: string[] = []
    Object.assign(window, { calls, mobile: { finishPage: () => void calls.push('finishPage') } })
    document.addEventListener('readystatechange', () => {
      const { getPermissionGroupsId } = window as unknown as Record<string, (...values: unknown[]) => void>
      if (document.readyState === 'interactive') getPermissionGroupsId!(id, 'detail')
    })
  }, group.id)
  const asked = service.log.length
  await hosted.goto(`${baseURL}/kw/#/pageC/simpleAccount/addPermission/addPermission`)
  await expect(top(hosted).getByText('权限组详情')).toBeVisible()
  // The screen is up, but without a session nothing may be asked of the service.
  expect(service.log).toHaveLength(asked)
  await hosted.evaluate((text) => window.userInfo!(text), session)
  await button(hosted, '修改').click()
  const name = top(hosted).getByPlaceholder('请输入权限组名称')
  await name.fill('车间')
  // A new session takes nothing back.
  await hosted.evaluate((text) => window.userInfo!(text), session)
  await button(hosted, '保存').click()
  // The exact list shows that the host was told to close the page once, and for nothing but the
  // save.
  await expect.poll(() => hosted.evaluate(() => (window as unknown as { calls: string[] }).calls)).toEqual(['finishPage'])
  expect(group.groupName).toBe('车间')
  await context.close()
})
