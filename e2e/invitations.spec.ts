/*
 * Follows an invitation from the colleague who creates it to the phone that joins by it. The
 * inviting side works in the signed-in page; its link is obtained by decoding the QR code or by
 * catching what is shared, and is then opened in a separate browser page that confirms a number
 * and gives a name. The service's world shows what was really stored, which matters where an
 * answer is lost on purpose. Covered are accounts for colleagues, simple accounts with one code
 * per permission group, the list of records, and a join whose success was not reported.
 */
import type { Browser, Locator, Page } from '@playwright/test'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { invitations } from '@/service/invitations'
import { permissionGroups } from '@/service/userGroups'
import { expect, test } from './fixtures'
import { answer, loseAnswer, top } from './steps'

// Gives the reader its WebAssembly from the installed package, so that it need not be fetched. It
// has to run before the first code is read, hence at the top level.
prepareZXingModule({
  overrides: {
    wasmBinary: readFileSync(fileURLToPath(import.meta.resolve('zxing-wasm/reader/zxing_reader.wasm'))).buffer as ArrayBuffer,
  },
})

/** What a phone reads from the QR code on the screen. */
async function scan(page: Page): Promise<string> {
  const address = await codeOn(page).getAttribute('src')
  // The image is a data address, and what follows the comma is its content in base64. An address
  // of the form "data:image/png;base64,AAAA" would yield AAAA.
  const [code] = await readBarcodes(Buffer.from(address!.split(',')[1]!, 'base64'))
  return code!.text
}

/** The link that the phone's share list is handed. */
async function share(page: Page): Promise<string> {
  // Not awaited here, as it resolves only once the page shares something. The browser's share
  // function is replaced first and the button clicked afterwards, or the link would go to the real
  // one.
  const shared = page.evaluate(() => new Promise<string>((resolve) => {
    navigator.share = async ({ url } = {}) => resolve(url!)
  }))
  await top(page).getByRole('button', { name: '分享到微信' }).click()
  return shared
}

function codeOn(page: Page): Locator {
  return top(page).getByRole('img', { name: '邀请码' })
}

/** Somebody else's phone follows the link and confirms its number. */
async function follow(browser: Browser, link: string, phone: string): Promise<Page> {
  // A page opened straight from the browser has its own storage, so the session of the inviting
  // user is not present in it.
  const page = await browser.newPage()
  await page.goto(link)
  await confirmNumber(page, phone)
  return page
}

/**
 * Kept apart from following a link, because a phone may have to confirm its number a second time
 * on the same page.
 */
async function confirmNumber(page: Page, phone: string): Promise<void> {
  await page.getByRole('button', { name: '授权手机号加入' }).click()
  const dialog = page.getByRole('dialog', { name: '授权手机号' })
  await dialog.getByRole('textbox').fill(phone)
  await dialog.getByRole('button', { name: '允许' }).click()
}

async function join(page: Page, name: string): Promise<void> {
  await page.getByPlaceholder('请输入姓名').fill(name)
  await page.getByRole('button', { name: '确定' }).click()
}

test.describe('colleagues', () => {
  test.beforeEach(async ({ signIn, open }) => {
    await signIn()
    await open('/pageA/inviteNormal/inviteNormal')
  })

  test('join by the QR code, with what was chosen for them, until it is voided', async ({ page, browser, service }) => {
    const create = top(page).getByRole('button', { name: '生成邀请码' })
    // Tapped three times in this test: the first two name what is still missing, group before
    // validity, and the third creates the code.
    await create.click()
    await expect(page.getByText('请选择所属权限组', { exact: true })).toBeVisible()
    await top(page).getByRole('button', { name: '所属权限组' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '仓管员' }).click()
    await create.click()
    await expect(page.getByText('请选择邀请码有效期', { exact: true })).toBeVisible()
    await top(page).getByRole('button', { name: '邀请码有效期' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '2小时' }).click()

    const warehouses = top(page).getByRole('button', { name: '管辖仓库' })
    await warehouses.click()
    // Tapped in the opposite order to the one expected in the text below: the names follow the
    // list, not the taps.
    for (const name of ['A&B 仓#1', '深圳中心仓']) await page.getByRole('checkbox', { name }).click()
    await page.getByRole('dialog', { name: '请选择' }).getByRole('button', { name: '确定' }).click()
    await expect(warehouses).toContainText('深圳中心仓,A&B 仓#1')
    await warehouses.click()
    await page.getByRole('checkbox', { name: '广州分仓' }).click()
    // 广州分仓 is ticked and then cancelled, so it must be absent from the code's screen and from the
    // new user's warehouses.
    await page.getByRole('dialog', { name: '请选择' }).getByRole('button', { name: '取消' }).click()
    await top(page).getByRole('button', { name: '管辖货品类型' }).click()
    const type = service.world.trees.hplx[0]!
    await top(page).getByRole('button', { name: type.name }).click()
    await top(page).getByRole('button', { name: '确定' }).click()
    await create.click()

    await expect(codeOn(page)).toBeVisible()
    await expect(top(page).getByText('深圳中心仓,A&B 仓#1')).toBeVisible()
    // The validity travels as a code: the choice of 2小时 arrives as the text 3.
    expect(service.log.find(({ operation }) => operation === 'adduserqrcode')?.body).toMatchObject({
      hplxindex: type.index, expiredtimetype: '3',
    })
    const link = await scan(page)
    expect(link).toContain(invitations(service.world)[0]!.jsondata)

    const phone = await follow(browser, link, '13900000021')
    await join(phone, '新同事')
    await expect(phone.getByRole('heading', { name: '加入成功' })).toBeVisible()
    // The rights chosen for the invitation must have reached the user added last. The array has to
    // match in full, so the two warehouses may not be joined by a third.
    expect(service.world.users.at(-1)).toMatchObject({
      name: '新同事', ckids: [service.world.warehouses[0]!.id, service.world.warehouses[2]!.id], hplxindex: type.index,
    })

    await page.goBack()
    await top(page).getByRole('button', { name: '邀请记录' }).click()
    await top(page).getByText('已加入 1 人').click()
    await expect(top(page).getByText('13900000021')).toBeVisible()
    await page.goBack()
    await top(page).getByRole('button', { name: '更多', exact: true }).click()
    await page.getByText('作废', { exact: true }).click()
    await expect(top(page).getByText('已作废')).toBeVisible()
    // A voided invitation offers no further action, so it cannot be voided twice.
    await expect(top(page).getByRole('button', { name: '更多', exact: true })).toHaveCount(0)

    // The same link that worked above, opened with another number, now ends in a refusal.
    const late = await follow(browser, link, '13900000022')
    await expect(late.getByRole('dialog')).toContainText('邀请已失效')
  })

  test('are not invited twice by two taps, nor silently when the answer is lost', async ({ page, service }) => {
    await top(page).getByRole('button', { name: '所属权限组' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '仓管员' }).click()
    await top(page).getByRole('button', { name: '邀请码有效期' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '15分钟' }).click()
    const create = top(page).getByRole('button', { name: '生成邀请码' })
    // The service creates the invitation but the page does not learn of it, which the single
    // record found further down proves.
    await loseAnswer(page, 'adduserqrcode')
    await create.click()
    await answer(page, '请求失败')
    // After a lost answer a further tap must not simply create again. It warns first and offers to
    // look at the records.
    await create.click()
    await answer(page, '可能已经保存成功', '查看')
    await expect(top(page).locator('.invitation')).toHaveCount(1)
    await page.goBack()
    await create.click()
    // Having looked does not settle the doubt, so the warning returns. Going on regardless creates
    // the second invitation.
    await answer(page, '可能已经保存成功', '继续提交')
    await expect(codeOn(page)).toBeVisible()
    expect(invitations(service.world)).toHaveLength(2)
    await page.goBack()
    // Both taps of the double click together may add one invitation, which raises the count from 2
    // to 3.
    await create.dblclick()
    await expect(codeOn(page)).toBeVisible()
    expect(invitations(service.world)).toHaveLength(3)
  })
})

test('the records load page by page', async ({ page, service, signIn, open }) => {
  const { world } = service
  // Twenty-five invitations on consecutive days: place 0 gets day 01 and place 24 gets day 25. The
  // list shows the latest first, so day 01 appears only after the rest has been loaded.
  invitations(world).push(...Array.from({ length: 25 }, (_, place) => ({
    id: place + 1, jsondata: `code${place}`, created: `2024-03-${String(place + 1).padStart(2, '0')} 08:00:00`,
    expires: '2024-04-01 10:00:00',
    isCancelled: false, joined: [],
    member: { groupId: 0, rights: '', ckids: 'all' as const, isPublic: false, isLy: false },
  })))
  await signIn()
  await open('/pageA/inviteRecord/inviteRecord')
  // Puts the pointer over the list, because the wheel scrolls what lies beneath it.
  await top(page).getByText('03-25 08:00 创建').hover()
  // Turning the wheel is repeated, since the list grows when more records arrive and its end moves
  // away.
  await expect(async () => {
    await page.mouse.wheel(0, 5000)
    await expect(top(page).getByText('03-01 08:00 创建')).toBeVisible({ timeout: 500 })
  }).toPass()
  // Exactly two requests for 25 records: scrolling again and again must not ask for the same page
  // twice.
  expect(service.log.filter(({ operation }) => operation === 'queryuserinvitation')).toHaveLength(2)
})

test('each permission group of simple accounts has a code of its own', async ({ page, browser, service, signIn, open }) => {
  // The first group is skipped; the other two are needed to switch between codes.
  const [, workshop, shop] = permissionGroups(service.world)
  await signIn()
  await open(`/pageA/inviteSimple/inviteSimple?id=${workshop!.id}`)
  await top(page).getByRole('button', { name: '生成邀请码' }).click()
  const link = await scan(page)
  // The wait starts before the click, as a download that begins at once would otherwise be missed.
  const download = page.waitForEvent('download')
  await top(page).getByRole('button', { name: '保存到手机' }).click()
  expect((await download).suggestedFilename()).toMatch(/\.png$/)
  await expect(page.getByText('保存成功')).toBeVisible()

  // The answer for the other group is lost: the code of the first must be gone all the same.
  const group = top(page).getByRole('button', { name: '所属权限组' })
  // Cuts off one request, so that choosing the first group again later gets its answer.
  await page.route('**/querypublicuserqrcode**', (route) => route.abort(), { times: 1 })
  await group.click()
  await page.getByRole('dialog').getByRole('button', { name: shop!.groupName }).click()
  await expect(group).toContainText(shop!.groupName)
  await expect(codeOn(page)).toHaveCount(0)
  // Nor may a new one end the code that this group perhaps has.
  await expect(top(page).getByText('重试')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '生成邀请码' })).toHaveCount(0)

  await group.click()
  await page.getByRole('dialog').getByRole('button', { name: workshop!.groupName }).click()
  await expect(codeOn(page)).toBeVisible()
  // Coming back shows the code that already existed. A different link would mean that merely
  // looking at a group replaces its code.
  expect(await scan(page)).toBe(link)

  await top(page).getByRole('button', { name: '邀请码有效期' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '自定义有效期' }).click()
  await top(page).getByRole('button', { name: '确定' }).click()
  // The old code has ended, also where nobody hears of it.
  await loseAnswer(page, 'createpublicuserqrcode')
  await top(page).getByRole('button', { name: '点击刷新二维码' }).click()
  await page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '确定' }).click()
  // The confirmation and the error are both titled 提示. The text filter keeps this click from
  // landing on the confirmation before it has closed.
  await page.getByRole('dialog', { name: '提示' }).filter({ hasText: '请求失败' }).getByRole('button', { name: '确定' }).click()
  // Polled until the picture changes: although the answer was lost, the page must find out the new
  // code by itself.
  await expect.poll(() => scan(page)).not.toBe(link)
  // The last such request is meant, because the first code was created by the same operation. A
  // custom validity is sent as a day without a time.
  expect(service.log.findLast(({ operation }) => operation === 'createpublicuserqrcode')?.body).toMatchObject({
    isPermanent: false, expiredTime: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  })

  const late = await follow(browser, link, '13900000023')
  await expect(late.getByRole('dialog')).toContainText('邀请已失效')
  // The number just refused with the old link is accepted with the new one, so the refusal
  // concerned the code and not the phone.
  const phone = await follow(browser, await share(page), '13900000023')
  await join(phone, '领料员')
  await expect(phone).toHaveURL(/#\/pageA\/public\/public/)
})

test('who has joined without hearing of it comes in by confirming his number again', async ({ browser, service, baseURL }) => {
  const { world } = service
  // Placed directly in the world, so no inviting user has to sign in. The link below refers to it
  // by its jsondata.
  invitations(world).push({
    id: 1, jsondata: 'code', created: '2024-03-01 08:00:00', expires: '2099-01-01 00:00:00', isCancelled: false, joined: [],
    member: { groupId: 0, rights: '', ckids: 'all', isPublic: false, isLy: false },
  })
  const phone = await follow(browser, `${baseURL}/kw/?jsondata=code`, '13900000024')
  // Joining is stored by the service while the phone sees a failure.
  await loseAnswer(phone, 'bindpublicuser')
  await join(phone, '新同事')
  await answer(phone, '请求失败')
  await phone.getByRole('button', { name: '确定' }).click()
  await answer(phone, '请重新授权手机号')
  // The number alone must now lead to success, with no name asked again, since the service already
  // knows who has joined.
  await confirmNumber(phone, '13900000024')
  await expect(phone.getByRole('heading', { name: '加入成功' })).toBeVisible()
  // One entry shows that the repeated confirmation did not add the same person a second time.
  expect(invitations(world)[0]!.joined).toHaveLength(1)
})
