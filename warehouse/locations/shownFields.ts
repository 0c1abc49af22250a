import type { ShownFields } from '@/kw/api/shelfApi'

/** The values that the company shows with its goods, in one line. */
export function shownFields(goods: ShownFields): string {
  return ([1, 2, 3] as const)
    .filter((place) => goods[`hpres${place}Name`])
    .map((place) => goods[`hpres${place}`])
    .filter(Boolean)
    .join(' · ')
}
