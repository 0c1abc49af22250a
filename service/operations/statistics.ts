import { parseTime } from '@/platform/dates'
import { exact, type Movement, type MovementKind } from '@/service/ledger'
import { may, mayUseWarehouse, today, warehousesOf } from '@/service/lookups'
import { ok, page } from '@/service/reply'
import type { Order, User, World } from '@/service/world'
import { defineOperations } from './define'

interface Figures { count: number; zj: number; msl: number }

const money = (value: number) => Math.round(value * 100) / 100

export const statisticsOperations = defineOperations({
  indexsummary({ user, world }) {
    const yesterday = new Date(world.now())
    yesterday.setDate(yesterday.getDate() - 1)
    const days = { today: today(world), yesterday: parseTime(yesterday, '{y}-{m}-{d}')! }
    const summary: Record<string, unknown> = countedToday(world, user)
    for (const [name, day] of Object.entries(days)) {
      const kinds: Record<string, Figures> = {
        rk: moved(movementsOf(world, user, 'rk', day)),
        ck: moved(movementsOf(world, user, 'ck', day)),
        cg: ordered(world, user, 0, day),
        sale: ordered(world, user, 1, day),
      }
      for (const [kind, { count, zj, msl }] of Object.entries(kinds)) {
        summary[`${name}${kind}count`] = count
        summary[`${name}${kind}zj`] = may(user, 171) ? zj : 0
        summary[`${name}${kind}msl`] = msl
      }
    }
    return ok(summary)
  },

  /** `statisticstype` 0 what each warehouse holds, 1 and 2 what came in and went out today. */
  indexckmoveinorout({ query, user, world }) {
    const kind = ([undefined, 'rk', 'ck'] as const)[query.number('statisticstype')]
    const wanted = query.number('ckid')
    const rows = warehousesOf(world, user).filter(({ id }) => !wanted || id === wanted).map(({ id: ckid, ckName }) => {
      const { count, msl, zj } = kind
        ? moved(movementsOf(world, user, kind, today(world)).filter((entry) => entry.ckid === ckid), 'hpid')
        : held(world, ckid)
      return { ckname: ckName, ckid, count, msl, amount: may(user, 171) ? zj : 0 }
    })
    return page(rows, query)
  },
})

function movementsOf(world: World, user: User, kind: MovementKind, day: string): Movement[] {
  return world.ledger.movements({ kind, from: day, to: day }).filter(({ ckid }) => mayUseWarehouse(user, ckid))
}

/** Counts the documents of the movements, or their goods. */
function moved(movements: Movement[], counted: 'mid' | 'hpid' = 'mid'): Figures {
  return {
    count: new Set(movements.map((entry) => entry[counted])).size,
    msl: exact(movements.reduce((sum, { msl }) => sum + Math.abs(msl), 0)),
    zj: money(movements.reduce((sum, { msl, dj }) => sum + Math.abs(msl) * dj, 0)),
  }
}

function held(world: World, ckid: number): Figures {
  const stock = [...world.ledger.stockBy('hpid', { ckid })].filter(([, msl]) => msl !== 0)
  return {
    count: stock.length,
    msl: exact(stock.reduce((sum, [, msl]) => sum + msl, 0)),
    zj: money(stock.reduce((sum, [hpid, msl]) => sum + msl * world.ledger.averageCost(hpid, ckid), 0)),
  }
}

function ordered(world: World, user: User, dirc: Order['dirc'], day: string): Figures {
  const isRejected = 1
  const orders = world.orders.filter((order) =>
    order.dirc === dirc && order.status !== isRejected && order.sqdt.startsWith(day) && mayUseWarehouse(user, order.ckid))
  const lines = orders.flatMap((order) => order.lines)
  return {
    count: orders.length,
    msl: exact(lines.reduce((sum, { sl }) => sum + sl, 0)),
    zj: money(lines.reduce((sum, { taxzj }) => sum + taxzj, 0)),
  }
}

/** Today's stock counts, with the gains and losses they found. */
function countedToday(world: World, user: User) {
  const counts = world.stockCounts.filter(({ mvdt, ckid }) => mvdt.startsWith(today(world)) && mayUseWarehouse(user, ckid))
  const differences = movementsOf(world, user, 'pd', today(world))
  const gains = moved(differences.filter(({ msl }) => msl > 0), 'hpid')
  const losses = moved(differences.filter(({ msl }) => msl < 0), 'hpid')
  return {
    ishavepd: counts.length > 0,
    pdcount: counts.length,
    pdmsl: new Set(counts.flatMap(({ lines }) => lines.map(({ hpid }) => hpid))).size,
    pycount: gains.count,
    pymsl: gains.msl,
    pkcount: losses.count,
    pkmsl: losses.msl,
  }
}
