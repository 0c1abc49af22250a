/*
 * Compares stock with its limits, and batch expiry dates with a notice period, to answer two
 * operations. stockWarnings builds a candidate for each warehouse with limits and, for users of
 * all warehouses, one for the total, then keeps those out of bounds; stockwarning narrows, counts
 * and pages them. validitywarning hands its parameters to expiryWarnings, which adds up batch
 * balances in the user's warehouses and asks noticeOf how early to report.
 */
import { exact } from '@/service/ledger'
import { contains, daysUntil, goodsOf, mayUseWarehouse, setting, warehousesOf } from '@/service/lookups'
import { ok, page } from '@/service/reply'
import type { Batch, Goods, User, World } from '@/service/world'
import { defineOperations } from './define'

/** Stock outside its limits: of an item in one warehouse, or of all its stock. */
interface Warning {
  item: Goods
  /** Missing for the whole stock. */
  ckid?: number
  ckmc: string
  kcsl: number
  kcxx: number | null
  kcsx: number | null
}

/**
 * Null means no limit on that side, and stock equal to its limit passes: with kcxx 5, a stock of 4
 * is low and 5 is not.
 */
const isLow = ({ kcsl, kcxx }: Warning) => kcxx !== null && kcsl < kcxx
const isHigh = ({ kcsl, kcsx }: Warning) => kcsx !== null && kcsl > kcsx

/** Everything that the user is warned of, in the order of the goods. */
export function stockWarnings(world: World, user: User, goods = goodsOf(world, user)): Warning[] {
  const warehouses = warehousesOf(world, user)
  return goods.filter(({ stopped }) => !stopped).flatMap((item) => {
    const warnings: Warning[] = warehouses.flatMap(({ id: ckid, ckName }) => {
      const limit = world.limits.find((entry) => entry.hpid === item.id && entry.ckid === ckid)
      if (!limit) return []
      const kcsl = world.ledger.stockOf({ hpid: item.id, ckid })
      return [{ item, ckid, ckmc: ckName, kcsl, kcxx: limit.lowerLimit, kcsx: limit.upperLimit }]
    })
    // The total would tell restricted users about warehouses closed to them. It is measured
    // against the item's own limits, not the sum of the warehouse limits.
    if (user.ckids === 'all') {
      const kcsl = world.ledger.stockOf({ hpid: item.id })
      warnings.push({ item, ckmc: '所有仓库', kcsl, kcxx: item.hpxx, kcsx: item.hpsx })
    }
    return warnings.filter((warning) => isLow(warning) || isHigh(warning))
  })
}

export const warningOperations = defineOperations({
  stockwarning({ query, user, world }) {
    const [type, hpid, ckids] = [query.text('stockwaringtype'), query.number('hpid'), query.ids('ckids')]
    const found = stockWarnings(world, user).filter((warning) => {
      const { item, ckid } = warning
      // Any type but '0' and '1' lets both kinds through, and hpid 0 means all goods. The row for
      // the total has no ckid, so choosing warehouses removes it.
      return (type === '0' ? isLow(warning) : type === '1' ? isHigh(warning) : true)
        && (!hpid || item.id === hpid)
        && (!ckids.length || (ckid !== undefined && ckids.includes(ckid)))
        && contains(query.text('hpcomplex'), item.hpmc, item.hpbm, item.ggxh)
    })
    // Counted over all that was found, not one page; a code out of bounds in two warehouses counts
    // 2.
    const counts = new Map<string, number>()
    for (const { item: { hpbm } } of found) if (hpbm) counts.set(hpbm, (counts.get(hpbm) ?? 0) + 1)

    const rows = found.map(({ item: { id, hpmc, hpbm }, ckid, ckmc, kcsl, kcxx, kcsx }) => {
      const last = world.ledger.movements({ hpid: id, ckid, kind: ['rk', 'ck'] }).at(-1)
      return {
        hpid: id, hpmc, hpbm, ckmc, kcsl, kcxx, kcsx,
        lastmvdh: last?.mvdh ?? '', lasttime: last?.date.replace(' ', 'T') ?? null,
      }
    })
    return page(rows, query, { groupDatas: [...counts].map(([groupname, total]) => ({ groupname, total })) })
  },

  validitywarning({ query, user, world }) {
    const data = expiryWarnings(world, user, query.number('hpid'), query.number('ckid'))
    return ok({ data, total: data.length })
  },
})

/** Batches of an item that expire soon or have expired, in all warehouses or in one. */
export function expiryWarnings(world: World, user: User, hpid: number, ckid = 0) {
  // Naming a warehouse does not bypass the user's rights: the filter runs in both cases.
  const places = world.ledger.balances(ckid ? { hpid, ckid } : { hpid }).filter((place) => mayUseWarehouse(user, place.ckid))
  return world.batches.filter((batch) => batch.hpid === hpid && batch.expiredTime).flatMap((batch) => {
    const kcsl = exact(places.reduce((sum, { batchcode, msl }) => sum + (batchcode === batch.batchCode ? msl : 0), 0))
    const daysLeft = daysUntil(world, batch.expiredTime)
    // The last day still counts as not expired: 0 days left gives isExpire false, while -3 gives
    // true with days 3.
    if (kcsl <= 0 || daysLeft > noticeOf(world, batch)) return []
    const { batchCode, expiredTime: expireTime } = batch
    return [{ batchCode, expireTime, kcsl, isExpire: daysLeft < 0, days: Math.abs(daysLeft) }]
  }).sort((a, b) => a.expireTime.localeCompare(b.expireTime))
}

/** How many days before it expires a batch is reported: after the share of its life that the company has set, or not before. */
function noticeOf(world: World, { productTime, expiredTime }: Batch): number {
  const percent = setting(world, '批次号规则', '有效期预警')
  // Today cancels out: made 60 days ago and expiring in 40 gives 40 - (-60) = 100.
  const life = daysUntil(world, expiredTime) - daysUntil(world, productTime)
  // With 75 percent and a life of 100 days the notice is 25 days. Without the setting or a
  // production date it is 0, so the batch appears on its last day.
  return percent && productTime ? life * (1 - Number(percent) / 100) : 0
}
