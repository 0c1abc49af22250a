import type { BatchRecord } from './generalApi'
import { get, post, postQuery } from './operation'
import { readSession } from './session'
import type {
  CamelPaging, Code, CustomFieldRow, GlobalSettingRow, Id, PagedResult, Paging, Rows, StoredPicture,
} from './types'


// Goods

/** An item in a list; the fields of the company's own and many others come, too. */
export interface GoodsRow {
  id: number
  HPMC: string
  HPBM?: string | null
  ImageURL?: string | null
  /** Stock in base units, and what of it is not promised yet. */
  kcsl?: number | null
  canUseKcsl?: number | null
  JLDW?: string
  JLDW2?: string
  /** Base units in one second unit. */
  BigNum?: number | string
  /** Price that a document proposes. */
  dj?: number | string | null
  /** Reference prices of stock-in and stock-out. */
  RKCKJ?: number | string | null
  CKCKJ?: number | string | null
  /** Upper and lower limit of the stock. */
  HPSX?: number | null
  HPXX?: number | null
  isStartBatch?: boolean | number
  /** Documents send it back with all that it says. */
  [field: string]: unknown
}

/** The master record of an item. */
export interface GoodsRecord {
  hpmc: string
  hpbm?: string | null
  ggxh?: string | null
  /** Bar code. */
  hptbm?: string | null
  /** Name of its category. */
  hplx?: string | null
  lbid?: Id | null
  /** Manufacturer. */
  sccs?: string | null
  /** Shelf life in days. */
  yxq?: number | null
  bz?: string | null
  isStartBatch?: boolean | number
  compressImageURL?: string | null
  canUseCount: number
  bckkc: number
  rkckj: GoodsRow['RKCKJ']
  ckckj: GoodsRow['CKCKJ']
  kcsx: GoodsRow['HPSX']
  kcxx: GoodsRow['HPXX']
  bigNum: GoodsRow['BigNum']
  jldw: string
  jldW2: string
  /** The company's own fields: `res1`, `resf1`, `resd1` … */
  [own: `res${string}`]: string | number | null | undefined
}

export const HpSelectItem = postQuery<PagedResult<GoodsRow>>('HpSelectItem')
export const hpDetailsQuery = postQuery<
  PagedResult<GoodsRecord>,
  CamelPaging & { data: { hpid: Id, isStop: boolean | Code, isapp?: boolean } }
>('hpDetailsQuery', { form: ({ pageIndex, pageSize, data }) => ({ query: { pageIndex, pageSize }, data }) })
export const addHp = post<{ hpid: Id, hpbm: string }, object>('addHp', { asks: ['-6'] })
export const editHp = post<unknown, object>('editHp', { asks: ['-6'] })
export const stophp = post<unknown, Id[]>('stophp')
export const getNewImg = get<Rows<StoredPicture>, { hpid: Id }>('queryHpImg')
export const delhpimg1 = post('delhpimg1')
/** `addtype` 0: at the top, with the `pid` 0; 1: below another category. */
export const addHpType = post<unknown, { pid: Id, hplbtext: string, addtype: 0 | 1 }>('batchaddhplb')

// Figures of one item

type Quantity = number | null

/** All stock of an item. `jldw2` is its second unit, which holds `bignum` of the first. */
export interface GoodsStockSummary {
  jldw?: string | null
  jldw2?: string | null
  bignum?: number | string | null
  /** In warehouses, in use as fixed assets, and both together. */
  kcsl?: Quantity
  usageKcsl?: Quantity
  sumMsl?: Quantity
  /** Amount of the stock in warehouses. */
  kcje?: Quantity
  /** Not promised yet. */
  canUseKcsl?: Quantity
  upperLimit?: Quantity
  lowerLimit?: Quantity
  scrapKcsl?: Quantity
  scrapKcje?: Quantity
  /** These quantities are to be read in the second unit first. */
  isShowSumMsl2?: boolean
  isShowKcsl2?: boolean
  isShowUsageKcsl2?: boolean
}

/** The stock of an item in one warehouse. */
export interface WarehouseStockRow {
  ckid: number
  ckname: string
  /** Some of it lies on storage locations. */
  ishavekw?: boolean | number
  kcsl?: Quantity
  ckkcje?: Quantity
  canUseKcsl?: Quantity
  /** Still to come from suppliers, still to leave for customers. */
  ckcgkc?: Quantity
  ckydkc?: Quantity
  /** Upper and lower limit. */
  ckkcsx?: Quantity
  ckkcxx?: Quantity
}

/** What is still to come from suppliers and to leave for customers, over all warehouses. */
export interface OrderedStock {
  sumcgmsl?: Quantity
  sumnosendmsl?: Quantity
}

/** One document line that moved an item. Fields that the company has added: `mres1` … of the document, `dres1` … of the line. */
export interface GoodsMovementRow {
  /** 1 stock-in, 2 stock-out, 0 stock count. */
  mdtype: number
  /** "盈" or "亏" on stock counts, "出" where goods went out. */
  opratetype?: string | null
  mvddh: string
  mvddt?: string | null
  dactype?: string | null
  ckname?: string | null
  kws?: string | null
  /** Without a sign. */
  msl: number
  dwname?: string | null
  dj?: Quantity
  zj?: Quantity
  jbr?: string | null
  batchcode?: string | null
  /** Who entered the document, and when. */
  lrr?: string | null
  lrsj?: string | null
  depname?: string | null
  lyr?: string | null
  tel?: string | null
  projectid?: Id | null
  projectname?: string | null
  orderindex?: string | null
  note?: string | null
  dnote?: string | null
}

export interface GoodsMovements extends PagedResult<GoodsMovementRow> {
  rksummsl: number
  cksummsl: number
  /** Further sums that the company has defined, by their captions. */
  hpCustomStatics?: Record<string, number> | null
}

/** What an item has cost: on average, last, and at most and least within one and three months. */
export interface GoodsCostFigures {
  avgcbj?: Quantity
  newestrkdj?: Quantity
  recentonemonthheightdj?: Quantity
  recentonemonthlowdj?: Quantity
  recentthreemonthheightdj?: Quantity
  recentthreemonthlowdj?: Quantity
}

/** A batch in stock. */
export interface BatchStockRow extends BatchRecord {
  /** 0 or less: expired. */
  expiredDays?: number | null
  /** The time that is left, in words. */
  timeDescript?: string | null
  batchCkinfos?: { ckname: string, stock: number }[] | null
}

export const gethpstockandamountinfo = get<GoodsStockSummary, { hpid: Id }>('gethpstockandamountinfo')
export const hpckinfo = get<
  PagedResult<WarehouseStockRow> & OrderedStock,
  Paging & { hpid: Id, isOnlyDisplayInStock?: boolean, ckname?: string }
>('hpckinfo')
export const hpdocinfo = get<GoodsMovements, Paging & { hpid: Id, starttime?: string, endtime?: string }>('hpdocinfo')
export const hpearlywarningandhpcbzjstatistics = get<
  { iswhowcbzj: boolean, waringinfos: string[] },
  { hpid: Id }
>('hpearlywarningandhpcbzjstatistics')
export const hpavgcbjanalyse = get<GoodsCostFigures, { hpid: Id }>('hpavgcbjanalyse')
export const getHpavgcbjanalysedatail = get<
  PagedResult<GoodsCostFigures & { ckname: string }>,
  Paging & { ckid: Id, hpid: Id }
>('hpavgcbjanalysedatail')

/** The limits of an item in one warehouse. */
export interface WarehouseLimitRow {
  ckid: Id
  ckmc: string
  lowerLimit?: Code | null
  upperLimit?: Code | null
}

export const gethpckupperandlowerinfo = get<PagedResult<WarehouseLimitRow>, Paging & { hpid: Id }>('gethpckupperandlowerinfo')
export const sethpckupperlimitandlowerlimit = post<
  unknown,
  { hpid: Id, ckid: Id, upperLimit: Code, lowerLimit: Code }
>('sethpckupperlimitandlowerlimit')
export const queryapphpbatchinfoasync = get<PagedResult<BatchStockRow>, Paging & {
  isOnlyShowStock: boolean
  batchno: string
  /** 0: all warehouses. */
  ckid: Id
  sortfiled: string
  sortrule: string
  hpid: Id
}>('queryapphpbatchinfoasync')

// Settings, captions and function switches

export const queryglobal = get<Rows<GlobalSettingRow>>('queryglobal')
export const editglobal = post<unknown, GlobalSettingRow[]>('editglobal', { handsBack: ['-100'] })

const readCaptions = get<Rows<CustomFieldRow>>('configQuery')
const CAPTIONS_LAST = 5 * 60_000
let captions: { owner?: string, since: number, answer: ReturnType<typeof readCaptions> } | undefined

/** One document asks for these 10 KB in several places: they share an answer, until somebody saves captions here. */
export function configQuery(): ReturnType<typeof readCaptions> {
  const owner = readSession()?.token
  if (!captions || captions.owner !== owner || Date.now() - captions.since > CAPTIONS_LAST) {
    const asked = { owner, since: Date.now(), answer: readCaptions() }
    captions = asked
    asked.answer.catch(() => { if (captions === asked) captions = undefined })
  }
  return captions.answer
}

/** As they are stored by now: for whoever changes them. */
export function rereadCaptions(): ReturnType<typeof readCaptions> {
  captions = undefined
  return configQuery()
}

const saveGroup = post<unknown, { gid: string, rows: object[] }>('editConf', {
  form: ({ gid, rows }) => ({ query: { gid }, data: rows }),
})

/** Saves the rows of one configuration group, named as it is ("自定义字段"). */
export function editConf(gid: string, rows: CustomFieldRow[]) {
  captions = undefined
  return saveGroup({ gid, rows })
}

/** Whether a new item may come with a first stock: "1" or "0". */
export const gethpaddamountconfasync = get<{ itemV: string }>('gethpaddamountconfasync')
export const addupdatehpaddamountconfasync = post<unknown, { itemV: string }>('addupdatehpaddamountconfasync')
export const queryother = get<Rows<{ name: string }>, { gid: string }>('queryother')

/** A function that the company can switch on or off, or one of its settings. */
export interface FunctionSwitchRow {
  /** Only rows of the four groups are shown. */
  groupName?: string | null
  /** Identifies a row within its list. */
  key: string
  code: string
  /** A row of "高级功能" without a label only holds others. */
  controlName?: string | null
  description?: string | null
  value: unknown
  childs?: FunctionSwitchRow[][] | null
  comBoxDatas?: { name: string, value: unknown }[] | null
}

export const queryfunctionasync = get<Rows<FunctionSwitchRow>>('queryfunctionasync')
export const addfunctionasync = post<unknown, { functions: FunctionSwitchRow[] }>(
  'addfunctionasync', { handsBack: () => true, isBehind: true },
)

// People and partners

export const employeeQuery = get<PagedResult, CamelPaging>('employeeQuery')

/** A customer or supplier. */
export interface PartnerRow {
  id: number
  dwName: string
  /** Contact, telephone and address. */
  lxr?: string | null
  tel?: string | null
  addr?: string | null
  /** Bank and account. */
  yh?: string | null
  zh?: string | null
  /** 1 customer, 2 supplier, 3 both. */
  dwHeadType?: 1 | 2 | 3
}

type PartnerQuery = CamelPaging & {
  companyComplex: string
  /** 1 customers, 2 suppliers. */
  companyType: Code
}

export const getCompanyquery = postQuery<PagedResult<PartnerRow>, PartnerQuery>('getCompanyquery')

/** The same for what nobody has asked for: a refusal disturbs no one. */
export const lookUpPartners = postQuery<PagedResult<PartnerRow> | undefined, PartnerQuery>('getCompanyquery', { handsBack: () => true })
