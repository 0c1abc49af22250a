import { optionvalues } from '@/kw/api/generalApi'
import { configQuery } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { type DocumentKind, documentKinds } from './documentKinds'

/** A field that the company has added to the lines of its documents. */
export interface OwnField {
  /** Key in the line. */
  key: string
  caption: string
  isNumber: boolean
  /** Values to choose from; others can be typed all the same. */
  options: string[]
}

/** What follows `Res` or `movedRes` in the keys of a line. */
const FIELD_KEYS: Record<string, string> = {
  文本型1: '1', 文本型2: '2', 文本型3: '3', 文本型4: '4', 文本型5: '5', 文本型6: '6', 数字型1: 'f1', 数字型2: 'f2',
}

export function ownFieldsOf(kind: DocumentKind, rows: CustomFieldRow[]): OwnField[] {
  const { ownFields } = documentKinds[kind]
  if (!ownFields) return []
  return rows.flatMap(({ gid, itemID, itemV }) => {
    const field = FIELD_KEYS[itemID]
    if (gid !== ownFields.group || !itemV || !field) return []
    return [{ key: ownFields.prefix + field, caption: itemV, isNumber: field.startsWith('f'), options: [] }]
  })
}

export async function loadOwnFields(kind: DocumentKind): Promise<OwnField[]> {
  if (!documentKinds[kind].ownFields) return []
  const fields = ownFieldsOf(kind, (await configQuery()).data.resData.rows ?? [])
  if (fields.length === 0) return []
  const { data } = await optionvalues(fields.map(({ caption }) => caption))
  const optionsOf = new Map(data.resData?.map(({ key, values }) => [key, values]))
  return fields.map((field) => ({ ...field, options: optionsOf.get(field.caption) ?? [] }))
}
