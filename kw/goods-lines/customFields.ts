import { configQuery } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import type { Kind } from '@/kw/documents/kinds'
import { type CaptionedValue, type CustomCaption, captionsOf, customValues, type FieldOptions, loadOptions } from '@/kw/forms/customFields'
import { type FormPage, formPages } from '@/kw/forms/formPages'
import type { DocumentLine } from './documentLine'

/** Of the texts that the company can name, lines take the first six. */
const TAKEN = /^res([1-6]|f\d)$/

/** A field that the company has added to the lines of its documents. */
export interface LineField extends CustomCaption {
  options?: FieldOptions
}

const pages: Partial<Record<Kind, FormPage>> = formPages

export async function loadLineFields(kind: Kind): Promise<LineField[]> {
  const group = pages[kind]?.lines
  if (!group) return []
  const rows = (await configQuery()).data.resData.rows
  return captionsOf(rows, group).filter(({ key }) => TAKEN.test(key))
}

/** The fields with the values that they offer to choose from. */
export async function withOptions(fields: LineField[]): Promise<LineField[]> {
  const optionsOf = await loadOptions(fields)
  return fields.map((field) => ({ ...field, options: optionsOf(field.caption) }))
}

/** What a line has in them. */
export function lineFields(line: DocumentLine, rows: CustomFieldRow[], kind: Kind): CaptionedValue[] {
  const group = pages[kind]?.lines
  return group ? customValues(rows, group, line.custom ?? {}, { 文本型: 'res', 数字型: 'resf' }) : []
}
