/*
 * Changes which fields the forms and lists show, require or name, and checks both the screens and
 * the server's rows afterwards. `row` finds a field on the settings screen, `apply` confirms there
 * and waits until the button has gone. Several tests alter `service.world` in the middle, as a
 * colleague would, to check that a save carries only what this user changed.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { button, configure, dropPage, field, settled, top } from './steps'

/** The row of a field on the screen that shows and requires it. */
const row = (page: Page, caption: string) => top(page).locator('.list-row', { has: page.getByText(caption, { exact: true }) })

async function apply(page: Page): Promise<void> {
  await button(page, '立即生效').click()
  await expect(button(page, '立即生效')).toHaveCount(0)
}

test('a form shows and requires what the company wants as soon as one is back', async ({ page, service, signIn, open }) => {
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=ck')
  await field(page, '客户').getByRole('textbox').fill('门口的客户')
  await button(page, '设置').click()
  await page.getByRole('button', { name: '单据录入模板定制' }).click()
  await expect(row(page, '仓库').getByRole('button')).toHaveCount(1)
  await row(page, '备注').getByRole('button', { name: '必填' }).click()
  await row(page, '联系电话').click()
  await apply(page)

  await expect(field(page, '备注')).toContainText('*')
  await expect(field(page, '客户').getByRole('textbox')).toHaveValue('门口的客户')
  // The folded part has to be open before 联系电话 is looked for, otherwise its absence would prove
  // nothing; 经办人 shows that it is.
  await button(page, /^其他信息/).click()
  await expect(field(page, '经办人')).toBeVisible()
  await expect(field(page, '联系电话')).toHaveCount(0)
  expect(service.world.fieldDisplay.find(({ tablename, clumnname }) => tablename === 'appck' && clumnname === 'tel'))
    .toMatchObject({ isvisible: false, isrequired: false, caption: '联系电话' })
})

test('lists of goods have room for three fields beside the name', async ({ page, service: { world }, signIn, open }) => {
  await signIn()
  await open('/pages/goods/goods')
  await expect(top(page).locator('.goods-card').first(), 'goods of one name are told apart').toContainText('规格型号:')
  await open('/pageA/fieldDisplay/fieldDisplay?pageType=hp')
  // 规格型号 is on at first and goes off. 货品类型 and 生产厂商 then join 颜色, which makes three, so the tap on
  // 产地 is refused until 颜色 has made room.
  for (const caption of ['规格型号', '货品类型', '生产厂商', '产地']) await row(page, caption).click()
  await expect(page.getByText('最多只能选择3项')).toBeVisible()
  await row(page, '颜色').click()
  await row(page, '产地').click()
  // 条形码 is switched on behind the screen's back. With the three chosen here that makes four, so
  // the first 立即生效 doesn't go through: the screen stays, shows 条形码 as pressed, and the user has to
  // give one up.
  const others = world.fieldDisplay.find(({ tablename, clumnname }) => tablename === 'apphp' && clumnname === 'hptm')!
  others.isvisible = true
  await button(page, '立即生效').click()
  await expect(row(page, '条形码').getByRole('button')).toHaveAttribute('aria-pressed', 'true')
  await row(page, '条形码').click()
  await apply(page)
  await open('/pages/goods/goods')
  await expect(top(page).locator('.goods-card').first()).toContainText(/货品类型.*生产厂商.*产地/)
  await open('/pageA/fieldDisplay/fieldDisplay?pageType=hp')
  await expect(row(page, '产地').getByRole('button')).toHaveAttribute('aria-pressed', 'true')
  await expect(row(page, '颜色').getByRole('button')).toHaveAttribute('aria-pressed', 'false')
})

test('only documents that the company works with can be set up', async ({ page, service, signIn, open }) => {
  configure(service.world, { 采购订单关: '1' })
  await signIn()
  await open('/pageA/orderField/orderField')
  // An array has to match in number and order, so this also shows that no cell for the purchase
  // order is left.
  await expect(top(page).locator('.cell')).toHaveText(['入库单', '出库单', '调拨单', '销售单', '领用单', '采购需求单'])
  await button(page, '领用单').click()
  await expect(top(page).getByRole('heading', { name: '领用单' })).toBeVisible()
  await expect(row(page, '用途')).toBeVisible()
})

test('what a colleague sets up meanwhile stays, and so does what is half done when the page goes', async ({ page, service, signIn, open }) => {
  const { customFields, fieldDisplay } = service.world
  const captionOf = (itemID: string) => customFields.find((row) => row.gid === '采购订单自定义字段' && row.itemID === itemID)!
  const shown = (column: string) => fieldDisplay.find((row) => row.tablename === 'appcg' && row.clumnname === column)!
  await signIn()
  await open('/pageB/paramSetting/CustomFieldsSetting/CustomFieldsSetting?id=cg')
  await button(page, '修改').click()
  await field(page, '文本型4').getByRole('textbox').fill('合同号')
  await dropPage(page)
  await expect(field(page, '文本型4').getByRole('textbox')).toHaveValue('合同号')
  // The page has 文本型5 in its old state when this changes. A save of the whole set would write that
  // back and lose 车次.
  captionOf('文本型5').itemV = '车次'
  await button(page, '确定').click()
  await expect(button(page, '修改')).toBeVisible()
  expect([captionOf('文本型4').itemV, captionOf('文本型5').itemV]).toEqual(['合同号', '车次'])
  let goOn = () => {}
  const typed = new Promise<void>((resolve) => { goOn = resolve })
  // Holds the answer about the settings until 批文号 has been typed, because an answer that comes
  // late must not replace what the user has entered meanwhile.
  await page.route('**/queryConf*', (route) => typed.then(() => route.continue()))
  await dropPage(page)
  await button(page, '修改').click()
  await field(page, '文本型4').getByRole('textbox').fill('批文号')
  goOn()
  await settled(page)
  await expect(field(page, '文本型4').getByRole('textbox')).toHaveValue('批文号')

  await open('/pageA/fieldDisplay/fieldDisplay?pageType=cg')
  await row(page, '备注').getByRole('button', { name: '必填' }).click()
  // Hides lxr while the open screen still has its earlier state; saving 备注 must not switch it on
  // again.
  Object.assign(shown('lxr'), { isvisible: false })
  await apply(page)
  expect([shown('bz').isrequired, shown('lxr').isvisible]).toEqual([true, false])
})
