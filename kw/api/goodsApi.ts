import { get, post } from './operation'
import type {
  CamelPaging, Code, CustomFieldRow, GlobalSettingRow, Id, PagedResult, Paging, Rows, StoredPicture,
} from './types'

export { bindproject, customconfshow, getDep as depQuery, getHplx as hplbQuery } from './generalApi'
export { add_receipt, shipment_detail, shipment_items_list } from './orderDocApi'

// Goods

export const HpSelectItem = post<PagedResult>('HpSelectItem')
export const hpDetailsQuery = post<
  PagedResult,
  CamelPaging & { data: { hpid: Id, isStop: boolean | Code, isapp?: boolean } }
>('hpDetailsQuery', ({ pageIndex, pageSize, data }) => ({ query: { pageIndex, pageSize }, data }))
/** Error code "-6" asks whether a second goods of the same name is wanted. */
export const addHp = post<{ hpid: Id, hpbm: string }>('addHp')
export const editHp = post('editHp')
export const stophp = post<unknown, Id[]>('stophp')
export const getNewImg = get<Rows<StoredPicture>, { hpid: Id }>('queryHpImg')
export const delhpimg1 = post('delhpimg1')
export const addHpType = post<unknown, { pid: Id, hplbtext: string, addtype: 0 | 1 }>('batchaddhplb')

// Figures of one goods

export const gethpstockandamountinfo = get<unknown, { hpid: Id }>('gethpstockandamountinfo')
export const hpckinfo = get<PagedResult & { sumcgmsl: number, sumnosendmsl: number }>('hpckinfo')
export const hpdocinfo = get<PagedResult & { rksummsl: number, cksummsl: number }>('hpdocinfo')
export const hpearlywarningandhpcbzjstatistics = get<
  { iswhowcbzj: boolean, waringinfos: string[] },
  { hpid: Id }
>('hpearlywarningandhpcbzjstatistics')
export const hpavgcbjanalyse = get<unknown, { hpid: Id }>('hpavgcbjanalyse')
export const getHpavgcbjanalysedatail = get<PagedResult, Paging & { ckid: Id, hpid: Id }>('hpavgcbjanalysedatail')
export const gethpckupperandlowerinfo = get<PagedResult, Paging & { hpid: Id }>('gethpckupperandlowerinfo')
export const sethpckupperlimitandlowerlimit = post<
  unknown,
  { hpid: Id, ckid: Id, upperLimit: Code, lowerLimit: Code }
>('sethpckupperlimitandlowerlimit')
export const queryapphpbatchinfoasync = get<PagedResult>('queryapphpbatchinfoasync')

// Settings, captions and function switches

export const queryglobal = get<Rows<GlobalSettingRow>>('queryglobal')
export const editglobal = post<unknown, GlobalSettingRow[]>('editglobal')
export const configQuery = get<Rows<CustomFieldRow>>('configQuery')

const saveGroup = post<unknown, { gid: string, rows: object[] }>('editConf', ({ gid, rows }) => ({
  query: { gid },
  data: rows,
}))

/** Saves the rows of one configuration group, named as it is ("自定义字段"). */
export function editConf(gid: string, rows: CustomFieldRow[]) {
  return saveGroup({ gid, rows })
}

export const gethpaddamountconfasync = get<{ itemV: string }>('gethpaddamountconfasync')
export const addupdatehpaddamountconfasync = post<unknown, object>('addupdatehpaddamountconfasync')
export const queryother = get<Rows<{ name: string }>, { gid: string }>('queryother')
export const queryfunctionasync = get<Rows>('queryfunctionasync')
/** Every reply comes back, refusals included. */
export const addfunctionasync = post<unknown, { functions: object[] }>('addfunctionasync')

// People and partners

export const employeeQuery = get<PagedResult, CamelPaging>('employeeQuery')
export const getCompanyquery = post<PagedResult, CamelPaging & {
  companyComplex: string
  /** 1 customers, 2 suppliers. */
  companyType: Code
}>('getCompanyquery')
