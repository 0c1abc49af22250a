import type { Ref } from 'vue'
import { currentstockquery } from '@/kw/api/generalApi'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { kinds } from '@/kw/documents/kinds'
import type { DocumentLine } from './documentLine'
import { findBatches } from './entry/lineLookups'
import { withBookQuantity } from './stockCount'

/** A line of a stock count that has moved to another warehouse: what was counted stays, the books are others. */
export function withoutBooks(line: DocumentLine): DocumentLine {
  return {
    ...line, kcsl: undefined, bckkc: undefined, kwNumber: undefined, batchStock: undefined, formerStock: undefined, isReviewed: undefined,
  }
}

/** Asks what the books of a warehouse say of the lines that know none. Where goods lie at locations, those of the location count. */
export async function showBooks(lines: Ref<DocumentLine[]>, ckid: Id, current: () => Id): Promise<void> {
  const unknown = lines.value.filter(({ kcsl }) => kcsl === undefined)
  if (!ckid || unknown.length === 0) return
  const keyOf = ({ hpid, batchcode }: DocumentLine) => `${hpid} ${batchcode}`
  const [{ data }, batches] = await Promise.all([
    currentstockquery({
      ckid, hpids: [...new Set(unknown.map(({ hpid }) => hpid))], kwsrequsets: [], kwsstrategy: '', mvdt: '', selecthptype: kinds.pd.goodsCode,
    }),
    Promise.all(unknown.filter(({ batchcode }) => batchcode).map(async (line) => [keyOf(line), await batchStockOf(line, ckid)] as const)),
  ])
  if (current() !== ckid) return
  const batchStocks = new Map(batches)
  lines.value = lines.value.map((line) => {
    if (line.kcsl !== undefined) return line
    const bckkc = data.resData.rows.find(({ hpid }) => Number(hpid) === line.hpid)?.bckkc ?? 0
    const known = withBookQuantity({ ...line, bckkc }, { batchStock: batchStocks.get(keyOf(line)) })
    return readProfile().isstratkw ? { ...known, kcsl: undefined } : known
  })
}

async function batchStockOf({ hpid, batchcode = '' }: DocumentLine, ckid: Id): Promise<number> {
  const found = await findBatches({ ckid, hpid }, batchcode)
  return found.find(({ batchCode }) => batchCode === batchcode)?.stock ?? 0
}
