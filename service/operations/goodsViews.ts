/*
 * Answers what a user may ask about goods: stock by warehouse, movements, costs, batches, warnings
 * and serial numbers. Stock figures are computed on request from the ledger's balances and
 * movements, in many places narrowed to the warehouses the user may use. warehouseStock feeds both
 * the summary and the warehouse list, so they rest on the same numbers, and costs serves the
 * analysis in total and by warehouse. Without the rights for it, money is left out as null or as
 * an empty answer. Stopping goods is the one operation here that changes them.
 */
import { asAmount, costPrice, decimalPlaces, stockAmount, stockAmountFor } from '@/service/amounts'
import { exact, type Movement } from '@/service/ledger'
import {
  byId, contains, daysUntil, goodsOf, hasTexts, insistOnRight, isBelow, looksAfter, may, mayUseWarehouse, picturesOf, reservedStock,
  shownFields, thumbnailOf, timestamp, warehouseName, warehousesOf,
} from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { ok, page, rowsOfPage, sorted } from '@/service/reply'
import { monthsAgo } from '@/service/trade'
import { UNSHELVED } from '@/service/unshelved'
import type { Goods, Order, StockDocument, User, Warehouse, World } from '@/service/world'
import { assetsOf, scrapStock } from '@/service/writeOffs'
import { parseTime } from '@/platform/dates'
import { roundTo } from '@/platform/decimal'
import { defineOperations } from './define'
import { completeAddress } from './pictures'
import { expiryWarnings, stockWarnings } from './warnings'

const [seeAmounts, seePricesIn, seePricesOut] = [120, 122, 124]
const OPEN_ORDERS: Order['status'][] = [2, 3]

/** What there is of an item, what moved it and what it costs; stock and serial numbers over all goods. */
export const goodsViewOperations = defineOperations({
  gethpstockandamountinfo({ query, user, world }) {
    const hpid = query.number('hpid')
    const item = byId(world.goods, hpid)
    if (!item) return ok({})
    const places = warehouseStock(world, user, item)
    const kcsl = sum(places, ({ kcsl }) => kcsl)
    // Pieces handed out as assets are counted on top of the warehouse stock: 20 in stock and 5
    // held give a sumMsl of 25.
    const held = assetsOf(world).filter((asset) => asset.hpid === hpid && mayUseWarehouse(user, asset.ckid))
    const usageKcsl = sum(held, ({ lymsl }) => lymsl)
    const scraps = scrapStock(world).get(hpid)
    return ok({
      jldw: item.jldw, jldw2: item.jldw2, bignum: item.bigNum || null,
      sumMsl: exact(kcsl + usageKcsl), kcsl, usageKcsl,
      kcje: may(user, seeAmounts) ? stockAmountFor(world, user, hpid) : null,
      canUseKcsl: sum(places, ({ canUseKcsl }) => canUseKcsl),
      upperLimit: item.hpsx, lowerLimit: item.hpxx,
      scrapKcsl: scraps?.msl ?? 0,
      scrapKcje: may(user, seeAmounts) ? scraps?.zj ?? 0 : null,
    })
  },

  /** The stock of an item by warehouse, the largest first. */
  hpckinfo({ query, user, world }) {
    const item = byId(world.goods, query.number('hpid'))
    const places = item ? warehouseStock(world, user, item) : []
    const rows = places
      .filter(({ ckname, kcsl }) => contains(query.text('ckname'), ckname) && (!query.flag('isOnlyDisplayInStock') || kcsl > 0))
      .sort((a, b) => b.kcsl - a.kcsl)
    // These totals cover all warehouses in places, also those that the name or stock filter took
    // out of the rows.
    return page(rows, query, {
      sumcgmsl: sum(places, ({ ckcgkc }) => ckcgkc), sumnosendmsl: sum(places, ({ ckydkc }) => ckydkc),
    })
  },

  /** Document lines that moved an item, the newest first. */
  hpdocinfo({ query, user, world }) {
    const found = world.ledger.movements({
      hpid: query.number('hpid'), from: query.text('starttime'), to: query.text('endtime'),
      kind: ['rk', 'ck', 'db', 'pd', 'qc'],
    }).filter(({ ckid }) => mayUseWarehouse(user, ckid)).reverse()
    // Totals run over everything found, not just the page. Amounts of +5, -2 and -3 give 5 in and
    // 5 out.
    const moved = (direction: 1 | -1) =>
      sum(found.filter(({ msl }) => Math.sign(msl) === direction), ({ msl }) => Math.abs(msl))
    return ok({
      rows: rowsOfPage(found, query).map((entry) => movementRow(world, user, entry)),
      total: found.length, rksummsl: moved(1), cksummsl: moved(-1),
    })
  },

  hpearlywarningandhpcbzjstatistics({ query, user, world }) {
    const item = byId(world.goods, query.number('hpid'))
    if (!item) return ok({ iswhowcbzj: false, waringinfos: [] })
    // A stock warning is worded by testing the lower limit first; what isn't below it is reported
    // as above the upper limit, so the wording relies on stockWarnings returning just rows outside
    // their limits.
    const waringinfos = [
      ...stockWarnings(world, user, [item]).map(({ ckmc, kcsl, kcxx, kcsx }) =>
        `${ckmc}库存 ${kcsl}，${kcxx !== null && kcsl < kcxx ? `低于下限 ${kcxx}` : `高于上限 ${kcsx}`}`),
      ...expiryWarnings(world, user, item.id).map(({ batchCode, isExpire, expireTime }) =>
        `批次 ${batchCode} ${isExpire ? '已于' : '将于'} ${expireTime} 到期`),
    ]
    return ok({ iswhowcbzj: seesCosts(user), waringinfos })
  },

  hpavgcbjanalyse: ({ query, user, world }) => ok(seesCosts(user) ? costs(world, query.number('hpid')) : {}),

  hpavgcbjanalysedatail({ query, user, world }) {
    const [hpid, wanted] = [query.number('hpid'), query.number('ckid')]
    const held = new Set(world.ledger.balances({ hpid }).map(({ ckid }) => ckid))
    const rows = warehousesOf(world, user, { stopped: true })
      .filter(({ id }) => seesCosts(user) && held.has(id) && (!wanted || id === wanted))
      .map(({ id, ckName }) => ({ ckname: ckName, ...costs(world, hpid, id) }))
    return page(rows, query)
  },

  /** Batches of an item with their stock by warehouse; what expires first stands first. */
  queryapphpbatchinfoasync({ query, user, world }) {
    const [hpid, wanted] = [query.number('hpid'), query.number('ckid')]
    // Stopped warehouses are asked for too, so that stock left in them stays in the batch totals.
    const warehouses = warehousesOf(world, user, { stopped: true }).filter(({ id }) => !wanted || id === wanted)
    const rows = world.batches
      .filter((batch) => batch.hpid === hpid && contains(query.text('batchno'), batch.batchCode))
      .map(({ batchCode, productTime, expiredTime }) => {
        // Warehouses where the batch has no stock drop out, negative stock is kept, and the batch
        // total below adds up just these.
        const batchCkinfos = warehouses
          .map(({ id: ckid, ckName }) => ({ ckname: ckName, stock: world.ledger.stockOf({ hpid, ckid, batchcode: batchCode }) }))
          .filter(({ stock }) => stock !== 0)
        // A batch without an expiry day gets 0 days, so the text below tests expiredTime first. 3
        // days ahead reads 剩余3天, 2 days past reads 已过期2天.
        const expiredDays = expiredTime ? daysUntil(world, expiredTime) : 0
        const timeDescript = !expiredTime ? '' : expiredDays > 0 ? `剩余${expiredDays}天` : `已过期${-expiredDays}天`
        const stock = sum(batchCkinfos, (place) => place.stock)
        return { batchCode, productTime, expiredTime, expiredDays, timeDescript, stock, batchCkinfos }
      })
      .filter(({ stock }) => !query.flag('isOnlyShowStock') || stock > 0)
    return page(sorted(rows, query, ['expiredTime', 'batchCode', 'stock', 'productTime']), query)
  },

  stophp({ body, user, world }) {
    insistOnRight(user, 15)
    // The body is the list of item numbers itself; Number lets them arrive as text too. Numbers
    // that match no item are passed over.
    const ids = (body as unknown[]).map(Number)
    for (const item of world.goods) if (ids.includes(item.id)) Object.assign(item, { stopped: true, modified: timestamp(world) })
    return ok()
  },

  /** Goods with their stock in all warehouses, in one, or on one of its locations. */
  appstockquery(request) {
    const { query, user, world } = request
    // Zero becomes undefined, meaning no restriction, and the same test of ckid decides later
    // whether places are warehouses or locations.
    const scope = { ckid: query.number('ckid') || undefined, kwid: query.number('kwid') || undefined }
    // Stock is gathered once for all goods, since the filter on existing stock needs it before the
    // page is cut.
    const stock = stockOfGoods(world, user, scope)
    const found = goodsOf(world, user)
      .filter((item) => isWanted(world, item, query) && (!query.flag('ishavestock') || (stock.get(item.id)?.msl ?? 0) > 0))
      .sort((a, b) => b.id - a.id)
    const reserved = reservedStock(world, user, scope.ckid ?? 0)
    const shown = shownFields(world)
    const rows = rowsOfPage(found, query).map((item) => {
      const { msl, places } = stock.get(item.id) ?? { msl: 0, places: new Map<number, number>() }
      // The names must match the ids stockOfGoods grouped by: locations within one warehouse,
      // where 0 stands for goods not on a location, otherwise warehouses.
      const names = scope.ckid ? [...world.locations, { id: 0, name: UNSHELVED }]
        : world.warehouses.map(({ id, ckName }) => ({ id, name: ckName }))
      const [picture] = picturesOf(world, 0, item.id)
      return {
        hpid: item.id, hpmc: item.hpmc, hpbm: item.hpbm, ggxh: item.ggxh, hpsx: item.hpsx, hpxx: item.hpxx, msl,
        canusekc: exact(msl - (reserved.get(item.id) ?? 0)),
        compressurl: picture ? completeAddress(request, thumbnailOf(picture.path)) : '',
        details: names.flatMap(({ id, name }) => places.has(id) ? [{ name, msl: places.get(id)! }] : []),
        ...shown(item),
      }
    })
    return ok({ rows, total: found.length })
  },

  /** Each time that a serial number came in or went out, the newest first. */
  serialnosItem({ query, user, world }) {
    // One movement yields a row for each of its serial numbers, so paging and total count serial
    // numbers, not movements. Moves of kind kw are skipped.
    const found = world.ledger.movements().reverse()
      .filter(({ ckid, kind, serialNos }) => serialNos.length && kind !== 'kw' && mayUseWarehouse(user, ckid))
      .filter(looksAfter(world, user))
      .flatMap((entry) => entry.serialNos.map((serialNo) => ({ serialNo, entry })))
      .filter(({ serialNo }) => contains(query.text('SerialNo'), serialNo))
    const rows = rowsOfPage(found, query).map(({ serialNo, entry: { hpid, ckid, date, mvdh, dactype, msl } }) => {
      const { hpmc = '', hpbm = '' } = byId(world.goods, hpid) ?? {}
      const { ckName = '' } = byId(world.warehouses, ckid) ?? {}
      return { serialNo, mvdt: date, hpmc, hpbm, mvdh, ckName, actType: dactype, direction: msl > 0 ? '入库' : '出库', hpId: hpid }
    })
    return ok({ rows, total: found.length })
  },
})

function sum<Item>(items: readonly Item[], valueOf: (item: Item) => number): number {
  // The sum goes through exact because adding decimals such as 0.1 and 0.2 leaves a binary
  // remainder.
  return exact(items.reduce((total, item) => total + valueOf(item), 0))
}

function seesCosts(user: User): boolean {
  return may(user, seeAmounts) && may(user, seePricesIn)
}

/** The warehouses in use, and others that still hold the goods. */
function warehouseStock(world: World, user: User, { id: hpid }: Goods) {
  const stock = world.ledger.stockBy('ckid', { hpid })
  // Stopped warehouses are fetched and then dropped unless they still hold some of the item, so
  // their stock isn't lost from the totals.
  return warehousesOf(world, user, { stopped: true })
    .filter(({ id, stopped }) => !stopped || stock.get(id))
    .map(({ id: ckid, ckName }) => {
      const kcsl = stock.get(ckid) ?? 0
      const limit = world.limits.find((entry) => entry.hpid === hpid && entry.ckid === ckid)
      // ishavekw is true as soon as one location of the warehouse holds an amount other than zero.
      // The usable stock subtracts what is reserved and isn't held at zero: 5 in stock with 8
      // reserved gives -3.
      return {
        ckid, ckname: ckName, kcsl,
        ishavekw: world.ledger.balances({ hpid, ckid }).some(({ kwid, msl }) => kwid && msl),
        ckkcje: may(user, seeAmounts) ? stockAmount(world, hpid, ckid) : null,
        canUseKcsl: exact(kcsl - (reservedStock(world, user, ckid).get(hpid) ?? 0)),
        ckcgkc: ordered(world, 0, hpid, ckid), ckydkc: ordered(world, 1, hpid, ckid),
        ckkcsx: limit?.upperLimit ?? null, ckkcxx: limit?.lowerLimit ?? null,
      }
    })
}

/** What is still to come of purchase orders (0), or to leave for sales orders (1). */
function ordered(world: World, dirc: 0 | 1, hpid: number, ckid: Warehouse['id']): number {
  const orders = world.orders.filter((order) =>
    order.dirc === dirc && order.ckid === ckid && !order.isclose && OPEN_ORDERS.includes(order.status))
  // Each line is held at zero by itself, so too much on one doesn't offset another: 10 ordered
  // with 4 done and 5 ordered with 7 done leave 6, not 4.
  return sum(orders.flatMap(({ lines }) => lines).filter((line) => line.hpid === hpid), ({ sl, zxsl }) => Math.max(0, sl - zxsl))
}

/** Prices of what came in from outside, and what the stock has cost on average. */
function costs(world: World, hpid: number, ckid?: number) {
  // Lines priced at 0 are left out, or they would become the lowest price; returns and transfers
  // don't count either.
  const prices = world.ledger.movements({ hpid, ckid, kind: ['rk', 'qc'] }).filter(({ dj, isReturn }) => dj > 0 && !isReturn)
  const since = (months: number) => {
    const from = parseTime(monthsAgo(world, months))!
    return prices.filter(({ date }) => date >= from).map(({ dj }) => dj)
  }
  const [month, quarter] = [since(1), since(3)]
  // Without this guard Math.max and Math.min would give minus and plus infinity for a period with
  // no receipts.
  const extreme = (pick: (...values: number[]) => number, values: number[]) => (values.length ? pick(...values) : 0)
  // The newest price is the last one, so prices must run from old to new; it may be older than
  // three months.
  return {
    avgcbj: costPrice(world, hpid, ckid), newestrkdj: prices.at(-1)?.dj ?? 0,
    recentonemonthheightdj: extreme(Math.max, month), recentonemonthlowdj: extreme(Math.min, month),
    recentthreemonthheightdj: extreme(Math.max, quarter), recentthreemonthlowdj: extreme(Math.min, quarter),
  }
}

function movementRow(world: World, user: User, entry: Movement) {
  const { kind, mid, msl, hpid, ckid, kwid, batchcode, date, dactype, mvdh, projectid } = entry
  const isIn = msl > 0
  // The movement carries just a document number, so three kinds of documents are searched and the
  // first match is taken. Where none matches, the document fields below get their fallbacks.
  const document = [...world.stockDocuments, ...world.transfers, ...world.stockCounts].find(({ id }) => id === mid)
  const stockDocument: Partial<StockDocument> = kind === 'rk' || kind === 'ck' ? document as StockDocument ?? {} : {}
  // No line number is at hand, so the line is recognised by item, batch, location and amount.
  // Lines are compared by amounts without a sign, hence Math.abs.
  const line = stockDocument.lines?.find((candidate) =>
    candidate.hpid === hpid && candidate.batchcode === batchcode && candidate.kwid === kwid && candidate.msl === Math.abs(msl))
  const seesPrice = may(user, isIn ? seePricesIn : seePricesOut)
  // An issue of 3 has msl -3 and becomes mdtype 2 with 出 and amount 3. A stock count has mdtype 0
  // and shows a gain as 盈 and a loss as 亏.
  return {
    mdtype: kind === 'pd' ? 0 : isIn ? 1 : 2,
    opratetype: kind === 'pd' ? (isIn ? '盈' : '亏') : isIn ? '入' : '出',
    mvddh: mvdh, mvddt: date, dactype, msl: Math.abs(msl), batchcode,
    ckname: warehouseName(world, ckid), kws: byId(world.locations, kwid)?.name ?? '',
    dj: seesPrice ? roundTo(world.ledger.priceOf(entry), decimalPlaces(world, '单价小数位数')) : null,
    zj: seesPrice ? asAmount(world, world.ledger.amountOf(entry)) : null,
    dwname: stockDocument.dwName ?? '', lyr: stockDocument.lyr ?? '', tel: stockDocument.tel ?? '',
    depname: byId(world.trees.dep, stockDocument.depid ?? 0)?.name ?? '', jbr: document?.jbr ?? '',
    lrr: byId(world.users, document?.lrrid ?? 0)?.name ?? '', lrsj: document?.lrsj ?? date,
    projectid, projectname: byId(world.projects, projectid)?.name ?? '',
    orderindex: byId(world.orders, stockDocument.orderid ?? 0)?.orderindex ?? '',
    note: document?.bz ?? '', dnote: line?.bz ?? '',
    ...withPrefix('m', document?.custom), ...withPrefix('d', line?.custom),
  }
}

/** `Res1` of a line is `dres1` in its movement, `res1` of a document `mres1`. */
function withPrefix(prefix: string, fields: Record<string, string | number> = {}) {
  return Object.fromEntries(Object.entries(fields).map(([key, value]) => [prefix + key.toLowerCase(), value]))
}

function isWanted(world: World, item: Goods, query: Parameters): boolean {
  return !item.stopped
    && contains(query.text('comlexserch'), item.hpmc, item.hpbm, item.ggxh, item.hptm)
    && isBelow(world, 'hplx', item.lbid, query.text('hplbindex'))
    && hasTexts(item, query)
}

/** The stock of every item, in all and by warehouse; within one warehouse by location. */
function stockOfGoods(world: World, user: User, { ckid, kwid }: { ckid?: number, kwid?: number }) {
  const stock = new Map<number, { msl: number, places: Map<number, number> }>()
  for (const place of world.ledger.balances({ ckid, kwid })) {
    // Balances in warehouses the user may not use add to neither the total nor the places.
    if (!mayUseWarehouse(user, place.ckid)) continue
    let entry = stock.get(place.hpid)
    if (!entry) stock.set(place.hpid, entry = { msl: 0, places: new Map() })
    // With no warehouse chosen, balances of 3 and 2 on two locations of warehouse 1 merge into one
    // place 1 with 5; with it chosen they stay apart.
    const id = ckid ? place.kwid : place.ckid
    entry.msl = exact(entry.msl + place.msl)
    entry.places.set(id, exact((entry.places.get(id) ?? 0) + place.msl))
  }
  return stock
}
