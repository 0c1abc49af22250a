/** A reference holds `ww-open-data` and quotes its values; the second one is the user's id. */
export function weComUserId(value: string | null | undefined): string | undefined {
  if (!value?.includes('ww-open-data')) return undefined
  return [...value.matchAll(/"([^"]*)"/g)][1]?.[1] ?? ''
}
