/*
 * Turns a stored demand into what its detail page shows: lines, header, facts of a line and
 * totals. `withSubstitutes` has to run first, because it sets `standsFor`, by which `isWanted`
 * searches and `lineFacts` chooses tag, figures and prices. The status decides which quantities
 * appear, and the `DocumentView` whether amounts appear and can be read.
 */
import type { DemandInfo, DemandLineRow, DemandTotals } from '@/kw/api/generalApi'
import { isSameId } from '@/kw/api/isSameId'
import type { CustomFieldRow } from '@/kw/api/types'
import type { Figure, HeaderFacts, LineDetails, LineFacts } from '@/kw/documents/detail/documentDetail'
import { mentions } from '@/kw/documents/mentions'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { customFacts, goodsNotes } from '@/kw/documents/detail/storedFacts'
import { priceText } from '@/kw/documents/prices'
import { t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { awaitsAudit, demandTag } from '../demandStatus'

/** A line of a demand, or the goods that were ordered for one. */
export type DemandLine = DemandLineRow & { standsFor?: DemandLineRow }

/**
 * The server tells the demand's own lines first, and behind them what was ordered in place of their goods. Each of those
 * follows its line here, with its id: the documents are those of the line. Of several the last one counts.
 */
export function withSubstitutes(rows: DemandLineRow[]): DemandLine[] {
  // The first row with a `relatedetailid` is taken as the border. This relies on the order of the
  // rows: one of the demand's own lines behind it would be treated as a substitute and vanish from
  // the result.
  const start = rows.findIndex(({ relatedetailid }) => relatedetailid)
  // Without substitutes `start` is -1 and all rows are the demand's own. The same holds for 0,
  // where no own line stands ahead of the border.
  const [own, others] = start > 0 ? [rows.slice(0, start), rows.slice(start)] : [rows, []]
  return own.flatMap((line): DemandLine[] => {
    // Only own lines are walked through, so a substitute whose line is absent is left out.
    const substitute = others.findLast(({ relatedetailid }) => isSameId(relatedetailid, line.id))
    // Both entries now carry the same id; `standsFor` is what tells them apart, so the id alone is
    // not a unique key.
    return substitute ? [line, { ...substitute, id: line.id, standsFor: line }] : [line]
  })
}

/** The search looks for the goods that were wanted. */
export function isWanted({ standsFor, ...line }: DemandLine, text: string): boolean {
  // A substitute is judged by the line it stands for, so wanted and ordered goods are found or
  // hidden together.
  return mentions(standsFor ?? line, text)
}

export function headerFacts(demand: DemandInfo & { isclose: boolean }, view: DocumentView, captions: CustomFieldRow[]): HeaderFacts {
  // Entries that do not apply stay in the lists as `undefined` or `false`, such as the tag of an
  // open demand or the project where there are no projects.
  return {
    number: demand.orderIndex,
    tags: [demandTag(demand.status), demand.isclose ? { text: '已关闭' } : undefined],
    figures: view.isQuantityOnly ? [] : [{ caption: '总金额', value: priceText(demand.zj, view.showsPrices) }],
    by: demand.creater,
    at: parseTime(demand.createtime),
    verb: '创建',
    rows: [
      { caption: t('单据日期'), value: dayOf(demand.mvdt) },
      { caption: t('仓库'), value: demand.ckName },
      { caption: t('申请部门'), value: demand.depName },
      { caption: t('要求到货时间'), value: dayOf(demand.reqDate) },
      { caption: t('采购类型'), value: demand.purtype },
      { caption: t('归属项目'), value: view.hasProjects && (demand.projectid === -1 ? t('多个项目') : demand.projectname) },
      { caption: t('备注'), value: demand.note },
      ...customFacts(captions, 'cgxq', demand),
    ],
  }
}

/** Before the audit only the wanted quantity matters, afterwards what has become of it. */
export function lineFacts(line: DemandLine, status: DemandInfo['status'] | undefined, view: DocumentView): LineFacts {
  const unit = line.jldw ?? undefined
  // As long as the status is unknown, the line is shown as if audited, with three quantities.
  // `totalFigures` decides in the same way, so lines and totals match.
  const isWaiting = status !== undefined && awaitsAudit(status)
  return {
    name: line.hpmc ?? '',
    picture: line.imageUrl || line.compressImageUrl,
    thumbnail: line.compressImageUrl,
    tag: line.standsFor && { text: line.isComplete ? '补全' : '替换', tone: 'info' },
    notes: goodsNotes(line),
    figures: isWaiting || line.standsFor ? [{ caption: '数量', value: line.msl ?? 0, unit }] : [
      { caption: '剩余需求数', value: line.remainmsl ?? 0, unit },
      { caption: '需求数', value: line.msl ?? 0 },
      { caption: '已转单数', value: line.purmsl ?? 0 },
    ],
    prices: view.isQuantityOnly || line.standsFor ? [] : [
      { caption: '单价', value: priceText(line.dj, view.showsPrices) }, { caption: '金额', value: priceText(line.zj, view.showsPrices) },
    ],
  }
}

/** `hasOwnProject`: the demand names no project for all its lines. */
export function lineDetails(line: DemandLine, view: DocumentView, hasOwnProject: boolean): LineDetails {
  // `||` rather than `??`, so that a converted quantity of 0 falls back to the wanted one: 0 of 5
  // shows 5, while 3 of 5 shows 3. Hidden prices keep their rows with asterisks; only
  // `isQuantityOnly` drops the rows.
  return {
    figures: [{ caption: '数量', value: line.purmsl || line.msl || 0, unit: line.jldw ?? undefined }],
    rows: [
      { caption: t('编码'), value: line.hpbm },
      { caption: t('型号'), value: line.ggxh },
      ...view.isQuantityOnly ? [] : [
        { caption: t('单价'), value: view.showsPrices ? line.dj : '****' }, { caption: t('金额'), value: view.showsPrices ? line.zj : '****' },
      ],
      { caption: t('项目归属'), value: view.hasProjects && hasOwnProject && line.projectname },
      { caption: t('备注'), value: line.notes },
    ],
  }
}

/**
 * The defaults step in for `undefined`, not for null.
 */
export function totalFigures(
  { requireMsl = 0, remianRequireMsl = 0, purMsl = 0, zj = 0 }: DemandTotals, status: DemandInfo['status'] | undefined, view: DocumentView,
): Figure[] {
  // Before the audit nothing can have been converted, so one total is enough.
  return [
    ...status !== undefined && awaitsAudit(status) ? [{ caption: '总数量', value: requireMsl }] : [
      { caption: '需求数', value: requireMsl },
      { caption: '剩余需求数', value: remianRequireMsl },
      { caption: '已转单数', value: purMsl },
    ],
    ...view.isQuantityOnly ? [] : [{ caption: '总金额', value: priceText(zj, view.showsPrices) }],
  ]
}
