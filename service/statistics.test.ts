/*
 * Checks that the statistics agree with each other and with the ledger, rather than comparing them
 * with fixed totals. `ask` calls the operations directly with a hand-made request and returns
 * their data. One world, built before the first test with its clock at noon on 5 March 2024,
 * serves all tests, so a test that adds something has to remove it again.
 */
import { beforeAll, expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import type { UrlKey } from '@/kw/api/urls'
import { operations } from './operations'
import { Parameters } from './parameters'
import { createService } from './server'
import type { World } from './world'

let world: World

beforeAll(() => { world = createService({ settings, now: () => new Date(2024, 2, 5, 12) }).world })

interface Row { msl: number, amount: number, zj: number, count: number, kcsl: number, expireddays: number }
type Answer = Record<string, number> & { rows: Row[] } & Record<`${'count' | 'msl' | 'amount'}movemdatas`, { value: number }[]>

/**
 * The default user is looked up at each call, thus after `beforeAll` has filled `world`. Fields of
 * `body` replace the defaults; the page of 1000 rows is there so that sums cover the whole list.
 */
async function ask(operation: UrlKey, body: object = {}, user = world.users[0]!): Promise<Answer> {
  const given = { ckid: 0, pageindex: 1, pagesize: 1000, sortrule: 'descending', ...body }
  const request = { query: new Parameters(given), user, world } as never
  return (await operations[operation]!(request)).resData as Answer
}

/**
 * Rounds to cents, because 0.1 + 0.2 gives 0.30000000000000004 and would fail an exact comparison.
 */
const sum = (values: number[]) => Math.round(values.reduce((total, value) => total + value, 0) * 100) / 100

it.each([
  ['rk', 'apprkckinfotendencyanalyse', 'apprkckhprank', { rkcktype: 1 }],
  ['ck', 'apprkckinfotendencyanalyse', 'apprkckhprank', { rkcktype: 2 }],
  ['cg', 'appsaleinfotendecncyanalyse', 'salehprank', { saletype: 1 }],
  ['sale', 'appsaleinfotendecncyanalyse', 'salehprank', { saletype: 2 }],
] as const)('%s: summary, trend and ranking agree on yesterday', async (trade, trend, ranking, kind) => {
  const summary = await ask('indexsummary')
  const figures = { count: summary[`yesterday${trade}count`], msl: summary[`yesterday${trade}msl`], amount: summary[`yesterday${trade}zj`] }
  // The types 0, 1 and 2 give count, quantity and amount, in the order of `figures` below.
  // Yesterday is the second value of each trend, whereas the ranking is asked for it with
  // `timetype` 1.
  const trends = await Promise.all([0, 1, 2].map((statisticstype) => ask(trend, { ...kind, timetype: 0, statisticstype })))
  const yesterday = trends.map(({ rows }) => Object.values(rows)[1])
  expect(yesterday).toEqual([figures.count, figures.msl, figures.amount])
  const { rows } = await ask(ranking, { ...kind, timetype: 1, statisticstype: 0, sortfiled: 'msl' })
  expect([sum(rows.map(({ msl }) => msl)), sum(rows.map(({ amount }) => amount))]).toEqual([figures.msl, figures.amount])
})

it('the goods of a warehouse add up to what it holds', async () => {
  const { hpmsl, hpamount, hpsummary } = await ask('appckinfoanalyse')
  const { rows: goods } = await ask('appckinfohprank', { sortfiled: 'zj' })
  const [byQuantity, byAmount] = await Promise.all([ask('appckhplbmsldetail'), ask('appckhplbamountdetail')])
  expect(hpmsl).toBe(world.warehouses.reduce((total, { id }) => total + world.ledger.stockOf({ ckid: id }), 0))
  expect([goods.length, sum(goods.map(({ msl }) => msl)), sum(byQuantity.rows.map(({ msl }) => msl))]).toEqual([hpsummary, hpmsl, hpmsl])
  // Precision 0 accepts a difference below 0.5.
  expect(sum(byAmount.rows.map(({ amount }) => amount))).toBeCloseTo(hpamount!, 0)
})

it('a closed order counts as far as it was delivered', async () => {
  const sales = async () => (await ask('indexsummary')).todaysalemsl!
  const before = await sales()
  const order = { ...world.orders.find(({ dirc }) => dirc === 1)!, id: world.nextId(), sqdt: '2024-03-05', lrsj: '2024-03-05 08:00:00' }
  const [line] = order.lines
  // Only the copy gets new lines and status. Open, it counts 9 + 9 = 18; closed, min(9, 0) +
  // min(9, 4) = 4.
  Object.assign(order, { status: 3, isclose: false, lines: [{ ...line, sl: 9, zxsl: 0 }, { ...line, sl: 9, zxsl: 4 }] })
  world.orders.push(order)
  expect(await sales()).toBe(before + 18)
  order.isclose = true
  expect(await sales()).toBe(before + 4)
  world.orders.pop()
})

it('whoever may not see amounts gets none, and no order by them', async () => {
  const keeper = world.users.find(({ userid }) => userid === 'keeper')!
  for (const [operation, body] of [
    ['appdailyandmonthdetail', { statisticstype: 2 }], ['hpsales', { sortfiled: 'amount' }], ['customersales', { sortfiled: 'amount' }],
    ['salescgsummary', { doctype: 2 }], ['apprkckhprank', { rkcktype: 2, timetype: 6 }], ['appckinfohprank', { sortfiled: 'zj' }],
  ] as const) {
    const { rows } = await ask(operation, body, keeper)
    // Without this an empty answer would pass the next check, which accepts amounts that are 0 or
    // missing.
    expect(rows.length, operation).toBeGreaterThan(0)
    expect(rows.filter(({ amount, zj }) => amount || zj), operation).toEqual([])
  }
})

it('an item expires in every warehouse that has it', async () => {
  const { rows } = await ask('queryvalidityhp', { validitytime: 4 })
  const expired = rows as unknown as { hpid: number }[]
  expect(expired.length).toBeGreaterThan(0)
  const stock = await ask('validityhpdetail', { hpid: expired[0]!.hpid })
  // `stockOf` without a warehouse covers all of them, so a warehouse left out of the detail shows
  // up as a difference.
  expect(stock.rows.reduce((total, { kcsl }) => total + kcsl, 0)).toBe(world.ledger.stockOf({ hpid: expired[0]!.hpid }))
  expect(Math.max(...stock.rows.map(({ expireddays }) => expireddays))).toBeGreaterThan(0)
})
