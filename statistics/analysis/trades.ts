import type { SortField } from '../choices'
import { question } from '../environment'

interface Choice { ckid: number | string, timetype: number, statisticstype: number }

/** Period, grouping and order of a ranking, as screens hand them on. */
export interface RankingView { timetype: number, statisticstype: number, sortfiled: SortField }

export function withoutAmounts(view: RankingView): RankingView {
  return view.sortfiled === 'amount' ? { ...view, sortfiled: 'msl' } : view
}

interface RankingChoice extends Choice, RankingView { pageindex: number, pagesize: number }

const sortrule = 'descending'

/** `rkcktype` 1 is what came in, 2 what went out. */
const moved = (rkcktype: 1 | 2) => ({
  trend: (choice: Choice) => question('apprkckinfotendencyanalyse', { rkcktype, ...choice }),
  ranking: (choice: RankingChoice) => question('apprkckhprank', { rkcktype, sortrule, ...choice }),
})

/** `saletype` 1 is what was bought, 2 what was sold. */
const ordered = (saletype: 1 | 2) => ({
  trend: (choice: Choice) => question('appsaleinfotendecncyanalyse', { saletype, ...choice }),
  ranking: (choice: RankingChoice) => question('salehprank', { saletype, sortrule, ...choice }),
})

/** What can be analysed, by the `type` with which other screens and the daily details name it. */
export const trades = {
  1: {
    title: '入库分析', caption: '入库', rankingTitle: '入库排行', groupings: ['货品', '类型', '往来单位'], ...moved(1),
  },
  2: {
    title: '出库分析', caption: '出库', rankingTitle: '出库排行', groupings: ['货品', '类型', '往来单位'], ...moved(2),
  },
  3: { title: '销售分析', caption: '销售', rankingTitle: '销售排行', groupings: ['货品', '客户', '部门', '销售员'], ...ordered(2) },
  4: { title: '采购分析', caption: '采购', rankingTitle: '采购排行', groupings: ['货品', '供应商', '部门'], ...ordered(1) },
} as const

export type TradeType = keyof typeof trades

/** The `type` of an address; what came in, unless it names another one. */
export function tradeTypeOf(type: number | undefined): TradeType {
  return type !== undefined && type in trades ? type as TradeType : 1
}
