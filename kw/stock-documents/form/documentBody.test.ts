/*
 * Runs the path from a stored or fresh header and its lines to the object that goes to the server,
 * without calling the server. Headers come from `newHeader`, `changedHeader` or `copiedHeader`,
 * lines are literals or come out of `lineFrom`, and `documentBody` joins them. The cases share a
 * few constant fixtures and vary them by spreading, so a changed figure there shifts several
 * expectations.
 */
import { describe, expect, it } from 'vitest'
import { type DocumentLine, splitByLocation } from '@/kw/goods-lines'
import { store } from '@/platform/storage'
import { lineFrom } from '../documentLines'
import { documentBody } from './documentBody'
import { changedHeader, copiedHeader, newHeader, today } from './stockHeader'

const line: DocumentLine = { hpid: 7, msl: 10, dj: 5, zj: 50, taxRate: 13, taxdj: 5.65, taxzj: 56.5, hpmc: '卷尺' }
/**
 * The `msls` add up to the line's `msl`, 3 + 7 = 10. `currNum` differs from `msls` at B-01, so a
 * mix-up of the two would show as 9 instead of 7.
 */
const spread: DocumentLine = {
  ...line, kws: 'A-01等库位', kwArr: [{ name: 'A-01', currNum: 3, msls: 3 }, { name: 'B-01', currNum: 9, msls: 7 }],
}
const plain = { atCostPrice: false }
const document = { id: 0, mode: 'new', header: newHeader(), lines: [] } as const

describe('the body of a document', () => {
  it('has the names that the server knows', () => {
    const header = {
      ...newHeader('2024-03-05'),
      warehouse: { id: 3, name: '主仓' },
      department: { id: 5, name: '仓储部' },
      partner: { id: 4, name: '供应商' },
      project: { id: -1, name: '多个项目' },
      remark: '下午到货',
    }
    header.custom.res2 = '粤B12345'
    const body = documentBody({ ...document, header, lines: [{ ...line, bz: '易碎', batchcode: 'B-1' }] }, plain)
    expect(body).toMatchObject({
      mid: 0, mvdt: '2024-03-05', ckid: 3, ckname: '主仓', depid: 5, depname: '仓储部', dwid: 4, dwname: '供应商',
      projectid: -1, projectName: '多个项目', bz: '下午到货', res2: '粤B12345', shr: '',
      crklist: [{ hpid: 7, msl: 10, dj: 5, zj: 50, taxrate: 13, taxdj: 5.65, taxzj: 56.5, bz: '易碎', batchcode: 'B-1' }],
    })
    // `toMatchObject` ignores extra keys, so only this shows that the choice was flattened into
    // `ckid` and `ckname`.
    expect(body).not.toHaveProperty('warehouse')
  })

  it('has one line for each storage location, with the figures of the whole', () => {
    const { crklist } = documentBody({ ...document, lines: [line, spread] }, plain)
    // Only the quantity is split. `zj` stays 50 on both parts because the server computes its own
    // amounts.
    expect(crklist.map(({ kws, msl, zj }) => [kws, msl, zj])).toEqual([
      [undefined, 10, 50], ['A-01', 3, 50], ['B-01', 7, 50],
    ])
    expect(splitByLocation([{ ...spread, kwArr: spread.kwArr!.slice(0, 1) }])).toHaveLength(1)
  })

  it('keeps the fields of the goods apart from those of the line', () => {
    const { crklist } = documentBody({
      ...document, lines: [{ ...line, goodsCustom: { res1: '蓝色' }, custom: { res1: '托盘', resf1: 0 } }],
    }, plain)
    // The 0 in `resf1` must survive as a value, while `res2`, which nobody filled in, goes out as
    // empty text.
    expect(crklist[0]).toMatchObject({ hpRes1: '蓝色', res1: '托盘', resf1: 0, res2: '' })
  })

  it('names no amount where stock leaves at cost price', () => {
    const { crklist } = documentBody({ ...document, lines: [line] }, { atCostPrice: true })
    // `lineBody` sets `zj` to undefined, which leaves the key on the object. The round trip
    // through JSON drops it.
    expect(JSON.parse(JSON.stringify(crklist[0]))).not.toHaveProperty('zj')
  })
})

describe('a stored document', () => {
  const stored = {
    mid: 9, mvdt: '2024-03-05 00:00:00', mvdh: 'RK-1', ckid: 3, ckname: '主仓', actType: '采购入库', orderindex: 'CG-1',
    dwid: 4, dwname: '供应商', res1: '快递', isTempRk: true,
  }

  it.each([
    ['changed', 'edit', changedHeader(stored), { mvdt: '2024-03-05', mvdh: 'RK-1', orderindex: 'CG-1' }],
    ['copied', 'copy', copiedHeader(stored), { mvdt: today(), mvdh: '', orderindex: '' }],
  ] as const)('is %s', (_, mode, header, own) => {
    // `mid` comes from the `id` given here, not from the header, so it is 9 for the copy too.
    const body = documentBody({ id: 9, mode, header, lines: [] }, plain)
    expect(body).toMatchObject({ mid: 9, ...own, acttype: '采购入库', dwid: 4, dwname: '供应商', isTempRk: true, res1: '快递' })
    expect(body).not.toHaveProperty('shr')
  })

  it('gives its lines with or without their prices, and keeps their cost when somebody corrects the item', () => {
    const row = { ...line, HPMC: '卷尺', taxrate: 13, KWS: 'A-01', SerialNos: ['S1'], IsNeedSerialNo: true, kwsmsl: 4, cbj: 3, HpRes1: '蓝色' }
    expect(lineFrom(row, 'rk', true)).toMatchObject({
      dj: 5, zj: 50, taxRate: 13, kws: 'A-01', serialNos: ['S1'], isNeedSerialNo: true, kcsl: 4, rkckj: 3, goodsCustom: { res1: '蓝色' },
    })
    // `cbj` takes `cost` before `rkckj`: the line that was stored with 3 still sends 3 after the
    // item's cost became 4, while a line without `cost` sends 4.
    const corrected = { ...lineFrom(row, 'rk', true), rkckj: 4 }
    expect(documentBody({ ...document, lines: [corrected, { ...line, rkckj: 4 }] }, plain).crklist.map(({ cbj }) => cbj)).toEqual([3, 4])
    // Prices are zeroed under either profile and the quantity stays. Only the tax rate depends on
    // the stored rights.
    for (const [rights, taxRate] of [['1'.repeat(200), null], ['', 13]]) {
      store('profile', { rights })
      expect(lineFrom(row, 'rk', false)).toMatchObject({ msl: 10, dj: 0, zj: 0, taxdj: 0, taxzj: 0, taxRate })
    }
  })
})
