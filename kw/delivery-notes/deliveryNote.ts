/*
 * Builds and reshapes delivery notes for the form that enters them and the views that show them. A
 * new entry starts blank from `newDeliveryNote`; `destinationOf`, `consigneeOf` and `addressOf`
 * yield partial entries to lay over it. `noteParts` and `takeParts` convert between the flat entry
 * and one in which each id is joined to its name. The facts functions turn a stored note and its
 * lines into captioned values, translated at the moment of the call.
 */
import type { PartnerRow } from '@/kw/api/goodsApi'
import type { DeliveryNote, DeliveryNoteEntry, DeliveryNoteLine, StockDocumentSummary } from '@/kw/api/orderDocApi'
import type { HeaderFacts, LineFacts } from '@/kw/documents/detail/documentDetail'
import type { Choice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'
import type { Parts } from '@/kw/saving/mergeParts'
import { parseTime } from '@/platform/dates'
import { shipmentTag } from './shipmentTag'

/** Delivery notes bring the goods of stock-outs. */
const STOCK_OUT = 5

/**
 * `mvdh` becomes the number of the related document. Ids start at 0 and texts at '', so no field
 * is undefined; the shipment date is the present time.
 */
export function newDeliveryNote(mvdh: string): DeliveryNoteEntry {
  return {
    id: 0, relatedDocNo: mvdh, relatedDocIdentity: STOCK_OUT, shipmentNo: '',
    customerID: 0, customerName: '', projectID: 0, projectName: '', shipmentDate: parseTime(new Date())!,
    deliveryAddress: '', deliveryRecipient: '', DeliveryRecipientId: '', isRecipientDesignated: true, deliveryRecipientPhone: '',
    remark: '',
  }
}

/** To whom the goods of a stock-out go. */
export function destinationOf(document: StockDocumentSummary): Partial<DeliveryNoteEntry> {
  // The same text serves as name and as id of the recipient. Project fields are left out of the
  // result, so merging it keeps those of the note.
  const recipient = document.lyr ?? ''
  return {
    customerID: document.dwid ?? 0, customerName: document.dwName ?? '', deliveryAddress: document.officeaddress ?? '',
    deliveryRecipient: recipient, DeliveryRecipientId: recipient, deliveryRecipientPhone: document.tel ?? '',
  }
}

/** Who receives the goods of a customer, and where. */
export function consigneeOf(customer?: PartnerRow) {
  // Without a customer both fields come back as '', so assigning the result overwrites an earlier
  // consignee instead of leaving him there.
  return { deliveryRecipient: customer?.lxr ?? '', deliveryRecipientPhone: customer?.tel ?? '' }
}

export function addressOf(customer?: PartnerRow) {
  return { deliveryAddress: customer?.addr ?? '' }
}

/** What the form calls its fields. */
export const captions: Record<string, string> = {
  shipmentDate: '发货时间', shipmentNo: '发货单号', project: '项目名称', customer: '客户名称', deliveryAddress: '收货地址',
  isRecipientDesignated: '是否指定收货人', recipient: '收货人', deliveryRecipientPhone: '收货人电话', remark: '备注',
}

/** A note part by part: an id is nothing without its name. */
export function noteParts(note: DeliveryNoteEntry): Parts {
  // The six fields taken out here must not remain in `others`, or they would stand beside their
  // pairs as parts of their own.
  const { customerID, customerName, projectID, projectName, DeliveryRecipientId, deliveryRecipient, ...others } = note
  return {
    ...others, customer: { id: customerID, name: customerName }, project: { id: projectID, name: projectName },
    recipient: { id: DeliveryRecipientId, name: deliveryRecipient },
  }
}

/**
 * The reverse of `noteParts`, written into the given note in place. All three pairs must be
 * present, since destructuring an undefined one throws; other parts are copied under their own
 * names.
 */
export function takeParts(note: DeliveryNoteEntry, { customer, project, recipient, ...others }: Parts): void {
  const { id: customerID, name: customerName } = customer as Choice
  const { id: projectID, name: projectName } = project as Choice
  const { id: DeliveryRecipientId, name: deliveryRecipient } = recipient as Choice
  Object.assign(note, { ...others, customerID, customerName, projectID, projectName, DeliveryRecipientId, deliveryRecipient })
}

/** What a note lacks that only one person may sign for. */
export function missingIn(note: DeliveryNoteEntry): string | undefined {
  // The name is checked before the phone, so with both empty only the name is reported. The text
  // is returned as it stands, not passed through `t`.
  if (!note.isRecipientDesignated) return undefined
  if (!note.deliveryRecipient) return '请填写收货人'
  return note.deliveryRecipientPhone ? undefined : '请填写收货人电话'
}

export function headerFacts(note: DeliveryNote): HeaderFacts {
  return {
    number: note.shipmentNo,
    tags: [shipmentTag(note.shipmentStatus)],
    figures: [],
    by: note.operationPerson,
    at: note.createTime,
    isMoment: true,
    rows: [
      { caption: t('发货时间'), value: note.shipmentDate },
      { caption: t('项目名称'), value: note.projectName },
      { caption: t('客户名称'), value: note.customerName },
      { caption: t('收货地址'), value: note.deliveryAddress },
      { caption: t('收货人'), value: note.deliveryRecipient, isUser: true },
      { caption: t('收货人电话'), value: note.deliveryRecipientPhone },
      { caption: t('备注'), value: note.remark },
    ],
  }
}

/** Who has the goods, and since when. */
export function receiptFacts(note: DeliveryNote): HeaderFacts['rows'] {
  return [
    { caption: t('签收人'), value: note.signer },
    { caption: t('签收人电话'), value: note.signerPhone },
    { caption: t('签收时间'), value: note.signTime },
    { caption: t('签收方式'), value: note.signMethod },
    { caption: t('经办人'), value: note.signOperationPerson, isUser: true },
    { caption: t('签收备注'), value: note.signRemark },
  ]
}

/**
 * The type of `picture` admits only keys of the line that end in "mageUrl", which covers both
 * "ImageUrl" and "imageUrl".
 */
export function lineFacts(line: DeliveryNoteLine, picture: keyof DeliveryNoteLine & `${string}mageUrl`): LineFacts {
  // Captions are paired with values first, so that an empty value drops its caption too: with only
  // `ggxh` filled, one note remains.
  const notes = [['编码', line.hpbm], ['型号', line.ggxh], ['生产厂商', line.sccs]] as const
  return {
    name: line.hpmc,
    picture: line[picture] ?? undefined,
    notes: notes.filter(([, value]) => value).map(([caption, value]) => `${t(caption)}: ${value}`),
    figures: [{ caption: '数量', value: line.msl ?? 0, unit: line.jldw ?? '' }],
  }
}
