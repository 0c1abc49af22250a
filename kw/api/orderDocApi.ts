import { uploadFile } from './http'
import { get, post } from './operation'
import type { ApiReply, Code, Confirmations, CustomFieldRow, Id, PagedResult, Rows } from './types'
import { api } from './urls'
import { withQuery } from './withQuery'

export { addck, addrk } from './generalApi'

// Orders

export const purchase = post<PagedResult & { noPassTotal: number, cancelTotal: number }>('purchase')
/** A saved order answers with its id. */
export const orderadd = post<Id>('orderadd')
export const orderinit = get<unknown, { orderid: Id }>('orderinit', ({ orderid }) => ({ query: { orderid } }))
export const orderedit = post('orderedit')
export const orderverify = post<unknown, { orderid: Id, verfystatus: boolean, verifymsg: string }>('orderverify')
export const orderdel1 = post<unknown, { orderids: Id[] }>('orderdel1')
export const revokeorder1 = post<unknown, { orderids: Id[] }>('revokeorder1')
export const stoporder = post<unknown, Id[]>('stoporder')
export const startorder = post<unknown, Id[]>('startorder')
export const orderexcutebind = get<unknown, { orderid: Id, isapp: boolean, isreturn: boolean | Code, ckid: Id }>(
  'orderexcutebind',
)
export const apporderdetailquery = get<PagedResult>('apporderdetailquery')
export const apporderdocinfoquery = get('apporderdocinfoquery')
export const queryConf = get<Rows<CustomFieldRow>>('queryConf')

// Stock documents

export interface Resubmission {
  /** 1 stock-in, 2 stock-out, 3 transfer, 4 purchase order, 5 sale order, 6 requisition order. */
  appDocInfoEnum: number
  docid: Id
}

export interface StockDocumentAudit extends Confirmations {
  checkstatus: boolean | Code
  checkmsg: string
  mids: Id[]
  checktime: string
}

export const resubmitdoc = post<unknown, Resubmission>('resubmitdoc')
export const rkverify = post<unknown, StockDocumentAudit>('rkverify')
export const ckverify = post<unknown, StockDocumentAudit>('ckverify')
export const rkckmainquery = post<unknown, { mvdh: string } | { id: Id, isAdd: true, mddirect: 1 | 2 }>(
  'rkckmainquery',
)
export const rkckbind = post<unknown, { mvdh: string, isapp: boolean }>('rkckbind', (body) => ({
  query: { mvdh: body.mvdh, isapp: body.isapp },
  data: body,
}))
export const deleteCKRK = post<unknown, { rkcktype: 1 | 2, mids: Id[] }>('deleteCKRK')

// Purchase demands turned into orders and transfers

export const requireorderchangelyinit = post<unknown, { requireIds: Id[], isApp: true }>('requireorderchangelyinit')
export const requiredirectepur = post<{ id: Id }>('requiredirectepur')
export const requiredirecttransm = post<{ mid: Id }>('requiredirecttransm')
export const purrequireordereditinit = post<unknown, { orderid: Id }>('purrequireordereditinit')
export const requireorderpuredit = post('requireorderpuredit')

// Delivery notes

export const add_shipment = post('add_shipment')
export const shipment_detail = get<unknown, { shipmentId: Id } | { isDocNo: boolean, docNo: string }>(
  'shipment_detail',
)
export const shipment_items_list = get<
  PagedResult,
  { shipmentId: Id } | { ShipmentId: Id, pageindex: number, pagesize: number }
>('shipment_items_list')
export const del_shipments = post('del_shipments')
export const add_receipt = post('add_receipt')

// Pictures

/**
 * Owner of pictures: 1 stock-in document, 2 stock-out document, 3 transfer, 4 purchase order, 5 sale order,
 * 6 requisition order, 7 goods, 9 purchase demand, 10 user, 13 scrap application, 14 loss report.
 */
export type PictureOwnerType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 9 | 10 | 13 | 14

/** Uploads the chosen picture `files` for the owner `hpid`, a document or a goods, which has no `type` but an order. */
export function addhpimg(
  { hpid, type, files, ord }: { hpid: Id, type?: PictureOwnerType, files: string, ord?: number },
): Promise<ApiReply> {
  const formData = ord === undefined ? undefined : { ord: String(ord) }
  return uploadFile({ url: withQuery(api.addHpimg, { hpid, type }), path: files, formData })
}
