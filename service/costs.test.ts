// @vitest-environment node
import { beforeAll, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { createNewCompany } from './data/company'
import { Ledger } from './ledger'
import type { OperationKey } from './operations/define'
import { isSale } from './purposes'
import { createService, type Service } from './server'
import type { Goods, World } from './world'
import { assetsOf, scrapWarehouses } from './writeOffs'

/** A company's fortnight with one item, in two warehouses. */

let service: Service
let world: World
let goods: Goods
let [shop, branch] = [0, 0]
/**
 * Both the date of new papers and the clock of the service; the tests below move it on and build
 * on what earlier ones have booked, so their order matters.
 */
let day = 1

const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, world, operation, body, user)
const dayOf = (date = day) => `2024-03-${String(date).padStart(2, '0')}`

/**
 * Books one line of goods and returns the id of the new document. What is in `rest` is spread
 * last, so it can replace the date, the warehouse or the whole list of lines.
 */
function move(operation: 'addrk' | 'addck', acttype: string, msl: number, dj: number, rest: object = {}, user?: string): number {
  const answer = call(operation, {
    mvdt: dayOf(), ckid: shop, acttype, crklist: [{ hpid: goods.id, msl, dj, zj: msl * dj }], ...rest,
  }, user)
  expect(answer).toMatchObject({ status: true })
  return answer.resData
}

const buy = (msl: number, dj: number, rest?: object, user?: string) => move('addrk', '采购入库', msl, dj, rest, user)
const sell = (msl: number, dj: number, rest?: object) => move('addck', '销售出库', msl, dj, rest)

/**
 * Out is confirmed before in: `bookTransfer` notes on a line which parcels have left, and the
 * receiving side unpacks them from that note.
 */
function transfer(msl: number): void {
  const { mid } = call('addTransm', { mvdt: dayOf(), outckid: shop, inckid: branch, transdetail: [{ hpid: goods.id, msl }] }).resData
  const transmdetails = call('updateinitTransm', { mid }).resData.data.transdetail
  for (const operation of ['transmckconfrim', 'transmrkconfrim'] as const) {
    expect(call(operation, { transmid: mid, transmdetails })).toMatchObject({ status: true })
  }
}

/**
 * The 45 stated here is not what the goods have cost, so a figure that went by the paper instead
 * of the average would show up.
 */
function scrap(msl: number): void {
  const { resData: id } = call('addorupdatescrapapp', {
    scrapAddOrUpdateMain: { mvdt: dayOf(), orgin: 2, orginId: shop, ckId: scrapWarehouses(world)[0]!.id },
    scrapAddOrUpdateDetailList: [{ hpid: goods.id, msl, dj: 45, zj: msl * 45 }], remainimgids: [],
  })
  call('verifyscrap', { mid: id, ischeck: true })
  expect(call('executescrap', { id })).toMatchObject({ status: true })
}

/**
 * The books are read just before the count, so the difference is the whole gain or loss:
 * `count(67)` with 70 in the books takes 3 out.
 */
function count(pdsl: number): void {
  const zmsl = world.ledger.stockOf({ hpid: goods.id, ckid: shop })
  expect(call('addPd', { mvdt: dayOf(), ckid: shop, pddetails: [{ hpid: goods.id, zmsl, pdsl }] })).toMatchObject({ status: true })
}

beforeAll(() => {
  // Reads `day` anew at each call, so raising it moves the clock too. Month 2 is March, as in
  // `dayOf`.
  const now = () => new Date(2024, 2, day, 12)
  service = createService({ settings, now })
  world = createNewCompany(9, '小店', { digest: String, now })
  // Taken by position here, but found by `userid` when `callOperation` looks for them in the new
  // company.
  const [admin, keeper] = service.world.users
  world.users.push(admin!, { ...keeper!, ckids: 'all' })
  shop = world.warehouses[0]!.id
  branch = world.nextId()
  world.warehouses.push({ ...world.warehouses[0]!, id: branch, ckName: '分店' })
  scrapWarehouses(world).push({ id: world.nextId(), ckmc: '报废品仓', fzr: '', tel: '', bz: '', ckStop: false })
  // Spread last over the copied item, so that no batch or serial number of the original stands in
  // the way. The reference price of 12 is what the first delivery falls back on.
  const free = { hpsx: null, cklimitmsl: null, isStartBatch: false, isNeedSerialNo: false }
  goods = { ...service.world.goods[0]!, id: world.nextId(), rkckj: 12, ...free }
  world.goods.push(goods)
})

/** What both warehouses hold at the end of the day, and what the day has earned. */
function figures(): number[] {
  const stock = call('indexckmoveinorout', { statisticstype: 0 }).resData.rows as { ckid: number, amount: number }[]
  // Both warehouses need a row even when empty: the branch has to read 0 before anything has been
  // moved there.
  return [shop, branch].map((id) => stock.find(({ ckid }) => ckid === id)!.amount)
    .concat(call('appckprofitanalyse', {}).resData.todayprofit)
}

// Rows are built before `beforeAll` has run, so they may use `shop`, `branch` and `goods` only
// inside their functions. Each row starts from the stock the one above has left. The return costs
// 12 apiece although the latest sale was at a cost of 16, because `priceThen` goes by the last
// stock-out to the same partner: 720 for 60.
test.each<[what: string, happens: () => void, shop: number, branch: number, earned: number, byHand: string]>([
  ['100 received by a keeper, who sees no prices', () => buy(100, 0, {}, 'keeper'), 1200, 0, 0, '100 × 12'],
  ['60 sold for 15', () => sell(60, 15, { dwname: '甲' }), 480, 0, 180, '40 × 12; 60 × (15 − 12)'],
  ['40 bought for 20', () => buy(40, 20), 1280, 0, 0, '480 + 800: 80 at 16'],
  ['20 moved to the branch', () => transfer(20), 960, 320, 0, '60 × 16, 20 × 16'],
  ['10 sold there for 30', () => sell(10, 30, { ckid: branch }), 960, 160, 140, '10 × 16; 10 × (30 − 16)'],
  ['20 of the first 60 come back for 15', () => move('addrk', '退货入库', 20, 15, { dwname: '甲' }), 1200, 160, 0, '960 + 20 × 12: 80 at 15'],
  ['4 given away', () => sell(4, 0), 1140, 160, -60, '76 × 15; −4 × 15'],
  ['6 scrapped, said to be worth 45 each', () => scrap(6), 1050, 160, 0, '70 × 15'],
  ['2 lent', () => move('addck', '资产领用', 2, 45, { jhr: '张工' }), 1020, 160, 0, '68 × 15'],
  ['2 brought back', () => move('addrk', '其他入库', 2, 0, { jhr: '张工' }), 1050, 160, 0, '70 × 15'],
  ['3 not found', () => count(67), 1005, 160, 0, '67 × 15'],
  ['a sale revoked, a purchase of long ago deleted', () => {
    // Dated on the second day, 500 at 1 would pull down the average of all the days since.
    // Unchanged figures show that neither paper leaves a trace. Type 2 goes with the stock-out, 1
    // with the stock-in.
    const [sold, bought] = [sell(5, 99), buy(500, 1, { mvdt: dayOf(2) })]
    call('revokerkck', { mids: [sold], rkcktype: 2 })
    expect(call('deleteCKRK', { mids: [bought], rkcktype: 1 })).toMatchObject({ status: true })
  }, 1005, 160, 0, 'as before'],
  ['all of the branch sold for 20, and 10 bought for 25', () => {
    // The sale empties the branch first, so the 10 that come next make an average of their own and
    // nothing of the old 16 is left in it.
    sell(10, 20, { ckid: branch })
    buy(10, 25, { ckid: branch })
  }, 1005, 250, 40, '10 × 25; 10 × (20 − 16)'],
  ['7 sold for 20, and 3 of which the delivery is entered later', () => {
    // The branch has 10 for 250 when 13 leave. The 3 missing take their price from the delivery
    // after them, 3 × 26 = 78, and the other 2 of its 5 stay at 52.
    sell(7, 20)
    sell(13, 30, { ckid: branch, isconfirm: true })
    buy(5, 26, { ckid: branch })
  }, 900, 52, 97, '60 × 15, 2 × 26; 7 × (20 − 15) + 390 − 250 − 3 × 26'],
])('day by day: %s', (_, happens, inShop, inBranch, earned, byHand) => {
  happens()
  // Has to come before the day moves on, since the profit is that of today.
  expect(figures(), byHand).toEqual([inShop, inBranch, earned])
  day += 1
})

test('the fortnight as a whole', () => {
  // The two pieces lent have been brought back, yet their holder keeps a row, with 0.
  expect(assetsOf(world)).toMatchObject([{ lyMan: '张工', lymsl: 0 }])
  // 60 in the shop and 2 in the branch, 900 + 52.
  expect(call('appckinfoanalyse', {}).resData).toMatchObject({ hpmsl: 62, hpamount: 952 })
  // The 6 scrapped count with their average of 15, which makes 90, and not with the 45 on the
  // paper.
  expect(call('gethpstockandamountinfo', { hpid: goods.id }).resData).toMatchObject({ kcje: 952, usageKcsl: 0, scrapKcsl: 6, scrapKcje: 90 })
  // 60 × 15 + 10 × 30 + 10 × 20 + 7 × 20 + 13 × 30, and nothing for what was given away, scrapped or lent.
  expect(call('hpsales', { doctype: 0, hpsaletimetype: 1 }).resData.rows).toMatchObject([{ msl: 104, amount: 1930 }])
  // What is dated back changes the cost of all that has left since: 200 at 16 lay there when 60 were sold for 15.
  buy(100, 20, { mvdt: dayOf(1) })
  // Setting the clock back makes the second day today again: 1200 + 2000 for 200 pieces is 16
  // each, so 60 × (15 − 16) = −60.
  day = 2
  expect(figures()[2]).toBe(-60)
})

test('all that leaves adds up, at its cost where nothing is earned, and what the holder of a tool brings from a shop is bought', () => {
  // A day without other movements, so the totals of today are those of this item alone.
  day = 20
  goods = { ...goods, id: world.nextId(), hpmc: '扳手' }
  world.goods.push(goods)
  buy(10, 20)
  move('addck', '资产领用', 1, 45, { jhr: '张工' })
  buy(1, 42, { jhr: '张工' })
  // What the holder buys does not settle the loan: one piece is still out, and the new one costs
  // the 42 paid for it.
  expect([assetsOf(world).find(({ hpid }) => hpid === goods.id)!.lymsl, world.ledger.stockValue(goods.id)]).toEqual([1, 9 * 20 + 42])
  sell(2, 50)
  // The loan counts with its cost of 20, the sale with the 2 × 50 it brings in.
  expect(call('indexsummary', {}).resData).toMatchObject({ todayckcount: 2, todayckmsl: 3, todayckzj: 20 + 100 })
  expect(call('appdailyandmonthdetail', { statisticstype: 2 }).resData.rows[0]).toMatchObject({ strokecount: 2, msl: 3, amount: 120 })
  // After the purchase a piece costs 222 / 10 = 22.2. The loan is part of the amount moved but
  // does not lessen the profit.
  expect(call('appckprofitanalyse', {}).resData).toMatchObject({ todayzj: 120, todayprofit: 100 - 2 * 22.2 })
})

test('figures that lie one tap apart are the same, to the last place', () => {
  type Row = Record<string, number> & { name: string, rkcktype: string }
  day = 21
  goods = { ...goods, id: world.nextId(), hpmc: '铆钉' }
  world.goods.push(goods)
  for (const ckid of [shop, branch]) {
    // Two of three for 10 are left: 6.67 in each warehouse.
    buy(3, 0, { ckid, crklist: [{ hpid: goods.id, msl: 3, dj: 3.33, zj: 10 }] })
    sell(1, 5, { ckid })
  }
  // One piece is lost and then found again at the price the lot still knows, so the shop is back
  // at 6.67.
  count(1)
  count(2)
  const { kcje } = call('gethpstockandamountinfo', { hpid: goods.id }).resData
  const inRanking = call('appckinfohprank', {}).resData.rows.find(({ hpid }: Row) => hpid === goods.id)
  // Rounded per warehouse and then added, 6.67 + 6.67 is 13.34; rounding the sum of the exact
  // values would give 13.33.
  expect([kcje, inRanking.zj, call('hpDetailsQuery', { hpid: goods.id }).resData.rows[0].kcje]).toEqual([13.34, 13.34, 13.34])
  // 6 bought and 1 found again; 2 sold and 1 not found.
  expect(call('hpdocinfo', { hpid: goods.id }).resData).toMatchObject({ total: 6, rksummsl: 7, cksummsl: 3 })

  const inOverview = call('appckinfoanalyse', {}).resData.movedAmountactypeinos.map(({ rkcktype, amount }: Row) => [rkcktype, amount])
  const byType = [1, 2].flatMap((rktype) => call('apprkckdactypeanalyse', { rktype, timetype: 6 }).resData.amountmovemdatas)
  // The overview may list more types than the two analyses, but a type they name must be in it
  // with the same amount.
  expect(Object.fromEntries(inOverview)).toMatchObject(Object.fromEntries(byType.map(({ name, value }) => [name, value])))

  // With four places `asAmount` keeps 1.2345, where two would make it 1.23. The setting stays for
  // the tests below, which read the ledger directly.
  world.settings.find(({ itemID }) => itemID === '小数位数')!.itemV = '4'
  buy(1, 1.2345)
  const { mvdh } = world.stockDocuments.at(-1)!
  const list = call('apprkckhistoryquery', { mytype: 1, status: 4, mvdh }).ResData as { rows: Row[] }
  expect([list.rows[0]!.amount, call('rkckbind', { mvdh }).resData.moveds[0].zj]).toEqual([1.2345, 1.2345])
})

test('a first stock without an amount has cost the reference price', () => {
  const { ckName } = world.warehouses[0]!
  const { hpid } = call('addHp', { hpmc: '新货', ckname: ckName, currkc: '3', kcje: '', rkckj: '7' }).resData
  // 3 × 7.
  expect(world.ledger.stockValue(hpid)).toBe(21)
})

test('what was found before anybody had named a price is worth the reference price once there is one', () => {
  const { hpid } = call('addHp', { hpmc: '盘出货' }).resData
  call('addPd', { mvdt: dayOf(), ckid: shop, pddetails: [{ hpid, zmsl: 0, pdsl: 5 }] })
  expect(world.ledger.stockValue(hpid)).toBe(0)
  expect(call('editHp', { id: hpid, hpmc: '盘出货', rkckj: '7' })).toMatchObject({ status: true })
  // The 5 found have no price of their own, so their cost follows the reference price when it
  // changes: 5 × 7.
  expect(world.ledger.stockValue(hpid)).toBe(35)
})

test('goods that left before they came cost what has come for them since, from wherever it came', () => {
  // A bare ledger whose reference price is 10, which is why the first 10 to leave cost 100 as long
  // as nothing has come.
  const ledger = new Ledger(() => 10)
  const book = (ckid: number, msl: number, kind: 'rk' | 'ck' | 'db', dj = 0) =>
    ledger.book({ hpid: 1, ckid, msl, dj, kind, date: '2024-03-05 10:00:00' })
  // The cost of the first stock-out, then the stock value of shop and branch; within this test it
  // hides the outer function of that name.
  const figures = () => [ledger.costOf(ledger.movements({ kind: 'ck' })[0]!), ...[shop, branch].map((id) => ledger.stockValue(1, id))]
  book(shop, -10, 'ck')
  expect(figures()).toEqual([100, -100, 0])
  book(shop, 4, 'rk', 20)
  // Four of the ten missing have come at 20, and until more is known that price holds for all ten.
  // Six are still missing, hence −120.
  expect(figures()).toEqual([200, -120, 0])
  book(branch, 8, 'rk', 30)
  book(branch, -8, 'db')
  book(shop, 8, 'db')
  // Of the 8 that the transfer brings at 30, 6 fill the gap and 2 remain.
  expect(figures()).toEqual([4 * 20 + 6 * 30, 2 * 30, 0])
  // Whoever came next has to wait for his until then.
  book(shop, -5, 'ck')
  book(shop, -4, 'ck')
  // The 5 that left found 2 at 30 and lacked 3: they get these 2 at 10 and one at 20. The 4 after
  // them skip those three and get the rest at 20.
  book(shop, 2, 'rk', 10)
  book(shop, 5, 'rk', 20)
  expect(ledger.movements({ kind: 'ck' }).slice(1).map((entry) => ledger.costOf(entry))).toEqual([2 * 30 + 2 * 10 + 20, 4 * 20])
})

test('papers that come in reverse order lose no money on their way through three warehouses', () => {
  const ledger = new Ledger(() => 10)
  const book = (ckid: number, msl: number, kind: 'rk' | 'ck' | 'db', mid = 0, dj = 0) =>
    ledger.book({ hpid: 1, ckid, msl, dj, kind, mid, date: '2024-03-05 10:00:00' })
  // Transfer 1 goes from the first to the second, transfer 2 from the second to the third, and
  // they are booked last step first.
  const [first, second, third] = [1, 2, 3]
  book(third, -4, 'ck')
  book(second, -4, 'db', 2)
  book(third, 4, 'db', 2)
  book(first, -4, 'db', 1)
  book(second, 4, 'db', 1)
  // The price of 50 gets one step further with each round of `workOutCosts`: to transfer 1, to
  // transfer 2, to the sale. So the 4 sold cost 200, and one of the 5 is left at 50.
  book(first, 5, 'rk', 0, 50)
  expect([ledger.costOf(ledger.movements({ kind: 'ck' })[0]!), ...[first, second, third].map((id) => ledger.stockValue(1, id))])
    .toEqual([200, 50, 0, 0])
})

test('goods that cost less than a cent keep their cost also with somebody who sees no prices', () => {
  // Without a reference price, nothing but the earlier purchase can tell what the second thousand
  // cost.
  const screw = { ...goods, id: world.nextId(), hpmc: '螺丝', rkckj: null }
  world.goods.push(screw)
  const entry = (dj: number, zj: number) => ({ crklist: [{ hpid: screw.id, msl: 1000, dj, zj }] })
  buy(1000, 0, entry(0, 4))
  buy(1000, 0, entry(0, 0), 'keeper')
  // At two places 0.004 would become 0; `asPrice` keeps the exact price when rounding shifts it by
  // more than a hundredth. So the second thousand costs 4 as well.
  expect(world.ledger.stockValue(screw.id)).toBe(8)
})

// `movedAmounts` counts a sale with what it brings in and other stock-outs with their cost, so
// this answer decides which of the two a figure shows. A gift is a sale that may bring in nothing.
test.each([
  ['销售出库', true], ['赠品出库', true], ['生产领料', false], ['采购退货', false], ['样机借出', false],
])('%s: is it a sale? %s', (actType, is) => {
  expect(isSale(world, { direction: 2, mType: 2, actType, orderid: 0 })).toBe(is)
})
