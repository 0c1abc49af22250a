/** The server's codes count through these lists. */
export const periods = ['今日', '昨日', '本周', '上周', '本月', '上月', '今年'] as const

export type SortField = 'msl' | 'amount' | 'count'

export const sortFields: Record<SortField, string> = { msl: '数量', amount: '金额', count: '单据数' }

export const measures = ['单据数', '数量', '金额'] as const

export type Measure = typeof measures[number]
