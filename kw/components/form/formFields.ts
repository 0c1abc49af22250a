import type { CustomFieldRow, FieldDisplayRow, Id } from '@/kw/api/types'
import { t } from '@/kw/locale'

/** The forms whose fields a company shows, hides and requires. */
export type FormPage =
  | 'apprk' | 'appck' | 'apptransm' | 'appcg' | 'appsale' | 'apply' | 'apppurrequire' | 'apphp'

/** A field that the company has added to a form. */
export interface CustomField {
  /** Under which the record keeps the value: `res1`, `resf1` (a number), `resd1` (a date). */
  key: string
  caption: string
  /** Values to choose from; others can be typed all the same. */
  options: string[]
  isVisible: boolean
  isRequired: boolean
}

/** What was chosen for a field; without an id it is nothing, or a name that somebody has typed. */
export interface Choice {
  id: Id
  name: string
}

export type CustomCaption = Pick<CustomField, 'key' | 'caption'>

/** A value that a form wants to have: its column in the field display, and what is said when it is missing. */
export type Demand = [column: string, value: unknown, message: string]

const KINDS: Record<string, string> = { 文本型: 'res', 数字型: 'resf', 日期型: 'resd' }

/** The fields that the company uses out of one group, such as "采购订单自定义字段". */
export function captionsOf(rows: CustomFieldRow[], group: string): CustomCaption[] {
  return rows.flatMap(({ gid, itemID, itemV }) => {
    const [, kind = '', place] = /^(.*?)(\d+)$/.exec(itemID) ?? []
    return gid === group && itemV && KINDS[kind] ? [{ key: KINDS[kind] + place, caption: itemV }] : []
  })
}

/** What the field display says about the fields of a form. One that it does not mention stays hidden. */
export class FieldDisplay {
  readonly #rows: Map<string, FieldDisplayRow>

  constructor(rows: FieldDisplayRow[] = []) {
    this.#rows = new Map(rows.map((row) => [row.clumnname, row]))
  }

  shows(column: string): boolean {
    return Boolean(this.#rows.get(column)?.isvisible)
  }

  requires(column: string): boolean {
    return this.shows(column) && this.isMarkedRequired(column)
  }

  /** Custom fields are wanted also while they are hidden. */
  isMarkedRequired(column: string): boolean {
    return Boolean(this.#rows.get(column)?.isrequired)
  }
}

/** The first message about something that is missing: the form's own fields in their order, then the custom ones. */
export function missingField(
  display: FieldDisplay, demands: Demand[], custom: CustomField[], record: Record<string, unknown>,
): string | undefined {
  const demand = demands.find(([column, value]) => display.requires(column) && isEmpty(value))
  if (demand) return demand[2]
  const field = custom.find(({ key, isRequired }) => isRequired && isEmpty(record[key]))
  return field && t('请填写') + field.caption
}

function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === ''
}
