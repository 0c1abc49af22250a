/*
 * Checks how pictures get from the browser to the documents they belong to, and that none is lost
 * or stored twice when something goes wrong on the way. Tests put documents and pictures into the
 * service's world, open a screen, choose photos and save, while routes make chosen uploads fail,
 * hang or lose their answer. The outcome is then read on both sides: the tiles show what the user
 * still sees, storedNames what the service holds, and changeSets what the uploads said. Several
 * tests also replace the page or its storage halfway, to see what survives.
 */
import type { Page } from '@playwright/test'
import { api } from '@/kw/api/urls'
import type { Service } from '@/service/server'
import { sharedLink } from '@/service/sharedLink'
import type { Picture, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, dropPage, configure, fillAccount, PLACE, settled, slowDown, top } from './steps'

/**
 * Matches names such as 图片 1 from their beginning, which leaves out the buttons for adding and
 * deleting pictures.
 */
const tiles = (page: Page) => top(page).locator('.pictures').getByRole('button', { name: /^图片 \d/ })

/** Pictures that the document already has. */
function store(world: World, owner: Pick<Picture, 'type' | 'hpid'>, ...names: string[]): number[] {
  const data = Buffer.from('R0lGODlhAQABAIAAAP+YAP///yH5BAAAAAAALAAAAAABAAEAAAICRAEAOw==', 'base64')
  return names.map((fileName, place) => {
    const id = world.nextId()
    // Order numbers start at 1 and follow the names as given. The returned ids have the same
    // order, so callers can take them apart by position.
    world.pictures.push({ ...owner, id, fileName, path: `uploads/${id}`, mime: 'image/gif', data, ord: place + 1 })
    return id
  })
}

/**
 * Type and hpid together identify a document, so both are compared. Sorting works on the array
 * made by filter and leaves the world's own order alone.
 */
function storedNames(world: World, { type, hpid }: Pick<Picture, 'type' | 'hpid'>): string[] {
  return world.pictures
    .filter((picture) => picture.type === type && picture.hpid === hpid)
    .sort((a, b) => a.ord - b.ord)
    .map(({ fileName }) => fileName)
}

/** What each upload said about the pictures of its document. */
function changeSets({ log }: Service): Record<string, unknown>[] {
  // The log is in order of arrival, so the first entry belongs to the first upload. Uploads that a
  // route answers or aborts by itself do not reach the service and are missing here.
  return log
    .filter(({ operation }) => operation === 'edithpimg_2_0')
    .map(({ query }) => JSON.parse(query.jsondata as string) as Record<string, unknown>)
}

test.beforeEach(({ signIn }) => signIn())

test('of three uploads one fails and one loses its answer: only the first is sent again', async ({ page, service, open }) => {
  const document = service.world.stockDocuments.find(({ direction }) => direction === 2)!
  const owner = { type: 2, hpid: document.id } as const
  const [first, second] = store(service.world, owner, 'a.jpg', 'b.jpg', 'contract.pdf')
  await open(`/pageA/contactOrder/contactOrder?type=ck&mvdh=${document.mvdh}`)
  await button(page, '添加图片').click()
  await expect(page).toHaveURL(/uploadImage/)
  // Three files are stored but two tiles are shown: contract.pdf is not a picture. It has to
  // survive the save all the same.
  await expect(tiles(page)).toHaveCount(2)

  await button(page, '删除 2').click()
  await choosePhotos(page, [{ name: 'c.jpg' }, { name: 'd.jpg', width: 2000, height: 1500 }, { name: 'e.gif' }])
  await expect(tiles(page)).toHaveCount(4)
  let uploads = 0
  await page.route(`**${api.edithpimg_2_0}*`, (route) => {
    // The second upload is refused before it reaches the service. The third is stored, but its
    // answer is dropped, so to the page it looks like a broken connection. The others pass
    // normally.
    uploads += 1
    if (uploads === 2) return route.fulfill({ json: { status: 0, msg: '存储空间已满' } })
    if (uploads === 3) return route.fetch().then(() => route.abort())
    return route.continue()
  })
  await button(page, '保存').click()
  // One picture is reported although two uploads went wrong: the one whose answer was lost has to
  // be recognised as stored.
  await answer(page, '1张图片未能保存：存储空间已满', '重新上传')
  await answer(page, '上传图片成功')
  await expect(page).toHaveURL(/contactOrder/)
  await expect(tiles(page)).toHaveCount(4)

  // Three new pictures and one repetition. A fifth upload would mean that a picture already stored
  // had been sent again.
  expect(uploads).toBe(4)
  // Sorted by name, so this compares which files exist and not their order. e.gif is stored as
  // e.jpg.
  expect(storedNames(service.world, owner).toSorted()).toEqual(['a.jpg', 'c.jpg', 'contract.pdf', 'd.jpg', 'e.jpg'])
  expect(service.world.pictures.some(({ data }) => data.includes(PLACE))).toBe(false)
  // The first request already describes the final state: new pictures appear in ords by file name,
  // between the ids of old ones. The id of contract.pdf is in neither list, so it is not deleted.
  expect(changeSets(service)[0]).toEqual({
    hpid: document.id, type: 2, remianids: [first], ords: [first, 'c.jpg', 'd.jpg', 'e.jpg'], delids: [second],
  })
})

test('pictures go on to their server while a shared document lies on top, and ask for nothing in its name', async ({
  page, service, open, baseURL,
}) => {
  const { world } = service
  for (const goods of world.goods) Object.assign(goods, { hpsx: null, cklimitmsl: null })
  // Takes the latest document of each direction with status 4: the first serves as the source of
  // the new one, the second is shared.
  const [source, shared] = [1, 2].map((way) => world.stockDocuments.findLast(({ direction, status }) => direction === way && status === 4)!)
  await open(`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${source!.mvdh}`)
  await choosePhotos(page, [{ name: 'a.jpg' }])
  // The new page cuts the first one off.
  await page.route(`**${api.edithpimg_2_0}*`, () => undefined, { times: 1 })
  await button(page, '保存').click()
  await button(page, /查看单据详情/).click()
  await expect(top(page)).toContainText(world.stockDocuments.at(-1)!.mvdh)

  const count = service.log.length
  // The wait starts before the shared link is opened, since the upload may be answered while that
  // page is still loading. It is awaited further down.
  const stored = page.waitForResponse(`**${api.edithpimg_2_0}*`)
  await open(new URL(sharedLink(service, shared!, baseURL!)).hash)
  await expect(top(page)).toContainText(shared!.mvdh)
  await stored
  await settled(page)
  const asked = service.log.slice(count).filter(({ operation }) => operation === 'rkckmainquery')
  // Comparing sets ignores how often the document was asked for. What matters is that no request
  // concerned the document whose pictures were being sent in the background.
  expect(new Set(asked.map(({ body }) => (body as { mvdh: string }).mvdh))).toEqual(new Set([shared!.mvdh]))
  await page.goBack()
  await expect(tiles(page)).toHaveCount(1)
})

test('what was not stored stays on the screen', async ({ page, service, open }) => {
  const owner = { type: 3, hpid: service.world.transfers[0]!.id } as const
  const [, second] = store(service.world, owner, 'a.jpg', 'b.jpg')
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}`)
  await expect(tiles(page)).toHaveCount(2)
  await choosePhotos(page, [{ name: 'c.jpg' }, { name: 'd.jpg' }])
  await expect(tiles(page)).toHaveCount(4)

  // The body of an upload contains the file name, so exactly d.jpg fails, however often and in
  // whatever order it is sent.
  await page.route(`**${api.edithpimg_2_0}*`, (route) => (
    route.request().postDataBuffer()?.includes('d.jpg') ? route.abort() : route.continue()
  ))
  await button(page, '保存').click()
  await answer(page, '1张图片未能保存', '取消')
  // The picture that failed keeps its tile next to those already stored, so the user can save once
  // more.
  await expect(tiles(page)).toHaveCount(4)
  expect(storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg', 'c.jpg'])

  await page.unroute(`**${api.edithpimg_2_0}*`)
  await button(page, '保存').click()
  await answer(page, '上传图片成功')
  // c.jpg is listed once, so the second save sent just what was still missing.
  expect(storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg', 'c.jpg', 'd.jpg'])

  // The extra parameter makes the address differ from the one opened at the start of the test,
  // though it names the same document.
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}&again`)
  await button(page, '删除 2').click()
  await button(page, '保存').click()
  await answer(page, '上传图片成功')
  // When there is nothing to upload, the deletion goes through an operation of its own, with the
  // ids of the removed pictures.
  expect(service.log.filter(({ operation }) => operation === 'batchdelpic').map(({ body }) => body)).toEqual([{ picids: [second] }])
})

test('a document shows small pictures, and the whole one to whoever taps it', async ({ page, service, open }) => {
  const { id, lines } = service.world.transfers[0]!
  store(service.world, { type: 3, hpid: id }, 'a.jpg')
  await open(`/pageC/docList/DBDetail/DBDetail?id=${id}`)
  // Looks at images on the whole page and not just on the top screen, so a large one loaded behind
  // it would be noticed too.
  const addresses = () => page.locator('img').evaluateAll((images) => (images as HTMLImageElement[]).map(({ src }) => src))
  await expect(tiles(page)).toHaveCount(1)
  await top(page).getByRole('tab', { name: '货品明细' }).click()
  await expect(top(page).locator('.line-card img')).toHaveCount(lines.length)
  expect((await addresses()).filter((address) => !address.includes('/small/'))).toEqual([])
  await top(page).locator('.preview-picture').first().click()
  // Tapping may load exactly one address without /small/, the picture that was opened.
  await expect.poll(async () => (await addresses()).filter((address) => !address.includes('/small/'))).toHaveLength(1)
})

test('a save that is tapped while photos are still being made smaller takes them all along', async ({ page, service, open }) => {
  const owner = { type: 3, hpid: service.world.transfers[0]!.id } as const
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}`)
  await choosePhotos(page, ['a.jpg', 'b.jpg', 'c.jpg'].map((name) => ({ name, width: 4000, height: 3000 })))
  await slowDown(page)
  // There is deliberately no wait for the tiles: the save has to wait by itself until the large
  // photos have been reduced.
  await button(page, '保存').click()
  await answer(page, '上传图片成功')
  expect(storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg', 'c.jpg'])
})

test('ten pictures at most, each one once, large ones reduced', async ({ page, open }) => {
  await open('/pageB/uploadImage/uploadImage?type=db&mid=4002')
  const photos = Array.from({ length: 8 }, (_, place) => ({ name: `${place}.jpg` }))
  await choosePhotos(page, photos)
  await expect(tiles(page)).toHaveCount(8)
  await choosePhotos(page, [{ name: 'x.jpg' }, { name: 'y.jpg' }, { name: 'z.jpg' }])
  // 8 + 3 = 11 is over the limit. The whole choice is refused instead of being filled up to ten,
  // so eight tiles remain.
  await answer(page, '图片总数不能超过10张')
  await expect(tiles(page)).toHaveCount(8)

  await choosePhotos(page, [{ name: 'wide.jpg', width: 2000, height: 1500 }, { name: 'tall.jpg', width: 900, height: 1800 }])
  await expect(tiles(page)).toHaveCount(10)
  await expect(button(page, '添加图片')).toHaveCount(0)
  const sizes = await tiles(page).locator('img').evaluateAll((images) => (images as HTMLImageElement[])
    .slice(-2).map(({ naturalWidth, naturalHeight }) => [naturalWidth, naturalHeight]))
  // The longer side is reduced to 800 and the proportions stay: 2000 × 1500 becomes 800 × 600, and
  // 900 × 1800 becomes 400 × 800.
  expect(sizes).toEqual([[800, 600], [400, 800]])

  await tiles(page).first().click()
  await expect(page.getByRole('button', { name: '关闭' })).toBeVisible()
  // Going back closes the enlarged picture and not the screen, so the ten photos are still there.
  await page.goBack()
  await expect(page.getByRole('button', { name: '关闭' })).toHaveCount(0)
  await expect(tiles(page)).toHaveCount(10)
})

test('a company that asks for watermarks gets no new picture without one', async ({ page, service, open }) => {
  configure(service.world, { 出入库图片: '1', 单据审核: '1' })
  await page.reload()
  const document = service.world.stockDocuments.find(({ direction }) => direction === 1)!
  const owner = { type: 1, hpid: document.id } as const
  // The settings are read after the reload. Opening the screen before they are in localStorage
  // could show it without the watermark rule.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('queryglobal'))).toMatch(/出入库图片[^}]*1/)
  await open(`/pageB/uploadImage/uploadImage?type=rk&mid=${document.id}&mvdh=${document.mvdh}`)

  await button(page, '保存').click()
  await answer(page, '请添加图片')
  await choosePhotos(page, [{ name: 'a.jpg' }, { name: 'b.jpg' }])
  await expect(tiles(page)).toHaveCount(2)
  await button(page, '保存').click()
  await answer(page, '请添加水印')

  await button(page, '添加水印').click()
  await expect(top(page).getByRole('img', { name: 'b.jpg' })).toBeVisible()
  // Leaves the watermark screen without finishing. Having been there is not enough, so the next
  // save is refused again.
  await page.goBack()
  await button(page, '保存').click()
  await answer(page, '请添加水印')

  await button(page, '添加水印').click()
  await button(page, '完成').click()
  await expect(tiles(page)).toHaveCount(2)
  await button(page, '保存').click()
  await answer(page, '上传图片成功')
  expect(storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg'])
  // The request carries the document's id with a minus sign, while the pictures are found under
  // the positive id.
  expect(changeSets(service)[0]).toMatchObject({ hpid: -document.id, ords: ['a.jpg', 'b.jpg'] })
})

test('what the page had no time to store waits for its account, and comes once', async ({ page, service, signIn, open }) => {
  const owner = { type: 3, hpid: service.world.transfers[0]!.id } as const
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}`)
  await choosePhotos(page, [{ name: 'a.jpg' }, { name: 'b.jpg' }])
  await expect(tiles(page)).toHaveCount(2)
  // The chosen photos have to survive the loss of the page even before anything was saved.
  await dropPage(page)
  await expect(tiles(page)).toHaveCount(2)
  // One arrives, but no answer ever comes back.
  await page.route(`**${api.edithpimg_2_0}*`, async (route) => {
    // a.jpg reaches the service, but the page hears nothing back. b.jpg does not get that far,
    // because its request is left hanging.
    if (route.request().postDataBuffer()?.includes('a.jpg')) await route.fetch()
  })
  await button(page, '保存').click()
  await expect.poll(() => storedNames(service.world, owner)).toEqual(['a.jpg'])

  // Signs in afresh on a new page. Clearing localStorage ends the old login but leaves IndexedDB
  // alone. The routes are removed after the old page is gone, so it cannot use the open way, and
  // errors of handlers still running are ignored.
  const startAs = async (user: string) => {
    await page.evaluate(() => {
      localStorage.clear()
      // On its way out, the page could still send the next picture.
      window.fetch = () => new Promise(() => {})
    })
    await page.goto('about:blank')
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await signIn(user)
  }
  await startAs('keeper')
  // That nothing happens cannot be awaited, so a fixed time is allowed in which a wrong upload
  // would show.
  await page.waitForTimeout(500)
  expect(storedNames(service.world, owner)).toEqual(['a.jpg'])
  await startAs('admin')
  // Under the right account b.jpg follows, and a.jpg, which was stored without an answer, does not
  // appear twice.
  await expect.poll(() => storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg'])
  await page.reload()
  await expect(top(page)).toContainText('首页')
  await page.waitForTimeout(500)
  // After another start the list is unchanged, so finished work was removed from what is waiting.
  expect(storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg'])
})

test('a browser whose database never opens sends pictures, and starts again after a reload', async ({ page, service, open }) => {
  // Returns a request on which no event ever fires, neither success nor error. Code that waits for
  // the database without a limit would hang. The script takes effect with the reload on the next
  // line.
  await page.addInitScript(() => { indexedDB.open = () => ({}) as IDBOpenDBRequest })
  await page.reload()
  await expect(top(page)).toContainText('首页')
  const owner = { type: 3, hpid: service.world.transfers[0]!.id } as const
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}`)
  await choosePhotos(page, [{ name: 'a.jpg' }])
  await button(page, '保存').click()
  await answer(page, '上传图片成功')
  expect(storedNames(service.world, owner)).toEqual(['a.jpg'])
})

test('a photo survives the loss of the page, also in a private window of Safari, which stores no files', async ({ page, service, open }) => {
  await page.addInitScript(() => {
    const { put } = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = function (value: { files?: object }, ...key) {
      // Refuses records whose files contain a File, as the real browser does when it stores them.
      // A plain Blob is not an instance of File and passes, so photos can still be kept in that
      // form.
      if (Object.values(value.files ?? {}).some((file) => file instanceof File)) throw new DOMException('Error preparing Blob/File data')
      // Calls the original with the store as this, since native methods fail on any other
      // receiver.
      return put.call(this, value, ...key)
    }
  })
  await page.reload()
  const owner = { type: 3, hpid: service.world.transfers[0]!.id } as const
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}`)
  await choosePhotos(page, [{ name: 'a.jpg' }])
  await expect(tiles(page)).toHaveCount(1)
  await dropPage(page)
  await expect(tiles(page)).toHaveCount(1)
  await button(page, '保存').click()
  await answer(page, '上传图片成功')
  expect(storedNames(service.world, owner)).toEqual(['a.jpg'])
})

test('an expired session does not end a save of pictures', async ({ page, service, open }) => {
  const owner = { type: 3, hpid: service.world.transfers[0]!.id } as const
  await open(`/pageB/uploadImage/uploadImage?type=db&mid=${owner.hpid}`)
  await choosePhotos(page, [{ name: 'a.jpg' }, { name: 'b.jpg' }])
  await expect(tiles(page)).toHaveCount(2)
  // Lets requests under way finish first, so that the save is what meets the expired session.
  await settled(page)
  service.cloud.endSessions()
  await button(page, '保存').click()
  await answer(page, '登录信息已失效')
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', 'admin')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  // Save is not tapped again after signing in: the interrupted uploads have to continue by
  // themselves and in order.
  await expect.poll(() => storedNames(service.world, owner)).toEqual(['a.jpg', 'b.jpg'])
})
