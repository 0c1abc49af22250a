import type { Ref } from 'vue'
import type { Parts } from '@/kw/saving/mergeParts'
import { useOthersChanges, withWords } from '@/kw/saving/useOthersChanges'
import type { HeaderRecord } from './headerFields'

/** What a form calls its fields. */
export interface Captions {
  rows: Ref<{ field: { field: string, control: string }, caption: string }[]>
  custom: Ref<{ key: string, caption: string }[]>
}

/** A stored record of mere fields while somebody changes it. `read` gives them as they are stored, or nothing once it is deleted. */
export function useChangedFields<Values extends object>(
  values: Ref<Values>, { read, form }: { read: () => Promise<Values | undefined>, form: () => Captions },
) {
  let stored: HeaderRecord = values.value
  return useOthersChanges({
    entered: () => fieldParts(values.value),
    async load() {
      stored = await read() ?? values.value
      return fieldParts(stored)
    },
    take(parts) {
      const fields: Values & HeaderRecord = { ...values.value }
      // Of some of the company's own fields a record only has those that somebody has filled in.
      if (fields.custom) fields.custom = { ...stored.custom, ...fields.custom }
      takeFields(fields, parts)
      values.value = fields
    },
    nameOf: (part, now) => captionOf(form(), part, now),
  })
}

/** The company's own fields are parts like all others. */
export function fieldParts({ custom, ...fields }: HeaderRecord): Parts {
  return { ...fields, ...custom }
}

export function takeFields(values: HeaderRecord, parts: Parts): void {
  const { custom, ...fields } = values
  const partsOf = (record: object) => Object.fromEntries(Object.keys(record).map((name) => [name, parts[name]]))
  Object.assign(values, partsOf(fields), custom && { custom: partsOf(custom) })
}

/** With what the others have entered, unless that is a code, as chips have them. */
export function captionOf({ rows, custom }: Captions, part: string, now: unknown): string | undefined {
  const row = rows.value.find(({ field }) => field.field === part)
  const caption = row?.caption ?? custom.value.find(({ key }) => key === part)?.caption
  return caption && row?.field.control !== 'chips' ? withWords(caption, now) : caption
}
