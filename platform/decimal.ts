/**
 * Exact decimal arithmetic for quantities, prices and amounts. Operands are numbers or what somebody typed;
 * an empty field, or anything else that is no number, counts as 0.
 */
export type Numeric = number | string | null | undefined

/** The value `units` / 10 ** `places`. */
interface Exact {
  units: bigint
  places: number
}

/** More digits than a number can hold. */
const QUOTIENT_DIGITS = 20

export function accAdd(a: Numeric, b: Numeric): number {
  const [left, right] = [exact(a), exact(b)]
  const places = Math.max(left.places, right.places)
  return toNumber({ units: unitsAt(left, places) + unitsAt(right, places), places })
}

export function subtr(a: Numeric, b: Numeric): number {
  const { units, places } = exact(b)
  return accAdd(a, `${-units}e${-places}`)
}

export function accMul(a: Numeric, b: Numeric): number {
  const [left, right] = [exact(a), exact(b)]
  return toNumber({ units: left.units * right.units, places: left.places + right.places })
}

/** A division by 0 gives 0. */
export function accDiv(a: Numeric, b: Numeric): number {
  const [left, right] = [exact(a), exact(b)]
  if (right.units === 0n) return 0
  const extraPlaces = QUOTIENT_DIGITS + String(right.units).length
  return toNumber({
    units: left.units * power(extraPlaces) / right.units,
    places: left.places - right.places + extraPlaces,
  })
}

/** Halves go away from zero: 0.565 becomes 0.57, -0.565 becomes -0.57. */
export function roundTo(value: Numeric, places: number): number {
  return toNumber(rounded(value, places))
}

/** The rounded value as text, with all its decimal places: "3.10". */
export function formatDecimal(value: Numeric, places: number): string {
  const { units } = rounded(value, places)
  const digits = String(units < 0n ? -units : units).padStart(places + 1, '0')
  const whole = digits.slice(0, digits.length - places)
  return `${units < 0n ? '-' : ''}${whole}${places > 0 ? `.${digits.slice(-places)}` : ''}`
}

function exact(value: Numeric): Exact {
  const text = String(value ?? '').trim()
  const [, sign, whole, fraction, exponent] = /^([+-]?)(\d*)\.?(\d*)(?:e([+-]?\d+))?$/i.exec(text) ?? []
  // Also keeps absurd exponents out, which would need numbers of a million digits.
  if (!Number(text) || !Number.isFinite(Number(text))) return { units: 0n, places: 0 }
  const units = BigInt(`${whole}${fraction}`)
  const places = fraction!.length - Number(exponent ?? 0)
  const signed = sign === '-' ? -units : units
  return places < 0 ? { units: signed * power(-places), places: 0 } : { units: signed, places }
}

function rounded(value: Numeric, places: number): Exact {
  const number = exact(value)
  if (number.places <= places) return { units: unitsAt(number, places), places }
  const step = power(number.places - places)
  const half = number.units < 0n ? -step / 2n : step / 2n
  return { units: (number.units + half) / step, places }
}

function unitsAt(number: Exact, places: number): bigint {
  return number.units * power(places - number.places)
}

function power(exponent: number): bigint {
  return 10n ** BigInt(exponent)
}

function toNumber({ units, places }: Exact): number {
  return Number(`${units}e${-places}`)
}
