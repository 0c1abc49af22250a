import type { FieldDisplayRow, Id } from '@/kw/api/types'
import { t } from '@/kw/locale'
import { type CustomCaption, isEmpty } from './customFields'

/** The forms whose fields a company shows, hides and requires. */
export type FormPage =
  | 'apprk' | 'appck' | 'apptransm' | 'appcg' | 'appsale' | 'apply' | 'apppurrequire' | 'apphp'

/** A field that the company has added to a form. */
export interface CustomField extends CustomCaption {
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

/** A value that a form wants to have: its column in the field display, and what is said when it is missing. */
export type Demand = [column: string, value: unknown, message: string]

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
