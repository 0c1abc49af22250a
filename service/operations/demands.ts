/*
 * Lists, shows, audits, cancels, deletes, closes and reopens purchase demands, and lends its
 * checks and row builders to the entry and conversion of demands. Demands asked for by id go
 * through demandIn or isSeen, so the user gets only what he may see. An audit moves the stored
 * status from 1 or -1 to 2 or -1, and awaitAudit sets it back to 1, while lists and tests of
 * progress ask statusOf. Being closed is a flag of its own beside the status.
 */
import {
  conversionsOf, convertedQuantity, type Demand, demandAmount, type DemandLine, demands, statusOf,
} from '@/service/demands'
import { exact } from '@/service/ledger'
import {
  byId, contains, creatorOf, departmentName, goodsRows, insistOnRight, isWithin, mayUseWarehouse, picturesOf, projectName, shownIn,
  thumbnailOf, timestamp, today, warehouseName,
} from '@/service/lookups'
import type { Fields, Parameters } from '@/service/parameters'
import { compare, insist, ok, page } from '@/service/reply'
import { sees, viewRights } from '@/service/viewRights'
import type { User, World } from '@/service/world'
import { defineOperations, type Handler, type ServiceRequest } from './define'

/**
 * Names each count in the answer of the list and gives the status it is for.
 */
const counters = {
  checkTotal: 1, checkingTotal: 3, waitPurTotal: 2, purchaseingTotal: 4, finishTotal: 5, refuseTotal: -1,
} as const

export const demandOperations = defineOperations({
  apprequireorderquery({ query, user, world }) {
    // Latest date first, and among equal dates the higher id first.
    const found = demands(world)
      .filter((demand) => matches(world, user, demand, query))
      .toSorted((one, other) => compare(other.mvdt, one.mvdt) || other.id - one.id)
    // With 0 the rows are of all statuses. The counts are taken from found, before this choice, so
    // they stay the same whichever status is picked. A closed demand at status 2 is in the full
    // list but in none of the counts.
    const wanted = query.number('purchaeRequireStatus')
    const rows = found.filter((demand) => !wanted || isOpenAt(world, demand, wanted))
    return page(rows.map((demand) => demandRow(world, demand)), query, {
      data: Object.fromEntries(Object.entries(counters).map(([name, status]) =>
        [name, found.filter((demand) => isOpenAt(world, demand, status)).length])),
    })
  },

  apprequireorderdcoinfoquery(request) {
    const { query, world } = request
    const demand = demandIn(request, query.number('mid'))
    const { id, orderIndex, mvdt, reqdate, purtype, projectid, bz, lrsj, isclose } = demand
    // The log is turned round to put the latest step first; map has made a new array, so the
    // stored log keeps its order. A remark follows the name after a colon, and an empty one adds
    // nothing.
    return ok({
      id, orderIndex, status: statusOf(world, demand), isclose, creater: creatorOf(world, demand), createtime: lrsj, mvdt,
      ckName: warehouseName(world, demand.ckid), depName: departmentName(world, demand.depid),
      reqDate: reqdate, zj: demandAmount(demand), purtype, projectid, projectname: projectName(world, projectid), note: bz,
      ...demand.custom,
      docProcessInfos: demand.log.map(({ name, user, time, remark }) => ({
        message: name + (remark && `：${remark}`), createTime: time, creatMan: user,
      })).reverse(),
    })
  },

  /** The demand's own lines, and behind them the goods that were ordered in place of theirs. */
  apprequireorderdetailquery(request) {
    const { query, user, world } = request
    const demand = demandIn(request, query.number('mid'))
    const own = demand.lines.map((line) => ({
      ...describedLine(world, user, line, demand.ckid), ...quantities(world, demand, line), id: line.id,
    }))
    // Conversions without a substitute give no row. The others go through describedLine with the
    // ordered item and quantity in place of the wanted ones, so price, project and note are still
    // the demand line's. The id is drawn afresh at each call; relatedetailid is what ties the row
    // to its line.
    const substitutes = demand.lines.flatMap((line) => conversionsOf(world, demand, line.id).flatMap(({ substitute, msl }) => {
      if (!substitute) return []
      const { hpid, way } = substitute
      return [{
        ...describedLine(world, user, { ...line, hpid, msl }, demand.ckid), purmsl: msl, remainmsl: 0,
        id: world.nextId(), relatedetailid: line.id, isReplace: way === 'replace', isComplete: way === 'complete',
      }]
    }))
    // Substitutes are left out of the totals, since each is a conversion of a line that own lists
    // already; adding them would count it twice.
    const sum = (key: 'msl' | 'purmsl' | 'remainmsl') => exact(own.reduce((total, line) => total + line[key], 0))
    return page([...own, ...substitutes], query, {
      data: { requireMsl: sum('msl'), remianRequireMsl: sum('remainmsl'), purMsl: sum('purmsl'), zj: demandAmount(demand) },
    })
  },

  /** The orders and transfers that a line has become. */
  requireorderrelatedocinfoquery({ query, user, world }) {
    const lineid = query.number('requireDetailId')
    const demand = demands(world).find(({ lines }) => byId(lines, lineid))
    insist(demand && isSeen(world, user, demand), '采购需求不存在')
    // Orders and transfers number their statuses differently: 1 is a rejected order but a finished
    // transfer, so each kind is read from its own table.
    return page(conversionsOf(world, demand, lineid).map(({ doctype, docid }) => {
      if (doctype === 2) {
        const { mvdh, actStatus } = byId(world.transfers, docid)!
        return { id: docid, orderIndex: mvdh, doctype, status: actStatus, statusContent: transferStatuses[actStatus] }
      }
      const { orderindex, status } = byId(world.orders, docid)!
      return { id: docid, orderIndex: orderindex, doctype, status, statusContent: orderStatuses[status] ?? '' }
    }), query)
  },

  checkrequireorder(request) {
    const { query, user, world } = request
    insistOnRight(user, 190)
    const demand = demandIn(request, query.number('docId'))
    // As -1 passes too, a rejected demand can be audited again without having been changed first.
    insist(!demand.isclose && Math.abs(demand.status) === 1, `${demand.orderIndex}不是待审核状态`)
    const [hasPassed, remark] = [query.flag('isPass'), query.text('checkMsg')]
    // One that was changed to have no date gets that of its audit.
    if (hasPassed) demand.mvdt ||= today(world)
    // Overwrites the result of an earlier audit. The log entry written next keeps the remark even
    // after awaitAudit has cleared it here.
    Object.assign(demand, { status: hasPassed ? 2 : -1, checkMsg: remark, checkMan: user.name, checkTime: timestamp(world) })
    record(world, user, demand, hasPassed ? '审核通过' : '审核未通过', remark)
    return ok(null, { msg: '审核成功' })
  },

  cancelrequireorder(request) {
    const { query, user, world } = request
    for (const demand of query.ids('ids').map((id) => demandIn(request, id))) {
      insistOnRight(user, 188)
      // At status 1 there is no audit to take back, and from 4 on the demand has been converted,
      // so neither is let through.
      insist(!demand.isclose && [-1, 2, 3].includes(statusOf(world, demand)), `${demand.orderIndex}不能撤销`)
      awaitAudit(demand)
      record(world, user, demand, '撤销')
    }
    return ok(null, { msg: '撤销成功' })
  },

  delrequireorder(request) {
    const { query, user, world } = request
    insistOnRight(user, 189)
    const all = demands(world)
    const unwanted = query.ids('ids').map((id) => demandIn(request, id))
    // All are tested before the first is removed: if the third of three has been converted, the
    // other two stay as well.
    for (const demand of unwanted) insist(statusOf(world, demand) < 4, `${demand.orderIndex}已转单，不能删除`)
    // The place is looked up anew each time, because a splice shifts those behind it. This relies
    // on demands returning the stored array itself.
    for (const demand of unwanted) all.splice(all.indexOf(demand), 1)
    return ok(null, { msg: '删除成功' })
  },

  stoprequireorder: setClosed(true),
  startrequireorder: setClosed(false),
})

/**
 * Read only when a request runs, so it may stand below the operations that use it. An order status
 * not named here gives an empty text.
 */
const orderStatuses: Record<number, string> = {
  0: '待审核', 1: '被驳回', 2: '待执行', 3: '部分执行', 5: '等额执行', 7: '超额执行', 8: '审核中',
}
/**
 * There is no fallback as there is for orders, so actStatus must be one of these keys.
 */
const transferStatuses = { 0: '待审核', [-1]: '被驳回', 2: '审核中', 3: '待出库', 4: '待入库', 1: '已完成' } as const

/**
 * A demand without a warehouse is judged by the view rights alone; with one, the user must be
 * allowed that warehouse as well.
 */
export function isSeen(world: World, user: User, demand: Demand): boolean {
  return (!demand.ckid || mayUseWarehouse(user, demand.ckid)) && sees(world, user, viewRights.demands, demand)
}

/**
 * A demand that does not exist and one that the user may not see give the same message.
 */
export function demandIn({ user, world }: ServiceRequest, id: number): Demand {
  const demand = byId(demands(world), id)
  insist(demand && isSeen(world, user, demand), '采购需求不存在')
  return demand
}

/** Nothing is left of an earlier audit. */
export function awaitAudit(demand: Demand): void {
  // The log is not touched, nor is a date that the audit has filled in.
  Object.assign(demand, { status: 1, checkMsg: '', checkMan: '', checkTime: '' })
}

/**
 * Keeps the user's name as text, not the id, so a later change of name does not reach old entries.
 */
export function record(world: World, user: User, demand: Demand, name: string, remark = ''): void {
  demand.log.push({ name, user: user.name, time: timestamp(world), remark })
}

/** What a line says of its goods and of itself, in lower case. */
export function describedLine(world: World, user: User, line: DemandLine, ckid: number): Fields & { msl: number } {
  const { hpid, described, msl, dj, zj, projectid, bz } = line
  const item = byId(world.goods, hpid)
  const [row] = item ? goodsRows(world, user, [item], { ckid, direc: 5 }) : []
  // Goods on record are described by their present data, others by the words stored with the line
  // and an empty hpbm.
  const { hpmc, hpbm, ggxh, jldw, sccs } = item ?? { hpbm: '', ...described }
  // The pictures go out under two spellings each. A price of null stays null, whereas an id of 0
  // becomes an empty text.
  return {
    hpid: hpid || '', hpmc, hpbm, ggxh, jldw, sccs, lbs: row?.LBS ?? '', ...shownIn(row),
    imageurl: row?.ImageURL, compressurl: row?.CompressImageURL, imageUrl: row?.ImageURL, compressImageUrl: row?.CompressImageURL,
    msl, dj, zj, notes: bz, projectid: projectid || '', projectname: projectName(world, projectid),
  }
}

function quantities(world: World, demand: Demand, { id, msl }: DemandLine) {
  const purmsl = convertedQuantity(world, demand, id)
  // With 10 wanted and 12 converted, purmsl is 12 and remainmsl 0, not -2.
  return { purmsl, remainmsl: Math.max(0, exact(msl - purmsl)) }
}

/** A closed demand waits for nothing, but it stays rejected. */
export function isOpenAt(world: World, demand: Demand, status: number): boolean {
  return statusOf(world, demand) === status && (status === -1 || !demand.isclose)
}

/** Everything that the request narrows the list to, but for the status, by which the demands are counted. */
function matches(world: World, user: User, demand: Demand, query: Parameters): boolean {
  const { orderIndex, mvdt, reqdate, ckid, depid, bz } = demand
  const creater = creatorOf(world, demand)
  // All conditions must hold together. Warehouse and department are compared only if the request
  // has the field, and then must be equal.
  return isSeen(world, user, demand)
    && contains(query.text('complexFlied'), orderIndex, creater)
    && contains(query.text('orderIndex'), orderIndex) && contains(query.text('creater'), creater) && contains(query.text('mnote'), bz)
    && (!query.has('ckid') || query.number('ckid') === ckid) && (!query.has('depId') || query.number('depId') === depid)
    && isWithin(mvdt, query, 'startCreateTime', 'endCreateTime') && isWithin(reqdate, query, 'requireStartTime', 'requireEndTime')
}

function demandRow(world: World, demand: Demand) {
  const { id, orderIndex, mvdt, isclose, ckid, lrsj, checkMsg, checkMan, checkTime, lines } = demand
  // checkMsg stays null until somebody has audited, so an audit without a remark, which gives an
  // empty text, can be told from none.
  return {
    id, orderIndex, mvdt, isclose, status: statusOf(world, demand), amount: demandAmount(demand), detailTotal: lines.length,
    compressUrls: picturesOf(world, 9, id).map(({ path }) => thumbnailOf(path)), ckName: warehouseName(world, ckid),
    creater: creatorOf(world, demand), createtime: lrsj, checkMsg: checkMan ? checkMsg : null, checkMan, checkTime,
  }
}

function setClosed(isclose: boolean): Handler {
  // Only the flag changes and the stored status is left alone, so a demand that is opened again
  // needs no new audit.
  return (request) => {
    const { query, user, world } = request
    for (const demand of query.ids('ids').map((id) => demandIn(request, id))) {
      demand.isclose = isclose
      record(world, user, demand, isclose ? '关闭' : '开启')
    }
    return ok(null, { msg: isclose ? '关闭成功' : '开启成功' })
  }
}
