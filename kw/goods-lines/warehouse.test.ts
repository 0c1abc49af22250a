/*
 * Drives `moveToWarehouse` and `followWarehouse` against mocked stock queries. Each move replaces
 * the lines twice: at once, to drop foreign locations and outdated stock, and again when the
 * answer arrives, provided the document still has the warehouse that was asked about. Stock counts
 * ('pd') take their figures from the books instead. The mocks and the stored profile are shared by
 * all tests, so a test that counts calls or needs another answer sets them up first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { store } from '@/platform/storage'
import type { DocumentLine } from './documentLine'
import { atLocation } from './locations'
import { gainOf } from './stockCount'
import { followWarehouse, missingLocations, moveToWarehouse } from './warehouse'

/**
 * `vi.mock` is moved above the imports, so its factory can only use variables that `vi.hoisted`
 * has created before it.
 */
const { currentstockquery, queryhpbatchinfo_1_0 } = vi.hoisted(() => ({ currentstockquery: vi.fn(), queryhpbatchinfo_1_0: vi.fn() }))
vi.mock('@/kw/api/generalApi', () => ({ currentstockquery, queryhpbatchinfo_1_0 }))

/**
 * The position decides the item: `stocks(30, 5)` reports 30 for `hpid` 1 and 5 for `hpid` 2.
 */
const stocks = (...bckkc: number[]) => ({ data: { resData: { rows: bckkc.map((stock, place) => ({ hpid: place + 1, bckkc: stock })) } } })

/**
 * Only the first line has a location, in warehouse 7, so one move shows both how a placed line and
 * how an unplaced one behaves.
 */
function documentLines() {
  return ref<DocumentLine[]>([
    { hpid: 1, hpmc: '卷尺', msl: 2, kws: 'A-01', kwArr: [{ name: 'A-01', currNum: 4 }], kcsl: 4, locationsIn: 7 },
    { hpid: 2, hpmc: '胶带', msl: 1, kcsl: 9 },
  ])
}

// Without `isstratkw`, `missingLocations` returns undefined whatever the lines hold.
beforeEach(() => store('profile', { isstratkw: true }))

test('locations stay in the same warehouse and go in another one, which the document can tell', async () => {
  const lines = documentLines()
  currentstockquery.mockResolvedValue(stocks(30, 5))
  // The text '7' counts as the same warehouse as the number 7. The placed line keeps the 4 of its
  // location although the answer says 30.
  await moveToWarehouse(lines, '7', 'ck', () => '7')
  expect(lines.value).toMatchObject([{ kws: 'A-01', kcsl: 4 }, { kcsl: 5 }])
  // An empty id means that no warehouse is chosen, which is no reason to drop a location.
  await moveToWarehouse(lines, '', 'ck', () => '')
  expect(lines.value[0]).toMatchObject({ kws: 'A-01' })
  await moveToWarehouse(lines, 8, 'ck', () => 8)
  expect(lines.value).toMatchObject([{ kws: '', kwArr: undefined, kcsl: 30 }, { kcsl: 5 }])
  expect(missingLocations(lines.value, 'ck')).toBe('请选择库位：卷尺、胶带')
  expect(missingLocations(lines.value, 'rk')).toBeUndefined()
})

test('the stock of a warehouse that was left again does not count, nor that of the one before', async () => {
  const lines = documentLines()
  const warehouse = ref(8)
  // The warehouse changes while the question is under way, so `current()` gives 9 when the answer
  // for 8 arrives, and the answer is dropped.
  currentstockquery.mockImplementationOnce(async () => {
    warehouse.value = 9
    return stocks(30, 5)
  })
  await moveToWarehouse(lines, 8, 'rk', () => warehouse.value)
  expect(lines.value[1]).toMatchObject({ kcsl: undefined })
})

test('of another warehouse nobody knows yet what it holds, and what a person holds lies in none', async () => {
  const held = { hpid: 1, movedId: 4, msl: 1, kcsl: 1 }
  const lines = ref<DocumentLine[]>([
    held, { hpid: 2, msl: 1, kcsl: 9, bckkc: 9, substitute: { hpid: 3, kcsl: 8, canUseKcsl: 8, way: 'replace' } },
  ])
  // This promise never settles, which holds the lines in the state between the two replacements.
  // The move must therefore not be awaited.
  currentstockquery.mockReset().mockReturnValue(new Promise(() => {}))
  void moveToWarehouse(lines, 8, 'cg', () => 8)
  expect(lines.value).toEqual([held, {
    hpid: 2, msl: 1, kcsl: undefined, canUseKcsl: undefined, bckkc: undefined,
    substitute: { hpid: 3, kcsl: undefined, canUseKcsl: undefined, way: 'replace' },
  }])
  expect(currentstockquery.mock.lastCall![0]).toMatchObject({ hpids: [2, 3] })
  currentstockquery.mockClear()
  // With nothing but held goods, `showStock` returns before it asks, so this await ends although
  // the mock still never answers.
  await moveToWarehouse(ref([held]), 8, 'df', () => 8)
  expect(currentstockquery).not.toHaveBeenCalled()
})

test('a document in another warehouse asks once for its stock, and shows none until then', async () => {
  const lines = documentLines()
  const warehouse = ref({ id: 7, name: '' })
  currentstockquery.mockReset().mockResolvedValue(stocks(30, 5))
  followWarehouse(lines, 'cg', () => warehouse.value)
  // The synchronous watcher clears the lines at once. That also makes their stock unknown, but the
  // second watcher runs once for both changes and so asks once.
  warehouse.value = { id: 8, name: '' }
  expect(lines.value).toMatchObject([{ kws: '', kcsl: undefined }, { kcsl: undefined }])
  await nextTick()
  await vi.waitFor(() => expect(lines.value).toMatchObject([{ kcsl: 30 }, { kcsl: 5 }]))
  expect(currentstockquery).toHaveBeenCalledTimes(1)
})

test('a stock count keeps what was counted, and compares it with the books of its new warehouse', async () => {
  const counted: DocumentLine[] = [
    { hpid: 1, msl: 18, kcsl: 20, bckkc: 20, formerStock: 19 }, { hpid: 2, msl: 4, kcsl: 7, bckkc: 9, batchcode: 'B1', batchStock: 7 },
  ]
  currentstockquery.mockResolvedValue(stocks(30, 5))
  // B10 comes first, so a match on the beginning of the code would give B1 a stock of 1 instead of
  // 3.
  queryhpbatchinfo_1_0.mockResolvedValue({ data: { resData: { rows: [{ batchCode: 'B10', stock: 1 }, { batchCode: 'B1', stock: 3 }] } } })
  const lines = ref(counted)
  store('profile', { isstratkw: false })
  const moved = moveToWarehouse(lines, 8, 'pd', () => 8)
  expect(lines.value.map(gainOf)).toEqual([undefined, undefined])
  await moved
  expect(lines.value).toMatchObject([{ msl: 18, kcsl: 30, formerStock: undefined }, { msl: 4, kcsl: 3, bckkc: 5 }])

  store('profile', { isstratkw: true })
  lines.value = counted.map((line) => ({ ...line, kws: 'A-01', kwNumber: 20, locationsIn: 7 }))
  await moveToWarehouse(lines, 7, 'pd', () => 7)
  expect(lines.value).toMatchObject([{ kws: 'A-01', kcsl: 20 }, { kws: 'A-01', kcsl: 7 }])
  await moveToWarehouse(lines, 8, 'pd', () => 8)
  // The answer has arrived, yet the gain stays unknown: the lines lost their location, and `kcsl`
  // waits for a new one. Choosing B-01 then sets it to 12, beside the 30 of the whole warehouse.
  expect(lines.value.map(gainOf)).toEqual([undefined, undefined])
  expect(atLocation(lines.value[0]!, { name: 'B-01', currNum: 12 }, true)).toMatchObject({ kcsl: 12, bckkc: 30 })
})
