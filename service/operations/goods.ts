/*
 * Serves the goods list, the master records and the batches of an item. The goods list filters
 * what goodsOf gives the user, sorts it, cuts out a page and then builds rows. In the master
 * records, prices and the stock amount are masked by right, so such a field holds either a figure
 * or the mask.
 */
import { stockAmountFor } from '@/service/amounts'
import { exact } from '@/service/ledger'
import {
  contains, goodsOf, goodsRows, hasTexts, isBelow, may, mayUseWarehouse, picturesOf, reservedStock, setting, stockFor, thumbnailOf,
  today, treeNode,
} from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { compare, ok, page, rowsOfPage, sorted } from '@/service/reply'
import type { Goods, User, World } from '@/service/world'
import { defineOperations } from './define'

export const goodsOperations = defineOperations({
  HpSelectItem({ query, user, world }) {
    const ckid = query.number('ckid')
    const found = sortGoods(goodsOf(world, user).filter((item) => isAskedFor(item, query, user, world)), query)
    // Rows are costly: only those of the page are made.
    const rows = goodsRows(world, user, rowsOfPage(found, query), { ckid, direc: query.number('direc') })
    return ok({ rows, total: found.length })
  },

  /** Master records, with the keys that the goods form reads. */
  hpDetailsQuery({ query, user, world }) {
    const hpid = query.number('hpid')
    // Without an item number all goods of the wanted state match: either the stopped ones or those
    // in use, not both at once.
    const found = goodsOf(world, user).filter(({ id, stopped }) => (!hpid || id === hpid) && stopped === query.flag('isStop'))
    return page(found.map((item) => goodsRecord(world, user, item)), query)
  },

  queryhpbatchinfo_1_0({ query, world }) {
    const hpid = query.number('hpid')
    const ckid = query.number('ckid')
    const stock = world.ledger.stockBy('batchcode', ckid ? { hpid, ckid } : { hpid })
    // Stock is joined before the last filter because that filter reads it. A batch that expires
    // today is still shown, as is one without an expiry day.
    const rows = world.batches
      .filter((batch) => batch.hpid === hpid && contains(query.text('batchno'), batch.batchCode))
      .filter(({ expiredTime }) => !query.flag('isNoShowExpired') || !expiredTime || expiredTime >= today(world))
      .map((batch) => ({ ...batch, stock: stock.get(batch.batchCode) ?? 0 }))
      .filter((batch) => !query.flag('isOnlyShowStock') || batch.stock > 0)
    return page(sorted(rows, query, ['productTime', 'batchCode', 'stock']), query, { data: null })
  },
})

function goodsRecord(world: World, user: User, item: Goods) {
  const [picture] = picturesOf(world, 0, item.id)
  const stock = stockFor(world, user, item.id, 0)
  const hidden = '******'
  return {
    id: item.id, hpmc: item.hpmc, ggxh: item.ggxh, hpbm: item.hpbm, hptbm: item.hptm, sccs: item.sccs,
    hplx: treeNode(world, 'hplx', item.lbid)?.name ?? '', lbid: item.lbid,
    jldw: item.jldw, jldW2: item.jldw2, bigNum: item.bigNum || null,
    rkckj: may(user, 158) ? item.rkckj : hidden, ckckj: may(user, 159) ? item.ckckj : hidden,
    kcsx: item.hpsx, kcxx: item.hpxx, yxq: item.yxq, bz: item.bz,
    kc: stock, bckkc: stock, canUseCount: exact(stock - (reservedStock(world, user, 0).get(item.id) ?? 0)),
    kcje: may(user, 120) ? stockAmountFor(world, user, item.id) : hidden,
    compressImageURL: thumbnailOf(picture?.path ?? ''), imageURL: picture?.path ?? '',
    isStartBatch: item.isStartBatch, isNeedSerialNo: item.isNeedSerialNo, isStop: item.stopped,
    res1: item.res1, res2: item.res2, res3: item.res3, res4: item.res4, res5: item.res5, res6: item.res6,
    res7: item.res7, res8: item.res8, resf1: item.resf1, resf2: item.resf2,
    resd1: item.resd1 || null, resd2: item.resd2 || null,
  }
}

function isAskedFor(item: Goods, query: Parameters, user: User, world: World): boolean {
  const ckid = query.number('ckid')
  if (item.stopped) return false
  if (!contains(query.text('hpcompplex'), item.hpmc, item.hpbm, item.ggxh)) return false
  if (!hasTexts(item, query)) return false
  if (!isBelow(world, 'hplx', item.lbid, query.text('lbIndex'))) return false
  // This looks for a balance entry in the warehouse, not for an amount; the next check asks for
  // stock above zero.
  if (query.flag('isOnlyShowSelectCkHp') && ckid && !world.ledger.balances({ hpid: item.id, ckid }).length) return false
  if (query.flag('ckkc') && stockFor(world, user, item.id, ckid) <= 0) return false
  // For a user limited to certain warehouses, this setting hides goods without a balance in any of
  // them.
  if (user.ckids !== 'all' && setting(world, '全局参数', '无仓库权限不允许查看货品') === '1'
    && !world.ledger.balances({ hpid: item.id }).some((place) => mayUseWarehouse(user, place.ckid))) return false
  // Limits are compared with the stock of all warehouses, whatever warehouse was chosen, and a
  // null limit never matches. With a lower limit of 10, a stock of 9 is listed and one of 10 is
  // not.
  switch (query.number('hpselecttype')) {
    case 1: return item.modified.slice(0, 10) === today(world) || hasMovedToday(world, item.id)
    case 2: return item.hpxx !== null && world.ledger.stockOf({ hpid: item.id }) < item.hpxx
    case 3: return item.hpsx !== null && world.ledger.stockOf({ hpid: item.id }) > item.hpsx
    default: return true
  }
}

function hasMovedToday(world: World, hpid: number): boolean {
  // Times compare as text: 2024-03-01 08:00:00 sorts after the bare day 2024-03-01, so a time of
  // today passes.
  return world.ledger.balances({ hpid }).some(({ lastIn, lastOut }) => lastIn >= today(world) || lastOut >= today(world))
}

/** Newest first, or by code. */
function sortGoods(goods: Goods[], query: Parameters): Goods[] {
  // Sorting happens in place, so the caller must pass an array of its own; here it is the result
  // of a filter.
  if (query.number('orderfiled') !== 1) return goods.sort((a, b) => b.id - a.id)
  const sign = query.number('dirction') === 2 ? -1 : 1
  return goods.sort((a, b) => sign * compare(a.hpbm, b.hpbm))
}
