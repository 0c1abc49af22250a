const WEEKDAYS = ['日', '一', '二', '三', '四', '五', '六']

/**
 * A date in local time, written by a template such as "{y}-{m}-{d} {h}:{i}:{s}" ("{a}" is the weekday). Takes what
 * servers send: date texts, or seconds or milliseconds since 1970 as number or text.
 */
export function parseTime(
  time?: Date | number | string | null,
  template = '{y}-{m}-{d} {h}:{i}:{s}',
): string | null {
  if (time == null) return null
  const date = toDate(time)
  const fields: Record<string, number> = {
    y: date.getFullYear(),
    m: date.getMonth() + 1,
    d: date.getDate(),
    h: date.getHours(),
    i: date.getMinutes(),
    s: date.getSeconds(),
  }
  return template.replace(/\{[ymdhisa]*([ymdhisa])\}/g, (_, letter: string) => {
    if (letter === 'a') return WEEKDAYS[date.getDay()] ?? ''
    const value = fields[letter]!
    return Number.isNaN(value) ? '0' : String(value).padStart(2, '0')
  })
}

/** The day of a moment: "2024-03-01"; empty without one. */
export function dayOf(time?: Date | number | string | null): string {
  return time ? parseTime(time, '{y}-{m}-{d}')! : ''
}

/** Some servers write "2024-03-01T08:05:09.12" for a time, "2024-03-01T00:00:00" for a day. Texts of every other kind stay. */
export function plainTime(value: unknown): string {
  const text = String(value ?? '')
  return /^\d{4}-\d\d-\d\dT\d\d:\d\d[\d:.Z+-]*$/.test(text) ? parseTime(text)!.replace(' 00:00:00', '') : text
}

/** Today without leading zeros, as some operations take it: "2024-3-1". */
export function shortToday(): string {
  const now = new Date()
  return [now.getFullYear(), now.getMonth() + 1, now.getDate()].join('-')
}

function toDate(time: Date | number | string): Date {
  if (time instanceof Date) return time
  if (typeof time === 'string' && !/^\d+$/.test(time)) return readDateText(time)
  const isSeconds = /^\d{10}$/.test(String(time))
  return new Date(Number(time) * (isSeconds ? 1000 : 1))
}

/**
 * The browsers disagree on the server's dates: "2024-03-01 08:00" is invalid on older iPhones, and "2024-03-01"
 * alone is read as a moment in Greenwich. Both mean local time.
 */
function readDateText(text: string): Date {
  const parts = /^\s*(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[T\s]+(\d{1,2}):(\d{1,2})(?::(\d{1,2})(?:\.\d+)?)?)?\s*$/.exec(text)
  if (!parts) return new Date(text)
  const [year, month, day, hours, minutes, seconds] = parts.slice(1).map((part) => Number(part ?? 0)) as [
    number, number, number, number, number, number,
  ]
  const date = new Date(year, month - 1, day, hours, minutes, seconds)
  const isRealDay = date.getMonth() === month - 1
  return isRealDay ? date : new Date(Number.NaN)
}
