import type { Kind } from '@/kw/documents/kinds'
import { lineRules } from '../lineRules'
import type { DocumentLine } from '../documentLine'
import { gainOf } from '../stockCount'

/** A state of the stock by which the lines of a document can be narrowed. */
interface StockCondition {
  text: string
  holds: (line: DocumentLine) => boolean
}

const overLimit = {
  stock: { text: '库存超过上限', holds: (line) => isMore(line.kcsl, limit(line, 'hpsx')) },
  available: { text: '可用库存超过上限', holds: (line) => isMore(line.canUseKcsl, limit(line, 'hpsx')) },
} satisfies Record<string, StockCondition>

const short = {
  stock: { text: '库存不足', holds: (line) => isMore(line.msl, line.kcsl) },
  available: { text: '可用库存不足', holds: (line) => isMore(line.msl, line.canUseKcsl) },
} satisfies Record<string, StockCondition>

const underLimit = {
  stock: { text: '库存低于下限', holds: (line) => isMore(limit(line, 'hpxx'), line.kcsl) },
  available: { text: '可用库存低于下限', holds: (line) => isMore(limit(line, 'hpxx'), line.canUseKcsl) },
} satisfies Record<string, StockCondition>

/** What can go wrong with goods that come in, or with goods that go out. A stock count has results, an application neither. */
export function stockConditions(kind: Kind, hasAvailableStock: boolean): StockCondition[] {
  if (kind === 'pd' || lineRules[kind].isApplication) return []
  const groups = lineRules[kind].limit === 'upper' ? [overLimit] : [short, underLimit]
  return groups.flatMap(({ stock, available }) => hasAvailableStock ? [stock, available] : [stock])
}

/** How the counted quantity compares with the books, where that is known. */
export const countResults: StockCondition[] = [
  { text: '全部', holds: () => true },
  { text: '盘盈', holds: (line) => Number(gainOf(line)) > 0 },
  { text: '盘亏', holds: (line) => Number(gainOf(line)) < 0 },
  { text: '无盈亏', holds: (line) => gainOf(line) === 0 },
]

/** Lines whose book quantity the server has corrected, after they had been counted. */
export const corrected: StockCondition = { text: '账面数已变', holds: ({ formerStock }) => formerStock !== undefined }

/** Nothing is more or less than a figure that is not known. */
function isMore(one: unknown, other: unknown): boolean {
  return one != null && other != null && one !== '' && other !== '' && Number(one) > Number(other)
}

/** A limit of 0 is none. */
function limit(line: DocumentLine, field: 'hpsx' | 'hpxx'): number | undefined {
  return Number(line[field]) || undefined
}
