import { contains, goodsRows, isBelow, mayUseWarehouse, setting, stockFor, today } from '../lookups'
import { ok, page } from '../reply'
import type { Parameters } from '../parameters'
import type { Goods, User, World } from '../world'
import { defineOperations } from './define'

const textFields = [
  'hpmc', 'ggxh', 'hpbm', 'hptm', 'sccs', 'res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'resd1', 'resd2',
] as const

export const goodsOperations = defineOperations({
  HpSelectItem({ query, user, world }) {
    const ckid = query.number('ckid')
    const found = sortGoods(world.goods.filter((item) => isAskedFor(item, query, user, world)), query)
    const size = query.number('pagesize') || found.length
    const start = (Math.max(1, query.number('page')) - 1) * size
    // Rows are costly: only those of the page are made.
    const rows = goodsRows(world, user, found.slice(start, start + size), { ckid, direc: query.number('direc') })
    return ok({ rows, total: found.length })
  },

  queryhpbatchinfo_1_0({ query, world }) {
    const hpid = query.number('hpid')
    const ckid = query.number('ckid')
    const stock = world.ledger.stockBy('batchcode', ckid ? { hpid, ckid } : { hpid })
    const rows = world.batches
      .filter((batch) => batch.hpid === hpid && contains(query.text('batchno'), batch.batchCode))
      .filter(({ expiredTime }) => !query.flag('isNoShowExpired') || !expiredTime || expiredTime >= today(world))
      .map((batch) => ({ ...batch, stock: stock.get(batch.batchCode) ?? 0 }))
      .filter((batch) => !query.flag('isOnlyShowStock') || batch.stock > 0)
    const field = (['batchCode', 'stock'] as const).find((key) => key === query.text('sortfiled')) ?? 'productTime'
    const sign = query.text('sortrule') === 'descending' ? -1 : 1
    rows.sort((a, b) => sign * (a[field] < b[field] ? -1 : a[field] > b[field] ? 1 : 0))
    return page(rows, query, { data: null })
  },
})

function isAskedFor(item: Goods, query: Parameters, user: User, world: World): boolean {
  const ckid = query.number('ckid')
  if (item.stopped) return false
  if (!contains(query.text('hpcompplex'), item.hpmc, item.hpbm, item.ggxh)) return false
  if (!textFields.every((field) => contains(query.text(field), item[field]))) return false
  if (!isBelow(world, 'hplx', item.lbid, query.text('lbIndex'))) return false
  if (query.flag('isOnlyShowSelectCkHp') && ckid && !world.ledger.balances({ hpid: item.id, ckid }).length) return false
  if (query.flag('ckkc') && stockFor(world, user, item.id, ckid) <= 0) return false
  if (user.ckids !== 'all' && setting(world, '全局参数', '无仓库权限不允许查看货品') === '1'
    && !world.ledger.balances({ hpid: item.id }).some((place) => mayUseWarehouse(user, place.ckid))) return false
  switch (query.number('hpselecttype')) {
    case 1: return item.modified.slice(0, 10) === today(world) || hasMovedToday(world, item.id)
    case 2: return item.hpxx !== null && world.ledger.stockOf({ hpid: item.id }) < item.hpxx
    case 3: return item.hpsx !== null && world.ledger.stockOf({ hpid: item.id }) > item.hpsx
    default: return true
  }
}

function hasMovedToday(world: World, hpid: number): boolean {
  return world.ledger.balances({ hpid }).some(({ lastIn, lastOut }) => lastIn >= today(world) || lastOut >= today(world))
}

/** Newest first, or by code. */
function sortGoods(goods: Goods[], query: Parameters): Goods[] {
  if (query.number('orderfiled') !== 1) return goods.sort((a, b) => b.id - a.id)
  const sign = query.number('dirction') === 2 ? -1 : 1
  return goods.sort((a, b) => sign * (a.hpbm < b.hpbm ? -1 : a.hpbm > b.hpbm ? 1 : 0))
}
