import Big from 'big.js'

/**
 * Exact decimal arithmetic for quantities, prices and amounts. Operands are numbers or what somebody typed;
 * an empty field, or anything else that is no number, counts as 0.
 */
export type Numeric = number | string | null | undefined

/** More places than even a tiny quotient needs to fill a number. */
Big.DP = 36

const ZERO = new Big(0)

export function accAdd(a: Numeric, b: Numeric): number {
  return toNumber(exact(a).plus(exact(b)))
}

export function subtr(a: Numeric, b: Numeric): number {
  return toNumber(exact(a).minus(exact(b)))
}

export function accMul(a: Numeric, b: Numeric): number {
  return toNumber(exact(a).times(exact(b)))
}

/** A division by 0 gives 0. */
export function accDiv(a: Numeric, b: Numeric): number {
  const divisor = exact(b)
  return divisor.eq(0) ? 0 : toNumber(exact(a).div(divisor))
}

/** Halves go away from zero: 0.565 becomes 0.57, -0.565 becomes -0.57. */
export function roundTo(value: Numeric, places: number): number {
  return toNumber(rounded(value, places))
}

/** The rounded value as text, with all its decimal places: "3.10". */
export function formatDecimal(value: Numeric, places: number): string {
  return rounded(value, places).toFixed(places)
}

/** A figure as it was meant: servers that add in floating point send 124.00000000000014, and nobody can set more than eight places. */
export function plainFigure(value: Numeric): string {
  const text = String(value ?? '')
  return /^-?\d[\d.]*(\.\d{9,}|e-\d+)$/.test(text) ? rounded(text, 8).toFixed() : text
}

function exact(value: Numeric): Big {
  const text = String(value ?? '').trim().replace(/^\+/, '')
  // Also keeps absurd exponents out, which would need numbers of a million digits.
  if (!Number(text) || !Number.isFinite(Number(text))) return ZERO
  try {
    return new Big(text)
  } catch {
    return ZERO
  }
}

function rounded(value: Numeric, places: number): Big {
  const result = exact(value).round(places, Big.roundHalfUp)
  // "-0.00" would be shown.
  return result.eq(0) ? ZERO : result
}

/** Nothing has no sign. */
function toNumber(value: Big): number {
  return value.toNumber() || 0
}
