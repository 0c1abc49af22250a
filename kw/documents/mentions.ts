interface NamedGoods {
  hpbm?: string | null
  hpmc?: string | null
  ggxh?: string | null
}

/** Finds the text as it was typed, in any of these fields. Blanks alone are everywhere. */
export function isFoundBy(text: string, ...fields: (string | null | undefined)[]): boolean {
  return !text.trim() || fields.some((field) => field?.includes(text))
}

/** What most searches among lines look at: code, name and specification. */
export function mentions({ hpbm, hpmc, ggxh }: NamedGoods, text: string): boolean {
  return isFoundBy(text, hpbm, hpmc, ggxh)
}
