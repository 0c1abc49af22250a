import { isFoundBy } from '@/kw/documents/mentions'
import {
  amountsBody, type DocumentLine, goodsBody, type ListAmountRule, listAmountRule, readGoods, readLine, type ServerRow,
  type Substitute, withOpenQuantity, withQuantity, withRate,
} from '@/kw/goods-lines'
import { accAdd, subtr } from '@/platform/decimal'

/**
 * Lines of a demand on their way into an order or a transfer. A line is known by what was wanted (`requiredetailid`):
 * the same goods may be wanted twice, and another one may take its place.
 */
export const isSame = (line: DocumentLine) => (other: DocumentLine) => other.requiredetailid === line.requiredetailid

export function hasGoods({ hpid, substitute }: DocumentLine): boolean {
  return Boolean(hpid || substitute)
}

export function exchange(lines: DocumentLine[], line: DocumentLine): DocumentLine[] {
  return lines.map((other) => isSame(line)(other) ? line : other)
}

/** Puts a line among the chosen ones: in its place, or at the end. Without a quantity it leaves them. */
export function choose(chosen: DocumentLine[], line: DocumentLine): DocumentLine[] {
  if (!(Number(line.msl) > 0)) return chosen.filter((other) => !isSame(line)(other))
  return chosen.some(isSame(line)) ? exchange(chosen, line) : [...chosen, line]
}

/** All lines of the demand, the chosen ones as they were chosen. */
export function overlay(offered: DocumentLine[], chosen: DocumentLine[]): DocumentLine[] {
  return offered.map((line) => chosen.find(isSame(line)) ?? line)
}

/** The chosen lines with what is open by now; the demand leaves out what has been ordered whole. */
export function withOpenDemand(chosen: DocumentLine[], offered: DocumentLine[]): DocumentLine[] {
  return chosen.map((line) => ({ ...line, remainmsl: offered.find(isSame(line))?.remainmsl ?? 0 }))
}

/** Not all that is still open has been chosen. */
export function isPartlyOpen({ msl, remainmsl }: DocumentLine): boolean {
  return Number(msl ?? 0) < Number(remainmsl ?? 0)
}

export function mentions(line: DocumentLine, text: string): boolean {
  const goods = [line, ...line.substitute ? [line.substitute] : []]
  return isFoundBy(text.trim(), ...goods.flatMap(({ hpmc, hpbm, hplb, ggxh, sccs }) => [hpmc, hpbm, hplb, ggxh, sccs]))
}

/** A step of the quantity; the amounts follow, where there are any. */
export function stepped(line: DocumentLine, by: 1 | -1, { least, isPriced }: { least: 0 | 1, isPriced: boolean }): DocumentLine {
  const msl = by > 0 ? accAdd(line.msl, 1) : Math.max(subtr(line.msl, 1), least)
  return isPriced ? withQuantity(line, msl, listAmountRule('cg')) : { ...line, msl }
}

/** A line that nobody has entered yet begins with all that is open, at the price that the demand allows. */
export function proposed(line: DocumentLine, rule: ListAmountRule): DocumentLine {
  const open = Math.max(Number(line.remainmsl ?? 0), 0)
  const priced = Number(line.msl) ? line : withOpenQuantity(line, open, rule)
  const isTaxed = !rule.hasTax || Number(line.taxzj)
  const taxed = isTaxed ? priced : withRate(priced, line.taxRate ?? rule.defaultRate, rule)
  return withQuantity(taxed, Number(line.msl) || open, rule)
}

/**
 * The lines of an order that was made from a demand. The server tells first what was wanted, and behind it the item that was
 * ordered in its place, with the quantity and the price that count.
 */
export function readConverted(rows: ServerRow[]): DocumentLine[] {
  return rows.filter(({ requireDetailid }) => Number(requireDetailid)).map((row) => {
    const ordered = rows.find(({ requireDetailid, relatedetailid }) =>
      !Number(requireDetailid) && Number(relatedetailid) === Number(row.requireDetailid))
    if (!ordered) return readLine(row, 'res')
    const { msl, dj, zj, note } = ordered
    const way = ordered.isComplete ? 'complete' : 'replace'
    return { ...readLine({ ...row, msl, dj, zj, note }, 'res'), substitute: { ...readGoods(ordered), way, record: ordered } }
  })
}

/** `requireNo` is the number of the demand. */
export function conversionBody(line: DocumentLine, requireNo: string): ServerRow {
  const { substitute, requiredetailid, msl, bz, projectMsl, projectid, projectName } = line
  const goods = substitute ?? line
  return {
    ...goodsBody(goods),
    sccs: goods.sccs ?? '',
    ...substitute && { docppratetype: docppratetype(substitute) },
    requiredetailId: requiredetailid,
    msl, ...amountsBody(line), bz, projectMsl, projectid, projectname: projectName, requireNo,
  }
}

export function docppratetype({ way }: Substitute): 1 | 2 {
  return way === 'replace' ? 2 : 1
}
