// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { createService, type Service } from './server'
import type { Goods, World } from './world'

let service: Service
let world: World
let goods: Goods

beforeEach(() => {
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
  // Without a limit of its own and with more than 20 in stock, the item lets the default sale of 2
  // pass without a question.
  goods = world.goods.find(({ id, cklimitmsl }) => cklimitmsl === null && world.ledger.stockOf({ hpid: id }) > 20)!
})

/**
 * The default amounts fit each other: 2 × 3 = 6, and with 13% tax 2 × 3.39 = 6.78. An orderdetails
 * in rest replaces the whole list, so line then has no effect.
 */
const add = (rest: object, line: object = {}) => callOperation(service, world, 'orderadd', {
  dirc: 1, sqdt: '2024/03/05',
  orderdetails: [{ hpid: goods.id, msl: 2, dj: 3, zj: 6, taxrate: 13, taxdj: 3.39, taxzj: 6.78, ...line }],
  ...rest,
})

test('an order comes back as it was sent, under a number of its own', () => {
  // The day is sent with slashes, yet the number carries it as 20240305 after the prefix for dirc
  // 1. The projectid -1 reads back as several projects.
  const { resData: orderid } = add({ dwname: '新客户', sqr: '王芳', res1: '月结', projectid: -1 }, { res1: '托盘', bz: '急' })
  const { rows } = callOperation(service, world, 'orderinit', { orderid }).resData
  expect(rows).toMatchObject({
    orderIndex: expect.stringMatching(/^XS-20240305\d{3}$/), dwname: '新客户', sqr: '王芳', res1: '月结', projectname: '多个项目',
    orderdetails: [{ hpid: goods.id, HPMC: goods.hpmc, msl: 2, zj: 6, taxrate: 13, taxzj: 6.78, res1: '托盘', bz: '急' }],
  })
  expect(add({ orderindex: rows.orderIndex }).errorMsg).toBe(`订单号${rows.orderIndex}已存在`)
})

// Each case breaks one rule: 6 March is the day after the fixed clock, 7 is not 2 × 3, and
// orderKinds has no entry for 3.
test.each([
  ['no goods', { orderdetails: [] }, {}, '请选择货品'],
  ['a day to come', { sqdt: '2024-03-06' }, {}, '单据日期有误'],
  ['an amount that does not fit its price', {}, { zj: 7 }, '金额与数量、单价不符'],
  ['another kind of order', { dirc: 3 }, {}, '订单类型有误'],
])('an order with %s is refused', (_, rest, line, message) => {
  expect(add(rest, line).errorMsg).toContain(message)
})

test('a company without limits for its orders is asked nothing; with them, purchases have an upper one', () => {
  // Prices of 0 keep the amounts consistent for a million pieces, so only the quantity can raise a
  // question.
  const line = { msl: 1e6, dj: 0, zj: 0, taxdj: 0, taxzj: 0 }
  const limit = (gid: string, itemV: string) => {
    world.settings.find((setting) => setting.gid === gid && setting.itemID === '下单限制')!.itemV = itemV
  }
  limit('销售订单设置', '0')
  expect(add({}, line).status).toBe(true)
  // Now the purchase is held against hpsx: a million exceeds 100 and asks '2', which
  // isinsertdoccomfirm answers.
  limit('采购订单设置', '1')
  goods.hpsx = 100
  expect(add({ dirc: 0 }, line).errorCode).toBe('2')
  expect(add({ dirc: 0, isinsertdoccomfirm: true }, line).status).toBe(true)
})

test('a sale of more than there is, and above the limit of its goods, asks both questions; a purchase asks none', () => {
  goods.cklimitmsl = 1
  const line = { msl: 1e6, dj: 0, zj: 0, taxdj: 0, taxzj: 0 }
  // The questions come one at a time: '0' for missing stock, then '4' for the limit of 1 once
  // isconfirm is sent. Both flags must be sent together to get through.
  expect(add({}, line).errorCode).toBe('0')
  expect(add({ isconfirm: true }, line).errorCode).toBe('4')
  expect(add({ isconfirm: true, isLimitDocComfirm: true }, line).status).toBe(true)
  expect(add({ dirc: 0 }, line).status).toBe(true)
})
