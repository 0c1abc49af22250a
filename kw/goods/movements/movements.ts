import type { GoodsMovementRow } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import { isRefused } from '@/kw/company/rights'
import { captionFinder } from '@/kw/forms/customFields'
import { t } from '@/kw/locale'
import { parseTime } from '@/platform/dates'
import { isInWeCom } from '@/platform/workPlatforms'
import { customFields, type Field } from '../fields'

const MovementKind = { count: 0, in: 1, out: 2 } as const

type Movement = Pick<GoodsMovementRow, 'mdtype' | 'opratetype'>

/** Whether goods came in or went out; a stock count that found no difference did neither. */
export function directionOf({ mdtype, opratetype }: Movement): 'in' | 'out' | undefined {
  if (mdtype === MovementKind.in || mdtype === MovementKind.count && opratetype === '盈') return 'in'
  if (mdtype === MovementKind.out || mdtype === MovementKind.count && opratetype === '亏') return 'out'
  return undefined
}

/** What a card calls the movement: "入", "出", and for a stock count what it has found. */
export function markOf({ mdtype, opratetype }: Movement): string {
  if (mdtype === MovementKind.count) return opratetype || '盘'
  return mdtype === MovementKind.in ? '入' : mdtype === MovementKind.out ? '出' : opratetype ?? ''
}

/** Price and amount, as far as the user may know them; stock counts and companies that keep quantities only have none. */
export function pricesOf({ mdtype, dj, zj }: GoodsMovementRow): { dj: number | string, zj: number | string } | undefined {
  if (mdtype !== MovementKind.in && mdtype !== MovementKind.out || companySettings().isQuantityOnly) return undefined
  if (isRefused(mdtype === MovementKind.in ? 'seeStockInPrices' : 'seeStockOutPrices')) return { dj: '****', zj: '****' }
  return { dj: dj ?? '', zj: zj ?? '' }
}

export function movementFields(row: GoodsMovementRow, captions: CustomFieldRow[]): Field[] {
  return [
    { caption: t('单据日期'), value: parseTime(row.mvddt) },
    { caption: t('单据单号'), value: row.mvddh },
    { caption: t('仓库'), value: row.ckname },
    { caption: t('库位'), value: row.kws },
    { caption: t('单据类型'), value: row.dactype },
    { caption: t(isInWeCom() ? '业务部门' : '部门'), value: row.depname },
    { caption: t('往来单位'), value: row.dwname },
    { caption: t(row.opratetype === '出' ? '收货人' : '交货人'), value: row.lyr },
    { caption: t('联系电话'), value: row.tel },
    { caption: t('经办人'), value: row.jbr },
    { caption: t('归属项目'), value: row.projectid !== 0 && row.projectname },
    { caption: t('订单号'), value: row.orderindex },
    ...customFields(row, captionFinder(captions, 'crk'), { 文本型: ['mres', 8] }),
    ...customFields(row, captionFinder(captions, 'crkInfo'), { 文本型: ['dres', 6], 数字型: ['dresf', 2] }),
    { caption: t('单据备注'), value: row.note },
    { caption: t('明细备注'), value: row.dnote },
  ]
}
