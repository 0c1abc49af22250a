// @vitest-environment node
import { expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { createService } from './server'

interface Row { key: string, controlName: string, value: unknown, childs: Row[][] }

test('each function that can be switched off can be switched on again, sent as it was shown', () => {
  const service = createService({ settings })
  const { world } = service
  // A row without a name only holds others, so its children take its place. Children of named rows
  // are left out.
  const rows = (): Row[] => callOperation(service, world, 'queryfunctionasync', {}).resData.rows
    .flatMap((row: Row) => row.controlName ? row : row.childs.flat())
  // Tells whether the service accepted the opposite value, and whether a fresh reading shows it.
  const turn = (key: string) => {
    const row = rows().find((one) => one.key === key)!
    const { status } = callOperation(service, world, 'addfunctionasync', { functions: [{ ...row, value: !row.value }] })
    return [Boolean(status), rows().find((one) => one.key === key)!.value !== row.value]
  }
  for (const { key } of rows()) {
    // Turning twice tries both directions. Acceptance and change must agree, so a refused switch
    // has to keep its value; the key is compared too, so that a failure names the switch.
    for (const [isTaken, hasChanged] of [turn(key), turn(key)]) expect([key, hasChanged]).toEqual([key, isTaken])
  }
})

test('a batch is reported after the share of its life that the company has set, and without one only once it expires', () => {
  const service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  const { world } = service
  // A new item id keeps other goods out of the report.
  const [hpid, ckid] = [world.nextId(), world.warehouses[0]!.id]
  // On 5 March, 81 days have passed since production. A has expired, B has used 81 of 101 days
  // (80.2 %), and C 81 of 110 (73.6 %), so C shows up only at 70.
  for (const [batchCode, expiredTime] of [['A', '2024-03-04'], ['B', '2024-03-25'], ['C', '2024-04-03']] as const) {
    world.batches.push({ hpid, batchCode, productTime: '2023-12-15', expiredTime })
    world.ledger.book({ hpid, ckid, batchcode: batchCode, msl: 1, date: '2024-03-01', kind: 'rk' })
  }
  const reported = (percent?: string) => {
    const row = callOperation(service, world, 'queryfunctionasync', {}).resData.rows.find(({ key }: Row) => key === 'batches')!
    const [warning] = row.childs[1]
    // An empty string clears the share, while undefined sends back what was shown.
    if (percent !== undefined) warning.value = percent
    callOperation(service, world, 'addfunctionasync', { functions: [{ ...row, value: true }] })
    const { data } = callOperation(service, world, 'validitywarning', { hpid }).resData
    return [warning.value, data.map(({ batchCode }: { batchCode: string }) => batchCode).join('')]
  }
  // The last call shows that a cleared share stays cleared and does not return to the initial 80.
  expect([reported(), reported('70'), reported(''), reported()]).toEqual([['80', 'AB'], ['70', 'ABC'], ['', 'A'], ['', 'A']])
})

test('what has left while there were no storage locations is off its shelf once there are some again', () => {
  const service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  const { world } = service
  const turn = (value: boolean) => callOperation(service, world, 'addfunctionasync', { functions: [{ key: 'locations', value }] })
  const { id: kwid, ckid } = world.locations[0]!
  const [plain, numbered] = [world.nextId(), world.nextId()]
  const common = { ckid, date: '2024-03-01', kind: 'rk' } as const
  world.ledger.book(
    { ...common, hpid: plain, kwid, msl: 8 }, { ...common, hpid: plain, msl: 1 },
    { ...common, hpid: numbered, kwid, msl: 2, serialNos: ['A', 'B'] },
  )

  turn(false)
  // These leave without a location: the plain goods then have 8 on the shelf and 1 - 5 = -4 on
  // none.
  world.ledger.book(
    { ...common, kind: 'ck', hpid: plain, msl: -5 }, { ...common, kind: 'ck', hpid: numbered, msl: -1, serialNos: ['B'] },
  )
  turn(true)
  const stock = (hpid: number) => [world.ledger.stockOf({ hpid, ckid, kwid }), world.ledger.stockOf({ hpid, ckid, kwid: 0 })]
  // Switching on again settles the two: 8 - 4 leaves 4 on the shelf and 0 beside it, and of the
  // numbered goods one piece remains.
  expect([stock(plain), stock(numbered)]).toEqual([[4, 0], [1, 0]])
  expect(world.ledger.serialNos({ hpid: numbered, ckid, kwid })).toEqual(['A'])
  expect(world.ledger.serialNos({ hpid: numbered, ckid })).toEqual(['A'])
})
