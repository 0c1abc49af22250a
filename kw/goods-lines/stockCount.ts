import { accAdd, subtr } from '@/platform/decimal'
import type { DocumentLine } from './documentLine'

/** What the books say of what a line counts: of its batch, else of its location, else of the warehouse. */
export function withBookQuantity(line: DocumentLine, known: Pick<DocumentLine, 'batchStock' | 'kwNumber'>): DocumentLine {
  const counted = { ...line, bckkc: line.bckkc ?? line.kcsl, isReviewed: undefined, ...known }
  return { ...counted, kcsl: counted.batchStock ?? counted.kwNumber ?? counted.bckkc }
}

/**
 * How much more there is than the books say, or less; nothing while nobody can know. The books tell what lies of a batch in the
 * whole warehouse, not what of it lies at one location, until the server has looked at the count. Only more than all of it is
 * a gain wherever it lies.
 */
export function gainOf({ msl, kcsl, kws, batchcode, kwNumber, bckkc, isReviewed }: DocumentLine): number | undefined {
  if (kcsl == null) return undefined
  const gain = subtr(msl, kcsl)
  const mayLieElsewhere = Boolean(kws && batchcode) && kwNumber !== bckkc
  return mayLieElsewhere && !isReviewed && gain <= 0 ? undefined : gain
}

interface CountTotals {
  gains: { lines: number, quantity: number }
  losses: { lines: number, quantity: number }
  /** Lines of which nobody can know yet. */
  unknown: number
}

/** How the counted quantities differ from the books. */
export function countTotals(lines: DocumentLine[]): CountTotals {
  const differences = lines.map(gainOf).filter((gain) => gain !== undefined)
  const total = (quantities: number[]) => ({ lines: quantities.length, quantity: Math.abs(quantities.reduce(accAdd, 0)) })
  return {
    gains: total(differences.filter((gain) => gain > 0)),
    losses: total(differences.filter((gain) => gain < 0)),
    unknown: lines.length - differences.length,
  }
}
