import { computed, watch } from 'vue'
import { type Page, type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import { useEnvironment } from './environment'
import type { StatisticsScreen } from './useStatisticsScreen'

interface Place extends Pick<StatisticsScreen, 'whenDue'> {
  /** False while another list stands in its place: it waits until somebody turns to it. */
  isShown?: () => boolean
}

/** A list that follows the choices of its screen and loads when the screen is due. */
export function useFiguresList<Row, Choices>(
  { whenDue, isShown = () => true }: Place, pageSize: number, choices: () => Choices,
  load: (request: PageRequest<Choices>) => Promise<Page<Row>>,
) {
  const current = computed(choices)
  const list = usePagedList(load, { pageSize, filter: current.value })
  const { account } = useEnvironment()
  let askedFor: string | undefined

  whenDue(ask)
  watch([current, isShown], ask)

  function ask(): void {
    // A choice made on another screen is heard of twice: as such, and when this one shows again.
    const isAsked = list.loading === 'start' && list.filter === current.value && askedFor === account()
    if (!isShown() || isAsked) return
    askedFor = account()
    void list.reload(current.value)
  }

  return list
}
