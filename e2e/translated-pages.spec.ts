/*
 * Imitates a browser's translation, which swaps text nodes for wrapped copies, and checks that the
 * app still updates what it shows. The observer lives in the running document, so it lasts as long
 * as open() changes pages without a reload; the visible font elements on both pages prove that it
 * is at work.
 */
import { expect, test } from './fixtures'
import { button, field, findGoods, plainGoods, top } from './steps'

/** Wraps each text that it may translate, as browsers do: those that the client holds are out of the page from then on. */
function translatePage(): void {
  const translate = () => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
    const texts: Text[] = []
    // Collected first, because replacing the walker's current node during the walk would cut it
    // short.
    while (walker.nextNode()) texts.push(walker.currentNode as Text)
    for (const text of texts) {
      // Text already inside a font is passed over, or the observer would go on wrapping its own
      // output forever.
      if (!text.data.trim() || text.parentElement?.closest('[translate=no], font, head, script, textarea')) continue
      const font = document.createElement('font')
      font.append(document.createElement('font'))
      font.firstChild!.textContent = text.data
      text.replaceWith(font)
    }
  }
  new MutationObserver(translate).observe(document, { childList: true, subtree: true, characterData: true })
}

test('a page that the browser translates shows what has been chosen, and leaves names and figures as they are', async ({
  page, service, signIn, open,
}) => {
  const [goods, ...warehouses] = [plainGoods(service.world)[0]!, ...service.world.warehouses.slice(0, 2)]
  await signIn()
  await page.evaluate(translatePage)
  await open('/pages/goods/goods')
  const card = await findGoods(page, goods.hpmc)
  await expect(card.locator('font').first()).toBeVisible()
  await expect(card.getByRole('heading')).toHaveText(goods.hpmc)
  await expect(card.getByRole('heading').locator('font')).toHaveCount(0)
  const order = button(page, /^编码/)
  for (const name of ['编码正序', '编码倒序']) {
    await order.click()
    await expect(order).toHaveText(name)
  }

  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  const warehouse = field(page, '仓库').getByRole('button').first()
  await expect(warehouse.locator('font').first()).toBeVisible()
  for (const { ckName } of warehouses) {
    await warehouse.click()
    await top(page).getByText(ckName, { exact: true }).click()
    await expect(warehouse).toHaveText(ckName)
  }
})
