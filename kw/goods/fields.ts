/** One line of a record, under the name that the company gives it. */
export interface Field {
  caption: string
  value: unknown
  /** The user may know that it is there, but not what it says. */
  isSecret?: boolean
}

/** Fields that a company has added, by the standard names that they have without a caption. */
export function customFields(
  record: object, caption: (standardName: string) => string, keys: Record<string, [prefix: string, count: number]>,
): Field[] {
  return Object.entries(keys).flatMap(([kind, [prefix, count]]) => Array.from({ length: count }, (_, place) => ({
    caption: caption(`${kind}${place + 1}`), value: (record as Record<string, unknown>)[`${prefix}${place + 1}`],
  })))
}
