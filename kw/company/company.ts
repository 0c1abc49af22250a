import { queryglobal } from '@/kw/api/goodsApi'
import { changeProfile } from '@/kw/api/session'
import { queryckconf } from '@/kw/api/shelfApi'
import type { GlobalSettingRow } from '@/kw/api/types'
import { readStored, store } from '@/platform/storage'

/** Decimal places of quantities, prices and amounts, by the fields of a document line that they round. */
export interface DecimalLimit {
  msl: number
  dj: number
  zj: number
}

export interface CompanySettings {
  hasTax: boolean
  hasBatches: boolean
  /** Costing by quantity only: no prices and amounts anywhere. */
  isQuantityOnly: boolean
  /** Stock leaves at cost price: stock-out lines have no price of their own. */
  isOutAtCostPrice: boolean
  /** The same goods may stand on several lines of a document. */
  mayRepeatGoods: boolean
  /** Whether goods need them when they come in and when they go out. */
  serialNumbers: { in: boolean, out: boolean }
  hasSerialNumbers: boolean
  hasAvailableStock: boolean
  /** What happens when more goes out than a location holds. */
  negativeStock: 'ask' | 'forbid' | 'allow'
  /** How a scanned code is cut into goods code and quantity; positions count from 1 and are texts, as stored. */
  barcode: {
    isCut: boolean
    goodsStart: string
    goodsEnd: string
    quantityStart: string
    quantityEnd: string
  }
  needsWatermark: boolean
  hasDocumentAudit: boolean
}

const STORAGE_KEY = 'queryglobal'

let readText: string | undefined
let readRows: GlobalSettingRow[] = []

/** Switches that the profile tells, too, as they stood at the sign-in. */
const switchesOfProfile = [
  ['isStartRkCheck', '入库单据审核', '全局参数'],
  ['isStartCkCheck', '出库单据审核', '全局参数'],
  ['isStartRkComfirm', '入库单据确认', '全局设置'],
  ['isStartCkComfirm', '出库单据确认', '全局设置'],
  ['isprojectmanagement', '项目管理', '全局设置'],
] as const

/** Fetches the company's settings and keeps them for all screens. */
export async function refreshCompanySettings(): Promise<void> {
  const { data } = await queryglobal()
  const before = settingRows()
  store(STORAGE_KEY, JSON.stringify(data.resData.rows))
  const known = switchesOfProfile.filter(([, itemID, gid]) => companySetting(itemID, gid) !== undefined)
  changeProfile({
    ...Object.fromEntries(known.map(([flag, itemID, gid]) => [flag, isSwitchedOn(itemID, gid)])),
    // Whoever has changed them may have switched what only the profile tells, too.
    ...before.length > 0 && before !== settingRows() && { outdatedAt: Date.now() },
  })
}

/** Finds out whether the company uses storage locations by now. Without an answer, the last one holds. */
export async function refreshLocationSwitch(): Promise<void> {
  const reply = await queryckconf().catch(() => undefined)
  if (reply) changeProfile({ isstratkw: reply.data.resData.isstartkw })
}

/** The value of one setting as stored, or nothing when the company has none. Some settings are known by name alone. */
export function companySetting(itemID: string, gid?: string): string | undefined {
  return valueIn(settingRows(), itemID, gid)
}

export function isSwitchedOn(itemID: string, gid: string): boolean {
  return companySetting(itemID, gid) === '1'
}

let settings: { rows: GlobalSettingRow[], say: CompanySettings } | undefined

/** A tap on "+" asks for them several times: they are put together anew only where a setting has changed. */
export function companySettings(): CompanySettings {
  const rows = settingRows()
  if (settings?.rows !== rows) settings = { rows, say: settingsIn(rows) }
  return settings.say
}

function settingsIn(rows: GlobalSettingRow[]): CompanySettings {
  const value = (gid: string | undefined, itemID: string) => valueIn(rows, itemID, gid)
  return {
    hasTax: value('全局设置', '税率') === '1',
    hasBatches: value('全局设置', '批次') === '1',
    isQuantityOnly: value('财务信息', '成本算法') === '2',
    isOutAtCostPrice: value('全局设置', '成本价出库') === '1',
    mayRepeatGoods: (value(undefined, '禁止明细货品重复') ?? '0') !== '0',
    ...serialNumbersIn(rows),
    hasAvailableStock: value('参数设置', '启用可用库存') === '1',
    negativeStock: ({ 1: 'forbid', 2: 'allow' } as const)[value(undefined, '禁止负库存') ?? ''] ?? 'ask',
    barcode: {
      isCut: value('条码识别', '匹配方式') === '2',
      goodsStart: value('条码识别', '货品开始') ?? '',
      goodsEnd: value('条码识别', '货品截止') ?? '',
      quantityStart: value('条码识别', '数量开始') ?? '',
      quantityEnd: value('条码识别', '数量截止') ?? '',
    },
    needsWatermark: value('全局参数', '出入库图片') === '1',
    hasDocumentAudit: value('全局参数', '单据审核') === '1',
  }
}

/**
 * There is one row for both directions, or one for each. Their names say whether they are on; a row that is off switches
 * off those before it.
 */
function serialNumbersIn(rows: GlobalSettingRow[]): Pick<CompanySettings, 'serialNumbers' | 'hasSerialNumbers'> {
  const own = rows.filter(({ gid }) => gid === '是否启用序列号')
  const on = own.slice(own.findLastIndex(({ itemID }) => String(itemID) !== '1') + 1)
  const holdsFor = (direction: 1 | 2) => on.some(({ ord }) => [direction, 3].includes(Number(ord)))
  return { serialNumbers: { in: holdsFor(1), out: holdsFor(2) }, hasSerialNumbers: on.length > 0 || own.length === 0 }
}

/**
 * Lists round to whole numbers where the company has set nothing, the entry of a line to two places; what is carried
 * from one place to another stays as exact as it lies there.
 */
export function decimalLimit(missing: 0 | 2 | 8 = 0): DecimalLimit {
  const places = (itemID: string) => {
    const value = companySetting(itemID)
    return value !== undefined && /^[0-8]$/.test(value) ? Number(value) : missing
  }
  return { msl: places('数量小数位数'), dj: places('单价小数位数'), zj: places('小数位数') }
}

function valueIn(rows: GlobalSettingRow[], itemID: string, gid?: string): string | undefined {
  const row = rows.findLast((candidate) => candidate.itemID === itemID && (gid === undefined || candidate.gid === gid))
  return row?.itemV == null ? undefined : String(row.itemV)
}

/** Screens ask for settings at every rounding, so the list is read again only when it has changed. */
export function settingRows(): GlobalSettingRow[] {
  const stored = readStored<unknown>(STORAGE_KEY)
  const text = typeof stored === 'string' ? stored : JSON.stringify(stored)
  if (text !== readText) {
    readText = text
    readRows = parseRows(text)
  }
  return readRows
}

function parseRows(text: string | undefined): GlobalSettingRow[] {
  try {
    const rows: unknown = JSON.parse(text ?? '[]')
    return Array.isArray(rows) ? rows.filter((row) => typeof row === 'object' && row !== null) : []
  } catch {
    return []
  }
}
