import { creatorOf } from './lookups'
import { defineTable, type StockDocument, type World } from './world'

/** A delivery note: the goods of one stock-out on their way. */
export interface Shipment {
  id: number
  shipmentNo: string
  /** 2 sent, 3 signed for. */
  shipmentStatus: 2 | 3
  /** Id of the stock-out. */
  docid: number
  /** User who made the note. */
  operationPerson: string
  shipmentDate: string
}

/** Every other sale of the last weeks has been sent. */
export const shipments = defineTable((world): Shipment[] => world.stockDocuments
  .filter(({ direction, status, mType }) => direction === 2 && status === 4 && mType === 2)
  .slice(-60)
  .filter((_, place) => place % 2 === 0)
  .map(({ id, mvdh, lrsj, lrrid }, place) => ({
    id: world.nextId(),
    shipmentNo: mvdh.replace(/^[A-Z]+/, 'FH'),
    shipmentStatus: place % 3 === 0 ? 2 : 3,
    docid: id,
    operationPerson: creatorOf(world, { lrrid }),
    shipmentDate: lrsj,
  })))

/** What a stock-out tells of its delivery: 1 while its goods still have to be sent. */
export function shipmentOf(world: World, { id, direction, status }: StockDocument) {
  const shipment = shipments(world).find(({ docid }) => docid === id)
  if (shipment) return { shipmentId: shipment.id, shipmentStatus: shipment.shipmentStatus }
  return { shipmentId: null, shipmentStatus: direction === 2 && status === 4 ? 1 : null }
}
