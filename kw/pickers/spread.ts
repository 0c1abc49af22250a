import type { LocationProposal } from '@/kw/api/generalApi'
import { accAdd, type Numeric, subtr } from '@/platform/decimal'
import type { LocationStockRow } from './answers'

/** The locations over which a quantity is spread, in the order in which they were chosen. */
export type Spread = LocationStockRow[]

export function quantityAt(spread: Spread, { name }: LocationStockRow): number {
  return Number(spread.find((location) => location.name === name)?.msls ?? 0)
}

/** Nothing to take, or less than that, takes the location out. */
export function withQuantity(spread: Spread, location: LocationStockRow, quantity: Numeric): Spread {
  const msls = accAdd(quantity, 0)
  if (msls <= 0) return spread.filter(({ name }) => name !== location.name)
  const chosen = { ...location, msls }
  if (!quantityAt(spread, location)) return [...spread, chosen]
  return spread.map((held) => held.name === location.name ? chosen : held)
}

export function oneMore(spread: Spread, location: LocationStockRow): Spread {
  return withQuantity(spread, location, accAdd(quantityAt(spread, location), 1))
}

export function oneLess(spread: Spread, location: LocationStockRow): Spread {
  return withQuantity(spread, location, subtr(quantityAt(spread, location), 1))
}

/** The location takes or gives what is left of the quantity; at most `stock` of it, where that is known. */
export function withRest(spread: Spread, location: LocationStockRow, quantity: number, stock = Infinity): Spread {
  const here = quantityAt(spread, location)
  const rest = subtr(quantity, subtr(total(spread), here))
  return rest > here ? withQuantity(spread, location, Math.max(here, Math.min(rest, stock))) : spread
}

export function total(spread: Spread): number {
  return spread.reduce((sum, { msls }) => accAdd(sum, msls), 0)
}

/** Takes the place of what was chosen before. Of two proposals for one location the later holds. */
export function proposedSpread(proposals: LocationProposal[], locations: LocationStockRow[]): Spread {
  const quantities = new Map(proposals.map(({ kwname, msl }) => [kwname, msl]))
  return locations.reduce<Spread>((spread, location) => withQuantity(spread, location, quantities.get(location.name)), [])
}
