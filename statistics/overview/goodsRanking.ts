import type { GoodsRankRow } from '@/kw/api/statisticsApi'
import { question, type Warehouse } from '../environment'
import { cellFigure } from '../figures'

export type GoodsSort = 'msl' | 'zj'

/** What a warehouse holds, the most or the most valuable first. */
export function goodsRanking(choice: { ckid: Warehouse['ckid'], sortfiled: GoodsSort }, page = 1, pageSize = 10) {
  return question('appckinfohprank', { ...choice, sortrule: 'descending', pageindex: page, pagesize: pageSize })
}

export function sortColumns(hasAmounts: boolean): [field: GoodsSort, caption: string][] {
  return hasAmounts ? [['msl', '数量'], ['zj', '金额']] : [['msl', '数量']]
}

/** An item as `GoodsRow` shows it. */
export function figuresOf({ hpmc, hpbm, msl, zj }: GoodsRankRow, hasAmounts: boolean) {
  return { name: hpmc, code: hpbm, value: cellFigure(msl || 0), second: hasAmounts ? cellFigure(zj || 0) : undefined }
}
