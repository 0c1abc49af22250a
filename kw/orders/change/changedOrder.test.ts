/*
 * Checks the body sent for a changed order that holds one stored line and one added line.
 */
import { expect, it } from 'vitest'
import { readLine } from '@/kw/goods-lines'
import { changeBody, changedOrder } from './changedOrder'

it('sends a changed order with its lines as they are known and as they were entered', () => {
  const order = changedOrder('7')
  Object.assign(order.header, {
    date: '2024-03-01', number: 'CG-1', partner: { id: 0, name: '门口的供应商' }, payment: '12.5', custom: { res1: '月结' },
  })
  const stored = readLine({ id: 31, hpid: 5, hpmc: '卷尺', HPTM: '690', LBS: '工具', msl: 2, dj: 3, zj: 6, res1: '托盘', res7: '甲', resf1: 4 }, 'res')
  order.lines = [
    { ...stored, hpd_id: 31, msl: 3, zj: 9, bz: '急' },
    { hpid: 5, hpmc: '卷尺', msl: 1.1, zj: 0.1, record: { id: 5, ImageURL: '/a.png' } },
  ]
  const body = changeBody('cg', order)
  // The total comes from the lines, 9 and 0.1 making 9.1, and the payment text '12.5' goes out as
  // a number.
  expect(body).toMatchObject({
    id: 7, dirc: 0, orderIndex: 'CG-1', sqdt: '2024-03-01', dwid: 0, dwname: '门口的供应商', ckid: 0, yfje: 12.5, zje: 9.1, res1: '月结',
    orderdetails: [
      { id: 31, hpid: 5, msl: 3, zj: 9, txm: '690', hplbName: '工具', res1: '托盘', res2: '', resf1: 4, bz: '急', taxrate: 0 },
      { id: 0, hpid: 5, msl: 1.1, imageURL: '/a.png' },
    ],
  })
  // lineBody copies only res1 to res6, so res7 is dropped. The added line has no custom fields, so
  // resf1 is left out instead of being sent blank.
  expect(body.orderdetails[0]).not.toHaveProperty('res7')
  expect(body.orderdetails[1]).not.toHaveProperty('resf1')
})
