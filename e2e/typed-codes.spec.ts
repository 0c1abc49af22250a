/*
 * Tests how pages tell a scanner that types its codes from fingers on a keyboard. press() sends
 * keys with device-like times of their own, scannerOf() runs through the ways in which scanners
 * end a code, and type() enters text at a human pace. The tests mix these on the same pages, then
 * check the fields, the refusal message and the world's stock and documents. The waits and
 * intervals in the helpers are part of what is tested and cannot be shortened freely.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { answer, button, configure, goodsCard, holdAnswers, plainGoods, settled, top } from './steps'

type End = 'Enter' | 'Tab' | ''

/** Many send what ends a code by radio, later than the code. */
interface Way { ms: number, end: End, late?: number }

const KEY_CODES: Record<string, number> = { Enter: 13, Tab: 9, F8: 119, ' ': 32 }

/**
 * Presses keys as a device does, a moment after whatever came before. They have their own times, however busy the machine is. Some
 * devices pause after the first one.
 */
async function press(page: Page, keys: string[], ms: number, { pause = 0, late = 0 } = {}): Promise<void> {
  // page.keyboard cannot set timestamps, so the keys go through a DevTools session, which ties
  // these tests to Chromium.
  const session = await page.context().newCDPSession(page)
  const length = pause + keys.length * ms
  // The keys are stamped backwards from now, so their time must pass first. For 14 keys 20 ms
  // apart, length is 280: after a wait of 430 ms the first key is stamped 280 ms ago, about 150 ms
  // after the call, and the last one 20 ms ago.
  await page.waitForTimeout(150 + length)
  const begun = (Date.now() - length) / 1000
  const send = (key: string, place: number, delay = 0) => {
    const windowsVirtualKeyCode = KEY_CODES[key]
    const text = key === 'Enter' ? '\r' : key.length > 1 ? undefined : key
    // The first key stays at the start, so a pause falls between it and the second. With a pause
    // of 60 and 15 ms a key, they lie at 0, 75, 90 and so on. The protocol takes seconds, hence
    // the division.
    const timestamp = begun + (place && pause + place * ms + delay) / 1000
    const code = windowsVirtualKeyCode && key !== ' ' ? key : undefined
    return [
      session.send('Input.dispatchKeyEvent', { type: text ? 'keyDown' : 'rawKeyDown', key, code, text, windowsVirtualKeyCode, timestamp }),
      session.send('Input.dispatchKeyEvent', { type: 'keyUp', key, code, windowsVirtualKeyCode, timestamp: timestamp + 0.001 }),
    ]
  }
  // Sent without waiting for answers in between, so round trips add no delay. With late set, the
  // last key is held back for a real wait, since a page that runs a timer would not notice a stamp
  // alone.
  await Promise.all(keys.slice(0, late ? -1 : undefined).flatMap((key, place) => send(key, place)))
  if (late) {
    await page.waitForTimeout(late)
    await Promise.all(send(keys.at(-1)!, keys.length - 1, late))
  }
  await session.detach()
}

const promptly: Way[] = [5, 20, 30].flatMap((ms) => (['Enter', 'Tab', ''] as End[]).map((end) => ({ ms, end })))
const late: Way[] = [5, 20, 30].flatMap((ms) => [60, 130].map((late) => ({ ms, end: 'Enter', late })))

/** A paired scanner types a code, in one after the other of the ways in which they do. */
function scannerOf(page: Page, ways = promptly) {
  let count = 0
  // The count lives on between calls, so nine scans in a row go through all of promptly and the
  // tenth starts again.
  return async (code: string) => {
    const { ms, end, late } = ways[count % ways.length]!
    count += 1
    await press(page, [...code, ...end ? [end] : []], ms, { late })
  }
}

/** Fingers, and fast ones. They come later than what belongs to the last code. */
async function type(page: Page, text: string): Promise<void> {
  await page.waitForTimeout(150)
  await page.keyboard.type(text, { delay: 45 })
}

const quantity = (place: Locator) => place.getByRole('textbox', { name: '数量' })
const refused = (page: Page) => page.getByText('此处不能扫码')

for (const [end, ways] of [['', promptly], [', and sends its Enter late', late]] as const) {
  test(`a working day with a scanner that types${end}: each code is a scan, never a quantity, nor a yes`, async ({
    page, service, signIn, open,
  }) => {
    test.slow()
    const { world } = service
    configure(world, { 批次: '0', 禁止明细货品重复: '0', 启用可用库存: '0', 是否启用序列号: '0', 匹配方式: '1' })
    const [warehouse] = world.warehouses
    const goods = plainGoods(world).filter(({ hptm }) => hptm).slice(0, 14)
    const stockOf = ({ id: hpid }: { id: number }) => world.ledger.stockOf({ hpid, ckid: warehouse!.id })
    const scan = scannerOf(page, ways)
    await signIn()

    await open('/pageC/addCkRk/addCkRk?pageType=rk')
    await button(page, /^仓库/).click()
    await top(page).getByText(warehouse!.ckName).click()
    await scan(goods[0]!.hptm)
    await expect(refused(page)).toBeVisible()
    await button(page, '选择货品').click()
    await settled(page)
    const before = goods.map(stockOf)
    const received = goods.map(() => 0)
    // With 14 goods, the first six come round twice. The first one gets 3 and later 17: its field
    // shows 3 after the second scan and typing replaces that, so its stock grows by 17, not by 20
    // or 317.
    for (let count = 0; count < 20; count += 1) {
      const place = count % goods.length
      const { hptm, hpmc } = goods[place]!
      await scan(hptm)
      const field = quantity(goodsCard(page, hpmc))
      await expect(field).toBeFocused()
      await expect(field).toHaveValue(received[place] ? String(received[place]) : '')
      received[place] = count + 3
      await type(page, String(count + 3))
    }
    await button(page, '添加完成').click()
    await button(page, '保存').click()
    await expect(button(page, '再来一单')).toBeVisible()
    expect(goods.map(stockOf)).toEqual(before.map((stock, place) => stock + received[place]!))

    // A count: the next item is scanned while the sheet of the last one is still open.
    const [counted, next] = goods
    const sheet = top(page).getByRole('dialog')
    const shelf = Object.assign(world.locations[0]!, { name: 'A-01-02-03' })
    const lying = world.ledger.stockOf({ hpid: counted!.id, ckid: warehouse!.id, kwid: shelf.id })
    // Books the difference, so that 40 lie there whatever was there before: with 12, it adds 28.
    world.ledger.book({ hpid: counted!.id, ckid: warehouse!.id, kwid: shelf.id, msl: 40 - lying, date: '2024-03-01 08:00:00', kind: 'rk' })
    await open('/pageC/addNewCheck/addNewCheck')
    await button(page, '选择货品').click()
    await answer(page, '请选择仓库')
    await top(page).getByText(warehouse!.ckName, { exact: true }).first().click()
    await scan(counted!.hptm)
    await goodsCard(page, counted!.hpmc).click()
    await button(page, '扫描库位').click()
    // Holds back the answer to the location lookup until findShelf() is called, so it must be in
    // place before the scan. The next item's code then arrives while the sheet is still waiting,
    // and must not end up in the quantity.
    const findShelf = await holdAnswers(page, /querykwinfo/)
    await scan(shelf.name)
    await expect(quantity(sheet)).toBeFocused()
    await scan(next!.hptm)
    await expect(refused(page)).toBeVisible()
    findShelf()
    await expect(quantity(sheet)).toHaveValue('40')
    await type(page, '7')
    await scan(next!.hptm)
    await expect(refused(page)).toBeVisible()
    await expect(quantity(sheet)).toHaveValue('7')
    await sheet.getByRole('button', { name: '确定' }).click()
    await scan(next!.hptm)
    await expect(goodsCard(page, next!.hpmc)).toBeVisible()
    await button(page, '添加完成').click()
    await button(page, '保存').click()
    await answer(page, '成功添加盘点单')
    // The next item was found but given no quantity, so it is not among the lines; an array in
    // toMatchObject has to agree in length.
    expect(world.stockCounts.at(-1)!.lines).toMatchObject([{ hpid: counted!.id, msl: 7 }])

    // Shelves: goods, quantity, location.
    const hpid = world.nextId()
    const ckid = warehouse!.id
    world.goods.push({ ...goods[0]!, id: hpid, hpmc: '手推车轮', hpbm: 'WHEEL-1', hptm: '6900000000017' })
    world.ledger.book({ hpid, ckid, msl: 10, date: '2024-03-01 08:00:00', kind: 'rk' })
    const places = ['Z1', 'Z-02'].map((name) => {
      const location = { id: world.nextId(), ckid, name, bz: '', stopped: false }
      world.locations.push(location)
      return location.id
    })
    const shelved = () => places.map((kwid) => world.ledger.stockOf({ hpid, ckid, kwid }))
    const confirm = async (success: string) => {
      await sheet.getByRole('button', { name: '确定' }).click()
      // The success message is a dialog on top of the sheet, hence last(). The code's Enter must
      // not close it, or answer() would find nothing to answer.
      const message = page.getByRole('dialog').last()
      await expect(message).toContainText(success)
      await scan('6900000000017')
      await expect(refused(page)).toBeVisible()
      await answer(page, success)
      await expect(sheet).toBeHidden()
    }
    // Expected stock is in the order Z1, Z-02. Putting 3 on Z-02 gives [0, 3]; moving 2 of them to
    // Z1 gives [2, 1]. The rounds build on each other, and taking goods down afterwards starts
    // from the second result.
    for (const [route, typed, name, success, expected] of [
      ['/pageA/ground/ground', '3', 'Z-02', '上架成功', [0, 3]],
      ['/pageA/shiftPark/shiftPark', '2', 'Z1', '移库成功', [2, 1]],
    ] as const) {
      await open(route)
      await settled(page)
      // Whoever is in doubt scans once more.
      for (const code of ['6900000000017', '6900000000017']) await scan(code)
      await type(page, typed)
      await scan(name)
      await expect(button(page, /^上架库位/)).toHaveText(name)
      await expect(quantity(sheet)).toHaveValue(typed)
      await button(page, '+').click()
      // Another scan of the location makes typing replace the figure once more, instead of adding
      // digits to it.
      await scan(name)
      await type(page, typed)
      await expect(quantity(sheet)).toHaveValue(typed)
      await confirm(success)
      expect(shelved()).toEqual(expected)
    }
    await open('/pageA/undercarriage/undercarriage')
    await settled(page)
    await scan('6900000000017')
    await top(page).locator('.place', { hasText: 'Z1' }).click()
    await scan('Z-02')
    // Scanning another location asks first. A no keeps Z1; a yes switches to Z-02 with the 1 piece
    // that lies there. Typing 1 replaces that figure, or the field would read 11.
    await answer(page, 'Z1 → Z-02', '取消')
    await expect(button(page, /^下架库位/)).toHaveText('Z1')
    await scan('Z-02')
    await answer(page, 'Z1 → Z-02')
    await expect(quantity(sheet)).toHaveValue('1')
    await type(page, '1')
    await expect(quantity(sheet)).toHaveValue('1')
    await confirm('下架成功')
    expect(shelved()).toEqual([2, 0])

    // A question is answered by a finger.
    const { mvdh } = world.stockCounts.at(-1)!
    await open('/pageC/docList/docList?current=2')
    await top(page).locator('.document-card', { hasText: mvdh }).getByText('单据日期').click()
    for (const end of ['Enter', 'Tab']) {
      await button(page, '删除').click()
      await expect(page.getByRole('dialog')).toContainText('是否删除该单据？')
      // Enter could press a focused button and Tab could move the focus, so both are tried.
      // ways[0].late is undefined in the first run and 60 in the second.
      await press(page, [...next!.hptm, end], 20, { late: ways[0].late })
      await expect(refused(page)).toBeVisible()
      await answer(page, '是否删除该单据？', '取消')
    }
    expect(world.stockCounts.at(-1)!.mvdh).toBe(mvdh)

    await open('/pageB/addSerialNum/addSerialNum')
    const serialNos = Array.from({ length: 9 }, (_, place) => `SN-2024-${place}`)
    await top(page).getByPlaceholder('输入序列号').click()
    // Nine numbers, as many as promptly has ways, so that run covers each speed with each ending,
    // also with none. A row's text is its position and the code, as in 1SN-2024-0.
    for (const serialNo of serialNos) await scan(serialNo)
    await expect(top(page).locator('.list-row')).toHaveText(serialNos.map((serialNo, place) => `${place + 1}${serialNo}`))
  })
}

test('figures take what fingers enter, however fast, and are untouched by a scan', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 启用可用库存: '0', 是否启用序列号: '0', 税率: '0' })
  const [goods] = plainGoods(world).filter(({ hptm }) => hptm)
  const sheet = top(page).getByRole('dialog')
  const field = quantity(sheet)
  const [price, total] = ['单价', '总价'].map((name) => sheet.getByLabel(name, { exact: true })) as [Locator, Locator]
  await signIn()
  await open('/pageB/goods/SelectGoods/SelectGoods?pageType=rk&ckid=1')
  await expect(top(page).locator('.goods-card').first()).toBeVisible()
  await scannerOf(page)(goods!.hptm)
  await goodsCard(page, goods!.hpmc).click()
  await expect(total).toBeVisible()

  // Entries that must count as figures: typing, three quick keys, text inserted without key
  // events, and a held key that repeats. The 3 comes last because the total below rests on it:
  // price 3 times quantity 3 makes 9.
  const entries: [string, () => Promise<void>][] = [
    ['12345', () => type(page, '12345')],
    ['123', () => press(page, [...'123'], 10)],
    ['69012345', () => page.keyboard.insertText('69012345')],
    ['1111111111', async () => {
      for (let count = 0; count < 10; count += 1) await page.keyboard.down('1')
      await page.keyboard.up('1')
    }],
    ['3', () => type(page, '3')],
  ]
  for (const place of [price, field]) {
    for (const [expected, enter] of entries) {
      await place.fill('')
      await enter()
      await expect(place).toHaveValue(expected)
    }
  }

  // A total that was typed stays, and so does its price.
  await expect(total).toHaveValue('9')
  await total.fill('100')
  const figures = () => Promise.all([field, price, total].map((place) => place.inputValue()))
  const before = await figures()
  expect(before).toEqual(['3', expect.stringMatching(/^33\.33/), '100'])
  for (const [place, keys] of [
    [field, [...goods!.hptm, 'Enter']], [price, [...goods!.hptm, 'Tab']], [total, [...goods!.hptm]], [field, [...'1020', 'F8']],
  ] as const) {
    await place.click()
    await press(page, [...keys], 20)
    await expect(refused(page)).toBeVisible()
    // Waiting until the message is gone keeps the next round from passing on the old one.
    await expect(refused(page)).toBeHidden()
    await expect(place).toBeFocused()
    expect(await figures()).toEqual(before)
  }
  await price.fill('')
  // An unfinished number: put back as a number instead of text it would lose its point, and the 5
  // would make 15.
  await type(page, '1.')
  await press(page, [...goods!.hptm, 'Enter'], 5)
  await expect(refused(page)).toBeVisible()
  await expect(price).toHaveValue('1.')
  await type(page, '5')
  await expect(price).toHaveValue('1.5')

  await field.click()
  await type(page, '1234')
  await page.keyboard.press('Enter')
  await expect(sheet).toBeHidden()
  await expect(quantity(goodsCard(page, goods!.hpmc))).toHaveValue('1234')
})

test('a code is no quantity where it comes unevenly, nor where the last one is found meanwhile', async ({ page, service, signIn, open }) => {
  const { world } = service
  configure(world, { 批次: '0', 禁止明细货品重复: '0', 启用可用库存: '0', 是否启用序列号: '0' })
  const [first, second, third] = plainGoods(world).filter(({ hptm }) => hptm)
  const scan = async ({ hptm, hpmc }: { hptm: string, hpmc: string }, pause?: number) => {
    await press(page, [...hptm, 'Enter'], 15, { pause })
    await expect(quantity(goodsCard(page, hpmc))).toBeFocused()
  }
  await signIn()
  await open('/pageB/goods/SelectGoods/SelectGoods?pageType=rk&ckid=1')
  await expect(top(page).locator('.goods-card').first()).toBeVisible()
  await scan(first!)
  await scan(second!, 60)

  // Plays a late lookup: at the fifth key of the third code the focus jumps into the second item's
  // field, so the rest of the code arrives there. That field has to end up empty all the same, as
  // the scans afterwards check.
  await quantity(goodsCard(page, second!.hpmc)).evaluate((field: HTMLElement) => {
    field.blur()
    let count = 0
    window.addEventListener('keydown', () => { if ((count += 1) === 5) field.focus() })
  })
  await scan(third!)
  for (const goods of [first!, second!]) {
    await scan(goods)
    await expect(quantity(goodsCard(page, goods.hpmc))).toHaveValue('')
  }
  await expect(button(page, '添加完成')).toBeHidden()

  // What fills in a field tells no key.
  await page.evaluate(() => document.activeElement!.dispatchEvent(new Event('keydown', { bubbles: true })))
})

test('text fields keep a code, and nothing is saved by it; where codes are entered or searched there is one at a time', async ({ page, service, signIn, open }) => {
  const { world } = service
  const [first, second] = world.stockDocuments.filter(({ direction, status }) => direction === 1 && status === 4).map(({ mvdh }) => mvdh)
  await signIn()
  await open('/pageA/KWBrowse/KWBrowse')
  await top(page).getByRole('searchbox').fill('新-1')
  await button(page, '查询').click()
  await button(page, '新增库位').click()
  const name = top(page).getByLabel('库位名称')
  await name.fill('')
  // The space belongs to the code and has to stay in the field, while the final Enter must not
  // submit the form.
  await press(page, [...'新-1 B', 'Enter'], 5)
  await expect(name).toHaveValue('新-1 B')
  await button(page, '取消').click()
  expect(world.locations.some((location) => location.name === '新-1 B')).toBe(false)

  await open('/pageC/docList/docList')
  const box = top(page).getByRole('searchbox')
  await box.click()
  // The box is not cleared in between, so each number has to replace the one before. The third
  // comes without an ending and still has to be searched.
  for (const [number, end] of [[first!, 'Enter'], [second!, 'Tab'], [first!, '']] as const) {
    await press(page, [...number, ...end ? [end] : []], 20)
    await expect(box).toHaveValue(number)
    await expect(top(page).locator('.document-card')).toHaveText([new RegExp(number)])
  }

  for (const [route, isFilter] of [['/pages/goods/goods', true], ['/pageB/goods/add-goods/add-goods?type=add', false]] as const) {
    await open(route)
    if (isFilter) await button(page, '筛选').click()
    const barcode = top(page).getByRole('textbox', { name: '条形码' })
    for (const [code, end] of [['6900000000017', 'Enter'], ['新-1 B', 'Tab'], ['6900000000024', '']] as const) {
      await barcode.click()
      await press(page, [...code, ...end ? [end] : []], 20)
      await expect(barcode).toHaveValue(code)
    }
  }
})
