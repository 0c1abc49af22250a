import { optionvalues } from '@/kw/api/generalApi'
import type { CustomFieldRow, Id } from '@/kw/api/types'
import { t } from '@/kw/locale'
import { plainTime } from '@/platform/dates'
import { type FieldGroup, fieldGroups, formPages, type PageName } from './formPages'

/** A field that the company has added to its documents, by the key under which a record keeps its value. */
export interface CustomCaption {
  key: string
  caption: string
  /** The company has not named it yet, so it goes by its standard name. */
  isUnnamed?: boolean
}

/** What a field offers to choose from, or what fetches it where it has not come. Nothing for a field that is only typed. */
export type FieldOptions = string[] | (() => Promise<string[]>) | undefined

export interface CaptionedValue extends CustomCaption {
  value: Id
}

/** What the keys of a record begin with, by the kind of field: `{ 文本型: 'Res' }` keeps "文本型3" as `Res3`. */
type KeyNames = Partial<Record<string, string>>

const FORM_KEYS: KeyNames = { 文本型: 'res', 数字型: 'resf', 日期型: 'resd' }

/** The fields as a form holds them: empty, or with what a stored record has in them. */
export function fieldTexts(keys: readonly string[], record: object = {}): Record<string, string> {
  return Object.fromEntries(keys.map((key) => [key, plainTime((record as Record<string, unknown>)[key] ?? '')]))
}

/** The same for all that the company may add to a form. */
export function ownTexts(page: PageName, record?: object): Record<string, string> {
  return fieldTexts(Object.keys(formPages[page].ownColumns), record)
}

/** The fields that the company uses out of one group: those with a caption. */
export function captionsOf(rows: CustomFieldRow[], group: FieldGroup, names = FORM_KEYS): CustomCaption[] {
  return fieldsOf(rows, group, names).filter(({ caption }) => caption).map(({ key, caption }) => ({ key, caption }))
}

/** All fields of a group, also those that the company has not named yet. */
export function allFieldsOf(rows: CustomFieldRow[], group: FieldGroup): CustomCaption[] {
  return fieldsOf(rows, group, FORM_KEYS)
    .map(({ key, caption, standardName }) => ({ key, caption: caption || standardName, isUnnamed: !caption }))
}

/** Finds what the company calls the standard fields of one group, such as "货品编码" or "文本型1". */
export function captionFinder(rows: CustomFieldRow[], group: FieldGroup): (standardName: string) => string {
  const captions = new Map(rows.filter(({ gid }) => gid === fieldGroups[group]).map(({ itemID, itemV }) => [itemID, itemV]))
  return (standardName) => captions.get(standardName) || t(standardName)
}

/** The fields that a stored record has something in. One without a caption goes by its standard name. */
export function customValues(rows: CustomFieldRow[], group: FieldGroup, record: object, names: KeyNames): CaptionedValue[] {
  return fieldsOf(rows, group, names).flatMap(({ key, caption, standardName }) => {
    const value = (record as Record<string, unknown>)[key]
    return isEmpty(value) ? [] : [{ key, caption: caption || standardName, value: typeof value === 'string' ? plainTime(value) : value as Id }]
  })
}

/** Finds the values that the company offers to choose from, by caption. */
export async function loadOptions(fields: CustomCaption[]): Promise<(caption: string) => FieldOptions> {
  if (fields.length === 0) return () => undefined
  try {
    const options = await optionsOf(fields.map(({ caption }) => caption))
    return (caption) => options.get(caption)
  } catch {
    return (caption) => async () => (await optionsOf([caption])).get(caption) ?? []
  }
}

async function optionsOf(captions: string[]): Promise<Map<string, string[]>> {
  const { data } = await optionvalues(captions)
  return new Map(data.resData.flatMap(({ key, values }) => values?.length ? [[key, values]] : []))
}

export function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === ''
}

function fieldsOf(rows: CustomFieldRow[], group: FieldGroup, names: KeyNames) {
  return rows.flatMap(({ gid, itemID, itemV }) => {
    const [, kind = '', place = ''] = /^(.*?)(\d+)$/.exec(itemID) ?? []
    return gid === fieldGroups[group] && names[kind] ? [{ key: names[kind] + place, caption: itemV ?? '', standardName: t(itemID) }] : []
  })
}
