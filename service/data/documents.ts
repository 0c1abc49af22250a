/*
 * Fills a world with past stock documents, transfers, stock counts and orders, and books those
 * that have taken effect. It starts with a large delivery to each open warehouse and then walks
 * from the oldest day to today, drawing a kind of document for each slot. Goods that leave are
 * chosen from the ledger as it stands, so a document has to be booked before the next one is made
 * up. Transfers and orders in chosen states follow at the end, so that these states occur whatever
 * the draws gave; the orders never touch the ledger.
 */
import { parseTime } from '@/platform/dates'
import { bookCount, bookStockDocument, bookTransfer, documentNumber } from '@/service/booking'
import { exact, money } from '@/service/ledger'
import { setting } from '@/service/lookups'
import { progress } from '@/service/orderProgress'
import type { DocumentLine, Goods, Order, OrderLine, StockDocument, Transfer, Warehouse, World } from '@/service/world'
import type { Random } from './random'

const taxRate = 13
const remarks = ['', '', '', '急件，请优先处理', '随货附发票', '分两车送达']

/** Writes the company's past, day by day, so that at every moment only what is there can leave. */
export function seedDocuments(world: World, random: Random, { days, documents }: { days: number; documents: number }) {
  // Read once, so that all the times drawn below are measured against the same moment.
  const now = world.now()
  const open = world.warehouses.filter(({ stopped }) => !stopped)
  const goods = world.goods.filter(({ stopped }) => !stopped)
  const isTransferAudited = setting(world, '全局参数', '调拨单审核') === '1'
  const handlers = world.people.map(({ name }) => name)
  const admin = world.users[0]!
  const requisitioner = world.users.find(({ isLy }) => isLy)
  // A partner whose dwHeadType is neither 1 nor 2 lands in both lists.
  const suppliers = world.partners.filter(({ dwHeadType }) => dwHeadType !== 1)
  const customers = world.partners.filter(({ dwHeadType }) => dwHeadType !== 2)
  const departments = world.trees.dep
  // Runs on through all deliveries, so no serial number is given out twice in a company.
  let serial = 0

  /** A working hour of a past day; today only what has already passed. */
  function time(daysAgo: number): string {
    const date = new Date(now)
    date.setDate(date.getDate() - daysAgo)
    // Minutes beyond 59 carry over into hours: 599 minutes after 8:00 is 17:59.
    date.setHours(8, random.whole(0, 599), random.whole(0, 59), 0)
    if (date <= now) return parseTime(date)!
    const midnight = new Date(now)
    midnight.setHours(0, 0, 0, 0)
    // The drawn time still lies ahead, which can happen only today, so a share of the time since
    // midnight is taken instead: 50 percent at 6:00 gives 3:00.
    return parseTime(new Date(midnight.getTime() + ((now.getTime() - midnight.getTime()) * random.whole(0, 100)) / 100))!
  }

  // Uses up an id and a random draw with each call. The fields about approval start empty and are
  // filled by the caller when a document is refused.
  function header(lrsj: string) {
    return {
      id: world.nextId(), lrrid: admin.id, lrsj, bz: random.pick(remarks),
      shyj: '', shr: '', shsj: '', custom: {} as Record<string, string | number>,
    }
  }

  function price(dj: number, msl: number) {
    // The taxed total is reckoned from this rounded price, so that it agrees with the unit price
    // on the line: 2.45 becomes 2.77, and ten of them 27.70.
    const taxdj = Math.round(dj * (100 + taxRate)) / 100
    return {
      dj, zj: money(dj * msl), taxrate: taxRate, taxdj, taxzj: money(taxdj * msl),
    }
  }

  /** About what the goods have cost: they leave for no customer. */
  function costOf({ hpid }: { hpid: number }): number {
    // Goods that are stopped or have no price count as 0.
    return goods.find(({ id }) => id === hpid)?.rkckj ?? 0
  }

  // Gives 0 when the warehouse has no usable location.
  function locationIn(ckid: number): number {
    const locations = world.locations.filter((location) => location.ckid === ckid && !location.stopped)
    return locations.length ? random.pick(locations).id : 0
  }

  // Returns an empty text for goods kept without batches. An item has one batch per production
  // day; drawing the same day again reuses it, and its expiry is the same because it depends on
  // nothing but that day and the shelf life.
  function batchFor(item: Goods, date: string): string {
    if (!item.isStartBatch || !item.yxq) return ''
    // With a time but no zone the text is read as local time; the bare date would be read as UTC
    // and could land on another day.
    const produced = new Date(`${date.slice(0, 10)}T00:00:00`)
    // Goods arrive fairly fresh: with a shelf life of 21 days they were made at most 3 days
    // before.
    produced.setDate(produced.getDate() - random.whole(1, Math.ceil(item.yxq / 8)))
    const expires = new Date(produced)
    expires.setDate(expires.getDate() + item.yxq)
    const batchCode = `${parseTime(produced, '{y}{m}{d}')}001`
    if (!world.batches.some((batch) => batch.hpid === item.id && batch.batchCode === batchCode)) {
      world.batches.push({
        hpid: item.id, batchCode,
        productTime: parseTime(produced, '{y}-{m}-{d}')!, expiredTime: parseTime(expires, '{y}-{m}-{d}')!,
      })
    }
    return batchCode
  }

  // Goods with serial numbers come first, whatever they cost, because each piece needs a number of
  // its own. Otherwise cheap goods come in hundreds and dear ones in small lots; a missing price
  // counts as 50 and gives 20 to 120.
  function quantity(item: Goods): number {
    const value = item.rkckj ?? 50
    if (item.isNeedSerialNo) return random.whole(2, 6)
    return value < 5 ? random.whole(10, 60) * 10 : value < 60 ? random.whole(20, 120) : random.whole(4, 20)
  }

  // The cost strays up to 8 percent from the item's own, so 36 drawn at 95 percent gives 34.20.
  // There are as many serial numbers as pieces, and the project stays 0 until projectOf may set
  // it.
  function incoming(item: Goods, ckid: number, date: string): DocumentLine {
    const msl = quantity(item)
    return {
      id: world.nextId(), hpid: item.id, msl,
      ...price(Math.round((item.rkckj ?? 120) * random.whole(92, 108)) / 100, msl),
      kwid: locationIn(ckid), batchcode: batchFor(item, date), projectid: 0,
      serialNos: item.isNeedSerialNo
        ? Array.from({ length: msl }, () => `SN${String(++serial).padStart(6, '0')}`)
        : [],
      bz: '', custom: {},
    }
  }

  /** Lines that the warehouse can deliver, of different goods. */
  function outgoing(ckid: number, count: number): DocumentLine[] {
    const stock = world.ledger.balances({ ckid }).filter(({ msl }) => msl >= 2)
    const lines: DocumentLine[] = []
    // A repeated or stopped item uses up a try, so there may be fewer lines than asked for, or
    // none; callers have to check.
    for (let tries = 0; stock.length && tries < count; tries += 1) {
      const { hpid, kwid, batchcode, projectid, msl: available } = random.pick(stock)
      // The balances were read once before the loop. With one line per item, no two lines can draw
      // on the same balance.
      if (lines.some((line) => line.hpid === hpid)) continue
      const item = goods.find(({ id }) => id === hpid)
      if (!item) continue
      // Takes at most half of the balance: 9 gives 1 to 4, and the smallest admitted, 2, gives 1.
      const msl = random.whole(1, Math.max(1, Math.floor(available * 0.5)))
      lines.push({
        id: world.nextId(), hpid, msl, ...price(item.ckckj ?? 160, msl), kwid, batchcode, projectid,
        serialNos: item.isNeedSerialNo ? world.ledger.serialNos({ hpid, ckid, kwid, batchcode, projectid }).slice(0, msl) : [],
        bz: '', custom: {},
      })
    }
    return lines
  }

  /** What came in for a project leaves for it, too; -1 when the lines differ. */
  function projectOf(direction: 1 | 2, lines: DocumentLine[]): number {
    // Writes the project into the lines themselves, so it has to run before the document is
    // booked.
    if (direction === 1 && random.chance(0.15)) {
      const { id } = random.pick(world.projects)
      for (const line of lines) line.projectid = id
    }
    const [first = 0, ...others] = new Set(lines.map(({ projectid }) => projectid))
    return others.length ? -1 : first
  }

  // The type comes from the names in inact and outact, so a caller changes it by passing a copy of
  // the warehouse with other names. The lines are kept, not copied.
  function stockDocument(direction: 1 | 2, warehouse: Warehouse, lines: DocumentLine[], lrsj: string, recent: boolean) {
    const partner = random.pick(direction === 1 ? suppliers : customers)
    const type = direction === 1 ? warehouse.inact : warehouse.outact
    const prefix = world.ioTypes.find(({ name }) => name === type)?.dhPrev ?? ''
    // Six in ten recent documents are finished; older ones all are.
    const status = !recent ? 4 : random.pick([4, 4, 4, 4, 4, 4, 0, 0, 3, -1] as const)
    const document: StockDocument = {
      ...header(lrsj), direction, mvdh: documentNumber(world, prefix, lrsj), mvdt: lrsj.slice(0, 10), status,
      mType: direction, actType: type, ckid: warehouse.id, depid: random.pick(departments).id,
      dwid: partner.id, dwName: partner.dwName, lyr: partner.lxr, jbr: random.pick(handlers), tel: partner.tel,
      projectid: projectOf(direction, lines), orderid: 0, lines,
    }
    if (status === -1) Object.assign(document, { shyj: '数量与送货单不符', shr: admin.name, shsj: lrsj })
    world.stockDocuments.push(document)
    // Documents in another state leave the ledger alone, so their goods neither arrive nor leave.
    if (status === 4) bookStockDocument(world, document)
    return document
  }

  // Writes nothing when there is no second warehouse or nothing to send. In states 1 and 4 the
  // goods have left, and in state 1 they have arrived too; the steps in process, the from and to
  // places and the bookings all follow from that.
  function transfer(lrsj: string, actStatus: Transfer['actStatus'] = 1) {
    const out = random.pick(open)
    const target = random.pick(open.filter(({ id }) => id !== out.id))
    const lines = outgoing(out.id, 3)
    if (!target || !lines.length) return
    const hasLeft = actStatus === 1 || actStatus === 4
    const document: Transfer = {
      ...header(lrsj), mvdh: documentNumber(world, 'DB-', lrsj), mvdt: lrsj.slice(0, 10), actStatus,
      outckid: out.id, inckid: target.id, jbr: random.pick(handlers),
      process: [
        '创建调拨单', ...isTransferAudited && actStatus > 0 ? ['审核通过'] : [], ...actStatus === -1 ? ['审核未通过'] : [],
        ...hasLeft ? ['确认调出'] : [], ...actStatus === 1 ? ['确认调入'] : [],
      ].map((name) => ({ name, user: admin.name, time: lrsj, remark: '' })),
      lines: lines.map(({ kwid, ...line }) => {
        const place = { kwid: locationIn(target.id), msl: line.msl }
        // The source location moves from the line into from, and is dropped while the goods have
        // not left.
        return { ...line, from: hasLeft ? [{ kwid, msl: line.msl }] : [], to: actStatus === 1 ? [place] : [] }
      }),
    }
    if (actStatus === -1) Object.assign(document, { shyj: '调出仓库有误', shr: admin.name, shsj: lrsj })
    world.transfers.push(document)
    // Out comes before in, since the goods must leave one warehouse before they reach the other.
    if (hasLeft) bookTransfer(world, document, 'out')
    if (actStatus === 1) bookTransfer(world, document, 'in')
  }

  function count(lrsj: string) {
    const warehouse = random.pick(open)
    // At least six must be there, as the count may fall two short. Stock of a project is left out,
    // because a count line has no field for it.
    const places = world.ledger.balances({ ckid: warehouse.id }).filter(({ msl, projectid }) => msl > 5 && !projectid)
    if (!places.length) return
    const document = {
      ...header(lrsj), mvdh: documentNumber(world, 'PD-', lrsj), mvdt: lrsj.slice(0, 10),
      ckid: warehouse.id, jbr: random.pick(handlers),
      lines: [...new Set(Array.from({ length: 4 }, () => random.pick(places)))]
        .filter(({ hpid }) => !goods.find(({ id }) => id === hpid)?.isNeedSerialNo)
        .map(({ hpid, kwid, batchcode, msl }) => ({
          hpid, kwid, batchcode, zmsl: msl, msl: exact(msl + random.pick([-2, -1, 0, 0, 1])), bz: '',
        })),
    }
    world.stockCounts.push(document)
    bookCount(world, document)
  }

  // The order gets lines of its own, with new ids and no project. For dirc 2 a partner is drawn as
  // well, but only the contact and phone number are kept, and nothing is paid.
  function order(dirc: Order['dirc'], lines: DocumentLine[], lrsj: string, status: Order['status']): Order {
    const partner = random.pick(dirc === 0 ? suppliers : customers)
    const delivery = new Date(`${lrsj.slice(0, 10)}T00:00:00`)
    delivery.setDate(delivery.getDate() + random.whole(3, 14))
    // The share carried out, rounded up per line: of 10 ordered, state 3 gives 4, state 7 gives 12
    // and state 5 all 10.
    const ratio = status === 5 ? 1 : status === 7 ? 1.2 : status === 3 ? 0.4 : 0
    const total = exact(lines.reduce((sum, { taxzj }) => sum + taxzj, 0))
    const document: Order = {
      ...header(lrsj), dirc, orderindex: documentNumber(world, ['CG-', 'XS-', 'LY-'][dirc]!, lrsj),
      sqdt: lrsj.slice(0, 10), reqdate: parseTime(delivery, '{y}-{m}-{d}')!, status, isclose: false,
      ckid: random.pick(open).id, depid: random.pick(departments).id,
      dwid: dirc === 2 ? 0 : partner.id, dwName: dirc === 2 ? '' : partner.dwName, lxr: partner.lxr,
      sqr: random.pick(handlers), tel: partner.tel, projectid: 0,
      yfje: dirc === 2 ? 0 : Math.round(total * random.pick([0, 30, 50, 100])) / 100, isreturn: false,
      returntime: '', expirewarntime: '',
      log: [{ name: '创建', user: admin.name, time: lrsj, remark: '' }],
      lines: lines.map((line): OrderLine => ({
        id: world.nextId(), hpid: line.hpid, sl: line.msl, zxsl: Math.ceil(line.msl * ratio), returnnum: 0,
        dj: line.dj, zj: line.zj, taxrate: line.taxrate, taxdj: line.taxdj, taxzj: line.taxzj,
        projectid: 0, bz: '', custom: {},
      })),
    }
    if (status === 1) Object.assign(document, { shyj: '预算不足', shr: admin.name, shsj: lrsj })
    // The state asked for only steers the quantities; progress settles the real one. A line of one
    // piece at 0.4 rounds up to 1 and is already complete.
    if (status > 1) document.status = progress(document)
    world.orders.push(document)
    return document
  }

  /** One document has carried it out, and nobody waits for more. */
  function doneOrder(dirc: Order['dirc'], lines: DocumentLine[], lrsj: string): Order {
    // Leaves the stock alone: the document that the caller links through orderid has booked the
    // goods.
    return Object.assign(order(dirc, lines, lrsj, 5), { isclose: true })
  }

  /** What was handed out on this requisition comes back, or has done so. */
  function lend(order: Order) {
    Object.assign(order, { isreturn: true, returntime: order.reqdate, expirewarntime: order.reqdate })
    // Replaces the share that order worked out, so no more is handed out than was asked for; the
    // state is not reckoned again.
    for (const line of order.lines) Object.assign(line, { zxsl: line.sl, returnnum: order.status === 7 ? line.sl : 0 })
  }

  /** Now and then what has expired is thrown away. */
  function discardExpired(lrsj: string) {
    // Compared as text, a bare date sorts before the same date with a time, so a batch counts as
    // expired on its last day.
    const expired = new Set(world.batches
      .filter(({ expiredTime }) => expiredTime < lrsj)
      .map(({ hpid, batchCode }) => `${hpid} ${batchCode}`))
    for (const warehouse of open) {
      const lines = world.ledger.balances({ ckid: warehouse.id })
        .filter(({ hpid, batchcode, msl }) => msl > 0 && expired.has(`${hpid} ${batchcode}`))
        .map(({ hpid, kwid, batchcode, projectid, msl }): DocumentLine => ({
          id: world.nextId(), hpid, msl, ...price(costOf({ hpid }), msl), kwid, batchcode, projectid, serialNos: [], bz: '', custom: {},
        }))
      // Passing false for recent makes the document finished, so the stock really leaves. Its
      // random remark is then overwritten.
      if (lines.length) stockDocument(2, { ...warehouse, outact: '领用出库' }, lines, lrsj, false).bz = '过期报废'
    }
  }

  const someGoods = (most: number) => [...new Set(Array.from({ length: random.whole(1, most) }, () => random.pick(goods)))]

  for (const warehouse of open) {
    const date = time(days)
    // Puts every item in use into each open warehouse, 15 lines to a document: 44 items make
    // documents of 15, 15 and 14. Later days have stock to send because of this.
    for (let start = 0; start < goods.length; start += 15) {
      const lines = goods.slice(start, start + 15).map((item) => incoming(item, warehouse.id, date))
      stockDocument(1, warehouse, lines, date, false)
    }
  }
  for (let daysAgo = days - 1; daysAgo >= 0; daysAgo -= 1) {
    const passed = days - daysAgo
    // The difference of two rounded-down running totals spreads the documents without losing any:
    // 10 over 4 days gives 2, 3, 2, 3.
    const due = Math.floor((passed * documents) / days) - Math.floor(((passed - 1) * documents) / days)
    // Unfinished documents occur from 2 to 24 days ago, never today or yesterday.
    const recent = daysAgo > 1 && daysAgo < 25
    if (daysAgo % 30 === 12) discardExpired(time(daysAgo))
    for (let left = daysAgo < 2 ? Math.max(due, 5) : due; left > 0; left -= 1) {
      const date = time(daysAgo)
      const warehouse = random.pick(open)
      // The last two days have some of everything.
      const lot = daysAgo < 2 ? [0, 50, 90, 97, 50][left % 5]! : random.whole(0, 99)
      // One lot in five turns into a return or a requisition; spread after the warehouse, these
      // names replace its own.
      const types = daysAgo > 1 && lot % 5 === 4 ? { inact: '退货入库', outact: '领用出库' } : {}
      // Of 100 lots, 40 are deliveries, 48 are issues, 7 transfers and 5 counts.
      if (lot < 40) {
        const lines = someGoods(4).map((item) => incoming(item, warehouse.id, date))
        const document = stockDocument(1, { ...warehouse, ...types }, lines, date, recent)
        if (document.status === 4 && random.chance(0.2)) document.orderid = doneOrder(0, lines, date).id
      } else if (lot < 88) {
        const lines = outgoing(warehouse.id, random.whole(1, 5))
        // With nothing to send the slot is given up, so a day may have fewer documents than were
        // due.
        if (!lines.length) continue
        // outgoing has put in the selling price, which would be wrong for goods that no customer
        // buys.
        if (types.outact) for (const line of lines) Object.assign(line, price(costOf(line), line.msl))
        const document = stockDocument(2, { ...warehouse, ...types }, lines, date, recent)
        if (document.status === 4 && random.chance(0.2)) document.orderid = doneOrder(1, lines, date).id
      } else if (lot < 95) transfer(date)
      else count(date)
    }
  }
  for (const status of [0, 3, 4, 3, 0, 4, -1] as const) {
    // Without an audit nothing can wait for approval or be refused, so those states become 3.
    transfer(time(random.whole(1, 9)), isTransferAudited || status > 0 ? status : 3)
  }
  for (const dirc of [0, 1, 2] as const) {
    const statuses = [0, 0, 0, 1, 2, 2, 2, 3, 3, 7, 5, 2] as const
    statuses.forEach((status, index) => {
      // The first state lies 12 days back and the last one yesterday.
      const date = time(statuses.length - index)
      const document = order(dirc, someGoods(5).map((item) => {
        const msl = quantity(item)
        return {
          id: 0, hpid: item.id, msl, ...price((dirc === 0 ? item.rkckj : item.ckckj) ?? 100, msl),
          kwid: 0, batchcode: '', projectid: 0, serialNos: [], bz: '', custom: {},
        }
      }), date, status)
      // One order is closed although nothing of it has been carried out.
      document.isclose = index === 4
      if (dirc === 2 && status >= 5) lend(document)
      // Gives the requisitioner orders in the states 0, 2 and 5, the last of them already lent
      // out. Author, applicant and log have to change together to name the same person.
      if (dirc === 2 && requisitioner && [2, 5, 10].includes(index)) {
        Object.assign(document, { lrrid: requisitioner.id, sqr: requisitioner.name })
        document.log[0]!.user = requisitioner.name
      }
    })
  }
}
