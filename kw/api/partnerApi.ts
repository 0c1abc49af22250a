import type { TreeLevel } from './generalApi'
import { get, post, postQuery } from './operation'
import type { CamelPaging, Code, Id, PagedResult } from './types'

export { getCompanyquery as companyquery } from './goodsApi'

interface OfPartner extends CamelPaging {
  /** 1 customer, 2 supplier, 3 both. */
  dwtype: Code
  id: Id
}

export const companyeditinit = get<unknown, { id: Id }>('companyeditinit')
export const addDw = post('companyadd')
export const companyedit = post('companyedit')
export const companylxr = postQuery<PagedResult<{ name: string }>, OfPartner>('companylxr')
export const lxradd = post('lxradd')
export const lxredit = post('lxredit')
export const applxrdel = post<unknown, { ids: Id[] }>('applxrdel')
export const companycrm = postQuery<PagedResult, OfPartner>('companycrm')
export const crmadd = post('crmadd')
export const dwlx = get<TreeLevel>('dwlx')
