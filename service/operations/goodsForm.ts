/*
 * Adds and edits goods, and keeps the stock limits per warehouse and the rule for first stocks.
 * Adding and editing share enteredGoods, which reads and checks the form, and insistOnNewName,
 * which applies the naming rule. The checks of the form come before a new item is stored, so a
 * refused form leaves no item behind. A first stock becomes a ledger booking of the new item.
 */
import { accDiv, accMul } from '@/platform/decimal'
import { byId, insistOnRight, may, mayUseWarehouse, setting, timestamp, treeNode, warehousesOf } from '@/service/lookups'
import { batchLooseStock } from '@/service/looseStock'
import type { Parameters } from '@/service/parameters'
import { insist, ok, page } from '@/service/reply'
import { defineTable, type Goods, type User, type World } from '@/service/world'
import { defineOperations } from './define'

/** Whether a new item may come with a first stock. */
const firstStockRule = defineTable(() => ({ gid: '全局设置', itemID: '添加货品允许填写初始库存', itemV: '1', ord: 0 }))

export const goodsFormOperations = defineOperations({
  addHp({ query, user, world }) {
    insistOnRight(user, 10)
    const entered = enteredGoods(query, world)
    insistOnNewName(world, query, 0)
    const firstStock = readFirstStock(query, user, world)
    const now = timestamp(world)
    const goods: Goods = {
      ...entered, id: world.nextId(), hpbm: entered.hpbm || nextCode(world),
      cklimitmsl: null, isNeedSerialNo: false, stopped: false, created: now, modified: now,
    }
    world.goods.push(goods)
    if (firstStock) {
      // The default applies to undefined alone, so an entered amount of 0 is kept. For 10 pieces
      // at 2.5 it gives 25 and a unit price of 2.5; with 30 entered the unit price is 3.
      const { ckid, msl, zj = accMul(msl, goods.rkckj) } = firstStock
      world.ledger.book({ hpid: goods.id, ckid, msl, dj: accDiv(zj, msl), zj, date: now, kind: 'qc', dactype: '期初库存' })
    }
    batchLooseStock(world, goods)
    return ok({ hpid: goods.id, hpbm: goods.hpbm })
  },

  editHp({ query, user, world }) {
    insistOnRight(user, 16)
    const goods = byId(world.goods, query.number('id'))
    insist(goods, '货品不存在')
    const entered = enteredGoods(query, world, goods)
    insistOnNewName(world, query, goods.id)
    // Whoever may not see a price sends none: it stays as it is.
    const { rkckj, ckckj } = goods
    // Later keys win: an emptied code falls back to the old one, and the prices taken out above
    // replace what the form gave, which is null for an empty field.
    Object.assign(goods, entered, {
      hpbm: entered.hpbm || goods.hpbm,
      modified: timestamp(world),
      ...!may(user, 158) && { rkckj },
      ...!may(user, 159) && { ckckj },
    })
    world.ledger.forgetCosts(goods.id)
    batchLooseStock(world, goods)
    return ok(null, { msg: '修改成功' })
  },

  queryother: ({ query, world }) => ok({ rows: (world.options[query.text('gid')] ?? []).map((name) => ({ name })) }),

  gethpaddamountconfasync: ({ world }) => ok(firstStockRule(world)),

  addupdatehpaddamountconfasync({ query, user, world }) {
    insistOnRight(user, 1)
    insist(['0', '1'].includes(query.text('itemV')), '参数有误')
    // Writes into the row that the rule hands out, which readFirstStock later compares with the
    // text 1.
    firstStockRule(world).itemV = query.text('itemV')
    return ok()
  },

  gethpckupperandlowerinfo({ query, user, world }) {
    const hpid = query.number('hpid')
    insist(byId(world.goods, hpid), '货品不存在')
    const rows = warehousesOf(world, user).map(({ id: ckid, ckName: ckmc }) => {
      const limit = world.limits.find((candidate) => candidate.hpid === hpid && candidate.ckid === ckid)
      return { ckid, ckmc, lowerLimit: limit?.lowerLimit ?? null, upperLimit: limit?.upperLimit ?? null }
    })
    return page(rows, query)
  },

  sethpckupperlimitandlowerlimit({ query, user, world }) {
    insistOnRight(user, 16)
    const [hpid, ckid] = [query.number('hpid'), query.number('ckid')]
    insist(byId(world.goods, hpid), '货品不存在')
    insist(byId(world.warehouses, ckid) && mayUseWarehouse(user, ckid), '当前账号无此仓库权限')
    // Empty limits count as 0, so leaving both empty is refused below: 0 is not above 0. An upper
    // limit of 50 alone gives the range 0 to 50.
    const limits = { lowerLimit: amount(query, 'lowerLimit') ?? 0, upperLimit: amount(query, 'upperLimit') ?? 0 }
    insist(limits.upperLimit > limits.lowerLimit, '上限应大于下限')
    // One entry per item and warehouse: an existing one is overwritten.
    const known = world.limits.find((limit) => limit.hpid === hpid && limit.ckid === ckid)
    if (known) Object.assign(known, limits)
    else world.limits.push({ hpid, ckid, ...limits })
    return ok(null, { msg: '设置成功' })
  },
})

const texts = [
  'hpmc', 'ggxh', 'hpbm', 'hptm', 'jldw', 'jldw2', 'sccs', 'bz', 'res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7',
  'res8', 'resd1', 'resd2',
] as const
const figures = ['rkckj', 'ckckj', 'hpsx', 'hpxx', 'yxq', 'resf1', 'resf2'] as const

/** What the form of an item has sent, checked. */
function enteredGoods(query: Parameters, world: World, self?: Goods) {
  const entered = {
    ...Object.fromEntries(texts.map((key) => [key, query.text(key).trim()])) as Pick<Goods, typeof texts[number]>,
    ...Object.fromEntries(figures.map((key) => [key, amount(query, key)])) as Pick<Goods, typeof figures[number]>,
    bigNum: amount(query, 'bigNum') ?? 0,
    lbid: Math.max(0, query.number('lbid')),
    isStartBatch: query.flag('isStartBatch'),
  }
  const { hpmc, hpbm, hpsx, hpxx, jldw, jldw2, bigNum, lbid } = entered
  insist(hpmc, '货品名称不能为空')
  // An empty code passes because both callers fill it in. When editing, the item itself is left
  // out, so it may keep its code.
  insist(!hpbm || !world.goods.some((goods) => goods !== self && goods.hpbm === hpbm), `货品编码【${hpbm}】已存在`)
  insist(hpsx === null || hpxx === null || hpsx > hpxx, '货品上限要大于货品下限')
  insist(!jldw2 || (jldw && bigNum > 0), '请填写计量单位和换算比例')
  insist(!lbid || treeNode(world, 'hplx', lbid), '货品类型不存在')
  return entered
}

/** Nothing when the field is empty. */
function amount(query: Parameters, key: string): number | null {
  // The empty case must come first, since Number turns blank text into 0 and the field would look
  // filled in.
  const text = query.text(key).trim()
  if (!text) return null
  const value = Number(text)
  insist(Number.isFinite(value) && value >= 0, `【${text}】不是有效的数值`)
  return value
}

/** The company decides whether two goods may have the same name, or the same name and specification. */
function insistOnNewName(world: World, query: Parameters, self: number): void {
  // Rule 1 allows repeats. 2 and 3 refuse them; other values ask with code -6, and the flag lets a
  // confirmed repeat through. 3 and 5 compare the specification as well.
  const rule = setting(world, '全局设置', '货品名称不允许重复') || '1'
  if (rule === '1') return
  const [name, specification] = [query.text('hpmc').trim(), query.text('ggxh').trim()]
  const isWithSpecification = rule === '3' || rule === '5'
  const isTaken = world.goods.some(({ id, hpmc, ggxh }) =>
    id !== self && hpmc === name && (!isWithSpecification || ggxh === specification))
  const subject = isWithSpecification ? '货品名称和规格型号' : '货品名称'
  if (rule === '2' || rule === '3') insist(!isTaken, `${subject}已存在，不能重复`)
  else insist(!isTaken || query.flag('isHpRepatePromptComfirm'), `${subject}已存在，是否继续保存？`, '-6')
}

/** Without an amount, it has cost what the item does. */
function readFirstStock(query: Parameters, user: User, world: World) {
  const name = query.text('ckname')
  insist(name || user.ckids === 'all', '请选择初始仓库')
  const warehouse = warehousesOf(world, user).find(({ ckName }) => ckName === name)
  insist(!name || warehouse, '仓库不存在')
  const [msl, zj] = [amount(query, 'currkc') ?? 0, amount(query, 'kcje') ?? undefined]
  // Neither a quantity nor an amount means no first stock, which needs no further right.
  if (!msl && !zj) return undefined
  insist(may(user, 31) && may(user, 34) && firstStockRule(world).itemV === '1', '当前账号无权填写初始库存')
  insist(warehouse, '请选择初始仓库')
  insist(msl, '请填写初始库存')
  return { ckid: warehouse.id, msl, zj }
}

/** One above the highest number in use. */
function nextCode({ goods }: World): string {
  // Codes of another form count as 0. HP00012 beside HP7 and A99 gives HP00013; the padding is a
  // minimum, so HP99999 is followed by HP100000.
  const numbers = goods.map(({ hpbm }) => Number(/^HP(\d+)$/.exec(hpbm)?.[1] ?? 0))
  return `HP${String(Math.max(0, ...numbers) + 1).padStart(5, '0')}`
}
