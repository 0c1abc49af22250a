/*
 * Moves goods between warehouse locations and keeps the locations themselves: listing, adding,
 * renaming and deleting them. Quantities are read from the world's ledger, where location 0 stands
 * for goods that lie on no location, so putting away, taking down and moving are one kind of
 * booking with different ends. A move is checked first, then `carried` splits it over the batches
 * at its source and the ledger books the result. Methods that change locations check the whole
 * request before they change anything, so a refused request leaves no half of it behind.
 */
import { exact, type NewMovement } from '@/service/ledger'
import {
  byId, contains, goodsOf, goodsRows, locationsOf, mayUseWarehouse, shownIn, timestamp, warehouseName,
} from '@/service/lookups'
import { compare, insist, ok, page, rowsOfPage } from '@/service/reply'
import type { Goods, Location, StockDocument, Transfer, World } from '@/service/world'
import { defineOperations, type ServiceRequest } from './define'
import { completeAddress } from './pictures'

const works: Record<number, { name: string; shortage: string }> = {
  1: { name: '上架', shortage: '上架数量不能大于未上架数!' },
  2: { name: '下架', shortage: '下架数量不能大于库位库存!' },
  3: { name: '移库', shortage: '移库数量不能大于库位库存!' },
}

export const shelfOperations = defineOperations({
  /** `kwOprateType` 0: goods that lie on no location; 1 and 2: goods that lie on one. */
  appkwoprateinit({ query, user, world }) {
    const ckid = query.number('ckid')
    insist(!ckid || mayUseWarehouse(user, ckid), '当前账号无此仓库权限')
    const isPuttingAway = query.number('kwOprateType') === 0
    // Goods, then place, then quantity. The place is a location when one warehouse is asked for,
    // and a warehouse otherwise. Batches in the same place add up: 5 and 3 give 8.
    const places = new Map<number, Map<number, number>>()
    for (const balance of world.ledger.balances(ckid ? { ckid } : {})) {
      if ((balance.kwid === 0) !== isPuttingAway || !mayUseWarehouse(user, balance.ckid)) continue
      const held = places.get(balance.hpid) ?? new Map<number, number>()
      const place = ckid ? balance.kwid : balance.ckid
      places.set(balance.hpid, held.set(place, exact((held.get(place) ?? 0) + balance.msl)))
    }
    // Goods whose batches cancel out in each place, such as 4 and -4, are not listed.
    const rows = goodsOf(world, user).filter(({ id, hpmc, hpbm, ggxh, hptm }) =>
      [...places.get(id)?.values() ?? []].some((msl) => msl !== 0)
      && contains(query.text('comlexserch'), hpmc, hpbm, ggxh, hptm))
    return ok({
      rows: shownGoods({ world, user }, rowsOfPage(rows, query)).map((goods) => {
        const held = [...places.get(goods.hpid)!].filter(([, msl]) => msl !== 0)
        // Place 0 comes up when goods on no location are listed for one warehouse. There is no
        // location to name then, so it gives no detail, but `msl` still counts it.
        const details = held.filter(([place]) => place).map(([place, msl]) => ckid
          ? { name: byId(world.locations, place)?.name ?? '', kwid: place, msl }
          : { name: warehouseName(world, place), ckid: place, msl })
        return {
          ...goods,
          msl: exact(held.reduce((sum, [, msl]) => sum + msl, 0)),
          details: details.sort((a, b) => compare(a.name, b.name)),
        }
      }),
      total: rows.length,
    })
  },

  // Turns the three kinds of work into one move between two ends: type 1 goes from 0 to `kwid`,
  // type 2 from `kwid` to 0, type 3 from `kwid` to `movekwid`.
  kwopreate({ query, user, world }) {
    const [ckid, hpid, msl] = [query.number('ckid'), query.number('hpid'), query.number('msl')]
    const type = query.number('opratetype')
    const work = works[type]
    insist(work, '操作类型不存在')
    insist(mayUseWarehouse(user, ckid), '当前账号无此仓库权限')
    insist(byId(world.goods, hpid), '货品不存在')
    insist(msl > 0, '数量必须大于0')
    const kwid = locationIn(world, ckid, query.number('kwid'))
    const from = type === 1 ? 0 : kwid
    const to = type === 1 ? kwid : type === 2 ? 0 : locationIn(world, ckid, query.number('movekwid'))
    insist(from !== to, '上架库位与下架库位不能相同')
    // `carried` takes what it finds and does not report a rest, so this check has to come first,
    // or a move could be booked short.
    insist(world.ledger.stockOf({ hpid, ckid, kwid: from }) >= msl, work.shortage)
    world.ledger.book(...carried(world, { hpid, ckid, from, to, msl, name: work.name }))
    return ok()
  },

  appkwinfoprofile({ query, user, world }) {
    const rows = locationsOf(world, user, query)
      .map((location) => {
        const held = [...goodsOn(world, location).values()]
        return {
          kwid: location.id,
          kwname: location.name,
          kwhpcondition: held.length ? `${held.length} 种货品，共 ${exact(held.reduce((sum, msl) => sum + msl, 0))}` : '',
          isoccupy: held.length > 0,
        }
      })
    // Counted over all rows, not just the page shown. One occupied location of three gives 33%;
    // with no locations the share is 0% and nothing is divided by zero.
    const occupied = rows.filter(({ isoccupy }) => isoccupy).length
    return page(rows, query, {
      occupykwstotal: occupied,
      occupyprofit: `${rows.length ? Math.round(occupied / rows.length * 100) : 0}%`,
    })
  },

  appkwdetail(request) {
    const { query, user, world } = request
    const location = byId(world.locations, query.number('kwid'))
    insist(location && mayUseWarehouse(user, location.ckid), '库位不存在')
    const held = goodsOn(world, location)
    const goods = goodsOf(world, user).filter(({ id }) => held.has(id))
    // Without a page size all goods go on one page, and a page index below 1 counts as 1. Page 2
    // with size 20 starts at offset 20.
    const size = query.number('kwhppagesize') || goods.length
    const start = (Math.max(1, query.number('kwhppageindex')) - 1) * size
    return ok({
      kwname: location.name,
      note: location.bz,
      kwhptotal: goods.length,
      kwhprows: shownGoods({ world, user }, goods.slice(start, start + size)).map(({ compressurl, ...row }) => ({
        ...row,
        compressurl: compressurl && completeAddress(request, compressurl),
        kwmsl: held.get(row.hpid),
      })),
    })
  },

  getKWInfo({ query, user, world }) {
    const rows = locationsOf(world, user, query)
    const shown = rowsOfPage(rows, query).map(({ id, name, bz }) => ({ kwid: id, kwname: name, note: bz }))
    return ok({ appKwinfoReponseRows: shown, total: rows.length })
  },

  addKW({ query, user, world }) {
    const warehouse = world.warehouses.find(({ ckName }) => ckName === query.text('ckname'))
    insist(warehouse && mayUseWarehouse(user, warehouse.id), '仓库不存在')
    const names = query.list('kws').map((name) => String(name).trim())
    insist(names.length > 0, '库位名不能为空')
    // Each name is compared with the stored locations and with the names before it in the request,
    // so A1, A1 is refused at the second. Adding starts only after all names have passed.
    names.forEach((name, place) => insistOnNewName(world, { name, ckid: warehouse.id }, names.slice(0, place)))
    for (const name of names) {
      world.locations.push({ id: world.nextId(), ckid: warehouse.id, name, bz: query.text('note'), stopped: false })
    }
    return ok()
  },

  updateKW({ query, user, world }) {
    const location = byId(world.locations, query.number('id'))
    insist(location && mayUseWarehouse(user, location.ckid), '库位不存在')
    // The warehouse name is only compared, never stored: a location stays in its warehouse.
    insist(byId(world.warehouses, location.ckid)?.ckName === query.text('ckname'), '库位不属于该仓库')
    const name = String(query.list('kws')[0] ?? '').trim()
    // The spread brings the location's own id along, so keeping the name and changing just the
    // note is not refused as a duplicate.
    insistOnNewName(world, { ...location, name })
    Object.assign(location, { name, bz: query.text('note') })
    return ok()
  },

  deleteKW({ body, user, world }) {
    // A body that is not a list counts as an empty one: nothing is deleted and the answer is still
    // ok.
    const ids = (Array.isArray(body) ? body : []).map(Number)
    const locations = ids.map((id) => byId(world.locations, id))
    for (const location of locations) {
      insist(location && mayUseWarehouse(user, location.ckid), '库位不存在')
      insist(goodsOn(world, location).size === 0, '库位上还有货品，不能删除')
      const waiting = waitingFor(world, location)
      // The message is built before `insist` runs, also when nothing is waiting, hence the `?.`.
      insist(!waiting, `${waiting?.mvdh}使用了库位${location.name}，不能删除`)
    }
    for (const id of ids) closeLocation(world, id)
    world.locations = world.locations.filter(({ id }) => !ids.includes(id))
    return ok()
  },
})

/**
 * Hands the id back so that a caller can check and use it in one expression. A location of another
 * warehouse is refused, which keeps both ends of a move inside `ckid`.
 */
function locationIn(world: World, ckid: number, id: number): number {
  const location = byId(world.locations, id)
  insist(location, '库位不存在')
  insist(location.ckid === ckid, '库位不属于该仓库')
  return id
}

/**
 * `from` and `to` are locations of the same warehouse, or 0 for none. `msl` is positive; the sign
 * is set on each movement.
 */
interface Carriage { hpid: number; ckid: number; from: number; to: number; msl: number; name: string }

/** What lay there first is taken first, and keeps its batch, project and serial numbers. */
function carried(world: World, { hpid, ckid, from, to, msl, name }: Carriage): NewMovement[] {
  const stock = world.ledger.balances({ hpid, ckid, kwid: from })
    .filter((balance) => balance.msl > 0)
    .sort((a, b) => compare(a.firstIn || a.lastShelved, b.firstIn || b.lastShelved))
  const date = timestamp(world)
  let left = msl
  // `left` is shared by the callbacks, so the sorted order decides which batches are used. To move
  // 8 from balances of 5 and 6, the first gives 5 and the second 3, which makes four movements.
  // Each pair adds up to 0, so the warehouse's total stays the same.
  return stock.flatMap(({ batchcode, projectid, msl: available }): NewMovement[] => {
    const taken = Math.min(available, left)
    if (taken <= 0) return []
    left = exact(left - taken)
    const serialNos = world.ledger.serialNos({ hpid, ckid, kwid: from, batchcode, projectid }).slice(0, taken)
    const common = { hpid, ckid, batchcode, projectid, serialNos, date, kind: 'kw' as const, dactype: name }
    return [{ ...common, kwid: from, msl: -taken }, { ...common, kwid: to, msl: taken }]
  })
}

/** An unfinished document that takes goods from a location, or brings some there. */
function waitingFor({ stockDocuments, transfers }: World, { id }: Location): StockDocument | Transfer | undefined {
  const isHere = ({ kwid }: { kwid: number }) => kwid === id
  // Status 4 and `actStatus` 1 count as finished. A transfer line can name several locations at
  // either end, so both lists are searched.
  return stockDocuments.find(({ status, lines }) => status !== 4 && lines.some(isHere))
    ?? transfers.find(({ actStatus, lines }) => actStatus !== 1 && lines.some(({ from, to }) => [...from, ...to].some(isHere)))
}

/** What a finished document had taken from it lies on none when it comes back. */
function closeLocation({ ledger, stockDocuments }: World, id: number): void {
  ledger.closeLocation(id)
  // This touches lines of documents in any status, so `waitingFor` must have ruled out the
  // unfinished ones before.
  for (const line of stockDocuments.flatMap(({ lines }) => lines)) if (line.kwid === id) line.kwid = 0
}

/**
 * Goods id to quantity at one location, without those that add up to 0. A negative quantity stays
 * in, so it also makes the location count as occupied and blocks its deletion.
 */
function goodsOn(world: World, { id: kwid, ckid }: Location): Map<number, number> {
  return new Map([...world.ledger.stockBy('hpid', { ckid, kwid })].filter(([, msl]) => msl !== 0))
}

/**
 * Names have to be unique within a warehouse only. For a new location `id` is undefined, so no
 * stored location is exempt from the comparison.
 */
function insistOnNewName(world: World, { id, ckid, name }: Partial<Location>, others: string[] = []): void {
  insist(name, '库位名不能为空')
  insist(
    !others.includes(name) && !world.locations.some((other) => other.ckid === ckid && other.name === name && other.id !== id),
    '库位名称已存在',
  )
}

interface ShownGoods { hpid: number; hpmc: string; hpbm: string; ggxh: string; compressurl: string | null; [field: string]: unknown }

function shownGoods({ world, user }: Pick<ServiceRequest, 'world' | 'user'>, goods: Goods[]): ShownGoods[] {
  // Rows and goods are matched by position, so `goodsRows` has to return one row for each of the
  // goods, in the same order.
  return goodsRows(world, user, goods).map((row, place) => {
    const { id: hpid, hpmc, hpbm, ggxh } = goods[place]!
    const picture = String(row.CompressImageURL) || null
    return { hpid, hpmc, hpbm, ggxh, compressurl: picture, imageurl: String(row.ImageURL) || null, ...shownIn(row) }
  })
}
