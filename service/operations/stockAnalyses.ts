/*
 * Analyses the stock of the warehouses a user may use: its quantity and cost by goods and
 * category, how long goods have been lying there, and how much of their shelf life is left.
 * Quantity and cost start from `heldGoods`, which merges the rows of `stockOfWarehouse` over the
 * warehouses. Age is worked out from the ledger's movements in `goodsMovements` and
 * `oldestInStock`, and shelf life from the batches that `datedStock` finds behind the ledger's
 * balances.
 */
import { movedAmounts } from '@/service/amounts'
import { exact, type Movement, piecesOf } from '@/service/ledger'
import { byId, daysUntil, goodsOf, isBelow, looksAfter, may, mayUseWarehouse, treeNode, warehousesOf } from '@/service/lookups'
import { compare, ok, page, sorted } from '@/service/reply'
import { groupBy } from '@/service/trade'
import type { Batch, User, World } from '@/service/world'
import { defineOperations, type ServiceRequest } from './define'
import { stockOfWarehouse } from './statistics'
import { percentage } from './tradeAnalyses'

/** How many parts the client's ring shows; the last one stands for all that follow. */
const RING_PARTS = 10

const DAY = 24 * 60 * 60 * 1000

/** What warehouses hold: how much, how long, and for how long still. */
export const stockAnalysisOperations = defineOperations({
  appckinfoanalyse({ query, user, world }) {
    const goods = heldGoods({ query, user, world })
    const movements = world.ledger.movements(query.number('ckid') ? { ckid: query.number('ckid') } : {})
      .filter(({ ckid, kind }) => kind !== 'kw' && mayUseWarehouse(user, ckid))
      .filter(looksAfter(world, user))
    const amountOf = movedAmounts(world)
    const types = [...groupBy(movements, ({ dactype }) => dactype)].map(([rkcktype, lines]) => ({
      rkcktype,
      msl: exact(lines.reduce((sum, { msl }) => sum + Math.abs(msl), 0)),
      amount: may(user, 171) ? exact(lines.reduce((sum, line) => sum + amountOf(line), 0)) : 0,
    }))
    const largest = <Field extends 'msl' | 'amount'>(field: Field) =>
      types.filter((type) => type[field]).sort((a, b) => b[field] - a[field])
        .map((type) => ({ rkcktype: type.rkcktype, [field]: type[field] }))
    return ok({
      hpsummary: goods.length,
      hpmsl: piecesOf(goods),
      hpamount: exact(goods.reduce((sum, { zj }) => sum + zj, 0)),
      movedMslactypeinos: largest('msl'),
      movedAmountactypeinos: largest('amount'),
    })
  },

  appckinfohprank(request) {
    const { query, world } = request
    const rows = heldGoods(request).map((row) => {
      const { hpmc = '', hpbm = '' } = byId(world.goods, row.hpid) ?? {}
      return { ...row, hpmc, hpbm }
    })
    return page(sorted(rows, query, ['msl', 'zj']), query)
  },

  appckhplbmsldetail: (request) => categories(request, 'msl', 'otherMslactypeinfo'),
  appckhplbamountdetail: (request) => categories(request, 'amount', 'otherAmountactypeinfo'),

  /** With `detentionorder` 1 what has not left for some time, else what lies for some time. */
  querydetentionhp({ query, user, world }) {
    const isIdle = query.number('detentionorder') === 1
    // The parameter is an index: 0 to 3 give 30, 90, 180 or 365 days, and anything else 30.
    const least = [30, 90, 180, 365][query.number('detentiontime')] ?? 30
    const rows = goodsMovements({ query, user, world }).flatMap(({ item, movements }) => {
      const oldest = oldestInStock(movements)
      if (!oldest) return []
      const left = movements.filter(({ msl }) => msl < 0).at(-1)?.date ?? null
      const row = { hpId: item.id, hpmc: item.hpmc, hpbm: item.hpbm, days: daysSince(world, oldest), mvddt: left }
      // Goods that never left count from their oldest arrival. If the last piece left 40 days ago
      // and the oldest has lain for 200, a limit of 90 lists the goods by age but not as idle.
      return (isIdle ? daysSince(world, left ?? oldest) : row.days) >= least ? [row] : []
    })
    return page(rows.sort((a, b) => isIdle ? compare(a.mvddt ?? '', b.mvddt ?? '') : b.days - a.days), query)
  },

  /** `validitytime` 1 to 3: at most 30, 50 or 80 % of the shelf life are left; 4: nothing. */
  queryvalidityhp({ query, user, world }) {
    const band = query.number('validitytime')
    const order = query.number('validityorder') === 1 ? 'yxq' : 'expireddays'
    const matching = datedStock(world, user).filter(({ batch }) => {
      const left = daysUntil(world, batch.expiredTime)
      const life = (Date.parse(batch.expiredTime) - Date.parse(batch.productTime)) / DAY
      // With a shelf life of 200 days, band 1 takes batches with 0 to 60 days left. Expired ones
      // appear only in band 4. If the production date cannot be parsed, `life` is NaN and the
      // batch matches none of the first three.
      return band === 4 ? left < 0 : left >= 0 && left <= life * ([0.3, 0.5, 0.8][band - 1] ?? 0.3)
    })
    const rows = [...groupBy(matching, ({ batch }) => batch.hpid)].flatMap(([hpid, stock]) => {
      const item = byId(world.goods, hpid)
      if (!item || !isBelow(world, 'hplx', item.lbid, query.text('hplbindex'))) return []
      return [{ hpid, hpmc: item.hpmc, hpbm: item.hpbm, yxq: item.yxq ?? 0, expireddays: expiredDays(world, stock) }]
    })
    return page(rows.sort((a, b) => b[order] - a[order]), query)
  },

  validityhpdetail({ query, user, world }) {
    const hpid = query.number('hpid')
    const dated = groupBy(datedStock(world, user).filter(({ batch }) => batch.hpid === hpid), ({ ckid }) => ckid)
    const rows = warehousesOf(world, user, { stopped: true }).flatMap(({ id: ckid, ckName }) => {
      const kcsl = world.ledger.stockOf({ hpid, ckid })
      const stock = dated.get(ckid) ?? []
      const left = stock.map(({ batch }) => daysUntil(world, batch.expiredTime)).filter((days) => days >= 0)
      // `kcsl` is the warehouse's whole stock, including batches without an expiry date. `days`
      // belongs to the batch that expires next; the length check is needed because `Math.min` of
      // nothing is Infinity.
      return kcsl ? [{ ckmc: ckName, kcsl, expireddays: expiredDays(world, stock), days: left.length ? Math.min(...left) : 0 }] : []
    })
    return page(rows, query)
  },
})

/** The goods of one warehouse, or of all that the user may use, with their quantity and cost. */
function heldGoods({ query, user, world }: Pick<ServiceRequest, 'query' | 'user' | 'world'>) {
  const wanted = query.number('ckid')
  const stock = warehousesOf(world, user, { stopped: true }).filter(({ id }) => !wanted || id === wanted)
    .flatMap(({ id }) => stockOfWarehouse(world, user, id))
  // The same goods in several warehouses become one row.
  return [...groupBy(stock, ({ hpid }) => hpid)].map(([hpid, places]) => ({
    hpid,
    msl: piecesOf(places),
    zj: exact(places.reduce((sum, { amount }) => sum + amount, 0)),
  }))
}

function categories(request: ServiceRequest, field: 'msl' | 'amount', rest: string) {
  const { query, world } = request
  const limit = world.trees.hplx.find(({ name }) => name === query.text('hplbname'))
  const goods = heldGoods(request).map(({ hpid, msl, zj }) => ({ lbid: byId(world.goods, hpid)?.lbid ?? 0, msl, amount: zj }))
    .filter(({ lbid }) => !query.has('hplbname') || (limit && isBelow(world, 'hplx', lbid, limit.index)))
  const sums = [...groupBy(goods, ({ lbid }) => lbid)].map(([lbid, items]) => ({
    rkcktype: treeNode(world, 'hplx', lbid)?.name ?? '未分配',
    [field]: exact(items.reduce((sum, item) => sum + item[field], 0)),
  })) as ({ rkcktype: string } & Record<typeof field, number>)[]
  const total = sums.reduce((sum, row) => sum + row[field], 0)
  const share = (row: typeof sums[number]) => ({ ...row, precent: percentage(row[field], total) })
  const rows = sums.sort((a, b) => b[field] - a[field])
  // With 12 categories the first nine keep their own part and the last three are added up. With
  // fewer than ten there is no rest and the field is null. The rows themselves still list all
  // categories.
  const others = rows.slice(RING_PARTS - 1).reduce((sum, row) => sum + row[field], 0)
  return page(rows.map(share), query, {
    [rest]: rows.length < RING_PARTS ? null : share({ rkcktype: '其他', [field]: exact(others) } as typeof sums[number]),
  })
}

/** Goods of the asked type with all that has moved them in or out of the asked warehouse. */
function goodsMovements({ query, user, world }: Pick<ServiceRequest, 'query' | 'user' | 'world'>) {
  const ckid = query.number('ckid')
  const movements = world.ledger.movements(ckid ? { ckid } : {})
    // Between two warehouses or two locations of his, goods stay in stock.
    .filter((entry) => mayUseWarehouse(user, entry.ckid) && entry.kind !== 'kw' && (ckid || entry.kind !== 'db'))
  // When one warehouse is asked for, 'db' movements stay in, since they do bring goods there or
  // take them away. Goods without movements get an empty list below.
  const byGoods = groupBy(movements, ({ hpid }) => hpid)
  return goodsOf(world, user).filter(({ lbid }) => isBelow(world, 'hplx', lbid, query.text('hplbindex')))
    .map((item) => ({ item, movements: byGoods.get(item.id) ?? [] }))
}

/** When the oldest of what is still there came in, if the oldest always leaves first. */
function oldestInStock(movements: Movement[]): string | undefined {
  let stock = piecesOf(movements)
  if (stock <= 0) return undefined
  // Walks back from the newest arrival until the arrivals cover the stock, so movements must come
  // oldest first. With arrivals of 10, 20 and 5 and 12 gone, 23 are left: minus 5 is 18, minus 20
  // is below 0, so the second arrival's date is the answer. `filter` copies, so `reverse` leaves
  // the caller's order intact.
  for (const { msl, date } of movements.filter(({ msl }) => msl > 0).reverse()) {
    stock = exact(stock - msl)
    if (stock <= 0) return date
  }
  return movements[0]?.date
}

function datedStock(world: World, user: User): { ckid: number; batch: Batch }[] {
  // The key joins goods and batch code, so two goods can use the same code without being mixed up.
  const batches = new Map(world.batches.map((batch) => [`${batch.hpid} ${batch.batchCode}`, batch]))
  return world.ledger.balances().filter(looksAfter(world, user)).flatMap(({ hpid, ckid, batchcode, msl }) => {
    const batch = msl > 0 && mayUseWarehouse(user, ckid) ? batches.get(`${hpid} ${batchcode}`) : undefined
    // Stock without a known batch or expiry date is left out. A batch can come up several times,
    // once for each balance; callers take only the smallest or largest days, so this changes
    // nothing.
    return batch?.expiredTime ? [{ ckid, batch }] : []
  })
}

function expiredDays(world: World, stock: { batch: Batch }[]): number {
  // Days since the batch that expired longest ago: -12 and 30 days left give 12. The leading 0
  // covers an empty list and stock that has not expired.
  return Math.max(0, ...stock.map(({ batch }) => -daysUntil(world, batch.expiredTime)))
}

function daysSince(world: World, time: string): number {
  return -daysUntil(world, time)
}
