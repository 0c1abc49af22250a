import { computed, watch } from 'vue'
import { type Page, type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import type { StatisticsScreen } from './useStatisticsScreen'

/** A list that follows the choices of its screen and loads when the screen is due. */
export function useFiguresList<Row, Choices>(
  screen: StatisticsScreen, pageSize: number, choices: () => Choices, load: (request: PageRequest<Choices>) => Promise<Page<Row>>,
) {
  const current = computed(choices)
  const list = usePagedList(load, { pageSize, filter: current.value })
  let asked: Choices | undefined

  function reload(): void {
    asked = current.value
    void list.reload(asked)
  }

  screen.whenDue(reload)
  watch(current, (chosen) => {
    if (chosen !== asked) reload()
  })
  return list
}
