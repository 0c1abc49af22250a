import { ownTexts } from '@/kw/forms/customFields'
import { type Choice, noChoice } from '@/kw/forms/formFields'
import { customBody, type DocumentLine, goodsBody, type ServerRow } from '@/kw/goods-lines'
import type { ImageItem } from '@/kw/pictures'
import { shortToday } from '@/platform/dates'

/** A transfer while it is being entered. */
export interface NewTransfer {
  header: TransferHeader
  lines: DocumentLine[]
  pictures: ImageItem[]
}

interface TransferHeader {
  /** The day, without leading zeros. */
  date: string
  /** Empty lets the server number the transfer. */
  number: string
  /** Which side may be a warehouse that the user has no rights in: 0 the one that gets the goods, 1 the one that gives them. */
  type: 0 | 1
  from: Choice
  to: Choice
  handler: string
  remark: string
  /** `res1` to `res8`. */
  custom: Record<string, string>
}

export function newTransfer(): NewTransfer {
  return {
    header: {
      date: shortToday(), number: '', type: 0, from: noChoice, to: noChoice, handler: '', remark: '',
      custom: ownTexts('db'),
    },
    lines: [],
    pictures: [],
  }
}

/** What all transfers say in the same words, also those that are made from a demand. */
function commonBody({ date, from, to, handler, custom }: TransferHeader) {
  return {
    mvdt: date, outckname: from.name, outckid: from.id, inckname: to.name, inckid: to.id, jbr: handler, ...custom,
  }
}

/** The transfer as the server takes it: quantities only. Its locations are chosen when the goods leave and arrive. */
export function transferBody({ header, lines }: Pick<NewTransfer, 'header' | 'lines'>) {
  return {
    ...commonBody(header),
    mvdh: header.number,
    bz: header.remark,
    acstatus: 0,
    transdetail: lines.map((line) => ({
      ...goodsBody(line),
      currKc: line.kcsl ?? 0,
      msl: line.msl ?? 0,
      bz: line.bz ?? '',
      jldW2: line.jldw2 ?? '',
      did: 0,
      ...customBody(line.custom, 'movedRes'),
      kws: '',
      outkws: '',
      inkws: '',
      batchcode: line.batchcode ?? '',
    })),
  }
}

/** A transfer that is made from a demand. */
export function convertedBody(header: TransferHeader, lines: ServerRow[]) {
  return {
    ...commonBody(header),
    docType: 2,
    orderIndex: header.number,
    note: header.remark,
    requireOrderChangeComfirmDetailRequests: lines,
  }
}
