import type { CustomFieldRow } from '@/kw/api/types'

export interface CaptionedValue {
  key: string
  caption: string
  value: string | number
}

/**
 * The company's own fields that a stored record has something in. `prefixes` says how the record names them:
 * `{ 文本型: 'Res' }` reads "文本型3" from `Res3`; other kinds are not shown.
 */
export function customValues(
  captions: CustomFieldRow[], group: string, record: object, prefixes: Record<string, string>,
): CaptionedValue[] {
  return captions.flatMap(({ gid, itemID, itemV }) => {
    const [, kind = '', place = ''] = /^(.*?)(\d+)$/.exec(itemID) ?? []
    const key = (prefixes[kind] ?? '') + place
    const value = gid === group && prefixes[kind] ? (record as Record<string, unknown>)[key] : undefined
    return isEmpty(value) ? [] : [{ key, caption: itemV || itemID, value: value as string | number }]
  })
}

function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === ''
}
