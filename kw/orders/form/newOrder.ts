import { orderinit, type OrderRecord } from '@/kw/api/orderDocApi'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { Id, StoredPicture } from '@/kw/api/types'
import { ownTexts } from '@/kw/forms/customFields'
import { type Choice, noChoice, storedChoice } from '@/kw/forms/formFields'
import { amountsBody, type DocumentLine, readLine, type ServerRow, wholeLineBody, withoutPrices } from '@/kw/goods-lines'
import { type ImageItem, inTurn, isFile, storedPictures } from '@/kw/pictures'
import { dayOf } from '@/platform/dates'
import { type OrderKind, orderKinds } from '../orderKinds'

/** An order while it is being entered. */
export interface NewOrder {
  header: OrderHeader
  lines: DocumentLine[]
  pictures: ImageItem[]
  /** Other attachments of the order that it was copied from. */
  files: StoredPicture[]
}

export interface OrderHeader {
  date: string
  /** Empty lets the server number the order. */
  number: string
  warehouse: Choice
  department: Choice
  applicant: string
  /** The person whose name was chosen for it. */
  chosenApplicant?: Choice
  /** The day on which the goods are wanted. */
  wantedBy: string
  partner: Choice
  contact: string
  phone: string
  /** Id -1 stands for a project on each line. */
  project: Choice
  remark: string
  /** The goods of a requisition may be lent: the day on which they come back, and that on which somebody is reminded. */
  isLent: boolean
  returnBy: string
  remindOn: string
  /** Paid or received already. */
  payment: string
  /** `res1` to `res8`, `resf1`, `resf2`, `resd1`, `resd2`. */
  custom: Record<string, string>
}

export function newOrder(): NewOrder {
  return { header: headerFrom({}), lines: [], pictures: [], files: [] }
}

/** What a copy takes over beside the header and the goods. */
interface CopyChoice {
  kind: OrderKind
  hasPrices: boolean
  hasPictures: boolean
  hasProject: boolean
}

/** Fills the order from a stored one, of whichever kind. */
export async function copyOrder(order: NewOrder, orderid: Id, choice: CopyChoice): Promise<void> {
  const { hasPictures } = choice
  const load = () => orderinit({ orderid })
  // Right after its save, the pictures of an order are still being stored.
  const { data } = await (hasPictures ? inTurn(load) : load())
  const { rows, pics } = data.resData
  const stored = insistOnRecord(rows)
  order.header = { ...headerFrom(stored), ...choice.hasProject ? {} : { project: noChoice } }
  order.lines = stored.orderdetails.map((row) => copiedLine(row, stored.ckid ?? '', choice))
  const attachments = hasPictures ? pics?.rows ?? [] : []
  order.pictures = storedPictures(attachments)
  order.files = attachments.filter(isFile)
}

/** Number, dates and payment belong to one order alone: a new one has its own. */
export function headerFrom(stored: Partial<OrderRecord>): OrderHeader {
  return {
    date: dayOf(new Date()),
    number: '',
    warehouse: storedChoice(stored.ckid, stored.ckname),
    department: storedChoice(stored.depid, stored.depname),
    applicant: stored.sqr ?? '',
    wantedBy: '',
    partner: storedChoice(stored.dwid, stored.dwname),
    contact: stored.lxr ?? '',
    phone: stored.tel ?? '',
    project: storedChoice(stored.projectid, stored.projectname),
    remark: stored.bz ?? '',
    isLent: Boolean(stored.isreturn),
    returnBy: dayOf(stored.returntime),
    remindOn: dayOf(stored.expirewarntime),
    payment: '',
    custom: ownTexts('cg', stored),
  }
}

function copiedLine(row: ServerRow, warehouse: Id, { kind, hasPrices, hasProject }: CopyChoice): DocumentLine {
  const line = readLine(row, 'res', warehouse)
  return {
    ...hasPrices ? line : withoutPrices(line, kind),
    ...hasProject ? {} : { projectid: '', projectName: '' },
  }
}

/** What all orders say in the same words: new ones, changed ones and those that are made from a demand. */
export function commonBody({ applicant, wantedBy, department, partner, phone, project, custom }: OrderHeader) {
  return {
    sqr: applicant, reqdate: wantedBy, depname: department.name, dwname: partner.name, tel: phone, projectid: project.id, ...custom,
  }
}

/** The order as the server takes it. */
export function orderBody(kind: OrderKind, { header, lines }: Pick<NewOrder, 'header' | 'lines'>) {
  const { date, warehouse, department, partner, project } = header
  const isRequisition = kind === 'ly'
  return {
    ...commonBody(header),
    dirc: orderKinds[kind].dirc,
    // Today is written with slashes, any other day with hyphens.
    sqdt: date === dayOf(new Date()) ? date.replaceAll('-', '/') : date,
    orderindex: header.number,
    ckid: warehouse.id,
    depid: department.id,
    dwid: partner.id,
    projectName: project.name,
    bz: header.remark,
    ...isRequisition
      ? { isreturn: header.isLent, returntime: header.returnBy, expirewarntime: header.remindOn }
      : { lxr: header.contact, yfje: header.payment },
    orderdetails: lines.map((line) => ({ ...wholeLineBody(line), ...isRequisition ? {} : amountsBody(line) })),
  }
}
