import type { StockDocumentLine } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { type DocumentLine, readLine } from '@/kw/goods-lines'

/** A line for the form out of a stored one; without its prices where a copy is to get new ones. */
export function lineFrom(stored: StockDocumentLine, hasPrices: boolean, warehouse?: Id | null): DocumentLine {
  const line = readLine(stored, 'Res', warehouse ?? undefined)
  return hasPrices ? line : { ...line, dj: 0, zj: 0, taxdj: 0, taxzj: 0, taxRate: null }
}
