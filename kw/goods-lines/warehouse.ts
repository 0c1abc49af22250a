import { type Ref, watch } from 'vue'
import { currentstockquery, type StockFigures } from '@/kw/api/generalApi'
import { isSameId } from '@/kw/api/isSameId'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { type Kind, kinds } from '@/kw/documents/kinds'
import type { Choice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'
import { showBooks, withoutBooks } from './books'
import { lineRules } from './lineRules'
import type { DocumentLine, Goods } from './documentLine'
import { withLocationStock } from './locations'
import { presentLocations } from './locationStock'
import { namesOf } from './namesOf'

/**
 * To be called when the warehouse of a document was chosen or cleared: its lines show the stock of their goods there, and
 * lose storage locations that belong to another one. `current` is the warehouse that the document has when the answer arrives.
 */
export async function moveToWarehouse(
  lines: Ref<DocumentLine[]>, ckid: Id, kind: Kind, current: () => Id,
): Promise<void> {
  lines.value = movedLines(lines.value, ckid, kind)
  await showStock(lines, ckid, kind, current)
}

const unknownStock = { kcsl: undefined, canUseKcsl: undefined }

/**
 * What the former warehouse holds says nothing any more: the stock is unknown until it has been asked for. What a person holds
 * lies in none.
 */
function movedLines(lines: DocumentLine[], ckid: Id, kind: Kind): DocumentLine[] {
  return lines.map((line) => {
    const moved = ckid && isPlacedElsewhere(line, ckid) ? withoutLocation(line) : line
    if (kind === 'pd') return moved.kws ? moved : withoutBooks(moved)
    if (moved.movedId) return moved
    const { kws, substitute } = moved
    return {
      ...moved, bckkc: undefined, ...kws ? {} : unknownStock, ...substitute ? { substitute: { ...substitute, ...unknownStock } } : {},
    }
  })
}

async function showStock(lines: Ref<DocumentLine[]>, ckid: Id, kind: Kind, current: () => Id): Promise<void> {
  if (kind === 'pd') return showBooks(lines, ckid, current)
  const stored = lines.value.filter(({ movedId }) => !movedId)
  if (stored.length === 0) return
  const { data } = await currentstockquery({
    ckid,
    hpids: [...new Set(stored.flatMap(({ hpid, substitute }) => substitute ? [hpid, substitute.hpid] : [hpid]))].filter(Boolean),
    kwsrequsets: [],
    kwsstrategy: '',
    mvdt: '',
    selecthptype: kind === 'db' ? 3 : kinds[kind].goodsCode,
  })
  if (current() === ckid) lines.value = withStockFigures(lines.value, data.resData.rows, Boolean(ckid))
}

/**
 * Shows by the lines of a document what its warehouse holds of their goods, or all warehouses as long as it has none: asked whenever
 * another one was chosen, and when lines have come of which nobody has told it. Nothing is asked while there is no `warehouse`.
 */
export function followWarehouse(lines: Ref<DocumentLine[]>, kind: Kind, warehouse: () => Choice | undefined): void {
  const isUnknown = () => lines.value.some(({ hpid, movedId, kcsl, substitute }) =>
    hpid && !movedId && kcsl === undefined || substitute && substitute.kcsl === undefined)
  const ask = ({ id }: Choice) => void showStock(lines, id, kind, () => warehouse()?.id ?? '')
  const first = warehouse()
  // The page may have gone before it was told.
  if (first && isUnknown()) ask(first)
  watch(() => warehouse()?.id, (id) => {
    if (id !== undefined) lines.value = movedLines(lines.value, id, kind)
  }, { flush: 'sync' })
  watch([warehouse, isUnknown], ([chosen, isWanted], [former]) => {
    if (chosen && (chosen !== former || isWanted)) ask(chosen)
  })
}

/**
 * What the server refuses is mostly what colleagues have taken or brought meanwhile: the lines then show what lies by now in
 * the warehouse, and at their storage locations.
 */
export async function renewStock(lines: Ref<DocumentLine[]>, ckid: Id, kind: Kind, current: () => Id): Promise<void> {
  const [locationsOf] = await Promise.all([presentLocations(lines.value, ckid, kind), showStock(lines, ckid, kind, current)])
  if (current() === ckid) lines.value = lines.value.map((line) => withLocationStock(line, locationsOf(line)))
}

/** Which goods still need a storage location before their document can be saved, in words. */
export function missingLocations(lines: DocumentLine[], kind: Kind): string | undefined {
  if (!readProfile().isstratkw || lineRules[kind].location !== 'required') return undefined
  const missing = lines.filter(({ kws }) => !kws)
  return missing.length > 0 ? `${t('请选择库位')}${t('：')}${namesOf(missing)}` : undefined
}

function isPlacedElsewhere({ kws, locationsIn }: DocumentLine, ckid: Id): boolean {
  return Boolean(kws) && !isSameId(locationsIn, ckid)
}

function withoutLocation(line: DocumentLine): DocumentLine {
  return { ...line, kws: '', kwArr: undefined, kwStr: undefined, kwkcsl: undefined, kwNumber: undefined }
}

/** The stock of a line with a location is that of the location. */
function withStockFigures(lines: DocumentLine[], figures: StockFigures[], isbckkc: boolean): DocumentLine[] {
  const figuresOf = new Map(figures.map((row) => [Number(row.hpid), row]))
  const withFigures = <Row extends Goods>(goods: Row, kcsl?: number | null): Row => {
    const row = figuresOf.get(goods.hpid)
    if (!row) return goods
    const { bckkc, hpsx, hpxx, canusekc, cklimitmsl, remaincklimit } = row
    return { ...goods, kcsl: kcsl ?? bckkc ?? 0, hpsx, hpxx, canUseKcsl: canusekc, cklimitmsl, remaincklimit }
  }
  return lines.map((line) => {
    const { movedId, substitute } = line
    if (movedId) return line
    const shown = { ...withFigures(line, line.kws ? line.kcsl : undefined), isbckkc }
    return substitute ? { ...shown, substitute: withFigures(substitute) } : shown
  })
}
