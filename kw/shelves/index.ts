import { type Component, defineComponent, h } from 'vue'
import { shelfWorks } from './shelfWork'
import ShelfWorkScreen from './ShelfWorkScreen.vue'

export { locationEnvironment } from './locations'

/** The screen for one kind of work at the shelves. */
export function shelfWorkScreen(name: keyof typeof shelfWorks): Component {
  return defineComponent(() => () => h(ShelfWorkScreen, { work: shelfWorks[name] }))
}
