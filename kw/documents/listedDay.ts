import { dayOf } from '@/platform/dates'
import type { Query, QueryInput } from '@/platform/navigation'
import type { Days } from './list/filterFields'

/** Opens a list where a document of this day stands: one that is dated back lies far below the latest. */
export function atDay(date: string): QueryInput {
  const day = dayOf(date)
  return day && day !== dayOf(new Date()) ? { day } : {}
}

export function openedDays(query: Query): Days {
  const day = query.text('day')
  return { from: day, to: day }
}
