/*
 * Drives the screens for users and user groups in a browser and compares what they show with
 * `service.world`, the data behind the server, which the tests also change directly. Most tests
 * sign in, open a screen, then cut, hold or lose the answer of a single operation and look at what
 * the screen makes of it. Routes and waits have to be set up before the tap that sends the
 * request, and held answers are let go by calling the function that `holdAnswers` resolves to. The
 * first test is one long story in which later steps need the group and the user made earlier.
 */
import type { Page } from '@playwright/test'
import { userGroups } from '@/service/userGroups'
import { expect, test } from './fixtures'
import { answer, button, choosePhotos, dropPage, field, fillAccount, holdAnswers, loseAnswer, settled, signInElsewhere, top } from './steps'

const PASSWORD = 'Abc-4711'

/** All that lies on the device, screens that wait for their owner included. */
function readDevice(page: Page): Promise<string> {
  // Runs inside the page, so it sees the storage of that page's origin. Both web storages, the
  // address and the rows of each IndexedDB store are joined into one text to search in. Only what
  // JSON can write is found: the content of a Blob, for instance, comes out as `{}`.
  return page.evaluate(async () => {
    const stored: unknown[] = [JSON.stringify(localStorage), JSON.stringify(sessionStorage), window.location.href]
    for (const { name } of await indexedDB.databases()) {
      // Without a version the database opens as it is, and no upgrade is started.
      const opened = indexedDB.open(name!)
      // The handler is set before control returns to the event loop, so the event cannot be
      // missed. A failed opening never resolves and ends in the test's timeout.
      await new Promise((resolve) => { opened.onsuccess = resolve })
      for (const store of opened.result.objectStoreNames) {
        const rows = opened.result.transaction(store).objectStore(store).getAll()
        await new Promise((resolve) => { rows.onsuccess = resolve })
        stored.push(JSON.stringify(rows.result))
      }
      // A connection left open could hold up a later upgrade or deletion of the database by the
      // page.
      opened.result.close()
    }
    return stored.join()
  })
}

test('a new group, a user in it, and what he sees on his own phone', async ({ page, browser, baseURL, service, signIn, open }) => {
  const { world } = service
  // Functions, because the world changes during the test. They filter instead of find, so that a
  // group or user stored twice shows in the length. The name holds a space, `&`, `#` and `%`,
  // which would break an address that carries it unescaped.
  const group = () => userGroups(world).filter(({ gname }) => gname === 'A&B #1 50%')
  const user = () => world.users.filter(({ name }) => name === '小李')
  await signIn()
  await open('/pageA/userManage/userManage')
  await button(page, '用户组/角色').click()
  await top(page).getByRole('textbox', { name: '用户组名称' }).fill('A&B #1 50%')
  await top(page).getByRole('checkbox', { name: '入库', exact: true }).check()
  await button(page, /^入库/).click()
  await top(page).getByRole('checkbox', { name: '审核入库单' }).uncheck()
  // Ticking 入库 took all six rights below it, and one was unticked again.
  await expect(button(page, /^入库/)).toContainText('5/6')
  // It is stored, but nobody hears of it.
  await page.route('**/addappusergroup', async (route) => {
    // `fetch` lets the server carry the request out, `abort` then shows the page a failed network.
    // Aborting alone would store nothing. With `times: 1` the next attempt gets through.
    await route.fetch()
    await route.abort()
  }, { times: 1 })
  // A double tap must not send two groups; the length of `group()` below proves it together with
  // the repeated save.
  await button(page, '保存').dblclick()
  await answer(page, '确定新增吗?')
  await answer(page, '请求失败')
  await button(page, '保存').click()
  // The second attempt meets the group that the first one stored, and the page offers to look at
  // it instead of making another.
  await answer(page, '可能已经保存成功', '查看')
  await button(page, /个用户组还没有用户/).click()
  await page.getByRole('button', { name: 'A&B #1 50%' }).click()
  await expect(top(page).getByText('审核入库单')).toHaveCount(0)
  await expect(top(page).getByText('添加入库单')).toBeVisible()
  expect(group()).toHaveLength(1)
  await page.goBack()

  // A group without users is missing from the list itself and is reached only through the button
  // that counts such groups.
  await expect(top(page).getByText('A&B #1 50%')).toHaveCount(0)
  await button(page, '添加账号').click()
  await field(page, '用户名').getByRole('textbox').fill('小李')
  await button(page, '是').click()
  const [password, repeated] = ['用户密码', '确认密码'].map((name) => field(page, name).getByRole('textbox'))
  await repeated!.fill(PASSWORD)
  // Digits alone are one kind of character, and the rule asks for two or more. `PASSWORD` has
  // letters, digits and a hyphen. The message comes when the focus leaves the field, hence the
  // click into the other one.
  await password!.fill('123456')
  await repeated!.click()
  await answer(page, '两种及以上')
  await password!.fill(PASSWORD)
  // "Abc-4711!" against "Abc-4711": the difference is told as soon as the field is left for the
  // choice of a group.
  await repeated!.fill(`${PASSWORD}!`)
  await button(page, /所属用户组/).click()
  await answer(page, '输入密码不一致')
  await repeated!.fill(PASSWORD)
  await button(page, /所属用户组/).click()
  await page.getByRole('button', { name: 'A&B #1 50%' }).click()
  await button(page, /管辖货品类型/).click()
  await top(page).getByText('五金工具').click()
  await button(page, '确定').click()
  await button(page, '指定仓库').click()
  await button(page, '保存').click()
  await expect(page.getByText('请勾选仓库')).toBeVisible()
  await button(page, '广州分仓').click()
  // Waits until the draft with the name has been stored. Without this the next check would also
  // pass on a device where nothing has been written yet.
  await expect.poll(() => readDevice(page)).toContain('小李')
  expect(await readDevice(page)).not.toContain(PASSWORD)
  await button(page, '保存').dblclick()
  await answer(page, '添加成功')
  await expect(button(page, 'A&B #1 50% 1人')).toBeVisible()
  expect(user()).toHaveLength(1)
  expect(JSON.stringify(service.log)).not.toContain(PASSWORD)

  // A second sign-in with the new account shows what its rights, goods type and warehouse let
  // through. The numbers expected below are worked out from the world, not written down.
  const phone = await signInElsewhere(browser, baseURL!, '示例仓储', '小李', PASSWORD)
  await expect(button(phone, '入库')).toBeVisible()
  for (const name of ['出库', '盘点', '调拨', '采购', '用户管理']) await expect(button(phone, name)).toHaveCount(0)
  await phone.goto('/kw/#/pageC/docList/docList')
  await settled(phone)
  const type = world.trees.hplx.find(({ name }) => name === '五金工具')!
  const warehouse = world.warehouses.find(({ ckName }) => ckName === '广州分仓')!
  // Goods are his when the index of their type begins with that of 五金工具, so types further down
  // that branch count as well.
  const isHis = (hpid: number) => {
    const { lbid } = world.goods.find(({ id }) => id === hpid)!
    return world.trees.hplx.find(({ id }) => id === lbid)!.index.startsWith(type.index)
  }
  // A document counts only if all its lines are his; a single line with other goods takes it out
  // of the number on the tab.
  const documents = world.stockDocuments.filter(({ direction, status, ckid, lines }) =>
    direction === 1 && status === 4 && ckid === warehouse.id && lines.every(({ hpid }) => isHis(hpid)))
  // With no such document the count on the tab would prove nothing.
  expect(documents.length).toBeGreaterThan(0)
  await expect(button(phone, `已完成(${documents.length})`)).toBeVisible()
  await phone.goto('/kw/#/pageB/componentPage/queryCK/queryCK')
  // Given an array, `toHaveText` wants exactly these rows, so any second warehouse fails the test.
  await expect(top(phone).locator('.list-row')).toHaveText(['广州分仓'])
  await phone.goto('/kw/#/pages/goods/goods')
  await expect(top(phone).getByText(`共 ${world.goods.filter(({ id, stopped }) => !stopped && isHis(id)).length} 种`)).toBeVisible()
  await phone.goto('/kw/#/pages/Statistics/Statistics')
  // Adds up the balances of his warehouse, where goods of other types count as 0. A screen that
  // forgets the goods type would show a larger sum.
  const stock = world.ledger.balances({ ckid: warehouse.id }).reduce((sum, { hpid, msl }) => sum + (isHis(hpid) ? msl : 0), 0)
  await expect(button(phone, /^广州分仓/)).toContainText(String(stock))
  await expect(top(phone).getByText('深圳中心仓')).toHaveCount(0)

  await button(page, 'A&B #1 50%').click()
  await button(page, '编辑').click()
  await settled(page)
  await button(page, /^入库/).click()
  await top(page).getByRole('checkbox', { name: '添加入库单' }).uncheck()
  await loseAnswer(page, 'editappusergroup')
  // Reads of the group are held only from the moment the change is sent, so the form itself could
  // still load. The wait starts before the tap, as `waitForRequest` does not see earlier requests.
  // `held` resolves to the function that releases the answers.
  const held = page.waitForRequest(/editappusergroup/).then(() => holdAnswers(page, /appusergroupdeatil/))
  await button(page, '确定').click()
  await answer(page, '确定修改吗?')
  await answer(page, '请求失败')
  await button(page, '取消').click()
  await answer(page, '当前内容尚未保存，确定要取消修改吗?')
  await expect(button(page, '编辑')).toBeVisible()
  // The change has been stored, but its answer was lost and the fresh read is held, so the old
  // right still shows. After the release the right disappears without another tap.
  await expect(top(page).getByText('添加入库单')).toBeVisible()
  const release = await held
  release()
  await expect(top(page).getByText('添加入库单')).toHaveCount(0)
  await page.goBack()
  // A new sign-in reads the changed rights: 入库 is gone from the menu, while 单据列表 remains.
  const next = await signInElsewhere(browser, baseURL!, '示例仓储', '小李', PASSWORD)
  await expect(button(next, '单据列表')).toBeVisible()
  await expect(button(next, '入库')).toHaveCount(0)

  await top(page).getByRole('switch', { name: '启用 小李' }).click()
  await expect.poll(() => user()[0]!.stopped).toBe(true)
  // Stopping the user ends the session he has, and the sign-in after it is refused with another
  // text.
  await next.reload()
  await expect(next.getByText('登录信息已失效')).toBeVisible()
  const last = await signInElsewhere(browser, baseURL!, '示例仓储', '小李', PASSWORD)
  await expect(last.getByText('该用户已停用')).toBeVisible()

  await button(page, '小李').click()
  await loseAnswer(page, 'deleteUser')
  await page.getByRole('button', { name: '删除' }).click()
  await answer(page, '是否删除该用户？')
  await answer(page, '请求失败')
  // Although the answer was lost, the list is read again. The group has lost its only user and
  // moves back among those without any.
  await expect(button(page, 'A&B #1 50%')).toHaveCount(0)
  expect(user()).toHaveLength(0)
  await button(page, /个用户组还没有用户/).click()
  await page.getByRole('button', { name: 'A&B #1 50%' }).click()
  await button(page, '编辑').click()
  await loseAnswer(page, 'delusergroup')
  await button(page, '删除').click()
  await answer(page, '确定删除吗?')
  await answer(page, '请求失败')
  // The deletion went through unheard. The page learns from the server that the group no longer
  // exists and returns to the list.
  await answer(page, '用户组不存在')
  await expect(button(page, '添加账号')).toBeVisible()
  expect(group()).toHaveLength(0)
})

test('what the server refuses or never answers stands as it is there, or as it was typed', async ({ page, service, signIn, open }) => {
  const { world } = service
  // The server's own object, not a copy: the test changes it further down and reads the saved name
  // from it at the end.
  const admins = userGroups(world)[0]!
  const keeper = world.users.find(({ userid }) => userid === 'keeper')!
  await signIn()
  await open('/pageA/userManage/userManage')
  const toggle = top(page).getByRole('switch', { name: `启用 ${keeper.name}` })
  // Nothing is fetched here, so the server never hears of the tap and the switch has to go back to
  // on.
  await page.route('**/startOrStopUsers', (route) => route.abort(), { times: 1 })
  await toggle.click()
  await answer(page, '请求失败')
  await expect(toggle).toBeChecked()

  // The list that was asked for after the first tap comes while the second one is on its way.
  await settled(page)
  let turned = 0
  // The second change is kept on its way for 800 ms, so that the late list arrives in between.
  await page.route('**/startOrStopUsers', async (route) => {
    turned += 1
    if (turned === 2) await page.waitForTimeout(800)
    await route.continue()
  })
  await page.route('**/getallappUser', async (route) => {
    // Fetched at once, so the list still says that the second user is active. It is handed over
    // only when the second change has been sent, checked every 20 ms to stay well within the 800.
    const response = await route.fetch()
    await expect.poll(() => turned, { intervals: [20] }).toBe(2)
    await route.fulfill({ response })
  })
  const [first, second] = await top(page).getByRole('switch').all()
  // Waiting starts before the tap, otherwise a quick answer would be over before anybody listens.
  const isTurned = page.waitForResponse('**/startOrStopUsers')
  await first!.click()
  await isTurned
  const isListed = page.waitForResponse('**/getallappUser')
  await second!.click()
  await isListed
  await page.waitForTimeout(100)
  // Read once on purpose: `expect(...).toBeChecked()` would retry until the second change is
  // through and so miss a switch that jumps back for a moment. The 100 ms before it let the page
  // draw the list.
  expect(await second!.isChecked()).toBe(false)
  await settled(page)

  await button(page, /^王仓管/).click()
  await page.getByRole('button', { name: '修改' }).click()
  // No `times` here, so saving fails until `unroute` lifts it.
  await page.route('**/edituser_1_2', (route) => route.abort())
  await field(page, '手机号').getByRole('textbox').fill('13912345678')
  const enterPassword = async (text: string) => {
    for (const name of ['用户密码', '确认密码']) await field(page, name).getByRole('textbox').fill(text)
  }
  await enterPassword(PASSWORD)
  await button(page, '保存').click()
  await answer(page, '请求失败')
  await expect(field(page, '手机号').getByRole('textbox')).toHaveValue('13912345678')
  await expect.poll(() => readDevice(page)).toContain('13912345678')
  expect(await readDevice(page)).not.toContain(PASSWORD)
  // Empty password fields leave the password alone, which the unchanged digest shows. The number
  // typed before the failure is still in the form and gets saved.
  await enterPassword('')
  await page.unroute('**/edituser_1_2')
  const digest = keeper.passwordDigest
  await button(page, '保存').click()
  await answer(page, '修改成功')
  expect(keeper).toMatchObject({ phoneNo: '13912345678', passwordDigest: digest, ckids: [world.warehouses[0]!.id] })

  await button(page, admins.gname).first().click()
  await button(page, '编辑').click()
  const name = top(page).getByRole('textbox', { name: '用户组名称' })
  await name.fill('仓管员')
  await top(page).getByRole('checkbox', { name: '用户管理' }).uncheck()
  await button(page, '确定').click()
  await answer(page, '保存后您将无法再管理用户，此操作需要重新登录，确定修改吗?')
  // The name belongs to another group. The refusal keeps both the typed name and the unticked
  // right, and only 取消 brings back what the server has.
  await answer(page, '用户组名称已存在')
  await expect(name).toHaveValue('仓管员')
  await expect(top(page).getByRole('checkbox', { name: '用户管理' })).not.toBeChecked()
  await button(page, '取消').click()
  await answer(page, '当前内容尚未保存，确定要取消修改吗?')
  await expect(name).toHaveValue(admins.gname)
  await expect(top(page).getByText('用户管理')).toBeVisible()

  await button(page, '编辑').click()
  await name.fill('系统管理员')
  // Changed at the server while the form is open. Saving a new name must not write the older
  // description over it.
  admins.describle = '由同事修改'
  await button(page, '确定').click()
  await answer(page, /^提示此操作需要重新登录，确定修改吗\?/)
  await answer(page, '修改成功')
  await expect(page.getByText('账号登录')).toBeVisible()
  expect(admins).toMatchObject({ gname: '系统管理员', describle: '由同事修改' })
})

test('each switch counts, however slow the server is, and stands so for who has left the list and comes back', async ({
  page, service: { world, log }, signIn, open,
}) => {
  await signIn()
  await open('/pageA/userManage/userManage')
  const switches = top(page).getByRole('switch')
  const release = await holdAnswers(page, /startOrStopUsers/)
  // The first switch is tapped twice and ends on, the second once and ends off. That makes three
  // requests and one stopped user.
  for (const place of [0, 1, 0]) await switches.nth(place).click()
  await button(page, '返回').click()
  await open('/pageA/userManage/userManage?again=1')
  // Released only when the list is open anew, so the screen that was tapped no longer receives the
  // answers.
  release()
  await expect.poll(() => log.filter(({ operation }) => operation === 'startOrStopUsers')).toHaveLength(3)
  await settled(page)
  await expect(switches.first()).toBeChecked()
  await expect(switches.nth(1)).not.toBeChecked()
  expect(world.users.filter(({ stopped }) => stopped)).toHaveLength(1)
})

test('a user whose form the phone has dropped while he was on his way is there when it is back', async ({ page, service, signIn, open }) => {
  const keeper = service.world.users.find(({ userid }) => userid === 'keeper')!
  await signIn()
  // A handler that does nothing leaves the request hanging. Only the first is caught, so the one
  // sent after the return is answered.
  await page.route('**/edituserinit*', () => undefined, { times: 1 })
  const underWay = [page.waitForRequest('**/edituserinit*'), page.waitForResponse('**/norightckquesy*')]
  await open(`/pageA/userManage/addUser/addUser?userid=${keeper.id}`)
  await Promise.all(underWay)
  await dropPage(page)
  await expect(field(page, '手机号').getByRole('textbox')).toHaveValue(keeper.phoneNo)
  await expect(button(page, '指定仓库')).toHaveAttribute('aria-pressed', 'true')
})

test('whoever renames himself is still the one who cannot lock himself out', async ({ page, signIn, open }) => {
  await signIn()
  await open('/pageA/userManage/userManage')
  const rename = async (name: string) => {
    await button(page, /本账号/).click()
    await page.getByRole('button', { name: '修改' }).click()
    await field(page, '用户名').getByRole('textbox').fill(name)
    await button(page, '保存').click()
  }
  await rename('老张')
  await answer(page, '修改成功')
  await expect(button(page, /^老张 本账号/)).toBeVisible()
  // The second renaming is stored, but the page hears of a failure. The list must still recognise
  // the own account, which has no switch.
  await loseAnswer(page, 'edituser_1_2')
  await rename('张三')
  await answer(page, '请求失败')
  await settled(page)
  await page.goBack()
  await expect(button(page, /^张三 本账号/)).toBeVisible()
  await expect(top(page).getByRole('switch', { name: '启用 张三' })).toHaveCount(0)
})

test('the picture of somebody who changes his name with it waits for him, not for his former name', async ({ page, service, signIn, open }) => {
  const { world, cloud } = service
  const user = world.users.find(({ userid }) => userid === 'admin')!
  // Account and name are made equal, and at the end he signs in with the new name.
  user.userid = user.name
  const pictures = () => world.pictures.filter(({ type, hpid }) => type === 10 && hpid === user.id).map(({ fileName }) => fileName)
  await signIn(user.name)
  await open(`/pageA/userManage/addUser/addUser?userid=${user.id}`)
  await field(page, '用户名').getByRole('textbox').fill('老张')
  await choosePhotos(page, [{ name: 'me.jpg' }], field(page, '头像'))
  await settled(page)
  // The session ends just as the picture is sent, after the user himself has been saved. The
  // picture has to wait on the device.
  await page.route('**/edithpimg*', (route) => {
    cloud.endSessions()
    return route.continue()
  }, { times: 1 })
  await button(page, '保存').click()
  await answer(page, '修改成功')
  await answer(page, '登录信息已失效')
  expect(pictures()).not.toContain('me.jpg')
  await page.getByText('账号登录').click()
  await fillAccount(page, '示例仓储', '老张')
  await button(page, '登录').click()
  // Signing in under the new name is enough to send the waiting picture.
  await expect.poll(pictures).toContain('me.jpg')
})

test('the account that somebody looks at follows the list', async ({ page, service, signIn, open }) => {
  const keeper = service.world.users.find(({ userid }) => userid === 'keeper')!
  await signIn()
  await open('/pageA/userManage/userManage')
  await button(page, '王仓管 keeper').click()
  await page.getByRole('button', { name: '修改' }).click()
  await expect(button(page, '保存')).toBeEnabled()
  const release = await holdAnswers(page, /getallappUser/)
  await page.goBack()
  // Opened from the list already there, since the new one is held. The open dialog has to take
  // over the name that arrives with it.
  await button(page, '王仓管 keeper').click()
  keeper.name = '王主管'
  release()
  await expect(page.getByRole('dialog', { name: '账号信息' })).toContainText('王主管')
})

test('of thousands of users those in sight are drawn, and groups fold up', async ({ page, service, signIn, open }) => {
  const { users } = service.world
  const keeper = users.find(({ userid }) => userid === 'keeper')!
  // With the keeper himself the group has 3001 users. Ids from 90000 and new account names keep
  // the copies apart.
  users.push(...Array.from({ length: 3000 }, (_, place) => ({ ...keeper, id: 90_000 + place, userid: `u${place}`, name: `工人${place}` })))
  await signIn()
  await open('/pageA/userManage/userManage')
  await expect(top(page).getByText('工人0', { exact: true })).toBeVisible()
  expect(await top(page).getByRole('switch').count()).toBeLessThan(100)
  await button(page, '仓管员 3001人').click()
  // Folding takes the 3001 rows away, so the next group moves into view.
  await expect(button(page, '访客 viewer')).toBeInViewport()
  await button(page, '仓管员 3001人').click()
  await expect(top(page).getByText('工人0', { exact: true })).toBeVisible()
})
