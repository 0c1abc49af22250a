// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { demands, statusOf } from './demands'
import { createService, type Service } from './server'
import type { World } from './world'

let service: Service
let world: World

beforeEach(() => {
  // Noon on 5 March 2024, as months count from 0. The dates in the requests are judged against
  // this day.
  service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  world = service.cloud.worlds[0]!
})

const call = (...[operation, query]: [Parameters<typeof callOperation>[2], object]) => callOperation(service, world, operation, query)
/**
 * Goods that are only described: the empty `hpid` says that no stored item is meant, so name and
 * unit have to come with the line.
 */
const ladder = { hpid: '', hpmc: '梯子', jldw: '把', msl: 2, dj: 120, zj: 240, notes: '3 米' }

/**
 * By default one described and one stored item, the second with price and amount left empty.
 */
function add(main: object = {}, lines: object[] = [ladder, { hpid: world.goods[0]!.id, msl: 1, dj: '', zj: '' }]) {
  return call('addrequireorder', { requireOrderMain: { mvdt: '2024-03-05', ...main }, requireOrderDetails: lines })
}

test('a change keeps what it does not name, and the ids of the lines that stay', () => {
  const { id } = add({ purtype: '紧急采购', res1: '维修', projectid: -1 }).resData
  const { requireOrderMain, requireOrderDetails: [first, second] } = call('editrequireorderinit', { id, isapp: true }).resData
  // Taken out so that the change below does not mention them and has to keep the stored values.
  const { purtype, res1, ...main } = requireOrderMain
  expect([purtype, res1, first.notes, first.hpid]).toEqual(['紧急采购', '维修', '3 米', ''])
  // The rejection comes first to show that a change sends the demand back to waiting (1) and
  // clears who checked it.
  call('checkrequireorder', { docId: id, isPass: false, checkMsg: '太多' })
  call('editrequireorder', { oprateType: 0, requireOrderMain: { ...main, note: '急' }, requireOrderDetails: [{ ...second, msl: 4 }, ladder] })
  const demand = demands(world).at(-1)!
  expect(demand).toMatchObject({ status: 1, purtype: '紧急采购', custom: { res1: '维修' }, bz: '急', checkMan: '' })
  expect(demand.lines[0]).toMatchObject({ id: second.id, msl: 4 })
  // The ladder is sent again without an id, so it counts as a new line and must not reuse the id
  // of the one that was dropped.
  expect([first.id, second.id]).not.toContain(demand.lines[1]!.id)
})

// `undefined` for the lines makes `add` use its default ones, so the date is the only thing wrong
// in that row.
test.each([
  ['no goods', {}, [], '请选择货品'],
  ['a day to come', { mvdt: '2024-03-06' }, undefined, '单据日期有误'],
  ['goods without a unit', {}, [{ ...ladder, jldw: '' }], '计量单位'],
  ['nothing of the goods', {}, [{ ...ladder, msl: 0 }], '请填写数量'],
])('a demand with %s is refused', (_, main, lines, message) => {
  expect(add(main, lines).errorMsg).toContain(message)
})

test('orders decide how far a demand has come, and only an open one is audited, changed and deleted', () => {
  const demand = demands(world).find((other) => statusOf(world, other) === 4)!
  expect(call('delrequireorder', { ids: [demand.id] }).errorMsg).toContain('已转单')
  expect(call('checkrequireorder', { docId: demand.id, isPass: true }).errorMsg).toContain('不是待审核状态')
  const { data, total } = call('apprequireorderdetailquery', { mid: demand.id, pageindex: 1, pagesize: 99 }).resData
  expect(data.requireMsl).toBe(data.purMsl + data.remianRequireMsl)
  // One row more than there are lines; this demand has a line for which a substitute was ordered.
  expect(total).toBe(demand.lines.length + 1)
  // The conversions stay in the demand but stop counting once their order is gone, so the status
  // drops from 4 to 2 and deletion is allowed.
  world.orders = []
  expect(statusOf(world, demand)).toBe(2)
  expect(call('delrequireorder', { ids: [demand.id] }).status).toBe(true)
  expect(demands(world)).not.toContain(demand)
})

test('the home screen counts what the list shows', () => {
  const waiting = () => call('waitexcutesummarc', {}).resData.waitcheck.purrequiremsl
  const listed = () => call('apprequireorderquery', { purchaeRequireStatus: 1, pageindex: 1, pagesize: 8 }).resData
  const { id } = add().resData
  // One waiting demand is seeded and one was just added. Stopping the new one must lower both
  // counts to 1, though they come from separate operations.
  expect([waiting(), listed().total, listed().data.checkTotal]).toEqual([2, 2, 2])
  call('stoprequireorder', { ids: [id] })
  expect([waiting(), listed().total]).toEqual([1, 1])
})
