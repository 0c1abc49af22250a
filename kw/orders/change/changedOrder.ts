import { orderinit } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { type DocumentLine, documentTotals, goodsBody, readLine, type ServerRow } from '@/kw/goods-lines'
import { type Attachments, takeAttachments } from '@/kw/pictures'
import { dayOf } from '@/platform/dates'
import type { OrderKind } from '../orderKinds'
import { commonBody, headerFrom, type NewOrder, newOrder } from '../form/newOrder'

/** A stored order while it is being changed. */
export interface ChangedOrder extends NewOrder, Attachments {
  id: Id
}

export function changedOrder(id: Id): ChangedOrder {
  return { ...newOrder(), id, files: [], removed: [] }
}

export async function loadOrder(order: ChangedOrder): Promise<void> {
  const load = async () => (await orderinit({ orderid: order.id })).data.resData
  const { rows: stored, pics } = await load()
  order.header = {
    ...headerFrom(stored),
    date: dayOf(stored.sqdt),
    number: stored.orderIndex,
    wantedBy: dayOf(stored.reqdate),
    payment: String(stored.yfje ?? ''),
  }
  order.lines = stored.orderdetails.map((row) => ({ ...readLine(row, 'res'), hpd_id: Number(row.id) }))
  takeAttachments(order, pics?.rows, async () => (await load()).pics?.rows)
}

/** The order as the server takes its change. */
export function changeBody(kind: OrderKind, { id, header, lines }: Pick<ChangedOrder, 'id' | 'header' | 'lines'>) {
  const { date, number, warehouse, department, partner, project, payment } = header
  return {
    ...commonBody(kind, header),
    lxr: header.contact,
    id: Number(id),
    orderIndex: number,
    sqdt: date,
    projectid: project.id,
    projectname: project.name,
    ckid: Number(warehouse.id),
    ckname: warehouse.name,
    depid: Number(department.id),
    dwid: Number(partner.id),
    zje: documentTotals(lines).zj,
    yfje: payment && Number(payment),
    orderdetails: lines.map(lineBody),
  }
}

/** Stored lines are known by their id; those without one are new. */
function lineBody(line: DocumentLine): ServerRow {
  const { record = {}, custom = {} } = line
  const told = (...names: string[]) => names.map((name) => record[name]).find((value) => value !== '' && value != null) ?? ''
  const same = (source: ServerRow, names: string[]) => Object.fromEntries(names.map((name) => [name, source[name] ?? '']))
  return {
    ...goodsBody(line),
    id: line.hpd_id ?? 0,
    projectid: line.projectid,
    projectname: line.projectName,
    msl: line.msl || 0,
    dj: line.dj || 0,
    zj: line.zj || 0,
    taxrate: line.taxRate || 0,
    taxdj: line.taxdj || 0,
    taxzj: line.taxzj || 0,
    bz: line.bz || '',
    hpbz: line.bz || '',
    ...same(custom, ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'resd1', 'resd2']),
    kcsl: line.kcsl ?? '',
    cklimitmsl: line.cklimitmsl ?? '',
    remaincklimit: line.remaincklimit ?? '',
    ...same(record, ['alllymsl', 'hpres1', 'hpres1Name', 'hpres2', 'hpres2Name', 'hpres3', 'hpres3Name']),
    // A further line of the same goods begins with what is known of the first one.
    orderdetailguid: line.hpd_id ? record.orderdetailguid ?? '' : '',
    txm: told('txm', 'HPTM'),
    hplxIndex: told('hplxIndex', 'LBIndex'),
    hplbName: told('hplbName', 'LBS'),
    jldW2: told('jldW2', 'JLDW2'),
    bigNum: told('bigNum', 'BigNum'),
    sccs: told('sccs', 'SCCS'),
    imageURL: told('imageURL', 'ImageURL'),
    compressImageURL: told('compressImageURL', 'CompressImageURL'),
  }
}
