import { creatorOf, today } from './lookups'
import { insist } from './reply'
import { defineTable, type DocumentLine, type StockDocument, type World } from './world'

/** A delivery note: the goods of one stock-out on their way. */
export interface Shipment {
  id: number
  shipmentNo: string
  /** 2 sent, 3 signed for. */
  shipmentStatus: 2 | 3
  /** The stock-out, and what it brought. */
  docid: number
  relatedDocNo: string
  relatedDocIdentity: 5
  lines: Pick<DocumentLine, 'hpid' | 'msl'>[]
  /** User who made the note. */
  operationPerson: string
  createTime: string
  shipmentDate: string
  customerID: number
  customerName: string
  projectID: number
  projectName: string
  deliveryAddress: string
  deliveryRecipient: string
  DeliveryRecipientId: string
  isRecipientDesignated: boolean
  deliveryRecipientPhone: string
  remark: string
  signer: string
  signerPhone: string
  signTime: string
  signMethod: '' | '扫码签收' | '手动签收'
  /** User who recorded the receipt. */
  signOperationPerson: string
  signRemark: string
}

/** Every other sale of the last weeks has been sent, and none of today. */
export const shipments = defineTable((world): Shipment[] => world.stockDocuments
  .filter(({ direction, status, mType, lrsj }) => direction === 2 && status === 4 && mType === 2 && lrsj < today(world))
  .slice(-60)
  .filter((_, place) => place % 2 === 0)
  .map((document, place) => {
    const { mvdh, lrsj, dwid, dwName, lyr, tel } = document
    const enteredBy = creatorOf(world, document)
    const note: Shipment = {
      ...contentOf(document), id: world.nextId(), shipmentNo: mvdh.replace(/^[A-Z]+/, 'FH'), shipmentStatus: 2,
      operationPerson: enteredBy, createTime: lrsj, shipmentDate: lrsj,
      customerID: dwid, customerName: dwName, projectID: 0, projectName: '', deliveryAddress: addressOf(world, document),
      deliveryRecipient: lyr, DeliveryRecipientId: lyr, isRecipientDesignated: true, deliveryRecipientPhone: tel, remark: '',
      signer: '', signerPhone: '', signTime: '', signMethod: '', signOperationPerson: '', signRemark: '',
    }
    return place % 3 === 0 ? note : {
      ...note, shipmentStatus: 3, signer: lyr, signerPhone: tel, signTime: lrsj.slice(0, 10), signMethod: '手动签收',
      signOperationPerson: enteredBy,
    }
  }))

/** What a note takes over from its stock-out. */
export function contentOf({ id, mvdh, lines }: StockDocument) {
  return { docid: id, relatedDocNo: mvdh, relatedDocIdentity: 5, lines: lines.map(({ hpid, msl }) => ({ hpid, msl })) } as const
}

export function addressOf(world: World, { dwid }: StockDocument): string {
  return world.partners.find(({ id }) => id === dwid)?.addr ?? ''
}

/** What a stock-out tells of its delivery: 1 while its goods still have to be sent. */
export function shipmentOf(world: World, { id, direction, status, mType }: StockDocument) {
  const shipment = shipments(world).find(({ docid }) => docid === id)
  if (shipment) return { shipmentId: shipment.id, shipmentStatus: shipment.shipmentStatus }
  const isForCustomer = direction === 2 && mType <= 2
  return { shipmentId: null, shipmentStatus: isForCustomer && status === 4 ? 1 : null }
}

/** Goods that are on their way, or with the customer, cannot be back in the warehouse. */
export function insistOnUnsent(world: World, documents: StockDocument[]): void {
  for (const document of documents) {
    const { shipmentId, shipmentStatus } = shipmentOf(world, document)
    insist(!shipmentId, `${document.mvdh}${shipmentStatus === 3 ? '的货品已由客户签收' : '已发货，请先删除发货单'}`)
  }
}
