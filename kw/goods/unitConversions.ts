import { t } from '@/kw/locale'
import type { Goods } from '@/kw/goods-lines'
import { accDiv, accMul, roundTo, subtr } from '@/platform/decimal'

/**
 * What stands before the stock, in the order in which taps on it show it: nothing, "2箱余1个=", "2.08箱=". Without a
 * second unit, or with too little to fill a visible part of one, there is nothing to show.
 */
export function unitConversions(
  { kcsl, jldw = '', jldw2 = '', bigNum }: Pick<Goods, 'kcsl' | 'jldw' | 'jldw2' | 'bigNum'>,
  places: number,
): [string, string, string] {
  const exact = accDiv(kcsl, bigNum)
  // Where only whole pieces are counted, boxes still come in halves.
  const rounded = roundTo(exact, Math.max(places, 2))
  if (rounded === 0) return ['', '', '']
  const whole = Math.trunc(exact)
  const rest = subtr(kcsl, accMul(whole, bigNum))
  return ['', `${whole}${jldw2}${t('余')}${rest}${jldw}=`, `${rounded}${jldw2}=`]
}
