/*
 * Enters and changes purchase demands and keeps the list of purchase types. Both ways of saving
 * share readHeader and readLines, which check what was sent and build the values; the stored
 * demands are touched only after that. A new demand starts at status 1 without conversions, and a
 * changed one goes back to that status through awaitAudit. The line ids given out for editing must
 * come back with the rows, since readLines knows a former line by its id.
 */
import { documentNumber } from '@/service/booking'
import { type Demand, type DemandLine, demands } from '@/service/demands'
import { customFields, readDay } from '@/service/documentEntry'
import { exact } from '@/service/ledger'
import {
  byId, departmentName, insistOnRight, mayUseWarehouse, projectName, setting, timestamp, today, treeNode, warehouseName,
} from '@/service/lookups'
import { type Fields, Parameters } from '@/service/parameters'
import { insist, ok } from '@/service/reply'
import type { User, World } from '@/service/world'
import { defineOperations } from './define'
import { awaitAudit, demandIn, describedLine, record } from './demands'

/**
 * The keys passed to customFields when a demand is entered; the edit form gets the resulting
 * values spread into its header.
 */
const HEADER_FIELDS = [
  'res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8', 'resf1', 'resf2', 'resd1', 'resd2',
]

export const demandEntryOperations = defineOperations({
  queryrequirepurtypeinit: ({ world }) => ok({ values: world.options['采购类型'] ?? [] }),

  /** They are one list, which is stored as a whole. */
  setrequirepurtype({ query, user, world }) {
    insistOnRight(user, 1)
    // Trimmed before the tests, so ' A' and 'A' count as the same name. An empty list passes both
    // tests and clears the types.
    const names = query.list<string>('values').map((name) => String(name).trim())
    insist(names.every(Boolean), '请输入类型名称')
    insist(new Set(names).size === names.length, '该类型已存在')
    world.options['采购类型'] = names
    return ok(null, { msg: '保存成功' })
  },

  addrequireorder({ query, user, world }) {
    insistOnRight(user, 187)
    const main = new Parameters((query.value('requireOrderMain') ?? {}) as Fields)
    const header = readHeader(world, user, main)
    // The days are compared as text, which holds as long as both are written in the same
    // year-first form. An empty date is refused here, unlike on a change.
    insist(header.mvdt && header.mvdt <= today(world), '单据日期有误')
    const lrsj = timestamp(world)
    const demand: Demand = {
      ...header, id: world.nextId(), orderIndex: nextNumber(world, header.mvdt), status: 1, isclose: false,
      purtype: main.text('purtype'), custom: customFields(main.all(), HEADER_FIELDS), lrrid: user.id, lrsj,
      checkMsg: '', checkMan: '', checkTime: '', log: [], conversions: [], lines: readLines(world, query, header.projectid),
    }
    // The header and lines have been read by now, so a demand that fails their checks never
    // reaches the list.
    record(world, user, demand, '创建')
    demands(world).push(demand)
    return ok({ id: demand.id }, { msg: '保存成功' })
  },

  /** A whole demand, for the forms that copy or change it. */
  editrequireorderinit(request) {
    const { query, user, world } = request
    const demand = demandIn(request, query.number('id'))
    const { id, orderIndex, mvdt, ckid, depid, reqdate, purtype, projectid, bz, custom, lines } = demand
    // Ids of 0 mean none and go out as empty text. The custom values are spread last, so one with
    // the name of a header field would win.
    return ok({
      requireOrderMain: {
        id, orderIndex, mvdt, ckId: ckid || '', ckName: warehouseName(world, ckid),
        depId: depid || '', depName: departmentName(world, depid), reqDate: reqdate, purtype,
        projectid: projectid || '', projectname: projectName(world, projectid), note: bz, sqr: '', ...custom,
      },
      requireOrderDetails: lines.map((line) => ({ ...describedLine(world, user, line, ckid), id: line.id })),
    })
  },

  /** What the form does not send, such as the purchase type and the company's own fields, stays as it is. */
  editrequireorder(request) {
    const { query, user, world } = request
    insistOnRight(user, 188)
    const main = new Parameters((query.value('requireOrderMain') ?? {}) as Fields)
    const demand = demandIn(request, main.number('id'))
    // Both 1, waiting for its audit, and -1, rejected, allow a change.
    insist(!demand.isclose && Math.abs(demand.status) === 1, `${demand.orderIndex}不是待审核状态，不能修改`)
    const header = readHeader(world, user, main)
    // A number may be typed in. Left blank, it is made anew for the demand's date, or for today if
    // the demand has none.
    const orderIndex = main.text('orderIndex').trim() || nextNumber(world, header.mvdt || today(world))
    // The demand itself is passed over, or keeping its own number would count as a clash.
    insist(!demands(world).some((other) => other !== demand && other.orderIndex === orderIndex), `单号${orderIndex}已存在`)
    // Given the present lines, readLines can carry their ids on; conversions refer to lines by
    // these ids.
    const lines = readLines(world, query, header.projectid, demand.lines)
    // Comes after the last check, so a refused change leaves the demand as it was. Log and
    // conversions are not among the keys assigned and survive.
    Object.assign(demand, header, { orderIndex, lines })
    awaitAudit(demand)
    record(world, user, demand, '修改')
    return ok(null, { msg: '修改成功' })
  },
})

function nextNumber(world: World, date: string): string {
  // The numbers of all demands are handed over, also of those that the user may not see, as they
  // are in use too.
  return documentNumber(world, 'CGXQ-', date, demands(world).map(({ orderIndex }) => orderIndex))
}

function readHeader(world: World, user: User, main: Parameters) {
  const ckid = main.number('ckId')
  const warehouse = byId(world.warehouses, ckid)
  // A demand may do without a warehouse, so 0 passes. One that is named must exist, not be stopped
  // and be open to this user.
  insist(!ckid || (warehouse && !warehouse.stopped && mayUseWarehouse(user, ckid)), '仓库不存在或已停用')
  // A department that is not found becomes 0 without complaint, while a wrong warehouse stops the
  // request.
  return {
    mvdt: readDay(main.text('mvdt')), ckid, depid: treeNode(world, 'dep', main.number('depId'))?.id ?? 0, reqdate: readDay(main.text('reqDate')),
    projectid: main.number('projectid'), bz: main.text('note'),
  }
}

/** Lines that were there keep their ids. Goods that the company does not have need a description. */
function readLines(world: World, query: Parameters, project: number, former: DemandLine[] = []): DemandLine[] {
  const rows = query.list<Fields>('requireOrderDetails')
  insist(rows.length, '请选择货品')
  const takesDescriptions = setting(world, '全局设置', '采购需求允许手动录入新货品') === '1'
  return rows.map((row) => {
    const known = byId(former, Number(row.id))
    const item = byId(world.goods, Number(row.hpid))
    const text = (key: string) => String(row[key] ?? '').trim()
    const described = { hpmc: text('hpmc'), ggxh: text('ggxh'), jldw: text('jldw'), sccs: text('sccs') }
    // An hpid that was sent but is not found is an error; only a missing one or 0 leads to a
    // described line.
    insist(item || !Number(row.hpid), '货品不存在')
    // A line that was there before passes even if the setting is off by now, so demands with
    // described goods can still be changed.
    insist(item || known || takesDescriptions, '不允许手动录入新货品')
    insist(item || (described.hpmc && described.jldw), '请输入货品名称和计量单位')
    const msl = exact(Number(row.msl))
    insist(msl > 0, `${described.hpmc}：请填写数量`)
    // Keeps a missing price apart from a price of 0: '' gives null, '0' gives 0, and text that is
    // no number gives 0 as well.
    const figure = (key: 'dj' | 'zj') => text(key) === '' ? null : Number(row[key]) || 0
    // The header's project goes before those of the lines: with 7 in the header each line gets 7,
    // with 0 each keeps its own, and a negative one becomes 0. A description is stored only where
    // there is no item.
    return {
      id: known?.id ?? world.nextId(), hpid: item?.id ?? 0, ...item ? {} : { described }, msl, dj: figure('dj'), zj: figure('zj'),
      projectid: project > 0 ? project : Math.max(0, Number(row.projectid) || 0), bz: text('notes'),
    }
  })
}
