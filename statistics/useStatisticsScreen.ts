import { inject, type InjectionKey, onBeforeUnmount, onMounted, provide, type Ref, shallowRef } from 'vue'
import { t } from '@/kw/locale'
import { useEnvironment, type Warehouse } from './environment'

export interface StatisticsScreen {
  warehouse: Ref<Warehouse>
  chooseWarehouse: () => void
  /** Runs whenever the screen's figures are due, for as long as the calling component lives. */
  whenDue: (load: () => void) => void
}

const screenKey: InjectionKey<StatisticsScreen> = Symbol('statistics screen')

/** One warehouse, and one moment to load, for all sections of a screen. */
export function useStatisticsScreen(start?: Partial<Warehouse>): StatisticsScreen {
  const warehouse = shallowRef<Warehouse>({ ckid: start?.ckid ?? 0, ckName: start?.ckName || t('所有仓库') })
  const loads = new Set<() => void>()
  let hasBeenDue = false

  const chooseWarehouse = useEnvironment().attend({
    warehouse,
    load() {
      hasBeenDue = true
      loads.forEach((load) => load())
    },
  })

  function whenDue(load: () => void): void {
    onMounted(() => {
      loads.add(load)
      if (hasBeenDue) load()
    })
    onBeforeUnmount(() => loads.delete(load))
  }

  const screen = { warehouse, chooseWarehouse, whenDue }
  provide(screenKey, screen)
  return screen
}

export function useScreenAround(): StatisticsScreen {
  return inject(screenKey)!
}
