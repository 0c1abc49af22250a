/*
 * Drives warehouse transfers through the pages and compares the outcome with the world object
 * behind the service. A test picks goods or a transfer, notes the stock, acts on the page, waits
 * there for a message, status or address, and then reads the ledger. Those plain expects do not
 * retry, so the wait on the page before them has to stay. Transfers are live objects: one taken
 * from the world shows its later status and lines without being fetched again.
 */
import type { Page } from '@playwright/test'
import type { Goods, Transfer, World } from '@/service/world'
import { expect, test } from './fixtures'
import { answer, button, configure, goodsCard, scan, settled, top } from './steps'

const FORM = '/pageC/Transfer/Transfer'
const LIST = '/pageC/docList/docList?current=3'
const DETAIL = '/pageC/docList/DBDetail/DBDetail'

const card = (page: Page, { mvdh }: Transfer) => top(page).locator('.document-card', { hasText: mvdh })
/**
 * Matches the rows of whatever is open, goods lines of a transfer or the locations offered for
 * one, so its meaning changes with a click. A bare click on it needs exactly one match.
 */
const chosen = (page: Page) => top(page).locator('.list-row')

/** Goods of which both warehouses have some, and no batches or serial numbers. */
function plainGoods(world: World): Goods {
  // Stock is checked in the first warehouse: more than 5 leaves room for the 3 that the first test
  // sends. The assertion hides undefined, so a world without such goods fails later, where they
  // are used.
  return world.goods.find((goods) => !goods.isStartBatch && !goods.isNeedSerialNo && !goods.stopped && goods.cklimitmsl === null
    && world.ledger.stockOf({ hpid: goods.id, ckid: world.warehouses[0]!.id }) > 5)!
}

function stocks(world: World, { id }: Goods): number[] {
  return world.warehouses.slice(0, 2).map((warehouse) => world.ledger.stockOf({ hpid: id, ckid: warehouse.id }))
}

async function chooseWarehouse(page: Page, name: string): Promise<void> {
  await expect(top(page)).toContainText('选择仓库')
  await top(page).getByText(name, { exact: true }).click()
}

/** From the first warehouse to the second, which is mistaken for the first one at the beginning. */
async function enter(page: Page, world: World, goods: Goods, quantity: number): Promise<void> {
  const [from, to] = world.warehouses.map(({ ckName }) => ckName)
  await button(page, '选择货品').click()
  await answer(page, '请选择调出仓库')
  await chooseWarehouse(page, to!)
  await scan(page, '扫一扫', goods.hptm)
  await goodsCard(page, goods.hpmc).click()
  await top(page).getByRole('textbox', { name: '数量' }).last().fill(String(quantity))
  await button(page, '确定').click()
  await button(page, '添加完成').click()
  await button(page, /^调入仓库/).click()
  await chooseWarehouse(page, to!)
  await button(page, /^调出仓库/).click()
  await chooseWarehouse(page, from!)
  // Changing the source after the goods were picked has to bring their stock up to date: the
  // second test expects the first warehouse's figure in currKc of what is saved.
  await settled(page)
  await button(page, '保存').click()
}

test('goods move when somebody confirms it, from and to the chosen locations, and come back when it is revoked', async ({
  page, service, signIn, open,
}) => {
  const world = service.cloud.world('审核仓储')!
  const goods = plainGoods(world)
  const [from, to] = stocks(world, goods) as [number, number]
  await signIn('admin', '审核仓储')
  await open(FORM)
  await enter(page, world, goods, 3)
  await answer(page, '成功添加调拨单')
  await expect(page).toHaveURL(/pages\/index/)
  const transfer = world.transfers.at(-1)!
  // Saving books nothing: the transfer waits with status 0 and both stocks are as before.
  expect([transfer.actStatus, ...stocks(world, goods)]).toEqual([0, from, to])

  await open(LIST)
  await card(page, transfer).getByRole('button', { name: '审核' }).click()
  await button(page, '确定').click()
  await expect(page.getByText('审核成功')).toBeVisible()
  await card(page, transfer).getByRole('button', { name: '确认出库' }).click()
  await expect(chosen(page)).toContainText(goods.hpmc)
  await button(page, '确认调出').click()
  await answer(page, `${goods.hpmc}等货品未选择库位`, '取消')
  await chosen(page).click()
  await expect(top(page)).toContainText('已选总数量')
  // The balance needs a location (kwid) with at least 3, so that one location covers the whole
  // quantity.
  const shelf = world.ledger.balances({ hpid: goods.id, ckid: transfer.outckid }).find(({ kwid, msl }) => kwid && msl >= 3)!
  const shelfName = world.locations.find(({ id }) => id === shelf.kwid)!.name
  await chosen(page).filter({ hasText: shelfName }).click()
  await button(page, '添加完成').click()
  await expect(chosen(page)).toContainText(shelfName)
  await button(page, '确认调出').click()
  await expect(card(page, transfer)).toContainText('待入库')
  // Between the two confirmations the goods are in neither warehouse: stocks of 10 and 4 would now
  // read 7 and 4.
  expect(stocks(world, goods)).toEqual([from - 3, to])
  expect(transfer.lines[0]!.from).toEqual([{ kwid: shelf.kwid, msl: 3 }])

  await card(page, transfer).getByText('单据日期').click()
  await expect(top(page).locator('.step.current')).toHaveText('待入库')
  await button(page, '确认调入').click()
  await chosen(page).click()
  // One piece for the first location is refused, as it does not equal the 3 sent. Clicking the
  // second location then gives it the remaining 2, hence [1, 2] below.
  await top(page).getByRole('textbox', { name: '数量' }).first().fill('1')
  await button(page, '添加完成').click()
  await answer(page, '不等于调拨数量【3】')
  await chosen(page).nth(1).click()
  await button(page, '添加完成').click()
  await expect(chosen(page)).toContainText('等2个库位')
  await button(page, '确认调入').click()
  await expect(top(page).locator('.step').last()).toHaveText('已完成')
  expect(stocks(world, goods)).toEqual([from - 3, to + 3])
  expect(transfer.lines[0]!.to.map(({ msl }) => msl)).toEqual([1, 2])

  await button(page, '撤销').click()
  await answer(page, '是否撤销单据？')
  await expect(card(page, transfer)).toContainText('待审核')
  expect(stocks(world, goods)).toEqual([from, to])
})

test('too little stock asks at each step; a no changes nothing, and each yes counts once', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world('示例贸易')!
  const goods = plainGoods(world)
  const [from, to] = stocks(world, goods) as [number, number]
  // Set after plainGoods(), which passes over goods that have a limit. With a limit of 0 the save
  // asks a second question.
  goods.cklimitmsl = 0
  await signIn('admin', '示例贸易')
  await open(FORM)
  await enter(page, world, goods, from + 1)
  const count = world.transfers.length
  await answer(page, '库存不足', '取消')
  expect(world.transfers).toHaveLength(count)
  await button(page, '保存').click()
  await answer(page, '库存不足')
  await answer(page, '超出出库限额')
  await answer(page, '成功添加调拨单')
  const sent = service.log.filter(({ operation }) => operation === 'addTransm').map(({ body }) => body as Record<string, unknown>)
  // Four requests: the cancelled save, the second save, and one after each yes. The last carries
  // isLimitDocComfirm without isconfirm, so a yes goes with the request that follows it and is not
  // repeated in the next.
  expect(sent.map(({ isconfirm, isLimitDocComfirm }) => [isconfirm, isLimitDocComfirm]))
    .toEqual([[undefined, undefined], [undefined, undefined], [true, undefined], [undefined, true]])
  expect(sent[0]).toMatchObject({ transdetail: [{ currKc: from }] })

  const transfer = world.transfers.at(-1)!
  await open(LIST)
  await card(page, transfer).getByRole('button', { name: '确认出库' }).click()
  await answer(page, '是否确认出库', '确认')
  await answer(page, '库存不足', '取消')
  expect(stocks(world, goods)).toEqual([from, to])
  await open(`${DETAIL}?id=${transfer.id}`)
  await button(page, '确认调出').click()
  await answer(page, '是否确认出库', '确认')
  await answer(page, '库存不足')
  await answer(page, '超出出库限额')
  await expect(card(page, transfer)).toContainText('待入库')
  // Sending from + 1 out of a stock of from leaves -1, whatever from was. The destination has
  // received nothing yet.
  expect(stocks(world, goods)).toEqual([-1, to])
})

test('a direct transfer is finished by its audit, and taken back when it is deleted', async ({ page, service, signIn, open }) => {
  const world = service.cloud.world('审核仓储')!
  configure(world, { 调拨单直接出入库: '1' })
  const transfer = world.transfers.find(({ actStatus }) => actStatus === 0)!
  // A function, so that the ledger is read afresh at each check. It still works after the
  // deletion, because its ids come from the transfer held here and not from the world's list.
  const stock = () => world.ledger.stockOf({ hpid: transfer.lines[0]!.hpid, ckid: transfer.inckid })
  const before = stock()
  await signIn('admin', '审核仓储')
  await open(`${DETAIL}?id=${transfer.id}`)
  await button(page, '审核').click()
  await top(page).locator('.audit').getByRole('button', { name: '确认' }).click()
  await expect(page).toHaveURL(/pages\/index/)
  expect([transfer.actStatus, stock()]).toEqual([1, before + transfer.lines[0]!.msl])

  await open(`${DETAIL}?id=${transfer.id}`)
  await button(page, '删除').click()
  await answer(page, '是否删除该单据？')
  await expect(page).toHaveURL(/pages\/index/)
  expect(world.transfers).not.toContain(transfer)
  expect(stock()).toBe(before)
})

test('a keeper without prices sends from his warehouse and may not delete', async ({ page, service, signIn, open }) => {
  const { world } = service
  const transfer = world.transfers.find(({ actStatus }) => actStatus === 3)!
  // Fixes the direction, whatever warehouses the found transfer had, before the page loads it.
  Object.assign(transfer, { outckid: world.warehouses[0]!.id, inckid: world.warehouses[1]!.id })
  await signIn('keeper')
  await open(`${DETAIL}?id=${transfer.id}`)
  await button(page, '删除').click()
  await answer(page, '是否删除该单据？')
  await expect(page.getByText('无调拨单删除权限!')).toBeVisible()
  await top(page).getByRole('tab', { name: /货品明细/ }).click()
  await expect(top(page).locator('.line-card').first()).toContainText('****')
  await expect(top(page).locator('.totals')).toContainText('****')
})
