import type { ShownFields } from '@/kw/api/shelfApi'

/** The values that the company shows with its goods. */
export function shownFields(goods: ShownFields): string[] {
  return ([1, 2, 3] as const).flatMap((place) => goods[`hpres${place}Name`] && goods[`hpres${place}`] || [])
}
