/*
 * Builds the route table of the hosted statistics, pairing each address with a shared screen and
 * the environment for its kind. Screen code and environment are imported on demand. The addresses
 * also become part of navigation's `Paths`, so the type checker knows them wherever a path is
 * expected.
 */
import type { Component } from 'vue'
import type { Route } from '@/platform/navigation'
import { withEnvironment } from '@/statistics/withEnvironment'
import type { HostedScreen } from './habits'

type Load = () => Promise<{ default: Component }>

/**
 * `P` keeps each address as a literal type; as a plain string it would tell `Paths` nothing about
 * which addresses exist.
 */
function screen<P extends string>(
  path: P, title: string, kind: HostedScreen, load: Load, properties?: Record<string, unknown>,
): Route & { path: P } {
  const environment = async () => {
    const { useHostedEnvironment } = await import('./environment')
    // Hands over a function instead of the environment itself, which registers watchers and so
    // must be created during the screen's setup.
    return () => useHostedEnvironment(kind)
  }
  return { path, title, screen: withEnvironment(load, environment, properties) }
}

/**
 * Shared by four routes that differ only in title and in `type`, 1 to 4.
 */
const analysis: Load = () => import('@/statistics/analysis/AnalysisScreen.vue')

/** The statistics, which all front ends of host apps have. Whatever has no route of its own leads to the first. */
export const statisticsRoutes = [
  screen('/', '仓库概况', 'overview', () => import('@/statistics/overview/WarehouseOverview.vue')),
  screen('/pages/store/store', '仓库概况', 'overview', () => import('@/statistics/overview/WarehouseOverview.vue')),
  screen('/pages/entry/entry', '入库分析', 'analysis', analysis, { type: 1 }),
  screen('/pages/goOut/goOut', '出库分析', 'analysis', analysis, { type: 2 }),
  screen('/pages/sale/sale', '销售分析', 'analysis', analysis, { type: 3 }),
  screen('/pages/order/order', '采购分析', 'analysis', analysis, { type: 4 }),
  screen('/pages/ranking/ranking', '', 'ranking', () => import('@/statistics/details/RankingScreen.vue')),
  screen('/pages/goodsType/goodsType', '货品类型分布', 'goodsTypes', () => import('@/statistics/details/GoodsTypesScreen.vue')),
  screen('/pages/everyDayDetail/everyDayDetail', '每日详情', 'periods', () => import('@/statistics/details/PeriodsScreen.vue')),
  screen('/pages/store/goodRank/goodRank', '货品排行', 'goodsRanking', () => import('@/statistics/overview/GoodsRankingScreen.vue')),
  screen('/pages/orderType/orderType', '', 'documentTypes', () => import('@/statistics/details/DocumentTypesScreen.vue')),
]

declare module '@/platform/navigation' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface Paths extends Record<typeof statisticsRoutes[number]['path'], true> {}
}
