import type { Component } from 'vue'
import { withProperties } from '@/platform/navigation/withProperties'

type Screen = () => Promise<{ default: Component }>

/**
 * A screen of `warehouse/` as a route of a front end. `environment` fetches the function that makes the environment in the
 * setup of each screen.
 */
export function withEnvironment(screen: Screen, environment: () => Promise<() => object>): Screen {
  return withProperties(screen, async () => {
    const useEnvironment = await environment()
    return () => ({ environment: useEnvironment() })
  })
}
