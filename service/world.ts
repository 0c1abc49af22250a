import type { Ledger } from './ledger'

export interface User {
  id: number
  userid: string
  name: string
  phoneNo: string
  passwordDigest: string
  /** Character N is "1" when the user has right N; see `data/rights.ts`. */
  rights: string
  /** Warehouses the user may use; 'all' includes those added later. */
  ckids: number[] | 'all'
  /** Index of the goods type the user looks after; without it, all. */
  hplxindex?: string
  groupId: number
  /** The employee whose account it is. */
  eid?: number
  depid: number
  isPublic: boolean
  isLy: boolean
  stopped: boolean
  icon: string
}

export interface Setting { gid: string; itemID: string; itemV: string; ord: number }

/** Caption of a custom field; an empty `itemV` means that the company does not use the field. */
export interface CustomField { gid: string; itemID: string; itemV: string; ord: number }

/** Which fields a form shows and demands. */
export interface FieldDisplay {
  /** Key of the form. */
  tablename: string
  clumnname: string
  caption: string
  isvisible: boolean
  isrequired: boolean
  isedit: boolean
}

export interface Warehouse {
  id: number
  ckName: string
  /** Person in charge. */
  userName: string
  phone: string
  /** Names of the default in/out types. */
  inact: string
  outact: string
  bz: string
  stopped: boolean
}

export interface Location { id: number; ckid: number; name: string; bz: string; stopped: boolean }

export interface TreeNode {
  id: number
  pid: number
  name: string
  /** Path from the top, such as `0001.0002.`: a subtree is a prefix. */
  index: string
}

export type TreeName = 'dep' | 'hplx' | 'dwlx' | 'xmlxdy'

export interface Goods {
  id: number
  hpmc: string
  hpbm: string
  ggxh: string
  hptm: string
  jldw: string
  /** Second unit and how many units it holds; empty and 0 without one. */
  jldw2: string
  bigNum: number
  sccs: string
  /** Node of the goods types. */
  lbid: number
  rkckj: number | null
  ckckj: number | null
  /** Limits of the whole stock. */
  hpsx: number | null
  hpxx: number | null
  /** Shelf life in days. */
  yxq: number | null
  /** Budget of stock-outs. */
  cklimitmsl: number | null
  bz: string
  res1: string
  res2: string
  res3: string
  res4: string
  res5: string
  res6: string
  res7: string
  res8: string
  resf1: number | null
  resf2: number | null
  resd1: string
  resd2: string
  isStartBatch: boolean
  isNeedSerialNo: boolean
  stopped: boolean
  created: string
  modified: string
}

/** Limits of one item in one warehouse. */
interface WarehouseLimit { hpid: number; ckid: number; upperLimit: number | null; lowerLimit: number | null }

export interface Batch { hpid: number; batchCode: string; productTime: string; expiredTime: string }

export interface Project {
  id: number
  name: string
  code: string
  contact: string
  principal: string
  note: string
  isStart: boolean
  /** Node of the project types, 0 for none. */
  projectTypeId: number
  modifyBy: string
  modifyTime: string
}

export interface Person {
  id: number
  name: string
  sex: '男' | '女'
  phone: string
  duty: string
  /** Name of a department. */
  dep: string
  address: string
}

export interface Contact {
  id: number
  name: string
  sex: '男' | '女'
  dep: string
  duty: string
  mobile: string
  tel: string
  email: string
  officeaddress: string
  bz: string
}

export interface Partner {
  id: number
  /** 1 customer, 2 supplier, 3 both. */
  dwHeadType: 1 | 2 | 3
  dwCode: string
  dwName: string
  /** Node of the partner types, 0 for none. */
  dwTypeId: number
  lxr: string
  tel: string
  addr: string
  note: string
  swdjh: string
  yh: string
  zh: string
  email: string
  www: string
  fax: string
  yb: string
  mylxr: string
  mylxrTel: string
  contacts: Contact[]
}

export interface IoType {
  id: number
  name: string
  dirc: '入库' | '出库'
  /** Prefix of document numbers. */
  dhPrev: string
  describle: string
  /** Defined by the system: only prefix and `isshow` may change. */
  isDefault: boolean
  isshow: boolean
  isHpLb: boolean
  isLyManagement: boolean
}

/**
 * Whose picture it is: the codes that uploads send as `type`; 0 for the pictures of an item, 7 for its attachments, `process`
 * for what shows how somebody has dealt with a reminder.
 */
export type PictureOwner = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 9 | 10 | 13 | 14 | 'process'

export interface Picture {
  id: number
  type: PictureOwner
  /** Id of the owner. */
  hpid: number
  fileName: string
  /** Path below the picture address of the settings. */
  path: string
  mime: string
  data: Buffer
  ord: number
  /** Id of the picture of another document from which it was taken over. */
  copyOf?: number
}

export interface DocumentLine {
  id: number
  hpid: number
  msl: number
  dj: number
  zj: number
  taxrate: number
  taxdj: number
  taxzj: number
  kwid: number
  /** Its goods lie on no location; without this, a `kwid` of 0 means anywhere. */
  isUnshelved?: true
  batchcode: string
  projectid: number
  serialNos: string[]
  bz: string
  /** The line of the order that it carries out. */
  orderdetailid?: number
  /** What came back with it of goods that somebody held, by the line with which he got them. */
  cameBack?: { movedId: number; msl: number }[]
  /** Custom fields of the line, by their keys `Res1` to `Res8`, `Resf1`, `Resf2`. */
  custom: Record<string, string | number>
}

/** What every document has. Users, warehouses, partners and people are held by id and looked up for an answer. */
interface DocumentHeader {
  id: number
  /** User who entered it, and when. */
  lrrid: number
  lrsj: string
  bz: string
  /** Remark, auditor and time of the last audit. */
  shyj: string
  shr: string
  shsj: string
  /** Custom fields of the header, by their keys `res1` to `res9`. */
  custom: Record<string, string | number>
}

export interface StockDocument extends DocumentHeader {
  direction: 1 | 2
  mvdh: string
  mvdt: string
  /** 0 waits for an audit, -1 rejected, 2 in review, 3 waits for confirmation, 4 finished: only then has stock moved. */
  status: -1 | 0 | 2 | 3 | 4
  /** 1 stock-in, 2 stock-out, 5 stock-out of a scrap document, 6 of a loss report. */
  mType: 1 | 2 | 5 | 6
  actType: string
  ckid: number
  depid: number
  dwid: number
  /** Name of the partner, also one typed by hand. */
  dwName: string
  lyr: string
  jbr: string
  tel: string
  /** -1 when the lines have projects of their own. */
  projectid: number
  orderid: number
  /** Number of the scrap document or loss report to which it belongs. */
  sourceMvdh?: string
  /** Prices of this stock-in are still estimates. */
  isTempRk?: boolean
  lines: DocumentLine[]
}

/** Part of a line on one storage location; 0 for goods that lie on none. */
export interface LocationPart { kwid: number; isUnshelved?: true; msl: number }

/** Goods of one batch and one project. */
export interface Parcel { batchcode: string; projectid: number; serialNos: string[]; msl: number }

export interface TransferLine extends Omit<DocumentLine, 'kwid' | 'dj' | 'zj' | 'taxrate' | 'taxdj' | 'taxzj'> {
  /** Where its goods were taken from, and where they were put. Empty as long as nobody has chosen a location. */
  from: LocationPart[]
  to: LocationPart[]
  /** What has left with it, and arrives as it was. */
  sent?: Parcel[]
}

export interface Transfer extends DocumentHeader {
  mvdh: string
  mvdt: string
  /** 0 waits for an audit, -1 rejected, 2 in review, 3 waits for stock-out, 4 waits for stock-in, 1 finished. */
  actStatus: -1 | 0 | 1 | 2 | 3 | 4
  outckid: number
  inckid: number
  jbr: string
  /** What has happened to it, oldest first. */
  process: { name: string; user: string; time: string; remark: string }[]
  lines: TransferLine[]
}

export interface CountLine {
  hpid: number
  kwid: number
  batchcode: string
  /** Stock by the books, and what was counted. */
  zmsl: number
  msl: number
  bz: string
}

export interface StockCount extends DocumentHeader {
  mvdh: string
  mvdt: string
  ckid: number
  jbr: string
  lines: CountLine[]
}

export interface OrderLine {
  id: number
  hpid: number
  /** Ordered, already carried out, given back. */
  sl: number
  zxsl: number
  returnnum: number
  dj: number
  zj: number
  taxrate: number
  taxdj: number
  taxzj: number
  projectid: number
  bz: string
  custom: Record<string, string | number>
}

export interface Order extends DocumentHeader {
  /** 0 purchase, 1 sale, 2 requisition. */
  dirc: 0 | 1 | 2
  orderindex: string
  sqdt: string
  reqdate: string
  /** 0 waits for an audit, 1 rejected, 2 to be carried out, 3 partly carried out, 5 carried out, 7 more than ordered,
   *  8 in review. Requisitions: 6 partly, 7 wholly given back, 9 more than asked for. */
  status: 0 | 1 | 2 | 3 | 5 | 6 | 7 | 8 | 9
  isclose: boolean
  ckid: number
  depid: number
  dwid: number
  dwName: string
  /** Contact, applicant, phone. */
  lxr: string
  sqr: string
  tel: string
  projectid: number
  /** Paid so far. */
  yfje: number
  /** The goods come back: until when, and when somebody is reminded of it. */
  isreturn: boolean
  returntime: string
  expirewarntime: string
  log: { name: string; user: string; time: string; remark: string }[]
  lines: OrderLine[]
}

/** What the company has switched on; sent with the profile at sign-in. */
export interface Features {
  isStartMultilingual: boolean
  isStartMultiManagement: boolean
  isStartPurRequrie: boolean
  isStartTranstion: boolean
  isstratkw: boolean
  isprojectmanagement: boolean
  /** Fixed assets. */
  isLchgl: boolean
  isPubLicUserSeting: boolean
}

/** All data of one company (account set). */
export interface World {
  id: number
  companyName: string
  accountName: string
  /** Has been registered since the service began: nothing has happened in it yet. */
  isNew: boolean
  now: () => Date
  /** Ids are unique over all records of a company. */
  nextId: () => number
  ledger: Ledger
  users: User[]
  features: Features
  settings: Setting[]
  customFields: CustomField[]
  /** Drop-down values by the caption of their field. */
  options: Record<string, string[]>
  fieldDisplay: FieldDisplay[]
  warehouses: Warehouse[]
  locations: Location[]
  goods: Goods[]
  limits: WarehouseLimit[]
  batches: Batch[]
  projects: Project[]
  people: Person[]
  partners: Partner[]
  ioTypes: IoType[]
  trees: Record<TreeName, TreeNode[]>
  pictures: Picture[]
  stockDocuments: StockDocument[]
  transfers: Transfer[]
  stockCounts: StockCount[]
  orders: Order[]
}

const allTables: ((world: World) => unknown)[] = []

/**
 * Records that only one area knows: `const shipments = defineTable((world) => seedShipments(world))`, then
 * `shipments(world)` in the handlers. Every company gets its own when it is made: what is seeded from its documents must
 * not depend on what users have done since.
 */
export function defineTable<T>(seed: (world: World) => T): (world: World) => T {
  const tables = new WeakMap<World, { records: T }>()
  const table = (world: World) => {
    let found = tables.get(world)
    if (!found) tables.set(world, found = { records: seed(world) })
    return found.records
  }
  allTables.push(table)
  return table
}

export function seedTables(world: World): void {
  for (const table of allTables) table(world)
}
