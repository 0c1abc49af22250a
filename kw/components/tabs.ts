import { ChartColumn, House, Package, UserRound } from '@lucide/vue'

/** The screens that the bar at the bottom switches between. */
export const tabs = [
  { url: 'pages/index/index', label: '首页', icon: House },
  { url: 'pages/goods/goods', label: '货品', icon: Package },
  { url: 'pages/Statistics/Statistics', label: '统计', icon: ChartColumn },
  { url: 'pages/Setting/Setting', label: '我的', icon: UserRound },
] as const
