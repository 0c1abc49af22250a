import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { button, goodsCard, scanAndGoOn, settled, top } from './steps'

/** The next time this is asked, nobody answers. */
const lose = (page: Page, question: string) => page.route(`**/${question}*`, () => undefined, { times: 1 })

/** Each would have to wait for a minute, longer than a test does. */
const stories: Record<string, (page: Page, open: (route: string) => Promise<void>, code: string) => Promise<void>> = {
  async 'a form has its fields'(page, open) {
    await lose(page, 'configQuery')
    await open('/pageA/order/purchase/purchase')
    await expect(top(page).getByRole('textbox', { name: '供应商' })).toBeVisible()
  },
  async 'scanned goods can be put on a shelf'(page, open, code) {
    await open('/pageA/ground/ground')
    await settled(page)
    await lose(page, 'appkwoprateinit')
    await scanAndGoOn(page, '扫一扫', code)
    await expect(top(page).getByRole('dialog')).toContainText('卷尺')
  },
  async 'goods that were scanned once more are chosen'(page, open, code) {
    await open('/pageB/goods/SelectGoods/SelectGoods?pageType=cg&ckid=0')
    await settled(page)
    await lose(page, 'HpSelectItem')
    await scanAndGoOn(page, '扫一扫', code)
    await scanAndGoOn(page, '扫一扫', code)
    await goodsCard(page, '卷尺').click()
    // The answer to the first scan is of no use to anybody by now.
    await lose(page, 'HpSelectItem')
    await top(page).getByRole('textbox', { name: '数量' }).fill('3')
    await button(page, '确定').click()
    await button(page, '添加完成').click()
    await expect(page).not.toHaveURL(/SelectGoods/)
  },
}

for (const [outcome, story] of Object.entries(stories)) {
  test(`${outcome}, though one question is never answered`, async ({ page, service, signIn, open }) => {
    await signIn()
    await story(page, open, service.world.goods.find(({ hpmc }) => hpmc === '卷尺')!.hptm)
  })
}
