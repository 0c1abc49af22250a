import type { Code, CustomFieldRow, Id } from '@/kw/api/types'
import { type CaptionedValue, customValues } from '@/kw/forms/customFields'
import type { ActionDocument } from '@/kw/stock-documents/actions/documentActions'
import type { StoredLine } from '@/kw/stock-documents/documentLines'
import type { Path, QueryInput } from '@/platform/navigation'

/** The header of a stored document, as its detail reads it. */
export interface StoredDocument extends ActionDocument {
  mvdt?: string | null
  lrsj?: string | null
  actType?: string | null
  ckName?: string | null
  depName?: string | null
  dwName?: string | null
  /** Deliverer or receiver. */
  lyr?: string | null
  /** -1 when each line has a project of its own. */
  projectid?: Id | null
  projectname?: string | null
  tel?: string | null
  jbr?: string | null
  bz?: string | null
  isTempRk?: boolean
  /** Number of the order that it carries out. */
  orderindex?: string | null
  scrapMvdh?: string | null
  lossMvdh?: string | null
  /** Its delivery note. */
  shipmentId?: Id | null
}

export interface DeliveryNote {
  shipmentNo: string
  shipmentStatus: Code
  operationPerson?: string | null
  shipmentDate?: string | null
}

export function headerFields(document: StoredDocument, captions: CustomFieldRow[]): CaptionedValue[] {
  return customValues(captions, '单据自定义字段', document, { 文本型: 'Res' })
}

/** Figures that the server has left out count as 0. */
export function withFigures(line: StoredLine): StoredLine {
  return { ...line, msl: line.msl ?? 0, dj: line.dj ?? 0, zj: line.zj ?? 0 }
}

export interface RelatedDocument {
  number: string
  route: Path
  query: QueryInput
}

/** What the document was made from: an order, a scrap document or a loss report. */
export function relatedDocument(document: StoredDocument): RelatedDocument | undefined {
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
