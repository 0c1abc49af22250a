import { type Component, defineComponent, h, provide } from 'vue'
import { type Environment, environmentKey } from './environment'

type Screen = () => Promise<{ default: Component }>

/**
 * A screen of `statistics/` as a route of a front end. `environment` fetches the function that makes the environment in the
 * setup of each screen.
 */
export function withEnvironment(
  screen: Screen, environment: () => Promise<() => Environment>, properties: Record<string, unknown> = {},
): Screen {
  return async () => {
    const [{ default: Content }, useEnvironment] = await Promise.all([screen(), environment()])
    return {
      default: defineComponent(() => {
        provide(environmentKey, useEnvironment())
        return () => h(Content, properties)
      }),
    }
  }
}
