/*
 * Counts shelves and warehouses on the phone's screens and compares the outcome with the ledger of
 * the world behind the service. The tests change that world directly: goods, settings and bookings
 * are put in place before signing in, and one booking is slipped in between counting and saving. A
 * count goes from the goods list through the sheet for one line to the draft with its totals, and
 * moves stock only when it is saved. Two of the tests hold back the server's answers to see what a
 * user can do before the book stock is there.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import {
  answer, button, configure, field, findGoods, goodsCard, holdAnswers, loseAnswer, plainGoods, save, scan, settled, top,
} from './steps'

/**
 * Told apart from other dialogs by its caption 实有数. The locator searches anew at each use, so one
 * constant serves for one sheet after another.
 */
const sheet = (page: Page) => top(page).getByRole('dialog').filter({ hasText: '实有数' })

test('a shelf is counted, what has moved meanwhile is looked at again, and the stock is what was counted', async ({
  page, service: { world }, signIn, open,
}) => {
  // The first warehouse and a shelf in it are used throughout, so that what is booked here is what
  // the count finds.
  const [warehouse] = world.warehouses
  const shelf = world.locations.find(({ ckid }) => ckid === warehouse!.id)!
  const plain = world.goods.filter(({ isStartBatch, isNeedSerialNo, stopped }) => !isStartBatch && !isNeedSerialNo && !stopped).slice(0, 3)
  const batched = world.goods.find(({ isStartBatch, stopped }) => isStartBatch && !stopped)!
  // Books go straight to the ledger, past the client. The same function later plays the receipt
  // that comes in between.
  const receive = (hpid: number, msl: number, batchcode = '') =>
    world.ledger.book({ hpid, ckid: warehouse!.id, kwid: shelf.id, batchcode, msl, date: '2024-01-01', kind: 'rk' })
  for (const { id } of plain) receive(id, 20)
  // Two batches of the same goods, 10 each, give two lines that can only be told apart by their
  // batch.
  for (const batchCode of ['B-1', 'B-2']) {
    world.batches.push({ hpid: batched.id, batchCode, productTime: '2024-01-01', expiredTime: '2099-01-01' })
    receive(batched.id, 10, batchCode)
  }
  const stockOf = (hpid: number, batchcode?: string) =>
    world.ledger.stockOf({ hpid, ckid: warehouse!.id, kwid: shelf.id, ...batchcode && { batchcode } })
  // Read after the receipts, so these figures are the book stock the client is going to see. They
  // are kept as numbers, since the ledger moves on later.
  const [less, same, more] = plain.map(({ id, hpmc }) => ({ id, hpmc, stock: stockOf(id) }))

  /** The first line names the shelf; the next ones stay there. */
  async function count(name: string, quantity?: number, { shelfName, batch }: { shelfName?: string, batch?: string } = {}) {
    // The list is searched down to one card first, so the tap cannot land on other goods.
    const card = await findGoods(page, name)
    // Goods that are already in the count have this button for a further line. The second batch
    // needs it, the first line of any goods does not.
    const again = card.getByRole('button', { name: '再次选择' })
    await (await again.isVisible() ? again : card).click()
    // Given for the first line only. On later lines the sheet has to show the shelf without a
    // scan, which the next line checks.
    if (shelfName) await scan(page, '扫描库位', shelfName)
    await expect(sheet(page)).toContainText(shelf.name)
    if (batch) await scan(page, '扫描批次', batch)
    const field = sheet(page).getByRole('textbox', { name: '数量' })
    // Without a quantity the sheet is confirmed as it came. Waiting for digits makes sure that the
    // book stock has been filled in before the tap.
    if (quantity === undefined) await expect(field).toHaveValue(/^\d+$/)
    else await field.fill(String(quantity))
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(sheet(page)).toBeHidden()
  }

  await signIn()
  await open('/pageC/addNewCheck/addNewCheck')
  // No warehouse is set yet, so the tap on the goods button first leads to the question for one.
  await button(page, '选择货品').click()
  await answer(page, '请选择仓库')
  await top(page).getByText(warehouse!.ckName, { exact: true }).first().click()
  await count(less!.hpmc, less!.stock - 2.5, { shelfName: shelf.name })
  await count(same!.hpmc)
  await count(more!.hpmc, more!.stock + 3)
  await count(batched.hpmc, 9, { batch: 'B-1' })
  await count(batched.hpmc, 0, { batch: 'B-2' })
  await button(page, '添加完成').click()
  // What lies of a batch on this shelf, only the server knows.
  await expect(top(page).locator('.line-totals')).toHaveText(/共5条\s*盈\s*共 1 条 3\s*亏\s*共 1 条 2.5\s*盈亏未知\s*2条/)

  // Two more pieces arrive after the count: the draft still carries the old book stock, and the
  // ledger now has 2 more.
  receive(more!.id, 2)
  await button(page, '保存').click()
  await answer(page, '账面数已变化')
  await expect(top(page).locator('.goods-card')).toHaveCount(1)
  await expect(goodsCard(page, more!.hpmc)).toContainText(`原账面数为${more!.stock}`)
  // The refusal concerns one line, but nothing of the whole count may have been booked yet, so
  // goods without a conflict are still at their old stock.
  expect(stockOf(less!.id)).toBe(less!.stock)
  await page.goBack()
  // Having seen the change, the user saves the same count a second time, and now it goes through.
  await button(page, '保存').click()
  await answer(page, '成功添加盘点单')
  await expect(page).toHaveURL(/pages\/index/)

  // The counted figure wins over the receipt in between: the third goods end at stock + 3, not at
  // stock + 2 + 3.
  expect([less, same, more].map((goods) => stockOf(goods!.id))).toEqual([less!.stock - 2.5, same!.stock, more!.stock + 3])
  expect([stockOf(batched.id, 'B-1'), stockOf(batched.id, 'B-2')]).toEqual([9, 0])

  const { mvdh } = world.stockCounts.at(-1)!
  await open('/pageC/docList/docList?current=2')
  await top(page).locator('.document-card', { hasText: mvdh }).getByText('单据日期').click()
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  // The saved document reckons with the books at the time of saving. The gain is 3 - 2 = 1, and
  // the loss is 2.5 for the first goods, 1 for B-1 (10 to 9) and 10 for B-2 (10 to 0), together
  // 13.5.
  await expect(top(page).locator('.totals')).toHaveText(/共5条盈\s*1 \(共 1 条\)亏\s*13.5 \(共 3 条\)/)
  // The deletion happens on the server while the client sees a failed request. It then has to find
  // out that the document is gone, and lock its buttons.
  await loseAnswer(page, 'appdelPd')
  await button(page, '删除').click()
  await answer(page, '是否删除该单据？')
  await answer(page, '请求失败')
  await answer(page, '单据不存在')
  await expect(top(page).locator('.action-bar')).toHaveAttribute('inert')
  await page.goBack()
  await expect(top(page).locator('.document-card', { hasText: mvdh })).toHaveCount(0)
  // Deleting takes back only what the count did, so the 2 pieces received in between remain.
  await expect.poll(() => [stockOf(less!.id), stockOf(more!.id)]).toEqual([less!.stock, more!.stock + 2])
})

test('a shelf is taken over only for goods that lie there, and books only from the warehouse that is counted', async ({
  page, service: { world }, signIn, open,
}) => {
  const [warehouse, other] = world.warehouses
  // Two shelves of the same warehouse, one for each of the goods, so that the shelf of the first
  // line is the wrong one for the second.
  const [shelf, elsewhere] = world.locations.filter(({ ckid }) => ckid === warehouse!.id)
  // The new ids leave earlier bookings behind, so the 30 booked below are the whole stock.
  // Renaming does not touch what the filter looks at, so places 0 and 1 give two different goods.
  const [bolts, gloves] = ['垫圈', '手套'].map((name, place) => {
    const goods = world.goods.filter(({ isStartBatch, isNeedSerialNo, stopped }) => !isStartBatch && !isNeedSerialNo && !stopped)[place]!
    Object.assign(goods, { hpmc: `盘点${name}`, id: world.nextId() })
    return goods
  })
  for (const [goods, kwid] of [[bolts, shelf], [gloves, elsewhere]] as const) {
    world.ledger.book({ hpid: goods!.id, ckid: warehouse!.id, kwid: kwid!.id, msl: 30, date: '2024-01-01', kind: 'rk' })
  }
  await signIn()
  await open('/pageC/addNewCheck/addNewCheck')
  await button(page, '选择货品').click()
  await answer(page, '请选择仓库')
  await top(page).getByText(warehouse!.ckName, { exact: true }).first().click()
  await (await findGoods(page, bolts!.hpmc)).click()
  await scan(page, '扫描库位', shelf!.name)
  await sheet(page).getByRole('textbox', { name: '数量' }).fill('28')
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await expect(sheet(page)).toBeHidden()

  await (await findGoods(page, gloves!.hpmc)).click()
  // The check below is for something absent and would pass at once on an unfinished sheet, so the
  // answers have to be in first.
  await settled(page)
  await expect(sheet(page)).not.toContainText(shelf!.name)
  await sheet(page).getByRole('button', { name: '取消' }).click()
  await button(page, '添加完成').click()
  // 28 counted against 30 in the books is a loss of 2. The cancelled sheet has left no line.
  await expect(top(page).locator('.line-totals')).toContainText(/亏\s*共 1 条 2/)

  await top(page).getByText(warehouse!.ckName, { exact: true }).click()
  await top(page).getByText(other!.ckName, { exact: true }).first().click()
  // The line keeps its 28, but the books it was compared with belong to the first warehouse, so
  // the loss of 2 must give way to an unknown difference.
  await expect(top(page).locator('.line-totals')).toHaveText(/共1条\s*盈\s*共 0 条 0\s*亏\s*共 0 条 0\s*盈亏未知\s*1条/)
})

test('whatever somebody has begun on a line stays when the stock of the shelf comes, and nothing is counted that he has not seen', async ({
  page, service: { world }, signIn, open,
}) => {
  // With these off, goods can be counted by quantity alone, so whatever goods the loop meets take
  // the same steps.
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 是否启用序列号: '0' })
  const [warehouse] = world.warehouses
  const shelf = world.locations.find(({ ckid }) => ckid === warehouse!.id)!
  const [first, ...others] = world.goods.filter(({ stopped }) => !stopped)
  for (const goods of [first!, ...others]) {
    // A second unit of 12 pieces, for the line that is counted in boxes.
    Object.assign(goods, { jldw2: '箱', bigNum: 12 })
    world.ledger.book({ hpid: goods.id, ckid: warehouse!.id, kwid: shelf.id, msl: 40, date: '2024-01-01', kind: 'rk' })
  }
  const quantity = sheet(page).getByRole('textbox', { name: '数量' })
  const confirm = sheet(page).getByRole('button', { name: '确定' })
  await signIn()
  await open('/pageC/addNewCheck/addNewCheck')
  await button(page, '选择货品').click()
  await answer(page, '请选择仓库')
  await top(page).getByText(warehouse!.ckName, { exact: true }).first().click()
  await (await findGoods(page, first!.hpmc)).click()
  await expect(quantity).toBeFocused()
  const { width, height } = page.viewportSize()!
  // What a phone leaves above its keyboard.
  await page.setViewportSize({ width: 360, height: 376 })
  await expect(button(page, '扫描库位')).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width, height })
  // Keys go to whatever has the focus, as on a real keyboard, so a sheet that loses or moves the
  // focus fails here. The pause leaves the client time to react between two digits.
  const type = (text: string) => page.keyboard.type(text, { delay: 150 })
  await scan(page, '扫描库位', shelf.name)
  await type('32')
  await confirm.click()
  await expect(goodsCard(page, first!.hpmc)).toContainText(/×\s*32$/)

  const remark = field(page, '备注').getByRole('textbox')
  /** What he does before the stock of the shelf comes, what he does then, and what he has counted. */
  const lines: [before: () => Promise<unknown>, then: () => Promise<unknown>, counted: number][] = [
    [() => type('3'), () => type('2'), 32],
    [async () => { await remark.click(); await type('3 坏') }, async () => { await type('2 湿'); await expect(remark).toHaveValue('3 坏2 湿') }, 40],
    [() => sheet(page).getByRole('radio', { name: /箱/ }).click(), async () => { await quantity.click(); await type('3') }, 36],
    [() => sheet(page).getByRole('button', { name: '+' }).dblclick(), () => expect(quantity).toHaveValue('42'), 42],
    [async () => {}, () => type('7'), 7],
    [() => confirm.click(), () => expect(quantity).toHaveValue('40'), 40],
    [() => page.keyboard.press('Enter'), () => type('9'), 9],
  ]
  // The book stock is 40. A 3 typed early and a 2 typed late must give 32, not 402; two taps on +
  // give 42; 3 boxes give 3 × 12 = 36; a remark leaves the 40 alone. Confirming or pressing Enter
  // too early must not close the sheet.
  for (const [place, [before, then, counted]] of lines.entries()) {
    const card = await findGoods(page, others[place]!.hpmc)
    // Set up before the tap that asks the question. Holds of earlier rounds are still registered
    // but already released, and the newest one is asked first.
    const release = await holdAnswers(page, /querykwinfo/)
    await card.click()
    await expect(quantity).toBeFocused()
    await before()
    release()
    await expect(sheet(page)).toContainText(shelf.name)
    await then()
    await confirm.click()
    await expect(sheet(page)).toBeHidden()
    // The sign in front and the end behind keep a 7 from being found in 37 or 72.
    await expect(card).toContainText(new RegExp(`×\\s*${counted}$`))
  }
})

test('a count that has moved to another warehouse is saved with the books of that one, however late they come', async ({
  page, service: { world }, signIn, open,
}) => {
  // With this off the count goes through without naming a shelf, and the books are those of the
  // whole warehouse.
  world.features.isstratkw = false
  const [warehouse, other] = world.warehouses
  const [goods] = plainGoods(world)
  await signIn()
  await open('/pageC/addNewCheck/addNewCheck')
  await button(page, '选择货品').click()
  await answer(page, '请选择仓库')
  await top(page).getByText(warehouse!.ckName, { exact: true }).first().click()
  await (await findGoods(page, goods!.hpmc)).click()
  await sheet(page).getByRole('textbox', { name: '数量' }).fill('28')
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await button(page, '添加完成').click()

  // The books of the second warehouse are held back from before the change until after the tap on
  // save.
  const release = await holdAnswers(page, /currentstockquery/)
  await top(page).getByText(warehouse!.ckName, { exact: true }).click()
  await top(page).getByText(other!.ckName, { exact: true }).first().click()
  await expect(top(page).locator('.line-totals')).toContainText('盈亏未知')
  // This returns after the tap, not after the saving, so the answers can be released while the
  // client is still waiting for them.
  await save(page)
  release()
  await answer(page, '成功添加盘点单')
  // Whatever the second warehouse held before, its stock is now the 28 that were counted.
  expect(world.ledger.stockOf({ hpid: goods!.id, ckid: other!.id })).toBe(28)
})
