/*
 * Loads a stored order into the form for changing and builds the body that sends it back.
 * changedOrder makes an empty order under its id; loadOrder or loadDemandOrder then fills that
 * same object in place. Afterwards changeBody or demandOrderBody turns header and lines into the
 * request. Both bodies share headerBody and lineBody and differ in the field that holds the lines
 * and in how a line is identified.
 */
import { orderinit, type OrderRecord, purrequireordereditinit } from '@/kw/api/orderDocApi'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { Id } from '@/kw/api/types'
import { docppratetype, readConverted } from '@/kw/demands'
import { amountsBody, barcodeOf, type DocumentLine, documentTotals, goodsBody, readLine, type ServerRow } from '@/kw/goods-lines'
import { type Attachments, takeAttachments } from '@/kw/pictures'
import { dayOf } from '@/platform/dates'
import { type OrderKind, orderKinds } from '../orderKinds'
import { commonBody, headerFrom, type NewOrder, newOrder, type OrderHeader } from '../form/newOrder'

/** A stored order while it is being changed. */
export interface ChangedOrder extends NewOrder, Attachments {
  id: Id
}

export function changedOrder(id: Id): ChangedOrder {
  return { ...newOrder(), id, removed: [] }
}

/**
 * Fills the given order in place. insistOnRecord stands before the first assignment, so an order
 * whose loading fails there keeps what it had.
 */
export async function loadOrder(order: ChangedOrder): Promise<void> {
  const load = async () => (await orderinit({ orderid: order.id })).data.resData
  const { rows, pics } = await load()
  const stored = insistOnRecord(rows)
  order.header = changedHeader(stored)
  // The row's id is kept as hpd_id, which lineBody sends back to say which stored line is meant.
  order.lines = stored.orderdetails.map((row) => ({ ...readLine(row, 'res', stored.ckid ?? ''), hpd_id: Number(row.id) }))
  // The function passed last runs the whole request again and takes only the pictures from it.
  takeAttachments(order, pics?.rows, async () => (await load()).pics?.rows)
}

/** The same for an order that was made from a demand. When its goods are wanted, the demand says. */
export async function loadDemandOrder(order: ChangedOrder): Promise<void> {
  const load = async () => (await purrequireordereditinit({ orderid: Number(order.id) })).data.resData.data
  const stored = insistOnRecord(await load())
  // wantedBy must follow the spread, or the order's own reqdate would stay in the header.
  order.header = { ...changedHeader(stored), wantedBy: '' }
  order.lines = readConverted(stored.orderDetails)
  takeAttachments(order, stored.pics, async () => (await load()).pics)
}

/**
 * The payment becomes text for the form: 12.5 turns into '12.5', and a missing amount into ''
 * rather than 'null'.
 */
function changedHeader(stored: Omit<OrderRecord, 'orderdetails'>): OrderHeader {
  return {
    ...headerFrom(stored),
    date: dayOf(stored.sqdt),
    number: stored.orderIndex,
    wantedBy: dayOf(stored.reqdate),
    payment: String(stored.yfje ?? ''),
  }
}

/** The order as the server takes its change. */
export function changeBody(kind: OrderKind, order: Pick<ChangedOrder, 'id' | 'header' | 'lines'>) {
  return { ...headerBody(kind, order), orderdetails: order.lines.map(lineBody) }
}

/**
 * The lines go under a field name of their own, and the header is always that of kind 'cg'.
 */
export function demandOrderBody(order: Pick<ChangedOrder, 'id' | 'header' | 'lines'>) {
  return { ...headerBody('cg', order), requireOrderChangeComfirmDetailRequests: order.lines.map(demandLineBody) }
}

function headerBody(kind: OrderKind, { id, header, lines }: Pick<ChangedOrder, 'id' | 'header' | 'lines'>) {
  const { date, number, warehouse, department, partner, project, payment } = header
  // commonBody comes first, so the fields below win where names coincide. The total is added up
  // anew from the lines. An empty payment stays '' and is not turned into 0, while an entered '0'
  // becomes the number 0.
  return {
    ...commonBody(header),
    dirc: orderKinds[kind].dirc,
    lxr: header.contact,
    bz: header.remark,
    id: Number(id),
    orderIndex: number,
    sqdt: date,
    projectname: project.name,
    ckid: Number(warehouse.id),
    ckname: warehouse.name,
    depid: Number(department.id),
    dwid: Number(partner.id),
    zje: documentTotals(lines).zj,
    yfje: payment && Number(payment),
  }
}

/** These lines are known by what was wanted. */
function demandLineBody(line: DocumentLine): ServerRow {
  const { requiredetailid: requiredetailId, substitute } = line
  // The 0 must come after lineBody, which would otherwise send the stored line's id;
  // requiredetailId identifies the line here.
  if (!substitute) return { ...lineBody(line), id: 0, requiredetailId }
  const { sccs = '', record } = substitute
  // The order of the spreads matters: the substitute's goods fields replace those of the line, and
  // the rest of the line stays. sccs is set even when the substitute has none, so that the
  // replaced goods' value does not remain.
  return {
    ...lineBody(line), ...goodsBody(substitute), sccs, id: 0, requiredetailId, docppratetype: docppratetype(substitute),
    requireNo: record?.requireOrderNo, requireSqr: record?.applicationMan,
  }
}

/** Stored lines are known by their id; those without one are new. */
function lineBody(line: DocumentLine): ServerRow {
  const { record = {}, custom = {} } = line
  // Takes the first of several spellings that holds a value. With no hplbName but LBS '工具' it
  // gives '工具'. A 0 counts as a value; null and '' do not.
  const recorded = (...names: string[]) => names.map((name) => record[name]).find((value) => value !== '' && value != null) ?? ''
  // Copies the named fields under their own names and sends '' for a missing one, so each of them
  // is present in the body.
  const same = (source: ServerRow, names: string[]) => Object.fromEntries(names.map((name) => [name, source[name] ?? '']))
  /** Servers may tell an order without the numbers of its lines, and keep them as long as nobody enters others. */
  const numbers = ['resf1', 'resf2'].filter((name) => name in custom)
  // A line with hpd_id 31 goes out as id 31. One without it gets id 0 and a blank orderdetailguid,
  // even if its record holds one. The remark is sent twice, as bz and as hpbz.
  return {
    ...goodsBody(line),
    id: line.hpd_id ?? 0,
    projectid: line.projectid,
    projectname: line.projectName,
    msl: line.msl || 0,
    ...amountsBody(line),
    dj: line.dj ?? 0,
    bz: line.bz || '',
    hpbz: line.bz || '',
    ...same(custom, ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'resd1', 'resd2', ...numbers]),
    kcsl: line.kcsl ?? '',
    cklimitmsl: line.cklimitmsl ?? '',
    remaincklimit: line.remaincklimit ?? '',
    ...same(record, ['alllymsl', 'hpres1', 'hpres1Name', 'hpres2', 'hpres2Name', 'hpres3', 'hpres3Name']),
    // A further line of the same goods begins with what is known of the first one.
    orderdetailguid: line.hpd_id ? record.orderdetailguid ?? '' : '',
    txm: barcodeOf(line),
    hplxIndex: recorded('hplxIndex', 'LBIndex'),
    hplbName: recorded('hplbName', 'LBS'),
    jldW2: recorded('jldW2', 'JLDW2'),
    bigNum: recorded('bigNum', 'BigNum'),
    sccs: recorded('sccs', 'SCCS'),
    imageURL: recorded('imageURL', 'ImageURL'),
    compressImageURL: recorded('compressImageURL', 'CompressImageURL'),
  }
}
