import { type Component, provide } from 'vue'
import { withProperties } from '@/platform/navigation/withProperties'
import type { Environment } from './environment'

type Screen = () => Promise<{ default: Component }>

/**
 * A screen of `statistics/` as a route of a front end. `environment` fetches the function that makes the environment in the
 * setup of each screen.
 */
export function withEnvironment(
  screen: Screen, environment: () => Promise<() => Environment>, properties: Record<string, unknown> = {},
): Screen {
  return withProperties(screen, async () => {
    const [useEnvironment, { environmentKey }] = await Promise.all([environment(), import('./environment')])
    return () => {
      provide(environmentKey, useEnvironment())
      return properties
    }
  })
}
