import type { StockWarningRow } from '@/kw/api/generalApi'

/** One item with a warning for each warehouse. */
interface WarningCard {
  /** Its first warning: it names the goods. */
  goods: StockWarningRow
  warnings: StockWarningRow[]
  /** All warnings of the goods, those of other pages included. */
  total?: number
}

/** Gathers one page of warnings by goods: by their code, or for goods without one by their id. */
export function warningCards(rows: StockWarningRow[], totals: ReadonlyMap<string, number>): WarningCard[] {
  const cards = new Map<string, WarningCard>()
  for (const row of rows) {
    const key = row.hpbm ? `code ${row.hpbm}` : `id ${row.hpid}`
    const card = cards.get(key)
    if (card) card.warnings.push(row)
    else cards.set(key, { goods: row, warnings: [row], total: row.hpbm ? totals.get(row.hpbm) : undefined })
  }
  return [...cards.values()]
}

export function isLow({ kcsl, kcxx }: StockWarningRow): boolean {
  return kcxx !== null && kcsl < kcxx
}

/** `2023-05-08T14:30:12` to the minute. */
export function minuteText(time: string | null): string {
  return (time ?? '').slice(0, 16).replace('T', ' ')
}
