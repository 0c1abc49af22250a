import { statisticsRoutes } from '@/hosted/statistics/routes'

export const routes = [
  ...statisticsRoutes,
]
