import { type Component, defineComponent, h, provide } from 'vue'
import { environmentKey } from '@/statistics/environment'

type Screen = () => Promise<{ default: Component }>

/** A screen of `statistics/`, as a route of the full client. */
export function inFullClient(screen: Screen, properties: Record<string, unknown> = {}): Screen {
  return async () => {
    const [{ default: Content }, { environment }] = await Promise.all([screen(), import('./environment')])
    return {
      default: defineComponent(() => {
        provide(environmentKey, environment)
        return () => h(Content, properties)
      }),
    }
  }
}
