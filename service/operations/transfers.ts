/*
 * Enters transfers of goods between two warehouses and takes them through audit, sending and
 * arrival, revocation or deletion. A new transfer joins `world.transfers` with `actStatus` 0, and
 * the handlers check right, state and goods before they hand it to `release`, `send`, `receive` or
 * `takeBack`, which carry the step out. Requests that name an existing transfer fetch it through
 * `transferIn`, so one that the user may not see counts as absent. The locations of the goods are
 * unknown on entry: `from` and `to` of the lines stay empty until the two confirmations fill them.
 */
import { asAmount, asPrice } from '@/service/amounts'
import { documentNumber } from '@/service/booking'
import { customFields, insistOnBudget, insistOnStock, isKnownBatch, readDay } from '@/service/documentEntry'
import { exact, piecesOf } from '@/service/ledger'
import {
  byId, contains, creatorOf, goodsRows, insistOnRight, isWithin, mayUseWarehouse, momentNamed, picturesOf, shownIn, timestamp, today,
  warehouseName,
} from '@/service/lookups'
import type { Fields, Parameters } from '@/service/parameters'
import { insistOnPresent } from '@/service/presence'
import { compare, insist, ok, page } from '@/service/reply'
import { seesTransfer } from '@/service/viewRights'
import {
  awaitsSending, isTransferAudited, isTransferDirect, mayConfirm, receive, recordStep, release, send, takeBack,
} from '@/service/transferStates'
import { placeName, placeNamed, UNSHELVED } from '@/service/unshelved'
import type { LocationPart, Transfer, TransferLine, User, Warehouse, World } from '@/service/world'
import { defineOperations, type Handler, type ServiceRequest } from './define'
import { pictureRow } from './pictures'

/**
 * These names serve twice: `enterTransfer` stores the fields under them, and `matches` reads
 * search texts from parameters of the same names.
 */
const HEADER_FIELDS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8']
const LINE_FIELDS = ['movedRes1', 'movedRes2', 'movedRes3', 'movedRes4', 'movedRes5', 'movedRes6', 'movedResf1', 'movedResf2']

export const transferOperations = defineOperations({
  addTransm({ query, user, world }) {
    return ok({ mid: enterTransfer(world, user, query).id }, { msg: '保存成功' })
  },

  apptransmhistoryquery({ query, user, world }) {
    // For the same `mvdt` the larger id comes first, which gives the list a fixed order from one
    // page to the next.
    const found = world.transfers.filter((transfer) => matches(world, user, transfer, query))
      .toSorted((one, other) => compare(other.mvdt, one.mvdt) || other.id - one.id)
    const isAudited = isTransferAudited(world)
    // Keyed by the status that the client asks for, which is not `actStatus`. 6 joins what 3 and 4
    // select. A number without an entry, such as 5, filters nothing. Where transfers are not
    // audited, 2 selects none, although a transfer may have `actStatus` 0.
    const states: Record<number, (transfer: Transfer) => boolean> = {
      1: ({ actStatus }) => actStatus === -1,
      2: ({ actStatus }) => isAudited && actStatus === 0,
      3: ({ actStatus }) => actStatus === 4,
      4: (transfer) => awaitsSending(world, transfer),
      6: (transfer) => awaitsSending(world, transfer) || transfer.actStatus === 4,
    }
    // Counts over `found`, before the status filter, so the totals stay the same whichever status
    // is being shown.
    const count = (status: number) => found.filter(states[status]!).length
    const rows = found.filter(states[query.number('status')] ?? (() => true))
    return page(rows.map((transfer) => historyRow(world, user, transfer)), query, {
      refusetotal: count(1), checktotal: count(2), waitrktotal: count(3), waitcktotal: count(4),
      checkingTotal: found.filter(({ actStatus }) => actStatus === 2).length, isdirectck: isTransferDirect(world),
    })
  },

  apptransmmaininfoquery(request) {
    const { world, query } = request
    const transfer = transferIn(request, query.number('id'))
    const { id, mvdh, mvdt, actStatus, outckid, inckid, jbr, bz, lrsj, process, custom } = transfer
    return ok({
      id, mvdh, mvdt, status: actStatus, jbr, note: bz, ...custom,
      creatMan: creatorOf(world, transfer), createTime: lrsj,
      transmOutCkId: outckid, transmOutCkName: warehouseName(world, outckid),
      transmInCkId: inckid, transmInCkName: warehouseName(world, inckid),
      docProcessInfos: process.map(({ name, user, time, remark }) => ({
        message: remark ? `${name}：${remark}` : name, createTime: time, creatMan: user,
      })),
      imageInfos: picturesOf(world, 3, id).map(pictureRow),
    })
  },

  apptransmdetailinfoquery(request) {
    const { query } = request
    const rows = lineRows(request, transferIn(request, query.number('mid')))
      .filter(({ hpmc, hpbm, ggxh }) => contains(query.text('hpComplex'), hpmc, hpbm, ggxh))
    // Sums the rows that passed the `hpComplex` filter, before `page` gets them, so the totals
    // belong to the whole search result.
    const sum = (key: 'msl' | 'zj') => exact(rows.reduce((total, row) => total + row[key], 0))
    return page(rows, query, { sumarryInfo: { summsl: sum('msl'), sumzj: sum('zj') } })
  },

  /** The lines for the confirmation that their goods have left or arrived. */
  updateinitTransm: (request) =>
    ok({ data: { transdetail: lineRows(request, transferIn(request, request.query.number('mid'))) } }),

  verifyTransm(request) {
    const { query, user, world } = request
    insistOnRight(user, 64)
    const transfer = transferIn(request, query.number('mid'))
    // A rejected transfer has -1 and fails this check, so it cannot be audited a second time.
    insist(transfer.actStatus === 0 || transfer.actStatus === 2, `${transfer.mvdh}不是待审核状态`)
    const [hasPassed, remark] = [query.flag('ischeck'), query.text('checkmsg')]
    // Only approval of a direct transfer asks about stock here; otherwise the question comes when
    // the sending is confirmed. It has to precede the writes below, so that a refusal leaves the
    // transfer as it was.
    if (hasPassed && isTransferDirect(world)) insistOnStock(world, leaving(transfer), query.flag('isconfirm'))
    // A filled `shr` is also the sign by which `historyRow` tells that somebody has audited the
    // transfer.
    Object.assign(transfer, { shyj: remark, shr: user.name, shsj: momentNamed(world, query.text('checktime')) })
    recordStep(world, user, transfer, hasPassed ? '审核通过' : '审核未通过', remark)
    if (hasPassed) release(world, transfer)
    else transfer.actStatus = -1
    return ok(null, { msg: '审核成功' })
  },

  transmckconfrim: confirm('from'),
  transmrkconfrim: confirm('to'),

  apprevoke(request) {
    const { query, user, world } = request
    insistOnRight(user, 64)
    for (const transfer of query.ids('mids').map((id) => transferIn(request, id))) {
      // Refuses 0 and -1: a transfer that still waits for its audit or was rejected cannot be
      // revoked.
      insist(transfer.actStatus > 0, `${transfer.mvdh}不能撤销`)
      insistOnPresent(world, { kind: 'db', mid: transfer.id, mvdh: transfer.mvdh })
      takeBack(world, transfer)
      recordStep(world, user, transfer, '撤销')
    }
    return ok(null, { msg: '撤销成功' })
  },

  appdelTransm(request) {
    const { query, user, world } = request
    insistOnRight(user, 63)
    // Three passes: find and check each transfer, take them back, then drop them from the list. A
    // refusal in the checks therefore comes before the first transfer has been touched.
    const transfers = query.ids('mids').map((id) => transferIn(request, id))
    for (const { id: mid, mvdh } of transfers) insistOnPresent(world, { kind: 'db', mid, mvdh })
    for (const transfer of transfers) takeBack(world, transfer)
    world.transfers = world.transfers.filter((transfer) => !transfers.includes(transfer))
    return ok(null, { msg: '删除成功' })
  },
})

/** `concern` is what else the user must agree to, in words. */
export function enterTransfer(world: World, user: User, query: Parameters, concern = ''): Transfer {
  insistOnRight(user, 61)
  const [outckid, inckid] = [openWarehouse(world, query, 'outckid', '调出'), openWarehouse(world, query, 'inckid', '调入')]
    .map(({ id }) => id) as [number, number]
  insist(outckid !== inckid, '同一仓库不能添加调拨单')
  // A right to either of the two warehouses is enough to enter the transfer; the confirmations
  // check the one warehouse that they concern.
  insist(mayUseWarehouse(user, outckid) || mayUseWarehouse(user, inckid), '当前账号无此仓库权限')
  const mvdt = readDay(query.text('mvdt'))
  // Today is still accepted; a later day, or a text from which `readDay` gets no day, is refused.
  insist(mvdt && mvdt <= today(world), '单据日期有误')
  // A typed number is trimmed, so " A1 " is stored and compared as "A1". A blank one is replaced
  // by a generated number, which must pass the same test for duplicates.
  const mvdh = query.text('mvdh').trim() || documentNumber(world, 'DB-', mvdt)
  insist(!world.transfers.some((transfer) => transfer.mvdh === mvdh), `单据编号${mvdh}已存在`)
  const transfer: Transfer = {
    id: world.nextId(), mvdh, mvdt, actStatus: 0, outckid, inckid, jbr: query.text('jbr'), bz: query.text('bz'),
    lrrid: user.id, lrsj: timestamp(world), shyj: '', shr: '', shsj: '', process: [],
    custom: customFields(query.all(), HEADER_FIELDS), lines: readLines(world, query),
  }
  // No line has a location yet, so stock is checked for the whole quantity of each line under
  // `kwid` 0. It must stay ahead of the push, because it may stop the request with a question to
  // the user.
  insistOnGoods(world, transfer, query, concern)
  world.transfers.push(transfer)
  recordStep(world, user, transfer, '创建调拨单')
  if (!isTransferAudited(world)) release(world, transfer)
  return transfer
}

function transferIn({ user, world }: ServiceRequest, id: number): Transfer {
  const transfer = byId(world.transfers, id)
  // The same message for an unknown id and for a transfer that the user may not see, so the answer
  // does not tell them apart.
  insist(transfer && seesTransfer(world, user, transfer), '单据不存在')
  return transfer
}

function openWarehouse(world: World, query: Parameters, field: string, side: '调出' | '调入'): Warehouse {
  const warehouse = byId(world.warehouses, query.number(field))
  insist(warehouse, `请选择${side}仓库`)
  insist(!warehouse.stopped, `仓库${warehouse.ckName}已停用`)
  return warehouse
}

/**
 * Any bad row refuses the whole request; the result has at least one line, each with known goods
 * and a quantity above 0. `readParts` relies on that quantity when it adds up locations.
 */
function readLines(world: World, query: Parameters): TransferLine[] {
  const rows = query.list<Fields>('transdetail')
  insist(rows.length, '请选择货品')
  return rows.map((row) => {
    const item = byId(world.goods, Number(row.hpid))
    insist(item, '货品不存在')
    const msl = exact(Number(row.msl))
    insist(msl > 0, `${item.hpmc}：请填写数量`)
    const batchcode = String(row.batchcode ?? '')
    insist(!batchcode || isKnownBatch(world, item, batchcode), `${item.hpmc}：批次${batchcode}不存在`)
    // The client's names lose their prefix: "movedRes1" is stored as "res1" and "movedResf1" as
    // "resf1". `lineRows` later returns them under these shorter names.
    const custom = Object.entries(customFields(row, LINE_FIELDS)).map(([key, value]) => [key.replace('movedR', 'r'), value])
    return {
      id: world.nextId(), hpid: item.id, msl, batchcode, projectid: 0, serialNos: [], bz: String(row.bz ?? ''),
      custom: Object.fromEntries(custom) as TransferLine['custom'], from: [], to: [],
    }
  })
}

/** One line for each location that it is taken from. */
function leaving({ outckid, lines }: Pick<Transfer, 'outckid' | 'lines'>) {
  return {
    ckid: outckid,
    lines: lines.flatMap(({ from, ...line }) =>
      (from.length ? from : [{ kwid: 0, msl: line.msl }]).map((part) => ({ ...line, ...part }))),
  }
}

/** Whoever repeats a request names only the question that he has answered last; the one about stock comes first. */
function insistOnGoods(world: World, transfer: Pick<Transfer, 'outckid' | 'lines'>, query: Parameters, concern = ''): void {
  const mayExceedBudget = query.flag('isLimitDocComfirm')
  insistOnStock(world, leaving(transfer), mayExceedBudget || query.flag('isconfirm'))
  insistOnBudget(world, leaving(transfer), mayExceedBudget, `${concern}是否继续出库？`)
  // Reached without consent only when the budget raised no question. Otherwise the concern was
  // already put in front of that question, and one answer covers both.
  insist(!concern || mayExceedBudget, `${concern}是否继续调拨？`, '4')
}

/** The goods have left the one warehouse, or have arrived in the other. */
function confirm(side: 'from' | 'to'): Handler {
  const isOut = side === 'from'
  return (request) => {
    const { query, user, world } = request
    const transfer = transferIn(request, query.number('transmid'))
    const ckid = isOut ? transfer.outckid : transfer.inckid
    insist(mayConfirm(user, isOut ? 69 : 169, ckid), '当前账号无此权限')
    insist(isOut ? awaitsSending(world, transfer) : transfer.actStatus === 4, `${transfer.mvdh}不是${isOut ? '待出库' : '待入库'}状态`)
    const rows = query.list<Fields>('transmdetails')
    // Works on copies, so that a wrong sum in one line, or a refusal over stock, leaves the stored
    // lines unchanged.
    const lines = transfer.lines.map((line) => ({ ...line, [side]: readParts(world, line, ckid, rows) }))
    // The check needs the new `from` parts, since `leaving` divides the quantities by them.
    // Arriving goods take nothing from stock and skip it.
    if (isOut) insistOnGoods(world, { ...transfer, lines }, query)
    // Must come before `send` and `receive`, which are given only the transfer and so can learn
    // the locations from nowhere else.
    transfer.lines = lines
    if (isOut) send(world, transfer)
    else receive(world, transfer)
    recordStep(world, user, transfer, isOut ? '确认调出' : '确认调入')
    return ok(null, { msg: '确认成功' })
  }
}

/** A line comes once for each of its locations; together they make up its quantity. Without one its goods lie on none. */
function readParts(world: World, { id, hpid, msl }: TransferLine, ckid: number, rows: Fields[]): LocationPart[] {
  // `did` is the name under which `lineRows` sends a line's id, so rows can come back as the
  // client received them.
  const parts = rows.filter(({ transmdetailid, did }) => Number(transmdetailid ?? did) === id).map((row) => {
    return { ...placeNamed(world, ckid, row.kws || placeName(world, 0)), msl: exact(Number(row.msl)) }
  })
  const sum = piecesOf(parts)
  insist(sum === msl, `${byId(world.goods, hpid)!.hpmc}：库位数量合计${sum}，不等于调拨数量${msl}`)
  return parts
}

function matches(world: World, user: User, transfer: Transfer, query: Parameters): boolean {
  const { mvdh, mvdt, outckid, inckid, jbr, bz, lrrid, custom } = transfer
  if (!seesTransfer(world, user, transfer) || (query.flag('ismydoc') && lrrid !== user.id)) return false
  const creater = creatorOf(world, transfer)
  // The keys are the names of the query parameters as well, so a text added here can be searched
  // without further code.
  const texts = { mvdh, creater, jbr, bz, ...Object.fromEntries(HEADER_FIELDS.map((key) => [key, String(custom[key] ?? '')])) }
  return contains(query.text('complexfiled'), mvdh, creater)
    && Object.entries(texts).every(([field, value]) => contains(query.text(field), value))
    && (!query.has('dbckckid') || query.number('dbckckid') === outckid)
    && (!query.has('dbrkckid') || query.number('dbrkckid') === inckid)
    && (!query.has('appointedday') || query.text('appointedday') === mvdt)
    && isWithin(mvdt, query, 'startmvdt', 'endmvdt')
}

/**
 * `isckcomfirm` and `isrkcomfirm` repeat the conditions that `confirm` insists on. Change them
 * together, or the list will offer a confirmation that the handler refuses.
 */
function historyRow(world: World, user: User, transfer: Transfer) {
  const { id, mvdh, mvdt, actStatus, outckid, inckid, lrsj, lines, shyj, shr, shsj } = transfer
  return {
    id, mvdh, mvdt, actStatus, lrsj, lrr: creatorOf(world, transfer), itemcount: piecesOf(lines),
    sckid: outckid, sckName: warehouseName(world, outckid),
    dckid: inckid, dckName: warehouseName(world, inckid),
    imageurls: picturesOf(world, 3, id).map(({ path }) => path),
    // Nobody has audited it yet.
    shyj: shr ? shyj : null, shr, shsj,
    isckcomfirm: awaitsSending(world, transfer) && mayConfirm(user, 69, outckid),
    isrkcomfirm: actStatus === 4 && mayConfirm(user, 169, inckid),
  }
}

/** What a unit had cost when it left, or would cost now. */
function costIn({ ledger }: World, { id, outckid: ckid }: Transfer, hpid: number): number {
  const gone = ledger.movements({ hpid, ckid, kind: 'db', direction: -1 }).filter(({ mid }) => mid === id)
  return gone.length ? gone.reduce((sum, entry) => sum + ledger.costOf(entry), 0) / -piecesOf(gone) : ledger.averageCost(hpid, ckid)
}

function lineRows({ user, world }: ServiceRequest, transfer: Transfer) {
  const goods = transfer.lines.map(({ hpid }) => byId(world.goods, hpid)!)
  // `goods` and `rows` run parallel to `transfer.lines` and are read by position below, so none of
  // the three may be filtered or sorted on its own.
  const rows = goodsRows(world, user, goods, { ckid: transfer.outckid, direc: 4 })
  return transfer.lines.map(({ id, hpid, msl, batchcode, bz, custom, from, to }, place) => {
    const { hpmc, hpbm, ggxh, jldw } = goods[place]!
    const { ImageURL, CompressImageURL } = rows[place]!
    // A part whose location has no name to show is left out, so these quantities can add up to
    // less than the line's.
    const [ckKwinfos, rkKwInfos] = [from, to].map((parts) => parts.flatMap(({ kwid, isUnshelved, msl: part }) => {
      const kws = isUnshelved ? UNSHELVED : byId(world.locations, kwid)?.name
      return kws ? [{ kws, msl: part }] : []
    })) as [Shelved[], Shelved[]]
    // The amount is worked out from this cost and not from the displayed price, so rounding of
    // `dj` does not carry over into `zj`.
    const price = costIn(world, transfer, hpid)
    return {
      did: id, hpid, hpmc, hpbm, ggxh, jldw, msl, dj: asPrice(world, price), zj: asAmount(world, price * msl), batchcode,
      note: bz, ...custom,
      imageURL: ImageURL, compressImageURL: CompressImageURL, ...shownIn(rows[place]),
      ckKwinfos, outkws: inWords(ckKwinfos), rkKwInfos, inkws: inWords(rkKwInfos),
    }
  })
}

interface Shelved { kws: string; msl: number }

/**
 * Locations A1, A2 and A3 give "A1等3个库位"; a single one gives just its name.
 */
function inWords(places: Shelved[]): string {
  return places.length > 1 ? `${places[0]!.kws}等${places.length}个库位` : places[0]?.kws ?? ''
}
