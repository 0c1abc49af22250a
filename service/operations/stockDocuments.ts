/*
 * Enters, edits, audits, confirms, revokes and deletes stock documents, and prepares the data
 * their forms show. Direction 1 is stock-in and 2 is stock-out; add, edit and audit take a
 * direction and return the handler for it, so both run through the same steps. A document waits
 * for its audit at status 0 or 2, is rejected at -1, waits for confirmation at 3 and is finished
 * at 4. statusAfter picks the status that follows entry or audit, advance moves the document
 * there, and unbookStockDocument takes its movements back before an edit, a revocation or a
 * deletion.
 */
import { costPrice } from '@/service/amounts'
import { documentNumber } from '@/service/booking'
import { demands } from '@/service/demands'
import { insistOnConsent, insistOnStock, readEntry } from '@/service/documentEntry'
import { advance, documentIds, statusAfter, unbookStockDocument } from '@/service/documentStates'
import { exact } from '@/service/ledger'
import {
  byId, departmentName, goodsInLine, goodsRows, insistOnRight, mayUseWarehouse, momentNamed, picturesOf, projectName, reservedStock,
  stockFor, timestamp, warehouseName,
} from '@/service/lookups'
import { orderKinds } from '@/service/orderKinds'
import { insistOnOpenOrder, insistOnOrder, insistOnOrderedLines } from '@/service/orderProgress'
import { insistOnGone, insistOnPresent, insistOnSerialNos } from '@/service/presence'
import { insist, ok, refuse } from '@/service/reply'
import { insistOnUnsent } from '@/service/shipments'
import { placeName } from '@/service/unshelved'
import type { DocumentLine, StockDocument, World } from '@/service/world'
import { writeOffs } from '@/service/writeOffs'
import { defineOperations, type Handler } from './define'
import { pictureRow } from './pictures'

type Direction = StockDocument['direction']

/**
 * Right numbers by action and direction: rights.audit[2] is 44.
 */
const rights = {
  add: { 1: 31, 2: 41 }, edit: { 1: 32, 2: 42 }, remove: { 1: 33, 2: 43 }, audit: { 1: 34, 2: 44 },
} as const

/** Forms that change a document have no question of its own for more than was ordered: they ask those that their direction leaves free. */
const overOrder = { 1: { code: '4', consent: 'isLimitDocComfirm' }, 2: { code: '2', consent: 'isinsertdoccomfirm' } } as const

export const stockDocumentOperations = defineOperations({
  /** What the form of a direction offers: types, and captions of the company's own fields. */
  movemaddinit({ query, world }) {
    // Any value other than 1 is taken as stock-out.
    const dirc = query.number('dirc') === 1 ? '入库' : '出库'
    // A custom field without a caption is not offered. Its id becomes the key under which the form
    // sends it: 文本型1 turns into res1.
    return ok({
      iotypedata: world.ioTypes.filter((type) => type.dirc === dirc && type.isshow),
      movemcustomer: world.customFields
        .filter(({ gid, itemV }) => gid === '单据自定义字段' && itemV)
        .map(({ itemID, itemV }) => ({ name: itemV, value: itemID.replace('文本型', 'res') })),
    })
  },

  /** Stock of the goods of a document, in its warehouse or, without one, in all that the user may use. */
  currentstockquery({ query, user, world }) {
    const ckid = query.number('ckid')
    // The result follows the order of world.goods, not that of hpids; unknown ids drop out and
    // repeated ones give one row.
    const goods = world.goods.filter(({ id }) => query.ids('hpids').includes(id))
    const reserved = reservedStock(world, user, ckid)
    const rows = goodsRows(world, user, goods, { ckid, direc: query.number('selecthptype') })
    // canusekc is the stock less what is reserved: 12 in stock with 5 reserved leaves 7. Goods
    // missing from the map have nothing reserved.
    return ok({
      rows: goods.map(({ id, hpsx, hpxx }, place) => {
        const stock = stockFor(world, user, id, ckid)
        const { cklimitmsl, remaincklimit } = rows[place]!
        return {
          hpid: id, bckkc: stock, hpsx, hpxx, canusekc: exact(stock - (reserved.get(id) ?? 0)), cklimitmsl, remaincklimit,
        }
      }),
    })
  },

  addrk: add(1),
  addck: add(2),
  rkedit: edit(1),
  ckedit: edit(2),

  /** A whole document, for the form and for its detail. */
  rkckbind({ query, user, world }) {
    const document = world.stockDocuments.find(({ mvdh }) => mvdh === query.text('mvdh'))
    insist(document && mayUseWarehouse(user, document.ckid), '单据不存在')
    // One entry for each line, even when two lines name the same goods, so that rows[place] below
    // belongs to the line at that index.
    const goods = document.lines.map(({ hpid }) => byId(world.goods, hpid)!)
    const rows = goodsRows(world, user, goods, { ckid: document.ckid, direc: document.direction })
    const pics = picturesOf(world, document.direction, document.id).map(pictureRow)
    return ok({
      movem: formHeader(world, document),
      moveds: document.lines.map((line, place) => storedLine(world, document, line, rows[place]!)),
      pics: { rows: pics, total: pics.length },
    })
  },

  rkverify: audit(1),
  ckverify: audit(2),

  /** The goods have arrived or left. */
  rkckcomfirm({ query, user, world }) {
    const documents = query.list<string>('mvdhs').map((mvdh) => world.stockDocuments.find((entry) => entry.mvdh === mvdh))
    for (const document of documents) {
      insist(document && mayUseWarehouse(user, document.ckid), '单据不存在')
      insist(document.status === 3, `${document.mvdh}不是待确认状态`)
      insistOnSerialNos(world, document)
      // Stock-in adds goods and needs no such check. It comes right before advance, so a later
      // stock-out in the list is checked after the earlier ones have been moved to status 4.
      if (document.direction === 2) insistOnStock(world, document, query.flag('isconfirm'))
      advance(world, document, 4)
    }
    return ok(null, { msg: '确认成功' })
  },

  /** Back to the state in which the document was entered; its stock movements are undone. */
  revokerkck({ query, user, world }) {
    const documents = addressed(world, documentIds(query.ids('mids')), query.number('rkcktype') as Direction)
    // These checks cover all the documents before the first one is unbooked.
    insistOnUnsent(world, documents)
    insistOnGone(world, documents)
    for (const { id: mid, mvdh } of documents) insistOnPresent(world, { kind: 'rk', mid, mvdh })
    for (const document of documents) {
      // addressed admits documents of one direction, so a user without the right is stopped at the
      // first, before anything is undone.
      insistOnRight(user, rights.audit[document.direction])
      unbookStockDocument(world, document)
      document.status = 0
    }
    return ok(null, { msg: '撤销成功' })
  },

  deleteCKRK({ query, user, world }) {
    const documents = addressed(world, query.ids('mids'), query.number('rkcktype') as Direction)
    insistOnUnsent(world, documents)
    insistOnGone(world, documents)
    for (const { id: mid, mvdh } of documents) insistOnPresent(world, { kind: 'rk', mid, mvdh })
    for (const document of documents) {
      insistOnRight(user, rights.remove[document.direction])
      // Runs whatever the status, since unfinished documents can be deleted as well, and has to
      // happen while the document is still at hand.
      unbookStockDocument(world, document)
    }
    // The list is replaced, not changed in place, so a reference to the former array goes stale.
    world.stockDocuments = world.stockDocuments.filter((document) => !documents.includes(document))
    return ok(null, { msg: '删除成功' })
  },

  /** Hands a waiting document to the approval of the company's work platform. */
  verifydingdingchecksend({ query, world }) {
    const id = Math.abs(query.number('docid'))
    const checktype = query.number('checktype')
    const document = byId(world.stockDocuments, id)
    // The same id is looked up in five collections; checktype decides which of the results is
    // used.
    const transfer = byId(world.transfers, id)
    const order = byId(world.orders, id)
    const demand = byId(demands(world), id)
    const writeOff = byId(writeOffs(world), id)
    // A branch needs both the kind and a state that may be handed over; anything else, such as
    // checktype 8, ends in the refusal. The state codes differ by kind: orders go from 0 to 8,
    // demands from 1 or -1 to 3, and write-offs from 1 or 3 to 2.
    if (checktype <= 2 && document?.status === 0) document.status = 2
    else if (checktype === 3 && transfer?.actStatus === 0) transfer.actStatus = 2
    else if (checktype >= 4 && checktype <= 6 && order?.status === 0) order.status = 8
    else if (checktype === 7 && demand && Math.abs(demand.status) === 1) demand.status = 3
    else if (checktype >= 10 && writeOff && [1, 3].includes(writeOff.status)) writeOff.status = 2
    else return refuse('单据不是待审核状态')
    return ok(null, { msg: '推送成功' })
  },
})

/**
 * Checks everything first and stores last, so a refused document leaves no trace in
 * world.stockDocuments.
 */
function add(direction: Direction): Handler {
  return ({ query, user, world }) => {
    const order = world.orders.find(({ orderindex }) => orderindex === query.text('orderindex'))
    // Executing an order takes the right of that order's kind instead of the general right to add.
    // An orderindex that matches no order counts as none here.
    insistOnRight(user, order ? orderKinds[order.dirc].rights.execute : rights.add[direction])
    if (order) insistOnOpenOrder(order, direction)
    insistOnOrderedLines(order, query)
    const entry = readEntry(world, user, direction, query)
    const lrsj = timestamp(world)
    // The assertion relies on readEntry letting through just those types that world.ioTypes lists.
    const prefix = world.ioTypes.find(({ name }) => name === entry.actType)!.dhPrev
    // A generated number is based on the document's day or, if that is empty, on the time of
    // entry.
    const mvdh = query.text('mvdh').trim() || documentNumber(world, prefix, entry.mvdt || lrsj)
    insist(!world.stockDocuments.some((document) => document.mvdh === mvdh), `单据编号${mvdh}已存在`)
    insistOnOrder(world, entry, query.flag('isorderadd'))
    insistOnConsent(world, entry, query)
    const document: StockDocument = {
      ...entry, id: world.nextId(), mvdh, status: 0, lrrid: user.id, lrsj, shyj: '', shr: '', shsj: '',
    }
    world.stockDocuments.push(document)
    // The document starts at 0 and reaches its real status through advance, the same way as after
    // an audit. Where an audit is required, the status after entry is 0 again.
    advance(world, document, statusAfter(world, direction, 'entry'))
    return ok(document.id, { msg: '保存成功' })
  }
}

function edit(direction: Direction): Handler {
  return ({ query, user, world }) => {
    insistOnRight(user, rights.edit[direction])
    const document = byId(world.stockDocuments, query.number('mid'))
    insist(document?.direction === direction && mayUseWarehouse(user, document.ckid), '单据不存在')
    // Being audited means something only where entry leaves a document at 0. There, any status but
    // 0 and -1 bars the edit; where entry leads further, even a finished document can be changed.
    const isAudited = statusAfter(world, direction, 'entry') === 0 && document.status !== 0 && document.status !== -1
    insist(!isAudited, '单据已审核，不能修改')
    insistOnOwn(document)
    // Kept from before the unbooking: status and mvdt to restore the document if the edit fails,
    // orderid because the edited document stays with its order.
    const { status, orderid, mvdt } = document
    // With 10 in stock, a stock-out of 8 leaves 2. Changing it to 9 has to be judged against the
    // 10, so the old movements go first.
    unbookStockDocument(world, document)
    try {
      // The movements of the old version must not stand in the way of the new one.
      const entry = { ...readEntry(world, user, direction, query, document.lines), orderid }
      const { code, consent } = overOrder[direction]
      insistOnOrder(world, entry, query.flag(consent), { former: document, code })
      insistOnConsent(world, entry, query)
      // Comes after all checks, so on a refusal the document still has its former lines and the
      // catch block can book those again.
      Object.assign(document, entry)
    } catch (error) {
      // Status 4 is the one that has movements to put back. The error is thrown on, so the user
      // still gets the refusal.
      if (status === 4) advance(world, document, status, mvdt)
      throw error
    }
    advance(world, document, statusAfter(world, direction, 'entry'))
    return ok(null, { msg: '修改成功' })
  }
}

function audit(direction: Direction): Handler {
  return ({ query, user, world }) => {
    insistOnRight(user, rights.audit[direction])
    const checktime = momentNamed(world, query.text('checktime'))
    const hasPassed = query.flag('checkstatus')
    // addressed resolves the whole list before the loop starts, so an id that is not found stops
    // the audit before any document has changed.
    for (const document of addressed(world, documentIds(query.ids('mids')), direction)) {
      insist(document.status === 0 || document.status === 2, `${document.mvdh}不是待审核状态`)
      // A rejection leads to -1 and skips the checks of serial numbers and stock.
      const status = hasPassed ? statusAfter(world, direction, 'audit') : -1
      if (hasPassed) insistOnSerialNos(world, document)
      // Stock is checked here if the audit finishes the stock-out at once. If it leads to status 3
      // instead, rkckcomfirm makes this check.
      if (status === 4 && direction === 2) insistOnStock(world, document, query.flag('isconfirm'))
      // Message, auditor and time are recorded for a rejection too.
      Object.assign(document, { shyj: query.text('checkmsg'), shr: user.name, shsj: checktime })
      advance(world, document, status, checktime)
    }
    return ok(null, { msg: '审核成功' })
  }
}

/** Documents that are not finished are named by their id with a minus sign. */
function addressed(world: World, mids: number[], direction: Direction): StockDocument[] {
  return mids.map((mid) => {
    const document = byId(world.stockDocuments, Math.abs(mid))
    // 17 finds document 17 only if it is finished, -17 only if it is not. A list loaded before the
    // status changed therefore gets a refusal instead of acting on the wrong state.
    insist(document?.direction === direction && (document.status === 4) === (mid > 0), '单据不存在')
    insistOnOwn(document)
    return document
  })
}

/** What another document has moved is taken back by revoking the other document. */
function insistOnOwn({ sourceMvdh }: StockDocument): void {
  insist(!sourceMvdh, `该单据由${sourceMvdh}生成，请撤销${sourceMvdh}`)
}

function formHeader(world: World, document: StockDocument) {
  const { id, mvdt, mvdh, ckid, actType, depid, dwid, dwName, lyr, jbr, projectid, tel, orderid, bz } = document
  // An empty day stays empty and does not become a bare time. A projectid of 0 is sent as an empty
  // text. Custom fields come last and would replace a header field of the same name.
  return {
    mid: id, mvdt: mvdt && `${mvdt} 00:00:00`, mvdh, ckid, ckname: warehouseName(world, ckid), actType,
    depid, depname: departmentName(world, depid), dwid, dwname: dwName, jhr: lyr, jbr, projectid: projectid || '',
    projectName: projectName(world, projectid), tel,
    orderindex: byId(world.orders, orderid)?.orderindex ?? '', bz, isTempRk: document.isTempRk ?? false, ...document.custom,
  }
}

function storedLine(world: World, document: StockDocument, line: DocumentLine, goods: Record<string, unknown>) {
  const { id, kwid, isUnshelved, serialNos, projectid, custom, ...figures } = line
  const projectName = byId(world.projects, projectid)?.name ?? ''
  // What came in without a location has yet to be put away.
  const place = document.direction === 2 || kwid || isUnshelved ? placeName(world, kwid) : ''
  // Later keys win: goods data over custom fields, and the named fields over both. kwsmsl is the
  // stock in the line's place or, without a place name, in the whole warehouse. The project name
  // goes out under two spellings.
  return {
    ...figures,
    ...custom,
    ...goodsInLine(goods),
    hpd_id: id,
    IsNeedSerialNo: goods.isNeedSerialNo,
    SerialNos: serialNos,
    KWS: place,
    kwsmsl: world.ledger.stockOf({ hpid: line.hpid, ckid: document.ckid, ...place && { kwid } }),
    cbj: costPrice(world, line.hpid, document.ckid),
    projectid: projectid || '',
    projectName,
    projectname: projectName,
  }
}
