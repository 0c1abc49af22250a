import { accDiv, accMul, roundTo, subtr } from '@/platform/decimal'

export interface StockInUnits {
  /** Stock in base units. */
  kcsl?: number | null
  JLDW?: string | null
  JLDW2?: string | null
  /** Base units in one second unit. */
  BigNum?: number | string | null
}

/**
 * What stands before the stock, in the order in which taps on it show it: nothing, "2箱余1个=", "2.08箱=". Without a
 * second unit, or with too little to fill a visible part of one, there is nothing to show.
 */
export function unitConversions({ kcsl, JLDW, JLDW2, BigNum }: StockInUnits, places: number): [string, string, string] {
  const exact = accDiv(kcsl, BigNum)
  const rounded = roundTo(exact, places)
  if (rounded === 0) return ['', '', '']
  const whole = Math.trunc(exact)
  const rest = subtr(kcsl, accMul(whole, BigNum))
  const unit = JLDW2 ?? ''
  return ['', `${whole}${unit}余${rest}${JLDW ?? ''}=`, `${rounded}${unit}=`]
}
