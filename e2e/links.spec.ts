import { expect, test } from './fixtures'
import { answer, save, settled, top } from './steps'

const HOME = /#\/(pages\/index\/index|pageA\/public\/public)/

/** What somebody gets to see who types an address, or taps a link that others have sent him. */
for (const user of ['keeper', 'requisition']) {
  test(`a link shows ${user} no order of a kind that his entries hide, and a mistyped one leads home`, async ({
    page, service: { world }, signIn, open,
  }) => {
    const [bought, asked] = [0, 2].map((dirc) => world.orders.find((order) => order.dirc === dirc)!)
    for (const order of [bought!, asked!]) order.ckid = world.warehouses[0]!.id
    const openOrder = (number: string) => open(`/pageA/orderDetails/orderDetails?type=ly&orderIndex=${number}`)
    await signIn(user)
    await openOrder(asked!.orderindex)
    await expect(top(page).getByText(asked!.orderindex).first()).toBeVisible()
    await open('/pageA/nowhere/nowhere')
    await expect(page).toHaveURL(HOME)
    await openOrder(bought!.orderindex)
    await settled(page)
    await expect(page).toHaveURL(HOME)
    await page.goto('about:blank')
    await page.goto('/kw/#/pageA/order/purchaseList/purchaseList')
    await expect(page).toHaveURL(HOME)
  })
}

test('a question stays with the screen that has asked it, and answers for nothing once a link has covered that', async ({
  page, service: { world }, signIn, open,
}) => {
  await signIn()
  await open('/pageB/dw/addCompany/addCompany?tabIndex=0')
  const name = top(page).getByRole('textbox', { name: '单位名称' })
  await name.fill('城东五金')
  await page.route('**/companyadd*', (route) => route.abort(), { times: 1 })
  await save(page)
  await answer(page, '请求失败')
  await save(page)
  await expect(page.getByText('上次提交后没有收到答复')).toBeVisible()
  await open('/pageB/InventoryQuery/InventoryQuery')
  await expect(page).toHaveURL(/Inventory/)
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0)

  await page.goBack()
  await expect(name).toHaveValue('城东五金')
  await save(page)
  await answer(page, '上次提交后没有收到答复', '继续提交')
  await settled(page)
  expect(world.partners.filter(({ dwName }) => dwName === '城东五金')).toHaveLength(1)
})
