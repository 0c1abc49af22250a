/*
 * Turns trade lines and stock movements into rankings, a summary by period and a report of single
 * movements. Both rankings take their lines from `soldLines`, group them by item or customer,
 * total each group with `figuresOf` and sort through `largestFirst`. The summary groups trade
 * lines by a shortened date instead. The report reads the ledger directly and joins each movement
 * to its document and item before it filters, pages and totals.
 */
import { parseTime } from '@/platform/dates'
import { roundTo } from '@/platform/decimal'
import { asAmount, decimalPlaces } from '@/service/amounts'
import { byId, contains, isBelow, looksAfter, may, mayUseWarehouse, treeNode } from '@/service/lookups'
import { exact, type MovementKind } from '@/service/ledger'
import { capitalised, compare, ok, page, rowsOfPage } from '@/service/reply'
import { figuresOf, groupBy, monthsAgo, type Trade, type TradeFilter, tradeLines } from '@/service/trade'
import { defineOperations, type ServiceRequest } from './define'

/** Rankings of goods and customers, summaries, and the report of document lines. */
export const salesAnalysisOperations = defineOperations({
  // An item that is no longer among the goods keeps its row, with an empty name and number, so its
  // sales still count. Any `sortfiled` other than `amount` ranks by `msl`.
  hpsales(request) {
    const { query, user, world } = request
    const rows = [...groupBy(soldLines(request), ({ hpid }) => hpid)].map(([id, lines]) => {
      const { hpmc = '', hpbm = '' } = byId(world.goods, id) ?? {}
      const { msl, amount } = figuresOf(lines, user)
      return { id, hpmc, hpbm, msl, amount }
    })
    return page(largestFirst(rows, query.text('sortfiled') === 'amount' ? 'amount' : 'msl'), query)
  },

  customersales(request) {
    const { query, user } = request
    // Customers are told apart by name alone, and lines without one are left out. `hpkinds` counts
    // different goods: lines for the items 5, 5 and 8 give 2.
    const rows = [...groupBy(soldLines(request).filter(({ dwName }) => dwName), ({ dwName }) => dwName)].map(([dwName, lines]) => {
      const { count, msl, amount } = figuresOf(lines, user)
      return { dwName, hpkinds: new Set(lines.map(({ hpid }) => hpid)).size, dwmsl: count, msl, amount }
    })
    const field = (['hpkinds', 'dwmsl', 'amount', 'msl'] as const).find((name) => name === query.text('sortfiled'))
    return page(largestFirst(rows, field ?? 'hpkinds'), query)
  },

  /** The last thirty days, the last twelve months, or every year. */
  salescgsummary(request) {
    const { query, user, world } = request
    const now = world.now()
    // The length is also the number of characters kept of a date: `summarytype` 1 cuts 2024-03-15
    // to 2024-03. An unknown type falls back to days.
    const length = [10, 7, 4][query.number('summarytype')] ?? 10
    // `Date` carries days and months below their range into the month or year before, so on 5
    // March the first label still falls in February. Months are built on day 1, because day 31
    // would skip over shorter months. Years get no labels.
    const labels = length === 10
      ? Array.from({ length: 30 }, (_, ago) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - 29 + ago))
      : length === 7 ? Array.from({ length: 12 }, (_, ago) => new Date(now.getFullYear(), now.getMonth() - 11 + ago, 1)) : []
    const trade: Trade = (['rk', 'sale', 'ck'] as const)[query.number('doctype')] ?? 'ck'
    const lines = tradeLines(world, user, trade, filterOf(request)).filter(({ type }) => trade !== 'rk' || type === '采购入库')
    const sums = groupBy(lines, ({ date }) => date.slice(0, length))
    // With labels, a period without trade still gets a row, and lines outside the labelled span
    // are dropped because nobody asks for their key. Years come from the lines themselves and need
    // sorting, as the map keeps the order of first appearance.
    const keys = labels.length ? labels.map((date) => parseTime(date, '{y}-{m}-{d}')!.slice(0, length)) : [...sums.keys()].sort()
    return ok({
      rows: keys.map((key) => {
        const { msl, amount } = figuresOf(sums.get(key) ?? [], user)
        return { xaxis: length === 10 ? key.slice(5) : key, msl, amount }
      }),
    })
  },

  /** The sums are those of all lines found; they leave out the amounts that the user may not see. */
  appmovedinfoquery({ query, user, world }) {
    const kinds: Record<number, MovementKind> = { 0: 'pd', 1: 'rk', 2: 'ck' }
    // Unknown codes vanish here; if none is left, all three kinds are reported.
    const asked = query.ids('docTypes').flatMap((code) => kinds[code] ?? [])
    const documents = new Map([...world.stockDocuments, ...world.stockCounts].map((document) => [document.id, document]))
    const seesPrice: Partial<Record<MovementKind, boolean>> = { rk: may(user, 122), ck: may(user, 124), pd: true }
    const lines = world.ledger.movements({
      kind: asked.length ? asked : ['rk', 'ck', 'pd'],
      from: query.text('startTime'), to: query.text('endTime') || undefined,
      ...query.number('ckid') ? { ckid: query.number('ckid') } : {},
    }).filter(looksAfter(world, user)).flatMap((entry) => {
      const document = documents.get(entry.mid)
      const item = byId(world.goods, entry.hpid)
      // Documents without a `dwName` field have no partner, so the department test below uses 0
      // for them.
      const partner = document && 'dwName' in document ? document : undefined
      const isFound = document && item && mayUseWarehouse(user, entry.ckid)
        && contains(query.text('dwName'), partner?.dwName) && contains(query.text('mvdh'), entry.mvdh)
        && contains(query.text('hpCompress'), item.hpmc, item.hpbm)
        && isBelow(world, 'dep', partner?.depid ?? 0, query.text('depIndex'))
      return isFound ? [{ entry, document, item, partner }] : []
    }).reverse()
    // Only a count keeps its sign, since it can go either way; a `ck` movement of -5 is shown as
    // 5.
    const signed = ({ kind, msl }: typeof lines[number]['entry']) => kind === 'pd' ? msl : Math.abs(msl)
    // The amount follows the sign of the quantity shown, and a quantity of 0 makes it 0.
    const amountOf = (entry: typeof lines[number]['entry']) => Math.sign(signed(entry)) * asAmount(world, world.ledger.amountOf(entry))
    const visible = lines.filter(({ entry }) => seesPrice[entry.kind])

    return capitalised(ok({
      rows: rowsOfPage(lines, query).map(({ entry, document, item, partner }) => {
        const sl = signed(entry)
        const dj = seesPrice[entry.kind] ? roundTo(world.ledger.priceOf(entry), decimalPlaces(world, '单价小数位数')) : null
        return {
          mvddh: entry.mvdh, mvddt: entry.date, dactType: entry.dactype, ckname: byId(world.warehouses, entry.ckid)?.ckName,
          HPBM: item.hpbm, HPMC: item.hpmc, HPLX: treeNode(world, 'hplx', item.lbid)?.name, GGXH: item.ggxh, JLDW: item.jldw,
          sl, dj, zj: dj === null ? null : amountOf(entry),
          mddirect: { rk: 1, ck: 2 }[entry.kind as string] ?? 3,
          Azkc: world.ledger.stockOf({ hpid: entry.hpid, ckid: entry.ckid }),
          depName: treeNode(world, 'dep', partner?.depid ?? 0)?.name, dwName: partner?.dwName, jbr: document.jbr,
          mbz: document.lines.find(({ hpid, kwid }) => hpid === entry.hpid && kwid === entry.kwid)?.bz,
        }
      }),
      total: lines.length,
      summsl: exact(lines.reduce((sum, { entry }) => sum + signed(entry), 0)),
      sumzj: exact(visible.reduce((sum, { entry }) => sum + amountOf(entry), 0)),
    }))
  },
})

function filterOf({ query }: ServiceRequest): TradeFilter {
  return { ckid: query.number('ckid'), depindex: query.text('depindex'), hplbindex: query.text('hplbindex') }
}

/** What was sold from stock (`doctype` 0) or was ordered by customers in the last month, quarter, half year or year. */
function soldLines(request: ServiceRequest) {
  const { query, user, world } = request
  // The types count from 1, so 3 gives six months; 0 or an unknown type gives one month.
  const months = [1, 3, 6, 12][query.number('hpsaletimetype') - 1] ?? 1
  const from = parseTime(monthsAgo(world, months), '{y}-{m}-{d}')!
  return tradeLines(world, user, query.number('doctype') === 1 ? 'sale' : 'ck', { ...filterOf(request), from })
    .filter(({ isRanked }) => isRanked)
}

function largestFirst<Row, Field extends keyof Row>(rows: Row[], field: Field): Row[] {
  // Sorts the given array in place, so callers hand over one they have just built.
  return rows.sort((a, b) => compare(b[field], a[field]))
}
