import type { StockDocumentSummary } from '@/kw/api/orderDocApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { type CaptionedValue, customValues } from '@/kw/forms/customFields'
import type { DocumentLine } from '@/kw/goods-lines'
import type { Path, QueryInput } from '@/platform/navigation'

export function headerFields(document: StockDocumentSummary, captions: CustomFieldRow[]): CaptionedValue[] {
  return customValues(captions, '单据自定义字段', document, { 文本型: 'Res' })
}

/** Figures that the server has left out count as 0. */
export function withFigures(line: DocumentLine): DocumentLine {
  return { ...line, msl: line.msl ?? 0, dj: line.dj ?? 0, zj: line.zj ?? 0 }
}

export interface RelatedDocument {
  number: string
  route: Path
  query: QueryInput
}

/** What the document was made from: an order, a scrap document or a loss report. */
export function relatedDocument(document: StockDocumentSummary): RelatedDocument | undefined {
  const { mid, mType, orderindex, scrapMvdh, lossMvdh } = document
  const number = orderindex || scrapMvdh || lossMvdh
  if (!number) return undefined
  if (mType === 5 || mType === 6) {
    return {
      number,
      route: '/pageB/scrapList/scrapDetail/scrapDetail',
      query: { pageSource: mType === 5 ? 1 : 2, orderIndex: mType === 5 ? scrapMvdh : lossMvdh },
    }
  }
  return {
    number,
    route: '/pageA/orderDetails/orderDetails',
    query: { type: 'cg', orderId: mid, orderIndex: orderindex, from: 'contactOrder' },
  }
}
