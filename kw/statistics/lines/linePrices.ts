/** Whose prices a user may see. Where the company keeps quantities only, there are none. */
export interface PriceRights {
  hasPrices: boolean
  stockIns: boolean
  stockOuts: boolean
}

/** `direction` 1 came in, 2 went out, anything else was counted. */
export function seesPrice(direction: number | undefined, { stockIns, stockOuts }: PriceRights): boolean {
  return direction === 1 ? stockIns : direction === 2 ? stockOuts : true
}

/** A sum over nothing but hidden prices would tell them. */
export function seesSum(kinds: readonly number[], rights: PriceRights): boolean {
  return rights.hasPrices && (rights.stockIns || rights.stockOuts)
    && (kinds.length === 0 || kinds.some((kind) => seesPrice(kind, rights)))
}
