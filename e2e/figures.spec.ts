/*
 * Enters full-width figures through an input method, using a DevTools session of the browser, and
 * checks that each field ends up with plain 12.5. The same helper runs against the price and
 * quantity of a goods line and the width and height of a custom paper size.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from './fixtures'
import { button, configure, findGoods, plainGoods, top } from './steps'

test('what an input method composes stands once in every field for figures, and counts', async ({ page, service, signIn, open }) => {
  configure(service.world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  const session = await page.context().newCDPSession(page)
  const sheet = top(page).getByRole('dialog')

  /** Keyboards of PCs and some phones show what they compose while it may still change. */
  async function enter(field: Locator): Promise<void> {
    await field.fill('')
    for (const part of ['１２', '。', '５']) {
      await session.send('Input.imeSetComposition', { text: part, selectionStart: 1, selectionEnd: 1 })
      await session.send('Input.insertText', { text: part })
    }
    await expect(field).toHaveValue('12.5')
  }

  await signIn()
  await open('/pageB/goods/SelectGoods/SelectGoods?pageType=rk&ckid=1')
  await (await findGoods(page, plainGoods(service.world)[0]!.hpmc)).click()
  await enter(sheet.getByLabel('单价', { exact: true }))
  await enter(sheet.getByRole('textbox', { name: '数量' }))
  // Price and quantity both hold 12.5, and 12.5 × 12.5 = 156.25, so the total shows that the
  // composed figures were taken as numbers.
  await expect(sheet.getByLabel('总价', { exact: true })).toHaveValue('156.25')

  await open('/pageD/paperSize/paperSize')
  await button(page, '自定义').click()
  for (const name of ['宽度', '高度']) await enter(sheet.getByLabel(name))
})
