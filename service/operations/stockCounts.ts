/*
 * Takes in stock counts of a warehouse, lists them, shows the gains and losses of one, and deletes
 * them. A new count goes from the form's rows through readLines to a comparison with the ledger;
 * if the books still stand as the counter saw them, it is stored in world.stockCounts and handed
 * to bookCount. In a line, msl is what was counted and zmsl what the books held. Listing, detail
 * and deletion share isSeen, so a count the user may not see is treated as absent.
 */
import { bookCount, documentNumber } from '@/service/booking'
import { isKnownBatch, readDay } from '@/service/documentEntry'
import { exact } from '@/service/ledger'
import {
  byId, contains, creatorOf, goodsRows, insistOnRight, isWithin, mayUseWarehouse, shownIn, timestamp, today, warehouseName,
} from '@/service/lookups'
import type { Fields, Parameters } from '@/service/parameters'
import { insistOnMissing, insistOnPresent } from '@/service/presence'
import { capitalised, compare, insist, ok, page, refuse } from '@/service/reply'
import { placeName, placeNamed } from '@/service/unshelved'
import { sees, viewRights } from '@/service/viewRights'
import type { CountLine, StockCount, User, World } from '@/service/world'
import { defineOperations, type ServiceRequest } from './define'

export const stockCountOperations = defineOperations({
  /** Books what differs from the books, provided that whoever counted has seen them as they are now. */
  addPd({ query, user, world }) {
    insistOnRight(user, 51)
    const warehouse = byId(world.warehouses, query.number('ckid'))
    insist(warehouse, '请选择仓库')
    insist(!warehouse.stopped, `仓库${warehouse.ckName}已停用`)
    insist(mayUseWarehouse(user, warehouse.id), '当前账号无此仓库权限')
    const mvdt = readDay(query.text('mvdt'))
    // An empty day and one after today are refused alike; today itself is accepted.
    insist(mvdt && mvdt <= today(world), '单据日期有误')
    // A number typed in is kept without its surrounding blanks, and a blank one is replaced by a
    // generated number. Both kinds pass the check for duplicates below.
    const mvdh = query.text('mvdh').trim() || documentNumber(world, 'PD-', mvdt)
    insist(!world.stockCounts.some((count) => count.mvdh === mvdh), `单据编号${mvdh}已存在`)

    const lines = readLines(world, warehouse.id, query)
    // Here msl is what the books hold now, not the counted line.msl. A line whose zmsl differs
    // from it was counted against other figures.
    const outdated = lines.flatMap((line) => {
      const { hpid, kwid, batchcode } = line
      const msl = bookQuantity(world, warehouse.id, line)
      // Must run before the comparison. With 10 of a batch in the warehouse and 4 of them in this
      // place, a form that sends zmsl 10 and a counted 3 gets zmsl 4, so the line shows a loss of
      // 1 and is not reported as outdated.
      if (isOfWholeBatch(world, warehouse.id, line)) line.zmsl = msl
      return msl === line.zmsl ? [] : [{ hpid, msl, kws: placeName(world, kwid), batchcode }]
    })
    // Nothing is stored or booked yet, so the form can be saved again with the current book
    // quantities that the rows carry.
    if (outdated.length) {
      return refuse(`盘点期间有${outdated.length}条货品的账面数已变化，请核对后重新保存`, '-1', { rows: outdated })
    }

    const count: StockCount = {
      id: world.nextId(), mvdh, mvdt, ckid: warehouse.id, jbr: '', bz: query.text('bz'), lrrid: user.id,
      lrsj: timestamp(world), shyj: '', shr: '', shsj: '', custom: {}, lines,
    }
    world.stockCounts.push(count)
    bookCount(world, count)
    return ok(count.id, { msg: '保存成功' })
  },

  apppdhistoryquery({ query, user, world }) {
    // Latest day first; counts of the same day follow by falling id, which keeps their order
    // fixed.
    const found = world.stockCounts
      .filter((count) => matches(world, user, count, query))
      .toSorted((one, other) => compare(other.mvdt, one.mvdt) || other.id - one.id)
    return capitalised(page(found.map(({ id, mvdh, mvdt, lrrid, lrsj, ckid, bz, lines }) => ({
      id, mvdh, mvdt, lrsj, bz, lrr: creatorOf(world, { lrrid }),
      ckName: warehouseName(world, ckid), itemcount: lines.length, imageurls: [],
    })), query))
  },

  getapppddetails(request) {
    const { query, user, world } = request
    const { ckid, lines } = countIn(request, query.number('mid'))
    // Goods, rows and differences run parallel to lines, so the index called place below finds the
    // goods of a line.
    const goods = lines.map(({ hpid }) => byId(world.goods, hpid)!)
    const rows = goodsRows(world, user, goods, { ckid, direc: 3 })
    // Counted minus booked: 7 counted against 10 gives -3, a loss that sumpkmsl adds as 3. Lines
    // without a difference are neither gain nor loss.
    const differences = lines.map(({ msl, zmsl }) => exact(msl - zmsl))
    const gains = differences.filter((difference) => difference > 0)
    const losses = differences.filter((difference) => difference < 0)
    const sum = (figures: number[]) => exact(Math.abs(figures.reduce((total, figure) => total + figure, 0)))
    return page(lines.map(({ hpid, kwid, batchcode, zmsl, msl, bz }, place) => {
      const { HPMC, HPBM, GGXH, JLDW, ImageURL } = rows[place]!
      return {
        hpid, HPMC, HPBM, GGXH, JLDW, ImageURL, Zmsl: zmsl, Atkc: msl, KWS: placeName(world, kwid), batchcode,
        note: bz, ...shownIn(rows[place], 'hpdres'),
      }
    }), query, {
      sumpykindsmsl: gains.length, sumpymsl: sum(gains), sumpkkindsmsl: losses.length, sumpkmsl: sum(losses),
    })
  },

  appdelPd(request) {
    const { query, user, world } = request
    insistOnRight(user, 53)
    const counts = query.ids('mids').map((id) => countIn(request, id))
    // All counts are checked before the first is unbooked, so a refusal leaves the ledger as it
    // was.
    for (const count of counts) {
      insistOnPresent(world, { kind: 'pd', mid: count.id, mvdh: count.mvdh })
      insistOnMissing(world, count)
    }
    for (const { id } of counts) world.ledger.unbook('pd', id)
    world.stockCounts = world.stockCounts.filter((count) => !counts.includes(count))
    return ok(null, { msg: '删除成功' })
  },
})

/** What the books hold in the place, and of the batch, that was counted. */
function bookQuantity(world: World, ckid: number, { hpid, kwid, batchcode }: CountLine): number {
  // Spreading an empty string adds no key, so a line without a place name or a batch asks for the
  // stock without that restriction.
  return world.ledger.stockOf({ hpid, ckid, ...placeName(world, kwid) && { kwid }, ...batchcode && { batchcode } })
}

/**
 * Forms know the stock of a batch, and not how much of it lies in one place. They fill it in as counted, too: that still has to be
 * looked at.
 */
function isOfWholeBatch(world: World, ckid: number, { hpid, batchcode, zmsl, msl }: CountLine): boolean {
  // Equal msl and zmsl are left alone: a batch stock of 10 sent as both, for a place that holds 4,
  // is reported as outdated.
  return batchcode !== '' && msl !== zmsl && zmsl === world.ledger.stockOf({ hpid, ckid, batchcode })
}

function readLines(world: World, ckid: number, query: Parameters): CountLine[] {
  const rows = query.list<Fields>('pddetails')
  insist(rows.length, '请选择货品')
  const counted = new Set<string>()
  return rows.map((row) => {
    const item = byId(world.goods, Number(row.hpid))
    insist(item, '货品不存在')
    const msl = Number(row.pdsl)
    // Number('') is 0, so an empty field has to be refused by its text. A missing field or one
    // with letters gives NaN, which fails msl >= 0. A counted 0 is valid.
    insist(row.pdsl !== '' && msl >= 0, `${item.hpmc}：请填写数量`)
    const { kwid } = placeNamed(world, ckid, row.kws)
    const batchcode = String(row.batchcode ?? '')
    insist(!batchcode || isKnownBatch(world, item, batchcode), `${item.hpmc}：批次${batchcode}不存在`)
    // Two lines for the same place and batch would both be compared with the same book quantity: 6
    // and 4 counted against 10 would show losses of 4 and 6 where nothing is missing.
    const place = [item.id, kwid, batchcode].join('|')
    insist(!counted.has(place), `${item.hpmc}：同一库位、批次重复盘点`)
    counted.add(place)
    return {
      hpid: item.id, kwid, batchcode, zmsl: exact(Number(row.zmsl)), msl: exact(msl), bz: String(row.bz ?? ''),
    }
  })
}

function countIn({ user, world }: ServiceRequest, id: number): StockCount {
  const count = byId(world.stockCounts, id)
  // A missing count and one out of the user's sight get the same answer.
  insist(count && isSeen(world, user, count), '单据不存在')
  return count
}

function isSeen(world: World, user: User, count: StockCount): boolean {
  return mayUseWarehouse(user, count.ckid) && sees(world, user, viewRights.counts, count)
}

function matches(world: World, user: User, count: StockCount, query: Parameters): boolean {
  const { mvdh, mvdt, ckid, jbr, bz, lrrid } = count
  if (!isSeen(world, user, count) || (query.flag('ismydoc') && lrrid !== user.id)) return false
  const creater = creatorOf(world, count)
  // The general search text is tried on number and creator together, whereas the texts for single
  // fields must all fit. Warehouse and day restrict the list when the query carries them.
  return contains(query.text('complexfiled'), mvdh, creater)
    && Object.entries({ mvdh, creater, jbr, bz }).every(([field, value]) => contains(query.text(field), value))
    && (!query.has('ckid') || query.number('ckid') === ckid)
    && (!query.has('appointedday') || query.text('appointedday') === mvdt)
    && isWithin(mvdt, query, 'startmvdt', 'endmvdt')
}
