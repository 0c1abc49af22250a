import { t } from '@/kw/locale'
import type { DocumentLine, Rate } from '../documentLine'

/** What a line must say before its document takes it. */
interface LineDemands {
  isStockCount: boolean
  batch: boolean
  location: boolean
  /** Its price and its amount. */
  amounts: boolean
  /** What speaks against the batch that it names. */
  objection?: string
}

/** The first thing that is missing, in the words that the user reads. */
export function missingEntry(line: DocumentLine, demands: LineDemands): string | undefined {
  if (demands.batch && !line.batchcode) return '请选择批次'
  if (demands.objection) return demands.objection
  if (demands.location && !line.kws) return '请选择库位'
  const hasQuantity = line.msl != null && (demands.isStockCount || line.msl > 0)
  if (!hasQuantity) return '请填写数量'
  return demands.amounts ? missingAmount(line) : undefined
}

/** The same for goods that somebody has described. */
export function missingInDescription(line: DocumentLine, needsAmounts: boolean): string | undefined {
  const isBegun = Boolean(line.hpmc?.trim() || line.jldw?.trim())
  if (isBegun && !line.msl) return '请输入货品数量'
  if (!line.hpmc?.trim()) return '请输入货品名称'
  if (!line.jldw?.trim()) return '请输入计量单位'
  return needsAmounts ? missingAmount(line) : undefined
}

function missingAmount({ dj, zj }: DocumentLine): string | undefined {
  if (dj == null) return '请填写单价'
  return zj == null ? '请填写金额' : undefined
}

/** Taxed prices without a rate would be stored as if there were no tax. */
export function lacksRate({ taxRate, taxdj, taxzj }: DocumentLine): boolean {
  return taxRate == null && Boolean(taxdj) && Boolean(taxzj)
}

interface RateEntry {
  rate: Rate
  isRefused: boolean
}

/** A tax rate is a whole number from 0 to 100. */
export function typedRate(text: string): RateEntry {
  const isRefused = !/^(0|[1-9]\d?|100)$/.test(text)
  const rate = Number.parseFloat(text)
  return { rate: Number.isNaN(rate) ? null : Math.min(rate, 100), isRefused }
}

export function serialNumbersText(serialNos: string[] = []): string {
  return serialNos.length > 1 ? `${serialNos[0]}${t('等')}${serialNos.length}${t('个序列号')}` : serialNos[0] ?? ''
}
