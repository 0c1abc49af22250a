import { parseTime } from '@/platform/dates'

export type SortField = 'kwName' | 'kwMsl' | 'lastTime'

export interface LocationSort {
  sortfiled: SortField
  /** Empty: the server's own order. */
  sortrule: '' | 'ascending' | 'descending'
}

/** The first tap on a column sorts it upwards, each further tap turns it round. */
export function sortBy(field: SortField, { sortfiled, sortrule }: LocationSort): LocationSort {
  const isTurned = field === sortfiled && sortrule === 'ascending'
  return { sortfiled: field, sortrule: isTurned ? 'descending' : 'ascending' }
}

/** Today's times are given to the second, older ones as a day. */
export function lastTimeText(time: string | null | undefined, today = new Date()): string {
  if (!time) return ''
  const day = parseTime(time, '{y}-{m}-{d}')!
  return day === parseTime(today, '{y}-{m}-{d}') ? `今天 ${parseTime(time, '{h}:{i}:{s}')}` : day
}
