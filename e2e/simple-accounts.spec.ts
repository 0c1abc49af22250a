import { expect, test } from './fixtures'
import { answer, button, fillAccount, top } from './steps'

test('a simple account has what its group may do, as long as it is not on the blacklist', async ({ page, browser, baseURL, service, signIn, open }) => {
  const { world } = service
  const account = world.users.find(({ userid }) => userid === 'requisition')!
  const phone = await browser.newPage({ baseURL, hasTouch: true, viewport: { width: 390, height: 844 } })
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
  await top(page).getByPlaceholder('请输入权限组名称').fill('A&B #1 50%')
  await top(page).getByRole('checkbox', { name: '添加领用申请' }).check()
  await button(page, '指定仓库').click()
  await button(page, '保存').click()
  await expect(page.getByText('请勾选仓库')).toBeVisible()
  await button(page, world.warehouses[0]!.ckName).click()
  await button(page, '保存').dblclick({ delay: 20 })
  const card = top(page).locator('.info-card', { hasText: 'A&B #1 50%' })
  await expect(card).toHaveCount(1)
  await card.getByRole('button', { name: '人员/部门' }).click()
  await expect(top(page)).toContainText('A&B #1 50%')
  await button(page, '添加 按部门').click()
  await top(page).getByText(world.trees.dep.find(({ id }) => id === account.depid)!.name, { exact: true }).click()
  await button(page, '确定').click()
  await button(page, '保存').click()
  await expect(card).toBeVisible()
  expect(account.ckids).toEqual([world.warehouses[0]!.id])

  await enter()
  await expect(phone.getByRole('button', { name: /领用申请/ }).first()).toBeVisible()
  await expect(phone.getByText('报废', { exact: true })).toHaveCount(0)

  await top(page).getByRole('tab', { name: '使用人' }).click()
  await top(page).locator('.list-row', { hasText: account.name }).getByRole('button', { name: '加入黑名单' }).click()
  await answer(page, '确认加入黑名单？')
  await expect(top(page).locator('.list-row', { hasText: account.name })).toHaveCount(0)
  await enter()
  await expect(phone.getByText('当前账号无使用权限，请联系管理员')).toBeVisible()

  await button(page, '黑名单').click()
  await top(page).locator('.list-row', { hasText: account.name }).getByRole('button', { name: '移除黑名单' }).click()
  await answer(page, '确认移出黑名单？')
  await expect(top(page).locator('.list-row', { hasText: account.name })).toHaveCount(0)
  await enter()
  await expect(phone).toHaveURL(/pageA\/public/)
  await phone.close()
})
