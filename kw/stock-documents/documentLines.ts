import type { StockDocumentLine } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { type DocumentLine, readLine, withoutPrices } from '@/kw/goods-lines'
import type { Direction } from './directions'

/** A line for the form out of a stored one; without its prices where a copy is to get new ones. */
export function lineFrom(stored: StockDocumentLine, direction: Direction, hasPrices: boolean, warehouse?: Id | null): DocumentLine {
  const line = readLine(stored, 'Res', warehouse ?? undefined)
  return hasPrices ? line : withoutPrices(line, direction)
}
