import { plainFigure } from '@/platform/decimal'

/** The digits of a figure in groups of thousands: "-1234567.8 kg" is "-1", "234" and "567.8 kg". Other texts stay whole. */
export function figureGroups(value: string | number | null | undefined): string[] {
  const text = plainFigure(value)
  const [, whole, rest = ''] = /^(-?\d+)((?:\.\d+)?(?: \D+)?)$/.exec(text) ?? []
  if (!whole) return [text]
  const groups = whole.split(/\B(?=(?:\d{3})+$)/)
  return [...groups.slice(0, -1), groups.at(-1)! + rest]
}
