import type { UserProfile } from '@/kw/api/session'
import { seesStock } from '@/kw/company/rights'
import type { Kind } from '@/kw/documents/kinds'
import { t } from '@/kw/locale'
import type { DocumentLine } from '../documentLine'
import { availableStock, type LabelledFigure, referencePrice, stockFigure, stockLimit } from '../goodsFigures'

/**
 * What the user should know while entering a line, the stock first. `goods` is the line as it was opened, `line` says
 * what has been chosen since.
 */
export function sheetFigures(
  goods: DocumentLine,
  line: DocumentLine,
  kind: Kind,
  { profile, hasAvailableStock }: { profile: UserProfile, hasAvailableStock: boolean },
): LabelledFigure[] {
  if (kind === 'pd') return [countedStock(goods, line)]
  if (goods.movedId) return [{ label: '持有', value: withUnit(goods.kcsl, goods) }]
  if (!seesStock(profile) || !goods.hpid) return []
  return [
    shownStock(goods, line),
    ...hasAvailableStock ? [{ label: '可用库存', value: availableStock(goods) }] : [],
    ...stockLimit(goods, kind),
    ...referencePrice(goods, kind, profile),
    ...budgetLeft(goods),
  ]
}

function countedStock(goods: DocumentLine, line: DocumentLine): LabelledFigure {
  if (line.kws) return { label: '库位库存', value: line.kwNumber ?? 0 }
  return { label: '本仓库库存', value: withUnit(goods.bckkc ?? goods.kcsl, goods) }
}

/** Of a stored line nobody may have told what lies at its location. */
function shownStock(goods: DocumentLine, line: DocumentLine): LabelledFigure {
  if (line.kws && line.kwkcsl !== undefined) return { label: '库位库存', value: line.kwkcsl }
  if (goods.isbckkc) return { label: '本仓库库存', value: stockFigure(goods.bckkc ?? goods.kcsl) }
  return { label: '总库存', value: withUnit(goods.kcsl, goods) }
}

function budgetLeft({ cklimitmsl, remaincklimit }: DocumentLine): LabelledFigure[] {
  if (!cklimitmsl || !remaincklimit) return []
  return [{ label: `${t('剩余量')}/${t('预算量')}`, value: `${remaincklimit}/${cklimitmsl}` }]
}

function withUnit(quantity: DocumentLine['kcsl'], goods: DocumentLine): string {
  return `${stockFigure(quantity)} ${goods.jldw ?? ''}`.trim()
}
