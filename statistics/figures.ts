import { joined } from '@/kw/locale'
import { accDiv, formatDecimal, type Numeric, plainFigure } from '@/platform/decimal'

const LARGE = 10_000_000

function inTenThousands(value: Numeric): string {
  return formatDecimal(accDiv(value, 10_000), 2)
}

/** In tables ten million itself is still written out. */
export function cellFigure(value: Numeric): string {
  return Number(value) > LARGE ? `${inTenThousands(value)}万` : String(value ?? '')
}

export function chartFigure(value: Numeric, unit = '万'): string {
  return Number(value) >= LARGE ? joined(inTenThousands(value), unit) : plainFigure(Number(value))
}

/** On an axis: as few characters as say where a line stands, and one unit from its foot to its top. */
export function axisFigure(value: number, { largest, places = 0, unit }: { largest: number, places?: number, unit: string }): string {
  return largest >= LARGE && value !== 0 ? joined(String(accDiv(value, 10_000)), unit) : value.toFixed(places)
}

/** For totals whose caption names the unit. */
export function totalFigure(value: Numeric): { value: string, isInTenThousands: boolean } {
  const isInTenThousands = Number(value) >= LARGE
  return { value: isInTenThousands ? inTenThousands(value) : String(value ?? 0), isInTenThousands }
}

/** Always with two places; nothing counts as a large figure, too. What stands before the unit belongs to it. */
export function legendFigure(value: Numeric, unit: string): string {
  return Number(value) !== 0 && Number(value) < LARGE ? formatDecimal(value, 2) : inTenThousands(value) + unit
}

/** A change in percent; only some are written with a plus. */
export function changeFigure(percent: number | undefined, hasPlus = false): string {
  if (!percent) return String(percent ?? '')
  return `${hasPlus && percent > 0 ? '+' : ''}${percent}%`
}
