import { type OpenOrder, orderexcutebind } from '@/kw/api/orderDocApi'
import { insistOnRecord } from '@/kw/api/requestEnded'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { askForOrder } from '@/kw/documents/storedDocuments'
import { fieldTexts } from '@/kw/forms/customFields'
import { type Choice, noChoice, storedChoice } from '@/kw/forms/formFields'
import { type DocumentLine, readLine, type ServerRow } from '@/kw/goods-lines'
import type { ImageItem } from '@/kw/pictures'
import { inWords, mergeParts } from '@/kw/saving/mergeParts'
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
  /** Whom the order has named so far. */
  named: Named
}

interface ExecutionHeader extends StockHeader {
  /** The order names a partner. */
  hasPartner: boolean
}

/** The partner of an order, and what goes with him. */
type Named = Pick<ExecutionHeader, 'partner' | 'person' | 'phone'>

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
    named: { partner: noChoice, person: given('lxr'), phone: '' },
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
  const { depid, depname, orderindex, bz } = movem
  Object.assign(header, {
    ...partnerOf(order),
    department: storedChoice(depid, depname),
    project: projectOf(order),
    orderNumber: orderindex,
    remark: bz ?? '',
    custom: { ...header.custom, ...fieldTexts(ORDER_TEXTS, movem) },
  })
}

function partnerOf({ movem: { dwid, dwname, tel } }: OpenOrder) {
  return { partner: storedChoice(dwid, dwname), hasPartner: Boolean(dwname), phone: tel ?? '' }
}

/** Takes over whom the order names by now, unless somebody has entered another partner, and gives the fields that this has changed. */
export async function followPartner(execution: Execution, order: OpenOrder): Promise<string[]> {
  const { header, named: read } = execution
  const entered = namedIn(header)
  if (!isSame(entered.partner, read.partner)) return []
  const { hasPartner, ...present } = partnerOf(order)
  const stored = { ...present, person: isSame(present.partner, read.partner) ? read.person : await contactOf(order) }
  const { parts } = mergeParts({ read, entered, stored })
  Object.assign(header, parts, { hasPartner })
  execution.named = stored
  return Object.keys(parts).filter((part) => !isSame(parts[part], entered[part as keyof Named]))
}

export function namedIn({ partner, person, phone }: ExecutionHeader): Named {
  return { partner, person, phone }
}

const isSame = (one: unknown, other: unknown) => inWords(one) === inWords(other)

/** Lists and details hand him over; the order that is carried out doesn't tell him. */
async function contactOf({ movem }: OpenOrder): Promise<string> {
  return (await askForOrder(movem.orderindex)).data.resData.orderinfo.lxr ?? ''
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
