/*
 * Lists the hosted stock screens by path and joins them to the statistics routes. Inventory and
 * location screens are wrapped together with the environment they need, while pickers and user
 * group screens are loaded as they are. Components and environments stand behind dynamic imports,
 * which keeps them out of the static imports of this table.
 */
import type { Component } from 'vue'
import { statisticsRoutes } from '@/hosted/statistics/routes'
import type { Route } from '@/platform/navigation'
import { withEnvironment } from '@/warehouse/withEnvironment'

type Load = () => Promise<{ default: Component }>

/**
 * `P` keeps each path as a literal type. As a plain `string`, the declaration at the end would let
 * every text pass as a path.
 */
function screen<P extends string>(path: P, title: string, load: Load): Route & { path: P } {
  return { path, title, screen: load }
}

const locations = (load: Load): Load =>
  withEnvironment(load, async () => (await import('./locations/environment')).locationEnvironment)

/**
 * Hands over `useInventoryEnvironment` itself, uncalled, because its `provide` works only during a
 * component's setup.
 */
const inventoryQuery = withEnvironment(
  () => import('@/warehouse/inventory/InventoryQuery.vue'),
  async () => (await import('./inventory/environment')).useInventoryEnvironment,
)

const ownRoutes = [
  screen('/pages/inventoryQuery/inventoryQuery', '库存查询', inventoryQuery),
  screen('/pages/browse/browse', '库位一览', locations(() => import('@/warehouse/locations/LocationOverview.vue'))),
  screen('/pages/browse/detail/detail', '库位详情', locations(() => import('@/warehouse/locations/LocationDetail.vue'))),
  screen('/pages/location/location', '库位管理', locations(() => import('@/warehouse/locations/LocationManagement.vue'))),
  screen('/pages/queryCk/queryCk', '', () => import('./pickers/WarehousePicker.vue')),
  screen('/pages/queryKw/queryKw', '', () => import('./pickers/LocationPicker.vue')),
  screen('/pages/userGroups/userGroups', '', () => import('./userGroups/UserGroup.vue')),
  screen('/pages/userGroups/alter/alter', '', () => import('./userGroups/EditUserGroup.vue')),
  screen('/pages/addUserGroups/addUserGroups', '', () => import('./userGroups/AddUserGroup.vue')),
]

export const routes = [...statisticsRoutes, ...ownRoutes]

/**
 * Makes the paths above known to the navigation types, so a new entry in `ownRoutes` needs no
 * second edit. Those of the statistics routes are not added here.
 */
declare module '@/platform/navigation' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface Paths extends Record<typeof ownRoutes[number]['path'], true> {}
}
