import { type Component, defineComponent, h } from 'vue'

type Screen = () => Promise<{ default: Component }>

/**
 * A screen of `warehouse/` as a route of a front end. `environment` fetches the function that makes the environment in the
 * setup of each screen.
 */
export function withEnvironment(screen: Screen, environment: () => Promise<() => object>): Screen {
  return async () => {
    const [{ default: Content }, useEnvironment] = await Promise.all([screen(), environment()])
    return {
      default: defineComponent(() => {
        const properties = { environment: useEnvironment() }
        return () => h(Content, properties)
      }),
    }
  }
}
