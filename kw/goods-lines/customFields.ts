import { configQuery } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { type KindFacts, kinds } from '@/kw/documents/kinds'
import { type CaptionedValue, captionsOf, customValues, loadOptions } from '@/kw/forms/customFields'
import type { DocumentKind } from './documentKinds'
import type { DocumentLine } from './documentLine'

/** Of the texts that the company can name, lines take the first six. */
const TAKEN = /^res([1-6]|f\d)$/

/** The fields that the company has added to the lines of its documents. */
export async function loadLineFields(kind: DocumentKind) {
  const group = (kinds[kind] as KindFacts).customFields?.line
  if (!group) return []
  const rows = (await configQuery()).data.resData.rows ?? []
  const fields = captionsOf(rows, group).filter(({ key }) => TAKEN.test(key))
  const options = await loadOptions(fields)
  return fields.map((field) => ({ ...field, options: options.get(field.caption) ?? [] }))
}

export type LineField = Awaited<ReturnType<typeof loadLineFields>>[number]

/** What a stored line has in them. */
export function lineFields(line: DocumentLine, rows: CustomFieldRow[]): CaptionedValue[] {
  return customValues(rows, kinds.rk.customFields.line, line.custom ?? {}, { 文本型: 'res', 数字型: 'resf' })
}
