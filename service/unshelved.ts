import { byId } from './lookups'
import { insist } from './reply'
import type { World } from './world'

/**
 * Goods that lie on no storage location, because nobody has put them away or because their warehouse has none, are
 * somewhere all the same: documents name that place like a location. In the ledger it is the location 0.
 */
export const UNSHELVED = '未上架'

/** Where a line of a document says that its goods lie; a line that says nothing means any place in the warehouse. */
export function placeNamed(world: World, ckid: number, kws: unknown): { kwid: number, isUnshelved?: true } {
  const name = String(kws ?? '')
  const location = world.locations.find((place) => place.ckid === ckid && place.name === name)
  if (name === UNSHELVED && !location) return { kwid: 0, isUnshelved: true }
  insist(!name || location, `库位${name}不存在`)
  return { kwid: location?.id ?? 0 }
}

/** What a document calls the place that its goods were taken from, or counted in. */
export function placeName(world: World, kwid: number): string {
  return byId(world.locations, kwid)?.name ?? (world.features.isstratkw ? UNSHELVED : '')
}
