/*
 * Turns lines of purchase demands into purchase orders or transfers, and keeps on each demand
 * which document line came from which of its lines. The two creating operations run alike:
 * readParts pairs the rows sent with their demand lines, beyondDemand words any excess, the
 * document is stored, and convert writes the conversions and the log. Changing such an order takes
 * its former conversions off and links it anew. What is open depends on what has been converted,
 * so it must be asked before new conversions are written.
 */
import { partOfAmount } from '@/service/amounts'
import { type Conversion, convertedQuantity, type Demand, type DemandLine, demands, demandsBehind, statusOf } from '@/service/demands'
import { insistOnRoom } from '@/service/documentEntry'
import { exact } from '@/service/ledger'
import { byId, goodsRows, insistOnRight, picturesOf, projectName, setting, today, warehouseName } from '@/service/lookups'
import { type Fields, Parameters } from '@/service/parameters'
import { insist, ok } from '@/service/reply'
import type { Order, User, World } from '@/service/world'
import { defineOperations } from './define'
import { demandIn, describedLine, isSeen, record } from './demands'
import { changeableOrder, changeOrder } from './orderChange'
import { readOrder, storedHeader, storeOrder } from './orderEntry'
import { pictureRow } from './pictures'
import { enterTransfer } from './transfers'

/**
 * Keyed by doctype; convert writes the name into the demand's log.
 */
const DOCUMENT_NAMES = { 1: '转采购', 2: '转调拨' } as const

export const demandConversionOperations = defineOperations({
  /** What is still open of a demand. */
  requireorderchangelyinit(request) {
    const { query, user, world } = request
    // Each id is looked up, so an unknown or unseen one stops the request, but the answer is about
    // the first demand alone.
    const [demand] = query.ids('requireIds').map((id) => demandIn(request, id))
    insist(demand, '采购需求不存在')
    // Lines that are used up or over-ordered are left out, as their open quantity is 0 or below.
    // The amount is worked out for the open quantity, and a line without one gives an empty text,
    // not 0.
    return ok({
      ckid: demand.ckid || '', ckname: warehouseName(world, demand.ckid), requireno: demand.orderIndex,
      orderdetails: demand.lines.filter((line) => openQuantity(world, demand, line) > 0).map((line) => ({
        ...wantedLine(world, user, demand, line), requiredetailid: line.id, msl: '',
        zj: line.zj === null ? '' : partOfAmount(world, line.zj, openQuantity(world, demand, line), line.msl),
      })),
    })
  },

  requiredirectepur({ query, user, world }) {
    insistOnRight(user, 70)
    const parts = readParts(world, user, query)
    const entry = readOrder(world, user, 0, new Parameters({
      ...query.all(), sqdt: query.text('mvdt') || today(world), bz: query.text('note'), orderdetails: parts.map(({ row }) => row),
    }))
    const mayExceed = query.flag('isLimitDocComfirm')
    // Taken before convert runs, which would itself use up the quantities that are compared here.
    const excess = beyondDemand(world, parts)
    if (setting(world, '采购订单设置', '下单限制') === '1') {
      // Order lines keep their quantity as sl, while insistOnRoom is given it as msl.
      const coming = { lines: entry.lines.map(({ hpid, sl }) => ({ hpid, msl: sl })) }
      insistOnRoom(world, coming, mayExceed, `${excess}是否继续下单？`, '4')
    }
    // Stands outside the setting, so taking more than the demand leaves open needs a yes even
    // where orders are not limited.
    insist(!excess || mayExceed, `${excess}是否继续下单？`, '4')
    const { id, lines, orderindex } = storeOrder(world, user, entry)
    // Needs the id, number and lines that storeOrder gives back, so it can only come after it.
    convert(world, user, parts, { doctype: 1, docid: id, lines, number: orderindex })
    return ok({ id }, { msg: '保存成功' })
  },

  requiredirecttransm({ query, user, world }) {
    const parts = readParts(world, user, query)
    const { id, lines, mvdh } = enterTransfer(world, user, new Parameters({
      ...query.all(), mvdh: query.text('orderIndex'), bz: query.text('note'), isconfirm: query.flag('iscomfirm'),
      transdetail: parts.map(({ row }) => row),
    }), beyondDemand(world, parts))
    // Transfer lines carry their quantity as msl, but link reads sl, hence the copy.
    convert(world, user, parts, { doctype: 2, docid: id, lines: lines.map((line) => ({ ...line, sl: line.msl })), number: mvdh })
    return ok({ mid: id }, { msg: '保存成功' })
  },

  /** An order together with what was wanted: behind each line whose item was replaced comes the item that was ordered. */
  purrequireordereditinit({ query, user, world }) {
    const order = changeableOrder(world, user, query.number('orderid'))
    return ok({
      data: {
        ...storedHeader(world, order),
        orderDetails: conversionsTo(world, order).flatMap(({ demand, conversion }) => {
          const { doclineid, lineid, substitute } = conversion
          // The order line is there for sure, as conversionsTo drops conversions whose order line
          // is gone.
          const { hpid, sl: msl, dj, zj, taxrate, taxdj, taxzj, projectid, bz } = byId(order.lines, doclineid)!
          // Spread after wantedLine, these figures of the order replace the demand's: if 10 were
          // wanted and this order took 4, the form shows msl 4. The demand's remark stays in bz,
          // and the order's goes into note.
          const ordered = {
            msl, dj, zj, taxrate, taxdj, taxzj, projectid: projectid || '', projectname: projectName(world, projectid), note: bz,
          }
          const wanted = { ...wantedLine(world, user, demand, byId(demand.lines, lineid)!), ...ordered, requireDetailid: lineid }
          // The substitute's row has requireDetailid 0 and points back through relatedetailid, so
          // only the wanted row stands for the demand line itself.
          return substitute ? [wanted, {
            ...goodsFacts(world, user, hpid, order.ckid), ...ordered, requireDetailid: 0, relatedetailid: lineid,
            isReplace: substitute.way === 'replace', isComplete: substitute.way === 'complete',
          }] : [wanted]
        }),
        pics: picturesOf(world, 4, order.id).map(pictureRow),
      },
    })
  },

  /** The lines are known by what was wanted. */
  requireorderpuredit({ query, user, world }) {
    const order = changeableOrder(world, user, query.number('id'))
    // Must be read before changeOrder: conversionsTo passes over conversions whose order line is
    // gone, so those of lines dropped by this change would not be found later and would stay on
    // the demand.
    const former = conversionsTo(world, order)
    const parts = readParts(world, user, query, order)
    // Order lines with no demand behind them are passed on as they are. They go behind the parts
    // because link pairs by place: with two parts and one other line, places 0 and 1 must be the
    // parts.
    const others = order.lines.filter(({ id }) => !former.some(({ conversion }) => conversion.doclineid === id))
    changeOrder(world, user, order, new Parameters({
      ...query.all(),
      reqdate: order.reqdate,
      orderdetails: [
        ...parts.map(({ row, line }) => {
          // A line converted before keeps the id of its order line; one that is new to the order
          // gets 0.
          const known = former.find(({ conversion }) => conversion.lineid === line.id)
          return { ...row, id: known?.conversion.doclineid ?? 0 }
        }),
        ...others.map((line) => ({ ...line, msl: line.sl })),
      ],
    }))
    // Takes off the conversions of lines no longer sent too. Without this step link would add a
    // second conversion for each line that was kept.
    for (const { demand, conversion } of former) demand.conversions.splice(demand.conversions.indexOf(conversion), 1)
    // order.lines is read only now, after changeOrder. As link is called and not convert, no log
    // entry is written here.
    link(parts, { doctype: 1, docid: order.id, lines: order.lines })
    return ok(order.id, { msg: '修改成功' })
  },
})

/** What somebody wants to make of a line of a demand. */
interface Part {
  demand: Demand
  line: DemandLine
  row: Fields
}

/** `changed` is the order for which the lines have been converted before. */
function readParts(world: World, user: User, query: Parameters, changed?: Order): Part[] {
  const rows = query.list<Fields>('requireOrderChangeComfirmDetailRequests')
  insist(rows.length, '请选择货品')
  const parts = rows.map((row) => {
    const lineid = Number(row.requiredetailId)
    // A row names only the line, so its demand is the one whose lines hold that id.
    const demand = demands(world).find(({ lines }) => byId(lines, lineid))
    insist(demand && (changed || isSeen(world, user, demand)), '采购需求不存在')
    // A change is let through whatever the status, since the order's own conversions may have
    // moved the demand on from where it could first be converted.
    const isOpen = !demand.isclose && [2, 4].includes(statusOf(world, demand))
    insist(isOpen || changed, `${demand.orderIndex}不是待转单状态`)
    return { demand, line: byId(demand.lines, lineid)!, row }
  })
  // beyondDemand weighs each row by itself: with 10 open, two rows of 6 for one line would both
  // pass, though together they take 12.
  insist(new Set(parts.map(({ line }) => line)).size === parts.length, '需求明细重复')
  return parts
}

/** Says which lines take more than is still open of them; one yes counts for this and for all limits. */
function beyondDemand(world: World, parts: Part[]): string {
  // A line of 10 with 7 converted has 3 open, so a row asking for 5 is named, with 3 as the rest.
  // A line that is over-ordered already counts as 0 open. If no row exceeds, the text is empty,
  // which callers take as no excess.
  const over = parts.filter(({ demand, line, row }) => Number(row.msl) > Math.max(0, openQuantity(world, demand, line)))
  return over.map(({ demand, line }) => {
    const name = byId(world.goods, line.hpid)?.hpmc ?? line.described?.hpmc
    return `${name}的剩余需求量为${Math.max(0, openQuantity(world, demand, line))}，`
  }).join('')
}

/**
 * What link needs of either kind of document, with the quantity in sl.
 */
interface Made {
  doctype: 1 | 2
  docid: number
  lines: { id: number; hpid: number; sl: number }[]
}

function convert(world: World, user: User, parts: Part[], { number, ...made }: Made & { number: string }): void {
  link(parts, made)
  // Through the Set a demand gets one log entry per document, however many of its lines went into
  // it.
  for (const demand of new Set(parts.map(({ demand }) => demand))) record(world, user, demand, DOCUMENT_NAMES[made.doctype], number)
}

/** The lines of the new document stand in the order in which they were sent. */
function link(parts: Part[], { doctype, docid, lines }: Made): void {
  // Pairs by place, so the lines may run on past the parts but must not be fewer or in another
  // order.
  parts.forEach(({ demand, line, row }, place) => {
    const { id: doclineid, hpid, sl: msl } = lines[place]!
    // A line without goods of its own that is ordered as item 12 with docppratetype 1 gives
    // 'complete'. A line for item 5 ordered as 12 gives 'replace' whatever the type, and one
    // ordered as 5 gets no substitute at all.
    const way = Number(row.docppratetype) === 1 && !line.hpid ? 'complete' : 'replace'
    demand.conversions.push({
      lineid: line.id, doctype, docid, doclineid, msl, ...hpid === line.hpid ? {} : { substitute: { hpid, way } },
    })
  })
}

function conversionsTo(world: World, { id, lines }: Order): { demand: Demand; conversion: Conversion }[] {
  // A demand can have gone into several documents, so conversions to transfers and to other orders
  // are sifted out, as are those whose order line no longer exists.
  return demandsBehind(world, id).flatMap((demand) => demand.conversions
    .filter(({ doctype, docid, doclineid }) => doctype === 1 && docid === id && byId(lines, doclineid))
    .map((conversion) => ({ demand, conversion })))
}

/**
 * Falls below zero when more was converted than wanted; callers clamp it or test for more than 0.
 */
function openQuantity(world: World, demand: Demand, { id, msl }: DemandLine): number {
  return exact(msl - convertedQuantity(world, demand, id))
}

function wantedLine(world: World, user: User, demand: Demand, line: DemandLine): Fields {
  const { notes, ...described } = describedLine(world, user, line, demand.ckid)
  // A line with hpid 0 has no goods to look up and keeps just its description. For the others the
  // facts of the goods come later and win over equal keys.
  return {
    ...described, ...line.hpid ? goodsFacts(world, user, line.hpid, demand.ckid) : {}, bz: notes,
    remainmsl: Math.max(0, openQuantity(world, demand, line)),
  }
}

/** In lower case, as lines spell it. */
function goodsFacts(world: World, user: User, hpid: number, ckid: number): Fields {
  // The item must exist, which is why wantedLine tests for hpid 0 before it calls.
  const item = byId(world.goods, hpid)!
  const [row] = goodsRows(world, user, [item], { ckid, direc: 5 }) as [Fields]
  const { hpmc, hpbm, ggxh, jldw, sccs, cklimitmsl } = item
  return {
    hpid, hpmc, hpbm, ggxh, jldw, sccs, rkckj: row.RKCKJ, stocklower: row.HPXX, kcsl: row.kcsl, canusekcsl: row.canUseKcsl,
    cklimitmsl, remaincklimit: row.remaincklimit, imageURL: row.ImageURL, compressImageURL: row.CompressImageURL,
  }
}
