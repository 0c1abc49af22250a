import type { TreeLevel } from './generalApi'
import type { PartnerRow } from './goodsApi'
import { get, post, postQuery } from './operation'
import type { CamelPaging, Code, Id, PagedResult, Rows } from './types'

export { getCompanyquery as companyquery } from './goodsApi'

/** All that is kept about a customer or supplier. */
export interface PartnerRecord extends PartnerRow {
  dwCode?: string | null
  /** Its node in the tree of partner types. */
  dwType?: string | null
  dwTypeId?: Id | null
  dwTypeIndex?: string | null
  note?: string | null
  /** Tax number. */
  swdjh?: string | null
  email?: string | null
  www?: string | null
  fax?: string | null
  /** Postcode. */
  yb?: string | null
  /** Who in the own company looks after the partner. */
  mylxr?: string | null
  mylxrTel?: string | null
}

export interface PartnerContact {
  id: Id
  name: string
  sex?: string | null
  dep?: string | null
  duty?: string | null
  mobile?: string | null
  tel?: string | null
  email?: string | null
  officeaddress?: string | null
  bz?: string | null
}

/** Somebody has been to see a partner. */
export interface PartnerVisit {
  id?: Id
  logTime?: string | null
  addr?: string | null
  /** Whom he met, and under which number that person is reached. */
  oppMan?: string | null
  tel?: string | null
  content?: string | null
  ourMan?: string | null
  /** Who has entered it. */
  modify?: string | null
}

interface OfPartner extends CamelPaging {
  dwtype: Code
  id: Id
}

export const companyeditinit = get<{ data: PartnerRecord }, { id: Id }>('companyeditinit')
export const addDw = post<unknown, object>('companyadd')
export const companyedit = post<unknown, object>('companyedit')
export const companylxr = postQuery<PagedResult<PartnerContact>, OfPartner>('companylxr')
export const lxradd = post<unknown, object>('lxradd')
export const lxredit = post<unknown, object>('lxredit')
export const applxrdel = post<unknown, { ids: Id[] }>('applxrdel')
export const companycrm = postQuery<Rows<PartnerVisit>, OfPartner>('companycrm')
export const crmadd = post<unknown, object>('crmadd')
export const dwlx = get<TreeLevel>('dwlx')
