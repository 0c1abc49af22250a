import type { StockDocumentHeader } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { fieldTexts } from '@/kw/forms/customFields'
import type { Choice } from '@/kw/forms/formFields'
import { dayOf } from '@/platform/dates'

/** How the form was opened; "repeat" is one more document after a save. */
export type Mode = 'new' | 'edit' | 'copy' | 'repeat'

/** The header of a stock document while it is being entered. */
export interface DocumentHeader {
  /** 0 until the document is stored. */
  mid: Id
  mvdt: string
  /** Empty lets the server number the document. */
  mvdh: string
  warehouse: Choice
  acttype: string
  department: Choice
  partner: Choice
  /** Deliverer or receiver. */
  jhr: string
  tel: string
  jbr: string
  /** Id -1 stands for a project on each line. */
  project: Choice
  isTempRk: boolean
  bz: string
  /** `res1` to `res9`. */
  custom: Record<string, string>
  /** Number of the order from which the document was made. */
  orderindex: string
  isFromStored: boolean
}

const CUSTOM_KEYS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8', 'res9']

export function today(): string {
  return dayOf(new Date())
}

export function newHeader(mvdt: string): DocumentHeader {
  return {
    mid: 0, mvdt, mvdh: '', warehouse: { id: '', name: '' }, acttype: '', department: { id: 0, name: '' },
    partner: { id: 0, name: '' }, jhr: '', tel: '', jbr: '', project: { id: '', name: '' }, isTempRk: false, bz: '',
    custom: fieldTexts(CUSTOM_KEYS), orderindex: '', isFromStored: false,
  }
}

/** Only an edited document keeps its number, its date and its order; the others are new ones like it. */
export function headerFrom(stored: StockDocumentHeader, mode: Mode): DocumentHeader {
  return {
    ...newHeader(today()),
    ...mode === 'edit' && {
      mid: stored.mid,
      mvdt: dayOf(stored.mvdt),
      mvdh: stored.mvdh ?? '',
      orderindex: stored.orderindex ?? '',
    },
    warehouse: { id: stored.ckid ?? '', name: stored.ckname ?? '' },
    acttype: stored.actType ?? '',
    department: { id: stored.depid ?? '', name: stored.depname ?? '' },
    partner: { id: stored.dwid ?? '', name: stored.dwname ?? '' },
    project: { id: stored.projectid ?? '', name: stored.projectName ?? '' },
    jhr: stored.jhr ?? '',
    tel: stored.tel ?? '',
    jbr: stored.jbr ?? '',
    isTempRk: stored.isTempRk ?? false,
    bz: stored.bz ?? '',
    custom: fieldTexts(CUSTOM_KEYS, stored),
    isFromStored: true,
  }
}
