import { computed, nextTick, watch } from 'vue'
import { type Page, type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import type { StatisticsScreen } from './useStatisticsScreen'

/** A list that follows the choices of its screen and loads when the screen is due. */
export function useFiguresList<Row, Choices>(
  screen: Pick<StatisticsScreen, 'whenDue'>, pageSize: number, choices: () => Choices,
  load: (request: PageRequest<Choices>) => Promise<Page<Row>>,
) {
  const current = computed(choices)
  const list = usePagedList(load, { pageSize, filter: current.value })

  screen.whenDue(() => void list.reload(current.value))
  watch(current, (chosen) => {
    if (chosen !== list.filter) void list.reload(chosen)
  })
  return list
}

/** For a tap on what is chosen already: the list begins anew. Another choice does so by itself. */
export async function refresh(list: { loading?: unknown, restart: () => Promise<void> }): Promise<void> {
  await nextTick()
  if (!list.loading) await list.restart()
}
