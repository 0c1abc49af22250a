import type { BookRow, StockCountBody } from '@/kw/api/stockCountApi'
import type { Choice } from '@/kw/forms/formFields'
import { type DocumentLine, goodsBody } from '@/kw/goods-lines'

/** A stock count while it is being entered. */
export interface CountDocument {
  /** Without leading zeros: "2024-3-5". */
  mvdt: string
  mvdh: string
  warehouse: Choice
  bz: string
  lines: DocumentLine[]
}

export function countBody({ mvdt, mvdh, warehouse, bz, lines }: CountDocument): StockCountBody {
  return {
    mvdt,
    mvdh,
    ckid: warehouse.id || 0,
    ckname: warehouse.name,
    bz,
    pddetails: lines.map((line) => ({
      ...goodsBody(line),
      jldW2: line.jldw2 ?? '',
      zmsl: line.kcsl ?? 0,
      pdsl: line.msl ?? 0,
      kws: line.kws ?? '',
      batchcode: line.batchcode ?? '',
      bz: line.bz ?? '',
    })),
  }
}

/**
 * The lines with what the books hold now, where the server names their goods; of several rows the last one counts. A
 * row that says where its goods lie, or of which batch they are, speaks of that line alone.
 */
export function withBooks(lines: DocumentLine[], rows: BookRow[]): DocumentLine[] {
  return lines.map((line) => {
    const row = rows.findLast((row) => Number(row.hpid) === line.hpid && isSame(row.kws, line.kws) && isSame(row.batchcode, line.batchcode))
    if (!row) return { ...line, formerStock: undefined }
    return { ...line, ...stockAt(line, row), kcsl: row.msl, formerStock: line.kcsl ?? 0, isReviewed: true }
  })
}

/** The book quantity of a line without a batch is the stock of its place, which the line knows beside it. */
function stockAt({ kws, batchcode }: DocumentLine, { msl }: BookRow): Pick<DocumentLine, 'kwNumber' | 'bckkc'> {
  if (batchcode) return {}
  return kws ? { kwNumber: msl } : { bckkc: msl }
}

function isSame(named: string | null | undefined, own = ''): boolean {
  return named == null || named === own
}
