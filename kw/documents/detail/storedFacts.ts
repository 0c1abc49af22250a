import type { Attachment } from '@/kw/api/orderDocApi'
import type { CustomFieldRow, StoredPicture } from '@/kw/api/types'
import { customValues } from '@/kw/forms/customFields'
import type { FieldGroup } from '@/kw/forms/formPages'
import { dayOf, plainTime } from '@/platform/dates'
import type { Fact } from './documentDetail'

/** Where there are none, some servers name no list at all. */
export function attachmentsFrom(stored: Attachment[] | null | undefined): StoredPicture[] {
  return stored?.map(({ id, FileName, ImageURL }) => ({ id, fileName: FileName, imageURL: ImageURL })) ?? []
}

/** What the company shows with its goods; orders keep it under names of their own. */
export function shownFacts(line: object, prefix: 'hpres' | 'hpdres' = 'hpres'): Fact[] {
  const fields = line as Record<string, unknown>
  return [1, 2, 3].flatMap((place) => {
    const [caption, value] = [fields[`${prefix}${place}Name`], fields[prefix + place]]
    return caption && value && String(value).trim() ? [{ caption: String(caption), value: plainTime(value) }] : []
  })
}

/** The same for the card of a line. */
export function goodsNotes(...shown: Parameters<typeof shownFacts>): string[] {
  return shownFacts(...shown).map(({ caption, value }) => `${caption}: ${String(value)}`)
}

/** What stands in the fields that the company has added to the header of orders and demands. */
export function customFacts(captions: CustomFieldRow[], group: FieldGroup, head: object): Fact[] {
  return customValues(captions, group, head, { 文本型: 'res', 数字型: 'resf', 日期型: 'resd' })
    .map(({ key, caption, value }) => ({ caption, value: key.startsWith('resd') ? dayOf(value) : value }))
}
