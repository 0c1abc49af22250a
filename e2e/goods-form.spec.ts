/*
 * Drives the form for goods through adding, copying and editing, and compares the result with the
 * rows in `service.world`. Each test is signed in by `beforeEach`, fills fields by their caption
 * and saves, then answers the dialogs that the form raises. Requests are held, lost or refused on
 * the way, so that the checks cover what is stored when the user and the server disagree about the
 * outcome.
 */
import type { Page } from '@playwright/test'
import { api } from '@/kw/api/urls'
import type { Goods, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, configure, dropPage, findGoods, holdAnswers, loseAnswer, save, scan, settled, top } from './steps'

const FORM = '/pageB/goods/add-goods/add-goods'

const field = (page: Page, name: string) => top(page).getByRole('textbox', { name, exact: true })
const newest = (world: World): Goods => world.goods.at(-1)!

/**
 * Takes only pictures of type 0 and puts them in the order of `ord`. `filter` returns a new array,
 * so sorting leaves the server's own rows as they are.
 */
function picturesOf({ pictures }: World, { id }: Goods): string[] {
  return pictures.filter(({ type, hpid }) => type === 0 && hpid === id).sort((a, b) => a.ord - b.ord).map(({ fileName }) => fileName)
}

/**
 * Opens the choice behind a button and taps the names one after the other, so a nested choice is
 * given from the outside in: 食品饮料 first, then 饮料.
 */
async function pick(page: Page, label: RegExp, ...names: string[]): Promise<void> {
  await button(page, label).click()
  for (const name of names) await top(page).locator('.list-row', { hasText: name }).click()
}

test.beforeEach(({ signIn }) => signIn())

test('a new item with pictures, a scanned code and a first stock is there at once, and only once', async ({ page, service, open }) => {
  const { world } = service
  const count = world.goods.length
  await open('/pages/goods/goods')
  await button(page, '新增货品').click()
  await field(page, '货品名称').fill('矿泉水')
  await scan(page, '扫一扫 货品编码', '6901234567892')
  await pick(page, /^货品类型/, '食品饮料', '饮料')
  await button(page, '确定').click()
  await expect(button(page, /^货品类型/)).toContainText('饮料')
  await pick(page, /^初始仓库/, '深圳中心仓')
  await field(page, '初始库存').fill('10')
  await field(page, '初始库存金额').fill('25')
  await save(page)
  await answer(page, '请输入计量单位')
  await button(page, '点击选择 计量单位').click()
  await page.getByRole('button', { name: '瓶', exact: true }).click()
  await choosePhotos(page, [{ name: 'front.jpg' }, { name: 'back.jpg' }])
  await expect(button(page, /^图片 \d/)).toHaveCount(2)

  // The first answer is lost, the second picture refused.
  let uploads = 0
  // `route.fetch` lets the first upload reach the server before the page is told that it failed;
  // the second gets status 0 and doesn't get there. After these two the route steps aside, so 重新上传
  // works.
  await page.route(`**${api.addHpimg}*`, (route) => {
    uploads += 1
    return uploads === 1 ? route.fetch().then(() => route.abort()) : route.fulfill({ json: { status: 0 } })
  }, { times: 2 })
  await save(page)
  // The data has a 矿泉水 already. Declining must leave the number of goods as it was, and the same
  // form can then be saved with consent.
  await answer(page, '货品名称已存在，是否继续保存？', '取消')
  expect(world.goods).toHaveLength(count)
  await save(page)
  await answer(page, '货品名称已存在，是否继续保存？')
  await answer(page, '保存成功')
  await answer(page, '1张图片未能保存', '重新上传')

  await expect(top(page)).toContainText('库存 10 瓶')
  await expect(top(page).locator('.goods-card').first().locator('img')).toHaveAttribute('src', /uploads/)
  expect(world.goods).toHaveLength(count + 1)
  const goods = newest(world)
  expect(goods).toMatchObject({ hpmc: '矿泉水', hpbm: '6901234567892', jldw: '瓶' })
  // A retry that stored the first picture twice, or put it behind the second, would show here.
  await expect.poll(() => picturesOf(world, goods)).toEqual(['front.jpg', 'back.jpg'])
  const place = { hpid: goods.id, ckid: world.warehouses[0]!.id }
  expect(world.ledger.stockOf(place)).toBe(10)
  // The price of the opening stock comes from amount and quantity: 25 / 10 = 2.5.
  expect(world.ledger.movements(place)).toMatchObject([{ kind: 'qc', msl: 10, dj: 2.5 }])

  await (await findGoods(page, '6901234567892')).click()
  await expect(top(page)).toContainText('在库库存10瓶')
  await expect(top(page).locator('.list-row', { hasText: '深圳中心仓' }).first()).toContainText('可用库存 10')
  await open('/pageB/InventoryQuery/InventoryQuery')
  await expect(await findGoods(page, '6901234567892')).toContainText(/深圳中心仓\s*10/)
})

test('each warehouse has limits of its own', async ({ page, service, open }) => {
  const { world } = service
  const goods = world.goods.find(({ hpmc }) => hpmc === '卷尺')!
  await open('/pages/goods/goods')
  await (await findGoods(page, '卷尺')).click()
  await button(page, '安全库存设置').click()
  await top(page).locator('.list-row', { hasText: '广州分仓' }).click()
  await field(page, '库存下限').fill('20')
  await button(page, '确定').click()
  await expect(page.getByText('上限应大于下限')).toBeVisible()
  await field(page, '库存上限').fill('90.5')
  const goOn = await holdAnswers(page, /gethpckupperandlowerinfo/)
  await button(page, '确定').click()
  // Somebody who could leave now might open another warehouse, whose limits would go out.
  await expect(button(page, '取消')).toBeDisabled()
  goOn()
  await expect(top(page).locator('.list-row', { hasText: '广州分仓' })).toContainText(/20.*90\.5/)
  expect(world.limits.filter(({ hpid }) => hpid === goods.id)).toMatchObject([{ lowerLimit: 20, upperLimit: 90.5 }])

  await top(page).locator('.list-row', { hasText: '广州分仓' }).click()
  await field(page, '库存上限').fill('70')
  // A lost answer doesn't mean that nothing was stored. After 取消 the row must show 70 and not the
  // 90.5 from before.
  await loseAnswer(page, 'sethpckupperlimitandlowerlimit')
  await button(page, '确定').click()
  await answer(page, '请求失败')
  await button(page, '取消').click()
  await expect(top(page).locator('.list-row', { hasText: '广州分仓' })).toContainText(/20.*70/)
})

test('a copy takes everything over but codes and stock', async ({ page, service, open }) => {
  const { world } = service
  const source = world.goods.find(({ hpmc }) => hpmc === '纯牛奶')!
  const before = picturesOf(world, source)
  await open(`${FORM}?type=copy&hpid=${source.id}&pageName=goodsIndex`)
  await expect(field(page, '货品名称')).toHaveValue('纯牛奶')
  await expect(field(page, '货品编码')).toHaveValue('')
  await field(page, '规格型号').fill('1L')
  await save(page, '复制')
  await answer(page, '货品名称已存在')
  await answer(page, before.length ? '保存成功' : '添加货品成功')
  const copy = newest(world)
  // Sets aside what a copy may not share with its source or what is checked on its own. `same`
  // keeps the remaining fields, so a field added to goods later is compared too.
  const { id, hpbm, hptm, ggxh, created, modified, ...same } = source
  expect(copy).toMatchObject({ ...same, ggxh: '1L', hptm: '', isNeedSerialNo: false })
  expect(copy.hpbm).toMatch(/^HP\d+$/)
  expect([copy.id, copy.hpbm]).not.toEqual([id, hpbm])
  expect([ggxh, hptm, created, modified]).not.toContain(copy.ggxh)
  expect(picturesOf(world, copy)).toHaveLength(before.length)
  expect(world.ledger.stockOf({ hpid: copy.id })).toBe(0)
})

test('a change leaves alone what the user does not see, and puts pictures in order', async ({ page, service, open, signIn }) => {
  const { world } = service
  const goods = world.goods.find(({ hpmc }) => hpmc === '卷尺')!
  const { rkckj, hpbm } = goods
  // 文本型6 has no caption of its own and shows in the form because it holds a value; 文本型5 holds none
  // and stays away.
  goods.res6 = '旧'
  const admin = world.users.find(({ userid }) => userid === 'admin')!
  // Replaces the characters at places 121 and 158, counted from 0, by '0' and keeps the length,
  // since a right is known by its place in the string. 入库参考价 is missing from the form afterwards.
  admin.rights = [...admin.rights].map((right, place) => [121, 158].includes(place) ? '0' : right).join('')
  // The client keeps data of the session in localStorage; a fresh sign-in brings the changed
  // rights.
  await page.evaluate(() => localStorage.clear())
  await signIn()
  await open(`${FORM}?type=edit&hpid=${goods.id}&pageName=goodsIndex`)
  await expect(field(page, '货品名称')).toHaveValue('卷尺')
  await expect(button(page, /^初始仓库/)).toHaveCount(0)
  await button(page, /^其他信息/).click()
  await expect(field(page, '入库参考价')).toHaveCount(0)
  await field(page, '出库参考价').fill('3.456')
  await field(page, '货品名称').fill('卷尺 5 米')
  // 3.456 has been rounded to two decimals by the time another field is filled.
  await expect(field(page, '出库参考价')).toHaveValue('3.46')
  for (const remove of await button(page, /^删除 \d/).all()) await remove.click()
  await choosePhotos(page, [{ name: 'new.jpg' }])
  await expect(button(page, /^图片 \d/)).toHaveCount(1)
  // What stands in a field without a name can still be corrected.
  await button(page, /^扩展信息/).click()
  await expect(field(page, '文本型5')).toHaveCount(0)
  // Emptied first, because the field must not vanish while it holds nothing for a moment.
  await field(page, '文本型6').fill('')
  await field(page, '文本型6').fill('新')
  // A colleague fills in a field that was empty.
  goods.resf1 = 12
  await save(page)
  await answer(page, '修改货品成功')
  await settled(page)
  expect(goods).toMatchObject({ hpmc: '卷尺 5 米', hpbm, rkckj, ckckj: 3.46, resf1: 12, res6: '新' })
  expect(picturesOf(world, goods)).toEqual(['new.jpg'])

  // Counts the logged requests whose name starts with edithpimg; a save that leaves the pictures
  // alone must add none.
  const pictureRequests = () => service.log.filter(({ operation }) => operation.startsWith('edithpimg')).length
  const before = pictureRequests()
  await open(`${FORM}?type=edit&hpid=${goods.id}&pageName=goodsIndex`)
  await expect(button(page, /^图片 \d/)).toHaveCount(1)
  await field(page, '货品名称').fill('卷尺')
  await save(page)
  await answer(page, '修改货品成功')
  await settled(page)
  expect([goods.hpmc, pictureRequests()]).toEqual(['卷尺', before])
})

test('what the company renames, requires and forbids shows in the form at once', async ({ page, service, open }) => {
  const { world } = service
  configure(world, { 货品名称不允许重复: '2' })
  world.fieldDisplay.find(({ tablename, clumnname }) => tablename === 'apphp' && clumnname === 'res5')!.isrequired = true
  await open(`${FORM}?type=add`)
  await field(page, '货品名称').fill('卷尺')
  // Without a name it stands there only because it is required.
  await field(page, '文本型5').fill('A')
  await button(page, '自定义字段设置').click()
  // &, # and + have a meaning of their own in addresses, so the caption would come back cut or
  // changed if it were passed on without escaping.
  await field(page, '文本型1').fill('颜色 & 款式 #1+')
  await dropPage(page)
  await button(page, '立即生效').click()
  await button(page, /^扩展信息/).click()
  await expect(field(page, '颜色 & 款式 #1+')).toBeVisible()
  await expect(field(page, '文本型6')).toHaveCount(0)
  await button(page, '点击选择 颜色 & 款式 #1+').click()
  await page.getByRole('button', { name: '红色' }).click()
  await expect(field(page, '颜色 & 款式 #1+')).toHaveValue('红色')
  await expect(field(page, '货品名称')).toHaveValue('卷尺')

  await pick(page, /^初始仓库/, '广州分仓')
  await expect(field(page, '初始库存')).toBeVisible()
  await button(page, '设置').click()
  await page.getByRole('button', { name: '初始库存配置' }).click()
  await top(page).getByText(/^不允许/).click()
  // Again the user sees a failure although the setting may have taken effect, so the form has to
  // show the server's state after 取消 instead of relying on what it knew before.
  await loseAnswer(page, 'addupdatehpaddamountconfasync')
  await button(page, '立即生效').click()
  await answer(page, '请求失败')
  await button(page, '取消').click()
  await expect(field(page, '初始库存')).toHaveCount(0)

  await field(page, '计量单位').fill('把')
  await save(page)
  await answer(page, '货品名称已存在，不能重复')
  await button(page, '设置').click()
  await page.getByRole('button', { name: '货品重复判定规则' }).click()
  await top(page).getByText('允许重复', { exact: true }).click()
  await button(page, '立即生效').click()
  await save(page)
  await answer(page, '添加货品成功')
  expect(newest(world)).toMatchObject({ hpmc: '卷尺', res1: '红色' })
})
