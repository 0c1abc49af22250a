/*
 * Prepares a stored stock document for its detail: the header with its tags, totals and captioned
 * rows, and the way to the document it was made from. `headerFacts` brings the parts together,
 * taking the link from `relatedDocument`, the date from `dateOf` and the company's own fields from
 * `headerFields`. The totals are handed in ready, so the lines must have been summed before.
 */
import type { StockDocumentSummary } from '@/kw/api/orderDocApi'
import type { CustomFieldRow } from '@/kw/api/types'
import type { HeaderFacts } from '@/kw/documents/detail/documentDetail'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { priceText } from '@/kw/documents/prices'
import { type CaptionedValue, customValues } from '@/kw/forms/customFields'
import { formPages } from '@/kw/forms/formPages'
import type { DocumentLine, DocumentTotals } from '@/kw/goods-lines'
import { joined, t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { openScreen, type Path, type QueryInput } from '@/platform/navigation'
import { type Direction, hasEstimates } from '../directions'
import { statusTag } from '../documentStatus'

export function headerFacts(
  document: StockDocumentSummary, direction: Direction, view: DocumentView, totals: DocumentTotals, captions: CustomFieldRow[],
): HeaderFacts {
  // Undefined when the document names no other; its row then has neither a value nor anything to
  // open.
  const related = relatedDocument(document)
  // A shared view leaves the tag out even where the document is marked as an estimate, and
  // `hasEstimates` is not even called then.
  const isEstimate = !view.isShared && document.isTempRk && hasEstimates(direction)
  // Where only quantities are kept, the amount is missing altogether; elsewhere it is there, and
  // `priceText` writes it according to `showsPrices`. A `projectid` of -1 stands for several
  // projects and has a text in place of a name.
  return {
    number: document.mvdh,
    direction: direction === 'rk' ? 'in' : 'out',
    tags: [isEstimate ? { text: '暂估入库', tone: 'info' } : undefined, statusTag(document.status, direction)],
    figures: [
      { caption: '总数量', value: totals.msl },
      ...view.isQuantityOnly ? [] : [{
        caption: view.hasTax ? joined(t('总金额'), `(${t('不含税')})`) : '总金额', value: priceText(totals.zj, view.showsPrices),
      }],
    ],
    by: document.lrr,
    at: document.lrsj,
    rows: [
      { caption: t('关联单号'), value: related?.number, open: related && (() => openScreen(related.route, related.query)) },
      { caption: t('单据日期'), value: dateOf(document) },
      { caption: t('类型'), value: document.actType },
      { caption: t('仓库'), value: document.ckName },
      { caption: t('部门'), value: document.depName },
      { caption: t('往来单位'), value: document.dwName },
      { caption: t(formPages[direction].columns.lyr), value: document.lyr },
      { caption: t('归属项目'), value: view.hasProjects && (document.projectid === -1 ? '多个项目' : document.projectname) },
      { caption: t('联系电话'), value: document.tel },
      { caption: t('经办人'), value: document.jbr, isUser: true },
      { caption: t('备注'), value: document.bz },
      ...headerFields(document, captions),
    ],
  }
}

/** A document that waits for its audit may get its date from it. */
function dateOf({ mvdt, status }: StockDocumentSummary): string {
  // A stored date wins at any status. Without one, only status 0 gets the placeholder, and the
  // rest stay blank.
  if (mvdt) return dayOf(mvdt)
  return status === 0 ? `<${t('审核时间为准')}>` : ''
}

export function headerFields(document: StockDocumentSummary, captions: CustomFieldRow[]): CaptionedValue[] {
  // With 文本型 mapped to `Res`, the field 文本型2 is read from `Res2`; other types of field are not
  // mapped and so do not appear in the header.
  return customValues(captions, 'crk', document, { 文本型: 'Res' })
}

/** Figures that the server has left out count as 0. */
export function withFigures(line: DocumentLine): DocumentLine {
  // Returns a copy. Null counts as left out, too, while a figure that is there stays as it is.
  return { ...line, msl: line.msl ?? 0, dj: line.dj ?? 0, zj: line.zj ?? 0 }
}

interface RelatedDocument {
  number: string
  route: Path
  query: QueryInput
}

/** What the document was made from: an order, a scrap document or a loss report. */
export function relatedDocument(document: StockDocumentSummary): RelatedDocument | undefined {
  const { mid, mType, orderindex, scrapMvdh, lossMvdh } = document
  // The first that is filled becomes the number shown; an empty string is passed over like a
  // missing one.
  const number = orderindex || scrapMvdh || lossMvdh
  if (!number) return undefined
  // Scrap documents and loss reports share a screen, and `pageSource` tells them apart: 5 gives 1
  // with the scrap number, 6 gives 2 with the loss number. `mType` decides this, not which of the
  // numbers is filled.
  if (mType === 5 || mType === 6) {
    return {
      number,
      route: '/pageB/scrapList/scrapDetail/scrapDetail',
      query: { pageSource: mType === 5 ? 1 : 2, orderIndex: mType === 5 ? scrapMvdh : lossMvdh },
    }
  }
  // Reached with any other `mType`, a missing one included.
  return {
    number,
    route: '/pageA/orderDetails/orderDetails',
    query: { type: 'cg', orderId: mid, orderIndex: orderindex, from: 'contactOrder' },
  }
}
