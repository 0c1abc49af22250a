import { may, mayUseWarehouse } from './lookups'
import type { Transfer, User } from './world'

/** With the first right a user sees every document of a kind, with the second those that he entered. */
interface Sight { all: number; own?: number }

export const sight = {
  stock: { 1: { all: 30, own: 36 }, 2: { all: 40, own: 46 } },
  counts: { all: 50 },
  transfers: { all: 60 },
  orders: { 0: { all: 72, own: 71 }, 1: { all: 82, own: 81 }, 2: { all: 92, own: 91 } },
  demands: { all: 191, own: 187 },
} as const satisfies Record<string, Sight | Record<number, Sight>>

/** Whether a user sees a document that `lrrid` has entered. */
export function sees(user: User, { all, own }: Sight, lrrid: number): boolean {
  return may(user, all) || (own !== undefined && may(user, own) && lrrid === user.id)
}

/** A transfer concerns the people of both warehouses. */
export function seesTransfer(user: User, { outckid, inckid, lrrid }: Transfer): boolean {
  return [outckid, inckid].some((ckid) => mayUseWarehouse(user, ckid)) && sees(user, sight.transfers, lrrid)
}
