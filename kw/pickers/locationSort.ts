import { parseTime } from '@/platform/dates'

export interface Sort<Field extends string> {
  sortfiled: Field
  /** Empty: the server's own order. */
  sortrule: '' | 'ascending' | 'descending'
}

export type LocationSort = Sort<'kwName' | 'kwMsl' | 'lastTime'>

/** The first tap on a column sorts it upwards, each further tap turns it round. */
export function sortBy<Field extends string>(field: Field, tapped?: Sort<Field>): Sort<Field> {
  const isTurned = field === tapped?.sortfiled && tapped.sortrule === 'ascending'
  return { sortfiled: field, sortrule: isTurned ? 'descending' : 'ascending' }
}

/** Today's times are given to the second, older ones as a day. */
export function lastTimeText(time: string | null | undefined, today = new Date()): string {
  if (!time) return ''
  const day = parseTime(time, '{y}-{m}-{d}')!
  return day === parseTime(today, '{y}-{m}-{d}') ? `今天 ${parseTime(time, '{h}:{i}:{s}')}` : day
}
