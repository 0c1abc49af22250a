/*
 * Plays through the handling of partners in the application: adding them, choosing them in
 * documents, their contacts and visits, and what a user without the rights is told. The tests
 * share their data with the service through world: they change it to set up a case and read it to
 * see what was really saved. Changes that a page should load must be made before it is opened. The
 * later tests all turn on one rule: contact and telephone follow the partner's name only while
 * they are his own.
 */
import { expect, test } from './fixtures'
import { answer, button, loseAnswer, settled, top } from './steps'

test('a supplier from a pasted message is chosen in a document, and leads back to it', async ({ page, service, signIn, open }) => {
  const { world } = service
  // Contains characters that have a meaning in an address, so a missing escape on the way to the
  // service or back to the form would cut or change the name.
  const name = '深圳A&B#50%有限公司'
  await signIn()
  await open('/pageC/addCkRk/addCkRk?pageType=rk')
  await button(page, '点击选择 供应商').click()
  await button(page, '新增').click()
  await top(page).getByRole('textbox', { name: '粘贴并识别' }).fill(`${name}\t周小姐，13966161790；广东省深圳市南山区科技园3号。谢谢`)
  await button(page, '粘贴并识别').click()
  await expect(top(page).getByRole('textbox', { name: '单位地址' })).toHaveValue('广东省深圳市南山区科技园3号')
  // Lends the name to an existing partner so that saving runs into a duplicate. The form must keep
  // its text; once the partner is renamed again, the same form can be saved.
  world.partners[0]!.dwName = name
  await button(page, '保存').click()
  await answer(page, `单位【${name}】已存在`)
  await expect(top(page).getByRole('textbox', { name: '单位名称' })).toHaveValue(name)
  world.partners[0]!.dwName = '别的公司'
  // Two clicks 20 ms apart must save only once, which the count of exactly one partner below
  // confirms.
  await button(page, '保存').dblclick({ delay: 20 })
  await answer(page, '新增单位成功')
  await settled(page)
  expect(world.partners.filter(({ dwName }) => dwName === name)).toHaveLength(1)

  // A look at the partner, a contact and a visit lose neither the picker nor its form.
  await button(page, '详情').first().click()
  await button(page, '新增联系人').click()
  await top(page).getByRole('textbox', { name: '姓名' }).fill('老王')
  await button(page, '保存').click()
  await answer(page, '新增联系人成功')
  await expect(top(page)).toContainText('共 1 人')
  const [contact] = world.partners.find(({ dwName }) => dwName === name)!.contacts
  // The form was sent without choosing a sex, so this is its default.
  expect(contact!.sex).toBe('男')
  await button(page, /老王$/).click()
  await button(page, '修改').last().click()
  const duty = '华南区仓储物流中心设备与耗材采购主管'
  await top(page).getByRole('textbox', { name: '职务' }).fill(duty)
  await button(page, '保存').click()
  await answer(page, '修改联系人成功')
  // contact still refers to the object in world, so this sees the change without a new lookup.
  expect(contact).toMatchObject({ name: '老王', sex: '男', duty })
  const card = top(page).locator('.contact', { hasText: duty })
  // Content wider than its box makes scrollWidth exceed clientWidth. A difference of 0 means that
  // the long duty wraps inside the card.
  expect(await card.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth), 'covers no card beside it').toBe(0)
  // Fills in and submits the same visit each time, and leaves the dialog that follows to the
  // caller, since each attempt ends differently.
  const enterVisit = async () => {
    await button(page, '添加拜访记录').click()
    await button(page, /^拜访时间/).click()
    await page.locator('[aria-modal=true]').getByRole('button', { name: /确定|确认/ }).click()
    await top(page).getByRole('textbox', { name: '拜访内容' }).fill('看了样品')
    await button(page, '提交').click()
  }
  await loseAnswer(page, 'crmadd')
  await enterVisit()
  await answer(page, '请求失败')
  // Changes the partner between the two attempts. The second must still be recognised as a
  // repetition of the first, although the data around it are no longer the same.
  world.partners.find(({ dwName }) => dwName === name)!.addr = '新港路 8 号'
  await page.goBack()
  await settled(page)
  await enterVisit()
  // The first attempt reported a failure but had been stored, as the visit found through '查看'
  // shows. Submitting again brings the same question, and only '继续提交' saves a second one.
  await answer(page, '可能已经保存成功', '查看')
  await expect(top(page)).toContainText('看了样品')
  await page.goBack()
  await button(page, '提交').click()
  await answer(page, '可能已经保存成功', '继续提交')
  await answer(page, '添加拜访记录成功')
  await page.goBack()
  // Back from the partner, the picker is still open and still answers the document it was opened
  // from.
  await button(page, name).click()
  await expect(top(page).getByRole('textbox', { name: '供应商' })).toHaveValue(name)

  const partner = world.partners.find(({ dwName }) => dwName === name)!
  const document = world.stockDocuments.findLast(({ direction }) => direction === 1)!
  // Gives an existing document to the new partner, who has none so far, so that his list must show
  // exactly this one.
  Object.assign(document, { dwid: partner.id, dwName: name })
  await open(`/pageB/dw/companyDetail/companyDetail?id=${partner.id}&tabIndex=1`)
  await button(page, '出入库单').click()
  await settled(page)
  await expect(top(page).locator('.document-card')).toHaveCount(1)
  await expect(top(page).locator('.document-card')).toContainText(document.mvdh)
  await page.goBack()
  await button(page, '拜访记录').click()
  await expect(top(page)).toContainText('看了样品')
  await page.goBack()

  await button(page, /老王$/).click()
  // The deletion takes place though its answer is lost: the page reports the failure, yet has to
  // show the true count of 0 and leave no dialog open.
  await loseAnswer(page, 'applxrdel')
  await button(page, '删除').click()
  await answer(page, '是否删除联系人【老王】')
  await answer(page, '请求失败')
  await expect(top(page)).toContainText('共 0 人')
  await expect(page.locator('[aria-modal=true]:visible')).toHaveCount(0)
})

test('who may not change a partner hears it', async ({ page, service, signIn, open }) => {
  const { world } = service
  const keeper = world.users.find(({ userid }) => userid === 'admin')!
  // Rights are a string with one mark for each place, and this writes '0' at the places given.
  // From '1111', without(1) makes '1011'.
  const without = (...rights: number[]) => [...keeper.rights].map((mark, place) => rights.includes(place) ? '0' : mark).join('')
  keeper.rights = without(21, 22)
  await signIn()
  await open('/pageB/dw/dw?pageType=1&isIndex=true')
  await button(page, '新增').click()
  await expect(page.getByText('无供应商添加权限')).toBeVisible()
  await top(page).locator('.info-card').first().click()
  await button(page, '修改').click()
  await expect(page.getByText('无供应商修改权限')).toBeVisible()
})

test('a search whose text was typed away narrows nothing any more', async ({ page, service, signIn, open }) => {
  const customer = service.world.partners.find(({ dwHeadType }) => dwHeadType === 1)!
  const cards = () => top(page).locator('.info-card')
  await signIn()
  await open('/pageB/dw/dw?isIndex=true')
  // The name finds one card. The empty text must then bring back ten, which fails if the earlier
  // search is still being applied.
  for (const [text, count] of [[customer.dwName, 1], ['', 10]] as const) {
    await top(page).getByRole('searchbox').fill(text)
    await button(page, '查询').click()
    await expect(cards()).toHaveCount(count)
  }
})

test('telephone and contact of a partner go when another name is typed over his, and come back with it', async ({
  page, service: { world }, signIn, open,
}) => {
  // Needs a partner with both a contact and a telephone, or there would be nothing to see
  // disappear.
  const partner = world.partners.find(({ dwHeadType, lxr, tel }) => dwHeadType !== 1 && lxr && tel)!
  await signIn()
  for (const [address, contact] of [
    ['/pageC/addCkRk/addCkRk?pageType=rk', '交货人'], ['/pageA/order/purchase/purchase', '联系人'],
  ] as const) {
    await open(address)
    await button(page, '点击选择 供应商').click()
    await top(page).getByRole('searchbox').fill(partner.dwName)
    await button(page, '查询').click()
    await top(page).getByText(partner.dwName, { exact: true }).click()
    await expect(top(page).getByRole('textbox', { name: '供应商' })).toHaveValue(partner.dwName)
    // The link between the name and the two fields has to survive a reload: the form must still
    // know afterwards that the values came from the partner and were not typed.
    await page.reload()
    await button(page, /其他信息/).click()
    const [name, person, phone] = ['供应商', contact, '联系电话'].map((caption) => top(page).getByRole('textbox', { name: caption }))
    const expectBoth = async (lxr: string, tel: string) => {
      await expect(person!).toHaveValue(lxr)
      await expect(phone!).toHaveValue(tel)
    }
    await expectBoth(partner.lxr, partner.tel)
    await name!.fill('路过的供应商')
    await expectBoth('', '')
    // Typing the full name again is enough to bring both back, without going through the picker.
    await name!.fill(partner.dwName)
    await expectBoth(partner.lxr, partner.tel)
    await phone!.fill('13800000000')
    await name!.fill('路过的供应商')
    // The telephone was typed by hand and stays, while the contact, still the partner's own, goes
    // with the name.
    await expectBoth('', '13800000000')
  }
})

test('in a document that was copied, changed or sent, they go when they are his own: what somebody has typed stays', async ({
  page, service: { world }, signIn, open,
}) => {
  // The order of the types decides the names: 2 comes first and gives the supplier, 1 the
  // customer. The documents in the next line are picked in the same way.
  const [supplier, customer] = [2, 1].map((type) => world.partners.find(({ dwHeadType }) => dwHeadType === type)!)
  const [received, issued] = [1, 2].map((type) => world.stockDocuments.find(({ mType }) => mType === type)!)
  const order = world.orders.find(({ dirc, status }) => dirc === 0 && status === 0)!
  for (const [document, { id, dwName, tel }] of [[received!, supplier!], [order, supplier!], [issued!, customer!]] as const) {
    // The telephone is the partner's, but the person is a name of its own. The same change of
    // partner must therefore clear the one and leave the other.
    Object.assign(document, { dwid: id, dwName, tel, lyr: '李师傅', lxr: '李师傅' })
  }
  await signIn()
  for (const [address, ...captions] of [
    [`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${received!.mvdh}`, '供应商', '交货人', '联系电话'],
    [`/pageB/orderModify/orderModify?type=cg&orderid=${order.id}`, '供应商', '收货人', '联系电话'],
    [`/pageD/addSendGoods/addSendGoods?mvdh=${issued!.mvdh}`, '客户名称', '收货人', '收货人电话'],
  ]) {
    await open(address!)
    const [name, person, phone] = captions.map((caption) => top(page).getByRole('textbox', { name: caption, exact: true }))
    // Waits until the document has been loaded into the form. Text filled in earlier could be
    // overwritten by it.
    await expect(name!).toHaveValue(/./)
    // The two supplier forms show the telephone only after this section is opened; the form for
    // the customer has it in view.
    if (captions[0] === '供应商') await button(page, /其他信息/).click()
    await expect(phone!).toHaveValue(/./)
    await name!.fill('路过的人')
    await expect(phone!).toHaveValue('')
    await expect(person!).toHaveValue('李师傅')
  }

  // Who may not look up partners hears nothing of it while he corrects a document.
  await page.route('**/getCompanyquery', (route) => route.fulfill({ json: { status: false, errorMsg: '无权限' } }))
  await open(`/pageB/orderModify/orderModify?pageType=cg&orderid=${order.id}`)
  await expect(top(page).getByRole('textbox', { name: '供应商' })).toHaveValue(supplier!.dwName)
  // toBeHidden() passes at once while no message has come yet, so the page has to settle first for
  // the check to mean something.
  await settled(page)
  await expect(page.getByText('无权限')).toBeHidden()
})

test('whoever brings the goods stays named when their supplier is chosen again', async ({ page, service: { world }, signIn, open }) => {
  const supplier = world.partners.find(({ dwHeadType }) => dwHeadType === 2)!
  // Without a contact of his own, the supplier has nothing to put in the place of the person
  // already named.
  supplier.lxr = ''
  const received = world.stockDocuments.find(({ mType }) => mType === 1)!
  Object.assign(received, { dwid: supplier.id, dwName: supplier.dwName, lyr: '送货的王师傅' })
  await signIn()
  await open(`/pageC/addCkRk/addCkRk?pageType=rk&mvdh=${received.mvdh}`)
  await button(page, /其他信息/).click()
  const person = top(page).getByRole('textbox', { name: '交货人' })
  await expect(person).toHaveValue('送货的王师傅')
  // Chooses the supplier that the document already has. Taking over his empty contact would wipe
  // out the person who brings the goods.
  await button(page, '点击选择 供应商').click()
  await top(page).getByText(supplier.dwName, { exact: true }).click()
  await settled(page)
  await expect(person).toHaveValue('送货的王师傅')
})
