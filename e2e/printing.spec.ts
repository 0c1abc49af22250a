/*
 * Drives label printing through the browser against simulated printers. Previewed pages and
 * printed labels are both canvases, the latter in a dialog of the simulated printer, so a test can
 * compare them dot by dot. A test first shapes the data of the service (lines of a shipment,
 * templates, sessions, failing routes), then signs in, opens the page and works through the
 * dialogs. The order of steps matters, because the chosen printer, the chosen template and a job
 * that broke off are carried over into later steps.
 */
import type { Locator, Page } from '@playwright/test'
import { templates } from '@/service/operations/printing'
import { type Shipment, shipments } from '@/service/shipments'
import type { World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, dropPage, field, fillAccount, goBackLater, settled, top } from './steps'

/** A delivery note with so many lines; a page holds eight. */
function noteOf(world: World, lines: number): Shipment {
  // Changes the first shipment of the world in place, so call it before the page is opened. With
  // fewer goods than lines asked for, slice yields fewer lines and the page counts in the tests no
  // longer hold.
  const note = shipments(world)[0]!
  note.lines = world.goods.slice(0, lines).map(({ id }, place) => ({ hpid: id, msl: place + 1 }))
  return note
}

const pages = (page: Page) => top(page).locator('canvas')
/**
 * Only the start of the name is matched, so one locator serves the printers whose names go on with
 * a remark in brackets.
 */
const tray = (page: Page) => page.getByRole('dialog', { name: /^模拟打印机/ })

/**
 * The match must be exact: the names of other printers begin with 模拟打印机 too, and a loose match
 * would find several.
 */
async function choosePrinter(page: Page, name: string): Promise<void> {
  await field(page, '打印机型号').click()
  await top(page).getByText(name, { exact: true }).click()
}

/** The black dots of a label, each row as a text, moved down by so many. */
function dots(canvas: Locator, down = 0): Promise<string> {
  // The callback runs in the browser and can't see variables of the test, which is why down is
  // handed over as an argument.
  return canvas.evaluate((element: HTMLCanvasElement, down) => {
    const { width, height } = element
    // Viewing the RGBA bytes as 32-bit numbers gives one number per pixel. On a little-endian
    // machine opaque black is 0xff000000; grey or transparent pixels count as white.
    const pixels = new Uint32Array(element.getContext('2d')!.getImageData(0, 0, width, height).data.buffer)
    const rows = Array.from({ length: height }, (_, y) =>
      Array.from(pixels.subarray(y * width, (y + 1) * width), (pixel) => pixel === 0xff000000 ? '#' : '.').join(''))
    // Blank rows go on top and the same number is cut off at the bottom, so the size stays equal
    // and texts can be compared. With a height of 240 and 16 down, rows 0 to 15 are blank and the
    // last 16 rows of the page are lost.
    return [...Array.from({ length: down }, () => '.'.repeat(width)), ...rows].slice(0, height).join('\n')
  }, down)
}

test('a delivery note comes out page by page as the preview shows it, and the next one takes two taps', async ({
  page, service, signIn, open,
}) => {
  // Ten lines at eight a page make two pages, of eight and two lines.
  const note = noteOf(service.world, 10)
  await signIn()
  await open(`/pageD/sendGoodDetail/sendGoodDetail?shipmentId=${note.id}`)
  await button(page, '打印').click()
  // This waits until both pages are there; dots reads a canvas as it is at that moment and doesn't
  // try again.
  await expect(pages(page)).toHaveCount(2)
  // The expected labels are taken from the preview before printing. They are moved by 16 dots
  // because ↓ is tapped twice below, at 8 dots a tap.
  const [first, second] = [await dots(pages(page).first(), 16), await dots(pages(page).last(), 16)]
  // If both pages were alike, indexOf below would find 0 for each label and the order of the pages
  // would go untested.
  expect(first).not.toBe(second)

  await button(page, '打印').click()
  await button(page, '确认打印').click()
  await expect(page.getByText('请选择打印机')).toBeVisible()
  // Its template has a size of its own.
  await field(page, '标签尺寸').click()
  await choosePrinter(page, '模拟打印机')
  await expect(field(page, '打印机型号')).toContainText('模拟打印机')
  // A number of forty digits must leave the field at 1, while an empty field is accepted for now
  // and refused only on confirming.
  await top(page).getByRole('textbox', { name: '数量' }).fill('9'.repeat(40))
  await expect(top(page).getByRole('textbox', { name: '数量' })).toHaveValue('1')
  await top(page).getByRole('textbox', { name: '数量' }).fill('')
  await button(page, '确认打印').click()
  await expect(page.getByText('请输入打印份数')).toBeVisible()
  await top(page).getByRole('textbox', { name: '数量' }).fill('2')
  // One more than the 2 typed in makes 3 copies, and 2 pages times 3 copies make the 6 labels in
  // the tray.
  await button(page, '+').click()
  await button(page, '↓').click()
  await button(page, '↓').click()
  await button(page, '确认打印').click()
  await expect(page.getByText('已打印第3张成功')).toBeVisible()
  await expect(tray(page).locator('canvas')).toHaveCount(6)
  const printed = await Promise.all((await tray(page).locator('canvas').all()).map((label) => dots(label)))
  // Each label becomes the index of its page, or -1 if it matches neither. The copies of the first
  // page come before those of the second.
  expect(printed.map((label) => [first, second].indexOf(label))).toEqual([0, 0, 0, 1, 1, 1])

  await tray(page).getByRole('button', { name: '关闭' }).click()
  await button(page, '打印').click()
  await button(page, '确认打印').click()
  // No printer is chosen this time, so it was remembered. Two labels for two pages mean that the
  // number of copies is back at 1.
  await expect(tray(page).locator('canvas')).toHaveCount(2)
})

test('where a printer vanishes, the next one goes on with the label that is missing', async ({ page, service, signIn, open }) => {
  await signIn()
  await open(`/pageB/Bluetooth/Bluetooth?act=fh&mid=${noteOf(service.world, 3).id}`)
  await button(page, '打印').click()
  await choosePrinter(page, '模拟耳机（不能打印）')
  await answer(page, '这个设备不能打印')
  // The list of printers must still be open after a failure, as the next one is tapped without
  // opening the field again.
  await top(page).getByText('模拟打印机（已关机）').click()
  await answer(page, '连接失败')
  await top(page).getByText('模拟打印机（第2张中途断开）').click()
  // Two taps raise 1 to 3 copies. The printer breaks off at the second, so one label is out and 2
  // of 3 remain.
  await button(page, '+').click()
  await button(page, '+').click()
  await button(page, '确认打印').click()
  await answer(page, '打印第2张失败')
  await expect(tray(page).locator('canvas')).toHaveCount(1)
  await expect(page.getByText(/张成功/)).toHaveCount(0)
  await tray(page).getByRole('button', { name: '关闭' }).click()

  await dropPage(page)
  await button(page, '打印').click()
  await choosePrinter(page, '模拟打印机')
  await button(page, '确认打印').click()
  await expect(page.getByText('还剩 2 / 3')).toBeVisible()
  // Going back has to close the question without printing anything; the same question must come
  // again on the next try.
  await goBackLater(page)
  await expect(page.getByText('还剩 2 / 3')).toHaveCount(0)
  await expect(tray(page)).toHaveCount(0)
  await button(page, '打印').click()
  await button(page, '确认打印').click()
  await answer(page, '还剩 2 / 3', '接着打印')
  await expect(page.getByText('已打印第3张成功')).toBeVisible()
  // Only the two missing labels come out, yet the message counts on to the third.
  await expect(tray(page).locator('canvas')).toHaveCount(2)
  // Three lines fit on one page, so each label must equal this page from top to bottom, with no
  // shift.
  const whole = await dots(pages(page).first())
  for (const label of await tray(page).locator('canvas').all()) expect(await dots(label)).toBe(whole)
})

test('where pages, templates or a size are missing, there is a word and a way on', async ({ page, service, signIn, open }) => {
  const { world } = service
  const order = world.orders.find(({ dirc }) => dirc === 2)!
  await signIn()
  await open(`/pageB/Bluetooth/Bluetooth?act=order&type=ly&mid=${order.id}`)
  await expect(pages(page)).toHaveCount(1)
  await button(page, '返回').click()
  // Replaces the contents of the array itself, so that the world sees the change. Both templates
  // have type 14, which the item page offers but the requisition page doesn't, hence the message
  // there.
  templates(world).splice(0, Infinity, { type: 14, fileName: '大标签', width: '' }, { type: 14, fileName: '小标签', width: 50 })
  await open(`/pageB/Bluetooth/Bluetooth?act=order&type=ly&mid=${order.id}`)
  await expect(page.getByText('还没有打印模板')).toBeVisible()
  await answer(page, '请选择打印模板', '取消')
  await expect(page).toHaveURL(/pages\/index/)

  // Each failure happens once: first an answer that isn't the expected data, then, on the next
  // try, a picture that doesn't load. That is why 重试 is tapped twice below.
  await page.route('**/appprintdatatoimage*', (route) => route.fulfill({ body: '<html>' }), { times: 1 })
  await page.route('**/pictures/print/**', (route) => route.abort(), { times: 1 })
  await open(`/pageB/Bluetooth/Bluetooth?act=item&mid=${world.goods[0]!.id}`)
  // Confirming with nothing chosen must not get past the question; it is answered again after a
  // template is picked.
  await answer(page, '请选择打印模板')
  await page.getByText('大标签').click()
  await answer(page, '请选择打印模板')
  await top(page).getByText('重试').click()
  await top(page).getByText('重试').click()
  // A label has 8 dots per millimetre. The template without a width falls back to 77 mm, which is
  // 616 dots.
  await expect(pages(page)).toHaveAttribute('width', String(77 * 8))
  // The page is narrower: it begins at the corner of the label, with its own margin.
  expect(Math.min(...(await dots(pages(page))).split('\n').map((row) => row.indexOf('#')).filter((place) => place >= 0))).toBe(16)

  await button(page, '打印').click()
  await choosePrinter(page, '模拟打印机（第2张中途断开）')
  // Two copies on a printer that fails at the second leave one label to print later.
  await button(page, '+').click()
  await field(page, '标签尺寸').click()
  await button(page, '自定义').click()
  await page.getByRole('textbox', { name: '宽度' }).fill('60')
  await page.getByRole('textbox', { name: '高度' }).fill('40')
  await answer(page, '自定义')
  await expect(field(page, '标签尺寸')).toContainText('60*40mm')
  await button(page, '确认打印').click()
  await answer(page, '打印第2张失败')
  await expect(tray(page).locator('canvas')).toHaveAttribute('width', String(60 * 8))
  await tray(page).getByRole('button', { name: '关闭' }).click()
  // The second label is of the same size, whatever is set by now.
  await button(page, '打印').click()
  await choosePrinter(page, '模拟打印机')
  // The dialog starts again from 77*30, but the label left over keeps the 60 mm it was begun with,
  // which is 480 dots.
  await expect(field(page, '标签尺寸')).toContainText('77*30mm')
  await button(page, '确认打印').click()
  await answer(page, '还剩 1 / 2', '接着打印')
  await expect(tray(page).locator('canvas')).toHaveAttribute('width', String(60 * 8))
})

test('of many templates the chosen one is in sight, and so are the buttons', async ({ page, service, signIn, open }) => {
  const [goods, other] = service.world.goods
  // Thirty more templates make the list longer than the screen, and 标签28 stands near its end. It
  // is in view for the other item only if the choice was kept and the list scrolled to it.
  templates(service.world).push(...Array.from({ length: 30 }, (_, place) => ({ type: 14, fileName: `标签${place}`, width: 50 })))
  await signIn()
  await open(`/pageB/Bluetooth/Bluetooth?act=item&mid=${goods!.id}`)
  await expect(button(page, '取消')).toBeInViewport()
  await page.getByText('标签28').click()
  await answer(page, '请选择打印模板')
  await open(`/pageB/Bluetooth/Bluetooth?act=item&mid=${other!.id}`)
  await expect(button(page, '标签28')).toBeInViewport()
})

test('the pages of a session that has expired are there after the next sign-in', async ({ page, service, signIn, open }) => {
  await signIn()
  await open(`/pageB/Bluetooth/Bluetooth?act=rk&mid=${service.world.stockDocuments.find(({ direction }) => direction === 1)!.id}`)
  await page.getByText('入库单（窄）').click()
  await settled(page)
  // The sessions end after the template is picked and before it is confirmed, so the request for
  // the pages is the one that meets the expired session.
  service.cloud.endSessions()
  await answer(page, '请选择打印模板')
  await answer(page, '登录信息已失效')
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', 'admin')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  // The template isn't picked again after signing in: the interrupted request has to finish by
  // itself, at 50 mm or 400 dots.
  await expect(pages(page).first()).toHaveAttribute('width', String(50 * 8))
})

test('a page that never arrives is waited for in sight, and not for ever', async ({ page, service, signIn, open }) => {
  await signIn()
  // The clock is replaced before the page opens, so that its timers follow runFor and a minute
  // passes at once.
  await page.clock.install()
  // The handler neither answers nor aborts, so the request hangs. It applies once, which lets the
  // retry through.
  await page.route('**/pictures/print/**', () => undefined, { times: 1 })
  await open(`/pageB/Bluetooth/Bluetooth?act=item&mid=${service.world.goods[0]!.id}`)
  await page.waitForRequest('**/pictures/print/**')
  await page.clock.runFor(2000)
  await expect(page.locator('[aria-busy=true]')).toBeVisible()
  await page.clock.runFor(60_000)
  await top(page).getByText('重试').click()
  await expect(pages(page)).toHaveCount(1)
})

test('a company without templates prints by a service of its own', async ({ page, service, signIn, open }) => {
  const { goods } = service.cloud.world('审核仓储')!
  await signIn('admin', '审核仓储')
  await open('/pageB/Bluetooth/Bluetooth?act=item&mid=0')
  await answer(page, '货品不存在')
  await expect(page).toHaveURL(/pages\/index/)
  await open(`/pageB/Bluetooth/Bluetooth?act=item&mid=${goods[0]!.id}`)
  await expect(pages(page)).toHaveAttribute('width', String(60 * 8))
  await expect(pages(page)).toHaveAttribute('height', String(40 * 8))
  // The first request in the log stems from the attempt with mid=0 above, hence the '0' in the
  // query.
  const [asked] = service.log.filter(({ path }) => path === '/api/Print/service')
  expect(asked!.query).toEqual({ mid: '0', sob: '审核仓储', user: 'admin', act: 'item' })
})
