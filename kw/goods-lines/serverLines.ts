import type { Id } from '@/kw/api/types'
import { t } from '@/kw/locale'
import { plainTime } from '@/platform/dates'
import type { CustomValues, DocumentLine, Goods, ServerRow } from './documentLine'

/**
 * Where lines come in and go out. Operations spell the same field in several ways; inside it has one name. Of several
 * spellings in a row the first one with a value counts.
 */
const GOODS_NAMES = {
  hpmc: ['HPMC', 'hpmc'], hpbm: ['HPBM', 'hpbm'], ggxh: ['GGXH', 'ggxh'], sccs: ['SCCS', 'sccs'], txm: ['txm'],
  hplb: ['LBS', 'lbs', 'hplbName'],
  jldw: ['JLDW', 'jldw'], jldw2: ['JLDW2', 'jldW2', 'jldw2'], bigNum: ['BigNum', 'bigNum'],
  movedId: ['movedId'], kcsl: ['kwsmsl', 'kcsl', 'dqkc', 'lymsl'], canUseKcsl: ['canUseKcsl', 'canusekc', 'canusekcsl'],
  hpsx: ['HPSX', 'hpsx'], hpxx: ['HPXX', 'hpxx', 'stocklower'], rkckj: ['cbj', 'RKCKJ', 'rkckj'], ckckj: ['CKCKJ', 'ckckj'],
  cklimitmsl: ['cklimitmsl'], remaincklimit: ['remaincklimit'],
  isStartBatch: ['isStartBatch'], isNeedSerialNo: ['IsNeedSerialNo', 'isNeedSerialNo'],
  imageUrl: ['ImageURL', 'imageURL', 'imageurl', 'CompressImageURL', 'compressImageURL', 'compressurl'],
  thumbnailUrl: ['CompressImageURL', 'compressImageURL', 'compressurl'],
} satisfies Partial<Record<keyof Goods, string[]>>

const LINE_NAMES = {
  msl: ['msl'], dj: ['dj'], zj: ['zj'], taxRate: ['taxrate', 'taxRate'], taxdj: ['taxdj'], taxzj: ['taxzj'],
  kws: ['KWS', 'kws'], kwkcsl: ['kwsmsl'], batchcode: ['batchcode'], serialNos: ['SerialNos', 'serialNos'],
  projectid: ['projectid'], projectName: ['projectName', 'projectname'], bz: ['bz', 'notes', 'note'], hpd_id: ['hpd_id'], cost: ['cbj'],
  requiredetailid: ['requiredetailid', 'requireDetailid'], remainmsl: ['remainmsl'],
} satisfies Partial<Record<keyof DocumentLine, string[]>>

/** What no server hears of. */
const INNER_FIELDS = {
  shownFields: undefined, goodsCustom: undefined, locationsIn: undefined, agreed: undefined, ownProject: undefined,
} satisfies Partial<DocumentLine>

/** Texts, numbers (f) and dates (d) that companies add. */
const CUSTOM_PLACES = ['1', '2', '3', '4', '5', '6', '7', '8', 'f1', 'f2', 'd1', 'd2']
const SENT_PLACES = {
  res: ['1', '2', '3', '4', '5', '6', '7', '8', 'f1', 'f2'],
  Res: ['1', '2', '3', '4', '5', '6', 'f1', 'f2'],
  movedRes: ['1', '2', '3', '4', '5', '6', 'f1', 'f2'],
  hpRes: ['1', '2', '3', '4', '5', '6', 'd1', 'd2'],
}

/** What the names of the company's own fields begin with: in stock documents, in orders, in transfers. */
type CustomPrefix = 'Res' | 'res' | 'movedRes'

/** An item out of a row of any goods query. */
export function readGoods(row: ServerRow): Goods {
  return {
    ...read(row, GOODS_NAMES),
    hpid: Number(row.hpid ?? row.id),
    shownFields: shownFields(row),
    goodsCustom: customIn(row, 'res'),
  }
}

/** A line out of a stored document, whose warehouse its locations and its stock belong to. */
export function readLine(row: ServerRow, prefix: CustomPrefix, warehouse?: Id): DocumentLine {
  return {
    msl: null,
    taxRate: null,
    ...read(row, { ...GOODS_NAMES, ...LINE_NAMES }),
    hpid: Number(row.hpid) || 0,
    locationsIn: warehouse,
    isbckkc: Boolean(warehouse),
    shownFields: shownFields(row),
    custom: customIn(row, prefix),
    goodsCustom: customIn(row, 'HpRes'),
    record: row,
  }
}

/** Stock documents take it back only where the server itself has called it `txm`. */
export function barcodeOf({ txm, record = {} }: DocumentLine): string {
  return String([txm, record.HPTM, record.hptm].find(hasValue) ?? '')
}

/** What every document says of the goods of a line. */
export function goodsBody({ hpid, hpmc = '', hpbm = '', ggxh = '', jldw = '' }: Goods) {
  return { hpid, hpmc, hpbm, ggxh, jldw }
}

/** What it costs, as stock documents and orders say it. */
export function amountsBody({ dj, zj, taxRate, taxdj, taxzj }: DocumentLine) {
  return { dj: dj ?? '', zj: zj ?? 0, taxrate: taxRate ?? 0, taxdj: taxdj ?? 0, taxzj: taxzj ?? 0 }
}

/** The company's own fields of a line; empty ones are sent, too. */
export function customBody(custom: CustomValues = {}, prefix: keyof typeof SENT_PLACES): CustomValues {
  return Object.fromEntries(SENT_PLACES[prefix].map((place) => [prefix + place, custom[`res${place}`] ?? '']))
}

/** All that the server had told, under its own names, with what was entered since: so orders are sent. */
export function wholeLineBody({ record = {}, custom, ...fields }: DocumentLine): ServerRow {
  const names: Record<string, string[]> = { ...GOODS_NAMES, ...LINE_NAMES }
  const entered = Object.entries({ ...fields, ...INNER_FIELDS })
    .map(([field, value]) => [names[field]?.find((name) => name in record) ?? field, value])
  return { ...record, ...Object.fromEntries(entered), id: undefined, ...customBody(custom, 'res') }
}

/** One line for each storage location, each with the prices and amounts of the whole. */
export function splitByLocation(lines: DocumentLine[]): DocumentLine[] {
  return lines.flatMap((line) => {
    if (!line.kwArr || line.kwArr.length < 2) return line
    return line.kwArr.map(({ name, msls }) => ({ ...line, kws: name, msl: msls ?? 0 }))
  })
}

/** Only what the row says something about. */
function read(row: ServerRow, names: Record<string, string[]>): object {
  return Object.fromEntries(Object.entries(names).flatMap(([field, spellings]) => {
    const spelling = spellings.find((name) => hasValue(row[name]))
    return spelling ? [[field, row[spelling]]] : []
  }))
}

function customIn(row: ServerRow, prefix: string): CustomValues {
  return Object.fromEntries(CUSTOM_PLACES.flatMap((place) => {
    const value = row[prefix + place]
    return hasValue(value) ? [[`res${place}`, value]] : []
  })) as CustomValues
}

/** What a person holds also has a code of its own. */
function shownFields(row: ServerRow): string[] {
  const code = row.movedId && row.code ? [`${t('资产编码')}:${String(row.code)}`] : []
  return [...code, ...[1, 2, 3].flatMap((place) => {
    const [caption, value] = [row[`hpres${place}Name`], row[`hpres${place}`]]
    return caption && value ? [`${String(caption)}:${plainTime(value)}`] : []
  })]
}

function hasValue(value: unknown): boolean {
  return value !== undefined && value !== null && value !== ''
}
