/*
 * Computes trends, shares by type, rankings and comparisons with earlier periods. Each handler
 * takes its lines from tradeLines for one kind of trade (rk, ck, cg or sale), groups or filters
 * them and lets figuresOf add them up for the user. Dates are handled as text: a prefix of seven
 * characters names a month and one of ten a day, so grouping is a slice and the order of the texts
 * is the order in time.
 */
import { parseTime } from '@/platform/dates'
import { subtr } from '@/platform/decimal'
import { money } from '@/service/ledger'
import { departmentName, timestamp } from '@/service/lookups'
import { compare, ok, page, rowsOfPage, sorted } from '@/service/reply'
import { figuresOf, groupBy, monthsAgo, periodOf, type Trade, type TradeLine, tradeLines } from '@/service/trade'
import type { World } from '@/service/world'
import { defineOperations, type ServiceRequest } from './define'

const sortRules = ['msl', 'amount', 'count'] as const
/** The measures of a trend, by their code. */
const measures = ['count', 'msl', 'amount'] as const

/** Analyses of stock-in, stock-out, purchase and sales. */
export const tradeAnalysisOperations = defineOperations({
  apprkckinfotendencyanalyse: (request) => trend(request, request.query.number('rkcktype') === 2 ? 'ck' : 'rk'),
  appsaleinfotendecncyanalyse: (request) => trend(request, request.query.number('saletype') === 2 ? 'sale' : 'cg'),

  /** Days or months on which something happened, the latest first; with `selecttime`, that one and those before it. */
  appdailyandmonthdetail({ query, user, world }) {
    // The code is the index: 0 and 1 give rk, 2 ck, 3 sale and 4 cg; any other value falls back to
    // rk.
    const trade = (['rk', 'rk', 'ck', 'sale', 'cg'] as const)[query.number('statisticstype')] ?? 'rk'
    const length = query.number('timetype') === 1 ? 7 : 10
    // '9999' sorts after the periods in use, so without selecttime none is cut off. A given
    // selecttime has to be as long as the period names to be included itself.
    const last = query.text('selecttime') || '9999'
    const periods = groupBy(tradeLines(world, user, trade, { ckid: query.number('ckid') }), ({ date }) => date.slice(0, length))
    const rows = [...periods].filter(([name]) => name <= last).sort(([a], [b]) => compare(b, a))
    // Paging comes before the sums, so figures are computed just for the periods on the page.
    return ok({
      rows: rowsOfPage(rows, query).map(([mvddt, lines]) => {
        const { count, ...sums } = figuresOf(lines, user)
        return { mvddt, strokecount: count, ...sums }
      }),
    })
  },

  apprkckdactypeanalyse({ query, user, world }) {
    const lines = tradeLines(world, user, query.number('rktype') === 2 ? 'ck' : 'rk', {
      ...periodOf(world, query.number('timetype')), ckid: query.number('ckid'),
    }).filter(({ type }) => !query.has('dactype') || type === query.text('dactype'))
    const types = [...groupBy(lines, ({ type }) => type)].map(([name, group]) => ({ name, ...figuresOf(group, user) }))
    const shares = (measure: typeof measures[number]) => {
      // The total is taken before the list is cut, so shares refer to all types: with 50, 30 and
      // 20 and a count of 2, the result is 50.00% and 30.00%, not 62.50% and 37.50%. A count of 0
      // means no limit.
      const total = types.reduce((sum, type) => sum + type[measure], 0)
      return types.filter((type) => type[measure] !== 0)
        .sort((a, b) => b[measure] - a[measure])
        .slice(0, query.number('count') || undefined)
        .map((type) => ({ name: type.name, value: type[measure], precent: percentage(type[measure], total) }))
    }
    return ok({ countmovemdatas: shares('count'), mslmovemdatas: shares('msl'), amountmovemdatas: shares('amount') })
  },

  apprkckhprank(request) {
    const { query, world } = request
    // The position is the statisticstype that selects the grouping: 0 goods, 1 type, 2 dwName.
    const names = [goodsName(world), ({ type }: TradeLine) => type, ({ dwName }: TradeLine) => dwName]
    return ranking(request, query.number('rkcktype') === 2 ? 'ck' : 'rk', names)
  },

  salehprank(request) {
    const { query, world } = request
    const department = ({ depid }: TradeLine) => departmentName(world, depid)
    // Here statisticstype 1 is dwName, 2 the department and 3 jbr, unlike in the ranking of stock
    // documents.
    const names = [goodsName(world), ({ dwName }: TradeLine) => dwName, department, ({ jbr }: TradeLine) => jbr]
    return ranking(request, query.number('saletype') === 2 ? 'sale' : 'cg', names)
  },

  appckprofitanalyse({ query, user, world }) {
    const sums = comparedSums(world, (from, to) => {
      const lines = tradeLines(world, user, 'ck', { from, to, ckid: query.number('ckid') })
      // The amount is replaced by amount less cost so that figuresOf can add up profit as well.
      // Lines that are not ranked count towards zj but not towards profit.
      const earned = lines.filter(({ isRanked }) => isRanked).map((line) => ({ ...line, amount: subtr(line.amount, line.cost) }))
      return { zj: figuresOf(lines, user).amount, profit: figuresOf(earned, user).amount }
    })
    return ok(Object.assign({}, ...(['zj', 'profit'] as const).map((name) => changes(name, sums.map((sum) => sum[name])))))
  },

  saleprofit({ query, user, world }) {
    const sums = comparedSums(world, (from, to) =>
      figuresOf(tradeLines(world, user, 'sale', { from, to, ckid: query.number('ckid') }), user).amount)
    return ok(changes('zj', sums))
  },
})

export function percentage(part: number, whole: number): string {
  // A whole of 0 gives 0.00% instead of a division by zero; 1 of 3 gives 33.33%.
  return `${(whole ? (part / whole) * 100 : 0).toFixed(2)}%`
}

/** The last seven days, or twelve months, those without anything included. */
function trend({ query, user, world }: ServiceRequest, trade: Trade) {
  const now = world.now()
  // Date carries month or day numbers below the first over into the previous year or month. Months
  // are counted from their first day, because going back from a 31st could skip a shorter month.
  const labels = query.number('timetype') === 1
    ? Array.from({ length: 12 }, (_, ago) => parseTime(new Date(now.getFullYear(), now.getMonth() - ago, 1), '{y}-{m}')!)
    : Array.from({ length: 7 }, (_, ago) =>
        parseTime(new Date(now.getFullYear(), now.getMonth(), now.getDate() - ago), '{y}-{m}-{d}')!)
  // Labels run from the latest back, so the last one is the start of the period. Its length also
  // sets how much of a line's date forms the group key.
  const from = labels.at(-1)!
  const groups = groupBy(
    tradeLines(world, user, trade, { from, ckid: query.number('ckid') }), ({ date }) => date.slice(0, from.length),
  )
  const measure = measures[query.number('statisticstype')] ?? 'count'
  // Going through the labels rather than the groups is what gives empty periods a row.
  return ok({ rows: Object.fromEntries(labels.map((label) => [label, figuresOf(groups.get(label) ?? [], user)[measure]])) })
}

/** `names` are the groupings that `statisticstype` counts through. */
function ranking({ query, user, world }: ServiceRequest, trade: Trade, names: ((line: TradeLine) => string)[]) {
  const lines = tradeLines(world, user, trade, { ...periodOf(world, query.number('timetype')), ckid: query.number('ckid') })
    .filter(({ isRanked }) => isRanked)
  // An unknown statisticstype falls back to the first grouping.
  const groups = groupBy(lines, names[query.number('statisticstype')] ?? names[0]!)
  const rows = [...groups].map(([name, group]) => ({ name: name || '未填写', ...figuresOf(group, user) }))
  return page(sorted(rows, query, sortRules), query)
}

function goodsName(world: World): (line: TradeLine) => string {
  // The map is built once per request, so naming a line does not search through all goods.
  const names = new Map(world.goods.map(({ id, hpmc }) => [id, hpmc]))
  return ({ hpid }) => names.get(hpid) ?? ''
}

/** Sums of today until now, and of the same hours of yesterday, a week and a month ago. */
function comparedSums<Sum>(world: World, sumOf: (from: string, to: string) => Sum): Sum[] {
  const now = timestamp(world)
  const daysAgo = (days: number) => {
    // Copied because setDate changes the object it is called on, which must not be the one that
    // world.now() returned.
    const date = new Date(world.now())
    date.setDate(date.getDate() - days)
    return parseTime(date)!
  }
  // The first ten characters of each moment give its day, so a sum runs from the start of that day
  // to the same time of day. changes relies on this order: today, day, week, month.
  return [now, daysAgo(1), daysAgo(7), parseTime(monthsAgo(world, 1))!].map((to) => sumOf(to.slice(0, 10), to))
}

function changes(name: string, [today = 0, ...earlier]: number[]) {
  const entries = (['day', 'week', 'month'] as const).map((period, index) => {
    // Without an earlier sum, or with one of 0, the change is given as 0. Math.abs keeps the sign
    // meaningful for a negative base: from -50 to 25 is (75 / 50) * 100 = 150, a rise.
    const base = earlier[index]!
    return [`${period}${name}precent`, base ? money(((today - base) / Math.abs(base)) * 100) : 0]
  })
  return { [`today${name}`]: today, ...Object.fromEntries(entries) }
}

