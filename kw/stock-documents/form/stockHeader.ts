import type { StockDocumentHeader } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { fieldTexts } from '@/kw/forms/customFields'
import type { Choice } from '@/kw/forms/formFields'
import { dayOf } from '@/platform/dates'

/** The header of a stock document while it is being entered, also of one that carries out an order. */
export interface StockHeader {
  /** Empty leaves the day to the server. */
  date: string
  /** Empty lets the server number the document. */
  number: string
  warehouse: Choice
  type: string
  department: Choice
  partner: Choice
  /** Who brings or takes the goods. */
  person: string
  phone: string
  handler: string
  /** Id -1 stands for a project on each line. */
  project: Choice
  /** Of the order that the document carries out. */
  orderNumber: string
  /** The prices are still estimates. */
  isProvisional: boolean
  remark: string
  /** By their keys, such as `res1`. */
  custom: Record<string, string>
}

const CUSTOM_KEYS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8', 'res9']

export function newHeader(date = ''): StockHeader {
  return {
    date, number: '', warehouse: { id: '', name: '' }, type: '', department: { id: 0, name: '' }, partner: { id: 0, name: '' },
    person: '', phone: '', handler: '', project: { id: '', name: '' }, orderNumber: '', isProvisional: false, remark: '',
    custom: fieldTexts(CUSTOM_KEYS),
  }
}

/** What another document takes over from a stored one. Number, date and order are its own. */
export function copiedHeader(stored: StockDocumentHeader): StockHeader {
  return {
    ...newHeader(today()),
    warehouse: choice(stored.ckid, stored.ckname),
    type: stored.actType ?? '',
    department: choice(stored.depid, stored.depname),
    partner: choice(stored.dwid, stored.dwname),
    project: choice(stored.projectid, stored.projectName),
    person: stored.jhr ?? '',
    phone: stored.tel ?? '',
    handler: stored.jbr ?? '',
    isProvisional: stored.isTempRk ?? false,
    remark: stored.bz ?? '',
    custom: fieldTexts(CUSTOM_KEYS, stored),
  }
}

/** A stored document while it is changed. */
export function changedHeader(stored: StockDocumentHeader): StockHeader {
  return {
    ...copiedHeader(stored), date: dayOf(stored.mvdt), number: stored.mvdh ?? '', orderNumber: stored.orderindex ?? '',
  }
}

/** The header as the server takes it, under the names that all stock documents have there. */
export function headerBody(header: StockHeader) {
  const { warehouse, department, partner, project } = header
  return {
    mvdt: header.date, mvdh: header.number, acttype: header.type, orderindex: header.orderNumber,
    ckid: warehouse.id, ckname: warehouse.name, depid: department.id, depname: department.name, dwid: partner.id, dwname: partner.name,
    projectid: project.id, projectName: project.name, jhr: header.person, tel: header.phone, jbr: header.handler, bz: header.remark,
    ...header.custom,
  }
}

/** Ids go back as they came, 0 as well. */
function choice(id: Id | null | undefined, name: string | null | undefined): Choice {
  return { id: id ?? '', name: name ?? '' }
}

export function today(): string {
  return dayOf(new Date())
}
