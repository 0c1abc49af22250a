/*
 * Checks how stored setting rows and the rights text of a profile turn into answers. Most settings
 * tests put rows straight into storage under 'queryglobal' and read them through companySettings,
 * companySetting or decimalLimit; two let refreshCompanySettings fetch them from a mocked
 * queryglobal. The code under test keeps its last parsed rows from one test to the next but
 * compares the stored text at each read, so clearing or replacing that text is enough for fresh
 * answers.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { clearStored, readStored, store } from '@/platform/storage'
import { companySetting, companySettings, decimalLimit, refreshCompanySettings } from './company'
import { hasRight, isRefused } from './rights'

/**
 * vi.mock is moved above the imports, so its factory can only use a variable that vi.hoisted
 * creates just as early.
 */
const { queryglobal } = vi.hoisted(() => ({ queryglobal: vi.fn() }))
vi.mock('@/kw/api/goodsApi', () => ({ queryglobal }))

beforeEach(() => clearStored())

function storeSettings(...rows: [gid: string, itemID: string, itemV: string, ord?: number][]): void {
  // Stored as text, as refreshCompanySettings does it; an `ord` left out vanishes from the JSON.
  store('queryglobal', JSON.stringify(rows.map(([gid, itemID, itemV, ord]) => ({ gid, itemID, itemV, ord }))))
}

describe('company settings', () => {
  it.each(['nothing', 'damaged', 'null', 'no list'])('are all defaults with %s stored', (kind) => {
    // The damaged text fails to parse, the other two parse to something that is no array; each
    // ends as an empty list of rows.
    if (kind !== 'nothing') store('queryglobal', { damaged: '[{"gid":', null: 'null', 'no list': '{"a":1}' }[kind])
    expect(companySettings()).toEqual({
      hasTax: false,
      hasBatches: false,
      isQuantityOnly: false,
      isOutAtCostPrice: false,
      mayRepeatGoods: false,
      serialNumbers: { in: false, out: false },
      hasSerialNumbers: true,
      hasAvailableStock: false,
      negativeStock: 'ask',
      barcode: { isCut: false, goodsStart: '', goodsEnd: '', quantityStart: '', quantityEnd: '' },
      needsWatermark: false,
      hasDocumentAudit: false,
    })
    expect(decimalLimit()).toEqual({ msl: 0, dj: 0, zj: 0 })
    expect(decimalLimit(2)).toEqual({ msl: 2, dj: 2, zj: 2 })
  })

  it('read a setting in its own group only', () => {
    storeSettings(['另一组', '税率', '1'], ['全局设置', '批次', '1'])
    expect(companySettings()).toMatchObject({ hasTax: false, hasBatches: true })
    storeSettings(['另一组', '税率', '0'], ['全局设置', '税率', '1'])
    expect(companySettings().hasTax).toBe(true)
    expect(companySetting('税率', '全局设置')).toBe('1')
  })

  it.each<[what: string, rows: [itemID: string, ord: number][], hasAny: boolean, directions: [boolean, boolean]]>([
    ['coming in', [['1', 1]], true, [true, false]],
    ['going out', [['1', 2]], true, [false, true]],
    ['both ways', [['1', 3]], true, [true, true]],
    ['both ways, by a row for each', [['1', 1], ['1', 2]], true, [true, true]],
    ['none, since a later row is off', [['1', 1], ['0', 3]], false, [false, false]],
    ['going out, since an earlier row is off', [['0', 1], ['1', 2]], true, [false, true]],
  ])('ask for the serial numbers of goods %s', (_, rows, hasSerialNumbers, [comingIn, goingOut]) => {
    // On or off stands in itemID and the direction in ord, so itemV stays empty. With ['1', 1],
    // ['0', 3] nothing follows the last row that is off; with ['0', 1], ['1', 2] the second row
    // remains, for going out.
    storeSettings(...rows.map(([itemID, ord]) => ['是否启用序列号', itemID, '', ord] as [string, string, string, number]))
    expect(companySettings()).toMatchObject({ hasSerialNumbers, serialNumbers: { in: comingIn, out: goingOut } })
  })

  it.each([['0', false, 'ask'], ['1', true, 'forbid'], ['2', true, 'allow']])(
    'value %s of the repeat and the negative-stock rule',
    (value, mayRepeatGoods, negativeStock) => {
      storeSettings(['全局设置', '禁止明细货品重复', value], ['全局设置', '禁止负库存', value])
      expect(companySettings()).toMatchObject({ mayRepeatGoods, negativeStock })
    },
  )

  it('keep 0 decimal places apart from none set', () => {
    // '0' is a valid number of places and 8 the highest accepted; amounts have no row here, so zj
    // falls back to the 2 passed in.
    storeSettings(['财务信息', '数量小数位数', '0'], ['财务信息', '单价小数位数', '8'])
    expect(decimalLimit(2)).toEqual({ msl: 0, dj: 8, zj: 2 })
  })

  it('are kept as JSON text when they are fetched', async () => {
    const rows = [{ gid: '全局设置', itemID: '税率', itemV: '1', ord: 0 }]
    queryglobal.mockResolvedValue({ data: { status: true, resData: { rows } } })
    await refreshCompanySettings()
    expect(readStored('queryglobal')).toBe(JSON.stringify(rows))
    expect(companySettings().hasTax).toBe(true)
  })

  it('count in place of what the profile told at the sign-in, and mark the rest of it as outdated when they have changed', async () => {
    store('profile', { name: '张三', isStartRkCheck: false, isStartCkCheck: true, isStartCkComfirm: true })
    const refresh = (itemV: string) => {
      const rows = [{ gid: '全局参数', itemID: '入库单据审核', itemV }, { gid: '全局参数', itemID: '出库单据审核', itemV: '0' }]
      queryglobal.mockResolvedValue({ data: { status: true, resData: { rows } } })
      return refreshCompanySettings()
    }
    const profile = { name: '张三', isStartRkCheck: true, isStartCkCheck: false, isStartCkComfirm: true }
    // The first visit finds no earlier rows and the second the same text, hence the same array, so
    // neither sets outdatedAt.
    for (let visit = 0; visit < 2; visit += 1) await refresh('1')
    expect(readStored('profile')).toEqual(profile)
    await refresh('0')
    expect(readStored('profile')).toEqual({ ...profile, isStartRkCheck: false, outdatedAt: expect.any(Number) })
  })
})

describe('rights', () => {
  it('are granted by a "1" at their place, and refused by a "0"', () => {
    expect([hasRight('manageUsers'), isRefused('manageUsers')]).toEqual([false, false])
    store('profile', { rights: '010' })
    // The text has three places and seeStock is looked up at place 9, which gives undefined:
    // neither granted nor refused.
    expect([hasRight('manageUsers'), hasRight('changeSettings'), hasRight('seeStock')]).toEqual([false, true, false])
    expect([isRefused('manageUsers'), isRefused('changeSettings'), isRefused('seeStock')]).toEqual([true, false, false])
    // A profile passed in replaces the stored one, which does grant this right.
    expect(hasRight('changeSettings', {})).toBe(false)
  })
})
