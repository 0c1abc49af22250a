/*
 * Plays two journeys through the company's settings and checks their effect on a stock-in document
 * filled in afterwards. The first builds up records page by page, and the document then picks
 * several of them, so its steps must stay in order: a missing warehouse or option fails much
 * later. The second changes two settings while one answer is lost and another is a refusal, then
 * reads the outcome from the document form. Both compare the pages with the records in
 * `service.world`, which the tests also edit directly.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { answer, button, configure, field, findGoods, goBackLater, plainGoods, save, settled, top } from './steps'

/**
 * Takes the last match in page order, so a visible dialog that follows the screens in the markup
 * wins over the screen below it. Names match by substring here.
 */
const textbox = (page: Page, name: string) => page.locator('.screen:not([inert]), [aria-modal=true]:visible').last().getByRole('textbox', { name })

/** Opens the dialog of a list and enters a new record there. */
async function add(page: Page, buttonName: string, values: Record<string, string>): Promise<void> {
  await button(page, buttonName).click()
  const dialog = page.locator('[aria-modal=true]:visible')
  for (const [name, value] of Object.entries(values)) await dialog.getByRole('textbox', { name }).fill(value)
  await dialog.getByRole('button', { name: '确定', exact: true }).click()
  // The same locator serves the next call, so the old dialog has to be gone first, or a second
  // `add` could type into it.
  await expect(dialog).toHaveCount(0)
  await settled(page)
}

/**
 * The row's button is found by how its name starts, because the rest changes with the chosen
 * value. `row` goes into the pattern unescaped, so pass plain text without regular expression
 * signs.
 */
async function choose(page: Page, row: string, option: string): Promise<void> {
  await button(page, new RegExp(`^${row}`)).click()
  await page.locator('[aria-modal=true]:visible, .screen:not([inert])').last().getByText(option, { exact: true }).click()
  await expect(button(page, new RegExp(`^${row}`))).toContainText(option)
}

test('what a company has set up is there for its next document', async ({ page, service, signIn, open }) => {
  const { world } = service
  const goods = plainGoods(world)[0]!
  await signIn()

  await open('/pageB/paramSetting/paramSetting')
  await button(page, '入库类型').click()
  // The names in this test contain &, #, % and spaces, which mean something in a URL. A value sent
  // without encoding would arrive cut or altered, and the later checks by full name would miss it.
  await add(page, '新增入库类型', { 名称: '样品&入库' })
  await page.goBack()
  await button(page, '仓库信息').click()
  await button(page, '新增仓库').click()
  await textbox(page, '仓库名称').fill('新仓 #1')
  await choose(page, '默认入库类型', '样品&入库')
  // A hurried second tap makes no second warehouse.
  await button(page, '保存').dblclick({ delay: 20 })
  await expect(button(page, '新仓 #1')).toBeVisible()
  // This count is read once, without retries, so the line above first waits for the warehouse to
  // appear in the list.
  expect(world.warehouses.filter(({ ckName }) => ckName === '新仓 #1')).toHaveLength(1)
  await goBackLater(page)
  await button(page, '员工管理').click()
  await button(page, '新增').click()
  await textbox(page, '姓名').fill('小陈')
  await save(page)
  await expect(button(page, '编辑')).toBeVisible()
  await goBackLater(page)
  await button(page, '项目定义').click()
  await button(page, '新增项目').click()
  await textbox(page, '项目名称').fill('三楼装修')
  await save(page, '确认')
  await expect(button(page, '新增项目')).toBeVisible()
  await goBackLater(page)

  await button(page, '出入库单').click()
  await button(page, '修改').click()
  await textbox(page, '文本型3').fill('颜色&尺寸')
  await save(page, '确定')
  await button(page, '设置下拉选项 颜色&尺寸').click()
  await add(page, '新增下拉选项', { 名称: '红 50%' })
  await add(page, '新增下拉选项', { 名称: '蓝' })
  await button(page, '删除 蓝').click()
  await answer(page, '确认删除该下拉选项吗？')
  await expect(button(page, '删除 蓝')).toHaveCount(0)
  expect(world.options['颜色&尺寸']).toEqual(['红 50%'])

  await open('/pageA/fieldDisplay/fieldDisplay?pageType=rk')
  const fieldRow = (name: string) => top(page).locator('.list-row', { has: page.getByText(name, { exact: true }) })
  await fieldRow('颜色&尺寸').click()
  await fieldRow('备注').getByRole('button', { name: '必填' }).click()
  await button(page, '立即生效').click()
  await expect(button(page, '立即生效')).toHaveCount(0)

  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await choose(page, '仓库', '新仓 #1')
  // Nobody picked a type in this form: it comes from the default given to the warehouse that was
  // chosen one step earlier.
  await expect(button(page, /^类型/)).toContainText('样品&入库')
  await expect(field(page, '备注')).toContainText('*')
  await top(page).getByRole('textbox', { name: '备注' }).fill('第一批')
  await button(page, /^其他信息/).click()
  await choose(page, '归属项目', '三楼装修')
  await field(page, '颜色&尺寸').getByRole('button').first().click()
  await page.locator('[aria-modal=true]:visible').getByText('红 50%').click()
  await button(page, '选择货品').click()
  await (await findGoods(page, goods.hpmc)).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('3')
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await save(page)
  await button(page, '查看单据详情').click()
  for (const text of ['新仓 #1', '样品&入库', '三楼装修', '红 50%', '第一批']) await expect(top(page)).toContainText(text)

  await open('/pageB/paramSetting/CK_RK_CKsetting/CK_RK_CKsetting')
  await button(page, '新仓 #1').click()
  await button(page, '删除').click()
  await answer(page, '确认删除该仓库吗？')
  // The document saved above brought 3 pieces into this warehouse, so confirming the deletion
  // leads to a second message, the refusal, and the warehouse stays listed.
  await answer(page, '仓库【新仓 #1】还有库存，不能删除')
  await expect(button(page, '新仓 #1')).toBeVisible()
})

test('a changed setting counts at once, and one that is refused shows as it was', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 税率: '0' })
  // Some companies have it in another group.
  const places = () => world.settings.filter(({ itemID }) => itemID === '数量小数位数')
  places()[0]!.gid = '全局设置'
  await signIn()
  await open('/pageD/SystemSetting/SystemSetting')
  const sheet = page.locator('[aria-modal=true]:visible')
  await button(page, '数量小数位数').click()
  await sheet.getByRole('button', { name: '0', exact: true }).click()
  // The request reaches the server and takes effect, but the page sees a failed connection. The
  // row must therefore show the stored 0 after the error, although the dialog was cancelled.
  await page.route('**/editglobal', async (route) => {
    await route.fetch()
    await route.abort()
  }, { times: 1 })
  await sheet.getByRole('button', { name: '立即生效' }).click()
  await answer(page, '请求失败')
  await sheet.getByRole('button', { name: '取消' }).click()
  await expect(top(page).locator('.list-row', { hasText: '数量小数位数' })).toContainText('0')
  // `places` filters afresh, so this also proves that the change went to the existing record in
  // its unusual group and added no second one.
  expect(places()).toEqual([expect.objectContaining({ gid: '全局设置', itemV: '0' })])
  await button(page, '财务功能').click()
  await sheet.getByRole('button', { name: '仅管理数量' }).click()
  // Here the server is never asked: the page gets a refusal, and the financial section must
  // remain. The handler serves one request, so the same choice made again below goes through.
  await page.route('**/editglobal', (route) => route.fulfill({ json: { status: false, errorCode: '-100', errorMsg: '正在结算' } }), { times: 1 })
  await sheet.getByRole('button', { name: '立即生效' }).click()
  await answer(page, '正在结算')
  await expect(top(page)).toContainText('财务相关设置')
  await button(page, '财务功能').click()
  await sheet.getByRole('button', { name: '仅管理数量' }).click()
  await sheet.getByRole('button', { name: '立即生效' }).click()
  await expect(top(page)).not.toContainText('财务相关设置')

  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await choose(page, '仓库', world.warehouses[0]!.ckName)
  await button(page, '选择货品').click()
  await (await findGoods(page, plainGoods(world)[0]!.hpmc)).click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('2.6')
  await top(page).getByRole('textbox', { name: '数量' }).blur()
  // With 0 decimals, 2.6 becomes 3 once the field loses focus; cutting off the fraction would give
  // 2. The price field is missing because only quantities are managed now.
  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('3')
  await expect(top(page).getByRole('textbox', { name: /价/ })).toHaveCount(0)
})
