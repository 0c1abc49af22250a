import { t } from '@/kw/locale'
import type { LocationStockRow } from '@/kw/pickers'
import { accAdd } from '@/platform/decimal'
import type { DocumentLine } from './documentLine'
import { withBookQuantity } from './stockCount'

/** The chosen storage locations of a line, each with the quantity that the line takes or puts there. */
export function locationShares(line: DocumentLine): LocationStockRow[] {
  const shares = line.kwArr ?? []
  if (shares.length !== 1) return shares
  return [{ ...shares[0]!, msls: line.msl ?? 0 }]
}

/** Whether the quantity is the sum of what lies at several locations, so that it can only change there. */
export function isSpread(line: DocumentLine): boolean {
  return (line.kwArr?.length ?? 0) > 1
}

/** In words, for a list of lines. */
export function locationSummary(shares: LocationStockRow[]): string | undefined {
  if (shares.length === 0) return undefined
  return shares.length === 1 ? shares[0]!.name : `${shares[0]!.name}${t('等')}${shares.length}${t('个库位')}`
}

/** The line after one location was chosen for all of it. */
export function atLocation(line: DocumentLine, location: LocationStockRow, isStockCount: boolean): DocumentLine {
  const stock = location.currNum ?? 0
  const placed = { ...line, kws: location.name, kwArr: [location], kwStr: location.name, kwkcsl: stock }
  return isStockCount ? withBookQuantity(placed, { kwNumber: stock }) : { ...placed, kcsl: stock }
}

/** The same line once somebody has looked again what lies at its locations. */
export function withLocationStock(line: DocumentLine, locations: LocationStockRow[]): DocumentLine {
  if (locations.length === 0) return line
  const stock = locations.reduce((sum, { currNum }) => accAdd(sum, currNum), 0)
  return { ...line, kwArr: line.kwArr?.length ? locations : line.kwArr, kwkcsl: stock, kcsl: stock }
}

/** The line after its quantity was spread over locations, or taken off all of them. */
export function overLocations(line: DocumentLine, shares: LocationStockRow[]): DocumentLine {
  const stock = shares.reduce((sum, share) => accAdd(sum, share.currNum), 0)
  return {
    ...line,
    kws: shares.length > 1 ? `${shares[0]!.name}${t('等库位')}` : shares[0]?.name ?? '',
    kwArr: shares,
    kwStr: locationSummary(shares) ?? '',
    kwkcsl: stock,
    kcsl: shares.length > 0 ? stock : line.kcsl,
    msl: shares.reduce((sum, share) => accAdd(sum, share.msls), 0),
  }
}
