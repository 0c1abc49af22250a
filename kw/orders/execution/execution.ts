import { type OpenOrder, orderexcutebind } from '@/kw/api/orderDocApi'
import { insistOnRecord } from '@/kw/api/requestEnded'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { fieldTexts } from '@/kw/forms/customFields'
import { type Choice, noChoice, storedChoice } from '@/kw/forms/formFields'
import { type DocumentLine, readLine, type ServerRow } from '@/kw/goods-lines'
import type { ImageItem } from '@/kw/pictures'
import { newHeader, type StockHeader } from '@/kw/stock-documents'
import type { Query } from '@/platform/navigation'

/** An order while it becomes a stock document. */
export interface Execution {
  header: ExecutionHeader
  /** What the order still waits for. */
  orderLines: DocumentLine[]
  /** What is carried out now: lines of the stock document, each for one line of the order. */
  lines: DocumentLine[]
  pictures: ImageItem[]
}

interface ExecutionHeader extends StockHeader {
  /** The order names a partner. */
  hasPartner: boolean
}

export const SEVERAL_PROJECTS = '多项目管理'

const ORDER_TEXTS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8'] as const
const OWN_FIELDS = ['res9', 'resf1', 'resf2', 'resd1', 'resd2']

/** Before the order has been fetched: what its list or detail has handed over. */
export function newExecution(query: Query): Execution {
  const given = (key: string) => query.text(key) === 'null' ? '' : query.text(key)
  const ckid = Number(given('ckid'))
  return {
    header: {
      ...newHeader(),
      warehouse: ckid ? { id: ckid, name: given('ckName') } : noChoice,
      department: noChoice,
      partner: noChoice,
      hasPartner: false,
      person: given('lxr'),
      handler: readProfile().name ?? '',
      custom: fieldTexts([...ORDER_TEXTS, ...OWN_FIELDS]),
    },
    orderLines: [],
    lines: [],
    pictures: [],
  }
}

/** `ckid` is a warehouse that was chosen for the goods; without one the order's own counts. */
export async function fetchOrder(orderid: Id, { isReturn, ckid }: { isReturn: boolean, ckid: Id }): Promise<OpenOrder> {
  const order = (await orderexcutebind({ orderid, isapp: true, isreturn: isReturn, ckid })).data.resData
  insistOnRecord(order.movem)
  return order
}

/** What the stock document takes over from the header of the order. */
export function takeHeader(header: ExecutionHeader, order: OpenOrder): void {
  const { movem } = order
  const { depid, depname, dwid, dwname, tel, orderindex, bz } = movem
  Object.assign(header, {
    department: storedChoice(depid, depname),
    partner: storedChoice(dwid, dwname),
    hasPartner: Boolean(dwname),
    project: projectOf(order),
    phone: tel ?? '',
    orderNumber: orderindex,
    remark: bz ?? '',
    custom: { ...header.custom, ...fieldTexts(ORDER_TEXTS, movem) },
  })
}

export function projectOf({ movem: { projectid, projectname } }: OpenOrder): Choice {
  return storedChoice(projectid, Number(projectid) === -1 ? SEVERAL_PROJECTS : projectname)
}

/**
 * A line of the order, known by its place, with what it waits for. Nothing of it is carried out yet. The company's own fields of
 * stock documents are others than those of its orders.
 */
export function orderLine(row: ServerRow, place: number): DocumentLine {
  return {
    ...readLine(row, 'res'),
    custom: {},
    dzxsl: Number(row.msl ?? 0),
    msl: 0,
    bckkc: row.bckkc == null ? undefined : Number(row.bckkc),
    currentIndex: place + 1,
  }
}
