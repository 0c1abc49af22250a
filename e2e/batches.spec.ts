/*
 * Drives the goods sheet in a browser, for batches first and then for serial numbers. Each test
 * puts settings, and where needed batches, straight into the world of the service, signs in, and
 * then works through the page like a user. The small helpers at the top are shared: openSheet gets
 * to the sheet of one item, enter fills in one line of it, and the locators look into the screen
 * in front. Settings and batches are written before the sign-in, so that the client starts with
 * them.
 */
import type { Page } from '@playwright/test'
import type { Service } from '@/service/server'
import type { Batch } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, dropPage, field, findGoods, goodsCard, holdAnswers, scan, settled, top } from './steps'

const batchField = (page: Page) => top(page).locator('.form-row', { hasText: '批次' }).first()
const lines = (page: Page) => top(page).locator('.info-card', { hasText: '批次' })
/**
 * Titles of whatever list is in front: batch codes in the first tests, serial numbers in the later
 * ones.
 */
const rows = (page: Page) => top(page).locator('.list-row .title')

/**
 * Replaces the batches of one item and leaves those of other goods alone, so that a test knows
 * exactly which rows to expect. The name must exist in the world, otherwise taking the id from the
 * missing item throws.
 */
function goodsWithBatches({ world }: Service, name: string, ...batches: Omit<Batch, 'hpid'>[]): number {
  const { id: hpid } = world.goods.find(({ hpmc }) => hpmc === name)!
  world.batches = [...world.batches.filter((batch) => batch.hpid !== hpid), ...batches.map((batch) => ({ hpid, ...batch }))]
  return hpid
}

async function openSheet(page: Page, open: (route: string) => Promise<void>, kind: string, ckid: number, name: string) {
  await open(`/pageB/goods/SelectGoods/SelectGoods?pageType=${kind}&ckid=${ckid}`)
  await (await findGoods(page, name)).click()
}

/**
 * Fills in one line and confirms it. The chosen batch must show in the field before the button is
 * pressed: that proves that the batch list has closed and the form is in front again.
 */
async function enter(page: Page, quantity: number, batch: string): Promise<void> {
  await top(page).getByRole('textbox', { name: '数量' }).fill(String(quantity))
  await batchField(page).click()
  await top(page).locator('.list-row', { hasText: batch }).click()
  await expect(batchField(page)).toContainText(batch)
  await button(page, '确定').click()
}

/**
 * The two batches differ in order and in expiry: may is the older one and ran out in 2024, june
 * lasts until 2099. Sorting and the filter for expired goods can both be told from this pair.
 */
const may = { batchCode: '20240501001', productTime: '2024-05-01 00:00:00', expiredTime: '2024-11-01' }
const june = { batchCode: '20240601001', productTime: '2024-06-01 00:00:00', expiredTime: '2099-12-01' }

test('a batch that nobody knows is made on the way, a known one is taken over', async ({ page, service, signIn, open }) => {
  configure(service.world, { 是否启用序列号: '1', 批次: '1', 禁止明细货品重复: '0' })
  goodsWithBatches(service, '矿泉水', may, june)
  await signIn()
  await openSheet(page, open, 'rk', service.world.warehouses[0]!.id, '矿泉水')
  await batchField(page).click()
  // For goods that come in, the newest batch stands first. A tap on the production date turns the
  // order round.
  await expect(rows(page)).toHaveText([june.batchCode, may.batchCode])
  await button(page, '生产日期').click()
  await expect(rows(page)).toHaveText([may.batchCode, june.batchCode])

  // The code belongs to no batch yet, so the search offers to make one. Its first eight digits,
  // 20240701, come back as the production date 2024-07-01.
  await top(page).getByRole('searchbox').fill('20240701001')
  await button(page, '查询').click()
  await expect(top(page).getByText('批次不存在，是否新增?')).toBeVisible()
  await button(page, '新增').click()
  await expect(top(page).getByRole('textbox', { name: '批次号' })).toHaveValue('20240701001')
  await field(page, '生产日期').click()
  await expect(top(page).getByText('2024-07-01')).toBeVisible()
  await button(page, '确定').click()
  await expect(rows(page)).toHaveText(['20240701001'])
  await rows(page).click()
  await expect(batchField(page)).toContainText('20240701001')

  await batchField(page).click()
  await button(page, '新增批次').click()
  // The code of a batch that exists is typed in by hand. Saving must not make a second one but
  // offer the known one, which then lands in the field.
  await top(page).getByRole('textbox', { name: '批次号' }).fill(may.batchCode)
  await button(page, '解析').click()
  await settled(page)
  await expect(top(page).getByText('2024-05-01').last()).toBeVisible()
  await button(page, '确定').click()
  await expect(top(page).getByText('此批次号已存在，不能重复添加，是否选用此批次?')).toBeVisible()
  await button(page, '选用').click()
  await expect(batchField(page)).toContainText(may.batchCode)

  await batchField(page).click()
  await button(page, '新增批次').click()
  await top(page).getByRole('textbox', { name: '批次号' }).fill('20240801001')
  await button(page, '确定').click()
  await expect(rows(page).first()).toHaveText('20240801001')
  await button(page, '新增批次').click()
  // The text 3 holds no date, so the analysis cannot fill one in and the user has to pick it.
  await top(page).getByRole('textbox', { name: '批次号' }).fill('3')
  // The answer is held back while the date field is tapped twice. Both taps fall into the same
  // wait, which is what could bring the message up two times.
  const release = await holdAnswers(page, '**/analysisbatchno')
  await field(page, '生产日期').click()
  await field(page, '生产日期').click()
  release()
  await answer(page, '批次号中没有生产日期，请手动选择')
  await settled(page)
  // One message was answered, and no second one may be left from the other tap. The date dialog
  // opens all the same.
  await expect(page.getByText('批次号中没有生产日期')).toHaveCount(0)
  await expect(top(page).getByRole('dialog', { name: '生产日期' })).toBeVisible()
})

test('goods leave by batch: oldest first, expired ones hidden', async ({ page, service, signIn, open }) => {
  // The batches go in with the newer one first, so the expected order of may before june cannot
  // come from the order of insertion.
  const hpid = goodsWithBatches(service, '矿泉水', june, may)
  await signIn()
  await open(`/pageD/selectBatch/selectBatch?pageType=ck&hpid=${hpid}&ckid=1`)
  await expect(rows(page)).toHaveText([may.batchCode, june.batchCode])
  await button(page, '不显示已过期货品').click()
  await expect(rows(page)).toHaveText([june.batchCode])
  // Goods that leave can be taken from known batches, so this list offers no button to make one.
  await expect(button(page, '新增批次')).toHaveCount(0)
  // The digits 0501 occur in the code of may but not in that of june. As may is hidden for being
  // expired, nothing is found.
  await top(page).getByRole('searchbox').fill('0501')
  await button(page, '查询').click()
  await expect(top(page).getByText('无相关内容')).toBeVisible()
})

test('the lines of one item: each batch once, every change reaches the document, also when the phone drops the page', async ({ page, service, signIn, open }) => {
  configure(service.world, { 是否启用序列号: '1', 批次: '1', 禁止明细货品重复: '0' })
  goodsWithBatches(service, '矿泉水', may, june)
  await signIn()
  await openSheet(page, open, 'rk', service.world.warehouses[0]!.id, '矿泉水')
  await enter(page, 3, may.batchCode)
  await goodsCard(page, '矿泉水').click()

  await button(page, '再次选择').click()
  // The same batch a second time is refused and the sheet stays open, so the next call goes on in
  // it with another batch.
  await enter(page, 4, may.batchCode)
  await expect(page.getByText('存在相同批次，禁止添加')).toBeVisible()
  await enter(page, 4.5, june.batchCode)
  await expect(lines(page)).toHaveCount(2)
  // 3 of may and 4.5 of june make 7.5; the refused 4 must not be in the sum.
  await expect(top(page).locator('.figures').first()).toContainText('7.5')
  await expect(top(page).locator('.info-line', { hasText: '单价' })).toHaveText([/1\.36/, /1\.36/])
  // Changing the first line from 3 to 5 gives 5 + 4.5 = 9.5.
  await lines(page).first().click()
  await top(page).getByRole('textbox', { name: '数量' }).fill('5')
  await button(page, '确定').click()
  await expect(top(page).locator('.figures').first()).toContainText('9.5')
  await button(page, '删除').first().click()
  await expect(lines(page)).toHaveText([/20240601001/])
  // The lines must come back from what was stored on the phone, with the deleted one still gone.
  await dropPage(page)
  await expect(lines(page)).toHaveText([/20240601001/])

  const price = top(page).getByRole('textbox', { name: '单价', exact: true })
  await lines(page).click()
  await price.fill('2')
  await button(page, '确定').click()
  await button(page, '再次选择').click()
  // A further line of the same item starts with the price that was last entered, here and again
  // below after leaving the screen.
  await expect(price).toHaveValue('2')
  await button(page, '取消').click()
  await page.goBack()
  await expect(await findGoods(page, '矿泉水')).toContainText('×4.5')
  await button(page, '再次选择').click()
  await expect(price).toHaveValue('2')
  await button(page, '取消').click()
  await goodsCard(page, '矿泉水').click()
  await button(page, '清空').click()
  await page.goBack()
  await expect(goodsCard(page, '矿泉水')).not.toContainText('×')
})

test('serial numbers: none twice, nothing changes without saving, and none are lost when the phone drops the page', async ({ page, service, signIn, open }) => {
  configure(service.world, { 是否启用序列号: '1', 批次: '0', 禁止明细货品重复: '0' })
  const goods = service.world.goods.find(({ isNeedSerialNo }) => isNeedSerialNo)!
  await signIn()
  await openSheet(page, open, 'rk', service.world.warehouses[0]!.id, goods.hpmc)
  await button(page, /^序列号/).click()
  const field = top(page).getByPlaceholder('输入序列号')
  // Enter on the empty field must complain instead of adding an empty number.
  await field.press('Enter')
  await expect(page.getByText('序列号不能为空')).toBeVisible()
  // The third entry repeats the first. It is refused and stays in the field for correction, while
  // the list keeps two numbers.
  for (const text of ['SN-1', 'SN-2', 'SN-1']) {
    await field.fill(text)
    await button(page, '添加').click()
  }
  await expect(page.getByText('序列号不能重复')).toBeVisible()
  await expect(field).toHaveValue('SN-1')
  await expect(rows(page)).toHaveText(['SN-1', 'SN-2'])

  // The numbers have not been saved yet when the page is dropped. The item has to be opened again,
  // and its list must still hold both.
  await dropPage(page)
  await (await findGoods(page, goods.hpmc)).click()
  await button(page, /^序列号/).click()
  await expect(rows(page)).toHaveText(['SN-1', 'SN-2'])
  await button(page, '保存').click()
  await expect(button(page, /^序列号/)).toContainText('SN-1')

  await button(page, /^序列号/).click()
  await button(page, '删除 SN-1').click()
  // Going back without saving throws the deletion away, so the button shows SN-1 as before.
  await page.goBack()
  await expect(button(page, /^序列号/)).toContainText('SN-1')
})

test('each piece has a number of its own, also on several lines, and the last one counts without a tap on its button', async ({
  page, service, signIn, open,
}) => {
  configure(service.world, { 是否启用序列号: '1', 批次: '0', 禁止明细货品重复: '1' })
  service.world.features.isstratkw = false
  const goods = service.world.goods.find(({ isNeedSerialNo }) => isNeedSerialNo)!
  const quantity = top(page).getByRole('textbox', { name: '数量' })
  const numbers = button(page, /^序列号/)
  // Saves right after typing, without the button that adds a number: what still stands in the
  // field has to count.
  const enter = async (serialNo: string) => {
    await top(page).getByPlaceholder('输入序列号').fill(serialNo)
    await button(page, '保存').click()
  }
  await signIn()
  await openSheet(page, open, 'rk', service.world.warehouses[0]!.id, goods.hpmc)
  await quantity.fill('1')
  await numbers.click()
  await enter('SN-1')
  await expect(numbers).toContainText('SN-1')
  await button(page, '确定').click()

  await button(page, '再次选择').click()
  await quantity.fill('1')
  await scan(page, '扫描序列号', 'SN-1')
  await expect(page.getByText('序列号已存在')).toBeVisible()
  // The first message must be gone before the same number is typed, or the next check would be met
  // by the old message.
  await expect(page.getByText('序列号已存在')).toBeHidden()
  await numbers.click()
  await enter('SN-1')
  await expect(page.getByText('序列号已存在')).toBeVisible()
  await enter('SN-2')
  await expect(numbers).toContainText('SN-2')
  await button(page, '确定').click()

  // A line that is corrected may get its own number back.
  await goodsCard(page, goods.hpmc).click()
  // The last line is the one with SN-2. Its own number must not count as taken while it is being
  // corrected.
  await top(page).locator('.info-card', { hasText: '数量' }).last().click()
  await numbers.click()
  await button(page, '删除 SN-2').click()
  await enter('SN-2')
  await expect(numbers).toContainText('SN-2')
})
