import { expect, test } from './fixtures'
import { settled, top } from './steps'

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
