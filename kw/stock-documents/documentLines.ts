import type { StockFigures } from '@/kw/api/generalApi'
import type { StockDocumentLine } from '@/kw/api/orderDocApi'
import { type DocumentLine, readLine } from '@/kw/goods-lines'

/** A line for the form out of a stored one; without its prices where a copy is to get new ones. */
export function lineFrom(stored: StockDocumentLine, hasPrices: boolean): DocumentLine {
  const line = readLine(stored, 'Res')
  return hasPrices ? line : { ...line, dj: 0, zj: 0, taxdj: 0, taxzj: 0, taxRate: 0 }
}

/** The lines with what the chosen warehouse holds of their goods. */
export function withStockFigures(lines: DocumentLine[], figures: StockFigures[]): DocumentLine[] {
  const figuresOf = new Map(figures.map((row) => [Number(row.hpid), row]))
  return lines.map((line) => {
    const row = figuresOf.get(Number(line.hpid))
    return row ? {
      ...line,
      kcsl: row.bckkc,
      hpsx: row.hpsx,
      hpxx: row.hpxx,
      canUseKcsl: row.canusekc,
      cklimitmsl: row.cklimitmsl,
      remaincklimit: row.remaincklimit,
    } : line
  })
}

/** Storage locations belong to one warehouse: in another one the goods have none yet. */
export function withoutLocations(lines: DocumentLine[]): DocumentLine[] {
  return lines.map((line) => ({ ...line, kws: '', kwArr: undefined, kwStr: undefined, kwkcsl: undefined }))
}
