/*
 * Answers queries about warehouses, their locations and the stock on them, without changing
 * anything. Names come from `world`, quantities and times from its ledger, which `stockOn` reads
 * for one location and `locationsWithStock` for a whole warehouse. Goods that lie on no location
 * are kept under `kwid` 0 and appear as a place named `UNSHELVED`.
 */
import { contains, locationsOf, mayUseWarehouse, warehousesOf } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { compare, insist, ok, page, sorted } from '@/service/reply'
import { placeName, UNSHELVED } from '@/service/unshelved'
import type { Location, User, World } from '@/service/world'
import { defineOperations } from './define'

/**
 * An entry for the client's choice lists only; no warehouse stands behind its id 0.
 */
const allWarehouses = { id: 0, ckName: '所有仓库' }

export const warehouseOperations = defineOperations({
  queryckrightcontrol({ query, user, world }) {
    const rows = warehousesOf(world, user, { stopped: query.flag('isshowstop') })
      .filter(({ ckName }) => contains(query.text('ckname'), ckName))
    return page(rows, query, { isAllCkright: user.ckids === 'all' })
  },

  queryck2({ query, world }) {
    const rows = world.warehouses.filter(({ ckName, stopped }) =>
      contains(query.text('ckname'), ckName) && (!stopped || query.flag('isshowstop')))
    return page(rows, query)
  },

  queryckinstock({ query, user, world }) {
    const rows = warehousesOf(world, user).filter(({ ckName }) => contains(query.text('str'), ckName))
    // A search by `str` is for real warehouses, so the entry for all of them comes only without
    // one.
    return page(query.has('str') ? rows : [allWarehouses, ...rows], query)
  },

  queryCk: ({ query, world }) => page(world.warehouses, query),

  appbindck({ query, user, world }) {
    const rows = warehousesOf(world, user)
    // With a single warehouse, "all" would mean the same as that one and is left out.
    return ok({ rows: query.flag('isAll') && rows.length > 1 ? [allWarehouses, ...rows] : rows })
  },

  queryckconf: ({ user, world }) =>
    ok({ isstartkw: world.features.isstratkw, isallckright: user.ckids === 'all' }),

  queryKw: ({ query, user, world }) => page(locationsOf(world, user, query), query),

  /** For putting away and taking down: locations with the stock of one item, `kwOprateType` 0 or 1. */
  querykwselect({ query, user, world }) {
    const hpid = query.number('hpid')
    const name = query.text('kwname')
    // When a code was scanned, the name has to match exactly: a scan of "A1" must not offer "A10"
    // too.
    const rows = locationsOf(world, user, query)
      .filter((location) => !query.flag('isscan') || !name || location.name === name)
      .map((location) => {
        const { msl, lastIn, lastShelved } = stockOn(world, location, hpid)
        // 0 reports when the item was last shelved there, other values when it last came in.
        const lastTime = query.number('kwOprateType') === 0 ? lastShelved : lastIn
        return { kwId: location.id, kwName: location.name, kwMsl: msl, lastTime }
      })
      .filter(({ kwMsl }) => !query.flag('isInStock') || kwMsl > 0)
    return page(query.has('sortrule') ? sorted(rows, query, ['kwName', 'kwMsl', 'lastTime']) : rows, query)
  },

  /** For document lines. What comes in gets a location or none; what goes out or is counted can lie on none, too. */
  querykwinfo({ query, user, world }) {
    const locations = locationsOf(world, user, query)
    const isIn = query.number('direction') === 1
    // The place without a location comes first, and not at all for direction 1.
    const rows = [...isIn ? [] : unshelvedIn(world, user, query), ...locations]
      .filter(({ name }) => !query.flag('isCompleteMatch') || name === query.text('kwname'))
      .map((location) => {
        const { msl, lastIn } = stockOn(world, location, query.number('hpid'))
        return { id: location.id, name: location.name, currNum: msl, time: lastIn }
      })
      .filter(({ currNum }) => !query.flag('isshowkcsl') || currNum > 0)
    return page(rows, query)
  },

  /** Proposes from which locations to take a quantity; without one, all that is there. */
  querykwsautoanalyresult({ query, user, world }) {
    const ckid = query.number('ckid')
    insist(mayUseWarehouse(user, ckid), '当前账号无此仓库权限')
    const places = locationsWithStock(world, ckid, query.number('hpid'))
    const orders: Record<number, (a: Place, b: Place) => number> = {
      1: (a, b) => compare(b.lastOut, a.lastOut),
      2: (a, b) => a.msl - b.msl,
      3: (a, b) => b.msl - a.msl,
      4: (a, b) => compare(a.firstIn, b.firstIn),
    }
    // An unknown or absent order falls back to 3, the fullest location first, which takes the
    // quantity from as few places as possible.
    places.sort(orders[query.number('kwStorageType')] ?? orders[3])
    // 0 or no quantity becomes Infinity, so the loop never runs out and lists the entire stock.
    let left = query.number('msl') || Infinity
    const rows = []
    // For 6 pieces and places with 5 and 3, the rows are 5 and 1: `left` goes from 6 to 1 to -2,
    // which ends the loop. If the stock falls short, the rows add up to less than was asked for.
    for (const { name, msl } of places) {
      if (left <= 0) break
      rows.push({ kwname: name, msl: Math.min(msl, left) })
      left -= msl
    }
    return ok({ rows })
  },
})

/** The place of goods that lie on no location, where there are some or nothing else. */
function unshelvedIn(world: World, user: User, query: Parameters): Location[] {
  const [ckid, hpid] = [query.number('ckid'), query.number('hpid')]
  // A warehouse with no locations offers this place even without stock, since otherwise there
  // would be nothing to choose.
  const isOffered = world.ledger.stockOf({ hpid, ckid, kwid: 0 }) > 0 || !world.locations.some((location) => location.ckid === ckid)
  return isOffered && mayUseWarehouse(user, ckid) && contains(query.text('kwname'), UNSHELVED)
    ? [{ id: 0, ckid, name: UNSHELVED, bz: '', stopped: false }]
    : []
}

interface Place { name: string; msl: number; lastOut: string; firstIn: string }

/**
 * Without an item (`hpid` 0) the ledger is not asked, and the location is listed with a stock of
 * 0.
 */
function stockOn(world: World, { id, ckid }: Location, hpid: number) {
  const balances = hpid ? world.ledger.balances({ hpid, ckid, kwid: id }) : []
  // Compares times as texts, which works only while they share a format that sorts by time.
  const latest = (times: string[]) => times.reduce((last, time) => (time > last ? time : last), '')
  return {
    msl: hpid ? world.ledger.stockOf({ hpid, ckid, kwid: id }) : 0,
    lastIn: latest(balances.map(({ lastIn }) => lastIn)),
    lastShelved: latest(balances.map(({ lastShelved }) => lastShelved)),
  }
}

/**
 * The ledger can hold several balances for one location. They are merged: 2 and 3 pieces become
 * one place with 5, the latest `lastOut` and the earliest `firstIn`, on which the orders 1 and 4
 * of the proposal depend.
 */
function locationsWithStock(world: World, ckid: number, hpid: number): Place[] {
  const places = new Map<number, Place>()
  for (const { kwid, msl, lastOut, firstIn } of world.ledger.balances({ hpid, ckid })) {
    const name = placeName(world, kwid)
    // Leaves out balances with nothing to take and those whose place has no name to propose.
    if (!name || msl <= 0) continue
    const place = places.get(kwid)
    if (!place) places.set(kwid, { name, msl, lastOut, firstIn })
    else {
      place.msl += msl
      if (lastOut > place.lastOut) place.lastOut = lastOut
      if (firstIn < place.firstIn) place.firstIn = firstIn
    }
  }
  return [...places.values()]
}
