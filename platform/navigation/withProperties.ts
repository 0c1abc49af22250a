import { type Component, defineComponent, h } from 'vue'

type Load = () => Promise<{ default: Component }>

/**
 * A screen that gets properties from its route. `prepare` is fetched beside the screen, and gives the function that makes
 * them in its setup.
 */
export function withProperties(screen: Load, prepare: () => Promise<() => object>): Load {
  return async () => {
    const [{ default: Screen }, useProperties] = await Promise.all([screen(), prepare()])
    return {
      default: defineComponent(() => {
        const properties = useProperties()
        return () => h(Screen, properties)
      }),
    }
  }
}
