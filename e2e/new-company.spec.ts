/*
 * Follows one company from its registration through its first reminder, the invitations and a
 * scrap request, all in a single session. It checks that screens without data lead on to what has
 * to be set up first. At the end it looks at the new world on the server and opens the other front
 * end on the same company.
 */
import { expect, test } from './fixtures'
import { openInHost, shown } from './hostApp'
import { button, field, settled, top } from './steps'

test('a new company begins with what the system brings along, and is led to what it still lacks', async ({ page, service }) => {
  await page.goto('/kw/')
  await page.getByText('立即注册').click()
  await page.getByText('授权手机号一键注册').click()
  await page.getByRole('textbox', { name: '手机号' }).fill('13900000009')
  await page.getByRole('button', { name: '允许' }).click()
  await top(page).getByLabel('公司名').fill('晨光五金')
  await top(page).getByLabel('联系人').fill('王晨')
  await button(page, '注册').click()
  await page.getByRole('button', { name: '立即登录' }).click()

  // The company is brand new and yet has one open item, the first stocktaking, which it was given
  // at registration.
  await button(page, '待办事项 1').click()
  await top(page).getByText('事务提醒').click()
  await expect(top(page).getByText('首次盘点')).toBeVisible()
  await button(page, '去处理').click()
  await field(page, '处理人').click()
  await button(page, '王晨').click()
  await expect(field(page, '处理人')).toContainText('王晨')
  await page.goBack()
  await page.goBack()
  await page.goBack()

  await button(page, '用户管理').click()
  await button(page, '邀请同事').click()
  await expect(button(page, '生成邀请码')).toBeVisible()
  await page.goBack()
  await button(page, '邀请简易账号').click()
  // A simple account depends on a permission group, and a new company has none, so the screen
  // names that step instead of offering an invitation.
  await expect(top(page)).toContainText('请先添加权限组，再邀请使用人')
  await page.goBack()
  await page.goBack()

  await button(page, '报废').click()
  await expect(top(page).getByText('暂无单据信息')).toBeVisible()
  await button(page, '添加报废申请').click()
  await field(page, '报废仓库').click()
  // The warehouse is created from within the picker. Afterwards the request form has to be back,
  // and its picker has to offer the new entry without a reload.
  await page.getByRole('button', { name: '新增仓库' }).click()
  await field(page, '仓库名称').getByRole('textbox').fill('报废角')
  await button(page, '确认').click()
  await expect(field(page, '报废原因')).toBeVisible()
  await settled(page)
  await field(page, '报废仓库').click()
  await page.getByRole('button', { name: '报废角' }).click()
  await expect(field(page, '报废仓库')).toContainText('报废角')
  // Registration adds a world to the cloud, so the newest is the last one.
  const company = service.cloud.worlds.at(-1)!
  expect(company).toMatchObject({ companyName: '晨光五金', goods: [], partners: [], orders: [] })

  // The app beside it shows the same company.
  company.warehouses[0]!.ckName = '晨光大仓'
  // The name was changed in the world itself a moment ago, so it can appear only if this front end
  // reads the same data.
  await openInHost(page, { frontEnd: 'stock', system: 'android', screen: '/pages/location/location' })
  await expect(shown(page).getByText('晨光大仓')).toBeVisible()
})
