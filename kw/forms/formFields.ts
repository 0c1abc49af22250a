import type { FieldDisplayRow, Id } from '@/kw/api/types'
import type { CustomCaption, FieldOptions } from './customFields'

/** A field that the company has added to a form. */
export interface CustomField extends CustomCaption {
  /** Values to choose from; others can be typed all the same. */
  options?: FieldOptions
  isVisible: boolean
  isRequired: boolean
}

/** What was chosen for a field; without an id it is nothing, or a name that somebody has typed. */
export interface Choice {
  id: Id
  name: string
}

export const noChoice: Choice = { id: '', name: '' }

/** Out of a stored record, which may have none. */
export function storedChoice(id: Id | null | undefined, name: string | null | undefined): Choice {
  return { id: id || '', name: name ?? '' }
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

  /** What the company calls a field. */
  captionOf(column: string): string | undefined {
    return this.#rows.get(column)?.caption || undefined
  }

  /** Custom fields are wanted also while they are hidden. */
  isMarkedRequired(column: string): boolean {
    return Boolean(this.#rows.get(column)?.isrequired)
  }
}
