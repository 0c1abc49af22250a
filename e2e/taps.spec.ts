/*
 * Checks what becomes of taps that come too early: on something that has just appeared or moved,
 * or while an answer is still on its way. Such taps go to coordinates measured beforehand, because
 * a locator would look for its element again and wait until it is ready. Tests that depend on the
 * time between taps install the page's clock before signing in, and then pause it and move it by
 * hand. Others hold answers back through a route and release them at a chosen moment. Whether a
 * tap did harm is read from the screen, the stock documents or the log of the service.
 */
import type { Locator, Page } from '@playwright/test'
import { demands } from '@/service/demands'
import { userGroups } from '@/service/userGroups'
import { expect, test } from './fixtures'
import { answer, button, configure, field, findGoods, goodsCard, holdAnswers, settled, top } from './steps'

/** Taps the same spot as a hurried thumb does, without looking what lies there by now: what the first tap has `brought`. */
async function tapHurriedly(
  page: Page, target: Locator, pauses = [250], { across, brought }: { across?: number, brought?: Locator } = {},
): Promise<void> {
  // The spot is measured once, before the first tap, and is kept even when the target moves or
  // goes. The callers have installed the clock before the page was opened.
  const { x, y, width, height } = (await target.boundingBox())!
  // The client's clock stands still between the taps, however slow the machine is.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
  // The leading 0 stands for the first tap. The default [250] thus gives two taps, at 0 and 250
  // ms, and [100, 100] gives three, at 0, 100 and 200 ms.
  for (const pause of [0, ...pauses]) {
    await page.clock.runFor(pause)
    // The mouse is used directly, since tapLikePeople repeats lost taps of locators, and a
    // repeated tap would spoil the count here.
    await page.mouse.click(across ?? x + width / 2, y + height / 2)
    // The wait passes in real time while the page's clock stands still, so a slow machine does not
    // make the next tap any later for the client.
    await brought?.waitFor()
  }
  await page.clock.resume()
}

test('a second tap does not hit what the first one has brought under the finger; steps count each tap', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  for (const goods of world.goods) goods.hpsx = null
  // Installed before the page starts, so that the client takes all its times from this clock.
  await page.clock.install()
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /^仓库/).click()
  await top(page).getByText('深圳中心仓').click()
  await button(page, '选择货品').click()
  await findGoods(page, '卷尺')
  // Steps are the exception: nothing new comes under the finger, so all three taps have to count.
  await tapHurriedly(page, goodsCard(page, '卷尺').getByRole('button', { name: '+' }), [100, 100])
  await expect(goodsCard(page, '卷尺').getByRole('status')).toHaveText('3')

  const count = world.stockDocuments.length
  const questions = ['2', '4'].map((errorCode) => ({ status: false, errorCode, errorMsg: `第${errorCode}问` }))
  // The first two saves are answered with a question each, and later ones reach the service. The
  // length of the array therefore also tells how many saves have been tried.
  await page.route('**/api/RKCk/addrk', (route) => questions.length ? route.fulfill({ json: questions.shift() }) : route.continue())
  await tapHurriedly(page, button(page, '添加完成'))
  await expect(button(page, '保存')).toBeEnabled()
  // Both questions are still there, so the second tap, at 250 ms, did not set off the save button
  // that had come under the finger.
  expect(questions).toHaveLength(2)
  await button(page, '选择货品').click()
  // Whoever knows his way means "保存", whatever the tap before it has met.
  await tapHurriedly(page, button(page, '添加完成'), [200, 150])
  // These taps fell at 0, 200 and 350 ms. The last was late enough to count as a save, which used
  // up the first answer and brought its question.
  const dialog = page.locator('[aria-modal=true]').last()
  await expect(dialog).toContainText('第2问')
  // The first tap accepts the first question and brings the second to the same place, where the
  // second tap must not accept it unread.
  await tapHurriedly(page, dialog.getByRole('button', { name: '确定' }))
  await expect(dialog).toContainText('第4问')
  expect(world.stockDocuments).toHaveLength(count)
  // No prepared answer is left after this, so the save that follows is the first to reach the
  // service and books one document.
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(button(page, '再来一单')).toBeVisible()
  expect(world.stockDocuments).toHaveLength(count + 1)

  await page.goBack()
  // The second tap waits until the new button can be used and then lands on it. Had it counted, a
  // fresh form would have replaced the message that the document is saved.
  await tapHurriedly(page, button(page, '保存'), [250], { brought: top(page).getByRole('button', { name: '再来一单', disabled: false }) })
  await expect(top(page)).toContainText('已保存')
  expect(world.stockDocuments).toHaveLength(count + 2)
})

test('slow reading holds nobody up; a slow save holds taps, the back key and what was typed', async ({ page, service, signIn, open }) => {
  // Inside this test, answer is the function that lets the held requests go and hides the imported
  // step of that name. The promise runs its callback at once, so it is set before anything can
  // call it.
  let answer!: () => void
  const answered = new Promise<void>((resolve) => { answer = resolve })
  await signIn()
  // Set up after signing in, so that only later requests are held. Once the promise is resolved,
  // further requests pass without waiting.
  await page.route('**/api/**', async (route) => {
    await answered
    await route.continue()
  })
  await open('/pageB/componentPage/treePage/treePage?pageType=hplx&isSet=true')
  await expect(page.getByRole('status').and(page.locator('[aria-busy]'))).toBeVisible()
  // The tree is still being read at this point, yet the dialog opens and takes text.
  await button(page, '添加本级').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox').fill('密封件')
  await dialog.getByRole('button', { name: '确定' }).click()
  // Going back and Escape both have to leave the dialog alone while its save is under way.
  await page.goBack()
  await page.keyboard.press('Escape')
  // Playwright waits until a button can be tapped. Running into the timeout is the expected
  // outcome and shows that cancelling is impossible for now.
  await expect(dialog.getByRole('button', { name: '取消' }).click({ timeout: 1000 })).rejects.toThrow('Timeout')
  await expect(dialog.getByRole('textbox')).toHaveValue('密封件')

  answer()
  await expect(top(page).getByText('密封件')).toBeVisible()
  await expect(dialog).toBeHidden()
  // One request in the log means that nothing tried in the meantime has sent the entry a second
  // time.
  expect(service.log.filter(({ operation }) => operation === 'addHplb')).toHaveLength(1)
})

test('a list that has to be fetched shows at once that it is coming, and chooses nothing for who has not seen it', async ({
  page, service: { world }, signIn, open,
}) => {
  // Without a type for incoming goods, the last step of this test meets the question whether to
  // set one up.
  world.ioTypes = world.ioTypes.filter(({ dirc }) => dirc !== '入库')
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /其他信息/).click()
  const project = field(page, '归属项目')
  const list = page.getByRole('dialog', { name: '请选择' })
  const questions = '**/api/**/bindproject*'
  // This test runs on real time. The pause lets the moment pass in which a tap would be lost
  // merely because the list has just opened.
  const later = async () => page.waitForTimeout(600)

  let release = await holdAnswers(page, questions)
  await project.click()
  await expect(list.getByRole('status')).toHaveAccessibleName('加载中')
  await later()
  const { x, y, width, height } = (await list.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  // The first tap meets a list that is still loading. The second hits the same spot right after
  // the rows have come, when nobody can have read them. Had either chosen something, the list
  // would have closed.
  await tap()
  release()
  await list.getByRole('button').first().waitFor()
  await tap()
  await expect(list).toBeVisible()
  await list.getByRole('button', { name: '多个项目' }).click()
  await expect(project).toContainText('多个项目')

  // Who goes on with something else is not called back.
  release = await holdAnswers(page, questions)
  await project.click()
  await later()
  // The tap is forced because the open list may lie over the field, and Playwright would otherwise
  // wait for it to go.
  await field(page, '备注').click({ force: true })
  await field(page, '备注').getByRole('textbox').fill('急')
  release()
  await settled(page)
  await expect(list).toHaveCount(0)
  // The late answer must neither open the list again nor take the focus from what is being typed.
  await expect(field(page, '备注').getByRole('textbox')).toBeFocused()

  // A failed fetch leaves the list open with an offer to try again, and the choice goes on from
  // there.
  await page.route(questions, (route) => route.abort())
  await project.click()
  await list.getByRole('button', { name: '重试' }).waitFor()
  await page.unroute(questions)
  await list.getByRole('button', { name: '重试' }).click()
  await list.getByRole('button', { name: '多个项目' }).click()

  await field(page, '类型').click()
  await answer(page, '未设置入库类型,是否前往设置', '取消')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('where nothing is decided, hurried taps lead on and back, and a swipe scrolls where the finger has just tapped', async ({ page, signIn, open }) => {
  await page.clock.install()
  await signIn()
  const entry = (await top(page).getByText('采购单列表', { exact: true }).boundingBox())!
  const [x, y] = [entry.x + entry.width / 2, entry.y + entry.height / 2]
  await page.touchscreen.tap(x, y)
  await top(page).locator('.document-card').first().waitFor()
  // Playwright's touchscreen can only tap, so the swipe is sent as single touch events through the
  // DevTools protocol of Chromium.
  const session = await page.context().newCDPSession(page)
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
  // The finger moves up by 150 in three steps, which should scroll the list down by nearly as
  // much. The check asks for more than 100, as the start of a swipe may be swallowed.
  for (const way of [50, 100, 150]) await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: y - way }] })
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // Several lists may be in the page, and the largest position is that of the one that moved.
  const scrolled = await top(page).locator('.rows').evaluateAll((lists) => lists.map(({ scrollTop }) => scrollTop))
  expect(Math.max(...scrolled)).toBeGreaterThan(100)

  await open('/pageA/order/saleList/saleList')
  await open('/pageC/docList/docList')
  await expect(top(page).getByRole('heading', { name: '单据列表' })).toBeVisible()
  // Three taps, at 0, 300 and 600 ms, lead back through the three screens opened since the home
  // screen. Here a second tap has to count, as going back decides nothing.
  await tapHurriedly(page, button(page, '返回'), [300, 300])
  await expect(page).toHaveURL(/#\/pages\/index/)
})

test('a second tap chooses no goods on the screen that the first one has opened', async ({ page, service, signIn, open }) => {
  configure(service.world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  for (const goods of service.world.goods) goods.hpsx = null
  await page.clock.install()
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /^仓库/).click()
  await top(page).getByText('深圳中心仓').click()
  const choose = (await button(page, '选择货品').boundingBox())!
  await button(page, '选择货品').click()
  const plus = top(page).getByRole('button', { name: '+' }).nth(3)
  // Measured on the goods screen and used after leaving it. The window then grows by the distance
  // between the two buttons: with tops at 650 and 600 it gets 50 higher, so that a button at the
  // lower edge comes down to the height of the plus.
  const { x, y, width } = (await plus.boundingBox())!
  await button(page, '返回').click()
  await expect(button(page, '选择货品')).toBeVisible()
  // On this phone, one lies where the other was.
  await page.setViewportSize({ width: 390, height: Math.round(y - choose.y) + page.viewportSize()!.height })
  await expect(button(page, '选择货品')).toBeInViewport({ ratio: 1 })
  // The finger taps the wide button in the column of the plus, and the second tap waits until the
  // plus is really there.
  await tapHurriedly(page, button(page, '选择货品'), [400], { across: x + width / 2, brought: plus })
  await expect(plus).toBeVisible()
  // This button appears once goods have been chosen, as the deliberate tap below confirms, so its
  // absence means that nothing was.
  await expect(button(page, '添加完成')).toBeHidden()
  await plus.click()
  await expect(button(page, '添加完成')).toBeVisible()
})

test('a second tap turns no switch of the form that has opened under the finger, by its caption neither', async ({ page, signIn, open }) => {
  await page.clock.install()
  await signIn()
  const form = '/pageB/goods/add-goods/add-goods?type=add'
  await open(form)
  const caption = top(page).getByText('启用批次管理')
  const { x, y, width, height } = (await caption.boundingBox())!
  await caption.click()
  await expect(top(page).getByLabel('启用批次管理')).toBeChecked()
  const count = await page.locator('.screen').count()
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
  // The additional parameter makes this another address, so a second form opens while the first is
  // still counted among the screens.
  await open(`${form}&again=1`)
  // The paused clock advances by 20 ms a round until the new form shows its caption. The tap that
  // follows is thus about as early as it can be.
  await expect.poll(async () => {
    await page.clock.runFor(20)
    return await page.locator('.screen').count() > count && caption.isVisible()
  }).toBe(true)
  await expect(top(page).getByLabel('启用批次管理')).not.toBeChecked()
  // The spot was measured on the first form, where the same caption lay.
  await page.mouse.click(x + width / 2, y + height / 2)
  await expect(top(page).getByLabel('启用批次管理')).not.toBeChecked()
  await page.clock.resume()
  await caption.click()
  await expect(top(page).getByLabel('启用批次管理')).toBeChecked()
})

test('a switch can be turned back at once, though what it has changed is still on its way', async ({ page, signIn, open }) => {
  await page.clock.install()
  await signIn()
  await open('/pageC/functionSwitch/functionSwitch')
  const demands = top(page).getByRole('switch', { name: '采购需求' })
  await expect(demands).toBeChecked()
  // Lets a second pass after the screen has opened, so that the first of the two taps is not lost
  // as too early.
  await page.clock.runFor(1000)
  // One tap turns the switch off and the next, 250 ms later, turns it on again. If only one of
  // them counted, it would end up off.
  await tapHurriedly(page, demands)
  await settled(page)
  await expect(demands).toBeChecked()
})

test('a second tap does not hit what has moved under the finger', async ({ page, service, signIn, open }) => {
  configure(service.world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  for (const goods of service.world.goods) goods.hpsx = null
  await page.clock.install()
  await signIn()
  await open('/pageC/docList/docList')
  await button(page, '选择仓库').click()
  await top(page).getByText('深圳中心仓').click()
  // Once the filter is cleared, the button to choose a warehouse is back, and the second tap must
  // not open its list.
  await tapHurriedly(page, button(page, '清空 深圳中心仓'), [200])
  await expect(button(page, '选择仓库')).toBeVisible()

  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, /^仓库/).click()
  await top(page).getByText('深圳中心仓').click()
  await button(page, '选择货品').click()
  const goods = await findGoods(page, '卷尺')
  await goods.getByRole('button', { name: '+' }).click()
  // The amount is 1, so the first tap brings it to nothing and takes the minus away. The second
  // must not open whatever lies there then.
  await tapHurriedly(page, goods.getByRole('button', { name: '-' }), [200])
  await expect(goods.getByRole('button', { name: '-' })).toBeHidden()
  await expect(page.getByRole('dialog')).toBeHidden()

  for (const name of ['卷尺', '订书机']) await (await findGoods(page, name)).getByRole('button', { name: '+' }).click()
  await button(page, '已选货品').click()
  const lines = top(page).locator('.goods-card')
  await expect(lines).toHaveCount(2)
  await page.clock.runFor(1000)
  // When the first line is deleted, the next moves up under the finger. Its survival shows that
  // the second tap, after 200 ms, deleted nothing.
  await tapHurriedly(page, lines.first().getByRole('button', { name: '删除' }), [200])
  await expect(lines).toHaveText(/订书机/)
})

test('a tap on its way to a card does not hit the next one when the card above has gone', async ({ page, service: { world }, signIn, open }) => {
  const waiting = demands(world)
  // All demands are made to wait for approval, so the list has a card for each and a second one to
  // move up.
  for (const demand of waiting) Object.assign(demand, { status: 1, isclose: false })
  await signIn()
  await open('/pageA/order/procurementDemandList/procurementDemandList')
  await button(page, /^待审核/).click()
  const cards = top(page).locator('.document-card')
  await expect(cards).toHaveCount(waiting.length)
  const { x, y } = (await cards.nth(1).getByRole('button', { name: '审核' }).boundingBox())!
  await cards.first().getByRole('button', { name: '审核' }).click()
  // Set up before the confirmation, because the moment of interest is the first change in the
  // number of cards. The observer is called before the browser paints it, earlier than any tap
  // sent from the test could arrive.
  await page.evaluate(({ x, y }) => {
    const count = () => document.querySelectorAll('.screen:not([inert]) .document-card').length
    const before = count()
    new MutationObserver((_, observer) => {
      if (count() === before) return
      observer.disconnect()
      // Looks up what a finger would meet a little inside the place where the second card had its
      // button. At that moment it must not be a button.
      const target = document.elementFromPoint(x + 9, y + 9)!
      Object.assign(window, { isMet: target.closest('button') !== null })
    }).observe(document.body, { childList: true, subtree: true })
  }, { x, y })
  await button(page, '确定').click()
  // Asks whether the value exists, not whether it is true, since the expected result is false.
  await page.waitForFunction(() => 'isMet' in window)
  expect(await page.evaluate(() => (window as unknown as { isMet: boolean }).isMet)).toBe(false)
  await cards.first().getByRole('button', { name: '审核' }).click()
  await expect(page.getByRole('dialog', { name: '审批' })).toBeVisible()
})

test('a second tap does not hit what takes the place of a button that has waited for its answer', async ({ page, service, signIn, open }) => {
  await page.clock.install()
  await signIn()
  await open(`/pageA/userManage/addUsergroup/addUsergroup?id=${userGroups(service.world)[0]!.id}`)
  await expect(button(page, '编辑')).toBeEnabled()
  const { x, y, width, height } = (await button(page, '编辑').boundingBox())!
  const tap = () => page.touchscreen.tap(x + width * 0.9, y + height / 2)
  const release = await holdAnswers(page, /appusergroupdeatil/)
  await tap()
  // The answer stays away for two seconds of the page's time. The first tap is then long past, so
  // only the change of the button itself can be the reason to ignore the second.
  await page.clock.runFor(2000)
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
  release()
  await expect(button(page, '确定')).toBeVisible()
  await tap()
  await page.clock.resume()
  await button(page, '取消').click()
  // The question about dropping changes shows that the form is still being edited, so the second
  // tap has neither saved nor left it.
  await answer(page, '确定要取消修改吗')
  await expect(button(page, '编辑')).toBeVisible()
})

test('a tab that somebody leaves at once stays left', async ({ page, service, signIn, open }) => {
  await signIn()
  await open(`/pageC/docList/DBDetail/DBDetail?id=${service.world.transfers[0]!.id}`)
  await expect(top(page).locator('.line-card')).not.toHaveCount(0)
  const tabs = top(page).getByRole('tab')
  // Both tabs are tapped inside the page with a single frame between them, which is quicker than
  // taps sent one by one from the test.
  await tabs.evaluateAll(async (all: HTMLElement[]) => {
    all[1]!.click()
    await new Promise(requestAnimationFrame)
    all[0]!.click()
  })
  // Longer than a page takes to turn.
  await page.waitForTimeout(1000)
  await expect(tabs.first()).toHaveAttribute('aria-selected', 'true')
})

test('who taps for goods until a copied document has come gets there, and books nothing', async ({ page, service: { world, log }, signIn, open }) => {
  const source = world.stockDocuments.findLast(({ direction, status }) => direction === 1 && status === 4)!
  await signIn()
  let release!: () => void
  const isReleased = new Promise<void>((resolve) => { release = resolve })
  // The request stays open until release is called, so the form is on the screen before the copied
  // document has come.
  await page.route('**/rkckbind*', (route) => isReleased.then(() => route.continue()))
  await open(`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${source.mvdh}&copyMoney=1&copyPic=1`)
  await expect(button(page, '选择货品')).toBeDisabled()
  // Measured while the button is still disabled. When the document has arrived, other buttons
  // stand there, and the tap goes to the old spot.
  const { x, y, width, height } = (await button(page, '选择货品').boundingBox())!
  release()
  await expect(button(page, '已选货品')).toBeVisible()
  await page.mouse.click(x + width / 2, y + height / 2)
  await expect(button(page, '添加完成')).toBeVisible()
  // The tap has led to the goods, and the log shows that no save was sent on the way.
  expect(log.filter(({ operation }) => operation === 'addrk')).toEqual([])
})
