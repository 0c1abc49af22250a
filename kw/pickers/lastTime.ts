import { t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'

/** Today's times are given to the second, older ones as a day. */
export function lastTimeText(time: string | null | undefined, today = new Date()): string {
  if (!time) return ''
  const day = dayOf(time)
  return day === dayOf(today) ? `${t('今天')} ${parseTime(time, '{h}:{i}:{s}')}` : day
}
