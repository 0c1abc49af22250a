import { byId } from './lookups'
import type { StockDocument, World } from './world'

/** What stock documents are for. Only sales earn money: whatever else leaves does so at its cost. */

type Purpose = Pick<StockDocument, 'direction' | 'mType' | 'actType' | 'orderid'>

/** Companies name their own types. */
const givenOut = /领|借|退|报废|报损/
const takenBack = /退|还/
const bought = /购/

/** Gifts are sales, too, at no price. What was scrapped, lost, lent, used up or sent back is none. */
export function isSale(world: World, { direction, mType, actType, orderid }: Purpose): boolean {
  const isHandedOut = givenOut.test(actType) || world.ioTypes.some(({ name, isLyManagement }) => isLyManagement && name === actType)
  return direction === 2 && mType === 2 && !isHandedOut && !isForRequisition(world, orderid)
}

/** A customer sends goods back, or whoever had asked for them. */
export function isReturn(world: World, { direction, actType, orderid }: Purpose): boolean {
  return direction === 1 && (takenBack.test(actType) || isForRequisition(world, orderid))
}

export function isPurchase({ direction, actType }: Purpose): boolean {
  return direction === 1 && bought.test(actType)
}

function isForRequisition(world: World, orderid: number): boolean {
  return byId(world.orders, orderid)?.dirc === 2
}
