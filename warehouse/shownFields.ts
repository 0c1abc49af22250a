import type { ShownFields } from '@/kw/api/shelfApi'
import { plainTime } from '@/platform/dates'

/** Codes are longer. */
const looksLikeQuantity = /^-?\d{1,7}(\.\d+)?$/

/** The values that the company shows with its goods. One that would be taken for a quantity says what it is. */
export function shownFields(goods: ShownFields): string[] {
  return ([1, 2, 3] as const).flatMap((place) => {
    const caption = goods[`hpres${place}Name`]
    const value = plainTime(goods[`hpres${place}`])
    if (!caption || !value) return []
    return looksLikeQuantity.test(value) ? `${caption}:${value}` : value
  })
}
