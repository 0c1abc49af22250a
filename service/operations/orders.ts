/*
 * Lists orders, shows one in detail and takes it through its states: audit, revocation, closing,
 * reopening and deletion. Lists and changes go through `isSeen`, which joins the right to the
 * warehouse with the right to view such orders, while the two detail queries look an order up by
 * its number and ask for the warehouse alone. Status and `isclose` are separate: the status tells
 * how far an order has come, and closing leaves it untouched. Audit, revocation and closing each
 * add an entry to the order's log through `record`.
 */
import { demandsBehind } from '@/service/demands'
import { exact } from '@/service/ledger'
import {
  byId, contains, creatorOf, departmentName, goodsRows, insistOnRight, isWithin, mayUseWarehouse, picturesOf, setting, shownIn, timestamp,
  today, warehouseName,
} from '@/service/lookups'
import { orderKinds } from '@/service/orderKinds'
import { progress } from '@/service/orderProgress'
import type { Parameters } from '@/service/parameters'
import { capitalised, compare, insist, ok, page } from '@/service/reply'
import { sees, viewRights } from '@/service/viewRights'
import type { Order, User, World } from '@/service/world'
import { defineOperations, type Handler, type ServiceRequest } from './define'

export const orderOperations = defineOperations({
  purchase({ query, user, world }) {
    // Holds everything that meets the other filters, before the status is applied. The two totals
    // are counted from it, so they stay the same whichever status the user picks. Newest days come
    // first, and within a day the higher id.
    const found = world.orders
      .filter((order) => matches(world, user, order, query))
      .toSorted((one, other) => compare(other.sqdt, one.sqdt) || other.id - one.id)
    const rows = found.filter((order) => hasStatus(order, query.text('apporderstatus')))
    return page(rows.map((order) => orderRow(world, order)), query, {
      noPassTotal: found.filter((order) => hasStatus(order, '1')).length,
      cancelTotal: found.filter((order) => hasStatus(order, '10')).length,
    })
  },

  apporderdocinfoquery(request) {
    const { user, world } = request
    const order = orderByNumber(request)
    const { id, orderindex, dirc, status, isclose, sqdt, reqdate, dwName, lxr, tel, ckid, yfje, bz, projectid, lrsj } = order
    const { zje, taxhpzjz } = amounts(order)
    const creater = creatorOf(world, order)
    const behind = demandsBehind(world, id).length
    // An order can be carried out from several warehouses, so the user sees just those movements
    // whose warehouse he may use.
    const movements = world.stockDocuments.filter((document) => document.orderid === id && mayUseWarehouse(user, document.ckid))
    return capitalised(ok({
      orderinfo: {
        id, orderIndex: orderindex, dirc, status, state: isclose ? '1' : '0',
        sourceType: behind ? 2 : 0, isFromPurRequire: behind > 0, isSingePurReuqire: behind === 1,
        Creater: creater, CreateTime: lrsj, sqdt, ReqDate: reqdate, dwName, sqr: order.sqr, lxr, tel,
        ckid, ckmc: warehouseName(world, ckid), depName: departmentName(world, order.depid),
        projectid, projectname: byId(world.projects, projectid)?.name ?? '', zje, taxhpzjz, yfje,
        syje: exact(due(world, order) - yfje), bz,
        isreturn: order.isreturn, returntime: order.returntime, expirewarntime: order.expirewarntime, ...order.custom,
      },
      orderlog: order.log.map(({ name, user: by, time, remark }, place) => ({
        id: place + 1, LogTime: time, LogDesc: `${by} ${name}${remark && `：${remark}`}`,
      })),
      ordermovem: {
        rows: movements.map((document) => ({
          mvdh: document.mvdh, actType: document.actType, status: document.status, lrr: creatorOf(world, document), lrsj: document.lrsj,
        })),
      },
      pics: picturesOf(world, orderKinds[order.dirc].pictureOwner, id).map(({ id: picture, path, fileName }) => ({
        id: picture, ImageURL: path, FileName: fileName,
      })),
    }))
  },

  apporderdetailquery(request) {
    const { query, user, world } = request
    const order = orderByNumber(request)
    const { lines, ckid, isreturn } = order
    const goods = lines.map(({ hpid }) => byId(world.goods, hpid)!)
    // Both arrays follow the order of the lines and are read by position below, so neither may be
    // filtered or sorted.
    const goodsFacts = goodsRows(world, user, goods, { ckid })
    const rows = lines.map(({ id, hpid, sl, zxsl, returnnum, dj, zj, taxrate, taxdj, taxzj, projectid, bz, custom }, place) => {
      const { hpmc, hpbm, ggxh, jldw } = goods[place]!
      return {
        id, hpid, hpmc, hpbm, ggxh, JLDW: jldw, ImageURL: goodsFacts[place]!.ImageURL,
        sl, zxsl, returnnum, needreturnnum: isreturn ? zxsl : 0, dj, zj, taxrate, taxdj, taxzj,
        projectname: byId(world.projects, projectid)?.name ?? '', notes: bz, requireInfo: demandsOf(world, order, hpid), ...custom,
        ...shownIn(goodsFacts[place], 'hpdres'),
      }
    })
    // Sums over all lines of the order, not just those on the requested page. `exact` is applied
    // once, to the finished total.
    const sum = (key: 'sl' | 'zj' | 'zxsl' | 'returnnum') => exact(lines.reduce((total, line) => total + line[key], 0))
    return capitalised(page(rows, query, {
      summsl: sum('sl'), sumzj: sum('zj'), sumzxsl: sum('zxsl'), sumlysml: sum('zxsl'), sumneedrtmsl: isreturn ? sum('zxsl') : 0, sumrtmsl: sum('returnnum'),
    }))
  },

  orderverify(request) {
    const { query, user, world } = request
    const order = orderIn(request, query.number('orderid'))
    insistOnRight(user, orderKinds[order.dirc].rights.audit)
    // Status 0 and 8 can be audited; an order that was rejected has status 1 and returns to 0 when
    // it is changed.
    insist(!order.isclose && (order.status === 0 || order.status === 8), `${order.orderindex}不是待审核状态`)
    const [hasPassed, remark] = [query.flag('verfystatus'), query.text('verifymsg')]
    Object.assign(order, { shyj: remark, shr: user.name, shsj: timestamp(world) })
    // After approval the status is worked out anew from the order itself, so one that was partly
    // carried out before it was revoked or changed does not start again as untouched. Without
    // approval it becomes 1.
    order.status = hasPassed ? progress(order) : 1
    record(world, user, order, hasPassed ? '审核通过' : '审核未通过', remark)
    return ok(null, { msg: '审核成功' })
  },

  revokeorder1(request) {
    const { query, user, world } = request
    // All ids are resolved before the loop begins, so an unknown or hidden order is refused before
    // anything has changed.
    for (const order of query.ids('orderids').map((id) => orderIn(request, id))) {
      insistOnRight(user, orderKinds[order.dirc].rights.revoke)
      // Orders that are pending (0) or rejected (1) have no approval to take back. The executed
      // quantities in the lines stay, and the next approval counts them again.
      insist(!order.isclose && order.status > 1, `${order.orderindex}不能撤销`)
      order.status = 0
      record(world, user, order, '撤销')
    }
    return ok(null, { msg: '撤销成功' })
  },

  orderdel1(request) {
    const { query, user, world } = request
    const orders = query.ids('orderids').map((id) => orderIn(request, id))
    for (const { id, dirc, orderindex } of orders) {
      insistOnRight(user, orderKinds[dirc].rights.remove)
      // Stock documents point to an order by its id, and would be left pointing to nothing. This
      // loop finishes before any order is removed.
      insist(!world.stockDocuments.some(({ orderid }) => orderid === id), `${orderindex}已有出入库单据，不能删除`)
    }
    // Puts a new array in place of the old one, so a reference to `world.orders` taken earlier
    // would still contain the deleted orders.
    world.orders = world.orders.filter((order) => !orders.includes(order))
    return ok(null, { msg: '删除成功' })
  },

  stoporder: setClosed(true),
  startorder: setClosed(false),
})

export function isSeen(world: World, user: User, order: Order): boolean {
  // An order without a warehouse passes the first half for everybody; the view right for its
  // direction still decides.
  return (!order.ckid || mayUseWarehouse(user, order.ckid)) && sees(world, user, viewRights.orders[order.dirc], order)
}

function orderIn({ user, world }: ServiceRequest, id: number): Order {
  const order = byId(world.orders, id)
  // The answer is the same for an order that does not exist and for one that the user may not see,
  // so it does not give away that a hidden order exists.
  insist(order && isSeen(world, user, order), '订单不存在')
  return order
}

/** The demands for which goods of an order were ordered. */
function demandsOf(world: World, { id }: Order, hpid: number): { id: number; requireno: string }[] {
  // If other goods were ordered in place of those demanded, the substitute is compared, otherwise
  // the goods of the demand's own line. A demand counts when at least one of its conversions led
  // to this order and these goods.
  return demandsBehind(world, id)
    .filter(({ conversions, lines }) => conversions.some(({ doctype, docid, lineid, substitute }) =>
      doctype === 1 && docid === id && (substitute?.hpid ?? byId(lines, lineid)?.hpid) === hpid))
    .map((demand) => ({ id: demand.id, requireno: demand.orderIndex }))
}

/** Whoever may use its warehouse may read an order: stock documents and shared links lead to it. */
function orderByNumber({ query, user, world }: ServiceRequest): Order {
  const order = world.orders.find(({ orderindex }) => orderindex === query.text('orderindex'))
  insist(order && (!order.ckid || mayUseWarehouse(user, order.ckid)), '订单不存在')
  return order
}

/**
 * Builds the handlers for closing and reopening, which differ only in the value set and the words
 * used.
 */
function setClosed(isclose: boolean): Handler {
  return (request) => {
    const { body, user, world } = request
    insist(!user.isPublic, '当前账号无此权限')
    // The body may be one id or an array of them: wrapping and flattening turns 5 into [5] and
    // leaves [5, 6] as two ids. Each is resolved before the first order is changed.
    for (const order of [body].flat().map((id) => orderIn(request, Number(id)))) {
      order.isclose = isclose
      record(world, user, order, isclose ? '关闭' : '开启')
    }
    return ok(null, { msg: isclose ? '关闭成功' : '开启成功' })
  }
}

export function record(world: World, user: User, order: Order, name: string, remark = ''): void {
  order.log.push({ name, user: user.name, time: timestamp(world), remark })
}

function amounts({ lines }: Order) {
  const sum = (key: 'zj' | 'taxzj') => exact(lines.reduce((total, line) => total + line[key], 0))
  return { zje: sum('zj'), taxhpzjz: sum('taxzj') }
}

/** What is to be paid. */
function due(world: World, order: Order): number {
  // The tax setting decides which total counts, here and so also in the remaining amount and the
  // degree of payment that are derived from it.
  const { zje, taxhpzjz } = amounts(order)
  return setting(world, '全局设置', '税率') === '1' ? taxhpzjz : zje
}

/** A closed order is finished or cancelled, by what had come of it. */
function hasStatus({ dirc, status, isclose, isreturn }: Order, wanted: string): boolean {
  // Statuses 5 and 7 count as finished. This splits the closed orders: finished ones answer to 11,
  // all others to 10.
  const isDone = status === 5 || status === 7
  switch (wanted) {
    case '': return true
    case '1': return status === 1
    // Requisitions are under way until everything is handed out; then some wait for their goods to come back.
    case '9': return !isclose && (dirc === 2 ? [2, 3] : [2, 3, 5, 7]).includes(status)
    // Matches lent goods that are fully handed out. Status 5 of a requisition is missing from 9
    // above, so an open one is found here and not there.
    case '6': return !isclose && isreturn && (status === 5 || status === 6)
    case '10': return isclose && !isDone
    case '11': return isclose && isDone
    // Closed orders drop out of the plain statuses, so a closed order with status 2 is found under
    // 10 but not under 2.
    default: return !isclose && status === Number(wanted)
  }
}

/** Any of the wanted degrees of execution, and any of those of payment. */
function hasDegree(world: World, order: Order, wanted: string[]): boolean {
  const { dirc, status, yfje } = order
  // With 100 due, nothing paid gives 4, 40 paid gives 5, and 100 or more gives 6.
  const payment = yfje <= 0 ? '4' : yfje < due(world, order) ? '5' : '6'
  // Status 7 counts as degree 2 for a requisition and as 3 for other orders. A status outside the
  // table gives an empty degree, which none of the wanted ones matches.
  const execution = ({ 2: '0', 3: '1', 5: '2', 6: '2', 7: dirc === 2 ? '2' : '3', 9: '2' } as Record<number, string>)[status] ?? ''
  const isAmong = (degree: string, degrees: string[]) => !degrees.length || degrees.includes(degree)
  // Both kinds of degree arrive in one list and are parted at 4, which works on text because they
  // are single digits. Wanting 1, 2 and 5 means execution 1 or 2, and payment 5 as well. A kind of
  // which nothing is wanted does not narrow the list.
  return isAmong(execution, wanted.filter((degree) => degree < '4')) && isAmong(payment, wanted.filter((degree) => degree >= '4'))
}

/** Days from 1, today, to 6, the last year, by what their dates begin with. */
function periodStart(world: World, period: number): string {
  const day = today(world)
  const [year, month] = day.split('-').map(Number) as [number, number]
  // A day without a time is parsed as UTC and written back as UTC, so the server's time zone
  // cannot shift the result. Month and year ends come out right as well.
  const yesterday = new Date(Date.parse(day) - 86_400_000).toISOString().slice(0, 10)
  // January has to go back to month 12 of the year before. The zero in front is needed for the
  // comparison by prefix: March gives 02 and not 2.
  const lastMonth = month === 1 ? `${year - 1}-12` : `${year}-${String(month - 1).padStart(2, '0')}`
  // The result is a prefix of the wanted days: ten characters for a day, seven for a month, four
  // for a year. Period 0, or one outside the list, gives an empty text, with which every day
  // begins.
  return ['', day, yesterday, day.slice(0, 7), lastMonth, String(year), String(year - 1)][period] ?? ''
}

/** Everything that the request narrows the list to, but for the status, by which the orders are counted. */
function matches(world: World, user: User, order: Order, query: Parameters): boolean {
  const { dirc, orderindex, sqdt, ckid, lrrid, dwName, custom } = order
  // Direction and visibility come first, so that names, goods and pending payments are not looked
  // up for orders that drop out anyway.
  if (dirc !== query.number('dirc') || !isSeen(world, user, order) || (query.has('usercreateorder') && lrrid !== user.id)) return false
  const creater = creatorOf(world, order)
  const goods = order.lines.map(({ hpid }) => byId(world.goods, hpid)!)
  // Scan type 1 searches the goods of the order by name, code and specification. Any other
  // searches the order's own number, partner, applicant and creator.
  const searched = query.number('scanType') === 1
    ? goods.flatMap(({ hpmc, hpbm, ggxh }) => [hpmc, hpbm, ggxh])
    : [orderindex, dwName, order.sqr, creater]
  const texts: [wanted: string, found: string | undefined][] = [
    ['orderindex', orderindex], ['dwname', dwName], ['creater', creater], ['sqr', order.sqr], ['lxr', order.lxr], ['lxdh', order.tel],
    ['bz', order.bz], ['depname', departmentName(world, order.depid)],
    ...Array.from({ length: 8 }, (_, place): [string, string] => [`res${place + 1}`, String(custom[`res${place + 1}`] ?? '')]),
  ]
  // All conditions have to hold together. The status is missing on purpose of the counts in
  // `purchase`, and a further filter added here changes those counts as well as the rows.
  return contains(query.text('complexfiled'), ...searched)
    && contains(query.text('orderIndexAnHpbmComplex'), orderindex, ...goods.flatMap(({ hpbm, hptm }) => [hpbm, hptm]))
    && texts.every(([field, value]) => contains(query.text(field), value))
    && (!query.has('ckid') || query.number('ckid') === ckid)
    && sqdt.startsWith(periodStart(world, query.number('ordertimetype')))
    && isWithin(sqdt, query, 'sqstarttime', 'sqendtime') && isWithin(order.returntime, query, 'returnstarttime', 'returnendtime')
    && hasDegree(world, order, query.list('extendstatus').map(String))
}

function orderRow(world: World, order: Order) {
  const { id, orderindex, dirc, status, isclose, sqdt, reqdate, yfje, dwName, lxr, tel, isreturn, lrsj, shyj, shr, shsj } = order
  const creater = creatorOf(world, order)
  // One row of the list. The totals come from the same `amounts` as in the detail view, so both
  // show equal sums, and the time of change is the time of the last audit.
  return {
    id, mvdh: orderindex, dirc, status, isclose, sqdt, reqdate, yfje, lxr, tel, isreturn, rerturntime: order.returntime, dwname: dwName,
    ...amounts(order), itemcount: order.lines.length,
    ckid: order.ckid, ckname: warehouseName(world, order.ckid),
    depname: departmentName(world, order.depid),
    sqr: order.sqr, creater, createtime: lrsj,
    imageurls: picturesOf(world, orderKinds[dirc].pictureOwner, id).map(({ path }) => path),
    checkman: shr, checkmsg: shyj, checktime: shsj, modifytime: shsj,
  }
}
