import type { Page } from '@playwright/test'
import type { Service } from '@/service/server'
import { expect, test } from './fixtures'
import { button, goodsCard, scanAndGoOn, settled, top } from './steps'

/** The next time this is asked, nobody answers. Where a test steps in between, browsers have no cache, which has a say in this. */
function lose(service: Service, question: string): void {
  const { handle } = service
  service.handle = (req, res) => {
    if (req.url!.includes(question)) service.handle = handle
    else handle(req, res)
  }
}

interface Stage {
  page: Page
  service: Service
  open: (route: string) => Promise<void>
  code: string
}

/** Each would have to wait for a minute, longer than a test does. */
const stories: Record<string, (stage: Stage) => Promise<void>> = {
  async 'a form has its fields'({ page, service, open }) {
    lose(service, 'configQuery')
    await open('/pageA/order/purchase/purchase')
    await expect(top(page).getByRole('textbox', { name: '供应商' })).toBeVisible({ timeout: 20_000 })
  },
  async 'scanned goods can be put on a shelf'({ page, service, open, code }) {
    await open('/pageA/ground/ground')
    await settled(page)
    lose(service, 'appkwoprateinit')
    await scanAndGoOn(page, '扫一扫', code)
    await expect(top(page).getByRole('dialog')).toContainText('卷尺')
  },
  async 'goods that were scanned once more are chosen'({ page, service, open, code }) {
    await open('/pageB/goods/SelectGoods/SelectGoods?pageType=cg&ckid=0')
    await settled(page)
    lose(service, 'HpSelectItem')
    await scanAndGoOn(page, '扫一扫', code)
    await scanAndGoOn(page, '扫一扫', code)
    await goodsCard(page, '卷尺').click()
    // The answer to the first scan is of no use to anybody by now.
    lose(service, 'HpSelectItem')
    await top(page).getByRole('dialog').getByRole('textbox', { name: '数量' }).fill('3')
    await button(page, '确定').click()
    await button(page, '添加完成').click()
    await expect(page).not.toHaveURL(/SelectGoods/)
  },
}

for (const [outcome, story] of Object.entries(stories)) {
  test(`${outcome}, though one question is never answered`, async ({ page, service, signIn, open }) => {
    await signIn()
    await story({ page, service, open, code: service.world.goods.find(({ hpmc }) => hpmc === '卷尺')!.hptm })
  })
}
