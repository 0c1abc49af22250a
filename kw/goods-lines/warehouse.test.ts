import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { store } from '@/platform/storage'
import type { DocumentLine } from './documentLine'
import { followWarehouse, missingLocations, moveToWarehouse } from './warehouse'

const { currentstockquery } = vi.hoisted(() => ({ currentstockquery: vi.fn() }))
vi.mock('@/kw/api/generalApi', () => ({ currentstockquery }))

const stocks = (...bckkc: number[]) => ({ data: { resData: { rows: bckkc.map((stock, place) => ({ hpid: place + 1, bckkc: stock })) } } })

function documentLines() {
  return ref<DocumentLine[]>([
    { hpid: 1, hpmc: '卷尺', msl: 2, kws: 'A-01', kwArr: [{ name: 'A-01', currNum: 4 }], kcsl: 4, locationsIn: 7 },
    { hpid: 2, hpmc: '胶带', msl: 1, kcsl: 9 },
  ])
}

beforeEach(() => store('profile', { isstratkw: true }))

test('locations stay in the same warehouse and go in another one, which the document can tell', async () => {
  const lines = documentLines()
  currentstockquery.mockResolvedValue(stocks(30, 5))
  await moveToWarehouse(lines, '7', 'ck', () => '7')
  expect(lines.value).toMatchObject([{ kws: 'A-01', kcsl: 4 }, { kcsl: 5 }])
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
  currentstockquery.mockImplementationOnce(async () => {
    warehouse.value = 9
    return stocks(30, 5)
  })
  await moveToWarehouse(lines, 8, 'rk', () => warehouse.value)
  expect(lines.value[1]).toMatchObject({ kcsl: undefined })
})

test('a document in another warehouse asks once for its stock, and shows none until then', async () => {
  const lines = documentLines()
  const warehouse = ref({ id: 7, name: '' })
  currentstockquery.mockReset().mockResolvedValue(stocks(30, 5))
  followWarehouse(lines, 'cg', () => warehouse.value)
  warehouse.value = { id: 8, name: '' }
  expect(lines.value).toMatchObject([{ kws: '', kcsl: undefined }, { kcsl: undefined }])
  await nextTick()
  await vi.waitFor(() => expect(lines.value).toMatchObject([{ kcsl: 30 }, { kcsl: 5 }]))
  expect(currentstockquery).toHaveBeenCalledTimes(1)
})
