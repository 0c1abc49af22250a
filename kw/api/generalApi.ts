import type { MovementType } from './ioTypeApi'
import type { LocationStockRow } from './locationPickerApi'
import { get, post, postAsGuest, postQuery, signIn, signInOnceMore } from './operation'
import type { LoginInfo, UserProfile } from './session'
import type { CamelPaging, Code, FieldDisplayRow, Id, OptionRow, PagedResult, Paging, Rows } from './types'

// Sign-in and registration

/** Without `access` the sign-in has been refused, for the reason in `errorMsg`. */
export type SignInAnswer = LoginInfo & { errorMsg?: string }

export const login = signIn<SignInAnswer, { companyName: string, userName: string, password: string }>('gettoken_3_0')
/** The running session proves who asks. */
export const loginBehind = signInOnceMore<SignInAnswer>('gettoken_3_0', { isBehind: true })

/** An organisation in which a phone number has a user. */
export interface Organisation {
  companyname: string
  companyid: Id
}

/**
 * Error code "10087": the number has users in several organisations, to be chosen from with the `key`. "10086": it has
 * none, and the answer is the key with which one can be made.
 */
export const phonelogin = signIn<Partial<SignInAnswer> & { companies?: Organisation[], key?: string } | string>('phonelogin')
export const phonebindandlogin = signIn<SignInAnswer>('phonebindandlogin')
export const checkwexincode = postAsGuest<{ key: string }, { code: string, secret: string }>('checkwexincode')
export const bindpublicuser = postAsGuest<LoginInfo>('bindpublicuser')
/** Either signs the member in, or says whether the number must still be bound to a member. */
export const publicuserisbinduser = postAsGuest<
  Partial<LoginInfo> & { isBind?: boolean, cacheKey?: string },
  { code: string, jsondata: string, sign: string }
>('publicuserisbinduser')
export const phonelogincodebysignature = postAsGuest<unknown, { phoneno: string, sign: string }>(
  'phonelogincodebysignature',
)
export const registeruser_1_0 = postAsGuest<{ webUrl: string, pawwword: string }>('registeruser_1_0')
export const registeruser_1_1 = postAsGuest<{ webUrl: string, orginPassword: string }>('registeruser_1_1')
export const manageuserandgroup = post<unknown, { isIgnore: true } | { systemIds: string[], basicIds: string[] }>(
  'manageuserandgroup',
)

// Home counters, account and warnings

export const indexsummmarymsl = get<{ waithandelmsl: number, waringmsl: number }>('indexsummmarymsl')
export const waitexcutesummarc = get<{
  waitcheck: Record<'rkmsl' | 'ckmsl' | 'cgmsl' | 'salemsl' | 'lymsl' | 'transmmsl' | 'purrequiremsl', number>
  waitexecute: Record<
    'waitconfirmrkmsl' | 'waitconfirmckmsl' | 'cgmsl' | 'salemsl' | 'lymsl' | 'excutetransmmsl'
    | 'excutepurrequiremsl',
    number
  >
}>('waitexcutesummarc')
/** How many of the user's own documents are rejected, by kind; beside each number stands its description. */
export const querymyrejectdoc = get<Record<
  'rkrejectmsl' | 'ckrejectmsl' | 'transmrejectmsl' | 'cgrejectmsl' | 'salerejectmsl' | 'lyrejectmsl' | 'purRequireRejectMsl',
  number
>>('querymyrejectdoc')
export const indexcompanyinfo = get('indexcompanyinfo')
export const getprintway = get<{ confs: { itemID: string }[] }>('getprintway')
export const queryusericon = get<{ icon: string | null }>('queryusericon')
export const accountamangementselectinit = get<Rows<{
  id: Id
  companyName: string
  accountName: string
  /** 1 = ready to be entered; anything else = its data is still being copied. */
  useStatus: number
}>>('accountamangementselectinit')
/** Binds the number that the platform's one-time code confirms. */
export const weixinbinduserphone = post<Pick<UserProfile, 'phoneNo'>, { code: string }>('weixinbinduserphone')

/** Stock of one item in one warehouse that lies outside its limits. */
export interface StockWarningRow {
  hpid: Id
  hpmc: string
  /** Goods code; some goods have none. */
  hpbm: string | null
  ckmc: string
  kcsl: number
  /** Lower and upper limit. */
  kcxx: number | null
  kcsx: number | null
  /** The last stock document that moved it, and when. */
  lastmvdh: string | null
  lasttime: string | null
}

export const stockwarning = postQuery<
  PagedResult<StockWarningRow> & { groupDatas?: { groupname: string, total: number }[] | null }
>('stockwarning')

interface ExpiryWarningRow {
  batchCode: string
  isExpire: boolean
  expireTime: string
  kcsl: number
  /** Days left, or days past expiry. */
  days: number
}

export const validitywarning = postQuery<{ data: ExpiryWarningRow[], total: number }, { ckid: Id, hpid: Id }>(
  'validitywarning',
)

// Stock documents

export const movemaddinit = get<{
  iotypedata: MovementType[]
  /** Custom fields of the header: caption and field. */
  movemcustomer: { name: string, value: string }[]
}, { dirc: Code }>('movemaddinit')
export const cklimitinit = get('cklimitinit')
/** A saved document answers with its id. */
export const addrk = post<Id, object>('addrk', { asks: ['2', '4'] })
export const addck = post<Id, object>('addck', { asks: ['0', '2', '4'] })
/** The same documents, made of an order: there can be more goods than were ordered. */
export const executeIntoRk = post<Id, object>('addrk', { asks: ['2', '-2', '4'] })
export const executeIntoCk = post<Id, object>('addck', { asks: ['0', '2', '-2', '4'] })
export const rkedit = post<Id, object>('rkedit', { asks: ['2', '4'] })
export const ckedit = post<Id, object>('ckedit', { asks: ['0', '2', '4'] })

// Document pictures, which change behind the screens

export const batchdelpic = post<unknown, { picids: Id[] }>('batchdelpic', { isBehind: true })
export const copydocimagedelandord = post('copydocimagedelandord', { isBehind: true, handsBack: () => true })

// Form settings and drop-down values

/** What a company shows and requires, by form, and how it calls its own fields. */
export interface FormSettings {
  clumndatas: Partial<Record<string, FieldDisplayRow[]>>
  customconf: Partial<Record<string, { ItemID: string, ItemV: string | null }[]>>
}

/** Drop-down texts of the custom fields with these captions. */
export const optionvalues = get<{ key: string, values?: string[] | null }[], string[]>('optionvalues', {
  isBare: true, form: (captions) => ({ query: { keys: captions } }),
})
export const optionsConf = get('optionsConf')
/** Both methods store the whole list; 1 says that it has only become longer. */
export const optionsConf2 = post<unknown, { key: string, method: 1 | 2, oldKey?: string, values: string[] }>('optionsConf')
export const customconfshow = postQuery<Rows<FieldDisplayRow>, string[]>('customconfshow')
export const getappcustomclumn = get<FormSettings>('getappcustomclumn')
export const addappcustomclumn = post<unknown, { customclumns: FieldDisplayRow[] }>('addappcustomclumn')

// Goods-line details

/** Stock of one item in one warehouse; what a company does not use is missing. */
export interface StockFigures {
  hpid: Id
  bckkc: number
  hpsx?: number | null
  hpxx?: number | null
  canusekc?: number | null
  cklimitmsl?: number | null
  remaincklimit?: number | null
}

/** What the user may do with the prices of a kind of document. */
export interface PriceRights {
  isdjshow: boolean
  isdjedit: boolean
}

export const djiswhowedit = get<PriceRights>('djiswhowedit')
export const currentstockquery = postQuery<Rows<StockFigures>, {
  ckid: Id
  hpids: Id[]
  kwsrequsets: unknown[]
  kwsstrategy: string
  mvdt: string
  /** 1 stock-in, 2 stock-out, 3 transfer, 5 purchase, 6 sale, 8 requisition. */
  selecthptype: Code
}>('currentstockquery')
export const querykwinfo = postQuery<PagedResult<LocationStockRow>>('querykwinfo')

/** What the server proposes to take at one location. */
export interface LocationProposal {
  kwname: string
  msl: number
}

export const querykwsautoanalyresult = get<Rows<LocationProposal>>('querykwsautoanalyresult')

/** A serial number with one of the documents that moved it. */
interface SerialNumberRow {
  serialNo: string
  mvdt?: string | null
  hpmc: string
  hpbm: string
  mvdh: string
  ckName: string
  actType: string
  /** "入库" or "出库". */
  direction: string
}

export const serialnosItem = get<PagedResult<SerialNumberRow>, { PageIndex: number, PageSize: number, SerialNo: string }>(
  'serialnosItem',
)

/** One batch of one item. */
export interface BatchRecord {
  batchCode: string
  stock?: number
  productTime?: string | null
  expiredTime?: string | null
}

/** `data` is the batch that stands before all others. */
export const queryhpbatchinfo_1_0 = postQuery<PagedResult<BatchRecord> & { data: BatchRecord | null }>('queryhpbatchinfo_1_0')
/** Error code "6": the batch exists with the production date given; "5": it exists as it is. */
export const addbatchno = post<BatchRecord, { hpid: Id, batchCode: string, producTime: string, ckid: Id }>('addbatchno', {
  handsBack: ['5', '6'],
})
/** Error code "-100": no date can be read from this number. */
export const analysisbatchno = postQuery<{ productTime?: string } | null, { batchNo: string }>('analysisbatchno', {
  handsBack: () => true,
})
export const querybatchstrategyasync = postQuery('querybatchstrategyasync')
export const getprojectmsl = postQuery<
  { name: string, projectid: Id, msl: number }[],
  { ckid: Id, projectInfos: { hpid: Id, projectid: Id }[] }
>('getprojectmsl', { isBare: true })

// Projects and project types

export const bindproject = get<Rows<OptionRow>>('bindproject')

export interface ProjectRow {
  id: number
  name: string
  code?: string | null
}

/** One project with all that is kept about it. */
export interface ProjectRecord extends ProjectRow {
  contact?: string | null
  /** Person in charge. */
  principal?: string | null
  note?: string | null
  /** False for a project that has been stopped. */
  isStart?: boolean
  statusName?: string | null
  projectTypeId?: Id | null
  projectTypeName?: string | null
  projectTypeIndex?: string | null
  modifyTime?: string | null
}

export const queryproject = get<PagedResult<ProjectRecord>, Paging & {
  /** Part of a name or code. */
  complexname: string
  /** 1 leaves out projects that have been stopped. */
  startsatus: 1 | ''
  projectTypeId?: Id
  sortfiled?: string
  sortrule?: string
}>('queryproject')
export const queryprojectmsl = get<PagedResult<ProjectRow>, { hpid: Id }>('queryprojectmsl', {
  form: ({ hpid }) => ({ query: { hpid, pageindex: 1, pagesize: 1000 } }),
})
export const addproject = post<unknown, object>('addproject')
export const editproject = post<unknown, object>('editproject')
export const updateproject = post('updateproject')
export const delproject = post<unknown, Id[]>('delproject')
export const bindprojecttype = get<TreeLevel>('bindprojecttype')
export const addprojecttype = post('addprojecttype')
export const delprojecttype = post('delprojecttype')

// Departments, goods categories and people

/** A department, goods type, partner type or project type. */
export interface TreeNode {
  id: number
  name: string
  /** Names the node together with everything below it in queries. */
  index: string
  isnext?: number
  isNext?: number
}

/** The nodes below one other. */
export interface TreeLevel extends Rows<TreeNode> {
  /** Goods types: "0" where the user may not add any. */
  param?: string | number | null
}

export interface PersonRow {
  id: number
  name: string
}

export const getDep = get<TreeLevel>('depQuery')
export const addDep = post('addDep')
export const DepUpdate = post<unknown, { depid: Id, depname: string }>('DepUpdate', {
  form: ({ depid, depname }) => ({ query: { depid, depname } }),
})
export const depDel_1_0 = post('depDel_1_0')
export const getHplx = get<TreeLevel>('hplbQuery')
export const addHplb = post('addHplb')
export const HplbUpdate = post<unknown, { hplbid: Id, hplbname: string }>('HplbUpdate', {
  form: ({ hplbid, hplbname }) => ({ query: { hplbid, hplbname } }),
})
export const hplbDel_1_0 = post('hplbDel_1_0')
export const getPeople = get<PagedResult<PersonRow>, CamelPaging>('getPeople')

// Purchase demands and purchase types

/** -1 rejected, 1 waits for its audit, 3 in review, 2 audited, 4 partly and 5 wholly converted to orders and transfers. */
export type DemandStatus = -1 | 1 | 2 | 3 | 4 | 5

export interface DemandRow {
  id: Id
  orderIndex: string
  mvdt?: string | null
  status: DemandStatus
  isclose?: boolean
  amount?: number | null
  ckName?: string | null
  /** Number of its lines. */
  detailTotal: number
  compressUrls?: string[] | null
  /** Remark of the auditor; null as long as nobody has audited it. */
  checkMsg: string | null
  checkMan?: string | null
  checkTime?: string | null
  creater?: string | null
  createtime?: string | null
}

/** How many demands there are in each state, whatever state was asked for. */
export type DemandCounts = Partial<Record<
  'checkTotal' | 'checkingTotal' | 'waitPurTotal' | 'purchaseingTotal' | 'finishTotal' | 'refuseTotal', number
>>

export interface DemandInfo extends Partial<Record<string, unknown>> {
  orderIndex: string
  status: DemandStatus
  creater?: string | null
  createtime?: string | null
  mvdt?: string | null
  ckName?: string | null
  depName?: string | null
  reqDate?: string | null
  zj?: number | null
  purtype?: string | null
  /** -1 when the lines belong to several projects. */
  projectid?: Id | null
  projectname?: string | null
  note?: string | null
  docProcessInfos?: { message: string, createTime: string, creatMan?: string | null }[] | null
}

export interface DemandLineRow extends Partial<Record<string, unknown>> {
  id: Id
  /** Empty for goods that somebody has only described. */
  hpid?: Id | null
  hpmc?: string | null
  hpbm?: string | null
  ggxh?: string | null
  jldw?: string | null
  imageUrl?: string | null
  compressImageUrl?: string | null
  msl?: number | null
  dj?: number | null
  zj?: number | null
  /** Still to be converted, and converted so far. */
  remainmsl?: number | null
  purmsl?: number | null
  notes?: string | null
  projectname?: string | null
  /** The line for whose goods this one was ordered. */
  relatedetailid?: Id | null
  isReplace?: boolean
  isComplete?: boolean
}

export interface DemandTotals {
  requireMsl?: number
  remianRequireMsl?: number
  purMsl?: number
  zj?: number
}

/** An order (1) or a transfer (2) that a line has become. */
export interface DemandDocument {
  id: Id
  orderIndex: string
  doctype: number
  status: number
  statusContent?: string | null
}

/** A demand as its forms take it; the rows of its lines are read where all lines are. */
export interface StoredDemand {
  requireOrderMain?: Partial<Record<string, string | number | null>> | null
  requireOrderDetails?: Record<string, unknown>[] | null
}

export const apprequireorderquery = get<PagedResult<DemandRow> & { data?: DemandCounts }>('apprequireorderquery')
export const apprequireorderdcoinfoquery = get<DemandInfo, { mid: Id }>('apprequireorderdcoinfoquery')
export const apprequireorderdetailquery = get<PagedResult<DemandLineRow> & { data?: DemandTotals }>('apprequireorderdetailquery')
export const requireorderrelatedocinfoquery = get<Rows<DemandDocument>>('requireorderrelatedocinfoquery')
export const addrequireorder = post<{ id: Id }, object>('addrequireorder')
export const editrequireorderinit = postQuery<StoredDemand, { id: Id, isapp: true }>('editrequireorderinit')
export const editrequireorder = post<unknown, object>('editrequireorder')
export const checkrequireorder = post<unknown, object>('checkrequireorder')
export const delrequireorder = post<unknown, { ids: Id[] }>('delrequireorder')
export const cancelrequireorder = post<unknown, { ids: Id[] }>('cancelrequireorder')
export const stoprequireorder = post<unknown, { ids: Id[] }>('stoprequireorder')
export const startrequireorder = post<unknown, { ids: Id[] }>('startrequireorder')
/** The lines of a demand that are still open, for an order or a transfer. */
export const requireorderchangelyinit = postQuery<{
  ckid?: Id | null
  ckname?: string | null
  requireno?: string | null
  orderdetails?: Record<string, unknown>[] | null
}, { requireIds: Id[], isApp: true }>('requireorderchangelyinit')
export const requiredirectepur = post<{ id: Id }, object>('requiredirectepur', { asks: ['4'] })
export const requiredirecttransm = post<{ mid: Id }, object>('requiredirecttransm', { asks: ['0', '4'] })
export const queryrequirepurtypeinit = get<{ values?: string[] | null }>('queryrequirepurtypeinit')
export const setrequirepurtype = post<unknown, { values: string[] }>('setrequirepurtype')
