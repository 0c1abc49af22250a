import { fieldTexts } from '@/kw/forms/customFields'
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

export interface TransferHeader {
  /** The day, without leading zeros. */
  mvdt: string
  /** Empty lets the server number the transfer. */
  mvdh: string
  /** Which side may be a warehouse that the user has no rights in: 0 the one that gets the goods, 1 the one that gives them. */
  type: 0 | 1
  from: Choice
  to: Choice
  jbr: string
  bz: string
  /** `res1` to `res8`. */
  custom: Record<string, string>
}

const CUSTOM_KEYS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8']

export function newTransfer(): NewTransfer {
  return {
    header: {
      mvdt: shortToday(), mvdh: '', type: 0, from: noChoice, to: noChoice, jbr: '', bz: '',
      custom: fieldTexts(CUSTOM_KEYS),
    },
    lines: [],
    pictures: [],
  }
}

/** The transfer as the server takes it: quantities only. Its locations are chosen when the goods leave and arrive. */
export function transferBody({ header, lines }: Pick<NewTransfer, 'header' | 'lines'>) {
  const { mvdt, mvdh, from, to, jbr, bz, custom } = header
  return {
    mvdt,
    mvdh,
    outckname: from.name,
    outckid: from.id,
    inckname: to.name,
    inckid: to.id,
    jbr,
    bz,
    acstatus: 0,
    ...custom,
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

/** A transfer that is made from a demand. Who handles it is not asked there. */
export function convertedBody({ mvdt, mvdh, from, to, bz, custom }: TransferHeader, lines: ServerRow[]) {
  return {
    docType: 2,
    mvdt,
    orderIndex: mvdh,
    inckid: to.id,
    inckname: to.name,
    outckid: from.id,
    outckname: from.name,
    note: bz,
    ...custom,
    requireOrderChangeComfirmDetailRequests: lines,
  }
}
