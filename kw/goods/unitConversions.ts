import { t } from '@/kw/locale'
import type { Goods } from '@/kw/goods-lines'
import { accDiv, accMul, roundTo, subtr } from '@/platform/decimal'

/** Where only whole pieces are counted, boxes still come in halves. */
export function boxPlaces(places: number): number {
  return Math.max(places, 2)
}

/**
 * What stands before the stock, in the order in which taps on it show it: nothing, "2箱余1个=", "2.08箱=". Without a
 * second unit, or with too little to fill a visible part of one, there is nothing to show.
 */
export function unitConversions(
  { kcsl, jldw = '', jldw2 = '', bigNum }: Pick<Goods, 'kcsl' | 'jldw' | 'jldw2' | 'bigNum'>,
  places: number,
): [string, string, string] {
  const exact = accDiv(kcsl, bigNum)
  const rounded = roundTo(exact, boxPlaces(places))
  if (rounded === 0) return ['', '', '']
  const whole = Math.trunc(exact)
  const rest = subtr(kcsl, accMul(whole, bigNum))
  return ['', `${whole}${jldw2}${t('余')}${rest}${jldw}=`, `${rounded}${jldw2}=`]
}
