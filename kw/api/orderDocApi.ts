import { uploadFile } from './http'
import { get, post, postQuery } from './operation'
import type { ApiReply, Code, Confirmations, CustomFieldRow, Id, PagedResult, Paging, Rows, StoredPicture } from './types'
import { api } from './urls'
import { withQuery } from './withQuery'


// Orders

export interface OrderRow {
  id: Id
  mvdh: string
  /** 0 purchase, 1 sale, 2 requisition. */
  dirc: 0 | 1 | 2
  /** 0 waits for its audit, 1 rejected, 2 to be carried out; the others: `kw/orders/orderStatus.ts`. */
  status: number
  isclose?: boolean
  sqdt?: string | null
  /** When the goods are wanted, or are to be given back. */
  reqdate?: string | null
  isreturn?: boolean
  rerturntime?: string | null
  /** Its amount, and what has been paid of it. */
  zje?: number | null
  taxhpzjz?: number | null
  yfje?: number | null
  /** Number of its lines. */
  itemcount: number
  ckid?: Id | null
  ckname?: string | null
  depname?: string | null
  /** Who asks for the goods. */
  sqr?: string | null
  dwname?: string | null
  lxr?: string | null
  tel?: string | null
  imageurls?: string[]
  /** The last audit. */
  checkman?: string | null
  checkmsg?: string | null
  checktime?: string | null
  /** In the place of `checktime` where the orders are sales. */
  modifytime?: string | null
  creater?: string | null
  createtime?: string | null
}

/** The header of a stored order, as its detail reads it. */
export interface OrderSummary {
  id: Id
  orderIndex: string
  dirc: 0 | 1 | 2
  status: number
  /** 1 closed. */
  state?: Code | null
  /** 2 made from purchase demands. */
  sourceType?: number | null
  isFromPurRequire?: boolean
  isSingePurReuqire?: boolean
  Creater?: string | null
  CreateTime?: string | null
  sqdt?: string | null
  ReqDate?: string | null
  dwName?: string | null
  sqr?: string | null
  lxr?: string | null
  tel?: string | null
  ckid?: Id | null
  ckmc?: string | null
  depName?: string | null
  /** -1 when each line has a project of its own. */
  projectid?: Id | null
  projectname?: string | null
  /** The goods of a requisition come back, and by when. */
  isreturn?: boolean
  returntime?: string | null
  expirewarntime?: string | null
  /** Its amount without and with tax, what has been paid and what has not. */
  zje?: number | null
  taxhpzjz?: number | null
  yfje?: number | null
  syje?: number | null
  bz?: string | null
}

/** A stock document that carries out an order. */
export interface OrderMovement {
  mvdh: string
  actType?: string | null
  status: number
  lrr?: string | null
  lrsj?: string | null
}

/** A picture or another file of a stored document. */
export interface Attachment {
  id: Id
  FileName: string
  ImageURL: string
}

export interface StoredOrder {
  orderinfo: OrderSummary
  /** The oldest first. */
  orderlog?: { id: Id, LogTime: string, LogDesc: string }[] | null
  ordermovem?: { rows?: OrderMovement[] | null } | null
  pics?: Attachment[] | null
}

export interface StoredOrderLine {
  hpid: Id
  hpmc?: string | null
  hpbm?: string | null
  ggxh?: string | null
  ImageURL?: string | null
  JLDW?: string | null
  /** Ordered, and already carried out. */
  sl?: number | null
  zxsl?: number | null
  /** Goods of a requisition that have come back, and those that are to. */
  returnnum?: number | null
  needreturnnum?: number | null
  dj?: number | null
  zj?: number | null
  taxrate?: number | null
  taxdj?: number | null
  taxzj?: number | null
  projectname?: string | null
  notes?: string | null
  /** The purchase demands behind it. */
  requireInfo?: { id: Id, requireno: string }[] | null
}

export interface OrderTotals {
  summsl?: number | null
  sumzj?: number | null
  sumzxsl?: number | null
  /** Of requisitions: handed out, given back, to be given back. */
  sumlysml?: number | null
  sumrtmsl?: number | null
  sumneedrtmsl?: number | null
}

export const purchase = postQuery<PagedResult<OrderRow> & { noPassTotal: number, cancelTotal: number }>('purchase')
/** A saved order answers with its id. */
export const orderadd = post<Id, object>('orderadd', { asks: ['0', '2', '4'] })

type CustomKey = `res${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8}` | `res${'f' | 'd'}${1 | 2}`

/** A whole order, as forms copy and change it. */
export interface OrderRecord extends Partial<Record<CustomKey, Id | null>> {
  id: Id
  orderIndex: string
  ckid?: Id | null
  ckname?: string | null
  depid?: Id | null
  depname?: string | null
  sqr?: string | null
  dwid?: Id | null
  dwname?: string | null
  lxr?: string | null
  tel?: string | null
  projectid?: Id | null
  projectname?: string | null
  bz?: string | null
  isreturn?: boolean
  returntime?: string | null
  expirewarntime?: string | null
  sqdt?: string | null
  reqdate?: string | null
  yfje?: Id | null
  orderdetails: Record<string, unknown>[]
}

export const orderinit = get<{ rows: OrderRecord, pics?: Rows<StoredPicture> }, { orderid: Id }>(
  'orderinit', { form: ({ orderid }) => ({ query: { orderid } }) },
)
export const orderedit = post<unknown, object>('orderedit', { asks: ['0', '2', '4'] })
export const orderverify = post<unknown, {
  orderid: Id, verfystatus: boolean, verifymsg: string, verifytime?: string
}>('orderverify')
export const orderdel1 = post<unknown, { orderids: Id[] }>('orderdel1')
export const revokeorder1 = post<unknown, { orderids: Id[] }>('revokeorder1')
export const stoporder = post<unknown, Id[]>('stoporder')
export const startorder = post<unknown, Id[]>('startorder')

/** An order as it is to be carried out: `msl` of a line is what it still waits for, or what can still be given back. */
export interface OpenOrder {
  movem: Partial<Record<CustomKey, Id | null>> & Partial<Pick<
    OrderRecord, 'depid' | 'depname' | 'dwid' | 'dwname' | 'tel' | 'bz' | 'projectid' | 'projectname'
  >> & { orderindex: string }
  moveds: Record<string, unknown>[]
}

export const orderexcutebind = get<OpenOrder, { orderid: Id, isapp: boolean, isreturn: boolean, ckid: Id }>('orderexcutebind')

type OrderQuestion = { orderindex: string } & Paging

export const apporderdetailquery = get<PagedResult<StoredOrderLine> & OrderTotals, OrderQuestion>('apporderdetailquery')
export const apporderdocinfoquery = get<StoredOrder, OrderQuestion>('apporderdocinfoquery')
export const queryConf = get<Rows<CustomFieldRow>>('queryConf')

// Stock documents

interface Resubmission {
  /** 1 stock-in, 2 stock-out, 3 transfer, 4 purchase order, 5 sale order, 6 requisition order. */
  appDocInfoEnum: number
  docid: Id
}

interface StockDocumentAudit extends Confirmations {
  checkstatus: boolean | Code
  checkmsg: string
  mids: Id[]
  checktime: string
}

/** The header of a stored document, as its detail reads it. */
export interface StockDocumentSummary {
  mid: Id
  /** Names the document when it is audited or revoked. */
  hpm_id: Id
  mvdh: string
  /** 0 waits for its audit, 2 in review, -1 rejected, 3 waits for the goods, 4 finished. */
  status: number
  /** 1 stock-in, 2 stock-out; 5 and 6 belong to a scrap document or a loss report. */
  mType?: number
  /** Who entered it. */
  lrr?: string | null
  /** 1 as long as the goods of a stock-out have not been sent. */
  shipmentStatus?: Code | null
  mvdt?: string | null
  lrsj?: string | null
  actType?: string | null
  ckName?: string | null
  depName?: string | null
  dwid?: Id | null
  dwName?: string | null
  /** Address of the partner. */
  officeaddress?: string | null
  /** Deliverer or receiver. */
  lyr?: string | null
  /** -1 when each line has a project of its own. */
  projectid?: Id | null
  projectname?: string | null
  tel?: string | null
  jbr?: string | null
  bz?: string | null
  isTempRk?: boolean
  /** Number of the order that it carries out. */
  orderindex?: string | null
  scrapMvdh?: string | null
  lossMvdh?: string | null
  /** Its delivery note. */
  shipmentId?: Id | null
}

/** The same header as forms take it up again. */
export interface StockDocumentHeader {
  mid: Id
  mvdt?: string | null
  mvdh?: string | null
  ckname?: string | null
  ckid?: Id | null
  actType?: string | null
  depname?: string | null
  depid?: Id | null
  dwname?: string | null
  dwid?: Id | null
  jhr?: string | null
  jbr?: string | null
  projectid?: Id | null
  projectName?: string | null
  tel?: string | null
  orderindex?: string | null
  bz?: string | null
  isTempRk?: boolean
}

/** A line as the server stores it: goods fields in capitals, custom fields of the goods as `HpRes1` to `HpRes6`. */
export interface StockDocumentLine {
  hpid: number
  msl: number | null
  dj?: number | '' | null
  zj?: number | '' | null
  taxrate?: number
  IsNeedSerialNo?: boolean | number
  SerialNos?: string[]
  KWS?: string
  kwsmsl?: number
  cbj?: number
  ImageURL?: string
  /** Goods fields that the company has added, and more, which goes back as it came. */
  [field: string]: unknown
}

interface StockDocument {
  movem: StockDocumentHeader
  moveds: StockDocumentLine[]
  pics?: Rows<StoredPicture>
}

export const resubmitdoc = post<unknown, Resubmission>('resubmitdoc')
export const rkverify = post<unknown, StockDocumentAudit>('rkverify')
/** Error code "2": audited, and there is something to say about it. */
export const ckverify = post<unknown, StockDocumentAudit>('ckverify', { asks: ['0'], handsBack: ['2'] })
export const rkckmainquery = postQuery<
  { data: StockDocumentSummary, pics?: Attachment[] | null },
  { mvdh: string } | { id: Id, isAdd: true, mddirect: 1 | 2 }
>('rkckmainquery')
export const rkckbind = postQuery<StockDocument, { mvdh: string, isapp: true }>('rkckbind', {
  form: (body) => ({ query: body, data: body }),
})
export const deleteCKRK = post<unknown, { rkcktype: 1 | 2, mids: Id[] }>('deleteCKRK')

// Orders that were made from purchase demands

export const purrequireordereditinit = postQuery<{
  data: Omit<OrderRecord, 'orderdetails'> & { orderDetails: Record<string, unknown>[], pics?: StoredPicture[] }
}, { orderid: Id }>('purrequireordereditinit')
export const requireorderpuredit = post<unknown, object>('requireorderpuredit', { asks: ['0', '2', '4'] })

// Delivery notes

/** A delivery note as forms send it. */
export interface DeliveryNoteEntry {
  /** 0 makes a new one. */
  id: Id
  /** Number of the stock-out whose goods it brings. */
  relatedDocNo: string
  relatedDocIdentity: number
  /** Without one the server numbers the note. */
  shipmentNo: string
  customerID: Id
  customerName: string
  projectID: Id
  projectName: string
  /** "2024-03-01 08:30:00" */
  shipmentDate: string
  deliveryAddress: string
  deliveryRecipient: string
  DeliveryRecipientId: string
  /** Nobody but the recipient may sign for the goods. */
  isRecipientDesignated: boolean
  deliveryRecipientPhone: string
  remark: string
}

export interface DeliveryNote extends DeliveryNoteEntry {
  /** 1 still to be sent, 2 sent, 3 signed for. */
  shipmentStatus: Code
  operationPerson?: string | null
  createTime?: string | null
  signer?: string | null
  signerPhone?: string | null
  signTime?: string | null
  signMethod?: string | null
  signOperationPerson?: string | null
  signRemark?: string | null
}

export interface DeliveryNoteLine {
  hpmc: string
  hpbm?: string | null
  ggxh?: string | null
  /** Manufacturer. */
  sccs?: string | null
  msl?: number | null
  jldw?: string | null
  imageUrl?: string | null
  compressImageUrl?: string | null
}

/** Somebody has the goods. */
export interface Receipt {
  signer: string
  signerPhone: string
  signTime: string
  signRemark: string
}

export const add_shipment = post<{ id: Id }, DeliveryNoteEntry>('add_shipment')

export const shipment_detail = get<DeliveryNote, { shipmentId: Id } | { isDocNo: boolean, docNo: string }>(
  'shipment_detail',
)
export const shipment_items_list = get<
  PagedResult<DeliveryNoteLine> & { sum?: { msl?: number | null } | null },
  { shipmentId: Id } | { ShipmentId: Id, pageindex: number, pagesize: number }
>('shipment_items_list')
export const del_shipments = post<unknown, { docIdentity: number, docNo: string, ids: Id[], sDelByDoc: true }>('del_shipments')
/** `isManual`: the sender records it for the recipient. */
export const add_receipt = post<unknown, Receipt & { shipmentId: Id, isManual?: true }>('add_receipt')

// Pictures

/**
 * Owner of pictures: 1 stock-in document, 2 stock-out document, 3 transfer, 4 purchase order, 5 sale order,
 * 6 requisition order, 7 goods, 9 purchase demand, 10 user, 13 scrap application, 14 loss report.
 */
export type PictureOwnerType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 9 | 10 | 13 | 14

/** Uploads the chosen picture `files` for the owner `hpid`, a document or an item, which has no `type` but an order. */
export function addhpimg(
  { hpid, type, files, ord }: { hpid: Id, type?: PictureOwnerType, files: string, ord?: number },
): Promise<ApiReply> {
  const formData = ord === undefined ? undefined : { ord: String(ord) }
  return uploadFile({ url: withQuery(api.addHpimg, { hpid, type }), path: files, formData })
}
