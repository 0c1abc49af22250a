/*
 * Turns a stored stock count into what its detail shows: the facts of the header, the overall
 * result, and the facts and details of each line. The short and the full form of a line both use
 * `placeOf` and `quantities`, so they agree on place, batch and the two quantities. The
 * `DocumentView` decides whether place and batch appear at all. Gains and losses of the whole come
 * from the summary, while the tag of a line is computed from its own figures.
 */
import type { CountSummary, StockCountLine, StockCountRow } from '@/kw/api/docHistoryApi'
import type { Figure, HeaderFacts, LineDetails, LineFacts } from '@/kw/documents/detail/documentDetail'
import { mentions } from '@/kw/documents/mentions'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import type { Tag } from '@/kw/components/tag'
import { lineCount, t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { plainFigure, subtr } from '@/platform/decimal'

export function headerFacts(count: StockCountRow, summary?: CountSummary): HeaderFacts {
  return {
    number: count.mvdh,
    figures: resultFigures(summary),
    by: count.lrr,
    at: count.lrsj,
    rows: [
      { caption: t('关联订单'), value: count.orderindex },
      { caption: t('单据日期'), value: dayOf(count.mvdt) },
      { caption: t('仓库'), value: count.ckName },
      { caption: t('录入人'), value: count.lrr, isUser: true },
      { caption: t('备注'), value: count.bz },
    ],
  }
}

/** What the whole count has found, in lines and in goods. */
export function resultFigures(summary?: CountSummary): Figure[] {
  // No summary gives no figures, since two zeros would read as a count without differences.
  if (!summary) return []
  const { sumpykindsmsl: gains, sumpymsl: gained, sumpkkindsmsl: losses, sumpkmsl: lost } = summary
  return [
    { caption: '盈', value: gained || 0, unit: `(${lineCount(gains || 0)})` },
    { caption: '亏', value: lost || 0, unit: `(${lineCount(losses || 0)})` },
  ]
}

export function lineFacts(line: StockCountLine, view: DocumentView): LineFacts {
  // `hpdres1` becomes a note only where `hpdres1Name` is filled too; otherwise the empty array
  // after `||` makes `flatMap` add nothing.
  return {
    name: line.HPMC ?? '',
    picture: line.ImageURL ?? undefined,
    tag: resultTag(line),
    notes: [
      ...([1, 2, 3] as const).flatMap((place) => line[`hpdres${place}Name`] && line[`hpdres${place}`] || []),
      ...placeOf(line, view).map(({ caption, value }) => `${caption}:${value}`),
    ],
    figures: quantities(line),
  }
}

export function lineDetails(line: StockCountLine, view: DocumentView): LineDetails {
  return {
    figures: quantities(line),
    rows: [
      { caption: t('编码'), value: line.HPBM },
      { caption: t('型号'), value: line.GGXH },
      ...placeOf(line, view),
      { caption: t('明细备注'), value: line.note },
    ],
  }
}

/**
 * Takes both the setting of the view and a value in the line, so a line without a batch leaves no
 * empty row.
 */
function placeOf({ KWS, batchcode }: StockCountLine, { hasLocations, hasBatches }: DocumentView) {
  return [
    ...hasLocations && KWS ? [{ caption: t('库位'), value: KWS }] : [],
    ...hasBatches && batchcode ? [{ caption: t('批次'), value: batchcode }] : [],
  ]
}

function quantities({ Zmsl, Atkc, JLDW }: StockCountLine): Figure[] {
  return [
    { caption: '账面数', value: Zmsl || 0, unit: JLDW ?? '' },
    { caption: '实有数', value: Atkc || 0, unit: JLDW ?? '' },
  ]
}

function resultTag({ Zmsl, Atkc }: Pick<StockCountLine, 'Zmsl' | 'Atkc'>): Tag | undefined {
  // Counted less booked: `Atkc` 3 and `Zmsl` 5 give -2, and the tag reads 亏 2 with the sign
  // turned. A difference of 0 gets no tag, nor does one that is not a number.
  const gain = Number(plainFigure(subtr(Atkc, Zmsl)))
  if (!gain) return undefined
  return gain < 0 ? { text: `${t('亏')} ${-gain}`, tone: 'bad' } : { text: `${t('盈')} ${gain}`, tone: 'good' }
}

/**
 * The search covers code, name and model, not place or batch. `mentions` is given the names in
 * small letters, whereas the line has them in capitals.
 */
export function isFound({ HPBM, HPMC, GGXH }: StockCountLine, text: string): boolean {
  return mentions({ hpbm: HPBM, hpmc: HPMC, ggxh: GGXH }, text)
}
