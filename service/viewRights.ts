import { looksAfter, may, mayUseWarehouse } from './lookups'
import type { Transfer, User, World } from './world'

/** With the first right a user sees every document of a kind, with the second those that he entered. */
interface ViewRight { all: number; own?: number }

export const viewRights = {
  stock: { 1: { all: 30, own: 36 }, 2: { all: 40, own: 46 } },
  counts: { all: 50 },
  transfers: { all: 60 },
  orders: { 0: { all: 72, own: 71 }, 1: { all: 82, own: 81 }, 2: { all: 92, own: 91 } },
  demands: { all: 191, own: 187 },
} as const satisfies Record<string, ViewRight | Record<number, ViewRight>>

/** Whoever looks after one type of goods sees no document that names others, too. */
export function sees(
  world: World, user: User, { all, own }: ViewRight, { lrrid, lines }: { lrrid: number; lines: readonly { hpid: number }[] },
): boolean {
  return (may(user, all) || (own !== undefined && may(user, own) && lrrid === user.id)) && lines.every(looksAfter(world, user))
}

/** A transfer concerns the people of both warehouses. */
export function seesTransfer(world: World, user: User, transfer: Transfer): boolean {
  const { outckid, inckid } = transfer
  return [outckid, inckid].some((ckid) => mayUseWarehouse(user, ckid)) && sees(world, user, viewRights.transfers, transfer)
}
