/*
 * Sums up trade and stock for the start page. One method gives the figures of today and yesterday
 * for four kinds of trade, together with today's stock counts; the other gives one row for each
 * warehouse. Both leave out what the user may not see. `stockOfWarehouse` is exported because the
 * stock analyses build on the same rows.
 */
import { parseTime } from '@/platform/dates'
import { stockAmount } from '@/service/amounts'
import { exact, piecesOf } from '@/service/ledger'
import { looksAfter, may, mayUseWarehouse, today, warehousesOf } from '@/service/lookups'
import { ok, page } from '@/service/reply'
import { type Figures, figuresOf, type TradeLine, tradeLines } from '@/service/trade'
import type { User, World } from '@/service/world'
import { defineOperations } from './define'

export const statisticsOperations = defineOperations({
  indexsummary({ user, world }) {
    const yesterday = new Date(world.now())
    // On the first of a month this sets day 0, which `Date` takes as the last day of the month
    // before.
    yesterday.setDate(yesterday.getDate() - 1)
    const days = { today: today(world), yesterday: parseTime(yesterday, '{y}-{m}-{d}')! }
    const summary: Record<string, unknown> = countedToday(world, user)
    for (const [name, day] of Object.entries(days)) {
      for (const trade of ['rk', 'ck', 'cg', 'sale'] as const) {
        const { count, amount, msl } = figuresOf(tradeLines(world, user, trade, { from: day, to: day }), user)
        // The keys are put together from day, trade and figure, such as `todayrkcount` or
        // `yesterdaysalezj`.
        summary[`${name}${trade}count`] = count
        summary[`${name}${trade}zj`] = amount
        summary[`${name}${trade}msl`] = msl
      }
    }
    return ok(summary)
  },

  /** `statisticstype` 0 what each warehouse holds, 1 and 2 what came in and went out today. */
  indexckmoveinorout({ query, user, world }) {
    // Type 0 and unknown types give undefined, which selects the stock held.
    const trade = ([undefined, 'rk', 'ck'] as const)[query.number('statisticstype')]
    const wanted = query.number('ckid')
    const rows = warehousesOf(world, user).filter(({ id }) => !wanted || id === wanted).map(({ id: ckid, ckName }) => {
      if (!trade) return { ckname: ckName, ckid, ...held(world, user, ckid) }
      const lines = tradeLines(world, user, trade, { from: today(world), ckid })
      // `count` has to follow the spread: it replaces the count from `figuresOf` with the number
      // of different goods.
      return { ckname: ckName, ckid, ...figuresOf(lines, user), count: goodsIn(lines) }
    })
    return page(rows, query)
  },
})

function goodsIn(lines: Pick<TradeLine, 'hpid'>[]): number {
  return new Set(lines.map(({ hpid }) => hpid)).size
}

/** The goods that a warehouse holds, with what they have cost. */
export function stockOfWarehouse(world: World, user: User, ckid: number) {
  return [...world.ledger.stockBy('hpid', { ckid })]
    .map(([hpid, msl]) => ({ hpid, msl }))
    .filter(({ msl }) => msl !== 0)
    .filter(looksAfter(world, user))
    .map((held) => ({ ...held, amount: may(user, 171) ? stockAmount(world, held.hpid, ckid) : 0 }))
}

function held(world: World, user: User, ckid: number): Figures {
  const stock = stockOfWarehouse(world, user, ckid)
  return {
    count: stock.length,
    msl: piecesOf(stock),
    amount: exact(stock.reduce((sum, { amount }) => sum + amount, 0)),
  }
}

/** Today's stock counts, with the gains and losses they found. */
function countedToday(world: World, user: User) {
  // A count is left out as a whole if the user does not look after one of its goods. The
  // differences below are filtered one by one, so they can include goods from such a count.
  const counts = world.stockCounts.filter(({ mvdt, ckid, lines }) =>
    mvdt.startsWith(today(world)) && mayUseWarehouse(user, ckid) && lines.every(looksAfter(world, user)))
  const differences = world.ledger.movements({ kind: 'pd', from: today(world), to: today(world) })
    .filter(({ ckid }) => mayUseWarehouse(user, ckid))
    .filter(looksAfter(world, user))
  // Gains and losses are kept apart, both as positive numbers: 3 found and 2 missing give 3 and 2,
  // not 1.
  const found = (sign: 1 | -1) => {
    const lines = differences.filter(({ msl }) => Math.sign(msl) === sign)
    return { goods: goodsIn(lines), msl: exact(lines.reduce((sum, { msl }) => sum + Math.abs(msl), 0)) }
  }
  const [gains, losses] = [found(1), found(-1)]
  return {
    ishavepd: counts.length > 0,
    pdcount: counts.length,
    pdmsl: new Set(counts.flatMap(({ lines }) => lines.map(({ hpid }) => hpid))).size,
    pycount: gains.goods,
    pymsl: gains.msl,
    pkcount: losses.goods,
    pkmsl: losses.msl,
  }
}
